#pragma once

#include "data/cards/HeroFigure.h"
#include "engine/canvas/CanvasButton.h"

// The two heroes of whom a new player chooses one. Its template is "HeroSelectContents".
class Tutorial_HeroSelectContents : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  static constexpr int32_t HERO_WOMAN = HeroFigure::Girl, HERO_MAN = HeroFigure::Boy;

  void SetUp(const engine::Action<int32_t>& action);  // which gets the hero's monster id
  void OnStarted() override;

  engine::Ref<engine::CanvasButton> HeroW, HeroM;
};
