#pragma once

#include "battle/presentation/cutins/FilmedCutIn.h"
#include "foundation/objects/Singleton.h"

namespace GP {

// Shows who uses an active skill, with its name. Slots 0 to 3 are the players', the following ones those of
// each wave's first enemy.
class ActiveSkillCutInHandler : public Singleton<ActiveSkillCutInHandler>, public engine::Owner {
 public:
  ActiveSkillCutInHandler();

  void Preload() { _cutIn.Preload(); }
  void Init(const std::vector<int>& monsterID) { _cutIn.Cast(monsterID); }  // by slot; 0 for nobody
  void Destroy();

  void Play(int index, const std::string& skillName);
  void DisableCamGO();
  void OpenCutInScene2(int /*index*/) { Play(0, ""); }

 private:
  FilmedCutIn _cutIn;
};

}  // namespace GP
