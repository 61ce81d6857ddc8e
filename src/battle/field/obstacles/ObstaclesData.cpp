/*
 * Turns the built text of a wave's layout into blocks, spawn areas and fever settings, and hashes
 * that text. Load fetches the asset and hands it to Read, which cuts it into sections, lines and
 * fields with Pieces; each record then parses its own fields. Damage travels as
 * std::invalid_argument, which Load turns into a logged error and an emptied object. The pieces
 * are views into the text, so it must stay alive until Read is done.
 */
#include "battle/field/obstacles/ObstaclesData.h"

#include <stdexcept>

#include "app/resource/ResourceManager.h"
#include "battle/presentation/ZLayer.h"
#include "engine/resources/TextAsset.h"
#include "engine/text/Unicode.h"
#include "foundation/numbers/NumberText.h"
#include "foundation/system/Debug.h"

namespace {

using Fields = ObstacleData::Fields;

// What no sound layout comes near.
constexpr int32_t MostTiles = 100, HighestRate = 10'000, MostBubbles = 255;
constexpr size_t MostAreas = 255;

void Require(bool condition, const char* what) {
  if (!condition) throw std::invalid_argument(what);
}

// Empty pieces are dropped: "a||b" gives two, and the fields after a gap move up. Without a
// further separator, find gives npos, which is cut down to the text's size.
std::vector<std::string_view> Pieces(std::string_view text, char separator) {
  std::vector<std::string_view> pieces;
  for (size_t start = 0, end = 0; start < text.size(); start = end + 1) {
    end = std::min(text.find(separator, start), text.size());
    if (end > start) pieces.push_back(text.substr(start, end - start));
  }
  return pieces;
}

template <class N>
N NumberAt(Fields fields, size_t index) {
  std::optional<N> number = index < fields.size() ? ReadNumber<N>(fields[index]) : std::nullopt;
  Require(number.has_value(), "a number is missing");
  return *number;
}

ObstacleData::Keys ReadKeys(Fields entry) {
  ObstacleData::Keys keys;
  // Piece 0 is the letter and the keys follow in fours: nine pieces give keys at 1 and 5. A
  // remainder of less than four is ignored.
  for (size_t i = 1; i + 3 < entry.size(); i += 4) {
    engine::Curve::Key key{NumberAt<float>(entry, i), NumberAt<float>(entry, i + 1),
                           NumberAt<float>(entry, i + 2), NumberAt<float>(entry, i + 3)};
    Require(keys.empty() || key.time > keys.back().time, "the times of a movement must rise");
    keys.push_back(key);
  }
  return keys;
}

// Sums in uint32_t because the hash has to wrap, and signed overflow is undefined. "ab" gives 97 *
// 31 + 98 = 3105.
int32_t Hash32(std::u16string_view text) {
  uint32_t hash = 0;
  for (char16_t unit : text) hash = hash * 31 + unit;
  return static_cast<int32_t>(hash);
}

// 64 bits hold the weighted halves without overflow. "ab" returns early with 3105 + 3105 % 13 =
// 3116; five units split into two and three.
int64_t HashOf(std::u16string_view text) {
  int64_t hash = Hash32(text);
  hash += hash % 13;
  if (text.size() < 4) return hash;
  size_t half = text.size() / 2;
  hash += 9 * int64_t{Hash32(text.substr(0, half))} + 99 * int64_t{Hash32(text.substr(half))};
  return hash + static_cast<int32_t>(hash) % 19;
}

}  // namespace

ObstacleData::ObstacleData(Fields data)
    : type(ObstacleType{NumberAt<int32_t>(data, 0)}), obstacleLength(NumberAt<int32_t>(data, 1)) {
  Require(type >= ObstacleType::Square && type <= ObstacleType::ChildSL, "an unknown kind of block");
  Require(obstacleLength <= MostTiles, "a block is too long");
  // Both NumberAt calls have thrown by now if a field was absent, so subspan(2) stays in range.
  // Entries apply in order, and a repeated letter replaces the earlier one.
  for (std::string_view entry : data.subspan(2)) SetDataEntry(Pieces(entry, ' '));
}

// Skips an entry with an unknown letter or a longer first piece, but throws if a known letter
// lacks a number that it needs.
void ObstacleData::SetDataEntry(Fields data) {
  if (data.empty() || data[0].size() != 1) return;
  auto real = [data](size_t index) { return NumberAt<float>(data, index); };
  switch (data[0][0]) {
    case 'n':
      scale = {real(1), real(2), 1};
      position = {real(3), real(4), GP::ZLayer2D::obstacle};
      angle = real(5);
      break;
    case 'v':
      points.clear();
      for (size_t i = 1; i + 1 < data.size(); i += 2) points.emplace_back(real(i), real(i + 1));
      break;
    case 'r':
      rotateAnimKeys = ReadKeys(data);
      break;
    case 'x':
      translateXAnimKeys = ReadKeys(data);
      break;
    case 'y':
      translateYAnimKeys = ReadKeys(data);
      break;
    case 'a':
      anchor = NumberAt<int32_t>(data, 1);
      break;
    case 'b':
      isAnimBasedOnGPTime = true;
      break;
    case 'c':
      zIndex = NumberAt<int32_t>(data, 1);
      break;
    case 'd':
      maxHP = NumberAt<int32_t>(data, 1);
      break;
    case 'e':
      addStatusType = ObstacleAddStatusType{NumberAt<int32_t>(data, 1)};
      Require(
          addStatusType >= ObstacleAddStatusType::Atk && addStatusType <= ObstacleAddStatusType::RecoverMP,
          "an unknown status");
      break;
    default:
      break;
  }
}

bool ObstaclesData::Load(int32_t id) {
  if (id < 0) return false;
  std::string path = "ObstacleData/" + std::to_string(id);
  auto asset = CV::ResourceManager::GetInstance()->Load<engine::TextAsset>(path, true);
  if (!asset) return false;
  try {
    Read(asset->text);
    return true;
  } catch (const std::invalid_argument& error) {
    // Read may have filled part of the object before it threw, hence the reset.
    engine::Log::Error(path + " is damaged: " + error.what());
    *this = {};
    return false;
  }
}

void ObstaclesData::Read(std::string_view text) {
  *this = {};
  _hash = HashOf(engine::Unicode::ToUtf16(text));
  std::vector<std::string_view> sections = Pieces(text, '\r');
  Require(!sections.empty(), "it is empty");
  // Pieces drops empty sections, so "~" keeps the later ones at their index. A section absent from
  // the end reads as no lines.
  auto lines = [&sections](size_t index) {
    return Pieces(index < sections.size() && sections[index] != "~" ? sections[index] : "", '\n');
  };

  for (std::string_view line : lines(0)) data.emplace_back(Pieces(line, '|'));
  for (std::string_view line : lines(1)) {
    const BubbleControlData& area = bubbleControlData.emplace_back(Pieces(line, '|'));
    Require(area.rate >= 0 && area.rate <= HighestRate, "a spawn area's rate is out of range");
    Require(area.normalMinNum <= MostBubbles && area.gimmickMinNum <= MostBubbles, "too many bubbles");
    Require(bubbleControlData.size() < MostAreas, "too many spawn areas");
  }
  for (std::string_view line : lines(2)) {
    std::vector<std::string_view> fields = Pieces(line, '|');
    if (fields.size() < 2) continue;
    StageSettingKey key{NumberAt<int32_t>(fields, 0)};
    Require(stageSettings.emplace(key, NumberAt<int32_t>(fields, 1)).second, "a setting stands twice");
  }
}

float ObstaclesData::FeverPoints(StageSettingKey key) const {
  // A stored 150 gives 1.5.
  auto found = stageSettings.find(key);
  return found == stageSettings.end() ? 1 : static_cast<float>(found->second) / 100;
}
