/*
 * Starts the battle of a floor given by its id. EnterIfAsked takes the id from the option, Enter
 * searches the zones that StageController holds, and EnterFloor chooses the floor and hands over
 * to GameEnterLogic. The zones must therefore be loaded before.
 */
#include "debug/DirectToFloor.h"

#include "battle/entry/GameEnterLogic.h"
#include "data/stages/StageController.h"
#include "engine/platform/Settings.h"
#include "foundation/numbers/NumberText.h"
#include "foundation/text/Locale.h"
#include "screens/adventure/AdventureState.h"
#include "screens/adventure/StageEntry.h"
#include "ui/DialogController.h"

namespace {

const engine::Setting askedFloor("floor", "", "the floor whose battle begins once the player is logged in");
engine::Global<bool> hasEntered;

// Floors without waves have no battle to enter and are left out.
std::vector<std::shared_ptr<FloorInfo>> BattleFloors() {
  std::vector<std::shared_ptr<FloorInfo>> floors;
  for (const auto& zone : StageController::GetInstance()->GetZoneList())
    for (const auto& floor : zone->GetFloors())
      if (floor->waveCount > 0) floors.push_back(floor);
  return floors;
}

void EnterFloor(const std::shared_ptr<FloorInfo>& floor) {
  GameEnterLogic* entry = GameEnterLogic::GetInstance();
  bool isDaily = floor->zone->type == Game::ZoneType::Daily;
  // CanEnterGameplay is given no floor, so the choice has to be made before it is asked.
  StageEntry::Choose(floor, isDaily ? "DailyStageView" : "MainLineStageView");
  AdventureState::save_option->reset();
  AdventureState::Restore();  // where a daily battle returns to
  if (std::shared_ptr<Common::Message> lack; !entry->CanEnterGameplay(&lack))
    DialogController::Show("LABEL_TITLE_ERR", lack->message);
  else if (entry->currentZoneType() == Game::ZoneType::MainLine)
    entry->EnterMainLineGameplay();
  else
    entry->EnterGameplay();
}

}  // namespace

void DirectToFloor::EnterIfAsked() {
  // The flag is set only if the option is there, and before the attempt, so a failed entry isn't
  // repeated.
  if (askedFloor.Get().empty() || std::exchange(*hasEntered, true)) return;
  // Text that isn't a number becomes 0, which normally ends in the dialog with the ids.
  Enter(ReadNumber<int32_t>(askedFloor.Get()).value_or(0));
}

void DirectToFloor::Enter(int32_t floorId) {
  std::string open;
  for (const auto& floor : BattleFloors()) {
    if (floor->id == floorId) return EnterFloor(floor);
    // Gathers the ids passed over, as in "1011 1012"; the list is complete only when no floor
    // matched.
    open += (open.empty() ? "" : " ") + std::to_string(floor->id);
  }
  DialogController::Show("LABEL_TITLE_ERR", Common::Locale::Get("DEBUG_NO_FLOOR", "@FLOORS", open));
}
