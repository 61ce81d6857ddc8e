#pragma once

#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"

class CardIcon;

// A row for one player's result, with a box that is closed or open. It finds its parts below its object when
// it starts.
class BattleResultItem : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  void OnStarted() override;

  void ShowReward(bool show, bool isOpen);
  void EnableCloseBtn(bool enable);
  void SetCallback(engine::Action<> action);  // all that a tap on the closed box does

  engine::Ref<engine::Label> username, player;
  engine::Ref<engine::Button> closeTreasure;
  engine::Ref<engine::SpriteWidget> openTreasure;
  engine::Ref<CardIcon> cardIcon;  // or none
};
