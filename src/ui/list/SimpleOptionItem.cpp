/*
 * Fills a list row, sets it down or slides it into place, and measures it. Height, width and
 * middle come from the bounds of the object's widgets, taken anew at each call.
 */
#include "ui/list/SimpleOptionItem.h"

#include "engine/widgets/WidgetTree.h"

DESCRIBE(SimpleOptionItem, engine::Component, {"boxCollider", &SimpleOptionItem::boxCollider})

void SimpleOptionItem::Fill(engine::Ref<SimpleOptionItem> item, const engine::Value& data) {
  try {
    item->ItemCreate(data);
  } catch (...) {
    engine::ReportError(item);
  }
}

void SimpleOptionItem::PutAt(engine::Vector3 place, float seconds) {
  // A slide still under way would go on moving the row after it was set down elsewhere.
  if (_slide) _slide->Kill();
  if (seconds > 0)
    _slide = engine::Tween::Move(Object(), place, seconds)->SetEase(engine::Ease::InOutCubic);
  else
    Object()->SetLocalPosition(place);
}

float SimpleOptionItem::GetItemHeight() {
  return engine::WidgetTree::Measure(*Object()).Size().y;
}
int SimpleOptionItem::GetItemWidth() {
  return engine::WidgetTree::WholeUnits(engine::WidgetTree::Measure(*Object()).Size().x);
}
float SimpleOptionItem::GetItemOffsetY() {
  engine::Bounds box = engine::WidgetTree::Measure(*Object());
  // An empty box has no middle that means anything, so the origin stands in for it.
  return box.Empty() ? 0 : box.Center().y;
}
