/*
 * Creates players' skills from their info and connects each player with the set built for that
 * slot. Create asks the table for a tree, replaces an unknown one by an empty skill and then hands
 * over the info. The sets of a Player come from the skill cache, which must be filled before they
 * are constructed.
 */
#include "battle/skills/player/PlayerSkills.h"

#include "battle/flow/characters/Player.h"
#include "battle/flow/data/GPData.h"
#include "battle/skills/core/SkillCache.h"
#include "foundation/system/Debug.h"

namespace GP {

namespace {

const PlayerSkillCache& CacheOf(const GPPlayerData& playerData) {
  const auto& cache =
      SkillCacheHandler::GetInstance()->playerSkillCache.at(static_cast<size_t>(playerData.index));
  // An empty slot means a wrong order of calls, so it throws instead of giving a player without
  // skills.
  if (!cache) throw std::logic_error("the skills of this player were not built");
  return *cache;
}

}  // namespace

std::shared_ptr<PlayerActSkill> PlayerActSkill::Create(const GPActiveSkillInfo& info) {
  std::shared_ptr<PlayerActSkill> skill = _NewSkill(info.id);
  if (!skill) {
    GPErrorHandle::Log(GPErrorHandle::ActiveSkillOutOfRange, " id: " + std::to_string(info.id));
    skill = std::make_shared<EmptyActiveSkill>();
  }
  // The substitute gets the info too. The random sequence set here is provisional, as _Init
  // chooses by the owner's slot.
  skill->_SetInfo(info, SkillType::ActiveSkill, RandLib::Sequence::ActiveSkill1);
  return skill;
}

void PlayerActSkill::_Init() {
  _UseSequenceOfSlot(RandLib::Sequence::ActiveSkill1, _character->index());
  ActSkill::_Init();
}

std::shared_ptr<PlayerPassiveSkill> PlayerPassiveSkill::Create(const GPPassiveSkillInfo& info) {
  std::shared_ptr<PlayerPassiveSkill> skill = _NewSkill(info.id);
  if (!skill) {
    GPErrorHandle::Log(GPErrorHandle::PassiveSkillOutOfRange, "for player, id: " + std::to_string(info.id));
    skill = std::make_shared<EmptyPlayerPassSkill>();
  }
  skill->_isGoldenSkill = info.isGoldenSkill;
  skill->_SetInfo(info, SkillType::PlayerPassiveSkill, RandLib::Sequence::None);
  return skill;
}

void PlayerPassiveSkill::_Init() {
  // Create could only give None, since the owner is not known until now. The choice comes ahead of
  // the base's _Init, so that it already finds the right sequence.
  _UseSequenceOfSlot(RandLib::Sequence::PassiveSkill1, _character->index());
  PassiveSkill::_Init();
}

PlayerActSkills::PlayerActSkills(Player* player, const GPPlayerData& playerData)
    : SkillSetOf(player, CacheOf(playerData).activeSkills) {}

PlayerPassiveSkills::PlayerPassiveSkills(Player* player, const GPPlayerData& playerData)
    : SkillSetOf(player, CacheOf(playerData).passiveSkills) {}

}  // namespace GP
