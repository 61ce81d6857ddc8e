/*
 * Decides whether a rule fits a resource and what the resource is called inside its bundle. Both
 * follow from `matchRule`, so a new kind of match needs a case in IsMatch and in ToAssetName.
 */
#include "app/resource/ResourceRule.h"

#include <algorithm>
#include <array>

namespace {

std::string Without(std::string text, const std::string& part) {
  // An empty part is found at every position and erasing it changes nothing, so the loop would
  // never end.
  if (part.empty()) return text;
  for (size_t at = 0; (at = text.find(part, at)) != std::string::npos;) text.erase(at, part.size());
  return text;
}

}  // namespace

const std::shared_ptr<ResourceRule>& ResourceRule::DefaultRule() {
  static const auto rule =
      std::make_shared<ResourceRule>(MatchRule::Default, "", LoadPriority::LoadFromResourceOnly);
  return rule;
}

bool ResourceRule::IsMatch(const std::string& resourceName, const ResourceType* type) const {
  switch (matchRule) {
    case MatchRule::Prefix:
    case MatchRule::PrefixNoTrim:
    case MatchRule::PrefixWithMonsterId:
      return resourceName.starts_with(key);
    case MatchRule::Suffix:
      return resourceName.ends_with(key);
    case MatchRule::Type:
      // Function resources have no type and so never fit a type rule.
      return type && type->name == key;
    case MatchRule::Default:
      return true;
    case MatchRule::Equal:
      return resourceName == key;
    case MatchRule::SubString:
      break;
  }
  return resourceName.find(key) != std::string::npos;
}

std::string ResourceRule::ToAssetName(const std::string& resourceName) const {
  switch (matchRule) {
    case MatchRule::SubString:
    case MatchRule::Prefix:
    case MatchRule::Suffix:
      // Removes the key wherever it occurs but keeps deeper folders: with the key `Story/`,
      // `Story/A/B` becomes `A/B`.
      return Without(resourceName, key);
    case MatchRule::Type:
    case MatchRule::PrefixWithMonsterId:
    case MatchRule::Default:
      // Keeps what follows the last slash, so `WorldBG/A/B` becomes `B`. Without a slash, npos + 1
      // wraps to 0 and the whole name stays.
      return resourceName.substr(resourceName.rfind('/') + 1);
    case MatchRule::PrefixNoTrim:
    case MatchRule::Equal:
      break;
  }
  return resourceName;
}

bool LocalMonsterResourceRule::IsMatch(const std::string& resourceName, const ResourceType* type) const {
  static constexpr std::array<std::string_view, 3> localMonsters{"1", "4000", "5055"};
  // Compares the whole remaining name: `Monsters/1` fits, `Monsters/10` doesn't.
  return ResourceRule::IsMatch(resourceName, type) &&
         std::ranges::find(localMonsters, ToAssetName(resourceName)) != localMonsters.end();
}
