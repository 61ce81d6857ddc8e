/*
 * Builds the statuses of players and enemies and ends them when their time or their condition says
 * so. Creation looks up the name, description and arguments, lets _NewStatus choose the tree and
 * its rule, and joins them in _SetUp. From then on two paths lead to removal by the receiver: a
 * listener that tests the disabling condition, and a count of the receiver's turns. Players and
 * enemies differ in when a turn counts and in where icons are drawn.
 */
#include "battle/skills/statuses/CharacterStatus.h"

#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/hud/MainUI.h"
#include "battle/hud/team/PlayerUI.h"
#include "battle/skills/core/SkillArgsData.h"
#include "battle/skills/core/SkillOutcome.h"
#include "battle/skills/core/SyncData.h"
#include "battle/skills/statuses/Statuses.h"
#include "foundation/system/Debug.h"
#include "render2d/sprites/Tex.h"

namespace GP {

namespace {

struct Icons {
  int32_t own, category;
};

// The type is the index, so the rows must stay in the order of StatusType; one inserted in the
// middle would shift the icons of those after it.
Icons IconsOf(StatusType type) {
  using T = Tex::main;
  static constexpr Icons byType[] = {
      {T::BURN, T::BUFF_debuff},       {T::FEAR, T::BUFF_debuff},     {T::TIRED, T::BUFF_debuff},
      {T::SILENCE, T::BUFF_debuff},    {T::SLOW, T::BUFF_debuff},     {T::PROVOKE, T::BUFF_debuff},
      {T::BUBBLEDOWN, T::BUFF_debuff}, {T::LINEDOWN, T::BUFF_debuff}, {T::HEALDOWN, T::BUFF_debuff},
      {T::SPDDOWN, T::BUFF_debuff},    {T::DEFDOWN, T::BUFF_debuff},  {T::ATKDOWN, T::BUFF_debuff},
      {T::BUBBLEUP, T::BUFF_OTHER},    {T::DMGREDUCE, T::BUFF_DEF},   {T::ATKUP, T::BUFF_ATK},
      {T::SPDUP, T::BUFF_SPD},         {T::HEALUP, T::BUFF_HEAL},     {T::LINEUP, T::BUFF_OTHER},
      {T::reflectShield, T::BUFF_DEF}, {T::PROVOKE, T::BUFF_debuff},  {T::BUBBLEUP, T::BUFF_OTHER}};
  auto index = static_cast<size_t>(type);
  // A type past the table gets the general icon. A negative one becomes a huge index through the
  // cast and ends up here as well.
  return index < std::size(byType) ? byType[index] : Icons{T::BUFF_ICON, T::BUFF_ICON};
}

GPBuffInfo SourceOf(const StatusInfo& info) {
  GPMainLogic* battle = GPEnterLogic::RunningBattle();
  if (!battle) throw std::logic_error("a status outside a battle");
  return battle->gpData->GetBuffData(info.characterID, info.skillIndex);
}

}  // namespace

Character* CharacterStatus::receiver() const {
  return _character.Reach();
}

void CharacterStatus::_SetTree(Condition disableConditon, UpdateFrequency updateFrequency,
                               const Outcomes& so) {
  // A missing condition becomes a plain SkillCondition, so the check can call it without testing
  // for null.
  _disableConditon = disableConditon ? std::move(disableConditon) : std::make_shared<SkillCondition>();
  _updateFrequency = updateFrequency;
  _AddPart(_disableConditon);
  _AddOutcomes(so);
}

void CharacterStatus::_SetUp(const StatusInfo& info, const StatusRule& rule, const GPBuffInfo& source) {
  // Kept for _Init, which needs the giver's characterID from it.
  restoreInfo = info;
  _name = source.name;
  _desc = source.buffDesc;
  isBadStatus = rule.isBadStatus;
  isConstantStatus = rule.isConstantStatus;
  // Here -1 means that the rule has no icon of its own, and the present one stays.
  if (rule.overrideIconTex != -1) iconInfo.SetTexID(rule.overrideIconTex);
  iconInfo.SetAdditionalTexID(rule.overrideAdditionalIconTex);

  // argCounter tells how far the outcome that gave the status has read; the status goes on from
  // there.
  SkillArgsData args = SkillArgsData(source.args).ToNewData(info.argCounter, INT16_MAX);
  _oriTurnDuration = rule.turns;
  // The duration may itself be an argument, which is then used up. With 3 and 30 remaining, the
  // status lasts three turns and its tree starts reading at 30.
  if (rule.turns == StatusRule::fromArgument) {
    _oriTurnDuration = args.GetAtIndex(0);
    args = SkillArgsData(args, 0);
  }
  SetParam(args);
}

void CharacterStatus::_Init() {
  randSequence = RandLib::Sequence::EnemyActiveSkill;
  // The sequence follows the giver, not the receiver, and is settled before the base initialises
  // the tree.
  _UseSequenceOfSlot(RandLib::Sequence::ActiveSkill1, restoreInfo.characterID);
  SkillBase::_Init();
}

void CharacterStatus::_Enable() {
  SkillBase::_Enable();
  // With Never the condition is not tested at all, and the status ends by its turns or by removal
  // from elsewhere.
  if (_updateFrequency != UpdateFrequency::Never)
    _Listen(_updateFrequency, {this, &CharacterStatus::_CheckCanDisableSkill});
}

void CharacterStatus::_CheckCanDisableSkill() {
  if (_disableConditon->IsConditionMet()) _character->statuses->RemoveStatus(this);
}

// Scales the original duration first and takes the fixed reduction off afterwards: 10 turns at a
// rate of 0.5, less 2, leave 3. The clamp turns a negative result into 0 and keeps a large one
// within int32_t.
int32_t CharacterStatus::_TurnsNeeded() const {
  // The product of "never" and a rate of 1 would not fit.
  Long turns = (_durationRate == 1 ? _oriTurnDuration : _oriTurnDuration * _durationRate) - _reducedTime;
  turns.ClampCurrentVal(0, INT32_MAX);
  return turns;
}

void CharacterStatus::_CountTurn() {
  // Stops at the maximum, as a status without an end could otherwise overflow the count.
  if (_turnPassed < INT32_MAX) ++_turnPassed;
  if (TimeLeft() <= 0) _character->statuses->RemoveStatus(this);
}

// Relative cuts add up instead of multiplying: two of 0.2 bring the rate from 1 to 0.6, so 5 turns
// become 3. Absolute cuts are turns and gather separately, so the order in which the two kinds
// arrive does not matter.
void CharacterStatus::ReduceTime(Long reduceRate, bool isAbsolute) {
  if (isAbsolute)
    _reducedTime += reduceRate;
  else
    _durationRate -= reduceRate;
  if (TimeLeft() <= 0) _character->statuses->RemoveStatus(this);
  _ShowIcons();
}

StatusIconInfo CharacterStatus::shownIcon() const {
  StatusIconInfo icon = iconInfo;
  // A textNum of -1 stands for the turns left. The number goes into the copy, so iconInfo keeps
  // its -1 and the next call counts afresh.
  if (icon.textNum == -1) icon.textNum = TimeLeft();
  return icon;
}

int32_t CharacterStatus::_GetIconTexID() const {
  return IconsOf(type).own;
}

int32_t CharacterStatus::GetPlayerTexID() const {
  return IconsOf(type).category;
}

void CharacterStatus::SaveSyncData(SyncData& data) {
  // RestoreSyncData reads in this very order, with the base's data last; a change to one must be
  // made in the other.
  for (Long value : {_oriTurnDuration, _durationRate, _reducedTime}) data.SetLongData(value);
  data.SetIntData(_turnPassed);
  SkillBase::SaveSyncData(data);
}

void CharacterStatus::RestoreSyncData(SyncData& data) {
  for (Long* value : {&_oriTurnDuration, &_durationRate, &_reducedTime}) *value = data.GetLongData();
  _turnPassed = std::max(data.GetIntData(), 0);
  SkillBase::RestoreSyncData(data);
}

std::shared_ptr<PlayerStatus> PlayerStatus::Create(const StatusInfo& info) {
  return _Create(info, SourceOf(info));
}

// Takes the texts and arguments from the caller, so it needs no running battle to look them up in.
std::shared_ptr<PlayerStatus> PlayerStatus::CreateManually(std::string name, std::string desc,
                                                           int32_t effectId, std::vector<Long> args,
                                                           int32_t characterId, int32_t skillIndex) {
  return _Create({effectId, characterId, skillIndex}, {std::move(name), std::move(desc), std::move(args)});
}

std::shared_ptr<PlayerStatus> PlayerStatus::_Create(const StatusInfo& info, const GPBuffInfo& source) {
  StatusRule rule;
  // The rule is passed along to be filled for the id. An unknown id gives null, and the empty
  // status is then set up like a known one.
  std::shared_ptr<PlayerStatus> status = _NewStatus(info.id, rule);
  if (!status) {
    GPErrorHandle::Log(GPErrorHandle::PlayerStatusOutOfRange, "");
    status = std::make_shared<EmptyPlayerStatus>();
  }
  status->_SetUp(info, rule, source);
  return status;
}

Player* PlayerStatus::player() const {
  // The cast is unchecked: a PlayerStatus must be given to a Player and to nobody else.
  return static_cast<Player*>(receiver());
}

void PlayerStatus::_Init() {
  _Events().playerEndTurnEvent.Add({this, &PlayerStatus::_UpdateCheckEndTurn}, _countKey);
  CharacterStatus::_Init();
}

void PlayerStatus::_UpdateCheckEndTurn(Player* p) {
  // A turn in which the player used a skill does not count towards the duration.
  if (!p->IsUseSkillThisRound() && p == player()) _CountTurn();
}

void PlayerStatus::_ShowIcons() {
  player()->ui->ShowStatusIcon(player());
}

std::shared_ptr<EnemyStatus> EnemyStatus::Create(const StatusInfo& info) {
  return _Create(info, SourceOf(info));
}

std::shared_ptr<EnemyStatus> EnemyStatus::CreateManually(std::string name, std::string desc, int32_t effectId,
                                                         std::vector<Long> args, int32_t characterId,
                                                         int32_t skillIndex) {
  return _Create({effectId, characterId, skillIndex}, {std::move(name), std::move(desc), std::move(args)});
}

std::shared_ptr<EnemyStatus> EnemyStatus::_Create(const StatusInfo& info, const GPBuffInfo& source) {
  StatusRule rule;
  std::shared_ptr<EnemyStatus> status = _NewStatus(info.id, rule);
  if (!status) {
    GPErrorHandle::Log(GPErrorHandle::PlayerStatusOutOfRange, " id: " + std::to_string(info.id));
    status = std::make_shared<EmptEnemyStatus>();
  }
  status->_SetUp(info, rule, source);
  return status;
}

Enemy* EnemyStatus::enemy() const {
  return static_cast<Enemy*>(receiver());
}

void EnemyStatus::_Init() {
  // A status that never ends needs no count, so it does not listen for turns.
  if (_TurnsNeeded() != StatusRule::never)
    _Events().enemyStartTurnEvent.Add({this, &EnemyStatus::_UpdateCheckStart}, _countKey);
  CharacterStatus::_Init();
}

// Counting starts with the enemy's first turn start after the status was set up. If a status of 2
// turns arrives in the middle of the enemy's own turn, the end of that turn is not counted, but
// the next two are. The start listener has then done its work and is removed.
void EnemyStatus::_UpdateCheckStart(Enemy* e) {
  if (e != enemy()) return;
  _Events().enemyStartTurnEvent.Remove(_countKey);
  _Events().enemyEndTurnEvent.Add({this, &EnemyStatus::_UpdateCheckEndTurn}, _countKey);
}

void EnemyStatus::_UpdateCheckEndTurn(Enemy* e) {
  // The event reports the turns of other enemies too, which must not shorten this status.
  if (e == enemy()) _CountTurn();
}

void EnemyStatus::_ShowIcons() {
  _gp->mainUI->ShowStatusIcon();
}

}  // namespace GP
