#pragma once

#include <cstdint>

#include "foundation/objects/Singleton.h"

namespace Growth {

// What automatic play chooses an offer by: the largest gain of an ability, or else chance.
enum class GrowthAutoResult : int32_t { Random = 0, HP, ATK, SPEED, ExpA, ExpB, ExpC, ExpD };

// Plays a run up to its result without a player, for the debug pages and for tests. No story is shown and
// each has its first ending, every battle is won, and nothing is stored.
class GrowthAutoController : public Singleton<GrowthAutoController> {
 public:
  void SetEnable(bool value);
  bool IsRunning() const { return _isRunning; }
  GrowthAutoResult GetResultSelectType() const { return _resultType; }
  void SetResultSelectType(GrowthAutoResult value) { _resultType = value; }

  int32_t GetEventReusltID();  // the ending of the story that would be shown
  // In place of the screens.
  void OnCommand();
  void OnEndChapter();
  void OnBattle() {}

 private:
  int32_t _ChooseOffer() const;

  bool _isRunning = false;
  GrowthAutoResult _resultType = GrowthAutoResult::Random;
  int32_t _nextResultId = 0;
};

}  // namespace Growth
