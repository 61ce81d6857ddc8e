#pragma once

#include "core/Call.h"

namespace services {

// What tutors and heroes have in common.
struct Card {
  int64_t id = 0, monsterId = 0, created = 0;
  // `reqExp` is what a hero still needs for its next level, but all that the level of a tutor takes.
  int64_t level = 1, exp = 0, reqExp = 0;
  int64_t hp = 0, atk = 0, spd = 0;
  int64_t skillLevel = 1;
  std::string activeSkillIds, passiveSkillIds;  // "301,304"
};

// A player has one card of each tutor, whose id is the monster's. Further ones are its `copies`.
struct Tutor : Card {
  int64_t copies = 0, maxLevel = 0, reqCoin = 0, skillExp = 0, step = 0;
  STORED(id, monsterId, created, level, exp, reqExp, hp, atk, spd, skillLevel, activeSkillIds,
         passiveSkillIds, copies, maxLevel, reqCoin, skillExp, step)
};

struct Hero : Card {
  std::string name;
  int64_t tier = 1, coins = 0, score = 0, role = 1, expId = 1;
  std::vector<std::string> tutors;  // who raised it, at most five times "id,level"
  STORED(id, monsterId, created, level, exp, reqExp, hp, atk, spd, skillLevel, activeSkillIds,
         passiveSkillIds, name, tier, coins, score, role, expId, tutors)
};

struct Item {
  int64_t id = 0, type = 0, amount = 0;
  STORED(id, type, amount)
};

// A player's cards and items.
struct Inventory {
  static constexpr const char* storedAs = "inventory";

  std::map<int64_t, Tutor> tutors;
  std::map<int64_t, Hero> heroes;
  std::map<std::string, Item> items;  // by "type:id"
  int64_t lastHeroId = 0;             // an id is never used again
  STORED(tutors, heroes, items, lastHeroId)

  // The card in a slot of a hero team, whose first holds a hero and whose others hold tutors; or none.
  const Card* FindMember(size_t slot, int64_t id) const;
  int64_t ItemAmount(int64_t type, int64_t id) const;
  void AddItem(int64_t type, int64_t id, int64_t amount);
};

Tutor& AddTutor(Call& call, Player& player, int64_t monsterId, int64_t count);
Hero& AddHero(Call& call, Player& player, int64_t monsterId);

// Brings all values up to date that follow from a tutor's level.
void UpdateTutor(const Call& call, Tutor& tutor);
// A hero's values are its own: each level adds to them.
void RaiseHeroLevel(const Call& call, Hero& hero);
int64_t ExpOfHeroLevel(const Call& call, const Hero& hero);  // from its level to the next; 0 at the last
void RaiseSkillLevel(const Call& call, Card& card);          // its passive skills become their successors

// A member of the portfolio that counts cards: "id,count|id,count", the highest first.
void CountCard(Fields& portfolio, const char* member, int64_t id, int64_t times = 1);
void ForgetGoneHeroes(Player& player);  // in those members

std::string TutorRecord(const Tutor& tutor);
std::string HeroRecord(const Hero& hero);
std::string ItemRecord(const Item& item);

// `user` and the three inventories, whole: the game drops what a list lacks.
void ReplyBelongings(Call& call);

}  // namespace services
