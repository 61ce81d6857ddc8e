/*
 * Keeps a uid and a card pointer for each slot and finds the cards through the owner's inventory.
 * A slot can have a uid without a card, so methods that compare uids may count a slot that those
 * looking at cards take as empty. The owner has to be set before uids are resolved, and
 * CardUpdateData resolves them again later.
 */
#include "data/player/UserTeam.h"

#include <algorithm>

#include "data/player/UserProfile.h"

using CardPointer = std::shared_ptr<Card>;

// The owner isn't among the described fields; SetReference sets it without touching the slots.
DESCRIBE(UserTeamSlot, engine::NoBase, {"uid", &UserTeamSlot::uid}, {"card", &UserTeamSlot::card})
DESCRIBE(UserTeam, engine::NoBase, {"name", &UserTeam::_name}, {"slots", &UserTeam::_slots})

UserTeam::UserTeam(std::string name, int32_t teamSize)
    : _name(std::move(name)), _slots(size_t(std::max(teamSize, 0))) {}

// The owner comes first because the lookups go through it. Extra uids are ignored, and slots past
// the end of the list stay as they are: three uids for five slots leave slots 3 and 4 alone.
void UserTeam::Setup(UserProfile* owner, const std::vector<uint32_t>& cardUids) {
  _owner = owner;
  for (int32_t i = 0; i < std::min(teamSize(), int32_t(cardUids.size())); ++i)
    SetCardUidAtIndex(cardUids[size_t(i)], i);
}
void UserTeam::SetReference(UserProfile* profile) {
  _owner = profile;
}
void UserTeam::CardUpdateData() {
  for (int32_t i = 0; i < teamSize(); ++i) SetCardUidAtIndex(GetCardUidAtIndex(i), i);
}

CardPointer UserTeam::_GetCardFromInventory(uint32_t uid) const {
  return _owner ? _owner->inventory.GetHeroWithUid(uid) : nullptr;
}
CardPointer UserTeam::_GetTutorFromInventory(uint32_t uid) const {
  return _owner ? _owner->inventory.GetTutorWithUid(uid) : nullptr;
}

CardPointer UserTeam::GetCardAtIndex(int32_t index) const {
  return _Has(index) ? _slots[size_t(index)].card : nullptr;
}
uint32_t UserTeam::GetCardUidAtIndex(int32_t index) const {
  return _Has(index) ? _slots[size_t(index)].uid : 0;
}
// A uid of 0 clears the slot. Any other uid is stored even if no card is found, so that
// CardUpdateData can find the card later.
void UserTeam::SetCardUidAtIndex(uint32_t uid, int32_t index) {
  if (!_Has(index)) return;
  CardPointer card;
  if (uid != 0) card = index == 0 ? _GetCardFromInventory(uid) : _GetTutorFromInventory(uid);
  _slots[size_t(index)] = {uid, std::move(card)};
}
void UserTeam::SetCardAtIndex(CardPointer card, int32_t index) {
  if (_Has(index)) _slots[size_t(index)] = {card ? card->id() : 0, card};
}
// Searches by the id of the held card, so a slot with only a uid doesn't match. The slot keeps the
// uid asked for, whatever the id of the new card.
bool UserTeam::ReplaceCardWithUid(uint32_t uid, CardPointer card) {
  for (Slot& slot : _slots)
    if (slot.card && slot.card->id() == uid) {
      slot = {uid, std::move(card)};
      return true;
    }
  return false;
}

bool UserTeam::Contains(uint32_t uid, const Card* card) const {
  // The bool serves as the start index: with five slots a tutor is sought in 1 to 4, a hero in 0
  // only, and without a card in 0 to 4.
  size_t first = card && card->IsTutor();
  size_t end = card && card->IsHero() ? std::min<size_t>(_slots.size(), 1) : _slots.size();
  for (size_t i = first; i < end; ++i)
    if (_slots[i].uid == uid) return true;
  return false;
}
bool UserTeam::Contains(const Card* card) const {
  return card &&
         std::any_of(_slots.begin(), _slots.end(), [=](const Slot& slot) { return slot.card.get() == card; });
}
int32_t UserTeam::GetMemberCount() const {
  return int32_t(std::count_if(_slots.begin(), _slots.end(), [](const Slot& slot) { return !!slot.card; }));
}
bool UserTeam::CaptainIsHero() const {
  auto captain = GetCardAtIndex(0);
  return captain && captain->IsHero();
}
bool UserTeam::IsNeedMinimumMember() const {
  return !(GetCardAtIndex(0) && GetMemberCount() == 1);
}
bool UserTeam::IsOverLoad(const UserTeam& other) const {
  for (int32_t i = 0; i < teamSize(); ++i)
    if (GetCardUidAtIndex(i) != other.GetCardUidAtIndex(i)) return false;
  return true;
}

float UserTeam::GetTeamBonus(bool isEvent) const {
  float bonus = 0;
  for (const Slot& slot : _slots)
    if (slot.card) bonus += isEvent ? slot.card->pvpEventBonus() : slot.card->pvpBonus();
  // The cast cuts decimals off, so the small addition lifts sums just under a step: 1.2999 becomes
  // 1.3009, then 130, then 1.3 instead of 1.29.
  return float(int32_t((bonus + 0.001f) * 100)) / 100;
}

template <class TextOf>
std::string UserTeam::_Join(TextOf textOf) const {
  std::string text;
  for (const Slot& slot : _slots) {
    if (&slot != &_slots[0]) text += ",";
    // textOf runs only for a slot with a card, so the callers' lambdas use the pointer unchecked.
    text += slot.card ? textOf(slot) : "0";
  }
  return text;
}
std::string UserTeam::ToJson() const {
  // Card 12, an empty slot, a lent card and card 7 give "12,0,0,7".
  return _Join(
      [](const Slot& slot) { return slot.card->isHelper() ? "0" : std::to_string(slot.card->id()); });
}
std::string UserTeam::ToDebugString() const {
  return _Join([](const Slot& slot) {
    return std::to_string(slot.uid) + "#" + std::to_string(slot.card->monsterId());
  });
}
std::string UserTeam::GetLevels() const {
  return _Join([](const Slot& slot) { return std::to_string(slot.card->level()); });
}

// Only the card goes. The slot's uid stays, so GetMemberCount falls while GetCardUidAtIndex is
// unchanged.
void UserTeam::RemoveHelperCard() {
  for (Slot& slot : _slots)
    if (slot.card && slot.card->isHelper()) slot.card = nullptr;
}
uint32_t UserTeam::GetHelperUserUID() const {
  for (const Slot& slot : _slots)
    if (slot.card && slot.card->isHelper()) return slot.card->helperUserUID;
  return 0;
}
