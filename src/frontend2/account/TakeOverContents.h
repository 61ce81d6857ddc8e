#pragma once

#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasField.h"

// What the old device shows before another one takes over its account: the code, and the password that goes
// with it. Each field stands in a row of its own, its parent.
class TakeOverContents : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  engine::Ref<engine::CanvasField> GetTakeOverCode() const { return TakeOverCode; }
  engine::Ref<engine::CanvasButton> GetCopyButton() const { return CopyButton; }
  engine::Ref<engine::CanvasField> GetOldPassword() const { return OldPassword; }
  engine::Ref<engine::CanvasField> GetNewPassword() const { return NewPassword; }

 private:
  engine::Ref<engine::CanvasField> TakeOverCode, OldPassword, NewPassword;
  engine::Ref<engine::CanvasButton> CopyButton;
};
