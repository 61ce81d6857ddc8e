/*
 * Advances the layers of each running animator once a frame. `Play` only notes the new state; the
 * next `_Advance` enters it, moves its time, writes its tracks, sends the events passed, calls the
 * behaviours and then goes on to the following state. The layers point into the states of
 * `_controller`, so both have to be replaced together. Since callbacks can change all this midway,
 * `_changes` counts each change and is compared after them.
 */
#include "engine/animation/Animator.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/Global.h"
#include "engine/platform/Faults.h"
#include "engine/platform/Log.h"
#include "engine/scene/Engine.h"
#include "engine/scene/RunningList.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

namespace engine {

DESCRIBE(StateBehaviour, NoBase)
DESCRIBE(Animator, Component, {"controller", &Animator::Controller, &Animator::SetController},
         {"speed", &Animator::speed})

namespace {
Global<RunningList<Animator>> runningAnimators;
FrameStep advanceAnimators(Phase::Animators, &Animator::AdvanceAll);
}  // namespace

void Animator::AdvanceAll() {
  runningAnimators->Each([](Animator* animator) {
    // Size and running state are asked again for each layer, since a callback may clear the layers
    // or switch the animator off.
    for (size_t i = 0; i < animator->_layers.size() && animator->Running(); ++i) animator->_Advance(i);
  });
}

void Animator::SetController(std::shared_ptr<AnimatorController> controller) {
  // The old controller may be freed here, which leaves the layers pointing at its states until
  // `_Begin` clears them.
  _controller = std::move(controller);
  _Begin();
}

void Animator::OnEnabled() {
  runningAnimators->Add(this);
  // True at first, so the first enabling starts the controller. After only the component was
  // switched off it is false, and the states go on where they stopped.
  if (std::exchange(_beginsAnew, false)) _Begin();
}

void Animator::OnDisabled() {
  runningAnimators->Remove(this);
  _beginsAnew = Enabled();  // it was its object that was switched off
}

void Animator::_Begin() {
  // Counted even without a controller, so that an `_Advance` under way notices that its layer is
  // gone.
  ++_changes;
  _layers.clear();
  if (!_controller) return;
  _layers.resize(_controller->layers.size());
  for (size_t i = 0; i < _layers.size(); ++i)
    if (const auto& states = _controller->layers[i].states; !states.empty())
      Play(states[0].name, static_cast<int>(i));
}

void Animator::Play(std::string_view name, int layer, std::optional<float> from) {
  for (size_t i = 0; i < _layers.size(); ++i) {
    if (layer >= 0 && layer != static_cast<int>(i)) continue;
    const auto* state = _controller->layers[i].Find(name);
    if (!state) continue;
    Layer& playing = _layers[i];
    // Without `from`, playing the present state again changes nothing; with it, the state
    // restarts. A `from` of 0.5 in a state of 2 seconds starts at second 1.
    if (playing.state == state && !from) return;
    ++_changes;
    playing.state = state;
    playing.time = static_cast<double>(from.value_or(0) * state->length);
    playing.playedIn = Time::FrameCount();
    playing.begins = true;
    return;
  }
  Faults::Missing("animator state",
                  std::string(name) + " in " + (_controller ? _controller->name : "no controller"));
}

std::string_view Animator::StateName(int layer) const {
  // A negative layer turns into a huge index and fails the range check.
  auto i = static_cast<size_t>(layer);
  return i < _layers.size() && _layers[i].state ? std::string_view(_layers[i].state->name)
                                                : std::string_view();
}

bool Animator::IsPlaying(int layer) const {
  if (StateName(layer).empty()) return false;
  return _layers[static_cast<size_t>(layer)].state->loops || StateTime(layer) < 1;
}

float Animator::StateTime(int layer) const {
  auto i = static_cast<size_t>(layer);
  if (i >= _layers.size() || !_layers[i].state) return 0;
  // Not wrapped for loops: second 5 of a state 2 seconds long gives 2.5.
  return static_cast<float>(_layers[i].time / static_cast<double>(_layers[i].state->length));
}

// Callbacks may play something else, take the controller away or destroy everything: whoever goes on after
// one looks at `_changes` first.
void Animator::_Advance(size_t i) {
  if (!_layers[i].state) return;
  uint32_t changes = _changes;
  // Taken before the callbacks, so that a `Play` from one of them can set it again.
  bool begins = std::exchange(_layers[i].begins, false);
  if (begins) _Enter(i);
  if (_changes != changes) return;

  // Fetched only after `_Enter`, whose callbacks may have replaced the layers.
  Layer& layer = _layers[i];
  const AnimatorController::State& state = *layer.state;
  double from = layer.time;
  // Time stands still in the frame of the `Play`, so a state played earlier in the frame is first
  // written at its starting time.
  if (layer.playedIn != Time::FrameCount())
    layer.time +=
        static_cast<double>(Time::Delta()) * static_cast<double>(speed) * static_cast<double>(state.speed);
  // Written before the events, so that the called methods find the fields at their present values.
  _Write(layer);
  if (!_CallEvents(i, from, begins)) return;
  int number = static_cast<int>(i);
  for (size_t k = 0; i < _layers.size() && k < _layers[i].behaviours.size(); ++k) {
    // The copy keeps the behaviour alive while its own callback clears the layers.
    std::shared_ptr<StateBehaviour> behaviour = _layers[i].behaviours[k];
    begins ? behaviour->OnEnter(*this, number) : behaviour->OnUpdate(*this, number);
  }
  // `_changes` must be compared first, as `state` and `layer` may point to nothing after a change.
  // A looping state with a follower is also left after one length.
  if (_changes == changes && !state.next.empty() && layer.time >= static_cast<double>(state.length))
    Play(state.next, number, 0.f);
}

void Animator::_Enter(size_t i) {
  uint32_t changes = _changes;
  // The list is moved out first, so a callback that changes the layers doesn't disturb the loop.
  for (const auto& behaviour : std::exchange(_layers[i].behaviours, {}))
    behaviour->OnExit(*this, static_cast<int>(i));
  if (_changes != changes) return;

  Layer& layer = _layers[i];
  for (const ClassInfo* info : layer.state->behaviours) {
    std::shared_ptr<void> made = info->makeShared();
    auto* behaviour =
        static_cast<StateBehaviour*>(detail::CastToBase(made.get(), *info, StateBehaviour::Class()));
    // Shares ownership with `made` but points at its StateBehaviour part, which may lie at another
    // address.
    layer.behaviours.emplace_back(std::move(made), behaviour);
  }
  layer.targets.clear();
  for (const auto& track : layer.state->tracks) {
    // Added even if the object isn't found, because `_Write` pairs targets and tracks by index.
    Target& target = layer.targets.emplace_back();
    target.object = track.object.empty() ? Object() : Object()->Find(track.object);
    if (!track.component || !target.object) continue;
    for (Component* component : target.object->Components())
      if (component->GetClass().IsA(*track.component)) target.component = component;
  }
}

void Animator::_Write(const Layer& layer) const {
  double length = static_cast<double>(layer.state->length);
  auto time = static_cast<float>(layer.state->loops ? std::fmod(layer.time, length) : layer.time);
  for (size_t i = 0; i < layer.targets.size(); ++i) {
    const auto& track = layer.state->tracks[i];
    const Target& target = layer.targets[i];
    // A track for a component whose component is gone is skipped and must not be written to the
    // object.
    if (Component* component = target.component.Get())
      track.Write(component, time);
    else if (SceneObject* object = target.object.Get(); object && !track.component)
      track.Write(object, time);
  }
}

// Those after `from`, or from `from` on, up to the present time. False when one of them changed what plays.
bool Animator::_CallEvents(size_t i, double from, bool fromToo) {
  // In a loop of 2 seconds going from 1.5 to 4.5, an event at 1 is due at 1, 3 and 5, and only the
  // one at 3 is sent.
  uint32_t changes = _changes;
  const AnimatorController::State& state = *_layers[i].state;
  if (state.events.empty()) return true;
  double to = _layers[i].time, length = static_cast<double>(state.length);
  double lastPass = state.loops ? std::floor(to / length) : 0;
  double passes = lastPass - (state.loops ? std::floor(from / length) : 0);
  constexpr double MostPasses = 100;  // of one frame; a speed without limit skips the rest
  // Runs from the oldest pass to the present one; beyond the limit, the oldest are left out.
  for (int back = static_cast<int>(std::min(passes, MostPasses)); back >= 0; --back)
    for (const auto& event : state.events) {
      double time = (lastPass - back) * length + static_cast<double>(event.time);
      if (time > to || (fromToo ? time < from : time <= from)) continue;
      Value argument = event.argument;
      Object()->Send(event.method, event.argument.empty() ? nullptr : &argument);
      if (_changes != changes || !Running()) return false;
    }
  return true;
}

}  // namespace engine
