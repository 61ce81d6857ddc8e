#pragma once

#include <string>

// Records as the game server writes them, for tests that need some cards.
inline std::string TutorRecord(int monster, int duplicates = 0, int level = 1) {
  std::string id = std::to_string(monster);
  return id + "|" + std::to_string(duplicates) + "|" + std::to_string(level) + "|0|30|0|0|0|0|0|0|0|1|" + id +
         "|0";
}
inline std::string TutorMasterRecord(int monster) {
  std::string id = std::to_string(monster);
  return id + "|1|7|1|2|20|2|" + id + "|50|2|100|10|500|80|60|1|||100|200|0|1||2|0|0|1|60|5|3|9";
}
inline std::string HeroRecord(int id, int monster) {
  return std::to_string(id) + "|" + std::to_string(monster) +
         "|ルカ|3|250|900|80|70|2|2001||||||||1200|5|30|2|1";
}
