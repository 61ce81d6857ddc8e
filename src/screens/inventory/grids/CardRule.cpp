/*
 * Decides whether a card may leave the player and whether a tap on it may change the slots. Allows
 * asks LetsGo first, so a guarded card is refused whatever else is chosen, and then weighs the
 * card against the slots. Nothing is changed here; the slots and the profile are only read.
 */
#include "screens/inventory/grids/CardRule.h"

#include <algorithm>

#include "data/cards/Tutor.h"
#include "screens/inventory/grids/CardSlots.h"
#include "server/logic/LocalPlayer.h"

using LocalPlayer::Profile;

bool CardRule::LetsGo(const Card& card) const {
  // The guards build on each other: Favourite also passes the checks of Helper and Teams.
  if (guards >= Guards::Teams && (card.IsProtected() || card.IsInUse())) return false;
  if (guards >= Guards::Helper && Profile().IsHelperCard(&card)) return false;
  if (guards >= Guards::Favourite && Profile().IsFavoriteCard(&card)) return false;
  // The cast is unchecked, so onlySpares is for grids of tutors.
  return !onlySpares || static_cast<const Tutor&>(card).numDuplicatedCards > 0;
}

bool CardRule::Allows(const Card& card, const CardSlots& slots) const {
  if (!LetsGo(card)) return false;
  if (slots.Count() == 0) return true;
  if (target != 0 && card.id() == target) return false;
  if (slots.Count() == 1 && !changesMind) return !_IsTaken(card, slots);
  if (onlyHeroes && card.IsTutor()) return false;
  // A chosen card stays allowed, or it could not be tapped away.
  if (changesMind || slots.SlotOf(card) || (replacesHero && card.IsHero())) return true;
  return !slots.IsFull() && !_HasOneOfItsGroup(card, slots);
}

// The slots may belong to a team of which only one place is filled.
bool CardRule::_IsTaken(const Card& card, const CardSlots& slots) const {
  if (onlyHeroes) return std::ranges::count(slots.Ids(), card.id()) > 0;
  return slots.SlotOf(card) || (replaced != 0 && card.id() == replaced) || _HasOneOfItsGroup(card, slots);
}

bool CardRule::_HasOneOfItsGroup(const Card& card, const CardSlots& slots) const {
  if (!oneOfAGroup || !card.IsTutor()) return false;
  auto infoOf = [](const Card& tutor) { return static_cast<const Tutor&>(tutor).info(); };
  const CardIds& ids = slots.Ids();
  // The number of hero slots can be SIZE_MAX; the limit then leaves an empty range.
  return std::any_of(
      ids.begin() + std::ptrdiff_t(std::min(slots.FirstTutorSlot(), ids.size())), ids.end(),
      [&](uint32_t id) {
        // The member to be replaced does not block his own group.
        std::shared_ptr<Tutor> member = id == replaced ? nullptr : Profile().inventory.GetTutor(id);
        return member && infoOf(*member) && infoOf(card) && infoOf(*member)->groupId == infoOf(card)->groupId;
      });
}
