/*
 * Gathers the figures of a battle and writes them out as JSON. Starting a turn notes who acts and
 * with how many bubbles; finishing it joins these notes with the damage, combo and skill into one
 * line, so the start has to come first. Retries, deaths, restores and the end are counted beside
 * the lines, and ToJson() puts the totals before the list of turns.
 */
#include "battle/entry/GPStatistics.h"

#include <algorithm>
#include <cstdio>

#include "app/SystemInformation.h"
#include "data/game/GameConst.h"
#include "engine/objects/ClassInfo.h"
#include "foundation/numbers/NumberText.h"
#include "foundation/time/ServerTime.h"

namespace GP {

using Turn = TurnStatistic;
DESCRIBE(TurnStatistic, engine::NoBase, {"wave", &Turn::wave}, {"turn", &Turn::turn},
         {"characterIndex", &Turn::characterIndex}, {"attackDamage", &Turn::attackDamage},
         {"combo", &Turn::combo}, {"activeSkillUsed", &Turn::activeSkillUsed},
         {"totalBubbleBegin", &Turn::totalBubbleBegin}, {"isDeadBefore", &Turn::isDeadBefore})

using Self = GPStatistics;
// Includes the notes on the running turn, not just finished lines, so a restored battle can go on
// counting from there. A member added to the class needs an entry here to be saved as well.
DESCRIBE(GPStatistics, engine::NoBase, {"currentWave", &Self::_currentWave},
         {"currentTurn", &Self::_currentTurn}, {"currentCharacterIndex", &Self::_currentCharacterIndex},
         {"currentTurnTotalBubble", &Self::_currentTurnTotalBubble}, {"isDeadBefore", &Self::_isDeadBefore},
         {"floorId", &Self::_floorId}, {"zoneId", &Self::_zoneId}, {"charStat", &Self::_charStat},
         {"deadCharacter", &Self::_deadCharacter}, {"usedSkillCharacter", &Self::_usedSkillCharacter},
         {"timeUsed", &Self::_timeUsed}, {"remainingTime", &Self::_remainingTime},
         {"totalRetryCount", &Self::_totalRetryCount}, {"restoreCount", &Self::_restoreCount},
         {"startTime", &Self::_startTime}, {"endTime", &Self::_endTime},
         {"restoreTimes", &Self::_restoreTimes}, {"restoreVersions", &Self::_restoreVersions},
         {"inGamePassedTime", &Self::_inGamePassedTime}, {"isEndAlready", &Self::_isEndAlready})

namespace {

// A float holds 24 significant bits, so Unix seconds around 1.7 billion are rounded to multiples
// of 128.
float Seconds(double milliseconds) {
  return static_cast<float>(milliseconds / 1000);
}

std::string TwoDecimals(double number) {
  char text[64];
  std::snprintf(text, sizeof text, "%.2f", number);
  return text;
}

void AddOnce(std::vector<Long>& list, Long value) {
  if (std::ranges::find(list, value) == list.end()) list.push_back(value);
}

}  // namespace

GPStatistics::GPStatistics(int32_t floorId, int32_t zoneId, double startTimeInMilliseconds)
    : _floorId(floorId), _zoneId(zoneId), _startTime(Seconds(startTimeInMilliseconds)) {}

void GPStatistics::Update(float dt) {
  // The clock stands still once the end has been recorded.
  if (!_isEndAlready) _inGamePassedTime += dt;
}

void GPStatistics::StartCharacterTurn(Long characterIndex, Long numOfBubbleBegin) {
  _currentCharacterIndex = characterIndex;
  _currentTurnTotalBubble = numOfBubbleBegin;
  ++_currentTurn;
  // Must follow the assignments above, because the line is built from them. An enemy's line has 0
  // for damage, combo and skill.
  if (characterIndex == Game::Const::GP::StatisticsEnemyIndex) CharacterTurnStatistic(0, 0, 0);
}

void GPStatistics::CharacterTurnStatistic(Long attackDamage, Long combo, Long useSkillId) {
  // A skill id of 0 means that none was used. A character counts once, however many skills it
  // uses.
  if (useSkillId != 0) AddOnce(_usedSkillCharacter, _currentCharacterIndex);
  // The values are matched to the fields of TurnStatistic by position, so both orders have to
  // change together.
  _charStat.push_back({_currentWave, _currentTurn, _currentCharacterIndex, attackDamage, combo, useSkillId,
                       _currentTurnTotalBubble, _isDeadBefore});
}

void GPStatistics::CharacterDie(Long characterIndex) {
  AddOnce(_deadCharacter, characterIndex);
}

void GPStatistics::Retry() {
  ++_totalRetryCount;
  // Stays set for the rest of the battle: lines written from now on carry 1, earlier ones keep
  // what they had.
  _isDeadBefore = 1;
}

void GPStatistics::OnRestoreEvent() {
  // The count and both lists grow together; ToJson() pairs a time with a version by their index.
  ++_restoreCount;
  _restoreTimes.push_back(Seconds(Common::ClientTime::UnixTimestampNowMilliseconds()));
  _restoreVersions.push_back(CV::SystemInformation::version());
}

void GPStatistics::OnEndGameEvent(Long usedTime, Long remainingTime, double currentTime) {
  _timeUsed = usedTime;
  _remainingTime = remainingTime;
  _endTime = Seconds(currentTime);
  _isEndAlready = true;
}

std::string GPStatistics::ToJson() const {
  std::string restores;
  // The shorter list sets the limit, so lists of unequal length are not read past their end. Two
  // restores give "time,version|time,version".
  for (size_t i = 0; i < std::min(_restoreTimes.size(), _restoreVersions.size()); ++i)
    restores += (i ? "|" : "") + TwoDecimals(_restoreTimes[i]) + "," + _restoreVersions[i];

  const std::pair<const char*, std::string> members[] = {
      {"floorId", _floorId.ToString()},
      {"zoneId", _zoneId.ToString()},
      {"timeUsed", _timeUsed.ToString()},
      {"remainingTime", _remainingTime.ToString()},
      {"countOfDeadCharacter", std::to_string(_deadCharacter.size())},
      {"countOfUsedSkillCharacter", std::to_string(_usedSkillCharacter.size())},
      {"totalDieCount", std::to_string(_deadCharacter.size())},
      {"totalRetryCount", _totalRetryCount.ToString()},
      {"restoreCount", _restoreCount.ToString()},
      {"clientStartTime", TwoDecimals(_startTime)},
      {"clientEndTime", TwoDecimals(_endTime)},
      {"clientRestoreTimes", restores},
      {"clientGameTime", FloatText(_inGamePassedTime)}};
  std::string json = "{";
  // Every value is quoted, numbers too. Each member leaves a comma behind it, which is why "waves"
  // can follow directly.
  for (const auto& [name, value] : members) json += "\"" + std::string(name) + "\":\"" + value + "\",";

  json += "\"waves\":[";
  for (const TurnStatistic& line : _charStat) {
    // The first line is recognised by its address; all others get a comma in front.
    json += &line == _charStat.data() ? "\"" : ",\"";
    // Wave 1, turn 3, character 0, damage 500, combo 4, no skill, 20 bubbles and no retry so far
    // become "1|3|0|500|4|0|20|0". The position alone tells the reader what a number means, so the
    // order must stay.
    for (Long value : {line.wave, line.turn, line.characterIndex, line.attackDamage, line.combo,
                       line.activeSkillUsed, line.totalBubbleBegin})
      json += value.ToString() + "|";
    json += line.isDeadBefore.ToString() + "\"";
  }
  return json + "]}";
}

}  // namespace GP
