/*
 * Opens or joins a room through GameEnterLogic behind "LoadingView", then runs the battle lobby
 * state. Create clears the screen to "EmptyView" before it asks; Join does so only after the room
 * has accepted the code, so a failed join leaves the asking screen in place. Both report failure
 * through ShowError, which ends the loading view and passes `afterError` to the dialog.
 */
#include "screens/adventure/team/RoomEntry.h"

#include <algorithm>

#include "app/state/GameStateController.h"
#include "battle/entry/GameEnterLogic.h"
#include "foundation/text/Locale.h"
#include "ui/DialogController.h"

using CV::ViewController;
using engine::Action;

namespace RoomEntry {
namespace {

// The loading view goes first, so that it doesn't stay up with the dialog. An empty code fails
// before any loading view is pushed, hence the test.
void ShowError(const std::string& message, const Action<>& afterError) {
  auto views = ViewController::GetInstance();
  if (engine::Ref<BaseView> loading = views->currentScene()->GetView("LoadingView")) views->PopView(loading);
  auto info = DialogInfo::OfMessage("UI_D09_01", message);
  info->AddBottomButton("LABEL_OK", DialogButton::ButtonType::BottomOK);
  info->dismissCallback = afterError;
  DialogController::Show(info);
}

void WhileLoading(Action<> work) {
  ViewController::GetInstance()->PushView("LoadingView", {}, std::move(work));
}

void RunLobby(const StateOptions& options) {
  CV::GameStateController::GetInstance()->RunState(IGameState::State::BattleLobbyState, options);
}

}  // namespace

void Create(bool isEvent, const Action<>& afterError) {
  ViewController::GetInstance()->SwitchView("EmptyView");
  WhileLoading([isEvent, afterError] {
    GameEnterLogic::GetInstance()->CreateRoom(
        [isEvent] {
          RunLobby({{"IS_EVENT", isEvent}});
        },
        [afterError](MPGame::ErrorCode) { ShowError("ROOM_NOT_CREATED", afterError); });
  });
}

void Join(std::string code, const Action<>& afterError) {
  if (code.empty()) return ShowErrorPopUp(ErrorType::WrongRoomNo, code, afterError);
  // `unsigned char` keeps std::toupper defined for bytes above 127. Code "ab12" is sent, and shown
  // in an error, as "AB12".
  std::ranges::transform(code, code.begin(), [](unsigned char letter) { return std::toupper(letter); });
  auto onJoined = [] {
    ViewController::GetInstance()->SwitchView("EmptyView");
    WhileLoading([] { RunLobby({}); });
  };
  WhileLoading([=] {
    GameEnterLogic::GetInstance()->JoinRoomWithCode(code, onJoined, [code, afterError](MPGame::ErrorCode) {
      ShowErrorPopUp(ErrorType::WrongRoomNo, code, afterError);
    });
  });
}

void ShowErrorPopUp(ErrorType type, const std::string& code, const Action<>& afterError) {
  // NoError falls through to an empty message, but the dialog still opens.
  ShowError(type == ErrorType::WrongRoomNo    ? Common::Locale::Get("UI_D09_03", "@ID", code)
            : type == ErrorType::RoomNotFound ? "UI_D09_04"
                                              : "",
            afterError);
}

}  // namespace RoomEntry
