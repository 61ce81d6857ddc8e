#pragma once

#include "app/state/GameState.h"
#include "app/view/BaseView.h"
#include "server/logic/UserMailLogic.h"
#include "ui/layout/ScreenLayout.h"
#include "ui/list/SimpleOptionItem.h"

class RewardIcon;

class MailboxState : public CV::GameState {
 public:
  static const engine::ClassInfo& Class();

  bool OnEnter() override;

  IGameState::State previousState = IGameState::State::Any;  // where the back button leads
};

// A row of the mail box.
class MailBoxViewUnit : public SimpleOptionItem {
 public:
  static const engine::ClassInfo& Class();

  float GetItemHeight() override { return height; }
  void ItemCreate(const engine::Value& data) override;
  void ReturnIcon();

  std::shared_ptr<UserMail> mailData;
  float height = 0;
  engine::Vector3 iconPos;

 private:
  engine::Ref<engine::Label> _Label(const char* path) const;
  void _ShowType();

  engine::Ref<RewardIcon> _rewardIcon;
};

// The player's mails in a list. A tap on one receives its reward. No door leads here: players have the
// header's `PresentBox`.
class MailBoxView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  bool OnBackButtonEvent() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
  void ListItemOnClick(engine::Ref<SimpleListPrefab> list, engine::Ref<SimpleOptionItem> row,
                       const engine::Value& data) override;

 protected:
  virtual void _ReturnCardIcon();

 private:
  using Mails = UserMailLogic::Mails;

  void _AddList();
  void _Refresh(bool toTop);
  engine::Action<> _Refreshing(bool toTop);
  void _OnListed();
  void _OnClaimed(const std::shared_ptr<UserMail>& mail, const UserMailLogic::Contents& received);
  void _AskToClaimAll();
  void _OnAllClaimed(const UserMailLogic::Contents& received, const Mails& claimed, const Mails& left);

  ScreenLayout _layout;
  engine::Ref<engine::SceneObject> _groupMid;  // what slides in and out
  engine::Ref<SimpleListPrefab> _listPrefab;
  engine::Ref<engine::Button> _allDiamondBtn;  // receives all
};
