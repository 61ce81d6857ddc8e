#pragma once

#include <string_view>

#include "engine/objects/Action.h"

namespace engine {

// The frame and the life of the program. A frame runs, in this order: input, arrivals (network, files, log
// lines of other threads), tweens, start hooks, updates, routines, animators, late updates, start hooks of
// what was made since, layout, end-of-frame waits, drawing, freeing of what was destroyed. Tweens come before
// everything that waits for a time: who waits as long as a tween takes finds it complete.
class Engine {
 public:
  // Builds the first scene.
  static void Start(std::string_view firstScene);
  static void RunFrame();
  // Frames at the wanted rate until someone quits, or until the condition, asked before each, holds.
  static void Run(const Func<bool>& until = {});
  // Tells every component, destroys everything and forgets all global state, so that the program can start
  // again.
  static void Stop();

  static void Quit();  // after the present frame
  static bool Quitting();
  static void SetFrameRate(int framesPerSecond);  // 30 or 60
  static int FrameRate();
};

enum class Phase {
  StartUp,  // once, between the creation hooks and the start hooks of the first scene
  Input,
  Arrivals,
  Tweens,
  Animators,
  Layout,
  Drawing,
  Count
};

// A subsystem's part in each frame: a static object in its .cpp file. Steps of one phase run by their order
// number.
class FrameStep {
 public:
  FrameStep(Phase phase, void (*run)(), int order = 0);
};

}  // namespace engine
