#pragma once

#include <memory>

#include "battle/presentation/cameras/CamControl.h"
#include "battle/presentation/input/GUI_Button.h"
#include "battle/skills/core/ManagedLock.h"

// Beside a camera: tells the `GUI_Button` under the pointer what the pointer does.
class ButtonDetection : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  // Every press ends with it: also while it is locked, behind a dialog, and when the program is paused.
  engine::ActionList<> globalMouseUpEvent;
  std::unique_ptr<ManagedLock> enableLock = std::make_unique<ManagedLock>();

  bool enabled() const { return !enableLock->isLocked(); }
  void InitManagedValue(const CamControl::KeyAction& addAction, const CamControl::KeyAction& removeAction);

  void OnUpdate() override;
  void OnPaused(bool paused) override;

 private:
  engine::Ref<GUI_Button> _HitTest() const;
  void _EndPress();

  engine::Ref<GUI_Button> _overButton, _downButton;
  bool _isPressed = false;
};
