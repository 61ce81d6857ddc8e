#include "app/download/DownloadState.h"

#include "app/GameControl.h"
#include "app/resource/AssetBundleManager.h"
#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "data/game/ServerConfig.h"
#include "server/API.h"
#include "server/MRequestController.h"
#include "ui/dialog/DialogOrder.h"

using State = IGameState::State;

DESCRIBE(DownloadState, CV::GameState)

// ---- the login

bool DownloadState::OnEnterDataRequest() {
  if (!GameControl::GetInstance()->IsUserLoginExpired()) return true;
  UserAccountManager::GetInstance()->RegisterListener(this);
  API::DataConfig({this, [](const Server::Json::ConfigJson& reply) {
                     if (reply.respond == 1 && ServerConfig::GetInstance()->Setup(reply))
                       UserAccountManager::GetInstance()->LoginAccount(true);
                   }});
  _waitingForLogin = engine::Routine::Start(this, _LeaveWhenRefused(this));
  return false;
}

// A refusal ends in a dialog. When the player has closed it and nothing goes on, the title does.
engine::Routine DownloadState::_LeaveWhenRefused(engine::Ref<DownloadState> self) {
  co_await engine::Until([] { return !MRequestController::GetInstance()->IsBusy() && !DialogOrder::Top(); });
  self->controller->RunState(State::LaunchState);
}

void DownloadState::_StopWaitingForLogin() {
  if (_waitingForLogin) _waitingForLogin->Stop();
  UserAccountManager::GetInstance()->UnregisterListener(this);
}

void DownloadState::OnUserLoginCompleted() {
  _StopWaitingForLogin();
  ToNextState();
}

bool DownloadState::WillExitDataRequest() {
  _StopWaitingForLogin();
  return true;
}

// ---- the bundles

bool DownloadState::OnEnter() {
  AssetBundleManager::GetInstance()->LoadAssetInfo({this, &DownloadState::_Download});
  return false;
}

void DownloadState::_Download() {
  if (AssetBundleManager::GetInstance()->GetNumberOfBundlesToDownload() == 0) return _RunNextState();
  auto views = CV::ViewController::GetInstance();
  views->SwitchView("DownloadMainView");
  views->PushView("DownloadView", {{"OnComplete", engine::Action<>(this, &DownloadState::_RunNextState)}});
}

void DownloadState::_RunNextState() {
  controller->RunState(stateOptions.Get("NextState", State::MyPageMainState));
}
