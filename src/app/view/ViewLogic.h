#pragma once

#include "app/view/BaseView.h"
#include "foundation/objects/Singleton.h"

// What a press of a back button and a switch of screens mean for the screens.
class ViewLogic : public Singleton<ViewLogic> {
 public:
  // Takes the next back press instead of the front screen, once. A dialog on top comes first, and so does a
  // screen that is pushed later: the action waits until that one has left.
  static inline engine::Global<engine::Action<>> BackButtonAction;

  // The way of the back key and of every back button on the screen. True when something took it.
  bool OnBackButtonEvent();
  void ForgetBackActions();  // those of covered screens too
  void OnSwitchViewEvent(engine::Ref<BaseView> nextView);
};
