/*
 * Builds what a tutorial lays over other views: a spotlight, a dimming layer, touch blockers,
 * copies of controls and arrows. PlaceOf and LookOf measure a control in this view's coordinates,
 * whose origin is the middle of the screen, and AddTouchBox turns such a rectangle into a touch
 * area. Depths keep the layers in order: the blocker at -2, copied colliders at -1, the bands
 * around the spotlight at 0 and buttons at 1. The mask and the colour layer each have one running
 * fade, which a new one replaces.
 */
#include "tutorial/TutorialBaseView.h"

#include <algorithm>

#include "app/resource/ResourceManager.h"
#include "app/view/ViewController.h"
#include "data/game/GameConst.h"
#include "engine/widgets/PictureWidget.h"
#include "engine/widgets/TouchArea.h"
#include "ui/PsdUITools.h"
#include "ui/ShortcutExtensions.h"
#include "ui/UIEventTriggerExtra.h"

using engine::Button;
using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using engine::TouchArea;
using engine::Tween;
using engine::Vector2;
using engine::Vector3;

DESCRIBE(TutorialBlackHole, engine::Component)
DESCRIBE(TutorialBaseView, BaseView)

namespace {

// Corner has to stay half of Screen: the visible area runs from -Corner to +Corner.
constexpr Vector2 Screen{640, 1136}, Corner{320, 568};
constexpr int ColorLayerDepth = -100, ArrowDepth = 5000;

// A widget that draws nothing and takes the touches in a rectangle.
Ref<SceneObject> AddTouchBox(const char* name, const Ref<SceneObject>& parent, engine::Rect box, int depth) {
  Ref<SceneObject> object = PsdUITools::CreateUIGameObject(name);
  object->SetParent(parent, SceneObject::Keep::Local);
  object->AddComponent<engine::Widget>()->SetDepth(depth);
  object->AddComponent<engine::TouchArea>()->SetBox(box);
  return object;
}

engine::Rect RectOf(const engine::Bounds& bounds) {
  return {bounds.min.x, bounds.min.y, bounds.Size().x, bounds.Size().y};
}

}  // namespace

// Takes the centre counted from the screen's corner, as AddMask passes it, and turns everything
// into fractions of the screen. A hole at x 160 in the view arrives as 480 and becomes (480 - 320)
// / 640 = 0.25. A fade of 20 across becomes 20 / 640 = 0.03125, and a fade of 0 is raised to
// Least.
void TutorialBlackHole::Setup(Vector2 pos, Vector2 size, Vector2 fade) {
  constexpr float Least = 0.0001f;
  _Set("_Pos_Size",
       {(pos.x - Corner.x) / Screen.x, (pos.y - Corner.y) / Screen.y, size.x / Screen.x, size.y / Screen.y});
  _Set("_View_Fade", {Screen.x, Screen.y, fade.x != 0 ? fade.x / Screen.x : Least,
                      fade.y != 0 ? fade.y / Screen.y : Least});
}

void TutorialBlackHole::SetColor(engine::Color c) {
  _Set("_TintColor", c);
}

// The colour type also carries plain numbers here, such as the position and size of the hole.
void TutorialBlackHole::_Set(std::string_view property, engine::Color value) {
  Object()->GetComponent<engine::PictureWidget>()->GetMaterial()->SetColor(property, value);
}

void TutorialBaseView::OnLoad() {
  BaseView::OnLoad();
  explicitRenderQueue = ConstValue::TutorialSortOrder;
}

// ---- Spotlight and dimming

Ref<SceneObject> TutorialBaseView::AddMask(Vector2 pos, Vector2 size, bool block) {
  // There is one spotlight at a time, so an object returned earlier is gone after the next call.
  if (_mask) engine::Destroy(_mask->Object());
  Ref<SceneObject> object = CV::ResourceManager::GetInstance()->Load("TutorialMask")->Make(Object());
  _mask = object->GetComponent<TutorialBlackHole>();
  _mask->Setup(pos + Corner, size, {20, 20});
  _mask->SetColor({0, 0, 0, 0.5f});
  if (block) AddMaskCollider(pos, size);
  return object;
}

void TutorialBaseView::AddMaskCollider(Vector2 pos, Vector2 size) {
  float left = pos.x - size.x / 2, right = pos.x + size.x / 2;
  float bottom = pos.y - size.y / 2, top = pos.y + size.y / 2;
  _maskcollider = PsdUITools::CreateUIGameObject("MaskCollider");
  _maskcollider->SetParent(Object(), SceneObject::Keep::Local);
  // Four bands leave the hole open to touches. For a hole of 200 by 100 at {0, 100}, the upper one
  // starts at 150 and is 568 - 150 = 418 high, the lower one is 50 + 568 = 618 high, and those at
  // the sides are 220 wide. The hole must lie within the screen, or a band would get a negative
  // size.
  for (engine::Rect band : {engine::Rect{-Corner.x, top, Screen.x, Corner.y - top},
                            {-Corner.x, -Corner.y, Screen.x, bottom + Corner.y},
                            {right, -Corner.y, Corner.x - right, Screen.y},
                            {-Corner.x, -Corner.y, left + Corner.x, Screen.y}})
    AddTouchBox("Band", _maskcollider, band, 0);
}

Routine TutorialBaseView::FadeMaskIn(float alpha, float duration) {
  return _FadeMask(0, alpha, duration);
}

Routine TutorialBaseView::FadeMaskOut(float alpha, float duration, bool autoDestroy) {
  co_await _FadeMask(alpha, 0, duration);
  // The bands go on blocking until the fade is over. The mask object itself stays, at alpha 0.
  if (autoDestroy) engine::Destroy(_maskcollider);
}

Routine TutorialBaseView::_FadeMask(float from, float to, float duration) {
  if (!_mask) co_return;
  // Two fades at once would both set the colour of the mask.
  if (_maskFade) _maskFade->Kill();
  const engine::Color first{0, 0, 0, from};
  _mask->SetColor(first);
  _maskFade = Tween::Between(first, first.WithAlpha(to), duration, {_mask, &TutorialBlackHole::SetColor});
  // Waits for the time and not for the tween, so a caller whose fade was replaced still gets to
  // its end.
  co_await engine::Seconds(duration);
}

// The layer is made during the call itself, and only the fade is left to the routine that is
// returned.
Routine TutorialBaseView::BringColorLayerTop() {
  if (!_colorLayer) {
    auto atlas = CV::ResourceManager::GetInstance()->Load<engine::Atlas>("UI/UIDialog");
    _colorLayer = CV::ShortcutExtensions::CreateSprite(Object(), atlas, "WHITE", {});
    // At 1280 by 2272 it reaches half a screen beyond each edge.
    _colorLayer->SetSize(2 * int(Screen.x), 2 * int(Screen.y));
    _colorLayer->SetDepth(ColorLayerDepth);
    _colorLayer->SetColor({0, 0, 0, 0});
  }
  return _FadeColorLayer(0.5f);
}

Routine TutorialBaseView::HideColorLayer() {
  return _FadeColorLayer(0);
}

Routine TutorialBaseView::_FadeColorLayer(float alpha) {
  if (!_colorLayer) co_return;
  // Stopped before the alpha is compared: a running fade may just be passing the wanted value and
  // would move on from it.
  if (_colorFade) _colorFade->Kill();
  if (_colorLayer->Alpha() == alpha) co_return;
  _colorFade = CV::TransitionShortcutExtensions::FadeTo(_colorLayer->Object(), alpha, animationDuration);
  co_await engine::Seconds(animationDuration);
}

// ---- Blockers and copies

Ref<SceneObject> TutorialBaseView::AddBlocker() {
  Ref<SceneObject> blocker = AddTouchBox("Blocker", Object(), {-Corner.x, -Corner.y, Screen.x, Screen.y}, -2);
  blocker->AddComponent<engine::TouchEvents>()->onClick.Add(
      engine::Action<>(this, &TutorialBaseView::OnClickScreen));
  return blocker;
}

Ref<SceneObject> TutorialBaseView::AddButton(engine::Rect place) {
  const Thing button = AddTouchBox("Button", Object(), place, 1);
  button->AddComponent<Button>()->onClick.Add({this, &BaseView::OnClickButton});
  return button;
}

// Covers the bars that are open and running at this moment. The boxes are placed once and don't
// follow a bar that moves later.
void TutorialBaseView::AddHeaderBottomBlocker() {
  for (const char* name : {"HeaderView", "FooterView", "TitleBarView"})
    if (Ref<BaseView> view = CV::ViewController::GetInstance()->GetView(name); view && view->Running())
      CopyAllColliderFromGameObject(view->Object(), Object());
}

void TutorialBaseView::CopyAllColliderFromGameObject(Thing target, Thing parent) {
  // Each box is made under this view, in whose coordinates PlaceOf measures, and only then handed
  // to its parent.
  for (const Ref<TouchArea>& area : target->GetComponentsBelow<TouchArea>())
    AddTouchBox("mask", Object(), PlaceOf(area->Object()), -1)->SetParent(parent);
}

// Lays an invisible button over the real one. With rewriteEvent a press goes to this view's
// OnClickButton; without it, the handlers of the real button run with that button as the sender.
// In both cases the real object is also sent "OnClick". Those actions belong to the real object,
// since they use it.
Ref<Button> TutorialBaseView::CopyButtonCollider(Ref<Button> target, Thing parent, bool rewriteEvent) {
  const Thing real = target->Object(), object = AddTouchBox("Copy", Object(), PlaceOf(real), 1);
  object->SetParent(parent);
  const Ref<Button> copy = object->AddComponent<Button>();
  copy->SetTarget(target->Target());
  if (rewriteEvent)
    copy->onClick.Add({this, &BaseView::OnClickButton});
  else
    copy->onClick.Add(engine::Action<>(real, [real, entries = target->onClick]() mutable { entries(real); }));
  copy->onClick.Add(engine::Action<>(real, [real] { real->Send("OnClick"); }));
  return copy;
}

Ref<SceneObject> TutorialBaseView::CopyGameObject(Thing target, Thing parent) {
  // Copied beside the original first and then moved with its world placement kept, so that it
  // appears exactly over it.
  const Thing clone = target->Copy(target->Parent());
  clone->SetParent(parent, SceneObject::Keep::World);
  clone->SetName(target->Name());
  if (!clone->GetComponentBelow<Button>()) {  // it is pressed and dragged over: its copy is a plain button
    engine::Destroy(clone->GetComponent<engine::TouchEvents>());
    clone->AddComponent<Button>();
  }
  // A press on the copy must reach only this view, so the handlers that came along from the
  // original are emptied.
  for (const Ref<Button>& button : clone->GetComponentsBelow<Button>(true)) {
    button->onClick = {};
    button->onClick.Add({this, &BaseView::OnClickButton});
    engine::Destroy(button->Object()->GetComponent<UIEventTriggerExtra>());
  }
  return clone;
}

engine::Rect TutorialBaseView::PlaceOf(Thing control) const {
  const std::vector<Ref<TouchArea>> areas = control->GetComponentsBelow<TouchArea>();
  if (areas.empty()) return LookOf(control);
  // Of several areas the tallest counts: with heights of 40 and 90, the one of 90. All its corners
  // are converted, so a scaled or turned control gets the upright rectangle around it.
  const Ref<TouchArea> area = std::ranges::max(areas, {}, [](const auto& one) { return one->Box().height; });
  engine::Bounds bounds;
  for (Vector3 corner : engine::CornersOf(*area->Object(), area->Box()))
    bounds.Include(Object()->LocalPoint(corner));
  return RectOf(bounds);
}

engine::Rect TutorialBaseView::LookOf(Thing part) const {
  engine::Bounds bounds;
  for (const Ref<engine::Widget>& widget : part->GetComponentsBelow<engine::Widget>()) {
    // A plain Widget with children only holds them together, and its own rectangle would falsify
    // the result. One without children, or of a derived class, is counted.
    if (&widget->GetClass() == &engine::Widget::Class() && widget->Object()->ChildCount() > 0)
      continue;  // a group
    for (Vector3 corner : widget->WorldCorners()) bounds.Include(Object()->LocalPoint(corner));
  }
  return RectOf(bounds);
}

// ---- Arrows

Ref<SceneObject> TutorialBaseView::_MakeArrow(Thing parent, Vector3 pos) {
  const Thing arrow = PsdUITools::CreateUIGameObject("Arrow");
  arrow->SetParent(parent, SceneObject::Keep::Local);
  arrow->SetLocalPosition(pos);
  auto atlas = CV::ResourceManager::GetInstance()->Load<engine::Atlas>("UI/UI_Y01");
  CV::ShortcutExtensions::CreateSprite(arrow, atlas, "IMG_ARROW", {})->SetDepth(ArrowDepth);
  return arrow;
}

Ref<SceneObject> TutorialBaseView::AddArrow(bool /*dirUp*/, Thing parent, Vector3 pos) {
  const Thing arrow = _MakeArrow(parent, pos);
  Tween::Move(arrow->Child(0), {20, -20, 0}, 0.5)
      ->SetEase(engine::Ease::OutQuart)
      ->SetLoops(Tween::Endless, Tween::Loop::BackAndForth);
  return arrow;
}

// Right of the middle, and so that all of it stays on the screen.
Ref<SceneObject> TutorialBaseView::AddArrow(Thing control) {
  constexpr float Margin = 90;
  const engine::Rect place = PlaceOf(control);
  // Normally at 0.7 of the width, but not beyond 230 unless even the point at 0.2 lies there. For
  // a control from 260 to 320, 0.7 gives 302, which is too far right, and 0.2 gives 272, which is
  // used. The height follows the same idea towards the lower edge.
  const float x =
      std::min(place.x + 0.7f * place.width, std::max(Corner.x - Margin, place.x + 0.2f * place.width));
  const float y =
      std::max(place.y + 0.4f * place.height, std::min(Margin - Corner.y, place.y + 0.8f * place.height));
  // The tip is what has to point at the spot, so its offset within the arrow is taken off.
  return AddArrow(false, Object(), {x - ArrowTip.x, y - ArrowTip.y, 0});
}

Ref<SceneObject> TutorialBaseView::AddDragArrow(Vector2 from, Vector3 endPos) {
  const Thing arrow = _MakeArrow(Object(), {from - ArrowTip, 0});
  arrow->SetName("DragArrow");
  // Without BackAndForth each round starts again at the beginning, which shows the drag in one
  // direction only.
  Tween::Move(arrow->Child(0), endPos, 1)->SetEase(engine::Ease::OutQuart)->SetLoops(Tween::Endless);
  return arrow;
}
