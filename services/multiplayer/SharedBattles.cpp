// Battles that several players fight together.
#include "core/Feature.h"

namespace services {
namespace {

using enum Account;
constexpr Handler notYet = PENDING("shared battles");

const AddFeature feature({
    .name = "shared battles",
    .endpoints =
        {
            {"pvp/multiplay_enter", First, "floorId:int zoneId:int playerInfo:text team:ids", notYet},
            {"dungeon/multiplay_enter", First, "floorId:int zoneId:int playerInfo:text team:ids", notYet},
            {"pvp/multiplay_complete", First,
             "floorId:int zoneId:int floorHash:text endWave:int playerInfo:text disconnectedPlayer:text "
             "battleStat:report",
             notYet},
            {"dungeon/multiplay_complete", First,
             "floorId:int zoneId:int floorHash:text endWave:int playerInfo:text disconnectedPlayer:text "
             "battleStat:report",
             notYet},
            {"pvp/multiplay_update_hell", First,
             "floorId:int zoneId:int floorHash:text endWave:int playerInfo:text disconnectedPlayer:text "
             "battleStat:report bossRemainingHp:int",
             notYet},
            {"pvp/multiplay_update", First, "", notYet},
            {"dungeon/multiplay_update", First, "", notYet},
            {"pvp/multiplay_fail", First, "floorId:int floorHash:text", notYet},
            {"dungeon/multiplay_fail", First, "zoneId:int floorId:int floorHash:text", notYet},
            {"pvp/multiplay_retry", First, "floorId:int floorHash:text retryCount:int totalRounds:int",
             notYet},
            {"dungeon/multiplay_retry", First,
             "zoneId:int floorId:int floorHash:text retryCount:int totalRounds:int", notYet},
        },
});

}  // namespace
}  // namespace services
