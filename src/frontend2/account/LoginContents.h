#pragma once

#include "engine/canvas/CanvasButton.h"
#include "frontend2/KOVA_DialogBase.h"

// The two ways to an account of another device, as the contents of a dialog.
class LoginContents : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void Seting();

  engine::Ref<engine::CanvasButton> ButtonTwitterLogin, ButtonLogin;
  engine::Ref<KOVA_DialogBase> m_Dialog;  // the one around it
};
