#pragma once

#include "engine/Global.h"

// Sparkles where a finger touches the screen, except in battles.
class TapEffectManager {
 public:
  static inline engine::Global<bool> m_GamePlayScene;  // true: none are shown
};
