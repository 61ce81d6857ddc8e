#pragma once

#include "data/player/HelperCardItem.h"

enum class FriendElementType : int32_t { Friend, Apply, Pending, Search };  // Apply: sent; Pending: received
enum class FriendListSort : int32_t { Level, Element, Hp, Atk, Spd, LoginTime, RegistTime, Rare, Favorite };

// A player in one of the lists of friends, with the card that this player lends.
class FriendCardItem : public HelperCardItem {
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
    LAST_LOGIN,
    FAVORITE,
    MAX
  };

  explicit FriendCardItem(std::string_view record) { FriendCardItem::SetData(record); }

  void SetData(std::string_view record) override;  // its last two fields may be missing
  // Under a key that is none of the nine, all are equal.
  bool ComesBefore(const FriendCardItem& other, FriendListSort key, bool descending) const;

  bool favorite = false;
};
