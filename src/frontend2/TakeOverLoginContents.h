#pragma once

#include "engine/canvas/CanvasField.h"

// What a player types on a new device to take over an account.
class TakeOverLoginContents : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  engine::Ref<engine::CanvasField> TakeOverCode, Password;

  const std::string& code() const { return TakeOverCode->Value(); }
  const std::string& password() const { return Password->Value(); }
};
