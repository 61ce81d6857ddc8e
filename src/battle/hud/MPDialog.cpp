/*
 * Opens and closes the dialogs that interrupt a battle, and holds back its input meanwhile.
 * Questions, notices and waiting dialogs start in `Begin`, which counts them as open, and their
 * dismissal counts them down; the first one disables the input and the last one gives it back. The
 * handles and counts are in one shared record, so that later calls can find, update or close what
 * is shown. Loading tasks go to the loading controller and are not counted.
 */
#include "battle/hud/MPDialog.h"

#include <map>

#include "app/LoadingController.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/presentation/input/InputHandler.h"
#include "foundation/text/Locale.h"
#include "multiplayer/lobby/MPPlayer.h"
#include "ui/DialogController.h"

using Common::Locale;
using engine::Action;
using Type = DialogButton::ButtonType;

namespace {

// What is open now. Handles are emptied when their dialog is closed, since a set one keeps a
// second from opening.
struct Shown {
  int dialogs = 0, countDisconnects = 0;
  std::map<int, DialogHandler::Ptr> disconnects;  // by their number
  bool selfDisconnect = false, isBattleOver = false;
  DialogHandler::Ptr waitRetry, waitingForPlayers;
  std::weak_ptr<DialogItem> question;
  std::string (*ask)() = nullptr;  // what it says now
  Action<> afterWaitingForPlayers;
};
engine::Global<Shown> shown;

// It counts as open until it has left the screen.
DialogInfo::Ptr Begin(const std::string& title, const std::string& text, Action<> onDismiss = {}) {
  // Counts the dialog before it is shown, so each info made here must also be shown, or the count
  // stays up and the input stays off.
  MPDialog::OpenDialog();
  auto info = DialogInfo::Make();
  info->title = title;
  info->AddLine({DialogLabel::Make("")->SetPadding(15, 0, 0, 0)});
  auto label = DialogLabel::Make(text);
  label->marks = false;  // players name themselves
  info->AddLine({label->SetAlignment(DialogItem::Alignment::Center)});
  info->dismissCallback = [onDismiss = std::move(onDismiss)] {
    // Counted down before the callback, which may open the next dialog: the count then goes from 1
    // to 0 and back to 1, and the input is disabled anew.
    MPDialog::CloseDialog();
    onDismiss();
  };
  return info;
}

// `question` is a plain function, so the lambdas passed for it can't capture anything. It is kept
// to build the text again in `UpdateQuestion`.
void Ask(const std::string& title, std::string (*question)(), const Action<>& cancelAction,
         const Action<>& okAction) {
  DialogInfo::Ptr info = Begin(title, question());
  // `Begin` adds the text as the last line, so this is its label. The weak pointer runs out with
  // the dialog.
  shown->question = info->items.back().front();
  shown->ask = question;
  info->AddBottomButton("LABEL_CANCEL", Type::BottomCancel, DialogItem::Callback(cancelAction));
  info->AddBottomButton("LABEL_OK", Type::BottomOK, DialogItem::Callback(okAction));
  info->onBackCallback = cancelAction;
  DialogController::Show(info);
}

void TellOfDisconnect(const std::string& text, Action<> then) {
  // Several notices can be open at once; the number lets each dismissal erase its own entry. That
  // happens before `then`, which no longer finds this notice among the open ones.
  const int number = ++shown->countDisconnects;
  DialogInfo::Ptr info = Begin("UI_K05_6", text, [number, then = std::move(then)] {
    shown->disconnects.erase(number);
    then();
  });
  info->AddBottomButton("LABEL_OK", Type::BottomOK);
  shown->disconnects[number] = DialogController::Show(info);
}

DialogHandler::Ptr AskToWait(const DialogInfo::Ptr& info) {
  info->minHeight = 300;
  // With no button and no back key, such a dialog stays until the code hides it.
  info->isBackDisabled = true;
  return DialogController::Show(info);
}

}  // namespace

void MPDialog::OpenDialog() {
  if (++shown->dialogs == 1) InputHandler::SetOverrideInputHandle(DisabledInputHandle::GetInstance());
}

void MPDialog::CloseDialog() {
  // The flag is read and cleared just when the count reaches 0. If two notices are open at the
  // battle's end, the first to close changes nothing and the second leaves the input disabled.
  if (--shown->dialogs == 0 && !std::exchange(shown->isBattleOver, false)) InputHandler::ReturnToNormal();
}

void MPDialog::AskRetry(Action<> cancelAction, Action<> okAction) {
  auto question = [] { return GameBattleLogic::GetInstance()->RetryQuestion(); };
  Ask("GP_RETRY_TITLE", question, cancelAction, okAction);
}

void MPDialog::ConfirmCancelRetry(Action<> cancelAction, Action<> okAction) {
  auto question = [] {
    return Locale::Get("GP_RETRY_CONFIRMCANCEL_MSG") + GameBattleLogic::GetInstance()->AfterDefeat();
  };
  Ask("GP_RETRY_CONFIRMCANCEL_TITLE", question, cancelAction, okAction);
}

void MPDialog::UpdateQuestion() {
  // Does nothing once the dialog is gone.
  if (const DialogItem::Ptr question = shown->question.lock()) question->SetText(shown->ask());
}

void MPDialog::RealDisconnect(const Player& player, Action<Player> callback) {
  TellOfDisconnect(
      player->isMaster() ? EndWithout(*player) : Locale::Get("UI_K05_GOES_ON", "@NAME", player->name()),
      [player, callback = std::move(callback)] { callback(player); });
}

std::string MPDialog::EndWithout(const MPGame::MPPlayer& master) {
  return Locale::Get(master.isSilent ? "MASTER_UNANSWERING" : "UI_K05_7", "@NAME", master.name());
}

void MPDialog::SelfRealDisconnect(const Player& player, Action<Player> callback) {
  // While the notice is open, a further call is dropped together with its callback.
  if (std::exchange(shown->selfDisconnect, true)) return;
  TellOfDisconnect("UI_K05_8", [player, callback = std::move(callback)] {
    shown->selfDisconnect = false;
    callback(player);
  });
}

bool MPDialog::IsAnyDisconnectShown() {
  return !shown->disconnects.empty();
}

void MPDialog::CloseDisconnectDialogs() {
  // Set only with a dialog open, because the flag is cleared by the last one closing. Otherwise it
  // would wait for a later dialog and keep the input off after that.
  shown->isBattleOver = shown->dialogs > 0;
  // Goes through a copy, as each dismissal erases its entry from the real map.
  for (const auto& [number, notice] : std::map(shown->disconnects)) notice->Hide();
}

void MPDialog::OpenWaitRetryDialog() {
  if (!shown->waitRetry) shown->waitRetry = AskToWait(Begin("UI_K05_4", "UI_K05_5"));
}

void MPDialog::CloseWaitRetryDialog() {
  // The handle is emptied before hiding, so a dismissal that runs at once already finds the dialog
  // closed.
  if (shown->waitRetry) std::exchange(shown->waitRetry, {})->Hide();
}

void MPDialog::OpenWaitingForPlayersDialog() {
  if (shown->waitingForPlayers || IsAnyDisconnectShown()) return;
  DialogInfo::Ptr info =
      Begin("UI_K05_11", "UI_K05_12", [] { std::exchange(shown->afterWaitingForPlayers, {})(); });
  info->style = DialogStyle::Empty;
  shown->waitingForPlayers = AskToWait(info);
}

void MPDialog::CloseWaitingForPlayersDialog(Action<> callback) {
  // If the dialog isn't open, the callback is not run.
  if (!shown->waitingForPlayers) return;
  // Has to be stored before `Hide`, since the dismissal is what runs it.
  shown->afterWaitingForPlayers = std::move(callback);
  std::exchange(shown->waitingForPlayers, {})->Hide();
}

void MPDialog::OpenLoadingDialog(engine::Identity key, Action<> callback) {
  // The same key has to be given to `CloseLoadingDialog`, which removes the task by it.
  LoadingController::GetInstance()->AddLoadingTask(key, std::move(callback));
}

void MPDialog::CloseLoadingDialog(engine::Identity key, Action<> callback) {
  LoadingController::GetInstance()->RemoveLoadingTask(key, std::move(callback));
}
