/*
 * Answers the battle's questions about the pointer from one replaceable source. The functions of
 * `InputHandler` ask the active source, which is the player's finger by default, a disabled one or
 * an override. All sources live in one shared `Sources`.
 */
#include "battle/presentation/input/InputHandler.h"

#include "engine/objects/Global.h"

using engine::Input;
using engine::Touch;

namespace {

struct Sources {
  // `active` is initialised from `normal`, so it has to be declared after it.
  std::shared_ptr<InputHandle> normal = std::make_shared<NormalInputHandle>(), active = normal;
  std::shared_ptr<DisabledInputHandle> disabled = std::make_shared<DisabledInputHandle>();
};
engine::Global<Sources> sources;

// A copy, because a source may replace itself while it is asked.
std::shared_ptr<InputHandle> Active() {
  return sources->active;
}

const Touch* OnlyTouch() {
  // Points into the engine's list of touches, so use it at once and don't keep it.
  return Input::Touches().size() == 1 ? &Input::Touches().front() : nullptr;
}

}  // namespace

engine::Vector2 NormalInputHandle::GetMousePos() {
  // Without a touch the pointer's own position counts, so there is a position between presses too.
  return Input::Touches().empty() ? Input::PointerPosition() : Input::Touches().front().position;
}

bool NormalInputHandle::GetMouseButton() {
  const Touch* touch = OnlyTouch();
  // The first and last phases belong to `GetMouseButtonDown` and `GetMouseButtonUp`.
  return touch && touch->phase != Touch::Began && !touch->Over();
}

bool NormalInputHandle::GetMouseButtonDown() {
  const Touch* touch = OnlyTouch();
  return touch && touch->phase == Touch::Began;
}

bool NormalInputHandle::GetMouseButtonUp() {
  const Touch* touch = OnlyTouch();
  return touch && touch->Over();
}

std::shared_ptr<DisabledInputHandle> DisabledInputHandle::GetInstance() {
  return sources->disabled;
}

void InputHandler::Init() {
  // Also drops an override that is still set.
  sources->active = sources->normal = std::make_shared<NormalInputHandle>();
}

void InputHandler::SetOverrideInputHandle(std::shared_ptr<InputHandle> newInputHandle) {
  // Must not be null, because the readings call it without a test.
  sources->active = std::move(newInputHandle);
}

void InputHandler::ReturnToNormal() {
  sources->active = sources->normal;
}

engine::Vector2 InputHandler::mousePosition() {
  return Active()->GetMousePos();
}
bool InputHandler::GetMouseButton() {
  return Active()->GetMouseButton();
}
bool InputHandler::GetMouseButtonDown() {
  return Active()->GetMouseButtonDown();
}
bool InputHandler::GetMouseButtonUp() {
  return Active()->GetMouseButtonUp();
}
bool InputHandler::IsUntouched() {
  const std::shared_ptr<InputHandle> source = Active();
  if (source->GetMouseButton() || source->GetMouseButtonDown() || source->GetMouseButtonUp()) return false;
  // Two fingers answer no to the three questions above, yet the list isn't empty, so they don't
  // count as untouched. An override other than the disabled source doesn't either.
  return source == sources->disabled || (source == sources->normal && Input::Touches().empty());
}
