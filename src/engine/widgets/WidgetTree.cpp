/*
 * Measures the widgets of an object tree and changes their depths. Measure and NextDepth walk down
 * the tree themselves, Measure carrying along the matrix that leads to the target's coordinates.
 * The two functions that change depths collect the widgets first, inactive ones included, and then
 * set each depth.
 */
#include "engine/widgets/WidgetTree.h"

#include <algorithm>

#include "engine/widgets/Panel.h"

namespace engine {

static Matrix4 ToParent(const SceneObject& object) {
  return Matrix4::Placement(object.LocalPosition(), object.LocalRotation(), object.LocalScale());
}

Matrix4 WidgetTree::PlaceIn(const SceneObject& relativeTo, const SceneObject& object) {
  Matrix4 place;
  // Climbs from the object, putting each parent's placement in front. If the top is reached
  // without meeting relativeTo, that one is no ancestor, and the way leads through the world
  // instead.
  for (const SceneObject* above = &object; above != &relativeTo; above = above->Parent().Get()) {
    if (!above) return relativeTo.ToWorld().Inverse() * object.ToWorld();
    place = ToParent(*above) * place;
  }
  return place;
}

int WidgetTree::WholeUnits(float length) {
  // 99.998 becomes 100, while 99.9 stays 99.
  constexpr float Rounding = 1.0f / 256;
  return static_cast<int>(length + Rounding);
}

Bounds WidgetTree::Measure(const SceneObject& root, const SceneObject& relativeTo, bool inactiveToo) {
  Bounds box;
  auto include = [&box](const Matrix4& place, Rect rect) {
    for (Vector2 corner : {Vector2(rect.Left(), rect.Bottom()), Vector2(rect.Left(), rect.Top()),
                           Vector2(rect.Right(), rect.Top()), Vector2(rect.Right(), rect.Bottom())})
      box.Include(place.Point(corner));
  };
  auto visit = [&](const SceneObject& object, const Matrix4& place, auto& self) -> void {
    if (!inactiveToo && !object.Active()) return;
    // The root's own panel is passed over, so measuring a clipping panel gives its content.
    // Further down, a disabled panel hides its whole branch, and a clipping one stands for
    // everything below it.
    if (&object != &root)
      if (Ref<Panel> panel = object.GetComponent<Panel>()) {
        if (!panel->Enabled()) return;
        if (panel->Clipping()) return include(place, panel->Clipping()->GetRect());
      }
    if (Ref<Widget> widget = object.GetComponent<Widget>(); widget && widget->Enabled())
      include(place, widget->LocalRect());
    for (const SceneObject* child : object.Children()) self(*child, place * ToParent(*child), self);
  };
  visit(root, PlaceIn(relativeTo, root), visit);
  return box;
}

int WidgetTree::NextDepth(const SceneObject& root) {
  std::optional<int> greatest;
  auto visit = [&greatest](const SceneObject& object, auto& self) -> void {
    for (Component* component : object.Components())
      if (const auto* widget = SceneObject::Cast<Widget>(component))
        greatest = std::max(greatest.value_or(widget->Depth()), widget->Depth());
    for (const SceneObject* child : object.Children()) self(*child, self);
  };
  visit(root, visit);
  return greatest ? *greatest + 1 : 0;
}

void WidgetTree::AddToDepths(const SceneObject& object, int by) {
  for (const Ref<Widget>& widget : object.GetComponentsBelow<Widget>(true))
    widget->SetDepth(widget->Depth() + by);
}

void WidgetTree::NormalizeDepths(const SceneObject& object) {
  std::vector<Ref<Widget>> widgets = object.GetComponentsBelow<Widget>(true);
  std::stable_sort(widgets.begin(), widgets.end(),
                   [](const auto& a, const auto& b) { return a->Depth() < b->Depth(); });
  // Depths −3, 4, 4, 9 become 0, 1, 1, 2. The test for a negative number lets the first widget
  // start at 0 whatever its depth; the old depth is kept in last before it is overwritten, as the
  // next widget is compared with it.
  int last = 0, number = -1;
  for (const Ref<Widget>& widget : widgets) {
    if (number < 0 || widget->Depth() != last) ++number;
    last = widget->Depth();
    widget->SetDepth(number);
  }
}

}  // namespace engine
