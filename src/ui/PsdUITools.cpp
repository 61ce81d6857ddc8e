/*
 * Measures, stacks and moves objects made of widgets and panels. The size functions share one walk
 * over the tree, which gathers the corners of what it meets into a box in another object's space.
 * The stacking functions add to depths, and some then renumber them to keep the values small.
 * Measuring isn't free of effects, since it resets the scale of the widgets it counts.
 */
#include "ui/PsdUITools.h"

#include <algorithm>

#include "engine/widgets/Label.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Widget.h"
#include "engine/widgets/WidgetTree.h"
#include "foundation/numbers/SymbolicConstant.h"

using engine::Bounds;
using engine::Panel;
using engine::Ref;
using engine::SceneObject;
using engine::Vector3;
using engine::Widget;

namespace {

// Added to a depth to lift it over the rest. This works while the depths below the root lie less
// than 1000 apart, which the renumbering afterwards helps to keep so.
constexpr int InFront = 1000;
constexpr int UnknownSize = 100;

struct Measuring {
  const SceneObject& relativeTo;
  bool inactiveToo, childrenToo;
  Bounds box{};

  void Add(const SceneObject& object, engine::Rect rect) {
    const engine::Matrix4 place = engine::WidgetTree::PlaceIn(relativeTo, object);
    // All four corners are converted, since under a rotation two opposite ones wouldn't span the
    // whole rectangle.
    for (float x : {rect.Left(), rect.Right()})
      for (float y : {rect.Bottom(), rect.Top()}) box.Include(place.Point({x, y}));
  }
  void Visit(SceneObject& object, bool isRoot) {
    if (!inactiveToo && !object.ActiveInScene()) return;
    // The root's own panel is passed over, so its clip area doesn't replace the content. Below the
    // root, a disabled panel drops its whole branch, and a clipping one ends the walk there.
    if (Ref<Panel> panel = isRoot ? Ref<Panel>() : object.GetComponent<Panel>()) {
      if (!panel->Enabled()) return;
      if (panel->Clipping()) return Add(object, panel->Clipping()->GetRect());
    }
    if (Ref<Widget> widget = object.GetComponent<Widget>(); widget && widget->Enabled()) {
      Add(object, widget->LocalRect());
      // Comes after Add, so this widget counts at its old scale, while its children are measured
      // with the scale at 1.
      object.SetLocalScale({1, 1, 1});
      // Without children, only the root's own enabled widget counts. If it has none, the walk goes
      // down all the same.
      if (!childrenToo && isRoot) return;
    }
    for (SceneObject* child : object.Children()) Visit(*child, false);
  }
};

}  // namespace

int PsdUITools::GetUILayerMask() {
  return SymbolicConstant::UI2DLayer;
}

Ref<SceneObject> PsdUITools::CreateUIGameObject(const std::string& name) {
  Ref<SceneObject> object = SceneObject::Create(name);
  object->SetLayer(GetUILayerMask());
  return object;
}

void PsdUITools::AdjustDepth(Object go, int adjustment) {
  if (!go) return;
  if (go->GetComponent<Panel>())
    AdjustDepth<Panel>(go, adjustment);
  else
    AdjustDepth<Widget>(go, adjustment);
}

void PsdUITools::BringUILabelForward(Object go) {
  if (!go) return;
  // Only labels are raised, to the next free depth, so they keep their order among themselves.
  AdjustDepth<engine::Label>(go, engine::WidgetTree::NextDepth(*go));
  engine::WidgetTree::NormalizeDepths(*go);
}

void PsdUITools::AddWidget(Object go, Object widget) {
  // The free depth is read before the widget joins the parent; afterwards its own depths would
  // count too.
  AdjustDepth(widget, engine::WidgetTree::NextDepth(*go));
  widget->SetParent(go);
}

void PsdUITools::BringForward(Object go, Object root) {
  if (!go) return;
  AdjustDepth(go, InFront);
  // Panels and widgets are numbered apart, so the renumbering has to match the kind that
  // AdjustDepth shifted.
  if (go->GetComponent<Panel>())
    NormalizePanelDepths(root);
  else
    engine::WidgetTree::NormalizeDepths(*root);
}

void PsdUITools::NormalizePanelDepths(Object root) {
  auto panels = root->GetComponentsBelow<Panel>(true);
  // Sorted by depth, so that equal ones are neighbours. Depths 3, 3, 7 and 1003 become 0, 0, 1 and
  // 2.
  std::ranges::stable_sort(panels, {}, &Panel::Depth);
  int depth = 0, before = panels.empty() ? 0 : panels.front()->Depth();
  for (const Ref<Panel>& panel : panels) {
    if (panel->Depth() != before) ++depth;
    // The old depth is kept before it is overwritten, as the next panel is compared with it.
    before = panel->Depth();
    panel->SetDepth(depth);
  }
}

Bounds PsdUITools::CalculateRelativeWidgetBounds(Object relativeTo, Object content, bool considerInactive,
                                                 bool considerChildren) {
  if (!relativeTo || !content) return {};
  Measuring measuring{*relativeTo, considerInactive, considerChildren};
  measuring.Visit(*content, true);
  return measuring.box;
}

float PsdUITools::GetUnKnownObjectHeightAccurate(Object go, bool considerInactive) {
  return go ? CalculateRelativeWidgetBounds(go, go, considerInactive).Size().y : UnknownSize;
}

int PsdUITools::GetUnKnownObjectHeight(Object go, bool considerInactive) {
  return engine::WidgetTree::WholeUnits(GetUnKnownObjectHeightAccurate(go, considerInactive));
}

int PsdUITools::GetUnKnownObjectWidth(Object go, bool considerInactive) {
  return go ? engine::WidgetTree::WholeUnits(CalculateRelativeWidgetBounds(go, go, considerInactive).Size().x)
            : UnknownSize;
}

Vector3 PsdUITools::GetChildrenCenter(Object go, bool considerInactive) {
  return CalculateRelativeWidgetBounds(go, go, considerInactive).Center();
}

Vector3 PsdUITools::SetChildrenAlignToCenter(Object go) {
  if (!go) return {};
  Vector3 center = engine::WidgetTree::Measure(*go, true).Center();
  // Depth in z is left alone. With the centre at (30, -10), a child at (50, 0) moves to (20, 10).
  for (SceneObject* child : go->Children())
    child->SetLocalPosition(child->LocalPosition() - Vector3{center.x, center.y, 0});
  return center;
}

void PsdUITools::MoveOriginToZero(Object folder) {
  // The children move first, while the folder's position is still there to add. For a folder at
  // (10, 5), a child at (2, 3) goes to (12, 8). The sum ignores scale and rotation, so the folder
  // should have neither.
  for (engine::SceneObject* child : folder->Children())
    child->SetLocalPosition(child->LocalPosition() + folder->LocalPosition());
  folder->SetLocalPosition({});
}
