#pragma once

#include "app/view/BaseView.h"

class UIColorLayer;

// A white page around the notices, with a button that turns them off for the day. The page itself opens in
// the web view above it.
class HeaderWebView : public BaseView {
 public:
  static const engine::ClassInfo& Class();
  static void PushView(const std::string& url, bool announce_btn, engine::Action<> closeCB = {});

  void OnLoad() override;
  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnExit() override;
  engine::Routine OnTransitionIn() override;
  engine::Routine OnTransitionOut() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;
  bool OnBackButtonEvent() override;

 private:
  void _ShowCheckButton();

  engine::Ref<engine::SceneObject> _checkBtn, _checkBtn2;  // blue: they are off; red: they may show
  engine::Ref<UIColorLayer> _colorLayer;
};
