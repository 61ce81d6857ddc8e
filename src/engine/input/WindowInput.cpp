/*
 * Feeds the engine from SDL's event queue. Collect drains the queue and turns touches, mouse, keys
 * and text into InputEvents in the order they came, while the wheel, quitting, pausing and focus
 * act at once on Wheel, Engine and Scene. Positions leave here in pixels with y upward, converted
 * from SDL's units with y downward. The map of fingers lives on between calls, so that a finger
 * keeps its number from touch to release. Before SDL's video is started, the calls do nothing or
 * give an empty text.
 */
#include <SDL.h>

#include <map>

#include "engine/input/Input.h"
#include "engine/input/Wheel.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"

namespace engine {

namespace {

Key KeyOf(SDL_Keycode code) {
  auto within = [code](SDL_Keycode first, SDL_Keycode last) { return code >= first && code <= last; };
  // Counts on both sides running in step: SDL's codes and the Key values must each be consecutive
  // within a range. SDLK_c lies 2 after SDLK_a and so becomes the Key 2 after A. Reordering Key
  // within these ranges would break this silently.
  auto from = [code](Key start, SDL_Keycode first) {
    return static_cast<Key>(static_cast<int>(start) + (code - first));
  };
  if (within(SDLK_0, SDLK_9)) return from(Key::Digit0, SDLK_0);
  if (within(SDLK_a, SDLK_z)) return from(Key::A, SDLK_a);
  if (within(SDLK_F1, SDLK_F12)) return from(Key::F1, SDLK_F1);
  switch (code) {
    case SDLK_ESCAPE:
    case SDLK_AC_BACK:
      return Key::Back;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
      return Key::Return;
    case SDLK_TAB:
      return Key::Tab;
    case SDLK_BACKSPACE:
      return Key::Backspace;
    case SDLK_DELETE:
      return Key::Delete;
    case SDLK_LEFT:
      return Key::Left;
    case SDLK_RIGHT:
      return Key::Right;
    case SDLK_UP:
      return Key::Up;
    case SDLK_DOWN:
      return Key::Down;
    case SDLK_HOME:
      return Key::Home;
    case SDLK_END:
      return Key::End;
    case SDLK_SPACE:
      return Key::Space;
    default:
      return Key::None;
  }
}

class WindowInput : public InputSource {
 public:
  void Collect(std::vector<InputEvent>& events) override {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
    SDL_Event event;
    while (SDL_PollEvent(&event)) _Take(event, events);
  }

  void BeginTyping(const Typing& typing) override {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
    if (SDL_Window* window = SDL_GetKeyboardFocus()) {
      // The place comes in pixels measured from the bottom, but SDL wants window units from the
      // top. In a window of 600 units and 1200 pixels, a top edge at pixel 300 becomes (1200 -
      // 300) * 0.5 = 450.
      Size size(window);
      SDL_Rect place{static_cast<int>(typing.place.x * size.ToWindow()),
                     static_cast<int>((size.pixels - typing.place.Top()) * size.ToWindow()),
                     static_cast<int>(typing.place.width * size.ToWindow()),
                     static_cast<int>(typing.place.height * size.ToWindow())};
      SDL_SetTextInputRect(&place);
    }
    // To start again would end what an input method has begun.
    if (SDL_HasScreenKeyboardSupport() || !SDL_IsTextInputActive()) SDL_StartTextInput();
  }
  // What an input method has begun ends, and what covers the screen goes. A real keyboard stays ready.
  void EndTyping() override {
    if (!SDL_WasInit(SDL_INIT_VIDEO)) return;
    SDL_StopTextInput();
    // SDL sends SDL_TEXTINPUT only while text input is active, so without a screen keyboard it is
    // started again at once; typed letters then still arrive when no field is being typed into.
    if (!SDL_HasScreenKeyboardSupport()) SDL_StartTextInput();
  }

  std::string Clipboard() override {
    char* text = SDL_WasInit(SDL_INIT_VIDEO) ? SDL_GetClipboardText() : nullptr;
    std::string copy = text ? text : "";
    // SDL allocates the clipboard's text for the caller, who must free it. Freeing null does
    // nothing, so the path without video needs no case of its own.
    SDL_free(text);
    return copy;
  }
  void SetClipboard(const std::string& text) override {
    if (SDL_WasInit(SDL_INIT_VIDEO)) SDL_SetClipboardText(text.c_str());
  }

 private:
  // Of a window, whose own units may be larger than pixels.
  struct Size {
    // Without a window all sizes stay 1 and points are not scaled. The heights are raised to at
    // least 1, because each is a divisor in one of the two conversions.
    explicit Size(SDL_Window* window) {
      if (!window) return;
      int width = 0, height = 0, pixelWidth = 0, pixelHeight = 0;
      SDL_GetWindowSize(window, &width, &height);
      SDL_GL_GetDrawableSize(window, &pixelWidth, &pixelHeight);
      units = static_cast<float>(std::max(height, 1));
      pixels = static_cast<float>(std::max(pixelHeight, 1));
      pixelsWide = static_cast<float>(pixelWidth);
    }
    float ToWindow() const { return units / pixels; }
    // The middle of the pixel, upward from the bottom.
    Vector2 Point(int x, int y) const {
      // One scale from the heights serves both axes. With 600 units for 1200 pixels, x = 10 gives
      // 10.5 * 2 = 21, and y = 0, the topmost row, gives 1200 - 1 = 1199.
      float scale = pixels / units;
      return {(static_cast<float>(x) + 0.5f) * scale, pixels - (static_cast<float>(y) + 0.5f) * scale};
    }
    float units = 1, pixels = 1, pixelsWide = 1;
  };
  static Vector2 _Point(Uint32 window, int x, int y) { return Size(SDL_GetWindowFromID(window)).Point(x, y); }

  void _Take(const SDL_Event& event, std::vector<InputEvent>& events) {
    switch (event.type) {
      case SDL_MOUSEBUTTONDOWN:
      case SDL_MOUSEBUTTONUP:
        // SDL also makes mouse events out of touches. They are skipped, since the finger events
        // below report the same touch and it would count twice.
        if (event.button.which == SDL_TOUCH_MOUSEID || event.button.button != SDL_BUTTON_LEFT) break;
        events.push_back(
            {.kind = event.type == SDL_MOUSEBUTTONDOWN ? InputEvent::TouchBegan : InputEvent::TouchEnded,
             .touch = Touch::Mouse,
             .position = _Point(event.button.windowID, event.button.x, event.button.y)});
        break;
      case SDL_MOUSEMOTION:
        if (event.motion.which == SDL_TOUCH_MOUSEID) break;
        // Motion with the left button held continues the touch that the button began; otherwise
        // the pointer merely hovers.
        events.push_back({.kind = event.motion.state & SDL_BUTTON_LMASK ? InputEvent::TouchMoved
                                                                        : InputEvent::PointerMoved,
                          .touch = Touch::Mouse,
                          .position = _Point(event.motion.windowID, event.motion.x, event.motion.y)});
        break;
      case SDL_MOUSEWHEEL:
        Wheel::Turn(Input::PointerPosition(), {event.wheel.preciseX, event.wheel.preciseY});
        break;
      case SDL_FINGERDOWN:
      case SDL_FINGERUP:
      case SDL_FINGERMOTION: {
        // SDL gives a finger's place as a share of the window, 0 to 1 with y downward, so it is
        // multiplied by the pixel sizes and y is turned over.
        Size size(SDL_GetWindowFromID(event.tfinger.windowID));
        events.push_back(
            {.kind = event.type == SDL_FINGERDOWN ? InputEvent::TouchBegan
                     : event.type == SDL_FINGERUP ? InputEvent::TouchEnded
                                                  : InputEvent::TouchMoved,
             .touch = _Finger(event.tfinger),
             .position = {event.tfinger.x * size.pixelsWide, (1 - event.tfinger.y) * size.pixels}});
        // Only after the event has been made with its number; erasing earlier would let _Finger
        // hand out a number that may not match the one the touch began with.
        if (event.type == SDL_FINGERUP) _fingers.erase(event.tfinger.fingerId);
        break;
      }
      case SDL_KEYDOWN:
      case SDL_KEYUP:
        events.push_back({.kind = event.type == SDL_KEYDOWN ? InputEvent::KeyDown : InputEvent::KeyUp,
                          .key = KeyOf(event.key.keysym.sym),
                          .repeated = event.key.repeat != 0,
                          .control = (event.key.keysym.mod & (KMOD_CTRL | KMOD_GUI)) != 0,
                          .shift = (event.key.keysym.mod & KMOD_SHIFT) != 0});
        break;
      case SDL_TEXTINPUT:
        events.push_back({.kind = InputEvent::Text, .text = event.text.text});
        break;
      case SDL_TEXTEDITING:
        events.push_back({.kind = InputEvent::Composition, .text = event.edit.text});
        break;
      case SDL_TEXTEDITING_EXT:
        events.push_back({.kind = InputEvent::Composition, .text = event.editExt.text});
        // The long form of the event carries text that SDL allocated and the receiver must free.
        // The short form above holds its text inside the event itself.
        SDL_free(event.editExt.text);
        break;
      case SDL_QUIT:
        Engine::Quit();
        break;
      case SDL_APP_WILLENTERBACKGROUND:
        Scene::SetPaused(true);
        break;
      case SDL_APP_DIDENTERFOREGROUND:
        Scene::SetPaused(false);
        break;
      case SDL_WINDOWEVENT:
        _TakeWindow(event.window.event, events);
        break;
      default:
        break;
    }
  }

  void _TakeWindow(Uint8 event, std::vector<InputEvent>& events) {
    switch (event) {
      case SDL_WINDOWEVENT_MINIMIZED:
        Scene::SetPaused(_minimized = true);
        break;
      case SDL_WINDOWEVENT_RESTORED:
        // SDL reports a restored window also after it was maximized. The flag makes sure that only
        // a pause begun by minimizing is lifted here; exchange reads and clears it in one step.
        if (std::exchange(_minimized, false)) Scene::SetPaused(false);
        break;
      case SDL_WINDOWEVENT_FOCUS_GAINED:
        Scene::SetFocused(true);
        break;
      case SDL_WINDOWEVENT_FOCUS_LOST:
        // The release of these fingers may never reach this window, so each is cancelled under the
        // number it has. The map is cleared only after that, as the numbers are needed for the
        // events.
        for (auto& [finger, number] : _fingers)
          events.push_back({.kind = InputEvent::TouchCanceled, .touch = number});
        _fingers.clear();
        Scene::SetFocused(false);
        break;
      default:
        break;
    }
  }

  // Small numbers for the fingers that are down.
  int _Finger(const SDL_TouchFingerEvent& event) {
    auto known = _fingers.find(event.fingerId);
    if (known != _fingers.end()) return known->second;
    // Takes the lowest number that no finger holds. With 0 and 1 down, lifting 0 frees it and the
    // next finger becomes 0 while the other stays 1. The number is settled before the new entry is
    // added, so the entry cannot block itself.
    int number = 0;
    auto taken = [this, &number] {
      for (auto& [finger, other] : _fingers)
        if (other == number) return true;
      return false;
    };
    while (taken()) ++number;
    return _fingers[event.fingerId] = number;
  }

  std::map<SDL_FingerID, int> _fingers;
  bool _minimized = false;
};

}  // namespace

std::shared_ptr<InputSource> MakeWindowInput() {
  return std::make_shared<WindowInput>();
}

}  // namespace engine
