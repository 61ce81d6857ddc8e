#pragma once

#include <optional>

#include "app/state/GameState.h"

// The world tab. It forgets a support card and a team edit that were left over, and opens the world hub.
class AdventureMainState : public CV::GameState {
 public:
  static const engine::ClassInfo& Class();

  // With this option the hub keeps the caller's zone, in place of the main line.
  static constexpr const char* BACK_WORLD_VIEW = "BACK_WORLD_VIEW";

  void Init() override { isRootState = true; }
  bool OnEnter() override;
  void OnEnterInit();

  // The team confirmation for the room of the option "RoomId".
  bool _GotoMultiplayJoinRoom(IGameState::State callerState);
};

// Shows the adventure's screen that the option "TARGET_VIEW" names, for the zone of "ZONE_ID" and
// "ZONE_TYPE". It remembers these, so that a battle or a team edit can return to the same place. A story that
// is due after a battle is told first.
class AdventureState : public CV::GameState {
 public:
  static const engine::ClassInfo& Class();

  // Back from an interruption: to the team confirmation, or with both options to the remembered screen.
  static constexpr const char* INTERRUPT_EDIT_TAG = "INTERRUPT_EDIT";
  static constexpr const char* USE_SAVE_VIEW_NAME_TAG = "USE_SAVE_VIEW_NAME";
  static inline engine::Global<std::optional<CV::ViewOptions>> save_option;

  // Unless a place is remembered already, takes that of the battle that is being entered or resumed.
  static void Restore();
  // Runs it for the stage selection of a world. Without a main line nothing happens.
  static void RunMainLine(int32_t worldId);

  void Init() override;
  bool OnEntry() override;
  bool OnEnter() override;
  bool OnExit() override;
  void OnEnterInit();

 private:
  std::string _RecallTarget();
  void _Show(const std::string& target);
};
