#pragma once

#include "engine/canvas/CanvasField.h"
#include "frontend2/KOVA_DialogBase.h"

// What a player types on a new device to take over an account.
class TakeOverLoginContents : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  engine::Ref<engine::CanvasField> TakeOverCode, Password;

  // A dialog that logs in with what was typed.
  static engine::Ref<KOVA_DialogBase> Open();

  const std::string& code() const { return TakeOverCode->Value(); }
  const std::string& password() const { return Password->Value(); }
};
