/*
 * Reads a text of keys and numbers into one shared map and builds the characters and waves of a
 * debug battle from it. InitForTestData loads the text and then calls InitFromConfig, whose record
 * constructors look up their own values, so the config has to be read before a record is made.
 * Where no key matches, the defaults given in the code stay.
 */
#include "battle/flow/data/GPTesting.h"

#include <algorithm>

#include "battle/flow/data/GPData.h"
#include "engine/objects/Global.h"
#include "engine/resources/Resources.h"
#include "foundation/numbers/NumberText.h"
#include "foundation/system/Debug.h"

namespace GP {

namespace {

engine::Global<std::map<std::string, std::vector<int32_t>>> config;

// How long the literal at the start of the text is. In a verbatim one a backslash is a plain character.
size_t LiteralLength(std::string_view text, bool verbatim) {
  // The length counts both quotes: "a\"b" gives 6, because the step after the backslash passes
  // over the inner quote. An ordinary literal that meets a line end first counts as unclosed.
  for (size_t i = 1; i < text.size(); ++i) {
    if (text[i] == text[0]) return i + 1;
    if (verbatim) continue;
    if (text[i] == '\n') break;
    if (text[i] == '\\') ++i;
  }
  return 1;  // a lone quote
}

std::string WithoutComments(std::string_view text) {
  std::string kept;
  while (!text.empty()) {
    size_t length = 1;
    if (text.starts_with("//")) {
      // The line end itself is kept, since ReadConfig splits on it and the next key would
      // otherwise join this line.
      length = std::min(text.find('\n'), text.size());
    } else if (size_t end = text.starts_with("/*") ? text.find("*/", 2) : text.npos; end != text.npos) {
      length = end + 2;
    } else {
      if (text[0] == '"' || text[0] == '\'') length = LiteralLength(text, kept.ends_with('@'));
      kept += text.substr(0, length);
    }
    text.remove_prefix(length);
  }
  return kept;
}

std::vector<std::string_view> Tokens(std::string_view text, std::string_view separators) {
  std::vector<std::string_view> tokens;
  // The tokens are views into `text`, which has to outlive them. Runs of separators are skipped,
  // so no token is empty.
  for (size_t start = 0; (start = text.find_first_not_of(separators, start)) != text.npos;) {
    tokens.push_back(text.substr(start, text.find_first_of(separators, start) - start));
    start += tokens.back().size();
  }
  return tokens;
}

const std::vector<int32_t>* Find(const std::string& key, int32_t wave, int32_t index,
                                 std::initializer_list<std::string> endings) {
  // With wave 1, index 0 and the endings "_2" and "", a key K is tried as 1K0_2, 1K0, 1K_2, 1K,
  // K0_2, K0, K_2, K: a matching wave outranks a matching index. -1 is tried as text like any
  // other number. The pointer holds until the config is read again.
  for (const std::string& front : {std::to_string(wave), std::string()})
    for (const std::string& back : {std::to_string(index), std::string()})
      for (const std::string& ending : endings)
        if (auto found = config->find(front + key + back + ending); found != config->end())
          return &found->second;
  return nullptr;
}

// The keys of players and enemies differ in their first word.
void ReadCharacter(GPCharacterData& data, const std::string& side, int32_t wave, int32_t mp, int32_t cd) {
  auto number = [&](const char* name, int32_t value) {
    GPTesting::GetVal(side + name, wave, data.index, value);
    return value;
  };
  auto list = [&](const char* name, int32_t index2) {
    std::vector<int32_t> values;
    GPTesting::GetVal(side + name, wave, data.index, values, index2);
    return values;
  };
  data.monsterID = number("MonsterID", 1);
  data.gender = number("Gender", 1);
  data.SetParam(number("HP", 1000), number("Atk", 100), number("AtkSpeed", 10), number("Element", 1));
  data.activeSkillInfo.emplace_back(number("AcitiveSkillID", 0), list("ActiveSkillArgs", 0),
                                    number("AcitiveSkillMP", mp), number("AcitiveSkillCD", cd), 0);
  int32_t k = 0;
  // Passive skill k takes the arguments whose key ends in "_k", or else the list without that
  // ending, which several skills can share.
  for (int32_t id : list("PassiveSkillIDs", -1)) {
    data.passiveSkillInfo.emplace_back(id, list("PassiveSkillArgs", k), k + 1);
    ++k;
  }
}

}  // namespace

std::map<std::string, std::vector<int32_t>>& GPTesting::data() {
  return *config;
}

void GPTesting::ReadConfigFile() {
  // If there is no text to read, "1" takes its place: a key without numbers, which ReadConfig
  // drops, so the config is empty and the defaults apply.
  ReadConfig(engine::Resources::ReadFile("GPTestingResources/GPTestingData.txt").value_or("1"));
}

void GPTesting::ReadConfig(std::string_view text) {
  std::string lines = WithoutComments(text);
  if (lines.size() > 2 && lines.starts_with("**")) Debug::LogError("failed to load gp testing text");
  lines = lines.substr(0, lines.find("**"));

  config->clear();
  for (std::string_view line : Tokens(lines, "\n")) {
    std::vector<std::string_view> tokens = Tokens(line, " ,\t=;");
    std::vector<int32_t> values;
    for (size_t i = 1; i < tokens.size(); ++i)
      if (auto value = ReadNumber<int32_t>(tokens[i])) values.push_back(*value);
    // Lines without a number are dropped. This keeps blank lines from reaching tokens[0], and
    // GetVal's front() relies on no stored list being empty.
    if (values.empty()) continue;
    std::string key(tokens[0]);
    // emplace does not overwrite, so the first of two equal keys stays.
    if (!config->emplace(key, std::move(values)).second)
      Debug::LogError("have duplicated key in GPConfig file " + key);
  }
}

bool GPTesting::GetVal(const std::string& key, int32_t wave, int32_t index, int32_t& v) {
  const std::vector<int32_t>* found = Find(key, wave, index, {""});
  if (found) v = found->front();
  return found;
}

bool GPTesting::GetVal(const std::string& key, int32_t wave, int32_t index, std::vector<int32_t>& v,
                       int32_t index2) {
  const std::vector<int32_t>* found = Find(key, wave, index, {"_" + std::to_string(index2), ""});
  if (found) v = *found;
  return found;
}

// ---- The records of a debug battle

GPPlayerData::GPPlayerData(int32_t index_, int32_t arrayIndex_) : arrayIndex(arrayIndex_) {
  // The index has to be set before ReadCharacter, which builds the keys from it.
  characterID = index = index_;
  ReadCharacter(*this, "player", -1, 1, 1);
}

GPEnemyData::GPEnemyData(int32_t wave_, int32_t index_) : wave(wave_) {
  index = index_;
  characterID = PlayerSlots + index;
  ReadCharacter(*this, "enemy", wave, 40, 10);
  remainHp = hp;
}

GPWaveData::GPWaveData(int32_t wave_) : wave(wave_) {
  int32_t numEnemy = 1;
  GPTesting::GetVal("numEnemy", wave, -1, numEnemy);
  for (int32_t i = 0; i < numEnemy; ++i) enemyData.emplace_back(wave, i);
}

void GPData::InitForTestData() {
  GPTesting::ReadConfigFile();
  InitFromConfig();
}

void GPData::InitFromConfig() {
  static constexpr std::pair<const char*, const char*> skillTexts[] = {
      {"攻撃のエフェクト", "攻撃力の200％のダメージを与える"},
      {"回復のエフェクト", "味方全体のHPを攻擊力の250％で回復"},
      {"玉が増える", "光屬性の玉を10個増やす"},
      {"攻撃力アップのエフェクト", "味方全体の攻撃力を10秒の間50％アップ"}};

  *this = {};
  obstacleID = -1;
  GPTesting::GetVal("obstacle", obstacleID);
  GPTesting::GetVal("sceneID", sceneID);

  std::vector<int32_t> slots = {0, 1, 2, 3};
  GPTesting::GetVal("usePlayerIndexes", -1, slots, -1);
  for (int32_t slot : slots) {
    // The slot chooses the keys, the position the place in the team: with slots {3, 1}, the first
    // player reads "playerHP3" but has arrayIndex 0 and the first skill text.
    size_t position = playerDatas.size();
    GPPlayerData& player = playerDatas.emplace_back(slot, static_cast<int32_t>(position));
    if (position < std::size(skillTexts))
      player.activeSkillInfo.front().UpdateDesc(skillTexts[position].first, skillTexts[position].second);
  }

  int32_t numWave = 3;
  GPTesting::GetVal("numWave", numWave);
  // Waves count from 0, so "0numEnemy" sets the enemies of the first one.
  for (int32_t wave = 0; wave < numWave; ++wave) waveDatas.emplace_back(wave);
  newObstacleID.assign(waveDatas.size(), obstacleID);
}

}  // namespace GP
