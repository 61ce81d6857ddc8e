#pragma once

#include "engine/canvas/CanvasButton.h"
#include "engine/canvas/CanvasGroup.h"

// A picture that explains the reinforcement: it fades in, waits for a tap, and fades out.
class TutorialReinforceImage : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  engine::Ref<TutorialReinforceImage> FadeIN();
  void OnClickBtn();

  bool _wait = false;  // it has faded out

 private:
  engine::Routine _Fade(bool in);

  engine::Ref<engine::CanvasGroup> _cgroup;
  bool _takesTap = false;
};
