/*
 * Lets the console choose the servers, switch stored settings and wipe local data. Page() ties the
 * entries to the getters, setters and actions below. Changing the server also deletes the local
 * account, and both that and ResetAllData may move the game to another state, since what the
 * current screens show has been removed.
 */
#include "debug/pages/DebugOptionsConfig.h"

#include "app/GameControl.h"
#include "app/StoreDataController.h"
#include "app/resource/AssetBundleManager.h"
#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "data/player/UserProfileController.h"
#include "engine/platform/Preferences.h"
#include "foundation/text/MParser.h"
#include "growth/run/GrowthController.h"

namespace Preferences = engine::Preferences;

engine::ConsolePage DebugOptionsConfig::Page() {
  using Self = DebugOptionsConfig;
  // An entry with a getter and a setter can be changed, one with a getter alone is only shown, and
  // a void method is an action. The first string is the entry's name, and SetServer's refresh of
  // "ServerIp" depends on it.
  return {
      "ConfigTab",
      Current(),
      {
          {"server", &Self::server, &Self::SetServer, {"Server", "Common", 0}},
          {"AssetBundleServer",
           &Self::AssetBundleServer,
           &Self::SetAssetBundleServer,
           {"AssetBundleServer", "Common", 0}},
          {"DeleteAllBundles", &Self::DeleteAllBundles, {"Delete Bundles", "Common", 10}},
          {"ResetAllData", &Self::ResetAllData, {"Reset All Data", "Common", 11}},
          {"DeleteLocalAccount", &Self::DeleteLocalAccount, {"Delete Acc", "Common", 30}},
          {"ServerSSL", &Self::ServerSSL, &Self::SetServerSSL, {"ServerSSL", "Common", 31}},
          {"DailyUpdate", &Self::DailyUpdate, {"DailyUpdate", "Common", 32}},
          {"ServerIp", &Self::ServerIp, {"Server IP", "Log", 1}},
          {"Localization", &Self::Localization, &Self::SetLocalization, {"Localization", "Asset Bundle", 1}},
      }};
}

GameServer::Server DebugOptionsConfig::server() const {
  return GameServer::GetInstance()->serverName();
}

void DebugOptionsConfig::SetServer(GameServer::Server chosen) {
  // The new server must be set before the refresh, because ServerIp() reads the path from
  // GameServer again.
  GameServer::GetInstance()->SetServerName(chosen);
  _RequestRefresh("ServerIp");
  DeleteLocalAccount();
}

GameServer::AssetBundleServer DebugOptionsConfig::AssetBundleServer() const {
  return GameServer::GetInstance()->AssetBundleServerName();
}

void DebugOptionsConfig::SetAssetBundleServer(GameServer::AssetBundleServer chosen) {
  GameServer::GetInstance()->SetAssetBundleServerName(chosen);
}

std::string DebugOptionsConfig::ServerIp() const {
  const engine::Ref<StoreDataController> store = StoreDataController::GetInstance();
  return "Server: " + GameServer::GetInstance()->configServerPath() + "\nTemp: " + store->cachePath() +
         "\nPer: " + store->dataPath();
}

bool DebugOptionsConfig::Localization() const {
  // Stored as the text "1" or "0", so it needs parsing, unlike ServerSSL, which is stored as a
  // number.
  return MParser::ToBool(Preferences::GetText("Localization"));
}

void DebugOptionsConfig::SetLocalization(bool isOn) {
  Preferences::SetText("Localization", isOn ? "1" : "0");
  Preferences::Save();
}

bool DebugOptionsConfig::ServerSSL() const {
  // Counts as on until something has been stored.
  return Preferences::GetInt("SerSSL", 1) > 0;
}

void DebugOptionsConfig::SetServerSSL(bool isOn) {
  Preferences::SetInt("SerSSL", isOn ? 1 : 0);
}

void DebugOptionsConfig::DeleteAllBundles() {
  AssetBundleManager::GetInstance()->RemoveAllBundles();
}

// The run in memory goes too, and its screens can't do without it.
void DebugOptionsConfig::ResetAllData() {
  CV::GameStateController* states = CV::GameStateController::GetInstance();
  // Asked before ResetAll, since afterwards the run is gone and the answer would be no. Outside a
  // run the current state stays.
  const bool isInRun = states->rootState() == IGameState::State::GrowthState &&
                       Growth::GrowthController::GetInstance()->GetProgress();
  StoreDataController::GetInstance()->ResetAll();
  if (isInRun) states->RunState(IGameState::State::MainMapState);
}

// Clears the data first, then the asset information and the cached views, and only then changes
// the screen, so that the next one isn't built from the old account's caches. SetServer ends with
// this too.
void DebugOptionsConfig::DeleteLocalAccount() {
  GameControl::GetInstance()->DeleteAllLocalData();
  AssetBundleManager::GetInstance()->ClearAssetInfoCache();
  CV::ViewController::GetInstance()->ClearCache(CV::ViewController::ClearLevel::All);
  CV::GameStateController* states = CV::GameStateController::GetInstance();
  // In the main menu state it is enough to switch the view. Any other state, or none yet, goes
  // through LaunchState.
  if (states->currentState() && states->currentState()->state == IGameState::State::MainMenuState)
    CV::ViewController::GetInstance()->SwitchView("LandingView");
  else
    states->RunState(IGameState::State::LaunchState);  // it puts the frame away before the title
}

void DebugOptionsConfig::DailyUpdate() {
  // Does nothing until a profile is loaded.
  if (UserProfileController::GetInstance()->localProfile()) GameControl::GetInstance()->DailyUpdate(true);
}
