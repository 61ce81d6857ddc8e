#pragma once

#include <memory>

#include "engine/animation/Tween.h"
#include "engine/drawing/Renderer.h"
#include "engine/objects/Global.h"
#include "engine/widgets/Panel.h"

// A flat colour over the whole design screen, drawn right behind a chosen widget or panel.
class UIColorLayer : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  static constexpr engine::Color overlayDefaultColor{0, 0, 0, 0.8f};

  static engine::Ref<UIColorLayer> Create(engine::Color inColor = overlayDefaultColor);
  // Below an object that has a panel: it dims all that lies behind that.
  static engine::Ref<UIColorLayer> CreateBehind(engine::Ref<engine::SceneObject> panel);

  // What lies right in front of it; the first that is set decides.
  engine::Ref<engine::Widget> widgetInFrontOfMe;
  engine::Ref<engine::Panel> panelInFrontOfMe;
  int explicitRenderQueue = 0;  // 0: none

  engine::Color color() const { return _color; }
  void SetColor(engine::Color color);
  float alpha() const { return _color.a; }
  void SetAlpha(float alpha) { SetColor(_color.WithAlpha(alpha)); }

  // Shows it and fades its colour. Only one layer fades at a time: another fade ends at its target first.
  void Fade(engine::Color target, double duration, engine::Action<> callBack = {});

  void OnCreated() override;
  void OnLateUpdate() override;

 private:
  static inline engine::Global<engine::Ref<engine::Tween>> tween;

  engine::Color _color;
  std::shared_ptr<engine::Material> _mat;
  std::shared_ptr<engine::Mesh> _mesh;
};
