/*
 * Changes the player's name and message, buys stamina and tickets, tells what the player can
 * afford, and books what a reply grants. Everything works on the local player's profile. The
 * UpdateProfile() overloads first apply the player's record, which carries the new totals, and
 * then pass the granted contents to UpdateProfileFromContentData(). That adds items and tutors to
 * the inventory and returns a list of all that was received, for display.
 */
#include "server/logic/UserProfileLogic.h"

#include <algorithm>
#include <utility>

#include "data/game/ContentReply.h"
#include "data/game/GameConst.h"
#include "data/missions/MissionReplies.h"
#include "data/player/UserPortfolio.h"
#include "data/player/UserProfileController.h"
#include "data/rewards/ShopReplies.h"
#include "server/API.h"
#include "server/logic/LocalPlayer.h"

using namespace LocalPlayer;
using Game::ContentType;
using Game::ItemType;
using Server::Json::ContentJson;
using Server::Json::GenericJson;

namespace {

constexpr int32_t NoRoom = 500;  // why the server refuses to sell
constexpr int32_t VipDay = 86400;

// Can be null, which the code that books rewards checks for.
std::shared_ptr<UserProfile> LocalProfile() {
  return UserProfileController::GetInstance()->localProfile();
}

// Gives what was received, not the new total: with 5 held and 3 granted, the inventory is set to 8
// and the result says 3. Without an inventory the item is just listed.
std::shared_ptr<Content> TakeItem(const UserItem& item, UserInventory* inventory) {
  if (inventory) {
    int32_t amount = inventory->GetItemAmount(item.itemType(), item.itemId()) + item.amount;
    inventory->SetItemAmount(item.itemType(), item.itemId(), amount);
  }
  return std::make_shared<Content>(Game::ConstExtensions::ToContentType(item.itemType()), item.amount,
                                   std::to_string(item.itemId()));
}

std::shared_ptr<Content> TakeTutor(const std::shared_ptr<Tutor>& tutor, UserInventory* inventory) {
  // Read before the decrement below, so the result counts each card received. Of 3 cards of a new
  // tutor, the inventory keeps the card and 2 duplicates, and the result says 3. If the tutor is
  // owned with 1 duplicate, it then has 4.
  int32_t count = tutor->numDuplicatedCards;
  if (inventory) {
    if (std::shared_ptr<Tutor> owned = inventory->GetTutor(tutor->id())) {
      owned->numDuplicatedCards += count;
    } else {
      --tutor->numDuplicatedCards;  // the first is the card itself
      inventory->AddTutor(tutor);
    }
  }
  return std::make_shared<Content>(ContentType::Tutor, count, std::to_string(tutor->monsterId()));
}

}  // namespace

// ---- On the server

void UserProfileLogic::ChangeName(const std::string& newName, engine::Action<> onComplete) {
  // The action runs after a refusal as well, so it can't take the change as done.
  API::UserChangeName(newName, [onComplete = std::move(onComplete)](const GenericJson& reply) {
    if (reply.respond == 1)
      Apply(reply);
    else
      ShowRefusal(reply);
    onComplete();
  });
}

void UserProfileLogic::ChangeMessage(const std::string& newMessage, engine::Action<> onComplete) {
  API::UserPlofileMessage(newMessage,
                          [newMessage, onComplete = std::move(onComplete)](const GenericJson& reply) {
                            if (reply.respond == 1) {
                              // The text comes from the request, which is why the handler holds a
                              // copy of it. Without a loaded portfolio there is nothing to
                              // correct.
                              if (auto portfolio = UserPortfolioController::GetInstance()->localPortfolio())
                                portfolio->selfIntroduction = newMessage;
                              Apply(reply);
                            } else {
                              ShowRefusal(reply);
                            }
                            onComplete();
                          });
}

void UserProfileLogic::PurchaseStamina(engine::Action<> onComplete) {
  // NoRoom is the refusal that gets its own text here.
  API::ShopPurchaseStamina(TakePurchase(std::move(onComplete), NoRoom, "LABEL_STAMINA_FULL"));
}
void UserProfileLogic::PurchaseTicket(engine::Action<> onComplete) {
  API::ShopPurchaseTicket(TakePurchase(std::move(onComplete), NoRoom, "LABEL_TICKET_FULL"));
}

// ---- What the profile says

bool UserProfileLogic::CanPurchaseStamina(Reason* failType) const {
  *failType = !CanClaimStamina()                                                           ? Reason::MeetLimit
              : Profile().diamonds() < Game::GameSetting::Diamond::diamondRestoreStamina() ? Reason::LackAsset
                                                                                           : Reason::None;
  // Being full is tested before the price, so a player with full stamina and no diamonds gets
  // MeetLimit. Having exactly the price is enough.
  return *failType == Reason::None;
}
bool UserProfileLogic::CanPurchaseTicket(Reason* failType) const {
  *failType = !CanClaimTicket()                                                           ? Reason::MeetLimit
              : Profile().diamonds() < Game::GameSetting::Diamond::diamondRestoreTicket() ? Reason::LackAsset
                                                                                          : Reason::None;
  // The order is the same as for stamina: a full stock of tickets hides a lack of diamonds.
  return *failType == Reason::None;
}
// An amount above the maximum counts as full too.
bool UserProfileLogic::CanClaimStamina() const {
  return Profile().currentStamina() < Profile().maxStamina();
}
bool UserProfileLogic::CanClaimTicket() const {
  return Profile().currentTicket() < Profile().maxTicket();
}

bool UserProfileLogic::IsVip() const {
  return Profile().vipExpiredTime.GetRemainTime() > 0;
}
CV::EventInterval UserProfileLogic::GetVipInterval() const {
  return Profile().vipInterval();
}
bool UserProfileLogic::CanExtendVip() const {
  // True in the last three days, that is from 259200 seconds down, and also once the time is over.
  return Profile().vipExpiredTime.GetRemainTime() <= 3 * VipDay;
}
std::string UserProfileLogic::GetVipRemainTime() const {
  // Whole days, rounded down: with 86399 seconds left this is "0" while IsVip() is still true.
  return std::to_string(Profile().vipExpiredTime.GetRemainTime() / VipDay);
}
bool UserProfileLogic::IsUserFriendPointAvailable(int32_t amount) const {
  return Profile().FriendPoint >= amount;
}

bool UserProfileLogic::IsUserContentAvailable(const std::shared_ptr<Content>& content,
                                              bool isPurchasedOnly) const {
  // For callers that don't need the reason. The code is dropped.
  int32_t errorCode = 0;
  return IsUserContentAvailable(content, &errorCode, isPurchasedOnly);
}

bool UserProfileLogic::IsUserContentAvailable(const std::shared_ptr<Content>& content, int32_t* errorCode,
                                              bool isPurchasedOnly) const {
  using Lack = Game::Client::ErrorCode;
  *errorCode = 0;
  // The code stays 0 here, as it does for a type that the switch doesn't know. So false with a
  // code of 0 means that nothing was compared, not that something is lacking.
  if (!content) return false;
  const UserProfile& profile = Profile();
  // Sets the code and the result together, so they can't disagree. Having exactly the amount is
  // enough.
  auto has = [&](int32_t amount, int32_t lack) {
    *errorCode = amount >= content->amount() ? 0 : lack;
    return *errorCode == 0;
  };
  // For types that the inventory counts by item type and id.
  auto hasItem = [&](int32_t lack) {
    ItemType type = Game::ConstExtensions::ToItemType(content->rewardType());
    return has(profile.inventory.GetItemAmount(type, content->id()), lack);
  };
  switch (content->rewardType()) {
    case ContentType::Coin:
      return has(profile.coins(), Lack::LACK_COIN);
    case ContentType::Diamond:
      // `isPurchasedOnly` matters for diamonds alone; the other types ignore it.
      return has(isPurchasedOnly ? profile.GetPurchasedDiamond() : profile.diamonds(), Lack::LACK_DIAMOND);
    case ContentType::Stamina:
      return has(profile.currentStamina(), Lack::LACK_STAMINA);
    case ContentType::Ticket:
      return has(profile.currentTicket(), Lack::LACK_TICKET);
    case ContentType::SoulRoll:
      return has(profile.soulRoll(), Lack::LACK_EXP_ROLL);
    case ContentType::Fragment:
      return has(profile.fragments(), Lack::LACK_FRAGMENT);
    case ContentType::MaxStamina:
      return has(profile.maxStamina(), Lack::LACK_MAX_STAMINA);
    case ContentType::MaxTicket:
      return has(profile.maxTicket(), Lack::LACK_MAX_TICKET);
    case ContentType::InventorySlots:
      // Compares the capacity itself, not the free slots.
      return has(profile.inventory.heroCapacity(), Lack::INVENTORY_FULL);
    case ContentType::Tutor: {
      std::shared_ptr<Tutor> tutor = profile.inventory.GetTutor(static_cast<uint32_t>(content->id()));
      // Duplicates are what counts. A tutor owned without any gives 0, the same as one that isn't
      // owned.
      return has(tutor ? tutor->numDuplicatedCards : 0, Lack::LACK_TUTOR);
    }
    case ContentType::GrowthItem:
      return hasItem(Lack::LACK_GROWTH_ITEM);
    case ContentType::LuckyDrawTicket:
      return hasItem(Lack::LACK_LUCKYDRAW_TICKET);
    case ContentType::LuckyDrawCoin:
      return hasItem(Lack::LACK_LUCKYDRAW_COIN);
    case ContentType::LevelUpCard:
      return hasItem(Lack::LACK_LEVELUP_CARD);
    case ContentType::MaxLevelUpCard:
      return hasItem(Lack::LACK_MAX_LEVELUP_CARD);
    case ContentType::ExpRoll:
      // The content's id is the element here. A lack has the same code as for soul rolls.
      return has(profile.GetExpRoll(static_cast<Game::Element>(content->id())), Lack::LACK_EXP_ROLL);
    case ContentType::DungeonKey:
      *errorCode = Lack::LACK_DUNGEON_KEY;
      return false;
    default:
      return false;
  }
}

bool UserProfileLogic::IsExpRollPlusSoulRollAvailable(int32_t amount, Game::Element element,
                                                      int32_t* expRollNum, int32_t* soulRollNum) const {
  *expRollNum = *soulRollNum = 0;
  int32_t expRolls = Profile().GetExpRoll(element);
  // Both numbers are still 0 on this path. Otherwise the element's own rolls go first and soul
  // rolls fill the gap: for 10 with 7 rolls and 5 soul rolls, the split is 7 and 3. With 2 soul
  // rolls it fails, as 9 is below 10.
  if (Profile().soulRoll() + expRolls < amount) return false;
  *expRollNum = std::min(amount, expRolls);
  *soulRollNum = amount - *expRollNum;
  return true;
}

// ---- What a reply grants

UserProfileLogic::Contents UserProfileLogic::UpdateProfile(const Server::Json::MailBoxClaimJson& reply) {
  Apply(reply.user);
  Contents rewards = UpdateProfileFromContentData(reply.data, {}, false);
  if (auto profile = LocalProfile()) {
    // Complete lists, where they come.
    profile->UpdateItemInventory(reply.itemInventory);
    // The lists from the server come after the contents were added one by one. The other way
    // round, the additions would go on top of counts that include them already.
    profile->inventory.UpdateTutor(reply.tutorInventory, true);
    if (reply.heroInventory) profile->inventory.UpdateHeroEX(reply.heroInventory);
  }
  return rewards;
}
UserProfileLogic::Contents UserProfileLogic::UpdateProfile(const Server::Json::MissionClaimJson& reply) {
  Apply(reply.user);
  return UpdateProfileFromContentData(reply.data, {}, false);
}
UserProfileLogic::Contents UserProfileLogic::UpdateProfile(const Server::Json::MissionClaimAllJson& reply) {
  Apply(reply.user);
  Contents rewards;
  // The list is handed through each call and grows. Two grants of the same type stay two entries.
  for (const ContentJson& data : reply.data.rewards)
    rewards = UpdateProfileFromContentData(data, std::move(rewards), false);
  return rewards;
}

UserProfileLogic::Contents UserProfileLogic::UpdateProfileFromContentData(const ContentJson& data,
                                                                          Contents rewards,
                                                                          bool isGetRewardOnly) {
  // Numbers are only listed: the player's record brings the new totals.
  const std::pair<const std::string&, ContentType> numbers[] = {
      {data.fragment, ContentType::Fragment},
      {data.coin, ContentType::Coin},
      {data.diamond, ContentType::Diamond},
      {data.stamina, ContentType::StaminaPoint},
      {data.ticket, ContentType::Ticket},
      {data.soulRoll, ContentType::SoulRoll},
      {data.maxStamina, ContentType::MaxStamina},
      {data.maxTicket, ContentType::MaxTicket},
      {data.heroCapacity, ContentType::InventorySlots}};
  // An empty text means that nothing of the kind was granted. One that can't be read as a number
  // is still listed, with an amount of 0.
  for (const auto& [text, type] : numbers)
    if (!text.empty())
      rewards.push_back(std::make_shared<Content>(type, ReadNumber<int32_t>(text).value_or(0)));

  // With `isGetRewardOnly`, or without a local profile, the inventory stays null. TakeItem() and
  // TakeTutor() then list the contents and store nothing.
  std::shared_ptr<UserProfile> profile = isGetRewardOnly ? nullptr : LocalProfile();
  UserInventory* inventory = profile ? &profile->inventory : nullptr;
  // EachRecord() works through a list of texts, so the single text goes in as a list of one.
  auto each = [](const std::string& record, auto take) { EachRecord(std::vector{record}, "rewards", take); };
  auto takeItem = [&](std::string_view record) {
    rewards.push_back(TakeItem(*UserItem::FromJson(record), inventory));
  };
  // The order here is the order in the returned list.
  for (const std::string* record : {&data.growthItem, &data.luckyDrawTicket, &data.luckyDrawCoin,
                                    &data.maxLevelUpItem, &data.levelUpItem, &data.expRoll})
    each(*record, takeItem);
  each(data.tutor,
       [&](std::string_view record) { rewards.push_back(TakeTutor(Tutor::FromJson(record), inventory)); });
  // Heroes are listed but not added to the inventory here. For a mail claim, UpdateProfile()
  // passes on the reply's hero inventory.
  each(data.hero, [&](std::string_view record) {
    int32_t monsterId = Hero::FromJson(record)->monsterId();
    rewards.push_back(std::make_shared<Content>(ContentType::Hero, 1, std::to_string(monsterId)));
  });
  each(data.consumeItem, takeItem);
  return rewards;
}
