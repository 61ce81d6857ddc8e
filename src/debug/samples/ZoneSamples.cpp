/*
 * Declares samples that open the adventure screens with real zones of the user's stage data.
 * Except for the map, they ask for the first zone of the type they need and pass on its id. The
 * corridor, the ranking and the event rewards first make a request and open their view from its
 * callback; the others open theirs directly.
 */
#include "app/state/GameStateController.h"
#include "data/game/Content.h"
#include "data/stages/ZoneInfo.h"
#include "debug/DirectToScreen.h"
#include "screens/adventure/dungeon/DungeonRewardView.h"
#include "screens/adventure/rankings/AdventureRankingView.h"
#include "server/logic/UserStageLogic.h"

using Game::ZoneType;

namespace {

// Gives 0 when there is no zone of this type, and callers pass that 0 on as the zone id without
// checking it.
int32_t First(ZoneType type) {
  const std::shared_ptr<ZoneInfo> zone = UserStageLogic::GetInstance()->GetFirstZoneWithType(type);
  return zone ? zone->id : 0;
}

// Enters the adventure state with a view, a zone type and that type's first zone, so type and id
// agree as long as such a zone exists.
void Run(const char* view, ZoneType type) {
  CV::GameStateController::GetInstance()->RunState(
      IGameState::State::AdventureState,
      {{StateOptions::TARGET_VIEW, view}, {"ZONE_TYPE", type}, {"ZONE_ID", First(type)}});
}

const DirectToScreen::Sample map("AdventureMapView", [] {
  CV::GameStateController::GetInstance()->RunState(IGameState::State::AdventureState,
                                                   {{StateOptions::TARGET_VIEW, "AdventureMapView"}});
});

const DirectToScreen::Sample floors("AdventureExploreView",
                                    [] { Run("AdventureExploreView", ZoneType::Normal); });

const DirectToScreen::Sample doors("AdventureDiffView", [] {
  CV::ViewController::GetInstance()->SwitchView("AdventureDiffView", {{"ZONE_ID", First(ZoneType::Dungeon)}});
});

// The difficulty is selected before the state is entered. The callback ignores its bool, so the
// corridor opens whichever value arrives.
const DirectToScreen::Sample corridor("AdventureCorridorView", [] {
  UserStageLogic::GetInstance()->DungeonSelectDifficulty(
      First(ZoneType::Dungeon), Game::Difficulty::Easy,
      [](bool) { Run("AdventureCorridorView", ZoneType::Dungeon); });
});

const DirectToScreen::Sample treasure("DungeonRewardView", [] {
  DungeonRewardView::Open(First(ZoneType::Dungeon),
                          {std::make_shared<Content>(Game::ContentType::Coin, 1200),
                           std::make_shared<Content>(Game::ContentType::Diamond, 10)});
});

const DirectToScreen::Sample ranking("AdventureRankingView", [] {
  UserStageLogic::GetInstance()->RequestZoneRanking(First(ZoneType::Normal), [] {
    // The id is looked up again here, since the callback captures nothing from the request.
    CV::ViewController::GetInstance()->SwitchView(
        "AdventureRankingView",
        {{"RankType", AdventureRankingView::RankType::normalRank}, {"zoneId", First(ZoneType::Normal)}});
  });
});

const DirectToScreen::Sample eventRewards("AdventureEventRewardView", [] {
  UserStageLogic::GetInstance()->RequestBattlePointEventInfoByZoneId(First(ZoneType::Event), [] {
    CV::ViewController::GetInstance()->SwitchView("AdventureEventRewardView",
                                                  {{"zoneId", First(ZoneType::Event)}});
  });
});

}  // namespace
