#pragma once

#include "app/view/BaseView.h"
#include "guild/friends/SocialFriendRow.h"
#include "ui/layout/ScreenLayout.h"

class FacebookGetDiceViewUnit : public SocialFriendRow {
 public:
  static const engine::ClassInfo& Class();
  void ItemCreate(const engine::Value& data) override;

  FacebookRequestFriend::Ptr unitData;
};

// A login action: tells which friends have sent a gift. It shows nothing but its dialog, and leaves with it.
class FacebookGetDiceView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void OnEnter() override { RefreshList(true, true); }  // no sooner, or the dialog would lie below it

  void RefreshList(bool getList, bool toTop);  // a list that is read anew gets its dialog
  void ShowPopup();

 private:
  void _Close();

  ScreenLayout _layout;
  engine::Ref<engine::SceneObject> _popup;
  FacebookRequestController::Friends _dataList;
  engine::Ref<SimpleListPrefab> _listPrefab;
};
