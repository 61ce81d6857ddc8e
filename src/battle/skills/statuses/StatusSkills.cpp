/*
 * Active skills that put a status on a team, on chosen players or on a single target. The shared
 * template reads the chance, notes where the status's arguments begin and derives the status's id;
 * each skill's `_Activate` then picks targets and passes the finished `_statusInfo` to their
 * `statuses`. What lands, for how long and with which outcomes is settled by the tables under that
 * id.
 */
#include "battle/skills/statuses/StatusSkills.h"

#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/EnemyAI.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/presentation/effects/GPEffectHandler.h"
#include "battle/skills/core/SkillArgsData.h"
#include "battle/skills/statuses/Statuses.h"
#include "battle/skills/values/Selectors.h"

namespace GP {

namespace {

// One kind of status and its effect, by the side of the character who uses the skill.
struct AilmentEffect {
  StatusType type;
  GPEffectType byPlayer, byEnemy;
};
constexpr AilmentEffect ailmentEffects[] = {
    {StatusType::Burn, GPEffectType::Player_Buff_effect_burn, GPEffectType::Enemy_Buff_effect_burn},
    {StatusType::Fear, GPEffectType::Player_Buff_effect_scare, GPEffectType::Enemy_Buff_effect_scare},
    {StatusType::Silence, GPEffectType::Player_Buff_effect_silence, GPEffectType::Enemy_Buff_effect_silence},
    {StatusType::Slow, GPEffectType::Player_Buff_effect_slow, GPEffectType::Enemy_Buff_effect_slow}};

}  // namespace

template <class Side>
void StatusSkill<Side>::SetParam(SkillArgsData& args) {
  Side::SetParam(args);
  // The chance stands between the arguments of the skill's parts and those of the status. With 30
  // and 2 left, 30 is the chance and the status begins at the 2.
  if (_isUseChance) _chance = args.GetNextInt(1);
  _statusInfo.SetArgCounter(args.GetCurrentCounterIndex());
}

template <class Side>
void StatusSkill<Side>::_Init() {
  Side::_Init();
  // An effect id of 9 gives status 9 on the own side and 20009 on the other, which the tables may
  // treat differently.
  _statusInfo.SetCharacterData(this->id() + (_isForOtherSide ? StatusInfo::toOtherSide : 0),
                               this->_character->characterID(), this->skillIndex());
}

template <class Side>
bool StatusSkill<Side>::_DrawChance() const {
  // With a chance of 30, a draw of 29 hits and 30 misses. Each call draws anew and so moves the
  // sequence on.
  return RandLib::Range(0, 100, this->randSequence) < _chance;
}

template <class Side>
void StatusSkill<Side>::_PlayAilmentEffect(StatusType type) {
  // A kind without an entry passes through silently.
  for (const AilmentEffect& effect : ailmentEffects)
    if (effect.type == type)
      this->_gp->effectHandler->Get(this->_character->isPlayer ? effect.byPlayer : effect.byEnemy, -1, this);
}

// The bodies of the template are in this file, so each side that a skill derives from must be
// instantiated here.
template class StatusSkill<PlayerActSkill>;
template class StatusSkill<EnemyActSkill>;

AK_AddPlayerStatus::AK_AddPlayerStatus(PlayerSelector pSelector, Outcomes soCalledWhenActivate)
    : StatusSkill(false, false), _pSelector(std::move(pSelector)) {
  _AddPart(_pSelector);
  _SetOutcomes(std::move(soCalledWhenActivate));
}

AK_AddPlayerStatus::AK_AddPlayerStatus(Outcomes soCalledWhenActivate)
    : AK_AddPlayerStatus(std::make_shared<PSelector_Self>(), std::move(soCalledWhenActivate)) {}

void AK_AddPlayerStatus::_Activate() {
  // The status comes before the outcomes, which therefore find it in place.
  for (Player* player : _pSelector->GetValidPlayers()) player->statuses->AddStatus(_statusInfo);
  _ActivateOutcomes();
  _Wait(statusShowTime);
}

void AK_AddEnemyStatus::_Activate() {
  // Drawn once before the loop, so that all enemies share the result.
  bool lands = _DrawChance();
  for (Enemy* enemy : _gp->enemyTeam->enemies())
    lands ? enemy->statuses->AddStatus(_statusInfo) : enemy->PlayMiss();
  // This status is built only to learn its type and is given to nobody.
  _PlayAilmentEffect(EnemyStatus::Create(_statusInfo)->type);
  _Wait(statusShowTime);
}

BAK_AddEnemyStatus::BAK_AddEnemyStatus(Outcomes soCalledWhenActivate) : StatusSkill(false, false) {
  _SetOutcomes(std::move(soCalledWhenActivate));
}

void BAK_AddEnemyStatus::_Activate() {
  for (Enemy* enemy : _gp->enemyTeam->enemies()) enemy->statuses->AddStatus(_statusInfo);
  // The wait is only for a skill without outcomes.
  _so.empty() ? _Wait(statusShowTime) : _ActivateOutcomes();
}

void BAK_AddPlayerStatus::_Activate() {
  std::vector<Player*> targets =
      _isTargetAll ? _gp->playerTeam->players() : _character.As<Enemy>()->ai->GetTargets(1);
  for (Player* player : targets)
    if (!player->isDead) _DrawChance() ? player->statuses->AddStatus(_statusInfo) : player->PlayMiss();
  if (_isTargetAll) _PlayAilmentEffect(PlayerStatus::Create(_statusInfo)->type);
  _Wait(statusShowTime);
}

void BAK_AddLowHPPlayerStatus::_Activate() {
  // Needs a player to be found, as the result is used directly.
  WeakestPlayer(*_gp, false)->statuses->AddStatus(_statusInfo);
  _Wait(statusShowTime);
}

}  // namespace GP
