/*
 * Writes a team as text, slot by slot; an empty slot still gets an entry, so positions in text and
 * team agree.
 */
#include "growth/UserTutorTeam.h"

#include "growth/GrowthTutor.h"

DESCRIBE(UserTutorTeam, UserTeam)

std::string UserTutorTeam::ToTutorJson() const {
  std::string text;
  for (int32_t i = 0; i < teamSize(); ++i) {
    auto card = GetCardAtIndex(i);
    // Card 12 at level 5 before an empty slot gives "12,5|0,0".
    text +=
        (i ? "|" : "") + (card ? std::to_string(card->id()) + "," + std::to_string(card->level()) : "0,0");
  }
  return text;
}

std::string UserTutorTeam::GetGrowthTutorScores() const {
  std::string text;
  for (int32_t i = 0; i < teamSize(); ++i) {
    // The cast gives null for an empty slot and for a card that is no GrowthTutor; both count as
    // 0.
    const auto tutor = std::dynamic_pointer_cast<GrowthTutor>(GetCardAtIndex(i));
    text += (i ? "," : "") + std::to_string(tutor ? tutor->score() : 0);
  }
  return text;
}
