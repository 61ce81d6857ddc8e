#pragma once

#include "engine/canvas/CanvasButton.h"

// The two heroes of whom a new player chooses one. Its template is "HeroSelectContents".
class Tutorial_HeroSelectContents : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  static constexpr int32_t HERO_WOMAN = 4003, HERO_MAN = 4001;

  void SetUp(const engine::Action<int32_t>& action);  // which gets the hero's monster id
  void OnStarted() override;

  engine::Ref<engine::CanvasButton> HeroW, HeroM;
};
