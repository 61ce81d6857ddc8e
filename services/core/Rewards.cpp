/*
 * Turns rewards and prices into changes of a player's records. Each type is looked up in one
 * table, and whether its row has a record name, an item type or neither decides how it is given,
 * paid and listed. A reward is listed after `Receive` has given it, since cards are shown as the
 * player's record then has them.
 */
#include "core/Rewards.h"

#include <algorithm>

#include "cards/Cards.h"
#include "core/Api.h"

namespace services {
namespace {

// `value` is looked at before `itemType`. A row with neither is a card, and a card that isn't a
// tutor is treated as a hero, so a new type of another sort needs its own branch in `Receive` and
// `ListReward`.
struct Kind {
  const char* type;
  const char* name;      // in replies
  const char* value;     // in the user's record, for what is a mere number
  const char* itemType;  // for items
};
constexpr Kind kinds[] = {{"1", "coin", "coin", nullptr},
                          {"2", "diamond", "diamond", nullptr},
                          {"3", "stamina", "currentStamina", nullptr},
                          {"4", "ticket", "currentTicket", nullptr},
                          {"5", "soulRoll", "soulRoll", nullptr},
                          {"6", "fragment", "fragment", nullptr},
                          {"7", "consumeItem", nullptr, "12"},
                          {"10", "maxStamina", "maxStamina", nullptr},
                          {"11", "maxTicket", "maxTicket", nullptr},
                          {"12", "heroCapacity", "heroCapacity", nullptr},
                          {"13", "friendPoint", "friendPoint", nullptr},
                          {"20", "tutor", nullptr, nullptr},
                          {"30", "hero", nullptr, nullptr},
                          {"40", "growthItem", nullptr, "1"},
                          {"50", "luckyDrawTicket", nullptr, "2"},
                          {"51", "luckyDrawCoin", nullptr, "3"},
                          {"60", "levelUpItem", nullptr, "4"},
                          {"61", "maxLevelUpItem", nullptr, "5"},
                          {"70", "expRoll", nullptr, "6"}};
constexpr const char *soulRolls = "5", *expRolls = "70";

const Kind& KindOf(const std::string& type) {
  for (const Kind& kind : kinds) {
    if (kind.type == type) return kind;
  }
  throw std::runtime_error("no reward of type " + type);
}

}  // namespace

Reward ReadReward(const std::string& text) {
  const auto parts = Split(text, ',');
  if (parts.size() < 2) throw std::runtime_error("no reward: " + text);
  // Called only for its throw, so that an unknown type fails on reading and not when a player is
  // due to get it.
  KindOf(parts[0]);
  return {parts[0], ToNumber(parts[1]), parts.size() > 2 ? parts[2] : ""};
}

Reward Times(Reward reward, int64_t count) {
  reward.amount *= count;
  return reward;
}

void Receive(Player& player, const Reward& reward, const Tables& master, int64_t now) {
  const Kind& kind = KindOf(reward.type);
  // "diamond" counts all diamonds and "freeDiamond" the free ones among them, so a gift raises
  // both.
  if (reward.type == Diamonds) player.Set("freeDiamond", player.Number("freeDiamond") + reward.amount);
  if (kind.value) {
    player.Set(kind.value, player.Number(kind.value) + reward.amount);
  } else if (kind.itemType) {
    AddItem(player, kind.itemType, reward.value, reward.amount);
  } else if (reward.type == Tutor) {
    AddTutor(player, reward.value, reward.amount, master, now);
  } else {
    for (int64_t i = 0; i < reward.amount; ++i) AddHero(player, reward.value, master, now);
  }
}

bool Pay(Player& player, const Reward& price) {
  const Kind& kind = KindOf(price.type);
  if (kind.value) {
    const int64_t left = player.Number(kind.value) - price.amount;
    if (left < 0) return false;
    player.Set(kind.value, left);
    // With 100 diamonds, 30 of them free, a price of 50 leaves 50 and none free; without the `max`
    // the free ones would go to -20.
    if (price.type == Diamonds)
      player.Set("freeDiamond", std::max<int64_t>(0, player.Number("freeDiamond") - price.amount));
    return true;
  }
  if (!kind.itemType) throw std::runtime_error("nobody pays with cards");
  const int64_t items = std::min(price.amount, ItemAmount(player, kind.itemType, price.value));
  const int64_t missing = price.amount - items;
  // Soul rolls are paid before the items go, so that a failure here has changed nothing. For five
  // exp rolls with three at hand, two soul rolls are paid and then the three items taken. Soul
  // rolls are a mere number, so the inner call goes no deeper.
  if (missing > 0 && (price.type != expRolls || !Pay(player, {soulRolls, missing}))) return false;
  AddItem(player, kind.itemType, price.value, -items);
  return true;
}

void Charge(Player& player, const Reward& price) {
  if (Pay(player, price)) return;
  const int reason = price.type == Coins ? 172 : price.type == Diamonds ? 171 : 170;
  throw Refusal{0, reason, std::string("too few of ") + KindOf(price.type).name};
}

void ListReward(Json& data, const Player& player, const Reward& reward) {
  const Kind& kind = KindOf(reward.type);
  if (kind.value) {
    data[kind.name] = std::to_string(reward.amount);
  } else if (kind.itemType) {
    data[kind.name] = ItemRecord(
        {{"id", reward.value}, {"type", kind.itemType}, {"amount", std::to_string(reward.amount)}});
  } else if (reward.type == Tutor) {
    // A copy, so that the reply can tell how many were gained while the player's own count stays
    // as it is.
    Json gained = player.data["tutors"][reward.value];
    gained["copies"] = std::to_string(reward.amount);
    data[kind.name] = TutorRecord(gained);
  } else {
    // Shows only the last hero in the record, so this has to follow `Receive` before another hero
    // is added.
    data[kind.name] = HeroRecord(player.data["heroes"].back());
  }
}

}  // namespace services
