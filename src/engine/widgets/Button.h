#pragma once

#include <array>
#include <string>

#include "engine/animation/Tween.h"
#include "engine/widgets/TouchEvents.h"
#include "engine/widgets/Widget.h"

namespace engine {

// Calls its list when it is clicked, and shows on a widget how it stands. Switched off (`SetEnabled`), it is
// greyed and does nothing, but still keeps touches from what lies behind it.
class Button : public TouchHandler {
 public:
  static const ClassInfo& Class();
  Button();

  enum class State : uint8_t { Normal, Hover, Pressed, Disabled };

  TouchActions onClick;
  float fadeSeconds = 0.2f;  // from one state's colour to another's

  State GetState() const { return _state; }
  // What shows the state; without one, the widget of its object.
  Ref<Widget> Target() const;
  void SetTarget(Ref<Widget> target) { _target = target; }
  // In the normal state, sprite and colour are the widget's own, and code may change them there. The colours
  // of the other states darken or tint the normal one; their sprites may be empty.
  std::string SpriteOf(State state) const;
  void SetSprite(State state, std::string name);
  Color ColorOf(State state) const;
  void SetColor(State state, Color color);

  // A click that comes as a message while another button's click is being handled does nothing.
  void OnClick() override;
  void OnPress(bool down) override;
  void OnDragOver(bool over) override;
  void OnHover(bool over) override;
  void OnCreated() override;
  void OnSwitched() override { _UpdateState(fadeSeconds); }
  void OnDisabled() override;

 private:
  void _UpdateState(float seconds);
  void _Show(float seconds);
  void _SetTint(Color tint);

  Ref<Widget> _target;
  std::array<std::string, 4> _sprites;
  std::array<Color, 4> _colors;
  State _state = State::Normal;
  bool _held = false, _fingerOver = false, _hovered = false;
  // The widget's own values and what this button made of them. Where it has others now, code has changed
  // them.
  std::string _ownSprite, _shownSprite;
  Color _ownColor, _shownColor;
  Color _tint;
  Ref<Tween> _fade;
};

}  // namespace engine
