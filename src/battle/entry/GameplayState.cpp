/*
 * Hosts a battle from loading to the way back. Entry empties the view and takes a loading task,
 * preloading drops what is cached and downloads the bundles, and OnEnter starts the battle with
 * _OnBattleEnd as its end callback. That callback works from the members copied in OnEnter,
 * chooses the next state and runs it, after which the exit steps drop the battle and its result.
 * Steps that wait for something return false and hand ToNextState to a callback, which moves the
 * state on.
 */
#include "battle/entry/GameplayState.h"

#include "app/LoadingController.h"
#include "app/UIBackgroundHandler.h"
#include "app/resource/PatchManager.h"
#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "app/state/GameStateController.h"
#include "battle/entry/BattleProgress.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/entry/GameEnterLogic.h"
#include "battle/entry/GameResultLogic.h"
#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/hud/MPDialog.h"
#include "battle/hud/MainUI.h"
#include "data/stages/FloorInfo.h"
#include "foundation/system/Debug.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/adventure/StageView.h"
#include "frontend2/header/HeaderManager.h"
#include "guild/chat/GuildChatController.h"
#include "guild/chat_screen/DropDownMsgBox.h"
#include "multiplayer/lobby/MPLobbyLogic.h"
#include "multiplayer/lobby/MPRoom.h"
#include "screens/adventure/AdventureState.h"
#include "server/logic/UserTeamLogic.h"
#include "tutorial/TutorialController.h"

using CV::ResourceManager;
using CV::ViewController;
using Game::ZoneType;
using MPGame::MPLobbyLogic;
using State = IGameState::State;

DESCRIBE(GameplayState, CV::GameState)
DESCRIBE(GameplayView, BaseView)

static void LogPatch(int32_t completed, int32_t total, const std::string& rest) {
  // The rest follows the full stop directly, so callers bring their own leading space: 3, 10 and "
  // Completed." give "[Patcher] Download (3/10). Completed."
  Debug::Log("[Patcher] Download (" + std::to_string(completed) + "/" + std::to_string(total) + ")." + rest);
}

// ---- In

void GameplayState::Init() {
  canKeepConnectionAlive = true;
  viewCacheClearLevel = ViewController::ClearLevel::All;
  AddPreloadResources({"GameplayView"});
}

bool GameplayState::OnEntry() {
  _lastRootState = controller->rootState();
  // Without the canvas screen that it was run for, `KOVAState` is an empty page.
  if (_lastRootState == State::Any || _lastRootState == State::KOVAState)
    _lastRootState = State::AdventureMainState;
  if (auto room = MPLobbyLogic::GetInstance()->currentRoom();
      room && GameEnterLogic::GetInstance()->isMultiplay()) {
    room->UpdateLocalPlayerStatus(MPGame::PlayerStatus::LoadingGame);
    KOVA_Manager::ClearPage();  // the master doesn't ask what the others have opened from the header
  }
  GuildChatController::GetInstance()->StopAllGuildChatHandlers();
  ViewController::GetInstance()->SwitchView("EmptyView");
  // The loading task gets ToNextState as its callback, so the false below only holds the state
  // until then. The task stays until OnEnter removes it.
  LoadingController::GetInstance()->AddLoadingTask(this, {this, &GameplayState::ToNextState});
  return false;
}

bool GameplayState::OnPreload() {
  ViewController::GetInstance()->ClearCache(ViewController::ClearLevel::All);
  ResourceManager::GetInstance()->UnloadAll();
  ResourceManager::GetInstance()->SetupOnDemandPredownload();

  PatchManager* patches = PatchManager::GetInstance();
  // The handlers are set before the download starts, so that one which completes at once still
  // finds them.
  patches->OnDownloadResourceUpdate = &LogPatch;
  patches->OnDownloadResourceFailed = [](int32_t completed, int32_t total, const std::string& bundle) {
    LogPatch(completed, total, " " + bundle);
  };
  // Only completion moves the state on; progress and failures are just logged.
  patches->OnDownloadResourceCompleted = {this, [this](int32_t completed, int32_t total) {
                                            LogPatch(completed, total, " Completed.");
                                            ToNextState();
                                          }};
  patches->StartDownloadAllResources();
  return false;
}

bool GameplayState::WillEnter() {
  PatchManager* patches = PatchManager::GetInstance();
  // The manager is shared and outlives this preload. Handlers left on it would let a later
  // download call ToNextState on this state again.
  patches->OnDownloadResourceUpdate = patches->OnDownloadResourceFailed = nullptr;
  patches->OnDownloadResourceCompleted = nullptr;
  return true;
}

bool GameplayState::OnEnter() {
  GameEnterLogic* entry = GameEnterLogic::GetInstance();
  std::shared_ptr<BattleProgress> progress = GameBattleLogic::GetInstance()->battleProgress();
  // A record alone makes the battle resumed; it is restored only if the record also holds
  // progress. _OnBattleEnd treats the two differently, and by then the record may be gone.
  _isResumed = progress != nullptr;
  _isRestored = progress && progress->isProgressExist();
  _currentZoneType = entry->currentZoneType();
  _currentZoneId = entry->currentZoneId();
  _floorInfo = entry->GetCurrentFloorInfo();
  _isMultiplay = entry->isMultiplay();
  _isMaster = entry->isMaster();
  if (const auto banner = DropDownMsgBoxController::GetExisting()) banner->Pop();
  if (_isMultiplay) KOVA_Manager::ClearPage();  // again: a reply that was on its way may have opened more
  // A player already marked as disconnected never starts the battle. This branch returns before
  // the normal removal of the loading task, so it removes the task itself, and the dialog's
  // callback ends the battle as QuitGame, which takes the same way back as a battle that isn't
  // won.
  if (_isMultiplay && MPLobbyLogic::GetInstance()->isMarkedAsDisconnect) {
    LoadingController::GetInstance()->RemoveLoadingTask(this);
    MPDialog::SelfRealDisconnect(
        nullptr, {this, [this](const MPGame::PlayerPtr&) { _OnBattleEnd(GP::GPEndState::QuitGame); }});
    return false;
  }

  // Without a floor the music falls back to id 1.
  SoundManager::GetInstance()->PlayBackgroundMusic(BgmId(_floorInfo ? _floorInfo->bgmId : 1), true);
  UIBackgroundHandler::GetInstance()->Disable();
  auto views = ViewController::GetInstance();
  views->SwitchView("GameplayView");
  views->HideBackground();
  GP::GPEnterLogic::GetInstance()->StartGame(entry, progress, {this, &GameplayState::_OnBattleEnd});
  LoadingController::GetInstance()->RemoveLoadingTask(this);  // the battle has one of its own by now
  views->SetTitleBerVisible(false);
  UserTeamLogic::GetInstance()->ExitEditTeam();
  return false;
}

// ---- Out

void GameplayState::_OnBattleEnd(GP::GPEndState endState) {
  constexpr int32_t IsWonKey = 1;
  const bool isWon = endState == GP::GPEndState::Victory;
  StateOptions options{{IsWonKey, isWon}, {"ZONE_ID", _currentZoneId}};
  GameEnterLogic* entry = GameEnterLogic::GetInstance();
  // This has to come before the destination is chosen, because the branches below ask for the last
  // scenario floor to tell whether a story is due.
  if (!isWon || !GameResultLogic::GetInstance()->resultData)
    entry->SetLastScenarioFloorInfo(nullptr);  // the story goes on only after a win that the server accepted
  else if (_isResumed && _floorInfo && _floorInfo->ScenarioID() != 0 && _floorInfo->AfterScenarioID() != 0)
    entry->SetLastScenarioFloorInfo(_floorInfo);  // known only until the game was closed
  HeaderManager::Instance()->ShowHeader();
  if (_currentZoneType == ZoneType::MainLine && _floorInfo) options.Set("LV_NUM", _floorInfo->difficulty);

  const bool isGuest = _isMultiplay && !_isMaster;  // the floor's screens aren't where he came from
  State destination = _lastRootState;
  // The order of the cases matters. A restored battle with no story due goes to my page whatever
  // its zone. A dungeon's guest, or a resumed dungeon battle, keeps the last root state. A guest
  // in a daily zone falls through to the tutorial check, and without a running tutorial also
  // returns to the last root state.
  if (_isRestored && !entry->GetLastScenarioFloorInfo()) {
    destination = State::MyPageMainState;
  } else if (_currentZoneType == ZoneType::Dungeon) {
    if (!isGuest && !_isResumed) {
      options.Set(StateOptions::TARGET_VIEW, std::string("AdventureCorridorView"));
      options.Set("ZONE_TYPE", ZoneType::Dungeon);
      destination = State::AdventureState;
    }
  } else if (_currentZoneType == ZoneType::MainLine || (_currentZoneType == ZoneType::Daily && !isGuest)) {
    // Only the adventure's state tells a story that is due.
    if (_currentZoneType == ZoneType::MainLine && !entry->GetLastScenarioFloorInfo())
      return StageView::Reopen(_floorInfo ? _floorInfo->worldID : entry->currentWorldId());
    // Reached with a story due in the main line, or from a daily zone by anyone but a guest. A
    // main line battle without a story has already left through StageView and runs no state here.
    options.Set(AdventureState::INTERRUPT_EDIT_TAG, true);
    options.Set(AdventureState::USE_SAVE_VIEW_NAME_TAG, true);
    destination = State::AdventureState;
  } else if (TutorialController::GetInstance()->IsAnyRunning()) {
    Debug::Log("チュートリアルバトルの画面戻り");
    destination = State::MyPageMainState;
  }
  controller->RunState(destination, options);
}

bool GameplayState::WillExitDataRequest() {
  UserTeamLogic::GetInstance()->RemoveHelperCard(true);
  // Covers the whole way out; OnExit removes it.
  LoadingController::GetInstance()->AddLoadingTask(this);
  // The battle and its result are dropped only in the callback of the switch, when the empty view
  // has been asked for in place of the battle's. _OnBattleEnd has read the result by then.
  ViewController::GetInstance()->SwitchView("EmptyView", {}, {this, [this] {
                                                                GameBattleLogic::GetInstance()->LeaveBattle();
                                                                GameResultLogic::GetInstance()->resultData =
                                                                    nullptr;
                                                                ToNextState();
                                                              }});
  return false;
}

bool GameplayState::OnExitDataRequest() {
  ResourceManager::GetInstance()->UnloadAll();
  // Counterpart of the stop in OnEntry.
  GuildChatController::GetInstance()->StartAllGuildChatHandlers();
  return true;
}

bool GameplayState::OnExit() {
  GP::GPEnterLogic::GetInstance()->AbortGame();
  ViewController::GetInstance()->SetTitleBerVisible(true);
  if (_isMultiplay) MPLobbyLogic::GetInstance()->Reset();
  // ToNextState is handed over with the removal, so the exit ends only when the loading controller
  // calls it.
  LoadingController::GetInstance()->RemoveLoadingTask(this, {this, &GameplayState::ToNextState});
  return false;
}

// ---- The screen

void GameplayView::Init() {
  headerComponent = footerComponent = bannerComponent = titleBarComponent = CV::ViewComponentState::Hide;
  autoCreateCollider = false;  // touches belong to the battle
}

bool GameplayView::OnBackButtonEvent() {
  // With no battle running there is no menu to open, yet the answer is still true.
  if (GP::GPMainLogic* battle = GP::GPEnterLogic::RunningBattle()) battle->mainUI->StartMenu();
  return true;
}
