#pragma once

#include <cstdint>

// Where a status comes from: enough to build it, also again after a restore.
struct StatusInfo {
  // A status's id is its skill's effect id, plus one of these unless an active skill gives it to its own
  // side.
  static constexpr int32_t fromEnemyPassive = 10000, toOtherSide = 20000, fromPlayerPassive = 40000;

  void SetCharacterData(int32_t buffID, int32_t characterID_, int32_t skillIndex_) {
    id = buffID;
    characterID = characterID_;
    skillIndex = skillIndex_;
  }
  void SetArgCounter(int32_t position) { argCounter = position; }

  bool operator==(const StatusInfo&) const = default;

  int32_t id = 0;
  int32_t characterID = 0, skillIndex = 0;  // its source: a character has one status of each at most
  int32_t argCounter = 0;                   // where its arguments begin among those of the skill
};

namespace GP {

// Chooses the icon. What a status does comes from its outcomes; only enemies' aim reads the two provocations.
enum class StatusType : int32_t {
  Burn,
  Fear,
  Tired,
  Silence,
  Slow,
  Provoke,
  BubbleDown,
  LineDown,
  HealDown,
  SpdDown,
  DefDown,
  AtkDown,
  BubbleUp,
  DmgReduce,
  AtkUp,
  SpdUp,
  HealUp,
  LineUp,
  Retribute,
  GoodProvoke,
  RecoverMP
};

// The sprites and the number of a status's icon; -1 is none.
struct StatusIconInfo {
  StatusIconInfo() = default;
  explicit StatusIconInfo(int32_t texID_) : texID(texID_) {}

  void SetTexID(int32_t value) { texID = value; }
  void SetAdditionalTexID(int32_t value) { additionalTexID = value; }
  void SetLowerLeftTexID(int32_t value) { lowerLeftTexID = value; }
  void SetTextNum(int32_t value) { textNum = value; }
  void SetTextElement(int32_t value) { textElement = value; }

  bool operator==(const StatusIconInfo&) const = default;

  int32_t texID = -1, additionalTexID = -1, lowerLeftTexID = -1;
  int32_t textNum = -1;      // above 99 it isn't shown
  int32_t textElement = -1;  // whose font writes the number
};

}  // namespace GP
