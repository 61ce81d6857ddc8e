/*
 * Checks the login, loads the manifest of the bundles and opens the download view if some are
 * missing. Whether or not there is something to fetch, the way ends in _RunNextState.
 */
#include "app/download/DownloadState.h"

#include "app/GameControl.h"
#include "app/resource/AssetBundleManager.h"
#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"

using State = IGameState::State;

DESCRIBE(DownloadState, LoggingInState)

bool DownloadState::OnEnterDataRequest() {
  if (!GameControl::GetInstance()->IsUserLoginExpired()) return true;
  LogInAgain();
  return false;
}

bool DownloadState::OnEnter() {
  // With the manifest already loaded, _Download runs within this call, and so may the next state.
  AssetBundleManager::GetInstance()->LoadAssetInfo({this, &DownloadState::_Download});
  return false;
}

void DownloadState::_Download() {
  if (AssetBundleManager::GetInstance()->GetNumberOfBundlesToDownload() == 0) return _RunNextState();
  auto views = CV::ViewController::GetInstance();
  views->SetHeaderVisible(false);
  // This view lies beneath the pushed one.
  views->SwitchView("DownloadMainView");
  views->PushView("DownloadView", {{"OnComplete", engine::Action<>(this, &DownloadState::_RunNextState)}});
}

void DownloadState::_RunNextState() {
  controller->RunState(stateOptions.Get("NextState", State::MyPageMainState));
}
