#pragma once

#include "app/view/BaseView.h"

// What the loading overlay shows: it fades the canvas front end's loading picture in and out.
class LoadingView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  void OnLoad() override;
  void Init() override;
  bool OnBackButtonEvent() override { return true; }  // what is under way leads on by itself

  engine::Routine Show();
  engine::Routine Hide();
};
