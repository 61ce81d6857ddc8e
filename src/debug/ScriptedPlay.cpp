/*
 * Plays touches and typing at given times while the engine runs, then looks for expected texts on
 * the screen. ReadOption collects the steps, Run feeds them frame by frame through _Play, and
 * MissingText is meant for afterwards. Run uses real time if a window is shown or there are no
 * steps, and otherwise a manual clock.
 */
#include "debug/ScriptedPlay.h"

#include <algorithm>
#include <cstdio>

#include "engine/canvas/CanvasText.h"
#include "engine/platform/Http.h"
#include "engine/platform/Window.h"
#include "engine/relay/RelayClient.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Time.h"
#include "engine/widgets/Label.h"

using engine::Engine;
using engine::Window;

namespace {

constexpr double TouchSeconds = 0.25, FrameSeconds = 1.0 / 60;
constexpr double Patience = 300;  // real seconds; requests give up before

template <class Text>
bool Shows(const std::string& text) {
  return std::ranges::any_of(engine::Scene::FindComponents<Text>(), [&](const engine::Ref<Text>& shown) {
    return shown->Text().find(text) != std::string::npos;
  });
}

}  // namespace

bool ScriptedPlay::ReadOption(const std::string& name, const std::string& value) {
  const char* text = value.c_str();
  Touch touch{};
  int length = 0;
  // A tap such as "1.5,100,200" is stored as a drag that ends where it began.
  if (name == "--tap" && std::sscanf(text, "%lf,%f,%f", &touch.at, &touch.from.x, &touch.from.y) == 3)
    _touches.push_back({touch.at, touch.from, touch.from});
  else if (name == "--drag" && std::sscanf(text, "%lf,%f,%f,%f,%f", &touch.at, &touch.from.x, &touch.from.y,
                                           &touch.to.x, &touch.to.y) == 5)
    _touches.push_back(touch);
  else if (name == "--type" && std::sscanf(text, "%lf,%n", &touch.at, &length) == 1 && length > 0)
    _typings.push_back({touch.at, text + length});
  else if (name == "--expect" && !value.empty())
    _expected.push_back(value);
  else
    return false;
  return true;
}

void ScriptedPlay::Run(double seconds) const {
  const bool hasSteps = !_touches.empty() || !_typings.empty();
  auto input = std::make_shared<engine::ScriptedInput>();
  // The real input stays in use only with a window and no steps, so that a person can play.
  if (hasSteps || !Window::IsShown()) engine::Input::SetSource(input);
  if (hasSteps && !Window::IsShown()) return _RunByOwnClock(*input, seconds);

  // One frame before zero, so that a step at time 0 still falls between before and now.
  double start = engine::Time::RealNow(), before = -FrameSeconds;
  Engine::Run([&] {
    double now = engine::Time::RealNow() - start;
    _Play(*input, std::exchange(before, now), now);
    return now >= seconds;
  });
}

// Only the last frame is drawn.
void ScriptedPlay::_RunByOwnClock(engine::ScriptedInput& input, double seconds) const {
  engine::ManualClock clock;
  clock.startMilliseconds = engine::Time::UnixMilliseconds();
  clock.timeZoneMinutes = engine::Time::TimeZoneMinutes();
  engine::Time::SetClock(&clock);
  for (double before = -FrameSeconds; clock.seconds < seconds && !Engine::Quitting();) {
    // Waiting happens before the clock moves on, so a slow reply costs no scripted time.
    engine::Http::Wait(Patience);
    engine::Relay::Wait(Patience);
    _Play(input, std::exchange(before, clock.seconds), clock.seconds);
    clock.seconds += FrameSeconds;
    // The clock is already advanced here, so this is true just for the frame after which the loop
    // ends.
    Window::SetDrawing(clock.seconds >= seconds);
    Engine::RunFrame();
  }
  // The clock is a local object and must be detached before it goes.
  engine::Time::SetClock(nullptr);
}

// Handles what falls after before and up to now, so each step happens once however long the frames
// are. A touch at 1.0 is pressed in the frame that reaches 1.0, moved in those that follow, and
// released in the first at 1.25 or later. A very long frame presses and releases at once.
void ScriptedPlay::_Play(engine::ScriptedInput& input, double before, double now) const {
  for (const Touch& touch : _touches) {
    if (now < touch.at || before >= touch.at + TouchSeconds) continue;
    if (before < touch.at) input.Press(touch.from);
    if (now >= touch.at + TouchSeconds)
      input.Release(touch.to);
    else if (before >= touch.at)
      input.Move(touch.from + (touch.to - touch.from) * static_cast<float>((now - touch.at) / TouchSeconds));
  }
  for (const Typing& typing : _typings)
    if (before < typing.at && typing.at <= now) input.Type(typing.text);
}

// Gives the first text in the order of the options that neither a label nor a canvas text shows.
std::optional<std::string> ScriptedPlay::MissingText() const {
  for (const std::string& text : _expected)
    if (!Shows<engine::Label>(text) && !Shows<engine::CanvasText>(text)) return text;
  return {};
}
