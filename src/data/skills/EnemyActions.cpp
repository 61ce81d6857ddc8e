/*
 * Reads an enemy's skills and the script that picks among them. `EnemyAction` splits the script
 * into lines once, then for each turn collects the lines that fit the turn and the HP and draws
 * one by weight. The choice is kept by turn, so repeated questions get the same answer until a
 * limit is crossed.
 */
#include "data/skills/EnemyActions.h"

#include <algorithm>

#include "data/records/RecordList.h"
#include "foundation/numbers/BattleRandom.h"
#include "foundation/system/Debug.h"

void EnemyActions::SetParam(std::string_view json) {
  Record fields(json, 11);
  fields(id);
  for (SkillData& skill : skill_data) {
    std::vector<int32_t> pair;
    fields(pair);
    // A slot without exactly an id and a level keeps its value, which in a new object is the empty
    // 0.
    if (pair.size() == 2) skill = {pair[0], pair[1]};
  }
}
// Skills behind a gap don't count: the ids 5, 7, 0, 9 give 2. With no empty slot the result is 10.
int32_t EnemyActions::GetValidSkillCount() const {
  auto empty =
      std::find_if(skill_data.begin(), skill_data.end(), [](SkillData skill) { return skill.id == 0; });
  return int32_t(empty - skill_data.begin());
}

void EnemyConditionalActions::SetParam(std::string_view json) {
  Record(json, 2)(id, data);
}

namespace Gorsefin {

using HPType = EnemyActionData::HPType;

DESCRIBE(EnemyActionCache, engine::NoBase, {"Turn", &EnemyActionCache::Turn},
         {"HpRate", &EnemyActionCache::HpRate}, {"ActionNum", &EnemyActionCache::ActionNum})

static constexpr int32_t NotGiven = -2;

// The number in a token such as "[<=50]".
static int32_t NumberIn(std::string_view token) {
  // "[<=50]" becomes "50". An empty "[]" leaves no digits, which is what the fallback `NotGiven`
  // is for.
  std::string digits(token);
  std::erase_if(digits, [](char c) { return std::string_view("[]<>=").find(c) != std::string_view::npos; });
  return MParser::ToInt(digits, NotGiven);
}

static HPType ComparisonIn(std::string_view token) {
  // The longer signs come first, because "<" is also found in "<=".
  constexpr std::pair<std::string_view, HPType> signs[] = {
      {"<=", HPType::OROVER}, {">=", HPType::ORUNDER}, {"<", HPType::OVER}, {">", HPType::UNDER}};
  for (auto [sign, type] : signs)
    if (token.find(sign) != std::string_view::npos) return type;
  return HPType::NONE;
}

// The limit stands on the left of the sign, so "<=50" means 50 <= rate. At exactly 50 percent
// "<=50" holds and "<50" doesn't; a line without a condition holds at any HP.
static bool Holds(const EnemyActionData& line, float rate) {
  switch (line.Hptype) {
    case HPType::OROVER:
      return rate >= float(line.Hp);
    case HPType::ORUNDER:
      return rate <= float(line.Hp);
    case HPType::OVER:
      return rate > float(line.Hp);
    case HPType::UNDER:
      return rate < float(line.Hp);
    case HPType::NONE:
      break;
  }
  return true;
}

EnemyAction::EnemyAction(std::string_view script) {
  std::string text(script);
  std::erase(text, '\r');
  std::vector<std::string> lines = MParser::ToStringArray(text, '\n');
  EachRecord(lines, "an enemy's script", [this](std::string_view line) { _ReadLine(line); });
  Debug::Assert(!_Data.empty(), "行動条件のデータがないです。");
  _Mod = _Data.empty() ? NotGiven : _Data[0].Mod;
}

void EnemyAction::_ReadLine(std::string_view line) {
  std::string text(line);
  // With colons as commas, the header's example splits into "2=mod", "[3]", "HP", "[<=50]", "[1]",
  // "[100]" and an empty seventh behind the last comma. Six are enough to read the line.
  std::replace(text.begin(), text.end(), ':', ',');
  std::vector<std::string> tokens = MParser::ToStringArray(text, ',');
  Debug::Assert(tokens.size() == 7, "解析エラー（分割数が正しくないです）：" + std::string(line));
  if (tokens.size() < 6) return;
  std::string_view turn = tokens[0];
  _Data.push_back({.Turn = MParser::ToInt(turn.substr(0, turn.find('='))),
                   .Mod = NumberIn(tokens[1]),
                   .Hptype = ComparisonIn(tokens[3]),
                   .Hp = NumberIn(tokens[3]),
                   .ActionNum = NumberIn(tokens[4]),
                   .ActionRate = NumberIn(tokens[5])});
}

bool EnemyAction::_Crossed(int32_t turn, float before, float now) const {
  return std::any_of(_Data.begin(), _Data.end(), [=](const EnemyActionData& line) {
    auto limit = float(line.Hp);
    // Lines without an HP condition carry `NotGiven` and are left out. With a limit of 50, a
    // change from 60 to 40 counts as crossed.
    return line.Turn == turn && line.Hp >= 1 &&
           ((before < limit && now > limit) || (before > limit && now < limit));
  });
}

int32_t EnemyAction::GetAction(int32_t turn, Long hp, Long hpmax) {
  float rate = float(hp) * 100 / float(hpmax);
  auto known = enemyActionCache.find(turn);
  if (known != enemyActionCache.end() && !_Crossed(turn, known->second.HpRate, rate))
    return known->second.ActionNum;

  // Maps the turn into the cycle: with a cycle of 3, turn 5 gives (5 - 1) % 3 + 1 = 2. Without a
  // cycle a line applies in its own turn alone.
  int32_t lineTurn = _Mod >= 1 ? (turn - 1) % _Mod + 1 : turn;
  std::vector<const EnemyActionData*> lines;
  int32_t sum = 0;
  for (const EnemyActionData& line : _Data)
    if (line.Turn == lineTurn && Holds(line, rate)) {
      lines.push_back(&line);
      sum += line.ActionRate;
    }
  int32_t action = 0;
  // A single line is taken whatever its weight, and without a draw from the shared battle random
  // numbers.
  if (lines.size() == 1) {
    action = lines[0]->ActionNum;
  } else if (sum > 0) {
    int32_t drawn = GP::BattleRandom::Shared().Range(0, sum);
    for (const EnemyActionData* line : lines) {
      // With the weights 30 and 70, a draw of 45 passes the first line, becomes 15 and falls into
      // the second.
      if (drawn < line->ActionRate) {
        action = line->ActionNum;
        break;
      }
      drawn -= line->ActionRate;
    }
  }
  // Stored under the real turn, not the one in the cycle, so the next round of the cycle chooses
  // anew.
  enemyActionCache[turn] = {turn, rate, action};
  return action;
}

}  // namespace Gorsefin
