/*
 * Ties a scene object to its layer and its widgets and keeps the rectangle they cover. That
 * rectangle is stored, not worked out on demand: `Setup`, the child methods and `ReCalculate`
 * renew it, so call the last after moving or resizing something. `CalcPivot` moves a parent's
 * origin.
 */
#include "ui/layout/PsdUIWidget.h"

#include <limits>

#include "foundation/numbers/SymbolicConstant.h"

using engine::Ref;
using engine::Vector3;

DESCRIBE(PsdUIWidget, engine::Component, {"info", &PsdUIWidget::info}, {"uiSprite", &PsdUIWidget::uiSprite},
         {"uiLabel", &PsdUIWidget::uiLabel}, {"uiButton", &PsdUIWidget::uiButton},
         {"_children", &PsdUIWidget::_children}, {"_rect", &PsdUIWidget::_rect})

void PsdUIWidget::Setup(std::shared_ptr<PsdUIRectInfo> newInfo) {
  info = std::move(newInfo);
  const engine::SceneObject& object = *Object();
  uiSprite = object.GetComponent<engine::SpriteWidget>();
  uiButton = object.GetComponent<engine::Button>();
  // The widgets are looked up here once, so they must be on the object before. A button's label is
  // searched for below it.
  uiLabel = uiButton ? object.GetComponentBelow<engine::Label>(true) : object.GetComponent<engine::Label>();
  _CalcWidthHeight();
}

void PsdUIWidget::AddChild(Ref<PsdUIWidget> child) {
  _children.push_back(child);
  child->Object()->SetParent(Object());
  _CalcWidthHeight();
}

void PsdUIWidget::SetChildren(const std::vector<Ref<PsdUIWidget>>& children) {
  _children = children;
  for (const Ref<PsdUIWidget>& child : _children) child->Object()->SetParent(Object());
  _CalcWidthHeight();
}

void PsdUIWidget::ReCalculate() {
  // Children come first, since the parent's rectangle is made from theirs. This goes one level
  // down; deeper trees need calls from the bottom up.
  for (const Ref<PsdUIWidget>& child : _children) child->_CalcWidthHeight();
  _CalcWidthHeight();
}

void PsdUIWidget::_CalcWidthHeight() {
  std::vector<const IUIInfo*> items;
  for (const Ref<PsdUIWidget>& child : _children) items.push_back(child.Get());
  // Declared out here because `items` keeps its address until the end.
  RectInfo text;
  if (uiLabel) {
    // Labels are made higher than their layers, by the space that follows a line.
    engine::Rect rect = uiLabel->LocalRect();
    Vector3 place = Object()->Position();
    // The surplus is taken off by the pivot's height. Spacing 4 gives 4.1; at 0.5 top and bottom
    // each lose 2.05, at 1 the bottom loses it all.
    float extra = static_cast<float>(uiLabel->LineSpacing()) + 0.1f,
          below = PivotPoint(uiLabel->GetPivot()).y;
    text = {place.y + rect.Top() - extra * (1 - below), place.y + rect.Bottom() + extra * below,
            place.x + rect.Left(), place.x + rect.Right()};
    items.push_back(&text);
  } else {
    items.push_back(info.get());
  }
  _rect = IUIItemUtil::GetRectInfo(items);
}

void PsdUIWidget::CalcPivot(CV::Pivot pivot) {
  if (_children.empty() || CV::EnumExtenstion::IsVector3Zero(pivot)) return;
  auto across = static_cast<float>(CV::EnumExtenstion::GetHorizontal(pivot) + 1) / 2;
  auto up = static_cast<float>(CV::EnumExtenstion::GetVertical(pivot) + 1) / 2;
  float z = Object()->Position().z;
  if (CV::EnumExtenstion::IsPivotToScreen(pivot)) {
    if (pivot == CV::Pivot::ScreenCenter) return;
    Object()->SetPosition({SymbolicConstant::WidaCamLeft + SymbolicConstant::WidaCamWidth * across,
                           SymbolicConstant::WidaCamBottom + SymbolicConstant::WidaCamHeight * up, z});
    return;
  }
  // Texts without an end don't count.
  constexpr float Widest = 1280;
  std::vector<const IUIInfo*> members;
  std::vector<Vector3> places;
  for (const Ref<PsdUIWidget>& child : _children) {
    // Remembered for each child, even one too wide to be measured, as all are put back below.
    places.push_back(child->Object()->Position());
    if (child->width() <= Widest) members.push_back(child.Get());
  }
  RectInfo around = IUIItemUtil::GetRectInfo(members);
  // An edge at the float limit counts as 0, so with all four there the object goes to x 0, y 0.
  auto known = [](float edge) { return std::abs(edge) == std::numeric_limits<float>::max() ? 0 : edge; };
  float left = known(around.left()), bottom = known(around.bottom());
  // Left 100 and right 300 with `across` 0.5 give x 200.
  Object()->SetPosition(
      {left + (known(around.right()) - left) * across, bottom + (known(around.top()) - bottom) * up, z});
  // Moving the parent carries its children along, so they get their old places back.
  for (size_t i = 0; i < _children.size(); ++i) _children[i]->Object()->SetPosition(places[i]);
}
