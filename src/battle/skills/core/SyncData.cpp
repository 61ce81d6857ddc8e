#include "battle/skills/core/SyncData.h"

#include "engine/objects/ClassInfo.h"
#include "engine/platform/Log.h"
#include "engine/platform/Pending.h"

namespace GP {

DESCRIBE(SyncData, engine::NoBase, {"boolData", &SyncData::_boolData}, {"longData", &SyncData::_longData},
         {"floatData", &SyncData::_floatData}, {"intData", &SyncData::_intData})
DESCRIBE(CharacterSyncData, engine::NoBase, {"hp", &CharacterSyncData::hp}, {"mp", &CharacterSyncData::mp},
         {"dieTimePassed", &CharacterSyncData::dieTimePassed},
         {"createdSecond", &CharacterSyncData::createdSecond},
         {"passiveSkillData", &CharacterSyncData::passiveSkillData},
         {"activeSkillData", &CharacterSyncData::activeSkillData},
         {"statusData", &CharacterSyncData::statusData})
DESCRIBE(SyncDatas, engine::NoBase, {"characterData", &SyncDatas::characterData})

void ReportSkippedRecord(std::string_view whatIsWrong) {
  engine::Log::Warning("A record of the battle is skipped, wrong is " + std::string(whatIsWrong));
}

bool SyncData::GetBoolData() {
  return _boolCounter < _boolData.size() && _boolData[_boolCounter++];
}

Long SyncData::GetLongData() {
  return _longCounter < _longData.size() ? _longData[_longCounter++] : Long(1);
}

float SyncData::GetFloatData() {
  return _floatCounter < _floatData.size() ? _floatData[_floatCounter++] : 1;
}

int32_t SyncData::GetIntData(bool moveCounter) {
  if (_intCounter >= _intData.size()) return 1;
  return _intData[moveCounter ? _intCounter++ : _intCounter];
}

CharacterSyncData::CharacterSyncData(int32_t hp_, int32_t mp_, int32_t dieTimePassed_, int32_t createdSecond_,
                                     std::vector<SyncData> passive, std::vector<SyncData> active,
                                     std::vector<SyncData> status)
    : hp(hp_),
      mp(mp_),
      dieTimePassed(dieTimePassed_),
      createdSecond(createdSecond_),
      passiveSkillData(std::move(passive)),
      activeSkillData(std::move(active)),
      statusData(std::move(status)) {}

SyncDatas::SyncDatas(GPMainLogic*) {
  PENDING("the snapshot of a battle's characters");
}

void SyncDatas::Restore(GPMainLogic*, bool) const {
  PENDING("restoring a battle's characters");
}

}  // namespace GP
