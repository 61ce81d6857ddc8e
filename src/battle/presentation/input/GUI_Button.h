#pragma once

#include "engine/scene/Component.h"

// Makes an object with a collider a target for taps in the battle.
class GUI_Button : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  engine::ActionList<> buttonDownEvent;
  engine::ActionList<> buttonOverEvent;     // a held finger slides onto it
  engine::ActionList<> buttonUpEvent;       // lifted where it went down
  engine::ActionList<> buttonClickedEvent;  // the same, soon after
  engine::ActionList<> mouseUpEvent;        // a press that began here has ended, wherever

  void ButtonDown();
  void ButtonUp();
  bool ButtonOver(engine::Ref<engine::SceneObject> t);  // whether anything listened
  void MouseUp();

  bool IsButtonDownNull() const { return buttonDownEvent.Empty(); }
  void EmptyButtonEvent();  // all but the clicks
  void EmptyButtonDownEvent() { buttonDownEvent.Clear(); }
  void EmptyButtonUpEvent() { buttonUpEvent.Clear(); }
  void EmptyButtonOverEvent() { buttonOverEvent.Clear(); }

 private:
  double _buttonDownTime = 0;
};
