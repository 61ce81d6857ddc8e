/*
 * Keeps one colour layer in global state and lets static functions show, colour, order and fade
 * it. They reach it through Layer(), which creates it on first use, so no caller has to run Init
 * beforehand.
 */
#include "render2d/screen/ColorLayer.h"

#include "render2d/screen/WidaCamControl.h"

using engine::Color;

DESCRIBE(ColorLayer, engine::Component)

namespace {

struct LayerState {
  engine::Ref<UIColorLayer> layer;
  engine::Ref<engine::Tween> tween;
};
engine::Global<LayerState> layerState;

UIColorLayer& Layer() {
  ColorLayer::Init();
  return *layerState->layer;
}

}  // namespace

void ColorLayer::Init() {
  if (layerState->layer) return;
  layerState->layer = UIColorLayer::Create({0, 0, 0, 0});
  layerState->layer->Object()->AddComponent<ColorLayer>();
}

void ColorLayer::OnStarted() {
  auto camera = WidaCamControl::instance();
  if (camera) Object()->SetParent(camera->overlayPanelGO, engine::SceneObject::Keep::World);
  // Keeping the world placement may change the local scale under the new parent, so it is set
  // afterwards.
  Object()->SetLocalScale({1, 1, 1});
}

void ColorLayer::SetIsActive(bool isActive) {
  Layer().Object()->SetActive(isActive);
  if (auto camera = WidaCamControl::instance()) camera->CalcSetActive();
}

void ColorLayer::SetWidgetInFront(const engine::Ref<engine::Widget>& widget) {
  Layer().widgetInFrontOfMe = widget;
}
void ColorLayer::SetPanelInFront(const engine::Ref<engine::Panel>& panel) {
  Layer().panelInFrontOfMe = panel;
}
void ColorLayer::SetOnTop() {
  if (auto camera = WidaCamControl::instance())
    SetPanelInFront(camera->overlayPanelGO->GetComponent<engine::Panel>());
}

Color ColorLayer::GetColor() {
  return Layer().color();
}

void ColorLayer::SetColor(Color target) {
  Layer().SetColor(target);
  SetIsActive(target.a != 0);
}

void ColorLayer::Fade(Color target, double duration, const engine::Action<>& callBack) {
  // Has to come before the layer is shown and its colour read: the end of an earlier fade to alpha
  // 0 hides the layer, which would otherwise undo the line below.
  if (layerState->tween) layerState->tween->Complete();
  SetIsActive(true);
  layerState->tween =
      engine::Tween::Between(GetColor(), target, duration, {&Layer(), &UIColorLayer::SetColor})
          ->OnComplete([target, callBack] {
            // Hidden before the callback runs, so a callback can show the layer or start another
            // fade without being overruled.
            if (target.a == 0) SetIsActive(false);
            callBack();
          });
}
