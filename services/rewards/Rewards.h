#pragma once

#include "core/Call.h"

namespace services {

// Something that players get or pay: "1,500," are 500 coins, "70,5,2" five exp rolls of the second element.
struct Reward {
  enum Type {
    Coins = 1,
    Diamonds = 2,
    Stamina = 3,
    Tickets = 4,
    SoulRolls = 5,
    Fragments = 6,
    Consumable = 7,
    MaxStamina = 10,
    MaxTickets = 11,
    HeroCapacity = 12,
    FriendPoints = 13,
    TutorCard = 20,
    HeroCard = 30,
    GrowthItem = 40,
    DrawTicket = 50,
    DrawCoin = 51,
    LevelUpItem = 60,
    MaxLevelUpItem = 61,
    ExpRoll = 70,
    // These two belong to a run through a dungeon (stages/Dungeons.h): a player can't receive or pay them.
    DungeonKey = 90,
    Chest = 100,
  };

  Type type = Coins;
  int64_t amount = 0;
  int64_t id = 0;  // of the card or item
  STORED(type, amount, id)

  Reward Times(int64_t count) const { return {type, amount * count, id}; }
  std::string IdText() const { return id == 0 ? "" : std::to_string(id); }
  std::string Text(char separator = ',') const { return Record({type, amount, IdText()}, separator); }
};

Reward ReadReward(const std::string& text);                // throws for an unknown type
std::vector<Reward> ReadRewards(const std::string& text);  // with spaces between them

// False for stamina or tickets at their maximum, and for a card that would need a place which isn't free.
bool HasRoomFor(Player& player, const Reward& reward);
void Receive(Call& call, Player& player, const Reward& reward);
// False, and nothing changes, when the player has too little. Free diamonds go first, and soul rolls make up
// for missing exp rolls.
bool Pay(Player& player, const Reward& price);
// The same, which refuses the request then: 171 for diamonds, 172 for coins, 174 for stamina, else 170.
void Charge(Player& player, const Reward& price);
void PayHeld(Player& player, Reward price);  // as much of it as he has

// Adds to a reply's data what the player has just received.
void ListReward(Json& data, Player& player, const Reward& reward);

}  // namespace services
