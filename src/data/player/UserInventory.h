/*
 * Joins a player's tutors, heroes and items into one object through which the rest of the game
 * reads and changes them. Each kind has its own Inventory with its own capacity, marks and index,
 * and most methods here just pass a call on to the right one. Items differ from cards in that they
 * are stacks, found by type and item id, which ItemInventory turns into the single id that
 * Inventory works with. The profile that owns all this is set by SetReference.
 */
#pragma once

#include <span>

#include "data/cards/Hero.h"
#include "data/cards/Tutor.h"
#include "data/game/Content.h"
#include "data/player/Inventory.h"
#include "data/player/UserItem.h"
#include "server/TextList.h"

namespace Server::Json {
struct GenericJson;
struct UserDataJson;
struct UserJson;
}  // namespace Server::Json

class UserProfile;

// A struct of its own for each kind, since the engine's description hangs on a static Class(),
// which the template doesn't have.
struct TutorInventory : Inventory<Tutor> {
  static const engine::ClassInfo& Class();
};
struct HeroInventory : Inventory<Hero> {
  static const engine::ClassInfo& Class();
};
struct ItemInventory : Inventory<UserItem> {
  static const engine::ClassInfo& Class();
  using Inventory::GetItem;
  // A negative id must not reach ToUniqueId, whose unsigned sum would give another item's id: type
  // 2 with item -1 makes 20000 - 1 = 19999, the same as type 1 with item 9999.
  Item GetItem(Game::ItemType type, int32_t itemId) const {
    return itemId < 0 ? nullptr : GetItem(UserItem::ToUniqueId(type, itemId));
  }
};

// Everything that a player owns. Replies change it; an absent or empty list changes nothing.
class UserInventory {
 public:
  // Reinforce narrows the display list to experience items.
  enum class DisplayType : int32_t { All = 0, Reinforce = 1 };
  static const engine::ClassInfo& Class();

  // Needed before the first update: without a profile no progress is kept and no change of the
  // tutors is announced.
  void SetReference(UserProfile* profile);
  engine::Ref<UserProfile> userProfile() const { return _userProfile; }
  // From a login.
  void Setup(const Server::Json::GenericJson& reply);
  // Takes just the two capacities from the record. Until then they are 0, and both IsFull queries
  // answer true.
  void UpdateBasic(const Server::Json::UserJson& user);
  // Replaces protected ids and icons, but only those whose lists are given; the cards themselves
  // needn't be held.
  void UpdateProtectedItemList(const Server::Json::UserDataJson& userData);
  // The monster ids that are new to the player.
  std::vector<uint32_t> UpdateTutor(const Server::Json::TextList& records, bool removeNotInList);
  // Treats the records as the complete list, so heroes that are missing from it go.
  void UpdateHero(const Server::Json::TextList& records);
  void UpdateItem(const Server::Json::TextList& records);
  // The complete lists, in the order of the records: an empty one leaves none.
  void UpdateTutorEX(const Server::Json::TextList& records);
  void UpdateHeroEX(const Server::Json::TextList& records);

  int32_t tutorCapacity() const { return tutorInventory.capacity; }
  int32_t heroCapacity() const { return heroInventory.capacity; }
  int32_t tutorCount() const { return tutorInventory.ItemCount(); }
  int32_t heroCount() const { return heroInventory.ItemCount(); }
  // Tells whether the inventory would have no room left after adding that many: with 95 of 100
  // held, 5 more gives true, as 95 + 5 reaches the capacity, and 4 more gives false.
  bool TutorInventoryIsFull(int32_t add_value) const { return tutorInventory.IsFull(add_value); }
  bool HeroInventoryIsFull() const { return heroInventory.IsFull(); }
  int32_t GetNewTutorCount() const;
  uint32_t GetMaxHeroUid() const;

  // Null without one.
  std::shared_ptr<Tutor> GetTutor(uint32_t tutorId) const { return tutorInventory.GetItem(tutorId); }
  std::shared_ptr<Tutor> GetTutorWithUid(uint32_t cardUid) const { return GetTutor(cardUid); }
  std::shared_ptr<Hero> GetHero(uint32_t heroId) const { return heroInventory.GetItem(heroId); }
  std::shared_ptr<Hero> GetHeroWithUid(uint32_t heroUid) const { return GetHero(heroUid); }
  // Searches by the kind of card, not by the card's own id as GetTutor does.
  std::shared_ptr<Tutor> FindTutorCharaID(int32_t monster_id) const;
  bool IsTutorOwned(uint32_t tutorId) const { return tutorInventory.ContainsItem(tutorId); }
  std::string GetHeroNameWithMID(int32_t monster_id) const;

  const std::vector<std::shared_ptr<Tutor>>& GetAllTutors() const { return tutorInventory.GetAllItems(); }
  const std::vector<std::shared_ptr<Hero>>& GetAllHeroes() const { return heroInventory.GetAllItems(); }
  const std::vector<std::shared_ptr<UserItem>>& GetAllItems() const { return itemInventory.GetAllItems(); }
  std::vector<std::shared_ptr<Tutor>> GetSortedTutors() const;
  std::vector<std::shared_ptr<Hero>> GetSortedHeroes() const;

  // A card with an id that is already held replaces the old one in its place in the list. This
  // posts no notification, nor does RemoveTutor.
  void AddTutor(std::shared_ptr<Tutor> card) { tutorInventory.AddItem(std::move(card)); }
  void AddHero(std::shared_ptr<Hero> hero) { heroInventory.AddItem(std::move(hero)); }
  void RemoveTutor(uint32_t cardId) { tutorInventory.RemoveItem(cardId); }
  void RemoveHero(uint32_t heroUid) { heroInventory.RemoveItem(heroUid); }
  // The first `count` of them.
  void RemoveTutors(std::span<const std::shared_ptr<Tutor>> cards, size_t count = SIZE_MAX) {
    // The smaller of the two is taken because span::first requires a count within the span; with
    // the default of SIZE_MAX, all cards are removed.
    for (const auto& card : cards.first(std::min(count, cards.size()))) RemoveTutor(card->id());
  }
  void RemoveHeroes(std::span<const std::shared_ptr<Hero>> heroes, size_t count = SIZE_MAX) {
    for (const auto& hero : heroes.first(std::min(count, heroes.size()))) RemoveHero(hero->id());
  }
  // Changes the given card and nothing in the inventory. The count stops at 0: 3 duplicates less 5
  // leave 0, not -2.
  void RemoveTutorDuplicatedCards(Tutor& tutor, int32_t numCards) const {
    tutor.numDuplicatedCards = std::max(tutor.numDuplicatedCards - numCards, 0);
  }

  std::shared_ptr<UserItem> GetItem(Game::ItemType itemType, int32_t itemId) const {
    return itemInventory.GetItem(itemType, itemId);
  }
  int32_t GetItemAmount(Game::ItemType itemType, int32_t itemId) const;
  // Sets the amount outright and adds nothing to the old one.
  void SetItemAmount(Game::ItemType itemType, int32_t itemId, int32_t amount);  // an amount of 0 removes it
  int32_t GetGrowthItemCount(int32_t itemId) const {
    return GetItemAmount(Game::ItemType::GrowthItem, itemId);
  }
  void SetGrowthItemCount(int32_t itemId, int32_t amount) {
    SetItemAmount(Game::ItemType::GrowthItem, itemId, amount);
  }
  const std::vector<uint32_t>& GetProtectedTutorList() const { return tutorInventory.protectedItemIds; }
  const std::vector<uint32_t>& GetProtectedHeroList() const { return heroInventory.protectedItemIds; }
  const std::map<uint32_t, Game::FavouriteIcon>& GetHeroFavouriteIconList() const {
    return heroInventory.favouriteIcons;
  }
  // Replaces the list as a whole; single ids are changed through the inventory's own SetProtected.
  void SetProtectedTutorList(std::vector<uint32_t> ids) { tutorInventory.SetProtected(std::move(ids)); }
  void SetProtectedHeroList(std::vector<uint32_t> ids) { heroInventory.SetProtected(std::move(ids)); }
  void SetHeroFavouriteIconList(std::map<uint32_t, Game::FavouriteIcon> icons) {
    heroInventory.SetFavouriteIcon(std::move(icons));
  }

  // The items as the item screens show them.
  std::vector<std::shared_ptr<Content>> GetItemInventoryDisplayList(DisplayType dtype) const;

  TutorInventory tutorInventory;
  HeroInventory heroInventory;
  ItemInventory itemInventory;

 private:
  // Tells observers that the tutors changed, if this is the local player's inventory.
  void _PostTutorsUpdated();

  engine::Ref<UserProfile> _userProfile;
};
