#pragma once

#include "cards/Cards.h"

namespace services {

// What other players see of a player in lists. It is written whenever the player is saved, and costs little
// to read. After adding a member, add a step that empties the table "publicCards": the start fills it again.
struct PublicCard {
  int64_t uid = 0;
  std::string name, introduction;
  int64_t level = 1, tier = 1, lastLogin = 0;
  int64_t monsterId = 0;        // whose picture stands for the player: the favourite, else the helper
  std::optional<Tutor> helper;  // the tutor that the player lends: the chosen one, else the first
  STORED(uid, name, introduction, level, tier, lastLogin, monsterId, helper)
};

// As it was before this request. A query of many joins "publicCards" (uid, level, card) and reads each
// `card`.
std::optional<PublicCard> FindPublicCard(Call& call, int64_t uid);
PublicCard ReadPublicCard(const std::string& stored);

// The card that the user record's "favoriteCharacter" or "helperCharacter" names, if the player still has it.
struct ChosenCard {
  ChosenCard(Player& player, const char* member);

  const Tutor* tutor = nullptr;
  const Hero* hero = nullptr;
};

}  // namespace services
