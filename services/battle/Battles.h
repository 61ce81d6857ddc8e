#pragma once

#include <functional>
#include <set>

#include "battle/Statistics.h"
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
  bool isPriceBack = false;  // the player has it again, as long as no request names the battle
  Spoils spoils;
  int64_t entered = 0;                // the time
  int64_t bossLevel = 0, bossHp = 0;  // at the entry into a hell zone
  std::set<int64_t> paidRetries;
  int64_t revivals = 0;
  int64_t friendPoints = 0;  // for its support card
  int64_t turnsOfRoom = 0;   // 0: those of the floor
  STORED(hash, floorId, zoneId, period, difficulty, team, paid, isPriceBack, spoils, entered, bossLevel,
         bossHp, paidRetries, revivals, friendPoints, turnsOfRoom)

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
  // The open battle, if the request names it; else it is refused. A price that went back is paid again.
  Battle& Asked(Call& call);
};

// A battle that is still open can't be resumed any more: the game was killed before it had stored it. So its
// price goes back, before another begins or its zone's floors change.
void GiveBackOpenBattle(Call& call);
void GiveBackBattleIn(Call& call, const Fields& zone);

const Fields& TutorialFloor(const Call& call);

// ---- The steps of a battle that a room's master takes as a player alone does

struct TeamPower {
  int64_t hp = 0, atk = 0, spd = 0;

  void Add(int64_t moreHp, int64_t moreAtk, int64_t moreSpd);
  std::string Text() const;
};

// Pays the asked floor, opens its battle and replies with it. `team` is the player's own cards, the hero
// first. `change` may make the floor another one for this battle. Returns the floor.
Fields EnterAskedFloor(Call& call, std::vector<int64_t> team, const TeamPower& power,
                       const std::function<void(Fields&)>& change = {});
void PayRetry(Call& call);
void FailBattle(Call& call);
// Gives all that the asked battle is worth, and makes it the last victory. Returns how it was fought; nothing
// if that has been done before.
std::optional<Statistics> WinBattle(Call& call);
std::vector<std::string> GiveSpoils(Call& call, Player& player, const Spoils& spoils);  // returns `userExp`
// The result as it was, and everything else as it is today.
void ReplyVictory(Call& call, const Victory& victory);

}  // namespace services
