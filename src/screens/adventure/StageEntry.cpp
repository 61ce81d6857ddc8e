/*
 * Takes a chosen floor to the team confirmation, or runs a floor without waves as a story up to
 * its victory screen. Choose puts the floor into GameEnterLogic, and later steps work from the
 * singletons rather than from a screen. The story path is a chain of callbacks: enter the floor,
 * tell the story, complete it, show the victory, return to the stages.
 */
#include "screens/adventure/StageEntry.h"

#include "app/sound/SoundManager.h"
#include "app/state/GameStateController.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/entry/GameEnterLogic.h"
#include "battle/entry/GameResultLogic.h"
#include "data/player/HelperCardItem.h"
#include "data/stages/FloorInfo.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/header/HeaderManager.h"
#include "screens/adventure/AdventureState.h"
#include "screens/adventure/team/AdventureTeamView.h"
#include "screens/adventure/team/HelperListView.h"
#include "server/logic/UserInventoryLogic.h"
#include "server/logic/UserTeamLogic.h"
#include "story/DramaController.h"
#include "ui/DialogController.h"

using CV::ViewController;

namespace StageEntry {
namespace {

void ReturnToStages() {
  // Read before the reset, so that the type passed on can't depend on what the reset clears.
  Game::ZoneType zoneType = GameEnterLogic::GetInstance()->currentZoneType();
  GameBattleLogic::GetInstance()->ResetAllGameplayData();
  ViewController::GetInstance()->ShowBackground();
  // Both tags together lead back to the remembered screen; the first alone would open the team
  // confirmation.
  CV::GameStateController::GetInstance()->RunState(IGameState::State::AdventureState,
                                                   {{AdventureState::INTERRUPT_EDIT_TAG, true},
                                                    {AdventureState::USE_SAVE_VIEW_NAME_TAG, true},
                                                    {"ZONE_TYPE", zoneType}},
                                                   false);
}

void ShowStoryVictory() {
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_2008);
  ViewController::GetInstance()->PushView("StoryVictoryView",
                                          {{"callback", engine::Action<>(&ReturnToStages)},
                                           {"type", 0},
                                           {"zoneType", GameEnterLogic::GetInstance()->currentZoneType()}});
}

}  // namespace

bool HasRoomForDrops() {
  if (!UserInventoryLogic::GetInstance()->TutorInventoryIsFull(0)) return true;
  KOVA_Manager::Instance()->DialogPush(Common::Locale::Get("LABEL_TITLE_ERR"),
                                       Common::Locale::Get("SHOP_EXTEND_INVENTORY_MAX"));
  return false;
}

void ShowNotFound(engine::Action<> goBack) {
  auto info = DialogInfo::OfMessage("LABEL_TITLE_ERR", "FLOOR_NOT_FOUND");
  info->AddBottomButton("LABEL_OK", DialogButton::ButtonType::BottomOK);
  info->dismissCallback = std::move(goBack);
  DialogController::Show(info);
}

void Choose(const Floor& floor, const std::string& targetView) {
  GameEnterLogic* entry = GameEnterLogic::GetInstance();
  entry->SetCurrentFloorInfo(floor);
  entry->SetCurrentFloorId(floor->id);
  entry->SetCurrentZoneId(floor->zoneId);
  entry->SetCurrentWorldId(floor->worldID);
  entry->SetCurrentAreaId(floor->areaID);
  // AdventureState::Restore later takes this as the screen to come back to.
  entry->SetCurrentTargetView(targetView);
}

void PickSupportCard(bool isDaily) {
  using Flow = AdventureTeamView::Flow;
  Flow flow = isDaily ? Flow::Daily : Flow::MainLine;
  // The flow is captured by value because the choice is made after this call has returned. The
  // card is settled before the switch, so the team view opens with it already applied or removed.
  HelperListView::OnChosen confirmTeam = [flow](const std::shared_ptr<HelperCardItem>& card) {
    TakeSupportCard(card);
    ViewController::GetInstance()->SwitchView("AdventureTeamView", {{"Flow", flow}});
  };
  ViewController::GetInstance()->PushView("HelperListView", {{"Flow", flow}, {"CallBack", confirmTeam}});
}

void TakeSupportCard(const std::shared_ptr<HelperCardItem>& card) {
  // A card that isn't in use stands for going without one, so a card applied earlier is removed.
  // The card must not be null.
  if (card->IsUse())
    UserTeamLogic::GetInstance()->ApplyHelperCard(card);
  else
    UserTeamLogic::GetInstance()->RemoveHelperCard(true);
}

void PlayMainLine(const Floor& floor) {
  Choose(floor, "MainLineStageView");
  if (floor->waveCount != 0) return PickSupportCard(false);

  UserTeamLogic::GetInstance()->RemoveHelperCard(true);
  // Only the script id is copied, since the callback can't rely on the reference to the floor.
  GameEnterLogic::GetInstance()->EnterStoryFloor([scriptId = floor->ScenarioID()] {
    TellStory(scriptId, [] { GameResultLogic::GetInstance()->CompleteStoryFloor(&ShowStoryVictory); });
  });
}

void TellStory(int32_t scriptId, engine::Action<> then) {
  // Nothing here shows the header again. The continuation has to lead to a step that does, as
  // AdventureState::OnEnterInit does through ShowFrame.
  HeaderManager::Instance()->HideHeader();
  DramaController::GetInstance()->StartScenario(scriptId, [then](int32_t, int32_t) { then(); });
}

}  // namespace StageEntry
