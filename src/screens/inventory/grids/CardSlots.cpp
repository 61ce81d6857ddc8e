/*
 * Keeps the chosen ids in one list, in which 0 marks a free place. Searches by kind go through
 * _Find, which looks for the card's own id or for 0 within the slots of its kind, so equal ids of
 * a hero and a tutor are not confused.
 */
#include "screens/inventory/grids/CardSlots.h"

#include "server/logic/LocalPlayer.h"

CardSlots::CardSlots(size_t count, size_t heroSlots, CardIds given)
    : _ids(std::move(given)), _count(count), _heroSlots(heroSlots) {
  // A shorter list is padded: {5} for three slots becomes {5, 0, 0}.
  _ids.resize(std::max(_ids.size(), count));
}

bool CardSlots::IsFull() const {
  for (size_t slot = 0; slot < _count; ++slot)
    if (_ids[slot] == 0) return false;
  return true;
}

std::optional<size_t> CardSlots::_Find(const Card& kind, uint32_t id) const {
  size_t end = kind.IsHero() ? std::min(_heroSlots, _count) : _count;
  for (size_t slot = kind.IsHero() ? 0 : _heroSlots; slot < end; ++slot)
    if (_ids[slot] == id) return slot;
  return {};
}

std::optional<size_t> CardSlots::SlotOf(const Card& card) const {
  return _Find(card, card.id());
}

std::shared_ptr<Card> CardSlots::CardAt(size_t slot) const {
  const UserInventory& inventory = LocalPlayer::Profile().inventory;
  if (slot < _heroSlots) return inventory.GetHero(_ids.at(slot));
  return inventory.GetTutor(_ids.at(slot));
}

bool CardSlots::Take(const Card& card) {
  std::optional<size_t> free = _Find(card, 0);
  if (free) _ids[*free] = card.id();
  return free.has_value();
}

void CardSlots::Release(size_t slot) {
  // Closes the gap: {3, 5, 8} without slot 1 becomes {3, 8, 0}.
  for (; slot + 1 < _count; ++slot) _ids[slot] = _ids[slot + 1];
  _ids.at(slot) = 0;
}
