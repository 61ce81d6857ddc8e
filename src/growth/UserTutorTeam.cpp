#include "growth/UserTutorTeam.h"

DESCRIBE(UserTutorTeam, UserTeam)

std::string UserTutorTeam::ToTutorJson() const {
  std::string text;
  for (int32_t i = 0; i < teamSize(); ++i) {
    auto card = GetCardAtIndex(i);
    text +=
        (i ? "|" : "") + (card ? std::to_string(card->id()) + "," + std::to_string(card->level()) : "0,0");
  }
  return text;
}
