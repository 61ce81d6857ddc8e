#pragma once

#include <gtest/gtest.h>

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/drawing/Image.h"
#include "engine/input/ScriptedInput.h"
#include "engine/input/TouchRouter.h"
#include "engine/math/Random.h"
#include "engine/platform/Http.h"
#include "engine/platform/Window.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Time.h"
#include "support/Errors.h"

// Plays the program in a test: time runs only when the test lets it, fingers are where it puts them, and an
// error fails it. Places are pixels from the lower left corner; the window has one for each unit of the
// design screen.
//
//   Drive drive("Main");
//   drive.Tap("ShopView/BTN_BUY");
//   ASSERT_TRUE(drive.WaitFor([] { return Scene::Find("BuyDialog") != nullptr; }));
//   EXPECT_PICTURE("shop/buy", drive.Picture());
class Drive {
 public:
  struct Options {
    int width = 640, height = 1136;
    bool draws = true;  // without it, pictures are empty, and the start is quicker
  };

  explicit Drive(std::string_view scene = "") : Drive(scene, Options()) {}
  explicit Drive(Options options) : Drive("", options) {}
  Drive(std::string_view scene, Options options);
  ~Drive();
  Drive(const Drive&) = delete;

  // --- Time. It stands while a reply or a load is under way: each comes in the next frame. ---

  void Frame(int count = 1);
  void Run(double seconds);
  // False if it doesn't come true within that time.
  template <class Condition>
  bool WaitFor(Condition condition, double seconds = 10) {
    for (double end = clock.seconds + seconds; !condition(); Frame())
      if (clock.seconds > end) return false;
    return true;
  }
  // Further replies, to requests whose address contains `part`, take this long by the test's clock.
  void SlowServer(double seconds, std::string part = "") { engine::Http::SetDelay(seconds, std::move(part)); }

  // --- Fingers. Each call runs the frames that it needs. ---

  void Press(engine::Vector2 place);
  void Move(engine::Vector2 place);
  void Release(engine::Vector2 place);
  void Tap(engine::Vector2 place);
  void Drag(engine::Vector2 from, engine::Vector2 to, double seconds = 0.25);
  // On an object, by its path. The test fails if a finger can't reach it.
  void Tap(std::string_view path);
  void Press(std::string_view path);
  std::optional<engine::Vector2> PlaceOf(std::string_view path);

  void Type(std::string text);
  void PressKey(engine::Key key);

  // --- What is shown ---

  // Only frames of which a picture is taken are drawn. A mistake in a shown text is an error: see
  // ShownTexts.h.
  engine::Image Picture();

  static constexpr double FrameSeconds = 1.0 / 60;
  engine::ManualClock clock;
  std::shared_ptr<engine::ScriptedInput> input = std::make_shared<engine::ScriptedInput>();
  std::function<void()> beforeFrame;  // the clock has moved, and no request is with a server
  // For whoever watches the frames of every drive; and whether those that begin may draw.
  static inline std::function<void()> runFrame = &engine::Engine::RunFrame;
  static inline bool mayDraw = true;

 private:
  ErrorWatch _errors;
};
