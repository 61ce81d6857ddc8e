#pragma once

#include "app/view/BaseView.h"
#include "foundation/objects/Singleton.h"

// What a press of a back button and a switch of screens mean for the screens.
class ViewLogic : public Singleton<ViewLogic> {
 public:
  // Takes the next back press instead of the screens, once. A dialog on top comes first.
  static inline engine::Global<engine::Action<>> BackButtonAction;

  // The way of the back key and of every back button on the screen. True when something took it.
  bool OnBackButtonEvent();
  void OnSwitchViewEvent(engine::Ref<BaseView> nextView);
};
