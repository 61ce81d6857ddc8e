/*
 * Opens the world hub or one screen of the adventure, as the state options ask. AdventureState
 * keeps its place in the global save_option: opening a screen by name writes the target and the
 * zone keys there, and a run with INTERRUPT_EDIT_TAG copies the zone keys back into the options
 * before it picks a screen. OnEnter first tells a story that is due, and OnEnterInit then brings
 * back the frame and shows the screen. The current world also lives in GameEnterLogic and has to
 * be set there before the stage list opens.
 */
#include "screens/adventure/AdventureState.h"

#include "app/GameControl.h"
#include "app/LoadingController.h"
#include "app/sound/SoundManager.h"
#include "battle/entry/GameEnterLogic.h"
#include "data/stages/ZoneInfo.h"
#include "foundation/system/Debug.h"
#include "frontend2/adventure/StageView.h"
#include "frontend2/header/HeaderManager.h"
#include "screens/adventure/StageEntry.h"
#include "screens/adventure/team/AdventureTeamView.h"
#include "screens/menu/frame/FooterView.h"
#include "server/logic/UserStageLogic.h"
#include "server/logic/UserTeamLogic.h"

using CV::ViewController;

DESCRIBE(AdventureMainState, CV::GameState)
DESCRIBE(AdventureState, CV::GameState)

namespace {

constexpr const char* MainLineTarget = "MainLineStageView";
constexpr const char* ZoneKeys[] = {"ZONE_ID", "ZONE_TYPE", "WORLD_ID"};

void DropCardAndEdit() {
  UserTeamLogic* teams = UserTeamLogic::GetInstance();
  teams->RemoveHelperCard(true);
  teams->CancelTeamEdit();
  teams->ExitEditTeam();
}

// A story or a refused entry has hidden the header, and a resumed battle has passed no menu at all.
void ShowFrame() {
  ViewController::GetInstance()->CreateAllViewComponents();
  ViewController::GetInstance()->CreateBackground();
  ViewController::GetInstance()->ShowBackground();
  HeaderManager::Instance()->ShowHeader();
}

void SelectWorldTab() {
  if (auto footer = FooterView::Get()) footer->SelectTap(FooterView::Tap::World);
  SoundManager::GetInstance()->PlayBackgroundMusic(BgmId::PZ_main_theme_3, true);
}

// False without a main line.
bool AimAtMainLine(Options& options) {
  // The options are written only after a zone was found, so a failed call leaves the caller's
  // values as they were. The world isn't among them.
  auto zone = UserStageLogic::GetInstance()->GetFirstZoneWithType(Game::ZoneType::MainLine);
  if (!zone) return false;
  options.Set("ZONE_TYPE", zone->type);
  options.Set("ZONE_ID", zone->id);
  options.Set(StateOptions::TARGET_VIEW, std::string(MainLineTarget));
  return true;
}

}  // namespace

// ---- The world tab

bool AdventureMainState::OnEnter() {
  DropCardAndEdit();
  UserTeamLogic::GetInstance()->RefreshTeamData();
  // AdventureState::OnEnter would tell the story of this floor, so a visit to the world tab drops
  // it.
  GameEnterLogic::GetInstance()->SetLastScenarioFloorInfo(nullptr);
  ShowFrame();
  OnEnterInit();
  SelectWorldTab();
  return false;
}

void AdventureMainState::OnEnterInit() {
  if (stateOptions.IsKeyExist(StateOptions::MODE))
    return Debug::LogWarning("日本語ではマルチプレイモードはサポートしていません");
  if (!stateOptions.IsKeyExist(BACK_WORLD_VIEW)) AimAtMainLine(stateOptions);
  // The zone falls back to -1 when none is given, whereas type and level are left out, so that the
  // hub isn't handed keys without a value.
  CV::ViewOptions hub{{"ZONE_ID", stateOptions.Get("ZONE_ID", -1)}};
  for (const char* key : {"ZONE_TYPE", "LV_NUM"})
    if (stateOptions.IsKeyExist(key)) hub.Set(key, stateOptions[key]);
  ViewController::GetInstance()->SwitchView("WorldMainView", hub);
}

bool AdventureMainState::_GotoMultiplayJoinRoom(IGameState::State callerState) {
  ViewController::GetInstance()->SwitchView("AdventureTeamView",
                                            {{"Flow", AdventureTeamView::Flow::MPJoinRoomExternal},
                                             {"Password", stateOptions["RoomId"]},
                                             {"isEvent", false},
                                             {StateOptions::CALLER_STATE, callerState}});
  return false;
}

// ---- One screen of the adventure

void AdventureState::Restore() {
  if (*save_option) return;
  GameEnterLogic* entry = GameEnterLogic::GetInstance();
  // _Show opens the stage list for currentWorldId, so the battle's world is copied there as well
  // as into the record.
  entry->SetCurrentWorldId(entry->currentWorldId2());
  *save_option = CV::ViewOptions{{StateOptions::TARGET_VIEW, entry->currentTargetView()},
                                 {"ZONE_ID", entry->currentZoneId()},
                                 {"ZONE_TYPE", entry->currentZoneType()},
                                 {"WORLD_ID", entry->currentWorldId2()}};
}

void AdventureState::RunMainLine(int32_t worldId) {
  StateOptions options{{"WORLD_ID", worldId}};
  if (!AimAtMainLine(options)) return;
  // Set once a zone is certain and before the state runs, because _Show reads the world from here
  // and not from the options.
  GameEnterLogic::GetInstance()->SetCurrentWorldId(worldId);
  CV::GameStateController::GetInstance()->RunState(IGameState::State::AdventureState, options);
}

void AdventureState::Init() {
  AddPreloadResources({"AdventureExploreView", "AdventureTeamView", MainLineTarget});
}

bool AdventureState::OnEntry() {
  LoadingController::GetInstance()->AddLoadingTask(this, {this, &AdventureState::ToNextState});
  return false;
}

bool AdventureState::OnEnter() {
  LoadingController::GetInstance()->RemoveLoadingTask(this);
  GameEnterLogic* entry = GameEnterLogic::GetInstance();
  if (std::shared_ptr<FloorInfo> won = entry->GetLastScenarioFloorInfo()) {
    DropCardAndEdit();
    // Cleared before the story starts, so that entering this state again doesn't tell it twice.
    entry->SetLastScenarioFloorInfo(nullptr);
    if (won->AfterScenarioID() != 0) {
      entry->SetCurrentFloorInfo(won);  // the bar above the story names it
      // OnEnterInit runs as the story's continuation and calls ShowFrame, which brings back the
      // header that TellStory hides.
      StageEntry::TellStory(won->AfterScenarioID(), {this, &AdventureState::OnEnterInit});
      return false;
    }
  }
  *GameControl::RestoreFlowFlag = false;
  OnEnterInit();
  return false;
}

// It may be left before it has entered.
bool AdventureState::OnExit() {
  LoadingController::GetInstance()->RemoveLoadingTask(this);
  return GameState::OnExit();
}

void AdventureState::OnEnterInit() {
  ShowFrame();
  // An interruption wins over a target in the options. An empty target opens the explore screen
  // and leaves the remembered place alone.
  if (stateOptions.IsKeyExist(INTERRUPT_EDIT_TAG)) {
    _Show(_RecallTarget());
  } else if (auto target = stateOptions.Get<std::string>(StateOptions::TARGET_VIEW); target.empty()) {
    _Show("AdventureExploreView");
  } else {
    *save_option = CV::ViewOptions{{StateOptions::TARGET_VIEW, target}};
    for (const char* key : ZoneKeys) (*save_option)->Set(key, stateOptions[key]);
    _Show(target);
  }
  SelectWorldTab();
}

std::string AdventureState::_RecallTarget() {
  if (!*save_option) return MainLineTarget;
  const CV::ViewOptions& saved = **save_option;
  // The remembered zone replaces what the caller passed, for example the ZONE_TYPE that comes with
  // the return from a story's victory.
  for (const char* key : ZoneKeys) stateOptions.Set(key, saved[key]);
  if (int32_t worldId = saved.Get("WORLD_ID", 0))
    ViewController::GetInstance()->UpdateBackgroundUseWorldBG(worldId, false);
  std::string target = saved.targetView();
  // These two targets need a floor option that the record doesn't hold, so they lead to the team
  // confirmation even with USE_SAVE_VIEW_NAME_TAG. A saved "search" gives "AdventureTeamView",
  // while a saved "AdventureCorridorView" with the tag gives itself.
  bool isPopup = target == "hell" || target == "search";
  return isPopup || !stateOptions.IsKeyExist(USE_SAVE_VIEW_NAME_TAG) ? "AdventureTeamView" : target;
}

void AdventureState::_Show(const std::string& target) {
  auto views = ViewController::GetInstance();
  if (target == "hell" || target == "search") {
    views->PushView("AdventureInfoView",
                    {{"FLOORID", stateOptions[target == "hell" ? "HELL_FLOOR_ID" : "SEARCH_UID"]}});
  } else if (target == MainLineTarget) {
    views->SwitchView("KOVAView");
    StageView::Open(GameEnterLogic::GetInstance()->currentWorldId());
  } else {
    views->SwitchView(target);
  }
}
