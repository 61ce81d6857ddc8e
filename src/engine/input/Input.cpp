#include "engine/input/Input.h"

#include <algorithm>
#include <bitset>

#include "engine/input/InputClaim.h"
#include "engine/objects/Global.h"
#include "engine/scene/Engine.h"

namespace engine {

namespace {

struct State {
  std::shared_ptr<InputSource> source = MakeWindowInput();
  std::vector<InputEvent> waiting;
  std::vector<Touch> touches, unclaimed;
  std::vector<int> claimed;
  bool multiTouch = true;
  Vector2 pointer;
  std::bitset<static_cast<size_t>(Key::Count)> held, wentDown;
  std::vector<Typed> typed;
  std::string composition;

  void FindUnclaimed() {
    unclaimed = touches;
    for (int id : claimed) std::erase_if(unclaimed, [id](const Touch& touch) { return touch.id == id; });
  }

  // False if it has to wait for the next frame.
  bool TakeTouch(const InputEvent& event) {
    auto touch = std::find_if(touches.begin(), touches.end(),
                              [&event](const Touch& known) { return known.id == event.touch; });
    if (event.kind == InputEvent::TouchBegan) {
      if (touch != touches.end()) return !touch->Over();
      if (!multiTouch && !touches.empty()) return true;
      touches.push_back({event.touch, Touch::Began, event.position, {}});
      pointer = event.position;
      return true;
    }
    if (touch == touches.end() || touch->Over()) return true;
    if (touch->phase == Touch::Began) return false;
    touch->phase = event.kind == InputEvent::TouchMoved   ? Touch::Moved
                   : event.kind == InputEvent::TouchEnded ? Touch::Ended
                                                          : Touch::Canceled;
    touch->moved += event.position - touch->position;
    touch->position = pointer = event.position;
    return true;
  }

  bool Take(const InputEvent& event) {
    auto key = static_cast<size_t>(event.key);
    switch (event.kind) {
      case InputEvent::PointerMoved:
        pointer = event.position;
        break;
      case InputEvent::KeyDown:
        if (!event.repeated) wentDown[key] = true;
        held[key] = true;
        typed.push_back({"", event.key, event.control, event.shift});
        break;
      case InputEvent::KeyUp:
        held[key] = false;
        break;
      case InputEvent::Text:
        typed.push_back({event.text});
        composition.clear();
        break;
      case InputEvent::Composition:
        composition = event.text;
        break;
      default:
        return TakeTouch(event);
    }
    return true;
  }
};
Global<State> state;

FrameStep collect(Phase::Input, &Input::Collect);

}  // namespace

void Input::Collect() {
  State& now = *state;
  now.source->Collect(now.waiting);
  for (const Touch& touch : now.touches)
    if (touch.Over()) std::erase(now.claimed, touch.id);
  std::erase_if(now.touches, [](const Touch& touch) { return touch.Over(); });
  for (Touch& touch : now.touches) {
    touch.phase = Touch::Stationary;
    touch.moved = {};
  }
  now.wentDown.reset();
  now.typed.clear();
  size_t taken = 0;
  while (taken < now.waiting.size() && now.Take(now.waiting[taken])) ++taken;
  now.waiting.erase(now.waiting.begin(), now.waiting.begin() + static_cast<ptrdiff_t>(taken));
  now.FindUnclaimed();
}

void InputClaim::ClaimTouch(int id) {
  state->claimed.push_back(id);
  state->FindUnclaimed();
}
void InputClaim::ClaimKeys() {
  state->wentDown.reset();
  state->held.reset();
}
const std::vector<Touch>& InputClaim::AllTouches() {
  return state->touches;
}

const std::vector<Touch>& Input::Touches() {
  return state->unclaimed;
}
void Input::SetMultiTouch(bool multiTouch) {
  state->multiTouch = multiTouch;
}
bool Input::MultiTouch() {
  return state->multiTouch;
}
Vector2 Input::PointerPosition() {
  return state->pointer;
}

bool Input::WentDown(Key key) {
  return state->wentDown[static_cast<size_t>(key)];
}
bool Input::Held(Key key) {
  return state->held[static_cast<size_t>(key)];
}

const std::vector<Typed>& Input::TypedNow() {
  return state->typed;
}
const std::string& Input::Composition() {
  return state->composition;
}
void Input::BeginTyping(const Typing& typing) {
  state->composition.clear();
  state->source->BeginTyping(typing);
}
void Input::EndTyping() {
  state->composition.clear();
  state->source->EndTyping();
}
std::string Input::Clipboard() {
  return state->source->Clipboard();
}
void Input::SetClipboard(const std::string& text) {
  state->source->SetClipboard(text);
}

void Input::SetSource(std::shared_ptr<InputSource> source) {
  state->source = source ? std::move(source) : MakeWindowInput();
  state->waiting.clear();
  state->held.reset();
  for (Touch& touch : state->touches)
    if (!touch.Over())
      state->waiting.push_back(
          {.kind = InputEvent::TouchCanceled, .touch = touch.id, .position = touch.position});
}

}  // namespace engine
