#pragma once

#include <string>
#include <vector>

#include "foundation/numbers/Long.h"

namespace GP {

// One finished turn, as the server is told of it.
struct TurnStatistic {
  static const engine::ClassInfo& Class();
  Long wave, turn, characterIndex, attackDamage, combo, activeSkillUsed, totalBubbleBegin, isDeadBefore;
};

// What has happened in a battle. It is saved with the progress, and the server reckons the score from it.
class GPStatistics {
 public:
  using TurnStatistic = GP::TurnStatistic;
  static const engine::ClassInfo& Class();

  GPStatistics() = default;
  GPStatistics(int32_t floorId, int32_t zoneId, double startTimeInMilliseconds);

  void Update(float dt);
  void StartWave(int32_t waveIndex) { _currentWave = waveIndex + 1; }
  // An enemy's turn gets its line at once, a player's at its end.
  void StartCharacterTurn(Long characterIndex, Long numOfBubbleBegin);
  void CharacterTurnStatistic(Long attackDamage, Long combo, Long useSkillId);
  void CharacterDie(Long characterIndex);
  void Retry();
  void OnRestoreEvent();
  void OnEndGameEvent(Long usedTime, Long remainingTime, double currentTime);

  int32_t currentTurn() const { return _currentTurn; }  // enemies' turns count too
  int32_t totalRetry() const { return _totalRetryCount; }
  int32_t restoreCount() const { return _restoreCount; }
  std::string ToJson() const;

 private:
  Long _currentWave, _currentTurn, _currentCharacterIndex, _currentTurnTotalBubble, _isDeadBefore;
  Long _floorId, _zoneId;
  std::vector<TurnStatistic> _charStat;
  std::vector<Long> _deadCharacter, _usedSkillCharacter;  // each once
  Long _timeUsed, _remainingTime, _totalRetryCount, _restoreCount;
  double _startTime = 0, _endTime = 0;  // Unix seconds, as exact as a float
  std::vector<float> _restoreTimes;
  std::vector<std::string> _restoreVersions;
  float _inGamePassedTime = 0;
  bool _isEndAlready = false;
};

}  // namespace GP
