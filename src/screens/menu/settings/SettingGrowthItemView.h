#pragma once

#include "ui/dialog/FolderDialogView.h"
#include "ui/layout/ScreenLayout.h"

class RewardIcon;
namespace Growth {
struct GrowthItemInfo;
}

// The items of raising runs in a dialog: how many the player has, and what the tapped one does.
class SettingGrowthItemView : public FolderDialogView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnEnter() override;
  void OnLeave() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

 private:
  void _SelectItem(size_t index);

  ScreenLayout _layout;
  std::vector<engine::Ref<engine::SceneObject>> _buttonList;
  std::vector<std::shared_ptr<Growth::GrowthItemInfo>> _itemInfoList;  // as many as there are cells for
  std::vector<engine::Ref<RewardIcon>> _icons;
};
