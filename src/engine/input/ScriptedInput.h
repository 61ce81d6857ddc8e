/*
 * Queues made-up input events and hands them on as an input source. The methods for fingers, keys
 * and typing append to one list in the order of the calls; `Collect` delivers that list and
 * empties it, so each event arrives once. What comes the other way, the wish for typing and the
 * clipboard, stays in public fields that a script can read or set.
 */
#pragma once

#include <optional>
#include <string>
#include <utility>

#include "engine/input/Input.h"

namespace engine {

// Input that a script gives: for tests and for runs without a window. Positions are in pixels from the lower
// left corner.
class ScriptedInput : public InputSource {
 public:
  void Press(Vector2 position, int touch = 0) {
    _Add({.kind = InputEvent::TouchBegan, .touch = touch, .position = position});
  }
  void Move(Vector2 position, int touch = 0) {
    _Add({.kind = InputEvent::TouchMoved, .touch = touch, .position = position});
  }
  void Release(Vector2 position, int touch = 0) {
    _Add({.kind = InputEvent::TouchEnded, .touch = touch, .position = position});
  }
  void Cancel(Vector2 position, int touch = 0) {
    _Add({.kind = InputEvent::TouchCanceled, .touch = touch, .position = position});
  }
  void Hover(Vector2 position) { _Add({.kind = InputEvent::PointerMoved, .touch = 0, .position = position}); }
  void Tap(Vector2 position) {
    Press(position);
    Release(position);
  }
  // The key goes down and up in one batch, so this can't hold it over several frames. Control and
  // shift go with the first event only.
  void PressKey(Key key, bool control = false, bool shift = false) {
    _Add({.kind = InputEvent::KeyDown, .key = key, .control = control, .shift = shift});
    _Add({.kind = InputEvent::KeyUp, .key = key});
  }
  void Type(std::string text) { _Add({.kind = InputEvent::Text, .text = std::move(text)}); }
  void Compose(std::string text) { _Add({.kind = InputEvent::Composition, .text = std::move(text)}); }

  // Adds behind what `events` already contains, and forgets its own list so that the next frame
  // doesn't repeat it.
  void Collect(std::vector<InputEvent>& events) override {
    events.insert(events.end(), _events.begin(), _events.end());
    _events.clear();
  }
  void BeginTyping(const Typing& wanted) override { typing = wanted; }
  void EndTyping() override { typing.reset(); }
  std::string Clipboard() override { return clipboard; }
  void SetClipboard(const std::string& text) override { clipboard = text; }

  std::optional<Typing> typing;  // while a field waits for text
  std::string clipboard;

 private:
  void _Add(InputEvent event) { _events.push_back(std::move(event)); }

  std::vector<InputEvent> _events;
};

}  // namespace engine
