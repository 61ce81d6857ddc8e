/*
 * Fits a scrolling panel to a given area and content height. Two tiny invisible widgets mark the
 * top left and bottom right corners of the content, so its extent does not depend on the cells
 * present. SetPanelSize makes them and has to come before the paddings.
 */
#include "ui/UIScrollWrapper.h"

#include "engine/widgets/TouchEvents.h"
#include "foundation/numbers/SymbolicConstant.h"

using engine::Ref;
using engine::SceneObject;
using engine::Widget;

DESCRIBE(UIScrollWrapper, engine::Component, {"panel", &UIScrollWrapper::panel},
         {"scroll", &UIScrollWrapper::scroll}, {"drag", &UIScrollWrapper::drag})

namespace {
constexpr int MarkSize = 2;
}

void UIScrollWrapper::OnCreated() {
  // Parts that are already set are kept; only missing ones are looked up. Without a drag part, no
  // release is listened to.
  if (!panel) panel = Object()->GetComponent<engine::Panel>();
  if (!scroll) scroll = Object()->GetComponent<engine::ScrollView>();
  if (!drag && Object()->Parent()) drag = Object()->Parent()->GetComponentBelow<engine::DragScroll>(true);
  if (!drag) return;
  auto events = drag->Object()->GetComponent<engine::TouchEvents>();
  if (!events) events = drag->Object()->AddComponent<engine::TouchEvents>();
  events->onRelease.Add({this, &UIScrollWrapper::_SwingBack});
}

Ref<Widget> UIScrollWrapper::_MakeMark(const char* name) const {
  Ref<SceneObject> object = SceneObject::Create(name, Object());
  object->SetLayer(SymbolicConstant::UI2DLayer);
  Ref<Widget> mark = object->AddComponent<Widget>();
  mark->SetSize(MarkSize, MarkSize);
  return mark;
}

void UIScrollWrapper::SetPanelSize(float x, float y, float width, float height, float totalHeight) {
  engine::ClipArea area = panel->Clipping().value_or(engine::ClipArea());
  area.center = {x, y};
  area.size = {width, height};
  panel->SetClipping(area);
  // Marks of an earlier call go first. The new ones have no padding, so it has to be set again.
  if (_topleft) engine::Destroy(_topleft->Object());
  if (_botRight) engine::Destroy(_botRight->Object());
  _topleft = _MakeMark("TopLeft - Size Check");
  _botRight = _MakeMark("BotRight - Size Check");
  // Half a mark is 1, so its outer edges meet the corner: an area of 600 by 400 around 0 puts it
  // at −299, 199. With a total height of 1000 the other lies at 299, −799.
  _topleft->Object()->SetLocalPosition({x - width / 2 + 1, y + height / 2 - 1, 0});
  UpdateTotalHeight(totalHeight);
}

void UIScrollWrapper::UpdateTotalHeight(float totalHeight) {
  // Before SetPanelSize there is no mark to move, and the clipping may be unset.
  if (!_botRight) return;
  const engine::ClipArea& area = *panel->Clipping();
  _botRight->Object()->SetLocalPosition(
      {area.center.x + area.size.x / 2 - 1, area.center.y + area.size.y / 2 + 1 - totalHeight, 0});
}

void UIScrollWrapper::SetScrollYOffset(float pos, float offset, bool leftStart) {
  engine::ClipArea area = panel->Clipping().value_or(engine::ClipArea());
  // The clip moves against the panel, so the visible window stays put while the content shifts.
  area.offset = {0, -pos - offset + area.softness.y};
  panel->SetClipping(area);
  panel->Object()->SetLocalPosition({leftStart ? -area.size.x / 2 : 0, pos, 0});
  // Ends any scrolling still under way, which would carry the panel off its new place.
  scroll->Stop();
}

void UIScrollWrapper::SetTopPadding(int padding) {
  // A mark grows both ways from its centre, hence twice the padding: 20 gives a height of 42,
  // which reaches 20 further out.
  _topleft->SetHeight(padding * 2 + MarkSize);
}

void UIScrollWrapper::SetBottomPadding(int padding) {
  _botRight->SetHeight(padding * 2 + MarkSize);
}
