#pragma once

#include "engine/math/Math.h"
#include "engine/scene/Component.h"

namespace engine {

// A component that hears of the touches on its object's areas, while it is enabled.
class TouchHandler : public Component {
 public:
  static const ClassInfo& Class();

  // A finger came down here, or was lifted or taken away.
  virtual void OnPress(bool /*down*/) {}
  // It was lifted where it came down. Also comes as the message "OnClick".
  virtual void OnClick() {}
  // The same for a finger whose drags come here, which may have come down on an object inside this one.
  virtual void OnHold(bool /*down*/) {}
  // It slides. Distances are in pixels of the window; the first one counts from where it came down.
  virtual void OnDragStart() {}
  virtual void OnMove(Vector2 /*by*/) {}  // for what moves things: before the others hear of it
  virtual void OnDrag(Vector2 /*by*/) {}
  virtual void OnDragEnd() {}
  // A finger that came down anywhere slid onto this object or off it.
  virtual void OnDragOver(bool /*over*/) {}
  // The mouse, while its button is up.
  virtual void OnHover(bool /*over*/) {}

  // After dragging something, a finger doesn't click.
  virtual bool TakesDrags() const { return false; }
};

}  // namespace engine
