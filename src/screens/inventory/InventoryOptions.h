#pragma once

#include <cstdint>
#include <vector>

#include "engine/objects/Action.h"

// What the card grids are opened with. Options are found by their types, so use these very ones.

// "InventoryLayout": what a grid is for.
enum class InventoryLayout : int32_t {
  ViewOnly,
  ChooseOne,
  ChooseTeam,
  Sale,
  Offer,
  GachaResult,
  Story,
  Favorite,
  SkillRainForce,
  AllView
};

// "ListType": which kind of grid a popup is for.
enum class InventoryListType : int32_t { Hero, Tutor, ChooseSkin, TutorBuy };

using CardIds = std::vector<uint32_t>;                      // "SelectingList": a card for each slot, or 0
using CardPicked = engine::Action<uint32_t>;                // "CardChangeMember"; 0 is none
using FavouritePicked = engine::Action<uint32_t, int32_t>;  // the same in `Favorite`: 1 a tutor, 2 a hero
using CardsPicked = engine::Action<const CardIds&>;         // "CardChangeMemberGroup"
