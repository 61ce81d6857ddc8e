#include "engine/widgets/WidgetTree.h"

#include <algorithm>

#include "engine/widgets/Panel.h"

namespace engine {

Bounds WidgetTree::Measure(const SceneObject& root, const SceneObject& relativeTo, bool inactiveToo) {
  Matrix4 toTarget = relativeTo.ToWorld().Inverse();
  Bounds box;
  auto include = [&](const Corners& corners) {
    for (Vector3 corner : corners) box.Include(toTarget.Point(corner));
  };
  auto visit = [&](const SceneObject& object, auto& self) -> void {
    if (!inactiveToo && !object.Active()) return;
    if (&object != &root)
      if (Ref<Panel> panel = object.GetComponent<Panel>()) {
        if (!panel->Enabled()) return;
        if (panel->Clipping()) return include(panel->ClippingCorners());
      }
    if (Ref<Widget> widget = object.GetComponent<Widget>(); widget && widget->Enabled())
      include(widget->WorldCorners());
    for (const SceneObject* child : object.Children()) self(*child, self);
  };
  visit(root, visit);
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
  int last = 0, number = -1;
  for (const Ref<Widget>& widget : widgets) {
    if (number < 0 || widget->Depth() != last) ++number;
    last = widget->Depth();
    widget->SetDepth(number);
  }
}

}  // namespace engine
