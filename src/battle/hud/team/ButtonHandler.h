#pragma once

#include "battle/hud/team/PlayerIcon.h"

class Cam2DControl;
class GUI_Button;

namespace GP {

// Tells a tap on a card from a long press and from a pull upward. Each press is at most one of them.
class PlayerIcon::ButtonHandler : public engine::Owner {
 public:
  struct Actions {
    engine::Action<> dragFront, down, up, startLongPress, endLongPress, clicked;
  };

  ButtonHandler(std::shared_ptr<Cam2DControl> cam2D, Actions actions)
      : _cam2D(std::move(cam2D)), _actions(std::move(actions)) {}
  void Init(GUI_Button& button);

 private:
  enum class Press { None, Undecided, Dragged, Held };

  void _OnDown();
  void _OnUpOnButton();
  void _OnUp();
  void _Update();
  engine::Vector2 _FingerPos() const;  // in world units

  std::shared_ptr<Cam2DControl> _cam2D;
  Actions _actions;
  Press _press = Press::None;
  double _fingerDownTime = 0;
  engine::Vector2 _fingerDownPos;
};

}  // namespace GP
