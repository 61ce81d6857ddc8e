#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/math/Math.h"

namespace engine {

// A finger on the screen, or the mouse while its button is held.
struct Touch {
  enum Phase : uint8_t { Began, Moved, Stationary, Ended, Canceled };
  static constexpr int Mouse = -1;  // its id

  int id = 0;
  Phase phase = Began;
  Vector2 position;  // in pixels from the lower left corner
  Vector2 moved;     // since the last frame

  bool Over() const { return phase == Ended || phase == Canceled; }
};

enum class Key : uint8_t {
  None,
  Back,
  Return,
  Tab,
  Backspace,
  Delete,
  Left,
  Right,
  Up,
  Down,
  Home,
  End,
  Space,
  // clang-format off
  Digit0, Digit1, Digit2, Digit3, Digit4, Digit5, Digit6, Digit7, Digit8, Digit9,
  A, B, C, D, E, F, G, H, I, J, K, L, M, N, O, P, Q, R, S, T, U, V, W, X, Y, Z,
  F1, F2, F3, F4, F5, F6, F7, F8, F9, F10, F11, F12,
  // clang-format on
  Count
};

// A piece of typing: a text, or a key that has none.
struct Typed {
  std::string text;
  Key key = Key::None;
  bool control = false, shift = false;
};

// What the player's fields need to type comfortably.
struct Typing {
  enum Keyboard : uint8_t { Text, Numbers, Letters, Mail };
  Keyboard keyboard = Text;
  bool secret = false;
  Rect place;  // of the field, in pixels; an input method opens its list there
};

struct InputEvent {
  enum Kind : uint8_t {
    TouchBegan,
    TouchMoved,
    TouchEnded,
    TouchCanceled,
    PointerMoved,  // without a button
    KeyDown,
    KeyUp,
    Text,
    Composition  // what an input method shows until it is decided
  };
  Kind kind;
  int touch = 0;
  Vector2 position;
  Key key = Key::None;
  bool repeated = false, control = false, shift = false;
  std::string text;
};

// Where input comes from.
class InputSource {
 public:
  virtual ~InputSource() = default;
  // Appends what came since the last call.
  virtual void Collect(std::vector<InputEvent>& events) = 0;
  virtual void BeginTyping(const Typing&) {}
  virtual void EndTyping() {}
  virtual std::string Clipboard() { return ""; }
  virtual void SetClipboard(const std::string&) {}
};

// Touches, keys and typing of the present frame.
class Input {
 public:
  // The oldest first. Each one begins in one frame and ends in a later one, however short it was.
  static const std::vector<Touch>& Touches();
  // Without it only the first finger counts, until it is lifted.
  static void SetMultiTouch(bool multiTouch);
  static bool MultiTouch();
  // Where the mouse is or a finger was last.
  static Vector2 PointerPosition();

  static bool WentDown(Key key);  // in this frame
  static bool Held(Key key);

  // In order, with the repetitions of held keys.
  static const std::vector<Typed>& TypedNow();
  static const std::string& Composition();
  static void BeginTyping(const Typing& typing);
  static void EndTyping();
  static std::string Clipboard();
  static void SetClipboard(const std::string& text);

  // Null: the window's.
  static void SetSource(std::shared_ptr<InputSource> source);

  // For the frame.
  static void Collect();
};

// Fingers, mouse and keys of the program's window. Its other events (closing, focus) go to the scene.
std::shared_ptr<InputSource> MakeWindowInput();

}  // namespace engine
