#pragma once

#include "app/state/GameState.h"
#include "app/view/BaseView.h"

class OptionMainState : public CV::GameState {
 public:
  static const engine::ClassInfo& Class();

  bool OnEnter() override;
};

// The option hub: the player's profile, the shop, the items and the friends. No door leads to it: players
// have the header's menu.
class OptionMainView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
  bool OnBackButtonEvent() override;
  engine::Routine OnTransitionIn() override { return _Pause(); }
  engine::Routine OnTransitionOut() override { return _Pause(); }

 private:
  static engine::Routine _Pause();
};
