#pragma once

#include <memory>
#include <string>

#include "app/view/BaseView.h"
#include "battle/skills/statuses/StatusInfo.h"
#include "ui/layout/PsdUIBuilder.h"
#include "ui/list/SimpleOptionItem.h"

class Card;
class CardIcon;
class GPStatusIcon;
namespace GP {
class Character;
class Player;
}  // namespace GP

// Lists the statuses of a character in a battle, for a player below its values. Its options: "CHARACTER", a
// `Ref<GP::Character>`, and "OKCB", an action that runs when the player closes it.
class StatusInfoView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  struct StatusUnit {
    GP::StatusIconInfo statusInfo;
    std::string title, desc;
    int32_t timeLeft = 0;
  };

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void OnClickBG();
  bool OnBackButtonEvent() override;

 private:
  PsdUIBuilder::Widget _Layer(const std::string& name) const;
  engine::Ref<engine::SceneObject> _Gather(const char* name, std::initializer_list<const char*> layers);
  void _BuildList();
  void _ShowPlayer(const GP::Player& player);
  void _ShowCard(const std::shared_ptr<Card>& card);

  PsdUIBuilder::Widgets _widgets;
  engine::Ref<engine::SceneObject> _dialogPlayerInfo;
  engine::Ref<SimpleListPrefab> _listPrefab;
  engine::Ref<CardIcon> _cardIcon;
  engine::Action<> _okCB;
};

// A row of it.
class StatusItem : public SimpleOptionItem {
 public:
  static const engine::ClassInfo& Class();

  engine::Ref<engine::Label> title, desc, timeLbl;

  float GetItemHeight() override { return 120; }
  void ItemCreate(const engine::Value& data) override;
  void OnParentChanged() override;

 private:
  void _MakeIcon();

  std::shared_ptr<GPStatusIcon> _icon;
};
