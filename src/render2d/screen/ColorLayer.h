#pragma once

#include "render2d/screen/UIColorLayer.h"

// The one colour layer that every screen can use: it fades screens out and in, and dims what lies behind
// something.
class ColorLayer : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  static void Init();  // once
  static void SetIsActive(bool isActive);

  // What is drawn right in front of it.
  static void SetWidgetInFront(const engine::Ref<engine::Widget>& widget);
  static void SetPanelInFront(const engine::Ref<engine::Panel>& panel);
  static void SetOnTop();  // above every ordinary screen

  static engine::Color GetColor();
  static void SetColor(engine::Color target);  // shown unless its alpha is 0
  // A fade that is still running is completed first. It is hidden again after a fade to alpha 0.
  static void Fade(engine::Color target, double duration, const engine::Action<>& callBack = {});

  void OnStarted() override;
};
