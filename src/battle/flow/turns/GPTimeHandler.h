#pragma once

#include <memory>

#include "engine/objects/Owner.h"
#include "foundation/numbers/Long.h"

namespace GP {

class GPMainLogic;
class ManagedLong;

// The battle's clock and its turn limit. One "second" of it is one ended turn.
class GPTimeHandler : public engine::Owner {
 public:
  GPTimeHandler();
  ~GPTimeHandler();

  void Init(GPMainLogic* gp);
  void Enable();
  void Destroy();

  int32_t secondLeft() const { return _nowTurn; }
  // Starts the clock anew with so many turns, or as many as the floor allows.
  void SetInititalTime(Long initialTime);
  void RestoreTurnsLeft(int32_t turns) { _nowTurn = _backTurn = turns; }
  void AddTime(Long time);
  void UpdateTimeDisplay();

  void SyncTimePassed(Long timePassed) { passedTime = timePassed; }
  void SyncTimePassedSecond(int32_t timePassed);
  void SetSecondUntilNextTurn(int32_t val);  // from 1 on it holds up the next turn
  void SetTimeUntilNextTurn(float /*time*/) {}
  void DebugSetTime(int32_t /*time*/) {}

  int32_t secondPassed = 0;
  float passedTime = 0;  // the same count
  float timePassedWhenLastUpdateSecond = 0;
  int32_t secondUntilNextTurn = 0;
  std::unique_ptr<ManagedLong> maxGPTimeManager;  // skills add to it; the limit stays

 private:
  void _Update();
  void _CountTurn();
  void _RetrySuccess() { SetSecondUntilNextTurn(0); }

  GPMainLogic* _gp = nullptr;
  int32_t _nowTurn = 60, _backTurn = 60;  // the turns left, and as they are shown
};

}  // namespace GP
