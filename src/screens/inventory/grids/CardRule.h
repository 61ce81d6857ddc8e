#pragma once

#include <cstdint>

class Card;
class CardSlots;

// The one answer to whether a card of a grid can be chosen. Where not, it is grey and ignores taps. Each grid
// fills in its rule when it opens.
struct CardRule {
  // Which cards may not leave the player, where the chosen ones do: locked ones and those of his battle
  // teams, also the one that he lends, or also his favourite.
  enum class Guards { Nobody, Teams, Helper, Favourite };

  Guards guards = Guards::Nobody;
  bool onlySpares = false;    // the last copy stays, too
  bool changesMind = false;   // the only slot can be emptied by another tap
  bool oneOfAGroup = false;   // no two tutors of one group
  bool replacesHero = false;  // a hero always finds his slot
  bool onlyHeroes = false;    // tutors are only looked at, unless there is just one slot
  uint32_t replaced = 0;      // the member whose place is filled anew
  uint32_t target = 0;        // the tutor who is raised with the others

  bool LetsGo(const Card& card) const;
  bool Allows(const Card& card, const CardSlots& slots) const;

 private:
  bool _IsTaken(const Card& card, const CardSlots& slots) const;
  bool _HasOneOfItsGroup(const Card& card, const CardSlots& slots) const;
};
