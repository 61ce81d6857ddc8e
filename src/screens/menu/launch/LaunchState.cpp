/*
 * Leads from the start of the application, or from a return to the title, to the title screen.
 * LaunchState clears what earlier screens left and passes straight on to MainMenuState. That state
 * shows an empty view, requests the server's configuration and then switches to LandingView; on
 * its exit it shows the empty view again. Its steps return false and advance through ToNextState,
 * called from the callback of a view switch or a reply.
 */
#include "screens/menu/launch/LaunchState.h"

#include "app/GameAnalytics.h"
#include "app/resource/AssetBundleManager.h"
#include "app/sound/SoundManager.h"
#include "app/state/GameStateController.h"
#include "data/account/AccountReplies.h"
#include "data/game/ServerConfig.h"
#include "frontend2/KOVA_Manager.h"
#include "guild/chat_screen/DropDownMsgBox.h"
#include "server/API.h"
#include "ui/DialogController.h"

DESCRIBE(LaunchState, CV::GameState)
DESCRIBE(MainMenuState, CV::GameState)

bool LaunchState::OnEnter() {
  KOVA_Manager::ClearPage();
  // There may be no such box, in which case there is nothing to close.
  if (const auto invitation = DropDownMsgBoxController::GetExisting()) invitation->Pop();
  auto views = CV::ViewController::GetInstance();
  views->SetHeaderVisible(false);
  views->SetFooterVisible(false);
  views->SetTitleBerVisible(false);  // the title's layers count on being the only panels
  controller->RunState(IGameState::State::MainMenuState);
  return false;
}

void MainMenuState::Init() {
  AddPreloadResources({"LoadingView", "DialogBaseView", "LoginView"});
}

bool MainMenuState::_ShowEmptyView() {
  // The state moves on when the switch calls back, not when this method returns.
  CV::ViewController::GetInstance()->SwitchView("EmptyView", {}, {this, &MainMenuState::ToNextState});
  return false;
}

bool MainMenuState::WillEnterDataRequest() {
  return _ShowEmptyView();
}

bool MainMenuState::OnEnterDataRequest() {
  // Without an answer the title comes all the same: the next tap on it tries again.
  API::DataConfig({this,
                   [this, step = currentState()](const Server::Json::ConfigJson& reply) {
                     // The asset information is loaded only after Setup has accepted the
                     // configuration.
                     if (reply.respond != 1 || !ServerConfig::GetInstance()->Setup(reply)) return;
                     AssetBundleManager::GetInstance()->LoadAssetInfo();
                     // The step is remembered when the request is sent. If the state has moved on
                     // by the time a retry succeeds, the configuration is still taken over, but a
                     // second ToNextState would skip a step.
                     if (currentState() == step) ToNextState();  // else this is a late retry
                   }},
                  {this, [](auto&&...) {
                     auto message = API::GetErrorMessageNetworkError();
                     DialogController::APIError::ErrorDialog(message, engine::Action<>());
                     Common::Message::Return(message);
                   }});
  return false;
}

bool MainMenuState::OnEnter() {
  SoundManager::GetInstance()->PlayBackgroundMusic(BgmId::PZ_main_theme_3, true);
  GameAnalytics::GetInstance();
  CV::ViewController::GetInstance()->SwitchView("LandingView");
  return false;
}

bool MainMenuState::OnExit() {
  return _ShowEmptyView();
}
