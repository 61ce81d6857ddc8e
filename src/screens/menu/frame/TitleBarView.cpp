/*
 * Remembers which title bar options the front screen asked for and hands the back button's part of
 * them to KOVAHeader. Show and Hide work as a pair on _isShown, while the view's own buttons stay
 * inactive; clicks are told apart by object name.
 */
#include "screens/menu/frame/TitleBarView.h"

#include "app/Email.h"
#include "app/SystemControl.h"
#include "app/view/ViewController.h"
#include "app/view/ViewLogic.h"
#include "frontend2/header/KOVAHeader.h"
#include "ui/ShortcutExtensions.h"
#include "ui/layout/ScreenLayout.h"

DESCRIBE(TitleBarView, BaseView)

void TitleBarView::OnLoad() {
  autoCreateCollider = isOpaqueFullscreen = false;
}

void TitleBarView::Init() {
  ScreenLayout layout("titlebar_UI_00_00");
  layout.Build(Object(), {"TITLE_BAR"});
  // The new name is the one OnClickButton compares for going back.
  _backBtn = layout.Move("TITLE_BTNR_RETURN", layout.Layer("TITLE_BAR"), "BTNR_BACK");
  _backBtn->SetLocalPosition(_backBtn->LocalPosition() + engine::Vector3{0, 6, 0});
  CV::ShortcutExtensions::SetOnClickSFX(_backBtn, SfxId::SE_0001);
  _infoBtn = layout.Layer("TITLE_BAR_BTNR_INFO");
  for (const auto& button : {_backBtn, _infoBtn}) button->SetActive(false);
}

void TitleBarView::Show(const engine::Value& options, bool) {
  if (!_isShown) SetActive(true);
  _isShown = true;
  _backBtn->SetActive(false);
  _currentStatus = options.Or<Options>({});
  // Without a header the wish is only stored in _currentStatus.
  if (auto header = KOVAHeader::instance()) header->Show(_currentStatus.showBackButton);
}

void TitleBarView::Hide(const engine::Value&, bool) {
  // A Hide without a Show before it, or a second one, leaves the header alone.
  if (!std::exchange(_isShown, false)) return;
  _backBtn->SetActive(false);
  if (auto header = KOVAHeader::instance()) header->Hide();
}

void TitleBarView::OnClickButton(engine::Ref<engine::SceneObject> button) {
  const std::string& name = button->Name();
  if (name == "BTNR_BACK")
    ViewLogic::GetInstance()->OnBackButtonEvent();
  else if (name == "BTNR_ITEM")
    CV::ViewController::GetInstance()->PushView("SettingGrowthItemView");
  else if (name == "BTNR_INFO" && !SystemControl::GetInstance()->IsHelpshiftEnabled())
    Email::SetEmailToCS();
}

void TitleBarView::TransisionBtnInfoFromRight(float duration) {
  CV::TransitionShortcutExtensions::MoveFrom(_infoBtn, {200, 0, 0}, duration);
}
