/*
 * Builds the settings menu of a run and the two questions that can end or leave it. Both questions
 * share one frame, in which only OK carries an action. Giving up reports the answer through the
 * dismissal, while suspending changes the state straight from OK.
 */
#include "screens/growth/round/RunDialogs.h"

#include "app/state/GameStateController.h"
#include "ui/DialogController.h"

using ButtonType = DialogButton::ButtonType;

namespace {

DialogInfo::Ptr MakeQuestion(const char* title, const char* message, DialogItem::Callback onSure) {
  DialogInfo::Ptr question = DialogInfo::OfMessage(title, message);
  question->AddBottomButton("LABEL_CANCEL", ButtonType::BottomCancel);
  question->AddBottomButton("LABEL_OK", ButtonType::BottomOK, std::move(onSure));
  return question;
}

}  // namespace

DialogInfo::Ptr RunDialogs::MakeMenu(const std::vector<Line>& lines) {
  auto menu = DialogInfo::Make();
  menu->title = "LABEL_SETTING";
  // The menu holds its lines and they hold this callback, so a strong pointer here would make a
  // cycle that keeps the menu alive for good.
  const DialogItem::Callback close{menu.get(), [shown = std::weak_ptr(menu)](const std::string&) {
                                     DialogController::Hide(shown.lock());
                                   }};
  for (const Line& line : lines)
    menu->AddLine({DialogButton::Make(line.text, ButtonType::Menu, DialogItem::Callback(line.action), true,
                                      SfxId::SE_0000)
                       ->AddOnClickFirstAction(close)
                       ->SetAlignment(DialogItem::Alignment::Center)});
  menu->AddBottomButton("LABEL_OK", ButtonType::BottomOK);
  return menu;
}

void RunDialogs::AskToGiveUp(engine::Action<bool> onClosed, const char* title, const char* message) {
  // Both callbacks share this flag. OK sets it and the dismissal reads it, so closing the question
  // in another way reports false.
  auto isSure = std::make_shared<bool>(false);
  DialogInfo::Ptr question = MakeQuestion(title, message, [isSure](const std::string&) { *isSure = true; });
  question->dismissCallback = [isSure, onClosed = std::move(onClosed)] { onClosed(*isSure); };
  DialogController::Show(question);
}

void RunDialogs::AskToSuspend(IGameState::State destination, engine::Action<> onClosed) {
  // The destination is captured by value, because the question outlives this call.
  DialogInfo::Ptr question = MakeQuestion("UI_C06_02", "UI_C06_07", [destination](const std::string&) {
    CV::GameStateController::GetInstance()->RunState(destination);
  });
  question->dismissCallback = std::move(onClosed);
  DialogController::Show(question);
}
