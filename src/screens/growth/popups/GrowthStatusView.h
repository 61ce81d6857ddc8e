/*
 * Declares the dialog content that shows a hero's statuses, with one button kept for each possible
 * status and moved into place as needed.
 */
#pragma once

#include <array>

#include "ui/dialog/FolderDialogView.h"
#include "ui/layout/ScreenLayout.h"

// The statuses of a raising run's hero, and what the touched one does.
class GrowthStatusView : public FolderDialogView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnEnter() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

 private:
  static constexpr int32_t _numStatus = 10;

  void _OnClick(int32_t id);
  // Ids run from 1 to _numStatus. With any other, at() throws, so callers check first.
  const engine::Ref<engine::SceneObject>& _ButtonOf(int32_t id) const {
    return statusButton.at(static_cast<size_t>(id - 1));
  }

  ScreenLayout _layout;
  std::array<engine::Ref<engine::SceneObject>, _numStatus> statusButton;
  engine::Vector3 _topLeft;
};
