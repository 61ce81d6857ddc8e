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

float SimpleOptionItem::GetItemHeight() {
  return engine::WidgetTree::Measure(*Object()).Size().y;
}
int SimpleOptionItem::GetItemWidth() {
  return static_cast<int>(engine::WidgetTree::Measure(*Object()).Size().x);
}
float SimpleOptionItem::GetItemOffsetY() {
  engine::Bounds box = engine::WidgetTree::Measure(*Object());
  return box.Empty() ? 0 : box.Center().y;
}
