#pragma once

#include <vector>

#include "engine/animation/Tween.h"
#include "engine/canvas/CanvasGraphic.h"
#include "engine/objects/MethodCall.h"
#include "engine/widgets/TouchHandler.h"

namespace engine {

// The base of what a finger uses on a canvas. Switched off (`SetEnabled`), it is greyed and does nothing.
class CanvasControl : public TouchHandler {
 public:
  static const ClassInfo& Class();

  Ref<CanvasGraphic> target;  // what darkens; without one, the graphic on its object
  Color pressedTint{0.8f, 0.8f, 0.8f}, disabledTint{0.7f, 0.7f, 0.7f};

  void OnPress(bool down) override;
  void OnDragOver(bool over) override;
  void OnCreated() override { _Show(0); }
  void OnSwitched() override { _Show(FadeSeconds); }
  void OnDisabled() override;

 private:
  static constexpr double FadeSeconds = 0.1;
  void _Show(double seconds);
  void _SetTint(Color tint);

  bool _held = false, _pressed = false;
  Color _tint;
  Ref<Tween> _fade;
};

class CanvasButton : public CanvasControl {
 public:
  static const ClassInfo& Class();

  std::vector<MethodCall> calls;  // those of its template
  ActionList<> onClick;           // those of the code

  void RemoveListeners();  // all of them
  void OnClick() override;
};

}  // namespace engine
