#pragma once

#include "foundation/objects/Singleton.h"

// Tells the attribution service who plays, unless the server has switched that off.
class GameAnalytics : public Singleton<GameAnalytics> {
 public:
  // The first call starts the service, and the first one with a player names that one.
  static GameAnalytics* GetInstance();
  void Init();
};
