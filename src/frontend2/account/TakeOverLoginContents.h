#pragma once

#include "engine/canvas/CanvasField.h"
#include "frontend2/KOVA_DialogBase.h"

// What a player types on a new device to take over an account.
class TakeOverLoginContents : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  // A dialog that logs in with what was typed.
  static engine::Ref<KOVA_DialogBase> Open();

  engine::Ref<engine::CanvasField> GetTakeOverCode() const { return TakeOverCode; }
  engine::Ref<engine::CanvasField> GetPassword() const { return Password; }

 private:
  engine::Ref<engine::CanvasField> TakeOverCode, Password;
};
