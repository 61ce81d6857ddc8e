/*
 * Switches a mark on and off and keeps a group to one switch by turning the others off first.
 */
#include "engine/widgets/Toggle.h"

#include "engine/scene/Scene.h"

namespace engine {

DESCRIBE(Toggle, TouchHandler, {"group", &Toggle::group}, {"mark", &Toggle::mark}, {"on", &Toggle::_on},
         {"onChange", &Toggle::onChange})

void Toggle::SetOn(bool on) {
  if (on == _on) return;
  _on = on;
  // The calls with false skip this block, so the toggles don't call each other in circles.
  if (on && group != 0)
    for (const Ref<Toggle>& other : Scene::FindComponents<Toggle>())
      if (other && other != Ref<Toggle>(this) && other->group == group) other->SetOn(false);
  _Show();
  onChange(on);
}

void Toggle::OnClick() {
  // A click can't switch off the one that is on in a group; SetOn(false) still can.
  if (!_on || group == 0) SetOn(!_on);
}

void Toggle::_Show() {
  if (mark) mark->SetAlpha(_on ? 1 : 0);
}

}  // namespace engine
