/*
 * Describes the fields of an entered battle by name, decides whether a battle can be made of them,
 * and answers questions about the boxes its waves drop. The reply to an entry fills the fields,
 * and IsComplete is then asked before anything relies on the floor, the waves or the team. The box
 * methods share one list with an icon for each wave, starting at wave 0, and read it through UpTo
 * where they sum up several waves.
 */
#include "battle/entry/GameEnterData.h"

#include <algorithm>
#include <span>

#include "data/cards/Tutor.h"
#include "data/player/HelperCardItem.h"
#include "data/player/UserTeam.h"
#include "data/stages/FloorData.h"
#include "data/stages/FloorInfo.h"
#include "engine/objects/EnumNames.h"
#include "server/logic/UserStageLogic.h"

DESCRIBE(GameEnterData, engine::NoBase, {"team_hp", &GameEnterData::team_hp},
         {"team_atk", &GameEnterData::team_atk}, {"team_spd", &GameEnterData::team_spd},
         {"team_penetration", &GameEnterData::team_penetration}, {"team_range", &GameEnterData::team_range},
         {"currentFloorInfo", &GameEnterData::currentFloorInfo},
         {"currentFloorData", &GameEnterData::currentFloorData}, {"currentTeam", &GameEnterData::currentTeam},
         {"helperTutor", &GameEnterData::helperTutor}, {"helperUser", &GameEnterData::helperUser},
         {"battleType", &GameEnterData::battleType}, {"currentZoneId", &GameEnterData::currentZoneId},
         {"currentFloorId", &GameEnterData::currentFloorId}, {"floorHash", &GameEnterData::floorHash},
         {"isBattleEntered", &GameEnterData::isBattleEntered},
         {"currentTargetView", &GameEnterData::currentTargetView}, {"worldId", &GameEnterData::worldId},
         {"areaId", &GameEnterData::areaId}, {"isMultiplay", &GameEnterData::isMultiplay},
         {"isMaster", &GameEnterData::isMaster}, {"randomSeed", &GameEnterData::randomSeed},
         {"roomPassword", &GameEnterData::roomPassword},
         {"multiplayPlayerIdentifier", &GameEnterData::multiplayPlayerIdentifier},
         {"rewardBoxIcons", &GameEnterData::_rewardBoxIcons})

static std::span<const int32_t> UpTo(std::span<const int32_t> icons, int32_t wave) {
  // The wave is an index, so one more icon than its number is taken. Of three icons, wave 1 gives
  // the first two, wave 7 gives three and wave -1 still gives the first; an empty list gives none.
  return icons.first(std::min(icons.size(), static_cast<size_t>(std::max(wave, 0)) + 1));
}

void GameEnterData::Reset() {
  // Starts from the defaults and carries over what is kept, so a field added later is cleared
  // without being named here.
  GameEnterData fresh;
  fresh.battleType = battleType;
  fresh.SetTeamParam(team_hp, team_atk, team_spd, team_penetration, team_range);
  *this = std::move(fresh);
}

Game::ZoneType GameEnterData::currentZoneType() const {
  return UserStageLogic::GetInstance()->GetZoneTypeWithZoneId(currentZoneId);
}

bool GameEnterData::IsComplete() const {
  if (!currentFloorInfo || !currentFloorData || !currentTeam || currentTeam->IsEmpty()) return false;
  // Also used for the enemies below: a list must have something in it and hold no null.
  auto isFilled = [](const auto& list) { return !list.empty() && std::ranges::count(list, nullptr) == 0; };
  // The waves are checked for null before all_of looks into them, so this order must stay. The
  // challenges may be empty, but not hold a null.
  return isFilled(currentFloorData->waves) &&
         std::ranges::count(currentFloorData->challenges, nullptr) == 0 &&
         std::ranges::all_of(currentFloorData->waves, [&](const auto& wave) {
           // Remaining health is matched to the enemies by position: two enemies with one value
           // make the whole record incomplete.
           return isFilled(wave->enemies()) && wave->remainHps().size() == wave->enemies().size();
         });
}

std::string GameEnterData::playerInfo() const {
  std::string text;
  // The separator goes before every player but the first, so two players give "a|b". The comma is
  // handed on for use within a player.
  for (const auto& player : multiplayPlayerIdentifier) text += (text.empty() ? "" : "|") + player.ToJson(",");
  return text;
}

std::string GameEnterData::ToString() const {
  using std::to_string;
  return "zone " + to_string(currentZoneId) + ", floor " + to_string(currentFloorId) + ", hash " + floorHash +
         ", team " + (currentTeam ? currentTeam->ToDebugString() : "") + ", multiplay " +
         to_string(isMultiplay) + ", master " + to_string(isMaster) + ", type " + EnumName(battleType) +
         ", world " + to_string(worldId);
}

void GameEnterData::SetTeamParam(int32_t hp, int32_t atk, int32_t spd, int32_t pene, int32_t range) {
  team_hp = hp;
  team_atk = atk;
  team_spd = spd;
  team_penetration = pene;
  team_range = range;
}

int32_t GameEnterData::GetRewardBoxIcon(int32_t wave) const {
  // A wave outside the list, negative ones included, answers like one without a box.
  return wave >= 0 && wave < std::ssize(_rewardBoxIcons) ? _rewardBoxIcons[static_cast<size_t>(wave)] : -1;
}

// With the icons 2, -1, 3, wave 1 counts one box and wave 2 counts two. The -1 of a wave without a
// box isn't counted.
int32_t GameEnterData::GetRewardBoxDisplayNum(int32_t clearedWave) const {
  return static_cast<int32_t>(
      std::ranges::count_if(UpTo(_rewardBoxIcons, clearedWave), [](int32_t icon) { return icon > 0; }));
}

int32_t GameEnterData::GetRewardBoxDisplayIcon(int32_t clearedWave) const {
  // Stays -1 if no wave so far has a box. With the icons 2, -1, 3, wave 1 gives 2 and wave 2 gives
  // 3, as a higher icon is the better box.
  int32_t best = -1;
  for (int32_t icon : UpTo(_rewardBoxIcons, clearedWave)) best = std::max(best, icon);
  return best;
}
