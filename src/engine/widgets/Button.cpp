/*
 * Turns touches and switching into one of four states and shows it on the target widget through a
 * sprite and a tint. The handlers set flags, _UpdateState derives the state from them, and _Show
 * applies it, fading the tint if it is given time. The button remembers the widget's own values
 * and those it last put there; if it finds others on the widget, they become the new own ones.
 */
#include "engine/widgets/Button.h"

#include "engine/objects/Global.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/SpriteWidget.h"

namespace engine {

// What a button has made of its widget goes along, so that the copy of a pressed button finds back.
DESCRIBE(Button, TouchHandler, {"target", &Button::_target}, {"fadeSeconds", &Button::fadeSeconds},
         {"sprites", &Button::_sprites}, {"colors", &Button::_colors}, {"onClick", &Button::onClick},
         {"_state", &Button::_state}, {"_ownSprite", &Button::_ownSprite},
         {"_shownSprite", &Button::_shownSprite}, {"_ownColor", &Button::_ownColor},
         {"_shownColor", &Button::_shownColor})

namespace {
Global<bool> clicking;

size_t At(Button::State state) {
  return static_cast<size_t>(state);
}
}  // namespace

Button::Button() {
  _colors[At(State::Pressed)] = {0.85f, 0.85f, 0.85f};
  _colors[At(State::Disabled)] = {0.6f, 0.6f, 0.6f};
}

Ref<Widget> Button::Target() const {
  return _target ? _target : Object()->GetComponent<Widget>();
}

std::string Button::SpriteOf(State state) const {
  if (state != State::Normal) return _sprites[At(state)];
  Ref<SpriteWidget> widget = Target().As<SpriteWidget>();
  return !widget || widget->SpriteName() == _shownSprite ? _ownSprite : widget->SpriteName();
}

void Button::SetSprite(State state, std::string name) {
  if (state == State::Normal) {
    _ownSprite = std::move(name);
    // Taking the present sprite as the shown one makes SpriteOf, which _Show calls, return the new
    // `_ownSprite` instead of mistaking the old sprite for a change by code.
    if (Ref<SpriteWidget> widget = Target().As<SpriteWidget>()) _shownSprite = widget->SpriteName();
  } else {
    _sprites[At(state)] = std::move(name);
  }
  _Show(0);
}

Color Button::ColorOf(State state) const {
  if (state != State::Normal) return _colors[At(state)];
  Ref<Widget> widget = Target();
  if (!widget) return _ownColor;
  Color now = widget->GetColor();
  // Alpha is left out of the comparison and comes from the widget, so a widget that is being faded
  // doesn't seem to have a new colour.
  return (now == _shownColor.WithAlpha(now.a) ? _ownColor : now).WithAlpha(now.a);
}

void Button::SetColor(State state, Color color) {
  if (state == State::Normal) {
    _ownColor = color;
    if (Ref<Widget> widget = Target()) {
      widget->SetAlpha(color.a);
      _shownColor = widget->GetColor();
    }
  } else {
    _colors[At(state)] = color;
  }
  _Show(0);
}

// --- States ---

void Button::_UpdateState(float seconds) {
  // Disabled outranks a held finger, which outranks hovering. A finger that slides off a held
  // button ends the pressed look, though `_held` stays set for its return.
  State state = !Enabled()             ? State::Disabled
                : _held && _fingerOver ? State::Pressed
                : _hovered             ? State::Hover
                                       : State::Normal;
  if (state == _state) return;
  _state = state;
  _Show(seconds);
}

void Button::_Show(float seconds) {
  if (Ref<SpriteWidget> widget = Target().As<SpriteWidget>()) {
    // Must be read before `_shownSprite` changes, since SpriteOf compares the widget with it.
    _ownSprite = SpriteOf(State::Normal);
    const std::string& wanted = _sprites[At(_state)];
    _shownSprite = _state == State::Normal || wanted.empty() ? _ownSprite : wanted;
    widget->SetSprite(_shownSprite);
  }
  // A fade still under way would go on writing its tint. The new one starts from the `_tint`
  // reached so far.
  if (_fade) _fade->Kill();
  Color tint = _state == State::Normal ? Color::White : _colors[At(_state)];
  if (seconds > 0)
    _fade = Tween::Between(_tint, tint, seconds, Action<Color>(this, &Button::_SetTint));
  else
    _SetTint(tint);
}

void Button::_SetTint(Color tint) {
  Ref<Widget> widget = Target();
  if (!widget) return;
  // Fetched anew at each step of a fade, so a colour that code sets meanwhile is kept and tinted.
  _ownColor = ColorOf(State::Normal);
  _tint = tint;
  _shownColor = (_ownColor * tint).WithAlpha(widget->Alpha());
  widget->SetColor(_shownColor);
}

void Button::OnCreated() {
  _state = Enabled() ? State::Normal : State::Disabled;
  // Called directly, because _UpdateState does nothing when the state stays the same.
  _Show(0);
}

void Button::OnDisabled() {
  _held = _hovered = false;
  _UpdateState(0);
}

// --- Touches ---

void Button::OnPress(bool down) {
  _held = _fingerOver = down;
  _hovered = false;
  _UpdateState(fadeSeconds);
}
void Button::OnDragOver(bool over) {
  _fingerOver = over;
  _UpdateState(fadeSeconds);
}
void Button::OnHover(bool over) {
  _hovered = over;
  _UpdateState(fadeSeconds);
}

void Button::OnClick() {
  if (*clicking) return;
  *clicking = true;
  onClick(Object());
  *clicking = false;
}

}  // namespace engine
