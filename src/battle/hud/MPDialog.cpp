#include "battle/hud/MPDialog.h"

#include "battle/presentation/input/InputHandler.h"
#include "data/game/GameSetting.h"
#include "foundation/text/Locale.h"
#include "ui/DialogController.h"

using engine::Action;

namespace {

engine::Global<int> dialogCount;

void Ask(const std::string& title, const std::string& question, const Action<>& cancelAction,
         const Action<>& okAction) {
  using Type = DialogButton::ButtonType;
  MPDialog::OpenDialog();
  auto info = DialogInfo::Make();
  info->title = title;
  info->AddLine({DialogLabel::Make("")->SetPadding(15, 0, 0, 0)});
  info->AddLine({DialogLabel::Make(question)->SetAlignment(DialogItem::Alignment::Center)});
  info->AddBottomButton("LABEL_CANCEL", Type::BottomCancel, DialogItem::Callback(cancelAction));
  info->AddBottomButton("LABEL_OK", Type::BottomOK, DialogItem::Callback(okAction));
  info->onBackCallback = cancelAction;
  info->dismissCallback = &MPDialog::CloseDialog;
  DialogController::Show(info);
}

}  // namespace

void MPDialog::OpenDialog() {
  if (++*dialogCount == 1) InputHandler::SetOverrideInputHandle(DisabledInputHandle::GetInstance());
}

void MPDialog::CloseDialog() {
  if (--*dialogCount == 0) InputHandler::ReturnToNormal();
}

void MPDialog::AskRetry(Action<> cancelAction, Action<> okAction) {
  int32_t price = Game::GameSetting::Diamond::diamondFloorRetry();
  Ask("GP_RETRY_TITLE", Common::Locale::Get("GP_RETRY_MSG", "@DIAMOND", price), cancelAction, okAction);
}

void MPDialog::ConfirmCancelRetry(Action<> cancelAction, Action<> okAction) {
  Ask("GP_RETRY_CONFIRMCANCEL_TITLE", "GP_RETRY_CONFIRMCANCEL_MSG", cancelAction, okAction);
}
