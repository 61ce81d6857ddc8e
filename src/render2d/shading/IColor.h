#pragma once

#include "engine/math/Math.h"
#include "engine/objects/Action.h"

// Something that has one colour.
class IColor {
 public:
  virtual ~IColor() = default;
  virtual engine::Color color() const = 0;
  virtual void SetColor(engine::Color color) = 0;
  virtual float alpha() const = 0;
  virtual void SetAlpha(float alpha) = 0;
  virtual float flashValue() const = 0;
  virtual void SetFlashValue(float value) = 0;
};

// Fades such things. A new fade first completes the one that runs on the same object; a fade whose object is
// gone ends without its action.
class IColorUtil {
 public:
  // An `IColor` that is also an `engine::Owner`.
  struct Target {
    Target() = default;
    template <class T>
    Target(T* object) : iColor(object), owner(object) {}
    template <class T>
    Target(const engine::Ref<T>& object) : Target(object.Get()) {}

    IColor* iColor = nullptr;
    engine::Identity owner;
  };

  // What is already beyond the target jumps to it once the time is over.
  static void FadeIn(Target iColor, float time, float afterTime = 0, engine::Action<> finishFadeAction = {},
                     float targetAlpha = 1);
  static void FadeOut(Target iColor, float time, float afterTime = 0, engine::Action<> finishFadeAction = {},
                      float targetAlpha = 0);
  static void StopFade(Target iColor);  // at its target, with its action
};
