/*
 * Brings the records of replies into a player's three inventories and answers questions about what
 * they hold. Inventory does the merging; this code decides which lists count as complete, what
 * happens before and after a merge, and who hears of it. Tutors need the most care: the game
 * progress is taken from the old cards before an update can remove any, and observers are told
 * once the new state is in place. SetReference has to come first, since both steps go through the
 * profile and are skipped without one.
 */
#include "data/player/UserInventory.h"

#include "data/game/GameConst.h"
#include "data/game/MasterData.h"
#include "data/player/PlayerReplies.h"
#include "data/player/UserProfileController.h"
#include "data/player/UserProfileViewer.h"
#include "foundation/events/MNotificationController.h"
#include "foundation/system/Debug.h"

using Game::ItemType;

// AfterReading belongs with the items: the index by id and the items' owner aren't among the
// described fields, so _AfterReading has to rebuild them from `_items`. Without it GetItem would
// find nothing in an inventory that was read from stored bytes.
#define DESCRIBE_INVENTORY(C)                                                                  \
  DESCRIBE(C, engine::NoBase, {"items", &C::_items}, {"capacity", &C::capacity},               \
           {"protectedItemIds", &C::protectedItemIds}, {"favouriteIcons", &C::favouriteIcons}, \
           {"AfterReading", &C::_AfterReading})
DESCRIBE_INVENTORY(TutorInventory)
DESCRIBE_INVENTORY(HeroInventory)
DESCRIBE_INVENTORY(ItemInventory)
DESCRIBE(UserInventory, engine::NoBase, {"tutorInventory", &UserInventory::tutorInventory},
         {"heroInventory", &UserInventory::heroInventory}, {"itemInventory", &UserInventory::itemInventory})

void UserInventory::SetReference(UserProfile* profile) {
  _userProfile = profile;
}
void UserInventory::_PostTutorsUpdated() {
  // Other players' inventories use this class too, so only the local profile's one speaks up.
  if (_userProfile && _userProfile->isLocal)
    CV::MNotificationController::GetInstance()->PostNotification(
        CV::MNotificationIndex::LocalProfile_TutorInventoryUpdated, tutorInventory.GetIdentity(),
        engine::Ref(&tutorInventory));
}

void UserInventory::Setup(const Server::Json::GenericJson& reply) {
  // Asks just whether the list is there, while UpdateTutor, UpdateHero and UpdateItem also pass
  // over an empty one.
  if (reply.tutorInventory) {
    tutorInventory.Merge(*reply.tutorInventory, "tutorInventory", true);
    _PostTutorsUpdated();
  }
  if (reply.heroInventory) heroInventory.Merge(*reply.heroInventory, "heroInventory", true);
  if (reply.itemInventory) itemInventory.Merge(*reply.itemInventory, "itemInventory", true);
}

void UserInventory::UpdateBasic(const Server::Json::UserJson& user) {
  heroInventory.capacity = MParser::ToInt(user.heroCapacity);
  tutorInventory.capacity = MParser::ToInt(user.tutorCapacity);
}

// Cards may go, but not what the player has reached with them.
static void KeepProgress(const UserInventory& inventory) {
  // Has to run before the cards are merged, as the progress is worked out from those still held.
  // An inventory without a profile has no progress to keep.
  if (const auto profile = inventory.userProfile()) profile->gameProgress.UpdateWithInventory(inventory);
}

std::vector<uint32_t> UserInventory::UpdateTutor(const Server::Json::TextList& records,
                                                 bool removeNotInList) {
  std::vector<uint32_t> newMonsters;
  // Returns before anything is touched, so an empty list can't clear the inventory even with
  // `removeNotInList`.
  if (!records || records->empty()) return newMonsters;
  KeepProgress(*this);
  // Taken before the merge, which adds the new cards. With monsters 5 and 6 held, records of 5, 7
  // and 7 give 7 twice: the set isn't extended while the records are read.
  std::unordered_set<int32_t> known;
  for (const auto& tutor : GetAllTutors()) known.insert(tutor->monsterId());
  tutorInventory.Merge(*records, "tutorInventory", removeNotInList, [&](const Tutor& tutor) {
    if (!known.contains(tutor.monsterId())) newMonsters.push_back(uint32_t(tutor.monsterId()));
  });
  // Comes after the merge, so that observers who look at the inventory see the new cards.
  _PostTutorsUpdated();
  return newMonsters;
}

// The list is taken as complete: heroes it doesn't name are removed, once all records could be
// read. Held ones keep their place and their object, new ones go to the end.
void UserInventory::UpdateHero(const Server::Json::TextList& records) {
  if (records && !records->empty()) heroInventory.Merge(*records, "heroInventory", true);
}
void UserInventory::UpdateItem(const Server::Json::TextList& records) {
  if (records && !records->empty()) itemInventory.Merge(*records, "itemInventory", true);
}

// Unlike UpdateTutor, this also puts the cards in the order of the records and accepts an empty
// list. The viewer gets the same records, even absent ones, if there is one.
void UserInventory::UpdateTutorEX(const Server::Json::TextList& records) {
  KeepProgress(*this);
  if (records) tutorInventory.TakeList(*records, "tutorInventory");
  if (auto viewer = UserProfileViewer::Instance()) viewer->UpdateTutorInventory(records);
}
void UserInventory::UpdateHeroEX(const Server::Json::TextList& records) {
  if (records) heroInventory.TakeList(*records, "heroInventory");
  if (auto viewer = UserProfileViewer::Instance()) viewer->UpdateHeroInventory(records);
}

// Each text is a single number here, not a record of several fields.
static std::vector<uint32_t> ReadIds(const std::vector<std::string>& texts, std::string_view list) {
  std::vector<uint32_t> ids;
  EachRecord(texts, list, [&](std::string_view text) { ids.push_back(MParser::ToUInt(text)); });
  return ids;
}

// The three lists are independent of each other, and one that is absent or empty leaves the
// earlier marks as they were. Tutors have just the protection, heroes also an icon.
void UserInventory::UpdateProtectedItemList(const Server::Json::UserDataJson& userData) {
  auto given = [](const Server::Json::TextList& list) { return list && !list->empty(); };
  if (given(userData.favouriteTutors))
    SetProtectedTutorList(ReadIds(*userData.favouriteTutors, "favouriteTutors"));
  if (given(userData.favouriteHeroes))
    SetProtectedHeroList(ReadIds(*userData.favouriteHeroes, "favouriteHeroes"));
  std::map<uint32_t, Game::FavouriteIcon> icons;
  if (given(userData.bookMarkHeroes)) {
    EachRecord(userData.bookMarkHeroes, "bookMarkHeroes", [&](std::string_view json) {
      uint32_t hero = 0;
      Game::FavouriteIcon icon{};
      Record(json, 2)(hero, icon);
      // Left out because a missing entry already means none: Inventory::GetFavouriteIcon returns
      // it for a hero that isn't in the map.
      if (icon != Game::FavouriteIcon::none) icons[hero] = icon;
    });
  } else if (given(userData.favouriteHeroes)) {
    // Without bookmarks the favourites stand in for them. The protected list was replaced from
    // favouriteHeroes a few lines above, so favourites 12 and 40 give both heroes a star.
    for (uint32_t hero : GetProtectedHeroList()) icons[hero] = Game::FavouriteIcon::star;
  } else {
    // Neither list came, so the icons stay. Going on would replace them with the empty map.
    return;
  }
  // Replaces the whole map, so a hero that the new list doesn't name loses its icon.
  SetHeroFavouriteIconList(std::move(icons));
}

int32_t UserInventory::GetNewTutorCount() const {
  return int32_t(std::count_if(GetAllTutors().begin(), GetAllTutors().end(),
                               [](const auto& tutor) { return tutor->isNew(); }));
}
uint32_t UserInventory::GetMaxHeroUid() const {
  // Also the answer when there are no heroes.
  uint32_t highest = 0;
  for (const auto& hero : GetAllHeroes()) highest = std::max(highest, hero->id());
  return highest;
}

std::shared_ptr<Tutor> UserInventory::FindTutorCharaID(int32_t monster_id) const {
  // Several cards may share a monster id; the first in the inventory's order is the one returned.
  // The search goes through the list, as the index knows only the cards' own ids.
  for (const auto& tutor : GetAllTutors())
    if (tutor->monsterId() == monster_id) return tutor;
  return nullptr;
}

std::string UserInventory::GetHeroNameWithMID(int32_t monster_id) const {
  std::string id = "[" + std::to_string(monster_id) + "]";
  // A held hero goes before the master data, as its name() is the one of the player's own card.
  for (const auto& hero : GetAllHeroes())
    if (hero->monsterId() == monster_id) {
      Debug::Log("ホムンクルスの名前検索" + id + hero->name());
      return hero->name();
    }
  auto masters = MasterData::Instance();
  // Covers both a missing MasterData and a monster it doesn't know; either way the result is an
  // empty name.
  if (auto master = masters ? masters->GetHeroMasterData(monster_id) : nullptr) {
    Debug::Log("ホムンクルスの名前マスターデータ検索" + id + master->name());
    return master->name();
  }
  Debug::Log("ホムンクルスの名前検索　未発見" + id);
  return "";
}

std::vector<std::shared_ptr<Tutor>> UserInventory::GetSortedTutors() const {
  // Gives a sorted copy; the inventory keeps its own order.
  return tutorInventory.GetSortedItems(Game::Order::CreateTimeDesending, Game::Filter::All);
}
std::vector<std::shared_ptr<Hero>> UserInventory::GetSortedHeroes() const {
  return heroInventory.GetSortedItems(Game::Order::CreateTimeDesending, Game::Filter::All);
}

int32_t UserInventory::GetItemAmount(ItemType itemType, int32_t itemId) const {
  auto item = GetItem(itemType, itemId);
  // No stack counts as 0, which fits SetItemAmount, where setting 0 removes the stack.
  return item ? item->amount : 0;
}
void UserInventory::SetItemAmount(ItemType itemType, int32_t itemId, int32_t amount) {
  // Three cases keep at most one stack per type and id: 0 removes it, a held one is changed in
  // place so that other holders of the object see the new amount, and otherwise a new one is
  // added.
  if (amount == 0)
    itemInventory.RemoveItem(UserItem::ToUniqueId(itemType, itemId));
  else if (auto item = GetItem(itemType, itemId))
    item->amount = amount;
  else
    itemInventory.AddItem(std::make_shared<UserItem>(itemType, itemId, amount));
}

std::vector<std::shared_ptr<Content>> UserInventory::GetItemInventoryDisplayList(DisplayType dtype) const {
  std::vector<std::shared_ptr<Content>> contents;
  const auto& profile = UserProfileController::GetInstance()->localProfile();
  if (!profile) return contents;
  for (const auto& item : profile->inventory.GetAllItems()) {
    ItemType type = item->itemType();
    // Stacks that are used up and lucky draw coins don't appear in either display type.
    if (item->amount < 1 || type == ItemType::LuckyDrawCoin) continue;
    // The reinforce display is narrowed to ExpRoll items.
    if (dtype == DisplayType::Reinforce && type != ItemType::ExpRoll) continue;
    // A type without a matching content type can't be shown and is passed over. The content
    // carries the item id within its type, not the unique id from ToUniqueId.
    if (auto content = Game::ConstExtensions::ToContentType(type); content != Game::ContentType::None)
      contents.push_back(std::make_shared<Content>(content, item->amount, std::to_string(item->itemId())));
  }
  return contents;
}
