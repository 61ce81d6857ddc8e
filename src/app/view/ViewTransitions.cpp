/*
 * Coroutines that slide, scale or fade a screen, a widget or a row of items, and end when the
 * motion they wait for has ended. Those that bring something in mostly set its starting pose
 * first, so it must not be placed by hand beforehand. Those that send something out leave it where
 * the motion ends, but for the zoom exit and the fade out, which restore it.
 */
#include "app/view/BaseView.h"
#include "engine/animation/Tween.h"
#include "engine/widgets/Widget.h"

using engine::Ease;
using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using engine::Tween;
using engine::Vector3;

namespace {
// How far screens and items move to be out of sight, in design units.
constexpr float ScreenWidth = 1080, ScreenHeight = 1920, ItemWidth = 640;
}  // namespace

// Nothing moves, but the routine still lasts until the next frame.
Routine BaseView::DoTransition_Appear() {
  co_await engine::NextFrame();
}

Routine BaseView::DoTransition_Disappear() {
  co_await engine::NextFrame();
}

Routine BaseView::DoTransition_ExitToLeft(float duration) {
  co_await Tween::Move(Object(), {-ScreenWidth, 0, 0}, duration)->SetRelative();
}

Routine BaseView::DoTransition_EnterFromRight(float duration) {
  Object()->SetLocalPosition({ScreenWidth, 0, 0});
  // The move is relative: from x = 1080 by -1080, so the screen ends at 0.
  co_await Tween::Move(Object(), {-ScreenWidth, 0, 0}, duration)->SetRelative();
}

Routine BaseView::DoTransition_Prompt(float duration) {
  Object()->SetLocalScale({});
  // OutBack overshoots the full size a little before it settles at 1.
  co_await Tween::Scale(Object(), {1, 1, 1}, duration)->SetEase(Ease::OutBack);
}

Routine BaseView::DoTransition_Dismiss(float duration) {
  // Ends at a thousandth of the size and stays there, so whoever shows the object again has to set
  // its scale.
  co_await Tween::Scale(Object(), {0.001f, 0.001f, 0.001f}, duration)->SetEase(Ease::InBack);
}

Routine BaseView::DoTransition_Rise(float duration) {
  // A dismissed screen still has the scale 0.001 and would rise too small to be seen.
  Object()->SetLocalScale({1, 1, 1});
  Object()->SetLocalPosition({0, -ScreenHeight, 0});
  co_await Tween::Move(Object(), {0, ScreenHeight, 0}, duration)->SetRelative()->SetEase(Ease::OutCubic);
}

Routine BaseView::DoTransition_Fall(float duration) {
  co_await Tween::Move(Object(), {0, -ScreenHeight, 0}, duration)->SetRelative()->SetEase(Ease::InCubic);
}

Routine BaseView::DoTransition_ZoomInEnter(float duration, Ref<SceneObject> target) {
  target->SetLocalPosition({});
  target->SetLocalScale({0.4f, 0.4f, 1});
  co_await Tween::Scale(target, {1, 1, 1}, duration)->SetEase(Ease::InOutCubic);
}

Routine BaseView::DoTransition_ZoomInExit(float duration, Ref<SceneObject> target, Vector3 destination) {
  // Not awaited: the move runs beside the scaling below, with the same duration and ease, so
  // waiting for the scaling covers both.
  Tween::Move(target, destination, duration)->SetEase(Ease::InOutCubic);
  // Once grown to double size, the target returns to scale 1 and the origin, ready for its next
  // use. The caller has to hide it then, or it shows again in its place.
  co_await Tween::Scale(target, {2, 2, 1}, duration)
      ->SetEase(Ease::InOutCubic)
      ->OnComplete({target, [target] {
                      target->SetLocalScale({1, 1, 1});
                      target->SetLocalPosition({});
                    }});
}

Routine BaseView::DoTransition_FadeIn(float duration, Ref<engine::Widget> widget) {
  widget->SetAlpha(0);
  co_await Tween::To(widget, &engine::Widget::Alpha, &engine::Widget::SetAlpha, 1, duration)
      ->SetEase(Ease::InCubic);
}

// The widget gets its colour back at the end: the caller hides it.
Routine BaseView::DoTransition_FadeOut(float duration, Ref<engine::Widget> widget) {
  // Read before the fade begins, since afterwards the alpha is 0 and the old one could not be
  // restored.
  engine::Color color = widget->GetColor();
  co_await Tween::To(widget, &engine::Widget::Alpha, &engine::Widget::SetAlpha, 0, duration)
      ->SetEase(Ease::InCubic)
      ->OnComplete({widget, [widget, color] { widget->SetColor(color); }});
}

Routine BaseView::DoTransition_ItemShiftAway(float duration, float interval,
                                             std::vector<Ref<SceneObject>> items) {
  return _ShiftItems(duration, interval, std::move(items), false);
}

Routine BaseView::DoTransition_ItemShiftIn(float duration, float interval,
                                           std::vector<Ref<SceneObject>> items) {
  return _ShiftItems(duration, interval, std::move(items), true);
}

// Both directions move the items left by 640, each starting one interval after the one before.
// With three items and an interval of 0.1 the delays are 0, 0.1 and 0.2.
Routine BaseView::_ShiftItems(float duration, float interval, std::vector<Ref<SceneObject>> items, bool in) {
  float delay = 0;
  for (const Ref<SceneObject>& item : items) {
    // The present position is taken as the final one, and the item waits out its delay 640 to the
    // right of it. Items that were shifted away must be put back in place before they are shifted
    // in.
    if (in) item->SetLocalPosition(item->LocalPosition() + Vector3{ItemWidth, 0, 0});
    Tween::Move(item, {-ItemWidth, 0, 0}, duration)->SetRelative()->SetEase(Ease::InOutQuad)->SetDelay(delay);
    delay += interval;
  }
  // By now the delay has grown once more than the last item used: 0.3 in the example, so the wait
  // ends one interval after the last item stops. An empty list still waits for the duration.
  co_await engine::Seconds(duration + delay);
}
