/*
 * Opens a multiplayer room for a daily floor.
 */
#include "data/stages/ZoneInfo.h"
#include "debug/DirectToScreen.h"
#include "screens/adventure/StageEntry.h"
#include "screens/adventure/team/RoomEntry.h"
#include "server/logic/UserStageLogic.h"

namespace {

// A room for the first daily floor.
const DirectToScreen::Sample room("AdventureMultiRoomView", [] {
  const auto zone = UserStageLogic::GetInstance()->GetFirstZoneWithType(Game::ZoneType::Daily);
  // Without a daily zone, or with one that has no floors, nothing opens; front() needs a floor.
  if (!zone || zone->GetFloors().empty()) return;
  // Chosen before the room is created, because Create isn't told the floor.
  StageEntry::Choose(zone->GetFloors().front(), "DailyStageView");
  RoomEntry::Create(false, [] { DirectToScreen::Open("MyPageMainState"); });
});

}  // namespace
