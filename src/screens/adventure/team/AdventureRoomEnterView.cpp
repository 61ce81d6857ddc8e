/*
 * Shows a dialog for a room code and passes the code to RoomEntry::Join, or shows an error if the
 * option "errorCatch" names one. If joining fails, a new copy of this view is pushed with the code
 * already filled in. Dismissing either dialog pops the view.
 */
#include "screens/adventure/team/AdventureRoomEnterView.h"

#include "app/view/ViewController.h"
#include "data/game/ServerConfig.h"
#include "ui/DialogController.h"
#include "ui/dialog/DialogInput.h"

using Type = DialogButton::ButtonType;

DESCRIBE(AdventureRoomEnterView, BaseView)

namespace {

// A code that led nowhere can be corrected, unless the player has been led elsewhere since.
engine::Action<> AskingAgain(const std::string& code) {
  // The code is copied because the dialog it was typed in may be gone by then. The asker is the
  // view that is current when the player confirms.
  return [code, asker = CV::ViewController::GetInstance()->currentView()] {
    auto views = CV::ViewController::GetInstance();
    if (views->currentView() == asker) views->PushView("AdventureRoomEnterView", {{"Code", code}});
  };
}

}  // namespace

void AdventureRoomEnterView::OnEnter() {
  if (viewOptions().Get("errorCatch", ErrorType::NoError) == ErrorType::NoError)
    _AskForCode();
  else
    RoomEntry::ShowErrorPopUp(ErrorType::RoomNotFound, "", {this, &AdventureRoomEnterView::_Close});
}

void AdventureRoomEnterView::_AskForCode() {
  auto info = DialogInfo::OfMessage("UI_D09_01", "UI_D09_02");
  info->maxHeight = 300;
  _roomEnterID = DialogInput::Make("")
                     ->SetSize(300, 45)
                     ->SetValidation(DialogInput::Validation::Alphanumeric)
                     ->SetCharacterLimit(ServerConfig::roomEnterIDLimit);
  info->AddLine({_roomEnterID->SetAlignment(DialogItem::Alignment::Center)});
  info->AddBottomButton(Type::BottomCancel);
  auto join = [this](const std::string&) {
    // Read at the press, so it is the text as last edited.
    const std::string code = _roomEnterID->input()->Value();
    RoomEntry::Join(code, AskingAgain(code));
  };
  _roomEnterOK = info->AddBottomButton("LABEL_OK", Type::BottomOK, {this, join}, false, SfxId::SE_0000);
  info->dismissCallback = {this, &AdventureRoomEnterView::_Close};
  DialogController::Show(info);
  const std::string code = viewOptions().Get("Code", std::string());
  _roomEnterID->input()->SetValue(code);
  _roomEnterID->input()->onChange.Add({this, &AdventureRoomEnterView::_OnEnterIDChange});
  // The handler was added after the value was set, so it is called once by hand. A full code from
  // the option thus enables the OK button, which starts disabled.
  _OnEnterIDChange(code);
  if (!code.empty()) _roomEnterID->input()->TakeFocus();  // its last letter can be deleted at once
}

void AdventureRoomEnterView::_OnEnterIDChange(const std::string& code) {
  // The input takes no more than this many characters, so just a complete code can be sent.
  _roomEnterOK->SetEnable(std::ssize(code) == ServerConfig::roomEnterIDLimit);
}

void AdventureRoomEnterView::_Close() {
  CV::ViewController::GetInstance()->PopView(this);
}
