#pragma once

#include <cstdint>

namespace GP {

class Character;
class GPMainLogic;

// One side of a battle.
class Team {
 public:
  explicit Team(GPMainLogic* gp) : _gp(gp) {}
  Team(const Team&) = delete;
  virtual ~Team() = default;

  virtual int32_t Count() const = 0;
  virtual Character* GetCharacter(int32_t index) const = 0;  // by its `index`; null without one

 protected:
  GPMainLogic* _gp;
};

}  // namespace GP
