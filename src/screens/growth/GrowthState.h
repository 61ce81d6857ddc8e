#pragma once

#include "app/state/GameState.h"

// The screens that prepare a raising run of the story in the option "StoryId".
class GrowthPreparationState : public CV::GameState {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  bool OnEnter() override;
};

// A raising run, which has to exist. `Growth::GrowthController` decides what is shown; battles return here.
class GrowthState : public CV::GameState {
 public:
  static const engine::ClassInfo& Class();
  static constexpr int32_t OptionGameplayResult = 1;  // whether the battle was won

  void Init() override;
  bool OnEntry() override;
  bool OnPreload() override;
  bool OnEnter() override;
  bool OnExit() override;
  bool CanChangeState(IGameState::State target, const StateOptions& options) override;
};
