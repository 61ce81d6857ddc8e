#pragma once

#include "screens/shop/missions/MissionPage.h"

class MissionNormalView;

// The row of a common mission.
class MissionItem : public MissionRow {
 public:
  static const engine::ClassInfo& Class();

  void ItemCreate(const engine::Value& data) override;
  const std::shared_ptr<MissionInfo>& GetMissionInfo() const { return _info; }
  void OnClick();

  engine::Ref<MissionNormalView> view;

 private:
  void _ShowButton();
  void _ShowAsStep(bool isStep);

  std::shared_ptr<MissionInfo> _info;
};

// The hub's page for a group of common missions: its step, then what can be claimed, what is open, and what
// is done. A tap on a row claims it, or leads to where it can be done.
class MissionNormalView : public MissionListPage {
 public:
  using MissionItem = ::MissionItem;

  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnUpdate() override;
  void OnClickButton(Thing button) override;

  void RefreshList(bool toTop);
  std::string GetInfoGroupTitle() const;
  bool IsMissionProgress(const MissionInfo& mission) const;
  void UpdatePageNoti();
  void ShowReceived(const std::vector<std::shared_ptr<Content>>& received);

 private:
  int32_t _timesTold = 0;  // when the rows were last shown
};

// False, and the player is told, while the stamina or the tickets that a mission gives are full.
bool CheckRoomForReward(const MissionInfo& mission);
