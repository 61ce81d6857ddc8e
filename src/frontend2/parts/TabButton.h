/*
 * Joins a canvas button and its label into one tab. It keeps no state of its own: being enabled or
 * active is read from and set on the button, so changes made there directly show here too.
 */
#pragma once

#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasText.h"

class TabButton : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void SetText(const std::string& message) { buttonText->SetText(message); }
  void SetAction(const engine::Action<>& tapAction) {
    buttonMain->onClick.Add(tapAction);
  }  // earlier ones stay
  bool Interactable() const { return buttonMain->Enabled(); }
  void SetInteractable(bool interactable) { buttonMain->SetEnabled(interactable); }
  void SetActive(bool flag) { buttonMain->Object()->SetActive(flag); }

  engine::Ref<engine::CanvasButton> buttonMain;
  engine::Ref<engine::CanvasText> buttonText;
};
