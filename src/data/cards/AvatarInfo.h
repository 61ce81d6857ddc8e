#pragma once

#include "data/game/GameEnums.h"

// How a character looks, and what kind it is.
struct AvatarInfo {
  int32_t monsterId = 0, seriesId = 0, imageId = 0;
  float cardWidth = 0, cardHeight = 0, cardOffsetY = 0;
  Game::Gender gender{};
  int32_t race = 0;
  Game::Rare rare{};
  Game::Role role{};
  Game::Element mainElement = Game::Element::None;
};
