/*
 * Works out how alpha comes down the tree, on demand and from below: Reaching and Below climb
 * until they meet a panel, an enabled widget or the root. The results stay in the widgets and
 * panels, so a change has to go down the tree through Forget.
 */
#include "engine/widgets/WidgetAlpha.h"

#include "engine/scene/SceneObject.h"

namespace engine {

float WidgetAlpha::Reaching(const SceneObject& object) {
  if (Ref<Panel> panel = object.GetComponent<Panel>()) return panel->FinalAlpha();
  const SceneObject* parent = object.Parent().Get();
  return parent ? Below(*parent) : 1;
}

float WidgetAlpha::Below(const SceneObject& object) {
  // The first enabled widget ends the search. Its FinalAlpha already holds what reaches it: 0.5
  // from above and its own 0.8 give 0.4.
  for (Component* component : object.Components())
    if (component->Enabled())
      if (const auto* widget = SceneObject::Cast<Widget>(component)) return widget->FinalAlpha();
  return Reaching(object);
}

void WidgetAlpha::Forget(const SceneObject& object) {
  bool any = false, known = false, isPassedBy = false;
  auto forget = [&any, &known](auto& part) {
    any = true;
    // Noted before it is cleared, since it decides below whether the children must forget too.
    known |= part._alphaKnown;
    part._alphaKnown = false;
  };
  for (Component* component : object.Components()) {
    if (auto* widget = SceneObject::Cast<Widget>(component)) {
      forget(*widget);
      isPassedBy |= !widget->Enabled();
      // The panel has to take the new alpha into its parts, even though the picture stays the
      // same.
      if (Panel* panel = widget->_panel.Get()) panel->_partsStale = true;
    } else if (auto* panel = SceneObject::Cast<Panel>(component)) {
      forget(*panel);
      panel->_partsStale = true;
    }
  }
  // What is unknown here was never used below, unless the way there leads past a widget that is switched off.
  if (!any || known || isPassedBy) ForgetBelow(object);
}

void WidgetAlpha::ForgetBelow(const SceneObject& object) {
  for (SceneObject* child : object.Children()) Forget(*child);
}

}  // namespace engine
