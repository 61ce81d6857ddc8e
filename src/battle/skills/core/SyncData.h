#pragma once

#include <string_view>
#include <vector>

#include "foundation/numbers/Long.h"

namespace engine {
class ClassInfo;
}

// The state of a battle's characters, as it is stored at each turn and sent to the other devices.
namespace GP {

class Character;
class GPMainLogic;

// Records come from files and other devices. One that can't be right is skipped, with this line in the log.
void ReportSkippedRecord(std::string_view whatIsWrong);

// The state of one skill or status. Its nodes read their values back in the order in which they wrote them;
// each type has a list of its own. Past the end come false and 1.
class SyncData {
 public:
  static const engine::ClassInfo& Class();

  void SetBoolData(bool value) { _boolData.push_back(value); }
  void SetLongData(Long value) { _longData.push_back(value); }
  void SetFloatData(float value) { _floatData.push_back(value); }
  void SetIntData(int32_t value) { _intData.push_back(value); }

  bool GetBoolData();
  Long GetLongData();
  float GetFloatData();
  int32_t GetIntData(bool moveCounter = true);

  const std::vector<uint8_t>& ForSerializeBoolList() const { return _boolData; }
  const std::vector<Long>& ForSerializeLongList() const { return _longData; }
  const std::vector<float>& ForSerializeFloatList() const { return _floatData; }
  const std::vector<int32_t>& ForSerializeIntList() const { return _intData; }

  bool operator==(const SyncData&) const = default;

 private:
  std::vector<uint8_t> _boolData;
  std::vector<Long> _longData;
  std::vector<float> _floatData;
  std::vector<int32_t> _intData;
  size_t _boolCounter = 0, _longCounter = 0, _floatCounter = 0, _intCounter = 0;
};

struct CharacterSyncData {
  static const engine::ClassInfo& Class();

  CharacterSyncData() = default;
  explicit CharacterSyncData(const Character*) {}
  CharacterSyncData(int32_t hp, int32_t mp, int32_t dieTimePassed, int32_t createdSecond,
                    std::vector<SyncData> passive, std::vector<SyncData> active,
                    std::vector<SyncData> status);

  bool operator==(const CharacterSyncData&) const = default;

  int32_t hp = 0, mp = 0;
  int32_t dieTimePassed = 0;  // -1 for a living player
  int32_t createdSecond = 0;
  // One record for each. The sets that restore from them read copies, so that they can be applied again.
  std::vector<SyncData> passiveSkillData, activeSkillData, statusData;
};

// All characters: the enemies of the wave, then the players.
struct SyncDatas {
  static const engine::ClassInfo& Class();

  SyncDatas() = default;
  // Also stores the turns that each has had, and the enemies' action caches, in the battle's progress.
  explicit SyncDatas(GPMainLogic* gp);

  void Restore(GPMainLogic* gp, bool isCheckError) const;

  bool operator==(const SyncDatas&) const = default;

  std::vector<CharacterSyncData> characterData;
};

}  // namespace GP
