/*
 * Connects a text entry to the focus, the window's typing and the handlers of a touch. At most one
 * field has the focus, kept in `focused`; only that one takes what was typed, in `OnUpdate`.
 * Changes go to `_entry` first, then `_Show` brings them to the screen, then the listeners hear of
 * them, so these find the field up to date.
 */
#include "engine/input/TypingField.h"

#include <algorithm>
#include <climits>
#include <cmath>

#include "engine/input/InputClaim.h"
#include "engine/input/TouchRouter.h"
#include "engine/objects/Global.h"
#include "engine/platform/Window.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"
#include "engine/text/Unicode.h"

namespace engine {

DESCRIBE(TypingField, TouchHandler, {"keyboard", &TypingField::keyboard}, {"secret", &TypingField::secret},
         {"placeholder", &TypingField::Placeholder, &TypingField::SetPlaceholder},
         {"accepts", &TypingField::Accepts, &TypingField::SetAccepts},
         {"limit", &TypingField::Limit, &TypingField::SetLimit},
         {"multiLine", &TypingField::MultiLine, &TypingField::SetMultiLine},
         {"value", &TypingField::Value, &TypingField::SetValue}, {"onChange", &TypingField::onChange},
         {"onSubmit", &TypingField::onSubmit}, {"onEnd", &TypingField::onEnd})

namespace {
Global<Ref<TypingField>> focused;
}

// --- The value ---

void TypingField::SetValue(std::string value) {
  std::string before = _entry.Text();
  _entry.SetText(std::move(value));
  // Compares after the limit was applied: a longer text that is cut to the present one changes
  // nothing.
  if (_entry.Text() == before) return;
  if (!HasFocus()) _entry.SetCaret(static_cast<int>(Unicode::Count(_entry.Text())));
  _Show();
  _Tell(onChange);
}

void TypingField::SetPlaceholder(std::string text) {
  _placeholder = std::move(text);
  if (Value().empty()) _Show();
}

void TypingField::_Tell(const ActionList<std::string>& list) {
  // A listener may set the value itself; this keeps it from being called again without end.
  // Nothing else is told meanwhile either.
  if (_telling) return;
  _telling = true;
  list(Value());
  _telling = false;
}

void TypingField::_Show() {
  std::string text = HasFocus() ? _entry.ShownText() : Value();
  if (text.empty())
    ShowText(_placeholder, true);
  else
    ShowText(secret ? std::string(Unicode::Count(text), '*') : text, false);
}

// --- Typing ---

bool TypingField::HasFocus() const {
  return focused->GetIdentity() == GetIdentity();  // also while it is being destroyed
}

void TypingField::TakeFocus() {
  if (HasFocus() || !Running()) return;
  // The old field ends its typing before the new one begins, or its `Input::EndTyping` would end
  // the new typing.
  if (*focused) (*focused)->DropFocus();
  *focused = this;
  Input::BeginTyping({.keyboard = keyboard, .secret = secret, .place = PlaceInWindow()});
  _Show();
}

void TypingField::DropFocus() {
  if (!HasFocus()) return;
  // Has to happen while the composition is still there, so before `Input::EndTyping`.
  const bool hasDecided = _entry.Decide();  // the player sees it in the field
  *focused = nullptr;
  Input::EndTyping();
  RemoveCaret();
  _Show();
  // Listeners come last, when the focus is free, so they can give it to another field.
  if (hasDecided) _Tell(onChange);
  _Tell(onEnd);
}

void TypingField::EndTyping() {
  if (*focused) (*focused)->DropFocus();
}

void TypingField::OnClick() {
  TakeFocus();
  // A number is short, and goes on behind its last digit.
  _entry.SetCaret(Value().empty() ? 0 : keyboard == Typing::Numbers ? INT_MAX : CharacterUnderFinger());
  _caretSince = Time::RealNow();
}

// At a window the player may begin without a touch: the first field in front takes what he types. Where the
// end of the typing saves it, a stray letter would be saved too, so there he has to touch.
bool TypingField::_IsTypedInto() const {
  if (!Window::IsShown() || *focused || !onEnd.Empty()) return false;
  auto isText = [](const Typed& typed) { return !typed.text.empty(); };
  const bool isTyping = !Input::Composition().empty() || std::ranges::any_of(Input::TypedNow(), isText);
  return isTyping && TouchReceiver::PointOn(*Object());
}

void TypingField::OnUpdate() {
  // Before the entry's update, so that the letter that brought the focus is also typed.
  if (_IsTypedInto()) TakeFocus();
  if (!HasFocus()) return;
  // Only a touch that begins elsewhere ends the typing; claimed ones count too.
  for (const Touch& touch : InputClaim::AllTouches())
    if (touch.phase == Touch::Began && TouchReceiver::ObjectAt(touch.position) != Object())
      return DropFocus();
  if (!HearsKeys()) return;
  TextEntry::News news = _entry.Update();
  if (!Input::TypedNow().empty() || !Input::Composition().empty()) {
    _caretSince = Time::RealNow();
    _Show();
  }
  if (news.changed) _Tell(onChange);
  // Dropping the focus tells `onEnd`, so the order is `onChange`, `onEnd`, `onSubmit`.
  if (news.submitted) {
    DropFocus();
    _Tell(onSubmit);
  }
  // A listener or the submitting may have taken the focus away. The caret shows for the first 0.6
  // of each second: 2.7 seconds after the last typing it is hidden, at 3.1 visible.
  if (HasFocus())
    ShowCaret(_entry.ShownText().empty() ? 0 : _entry.ShownCaret(),
              std::fmod(Time::RealNow() - _caretSince, 1.0) < 0.6);
}

}  // namespace engine
