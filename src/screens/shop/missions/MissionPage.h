#pragma once

#include "app/view/BaseView.h"
#include "ui/layout/ScreenLayout.h"
#include "ui/list/SimpleOptionItem.h"

class Content;
class MissionInfo;
class MissionInfoGroup;
class MissionMainView;
class RewardIcon;

// What the hub shows below its tabs, for the group of the option "GROUP". It slides in from the right.
class MissionPage : public BaseView {
 public:
  using Thing = engine::Ref<engine::SceneObject>;
  static const engine::ClassInfo& Class();

  void OnLoad() override;
  void Reset(const CV::ViewOptions& options) override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;

 protected:
  static constexpr float SlideSeconds = 0.3f;
  engine::Routine _SlideIn();
  engine::Routine _SlideOut();

  ScreenLayout _layout;
  engine::Ref<MissionMainView> _mainView;
  std::shared_ptr<MissionInfoGroup> _missionGroup;
};

// A row with a reward's icon. Its parts are the layers of a layout's folder.
class MissionRow : public SimpleOptionItem {
 public:
  static const engine::ClassInfo& Class();
  void ReturnIcon();

 protected:
  engine::Ref<engine::SceneObject> _Part(std::string_view name) const { return Object()->Find(name); }
  engine::Ref<engine::Label> _Label(std::string_view name) const;
  void _ShowReward(const std::shared_ptr<Content>& reward);

 private:
  engine::Ref<RewardIcon> _icon;
};

// A page with a list of such rows.
class MissionListPage : public MissionPage {
 public:
  static const engine::ClassInfo& Class();
  void Cleanup() override { _ReturnCardIcon(); }

 protected:
  static constexpr int IconDepth = 100, AboveIcon = 200;

  // `row` lies on a folder, whose layers are centred on it here. The other two name places of the layout.
  void _BuildList(engine::Ref<MissionRow> row, const std::string& iconPlace, const std::string& listPlace);
  void _ShowRows(const std::vector<std::shared_ptr<MissionInfo>>& missions, bool toTop);
  virtual void _ReturnCardIcon();

  engine::Ref<SimpleListPrefab> _list;

  friend class MissionRow;
};
