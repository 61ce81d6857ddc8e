#pragma once

#include <set>

#include "stages/Zones.h"

namespace services {

// What a battle is worth. It is drawn at the entry, and the victory gives exactly this.
struct Spoils {
  struct Box {
    int64_t icon = 0;  // 1 to 3; 0: the wave drops nothing
    std::vector<Reward> rewards;
    STORED(icon, rewards)

    static Box Draw(Call& call, const std::string& name);  // of rows of "drops"; none without one
  };
  int64_t coin = 0, exp = 0, heroExp = 0;
  std::vector<Box> waves;
  STORED(coin, exp, heroExp, waves)

  static Spoils Draw(Call& call, const Fields& floor);
  Json RewardBoxes(int64_t uid) const;
};

struct Battle {
  std::string hash;
  int64_t floorId = 0;
  int64_t zoneId = 0;  // 0: the tutorial's battle
  int64_t period = 0;  // of the zone
  int64_t difficulty = 0;
  std::vector<int64_t> team;
  std::optional<Reward> paid;
  Spoils spoils;
  int64_t bossHp = 0;  // at the entry into a hell zone
  std::set<int64_t> paidRetries;
  int64_t friendPoints = 0;  // for its support card
  STORED(hash, floorId, zoneId, period, difficulty, team, paid, spoils, bossHp, paidRetries, friendPoints)

  // Whether a request about a battle names this one.
  bool IsAsked(const Call& call) const;
};

// What the victory screen shows.
struct Victory {
  Battle battle;
  std::string totalScore;
  bool isNewRecord = false;
  std::vector<std::string> userExp;
  Clearing clearing;
  STORED(battle, totalScore, isNewRecord, userExp, clearing)
};

// After a kill the game sends new requests about the same battle, so both of these outlive everything but the
// next of their kind.
struct Battles {
  static constexpr const char* storedAs = "battles";

  std::optional<Battle> open;
  std::optional<Victory> lastVictory;
  std::map<int64_t, int64_t> bestScores;  // by floor
  STORED(open, lastVictory, bestScores)

  bool WasWon(const Call& call) const { return lastVictory && lastVictory->battle.IsAsked(call); }
  // The open battle, if the request names it; else it is refused.
  Battle& Asked(const Call& call);
};

// A battle that is still open can't be resumed any more: the game was killed before it had stored it. So its
// price goes back, before another begins or its zone's floors change.
void GiveBackOpenBattle(Call& call);
void GiveBackBattleIn(Call& call, const Fields& zone);

const Fields& TutorialFloor(const Call& call);

}  // namespace services
