#pragma once

#include "app/ApplicationControl.h"
#include "engine/widgets/WidgetInput.h"
#include "foundation/events/MLock.h"

// The touch lock of the whole game: while anyone holds it, the widgets get no input, and neither do the
// canvas screens and the header. Whoever is gone holds nothing.
class TouchController : public LogicComponent<TouchController> {
 public:
  static const engine::ClassInfo& Class();

  void DisableTouch(engine::Identity requester);
  void EnableTouch(engine::Identity requester);
  void ForceEnableTouch();
  bool IsLock() const { return _touchLock.isLocked(); }
  std::string Holders() const { return _touchLock.Holders(); }

  void OnUpdate() override { _UpdateInput(); }

 private:
  void _UpdateInput();

  CV::MLock _touchLock;
  engine::Ref<engine::WidgetInput> _input;
};
