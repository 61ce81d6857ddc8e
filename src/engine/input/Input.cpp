/*
 * Keeps what the player does in the present frame. In the Input phase, Collect fetches new events
 * from the source, retires finished touches, resets what lasts one frame, and applies the events
 * in order until one has to wait. The functions of Input read this state. InputClaim takes touches
 * or keys away from those readers, though claimed touches still show in AllTouches.
 */
#include "engine/input/Input.h"

#include <algorithm>
#include <bitset>

#include "engine/input/InputClaim.h"
#include "engine/objects/Global.h"
#include "engine/scene/Engine.h"

namespace engine {

namespace {

struct InputState {
  std::shared_ptr<InputSource> source = MakeWindowInput();
  // Events not applied yet, in the order they came.
  std::vector<InputEvent> waiting;
  // The second list is a copy of the first without the claimed ones, so it has to be rebuilt when
  // touches or claims change.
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
    // A touch shows its beginning for a whole frame. If it begins, moves and ends within one, the
    // first frame shows Began, and the next takes both other events and shows Ended.
    auto touch = std::find_if(touches.begin(), touches.end(),
                              [&event](const Touch& known) { return known.id == event.touch; });
    if (event.kind == InputEvent::TouchBegan) {
      // An id that comes again waits until its finished touch is gone; while that touch still
      // runs, the event is dropped.
      if (touch != touches.end()) return !touch->Over();
      // The touch is never listed, so its later events find nothing and are dropped below.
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
    // Added up before the position changes: moves from 10 to 14 and on to 19 in one frame give 9.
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
        // A key kept down goes down once, but each repetition is still typed.
        if (!event.repeated) wentDown[key] = true;
        held[key] = true;
        typed.push_back({"", event.key, event.control, event.shift});
        break;
      case InputEvent::KeyUp:
        held[key] = false;
        break;
      case InputEvent::Text:
        typed.push_back({event.text});
        // The finished text takes the place of what was being composed.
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
Global<InputState> inputState;

FrameStep collect(Phase::Input, &Input::Collect);

}  // namespace

void Input::Collect() {
  InputState& now = *inputState;
  now.source->Collect(now.waiting);
  // Claims go before the touches are erased, or a new touch with the same id would be claimed from
  // its start.
  for (const Touch& touch : now.touches)
    if (touch.Over()) std::erase(now.claimed, touch.id);
  std::erase_if(now.touches, [](const Touch& touch) { return touch.Over(); });
  for (Touch& touch : now.touches) {
    touch.phase = Touch::Stationary;
    touch.moved = {};
  }
  now.wentDown.reset();
  now.typed.clear();
  // The event that has to wait holds back those behind it, keys included, so that the order stays.
  size_t taken = 0;
  while (taken < now.waiting.size() && now.Take(now.waiting[taken])) ++taken;
  now.waiting.erase(now.waiting.begin(), now.waiting.begin() + static_cast<ptrdiff_t>(taken));
  now.FindUnclaimed();
}

void InputClaim::ClaimTouch(int id) {
  inputState->claimed.push_back(id);
  // This changes the list that Touches returns by reference, so don't claim while looping over it.
  inputState->FindUnclaimed();
}
void InputClaim::ClaimKeys() {
  // A key that is still down counts as held again with its next KeyDown, even a repeated one.
  inputState->wentDown.reset();
  inputState->held.reset();
}
const std::vector<Touch>& InputClaim::AllTouches() {
  return inputState->touches;
}

const std::vector<Touch>& Input::Touches() {
  return inputState->unclaimed;
}
void Input::SetMultiTouch(bool multiTouch) {
  inputState->multiTouch = multiTouch;
}
bool Input::MultiTouch() {
  return inputState->multiTouch;
}
Vector2 Input::PointerPosition() {
  return inputState->pointer;
}

bool Input::WentDown(Key key) {
  return inputState->wentDown[static_cast<size_t>(key)];
}
bool Input::Held(Key key) {
  return inputState->held[static_cast<size_t>(key)];
}

const std::vector<Typed>& Input::TypedNow() {
  return inputState->typed;
}
const std::string& Input::Composition() {
  return inputState->composition;
}
void Input::BeginTyping(const Typing& typing) {
  inputState->source->BeginTyping(typing);
}
void Input::EndTyping() {
  inputState->composition.clear();
  inputState->source->EndTyping();
}
std::string Input::Clipboard() {
  return inputState->source->Clipboard();
}
void Input::SetClipboard(const std::string& text) {
  inputState->source->SetClipboard(text);
}

void Input::SetSource(std::shared_ptr<InputSource> source) {
  inputState->source = source ? std::move(source) : MakeWindowInput();
  // Events of the old source are dropped, and keys count as released, since their KeyUp may not
  // come from the new one.
  inputState->waiting.clear();
  inputState->held.reset();
  // Running touches get a cancellation for the next Collect; without it they could stay for ever.
  for (Touch& touch : inputState->touches)
    if (!touch.Over())
      inputState->waiting.push_back(
          {.kind = InputEvent::TouchCanceled, .touch = touch.id, .position = touch.position});
}

}  // namespace engine
