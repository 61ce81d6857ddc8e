#pragma once

#include <unordered_map>
#include <vector>

#include "engine/objects/Owner.h"

// The base of everything in a battle that owners add to under their key, and take back by it: event lists,
// values with modifiers, locks.
class SkillComp : public engine::Owner {
 public:
  SkillComp() = default;
  SkillComp(const SkillComp&) = delete;
  SkillComp& operator=(const SkillComp&) = delete;
  virtual ~SkillComp() = default;

  virtual void Remove(engine::Identity key) = 0;  // all that the key added
  virtual void Reset() = 0;
};

// Which components each key has added something to. A battle has one.
using SkillCompRegistry = std::unordered_map<engine::Identity, std::vector<engine::Ref<SkillComp>>>;
