#pragma once

#include <cstdint>

#include "engine/math/Math.h"

namespace GP {

enum class MovePhase : uint8_t { WaitFingerDown, HasFingerDown, HasFingerUp, Blocking };

// How a player aims at one moment.
struct FingerMovingData {
  MovePhase phase = MovePhase::WaitFingerDown;
  engine::Vector2 direction;  // of length 1
  float scale = 0;            // how far it is pulled, 0 to 1
};

// Smooths the aim of a player on another device: it trails one sample behind and glides to the newest.
class FingerMovingDataHandler {
 public:
  void Reset() { *this = {}; }
  void SetFingerMovingData(const FingerMovingData& data);
  FingerMovingData GetFingerMovingData() const;

 private:
  FingerMovingData _lastFingerMovingData, _currentFingerMovingData;
  double _lastTime = 0, _currentTime = 0;
  bool _isFirst = true;
};

}  // namespace GP
