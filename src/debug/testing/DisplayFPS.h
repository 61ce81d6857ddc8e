#pragma once

#include <deque>

#include "engine/widgets/Label.h"

// The frame rate in the lower left corner, averaged over the last frames.
class DisplayFPS : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  static bool& isDisplayFPS();   // whether it is wanted; at first it is
  static bool& isDisplayTime();  // the server's time below it

  static void Init();  // makes it, once. It hides when it starts
  static void SetIsActive(bool isActive);

  void OnStarted() override;
  void OnUpdate() override;

 private:
  void _UpdateScreenSize();

  engine::Ref<engine::Label> _uiLabel;
  std::deque<float> _timeDiffCache;  // the oldest first
  float fps = 0, timePassed = 0;
};
