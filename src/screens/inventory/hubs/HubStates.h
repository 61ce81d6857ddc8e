#pragma once

#include "app/state/GameState.h"

// The heroes tab.
class TeamMainState : public CV::GameState {
 public:
  static constexpr const char* DIRECT_VIEW = "DIRECT_VIEW";
  static constexpr const char* DIRECT_VIEW_TUTOR_VIEW = "DIRECT_VIEW_TUTOR_VIEW";  // its only value
  static constexpr const char* OPENS = "OPENS";
  static const engine::ClassInfo& Class();

  // As the footer does: with the character top above its hub.
  static void RunWithCharaTop();
  static void RunWith(engine::Action<> open);  // which opens a screen from the hub

  void Init() override { isRootState = true; }
  bool OnEnter() override;
};

// The tutors' hub, or with "IS_TRADE" their list.
class TutorMainState : public CV::GameState {
 public:
  static const engine::ClassInfo& Class();

  void Init() override { isRootState = true; }
  bool OnEnter() override;
};
