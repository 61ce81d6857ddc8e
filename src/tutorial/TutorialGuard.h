#pragma once

#include "engine/scene/Component.h"

// Exists while a flow runs, and sees to it that the player can touch only what a step offers, and dialogs.
// Its clear canvas lies over the header and the canvas screens; the widgets it locks while neither an overlay
// nor a dialog is up. On the way to the title or to a new login it stops the flow.
class TutorialGuard : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  static engine::Ref<TutorialGuard> Make();

  void OnLateUpdate() override;
};
