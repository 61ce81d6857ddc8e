#pragma once

#include "app/view/BaseView.h"

// Keeps what the front screen wishes for the top of the page, and tells the header whether to offer the back
// button. It draws nothing itself: its own buttons are hidden, and the tutorial copies them.
class TitleBarView : public BaseView, public CV::IViewComponent {
 public:
  using Options = TitleBarOptions;
  static const engine::ClassInfo& Class();

  void OnLoad() override;
  void Init() override;
  void OnClickButton(engine::Ref<engine::SceneObject> button) override;

  void Show(const engine::Value& options, bool animated) override;
  void Hide(const engine::Value& options, bool animated) override;
  void SetVisible(bool visible) { SetActive(visible); }
  bool IsShown() const { return _isShown; }
  const Options& GetCurrentStatus() const { return _currentStatus; }

  engine::Ref<engine::SceneObject> BackBtn() const { return _backBtn; }
  void TransisionBtnInfoFromRight(float duration);
  // The header has no place for these.
  void SetTitle(const std::string& /*title*/, int32_t /*type*/, bool /*isShow*/) {}
  void SetItemBtn(bool /*isShow*/) {}

 private:
  bool _isShown = false;
  Options _currentStatus{.showTitle = false, .showBackButton = false, .showInfoButton = false};
  engine::Ref<engine::SceneObject> _backBtn, _infoBtn;
};
