/*
 * Turns rewards written as text into changes of what a player owns, and into entries of a reply.
 * The table of kinds steers this: a kind with a member is a number in the user record, one with an
 * item type is a stack in the inventory, the two cards have branches of their own, and the rest
 * can't be owned. Receive doesn't ask HasRoomFor, so a caller that cares about room must ask
 * first. ListReward reads the inventory and therefore has to run after Receive.
 */
#include "rewards/Rewards.h"

#include <algorithm>

#include "cards/Cards.h"

namespace services {
namespace {

using enum Reward::Type;

// No row of the table sets both member and itemType. Receive and Pay test member first, and a row
// with neither needs a branch of its own or ends in an exception.
struct Kind {
  Reward::Type type;
  const char* name;              // in replies
  const char* member = nullptr;  // of the user record, for what is a mere number
  int64_t itemType = 0;          // for items
};
// A new Reward::Type needs a row here, or KindOf throws as soon as a text names it.
constexpr Kind kinds[] = {{Coins, "coin", "coin"},
                          {Diamonds, "diamond", "diamond"},
                          {Stamina, "stamina", "currentStamina"},
                          {Tickets, "ticket", "currentTicket"},
                          {SoulRolls, "soulRoll", "soulRoll"},
                          {Fragments, "fragment", "fragment"},
                          {Consumable, "consumeItem", nullptr, 12},
                          {MaxStamina, "maxStamina", "maxStamina"},
                          {MaxTickets, "maxTicket", "maxTicket"},
                          {HeroCapacity, "heroCapacity", "heroCapacity"},
                          {FriendPoints, "friendPoint", "friendPoint"},
                          {TutorCard, "tutor"},
                          {HeroCard, "hero"},
                          {GrowthItem, "growthItem", nullptr, 1},
                          {DrawTicket, "luckyDrawTicket", nullptr, 2},
                          {DrawCoin, "luckyDrawCoin", nullptr, 3},
                          {LevelUpItem, "levelUpItem", nullptr, 4},
                          {MaxLevelUpItem, "maxLevelUpItem", nullptr, 5},
                          {ExpRoll, "expRoll", nullptr, 6},
                          {DungeonKey, "dungeonKey"},
                          {Chest, "chest"}};

// Takes a plain number, so that ReadReward can check what a text says before it becomes a
// Reward::Type.
const Kind& KindOf(int64_t type) {
  for (const Kind& kind : kinds) {
    if (kind.type == type) return kind;
  }
  throw std::runtime_error("no reward of type " + std::to_string(type));
}

void Give(Call& call, int64_t uid, const std::string& rewards) {
  Player* player = call.FindPlayer(uid);
  if (!player) throw std::runtime_error("no player " + std::to_string(uid));
  // The whole text is read before the first reward is received, so a mistake at its end gives the
  // player nothing. Room isn't checked.
  for (const Reward& reward : ReadRewards(rewards)) Receive(call, *player, reward);
}

void GiveFirstGifts(Call& call, Player& player) {
  Give(call, player.uid, call.settings.Text("newPlayer"));
  Give(call, player.uid, call.settings.Text("newPlayer.more"));
  // Entries look like "7:20", which sets tutor 7 to level 20. The gifts above must have brought
  // that tutor, because at() throws for one the player doesn't own.
  for (const std::string& entry : Split(call.settings.Text("newPlayer.levels"), ' ')) {
    const std::vector<int64_t> idAndLevel = ToNumbers(entry, ':');
    Tutor& tutor = player.Own<Inventory>().tutors.at(idAndLevel.at(0));
    tutor.level = idAndLevel.at(1);
    UpdateTutor(call, tutor);
  }
}

const AddFeature rewardsFeature({.name = "rewards",
                                 .commands = {{"give", Give}},
                                 .onNewPlayer = GiveFirstGifts});

}  // namespace

Reward ReadReward(const std::string& text) {
  const std::vector<int64_t> parts = ToNumbers(text);
  if (parts.size() < 2) throw std::runtime_error("no reward: " + text);
  // The order in the text is type, amount, id. The id may be left out: "1,500" reads as 500 coins
  // with the id 0.
  return {KindOf(parts[0]).type, parts[1], parts.size() > 2 ? parts[2] : 0};
}

std::vector<Reward> ReadRewards(const std::string& text) {
  std::vector<Reward> rewards;
  for (const std::string& part : Split(text, ' ')) rewards.push_back(ReadReward(part));
  return rewards;
}

bool HasRoomFor(Player& player, const Reward& reward) {
  const Fields& user = player.user;
  const Inventory& inventory = player.Own<Inventory>();
  switch (reward.type) {
    case Stamina:
      // One point below the maximum is enough, however large the reward is.
      return user.Number("currentStamina") < user.Number("maxStamina");
    case Tickets:
      return user.Number("currentTicket") < user.Number("maxTicket");
    case TutorCard:
      // Another copy of a tutor the player owns takes no new place, so it fits even when the
      // capacity is used up.
      return inventory.tutors.contains(reward.id) ||
             std::ssize(inventory.tutors) < user.Number("tutorCapacity");
    case HeroCard:
      // Unlike tutors, heroes take a place for each copy: with 98 heroes and a capacity of 100, a
      // reward of 2 fits and one of 3 doesn't.
      return std::ssize(inventory.heroes) + reward.amount <= user.Number("heroCapacity");
    default:
      return true;
  }
}

void Receive(Call& call, Player& player, const Reward& reward) {
  const Kind& kind = KindOf(reward.type);
  if (kind.member) {
    player.user.Raise(kind.member, reward.amount);
    // The free diamonds are a part of the diamonds, not a second purse, so both numbers rise
    // together and Pay lowers both.
    if (reward.type == Diamonds) player.user.Raise("freeDiamond", reward.amount);
    // Pay doesn't lower this total when soul rolls are spent.
    if (reward.type == SoulRolls) player.portfolio.Raise("totalSoulroll", reward.amount);
  } else if (kind.itemType) {
    player.Own<Inventory>().AddItem(kind.itemType, reward.id, reward.amount);
  } else if (reward.type == TutorCard) {
    AddTutor(call, player, reward.id, reward.amount);
  } else if (reward.type == HeroCard) {
    for (int64_t i = 0; i < reward.amount; ++i) AddHero(call, player, reward.id);
  } else {
    throw std::runtime_error(std::string("nobody owns a ") + kind.name);
  }
}

bool Pay(Player& player, const Reward& price) {
  const Kind& kind = KindOf(price.type);
  if (kind.member) {
    // The test comes before the first change, which keeps the promise that a failed payment leaves
    // the player as he was.
    if (player.user.Number(kind.member) < price.amount) return false;
    player.user.Raise(kind.member, -price.amount);
    if (price.type == Diamonds) {
      // With 30 free diamonds, a price of 100 takes the free ones down to 0, and the other 70 come
      // out of the rest.
      player.user.Raise("freeDiamond", -std::min(price.amount, player.user.Number("freeDiamond")));
    }
    return true;
  }
  if (!kind.itemType) throw std::runtime_error(std::string("nobody pays with a ") + kind.name);
  Inventory& inventory = player.Own<Inventory>();
  const int64_t items = std::min(price.amount, inventory.ItemAmount(kind.itemType, price.id));
  const int64_t missing = price.amount - items;
  // For 5 exp rolls with 3 at hand, 2 are missing, and the inner call takes 2 soul rolls. It runs
  // before the exp rolls are touched, so its failure changes nothing. It goes no deeper, since
  // soul rolls are a member of the user record.
  if (missing > 0 && (price.type != ExpRoll || !Pay(player, {SoulRolls, missing}))) return false;
  inventory.AddItem(kind.itemType, price.id, -items);
  return true;
}

void Charge(Player& player, const Reward& price) {
  if (Pay(player, price)) return;
  const int reason = price.type == Diamonds  ? 171
                     : price.type == Coins   ? 172
                     : price.type == Stamina ? 174
                                             : 170;
  throw Refusal(reason, std::string("too few of ") + KindOf(price.type).name);
}

void PayHeld(Player& player, Reward price) {
  const Kind& kind = KindOf(price.type);
  const int64_t held = kind.member ? player.user.Number(kind.member)
                                   : player.Own<Inventory>().ItemAmount(kind.itemType, price.id);
  // The price is a copy, so the caller's stays as it is. Cut down to what is held, it can't fail
  // for want of means, and soul rolls don't step in for exp rolls, as nothing is missing.
  price.amount = std::min(price.amount, held);
  Pay(player, price);
}

void ListReward(Json& data, Player& player, const Reward& reward) {
  const Kind& kind = KindOf(reward.type);
  const Inventory& inventory = player.Own<Inventory>();
  if (reward.type == TutorCard) {
    // Works on a copy of the tutor, whose copies are set to the number just gained. The record
    // then shows the gain while the inventory keeps its own count.
    Tutor gained = inventory.tutors.at(reward.id);
    gained.copies = reward.amount;
    data[kind.name] = TutorRecord(gained);
  } else if (reward.type == HeroCard) {
    // Shows the hero added last, so this must run before another one joins. Of a reward with
    // several heroes, the reply names one.
    data[kind.name] = HeroRecord(inventory.heroes.at(inventory.lastHeroId));
  } else if (kind.itemType) {
    data[kind.name] = ItemRecord({reward.id, kind.itemType, reward.amount});
  } else {
    data[kind.name] = Field(reward.amount);
  }
}

}  // namespace services
