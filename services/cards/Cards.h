#pragma once

#include "core/Player.h"

namespace services {

// Cards hold their values as their records do: all texts, by the names of the record's fields.

// Another copy of a tutor who is there already only raises the number of copies.
void AddTutor(Player& player, const std::string& monster, int64_t copies, const Tables& master, int64_t now);
// Returns the new hero's number.
std::string AddHero(Player& player, const std::string& monster, const Tables& master, int64_t now);
int64_t ItemAmount(const Player& player, const std::string& type, const std::string& id);
void AddItem(Player& player, const std::string& type, const std::string& id, int64_t amount);

// Brings all values up to date that follow from a card's level.
void UpdateTutor(Json& tutor, const Tables& master);
void UpdateHero(Json& hero, const Tables& master);

std::string TutorRecord(const Json& tutor);
std::string HeroRecord(const Json& hero);
Json Inventory(const Json& cards, std::string (*record)(const Json&));
std::string ItemRecord(const Json& item);

}  // namespace services
