/*
 * Turns the server's description of a battle into waves of enemies, and short records into
 * challenges and limitations. FloorData::FromJson builds the waves from the reply to entering a
 * battle; the floor's id and challenges are left for the caller to set.
 */
#include "data/stages/FloorData.h"

#include "data/records/RecordList.h"
#include "data/stages/BattleReplies.h"
#include "foundation/text/Locale.h"

using Common::Locale;
using Game::BattleChallengeType;

DESCRIBE(FloorChallenge, engine::NoBase, {"type", &FloorChallenge::type},
         {"values", &FloorChallenge::_values})
DESCRIBE(WaveData, engine::NoBase, {"waveId", &WaveData::waveId}, {"enemies", &WaveData::_enemies},
         {"remainHps", &WaveData::_remainHps}, {"obstableId", &WaveData::obstableId},
         {"BubblePattern", &WaveData::BubblePattern}, {"ConditionId", &WaveData::ConditionId},
         {"ActionId", &WaveData::ActionId})
DESCRIBE(FloorData, engine::NoBase, {"floorId", &FloorData::floorId}, {"waves", &FloorData::waves},
         {"challenges", &FloorData::challenges})

std::shared_ptr<FloorChallenge> FloorChallenge::FromJson(std::string_view json, char separator) {
  if (json.empty()) return nullptr;
  auto challenge = std::make_shared<FloorChallenge>();
  Record fields(json, separator);
  // The first field is the type and the rest are its values: with ',' as separator, "3,5,2" gives
  // type 3 and the values 5 and 2.
  fields(challenge->type);
  while (fields.HasMore()) fields(challenge->_values.emplace_back());
  return challenge;
}

std::string FloorChallenge::GetDetails() const {
  // Relies on the order of the enum: types outside this range have no text.
  if (type < BattleChallengeType::ELIMINATE || type > BattleChallengeType::SPECIFIC_COMBO) return "";
  std::string key = "BATTLE_CHALLENGE_" + std::to_string(int32_t(type));
  // A value that the record lacks reads as a default Long, so a short record cannot reach past the
  // end.
  auto value = [this](size_t i) { return i < _values.size() ? _values[i] : Long(); };
  if (type == BattleChallengeType::ELIMINATE) return Locale::Get(key);
  // For these two types the second value is an element, shown by its word.
  if (type == BattleChallengeType::ABSORB || type == BattleChallengeType::SPECIFIC_COMBO)
    return Locale::Get(key, "@VAL1", value(0), "@VAL2", Locale::GetWord(Game::Element(int32_t(value(1)))));
  return Locale::Get(key, "@VAL1", value(0));
}

// Reads like a challenge, but with the separator that Record uses by default. An empty text gives
// null.
std::shared_ptr<FloorLimitation> FloorLimitation::FromJson(std::string_view json) {
  if (json.empty()) return nullptr;
  auto limitation = std::make_shared<FloorLimitation>();
  Record fields(json);
  fields(limitation->type);
  while (fields.HasMore()) fields(limitation->values.emplace_back());
  return limitation;
}

// The two lists grow together, so one index finds an enemy and its remaining health.
void WaveData::AddEnemyData(std::shared_ptr<Hero> enemy, int32_t remainHp) {
  _enemies.push_back(std::move(enemy));
  _remainHps.push_back(remainHp);
}

std::shared_ptr<FloorData> FloorData::FromJson(const Server::Json::BattleEnterJson::Data& data) {
  if (data.waveList.empty()) return nullptr;
  auto floor = std::make_shared<FloorData>();
  for (const auto& json : data.waveList) {
    auto wave = std::make_shared<WaveData>();
    // Counted before the wave is added, so the first one gets 1.
    wave->waveId = int32_t(floor->waves.size()) + 1;
    EachRecord(json.enemy, "enemy", [&](std::string_view record) {
      Hero::Enemy enemy = Hero::FromEnemyJson(record, '|');
      wave->AddEnemyData(enemy.hero, enemy.remainHp);
      // These four belong to the wave but come with every enemy, so the last record decides. A
      // wave without enemies keeps them at 0.
      wave->obstableId = enemy.obstacleId;
      wave->BubblePattern = enemy.bubblePattern;
      wave->ConditionId = enemy.conditionId;
      wave->ActionId = enemy.actionId;
    });
    floor->AddWaveData(std::move(wave));
  }
  return floor;
}
