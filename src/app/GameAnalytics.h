#pragma once

#include "data/game/GameEnums.h"
#include "foundation/objects/Singleton.h"

namespace LuckyDraw {
enum class MachineType : int32_t;
}

// Tells the attribution service who plays and a few things that he does, unless the server has switched that
// off.
class GameAnalytics : public Singleton<GameAnalytics> {
 public:
  // The first call starts the service, and the first one with a player names that one.
  static GameAnalytics* GetInstance();
  void Init();

  // Each once the server has accepted it.
  void LogEventPvpEnter(bool isMultiplay, int32_t floorId, int32_t zoneId, Game::BattleType battleType,
                        Game::ZoneType zoneType) const;
  void LogEventTutorLevelUp(uint32_t tutorId, int32_t newTutorLevel, int32_t newMaxTutorLevel, bool useItem,
                            Game::ItemType itemType) const;
  void LogEventLuckyDraw(int32_t machineId, LuckyDraw::MachineType machineType, int32_t drawCount) const;
  void LogEventTutorial(int32_t tutorialStep, int32_t lastStep) const;
};
