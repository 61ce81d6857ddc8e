#pragma once

#include "battle/hud/ReadyIcon.h"

class MText;

namespace GP {

class Player;

// Counts the turns until a player's skill is ready, and shows when it is. The tap goes to the card.
class PlayerSkillReadyIcon : public ReadyIcon {
 public:
  void Init(Player* player, engine::Ref<engine::SceneObject> parentT);
  void ShowCanUseActiveSkill(bool isRestore) { _Show(isRestore || !_canPress); }
  void UnShowCanUseActiveSkill() { _Hide(); }
  void UseSkill();
  void ActiveSkillCanPress(bool canPress);  // bright or dim
  void StartHeartBeat() {}
  void StopHeartBeat() {}

  engine::Ref<TexObj> skillReadyTO, skillBaseTO;
  engine::Ref<MText> skillCDText;

 private:
  void _SetGrey(engine::Color32 color) override;

  bool _canPress = true;
};

}  // namespace GP
