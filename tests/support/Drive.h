#pragma once

#include <gtest/gtest.h>

#include <memory>
#include <string>
#include <string_view>

#include "engine/input/ScriptedInput.h"
#include "engine/input/TouchRouter.h"
#include "engine/math/Random.h"
#include "engine/platform/Http.h"
#include "engine/platform/Window.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Time.h"

// Plays the program in a test: time runs only when the test lets it, and fingers are where it puts them.
// Places are pixels from the lower left corner; the window has one for each unit of the design screen.
//
//   Drive drive("Main");
//   drive.Tap("ShopView/BTN_BUY");
//   ASSERT_TRUE(drive.WaitFor([] { return Scene::Find("BuyDialog") != nullptr; }));
//   EXPECT_PICTURE("shop/buy", drive.Picture());
class Drive {
 public:
  struct Options {
    int width = 640, height = 1136;
    bool draws = true;  // without it, pictures are empty
  };

  explicit Drive(std::string_view scene = "") : Drive(scene, Options()) {}
  explicit Drive(Options options) : Drive("", options) {}
  Drive(std::string_view scene, Options options) {
    using engine::Window;
    ::setenv("SDL_AUDIODRIVER", "dummy", 0);
    engine::Time::SetClock(&clock);
    engine::Random::Seed(1);
    engine::Input::SetSource(input);
    EXPECT_TRUE(Window::Open(options.draws ? Window::Kind::Offscreen : Window::Kind::None, options.width,
                             options.height));
    Window::SetDrawing(false);
    if (!scene.empty()) engine::Engine::Start(scene);
  }
  ~Drive() {
    engine::Engine::Stop();
    engine::Time::SetClock(nullptr);
  }
  Drive(const Drive&) = delete;

  // --- Time ---

  void Frame(int count = 1) {
    for (int i = 0; i < count; ++i) {
      engine::Http::Wait(FrameSeconds);  // time doesn't run ahead of answers that are on their way
      clock.seconds += FrameSeconds;
      engine::Engine::RunFrame();
    }
  }
  void Run(double seconds) {
    for (double end = clock.seconds + seconds; clock.seconds < end - FrameSeconds / 2;) Frame();
  }
  // False if it doesn't come true within that time.
  template <class Condition>
  bool WaitFor(Condition condition, double seconds = 10) {
    for (double end = clock.seconds + seconds; !condition(); Frame())
      if (clock.seconds > end) return false;
    return true;
  }

  // --- Fingers. Each call runs the frames that it needs. ---

  void Press(engine::Vector2 place) { _Put(place, &engine::ScriptedInput::Press); }
  void Move(engine::Vector2 place) { _Put(place, &engine::ScriptedInput::Move); }
  void Release(engine::Vector2 place) { _Put(place, &engine::ScriptedInput::Release); }
  void Tap(engine::Vector2 place) {
    Press(place);
    Release(place);
  }
  void Drag(engine::Vector2 from, engine::Vector2 to, double seconds = 0.25) {
    Press(from);
    int steps = std::max(1, static_cast<int>(seconds / FrameSeconds));
    for (int i = 1; i <= steps; ++i)
      Move(from + (to - from) * (static_cast<float>(i) / static_cast<float>(steps)));
    Release(to);
  }
  // On an object, by its path. The test fails if a finger can't reach it.
  void Tap(std::string_view path) {
    if (auto place = PlaceOf(path)) Tap(*place);
  }
  void Press(std::string_view path) {
    if (auto place = PlaceOf(path)) Press(*place);
  }

  std::optional<engine::Vector2> PlaceOf(std::string_view path) {
    engine::Ref<engine::SceneObject> object = engine::Scene::Find(path);
    std::optional<engine::Vector2> place;
    if (object) place = engine::TouchReceiver::PointOn(*object);
    EXPECT_TRUE(place) << path << (object ? " can't be reached by a finger" : " is not there");
    return place;
  }

  void Type(std::string text) {
    input->Type(std::move(text));
    Frame();
  }
  void PressKey(engine::Key key) {
    input->PressKey(key);
    Frame();
  }

  // --- What is shown ---

  // Only frames of which a picture is taken are drawn.
  engine::Image Picture() {
    engine::Window::SetDrawing(true);
    Frame();
    engine::Window::SetDrawing(false);
    return engine::Window::Read();
  }

  static constexpr double FrameSeconds = 1.0 / 60;
  engine::ManualClock clock;
  std::shared_ptr<engine::ScriptedInput> input = std::make_shared<engine::ScriptedInput>();

 private:
  void _Put(engine::Vector2 place, void (engine::ScriptedInput::*put)(engine::Vector2, int)) {
    (input.get()->*put)(place, 0);
    Frame();
  }
};
