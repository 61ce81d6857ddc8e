#pragma once

#include <array>

#include "battle/presentation/WholeScreenMask.h"
#include "battle/presentation/cutins/FilmedCutIn.h"
#include "foundation/objects/Singleton.h"

class CustomTexObj;

namespace GP {

// The show that opens and closes a fever: the team's faces, its leader's attack, a flash, and the last blow.
class FeverCutInHandler : public Singleton<FeverCutInHandler>, public engine::Owner {
 public:
  FeverCutInHandler();

  void Preload();
  void Init(const std::vector<int>& monsterID);  // by team slot; 0 for nobody
  void Destroy();

  void Play(int index);  // the leader's team slot
  void DisableCamGO();

 private:
  void _Build();
  bool _PlayTeam(int leader);  // false where too few are standing
  engine::Routine _Show(int leader);

  FilmedCutIn _cutIn;
  CustomWholeScreenMask wholeScreenMask;
  engine::Ref<engine::SceneObject> _cutinBgGO, _cutinTeamBgGO, _lastAttackPrefab;
  std::array<engine::Ref<CustomTexObj>, 4> _characterCards;
  float _characterCardWidth = 0;
};

}  // namespace GP
