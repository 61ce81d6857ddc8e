#pragma once

#include <string>

#include "core/Player.h"

namespace services {

// Something that players get or pay: "1,500," are 500 coins, "70,5,2" five exp rolls of the second element.
struct Reward {
  std::string type;
  int64_t amount = 0;
  std::string value = {};  // the id of the card or item
};
constexpr const char *Coins = "1", *Diamonds = "2", *Tutor = "20";
Reward ReadReward(const std::string& text);  // throws for an unknown type

Reward Times(Reward reward, int64_t count);

void Receive(Player& player, const Reward& reward, const Tables& master, int64_t now);
// False, and nothing changes, when the player has too little. Free diamonds go first, and soul rolls make up
// for missing exp rolls.
bool Pay(Player& player, const Reward& price);
// The same, which refuses the request then.
void Charge(Player& player, const Reward& price);

// Adds to a reply's data what the player has just received.
void ListReward(Json& data, const Player& player, const Reward& reward);

}  // namespace services
