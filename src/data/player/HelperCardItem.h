#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/ClassInfo.h"

class Record;
class Tutor;

// A card that another player lends for a battle, and who that player is.
class HelperCardItem {
 public:
  enum class IDX : int32_t {
    UID,
    NAME,
    USER_LEVEL,
    MONSTER_ID,
    HP,
    ATK,
    SPD,
    MONSTER_LEVEL,
    MONSTER_MAX_LEVEL,
    ELEMENT,
    RARITY,
    IMAGE_ID,
    ASKILL_IDS,
    PSKILL_IDS,
    SKILL_LEVEL,
    FRIEND_FLAG,
    FRIEND_POINT,
    LAST_LOGIN,
    MAX
  };
  static constexpr int32_t UNSELECT_MONSTER_ID = -1;
  static const engine::ClassInfo& Class();

  HelperCardItem() = default;
  explicit HelperCardItem(std::string_view record) { HelperCardItem::SetData(record); }
  virtual ~HelperCardItem() = default;

  void Init() { *this = HelperCardItem(); }
  // A record that can't be read leaves an item that isn't valid.
  virtual void SetData(std::string_view record);
  virtual bool IsValid() const { return uid != 0 && !name.empty() && user_level != 0 && monster_id != 0; }
  // The entry of a list by which the player goes without a support card.
  void SetUnSelectData();
  bool IsUse() const { return monster_id != UNSELECT_MONSTER_ID; }

  std::shared_ptr<Tutor> MakeTutor() const;  // the card as it fights

  uint32_t uid = 0;
  std::string name;
  int32_t user_level = 0;
  int32_t friend_flag = 0, friend_point = 0;  // the points are for borrowing it
  int64_t regist_time = 0, last_unix_time = 0;
  std::string last_login_time;

  int32_t monster_id = 1, monster_level = 0, monster_max_level = 0;
  int32_t hp = 0, atk = 0, spd = 0;
  int32_t element = 0, rarity = 0, image_id = 0;
  std::vector<int32_t> askillIDs{0}, pskillIDs{0};
  int32_t skillLevel = 0;

 protected:
  void _ReadCard(Record& fields);  // up to the skill's level
  void _ReadLastLogin(Record& fields);
};
