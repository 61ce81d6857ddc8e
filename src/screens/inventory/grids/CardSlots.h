#pragma once

#include <memory>
#include <optional>

#include "screens/inventory/InventoryOptions.h"

class Card;

// What the player has chosen in a grid. The first slots are for heroes and the others for tutors, whose ids
// may be the same numbers.
class CardSlots {
 public:
  CardSlots() = default;
  // What is given fills the first slots. Of a longer list the rest is kept, but is no slot.
  CardSlots(size_t count, size_t heroSlots, CardIds given);

  const CardIds& Ids() const { return _ids; }
  size_t Count() const { return _count; }
  size_t FirstTutorSlot() const { return _heroSlots; }
  bool IsFull() const;
  std::optional<size_t> SlotOf(const Card& card) const;
  std::shared_ptr<Card> CardAt(size_t slot) const;  // of the player's; null for an empty slot
  // Of slots that are all for this kind.
  template <class Kind = Card>
  std::vector<std::shared_ptr<Kind>> CardsOf() const {
    std::vector<std::shared_ptr<Kind>> cards;
    for (size_t slot = 0; slot < _count; ++slot)
      if (auto card = CardAt(slot)) cards.push_back(std::static_pointer_cast<Kind>(card));
    return cards;
  }

  bool Take(const Card& card);  // into the first free slot of its kind, if there is one
  void Set(size_t slot, uint32_t id) { _ids.at(slot) = id; }
  void Release(size_t slot);  // the later ones move up
  void Clear() { _ids.assign(_count, 0); }

 private:
  std::optional<size_t> _Find(const Card& kind, uint32_t id) const;

  CardIds _ids;
  size_t _count = 0, _heroSlots = 0;
};
