#pragma once

#include <array>

#include "ui/dialog/FolderDialogView.h"
#include "ui/layout/ScreenLayout.h"

class CardIcon;
class Content;
class RewardIcon;
class Tutor;
class TutorUpgradeView;

// One way to raise the tutor: what it takes, how much of that the player has, and a button.
class TutorUpgradeViewUsingItem : public engine::Component {
 public:
  enum class Choice : int32_t { TutorCard, LevelUpCard, MaxLevelUpCard };
  enum class BtnType : int32_t { LevelUp, Evolve, Buy };
  static const engine::ClassInfo& Class();

  void SetUp(Choice choice);
  void OnClickButton();

  engine::Ref<TutorUpgradeView> view;
  engine::Ref<RewardIcon> icon;
  engine::Ref<engine::Label> ownLbl;
  engine::Ref<engine::Button> updatebtn;

 private:
  void _StyleButton();
  void _Upgrade();

  Choice _choice = Choice::TutorCard;
  BtnType _btnType = BtnType::LevelUp;
  std::shared_ptr<Content> _requiredContent;
};

// A dialog that raises the option "Tutor" by a level or a step, with its copies or with a book. "Refresh"
// runs after each. No door leads to it.
class TutorUpgradeView : public FolderDialogView {
 public:
  static const engine::ClassInfo& Class();

  const std::shared_ptr<Tutor>& GetCurrentTutor() const { return _tutor; }
  void RefreshView();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void Cleanup() override;
  void OnEnter() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

 private:
  void _AddTiles();
  void _SetupContent();

  ScreenLayout _layout;
  std::shared_ptr<Tutor> _tutor;
  engine::Ref<CardIcon> _icon;
  std::array<engine::Ref<TutorUpgradeViewUsingItem>, 3> _botItems;
  engine::Action<> _refreshInventoryAction;
};
