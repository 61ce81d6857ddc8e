#pragma once

#include <memory>
#include <string>

#include "app/resource/ResourceInfo.h"

// One line of the resource manager's table: which paths it is for, where their resources are looked for
// first, and what they are called inside their bundle.
class ResourceRule {
 public:
  enum class MatchRule { SubString, Prefix, PrefixNoTrim, Suffix, Type, PrefixWithMonsterId, Default, Equal };
  enum class LoadPriority {
    LoadFromResourceOnly,
    LoadFromBundleOnly,
    LoadFromResourceFirst,
    LoadFromBundleFirst
  };

  static const std::shared_ptr<ResourceRule>& DefaultRule();

  ResourceRule(MatchRule matchRule_, std::string key_, LoadPriority loadPriority_)
      : key(std::move(key_)), matchRule(matchRule_), loadPriority(loadPriority_) {}
  virtual ~ResourceRule() = default;

  virtual bool IsMatch(const std::string& resourceName, const ResourceType* type) const;
  std::string ToAssetBundleName(const std::string& resourceName) const { return resourceName; }
  std::string ToAssetName(const std::string& resourceName) const;

  std::string key;
  MatchRule matchRule;
  LoadPriority loadPriority;
};

// The monsters that the game needs before its first download are built in.
class LocalMonsterResourceRule : public ResourceRule {
 public:
  using ResourceRule::ResourceRule;
  bool IsMatch(const std::string& resourceName, const ResourceType* type) const override;
};
