#pragma once

#include "engine/widgets/SpriteWidget.h"
#include "engine/widgets/TouchHandler.h"

namespace engine {

// Shows a value from 0 to 1 as the filled part of a sprite.
class ProgressBar : public TouchHandler {
 public:
  static const ClassInfo& Class();

  Ref<SpriteWidget> filled;
  ActionList<float> onChange;

  float Value() const { return _value; }
  void SetValue(float value);
  int Steps() const { return _steps; }
  void SetSteps(int steps);  // how many values there are; below 2 any

  void OnStarted() override { ShowValue(); }

 protected:
  virtual void ShowValue();

 private:
  float _value = 0;
  int _steps = 0;
};

// A progress bar that a finger can set, with a thumb that moves along its track.
class Slider : public ProgressBar {
 public:
  static const ClassInfo& Class();

  Ref<Widget> track;  // without one, what is filled
  Ref<SceneObject> thumb;

  void OnPress(bool down) override;
  void OnDrag(Vector2 by) override;
  bool TakesDrags() const override { return true; }

 protected:
  void ShowValue() override;

 private:
  Widget* _Track() const;
  void _TakeFinger();
};

}  // namespace engine
