#pragma once

#include "app/view/BaseView.h"

// The profile of another player.
class PlayerInfoView3 : public BaseView {
 public:
  // Where the fields stand in a portfolio's texts of the favourite and the helper.
  enum class FavoriteTutorIDX : int32_t {
    IS_TUTOR,
    UID,
    NAME,
    LEVEL,
    MONSTER_ID,
    HP,
    ATK,
    SPD,
    MONSTER_LEVEL,
    MONSTER_MAX_LEVEL,
    ELEMENT,
    RARITY,
    IMAGE_ID,
    ACTIVE_SKILL_ID,
    PASSIVE_SKILL_IDS,
    SKILL_LEVEL
  };
  enum class FavoriteHeroIDX : int32_t {
    IS_TUTOR,
    UID,
    NAME,
    INDEX,
    MONSTER_ID,
    HP,
    ATK,
    SPD,
    LEVEL,
    ACTIVE_SKILL_ID,
    PASSIVE_SKILL_IDS,
    SKILL_LEVEL
  };
  enum class HelperIDX : int32_t {
    UID,
    NAME,
    LEVEL,
    TUTOR_ID,
    HP,
    ATK,
    SPD,
    TUTOR_LEVEL,
    TUTOR_MAX_LEVEL,
    ELEMENT,
    RARTY,
    IMAGE_ID,
    TUTOR_ACTIVE_SKILL_ID,
    TUTOR_PASSIVE_SKILL_IDS,
    SKILL_LEVEL
  };
};
