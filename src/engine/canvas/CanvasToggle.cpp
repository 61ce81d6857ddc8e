/*
 * Switches a mark on and off and, when turned on in a group, first turns off the group's other
 * toggles.
 */
#include "engine/canvas/CanvasToggle.h"

namespace engine {

DESCRIBE(CanvasToggle, CanvasControl, {"mark", &CanvasToggle::mark}, {"group", &CanvasToggle::group},
         {"on", &CanvasToggle::_on}, {"onChange", &CanvasToggle::onChange})

void CanvasToggle::SetOn(bool on) {
  if (on == _on) return;
  _on = on;
  if (on && group)
    for (const Ref<CanvasToggle>& other : group->GetComponentsBelow<CanvasToggle>(true))
      if (other && other != Ref<CanvasToggle>(this) && other->group == group) other->SetOn(false);
  _ShowMark();
  onChange(on);
}

void CanvasToggle::OnClick() {
  // In a group, a tap on the toggle that is on does nothing; only code can leave all of them off.
  if (!_on || !group) SetOn(!_on);
}

void CanvasToggle::OnCreated() {
  CanvasControl::OnCreated();
  _ShowMark();
}

void CanvasToggle::_ShowMark() {
  if (mark) mark->SetActive(_on);
}

}  // namespace engine
