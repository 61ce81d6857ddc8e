#pragma once

#include "screens/inventory/kit/SlidingMenu.h"

// The four ways of making a card stronger.
class ReinforceMenuView : public SlidingMenuView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override {
    _Build("キャラクター強化", {"HERO強化", "Tutor強化", "Tutorスキル強化", "Tutor限界突破"});
  }
  bool OnBackButtonEvent() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
};
