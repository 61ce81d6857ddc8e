/*
 * Keeps the values that players and enemies share and closes their turns. Speed, dodge, resistance
 * and maximum HP are read through managers, while attack and element come straight from the battle
 * data. Damage and healing change the HP without felling anyone; a character whose HP has run out
 * is dealt with when the turn ends, before the turn order moves on. Subclasses set the `statuses`
 * pointer, which saving and restoring need, and create the text pools before a number is shown.
 */
#include "battle/flow/characters/Character.h"

#include <algorithm>
#include <utility>

#include "app/sound/SoundManager.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/characters/FloatingNumbers.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/ATBHandler.h"
#include "battle/flow/turns/GPTimeHandler.h"
#include "battle/skills/core/Element.h"
#include "battle/skills/core/SyncData.h"
#include "battle/skills/statuses/Statuses.h"
#include "data/game/GameConst.h"
#include "data/skills/SkillInfoController.h"
#include "engine/math/Random.h"
#include "foundation/events/UpdateControl.h"

namespace GP {

namespace {

// It stays within what a sync record can hold.
Long Whole(Long value) {
  // Values outside the 32-bit range stop at its edge: 3000000000 becomes 2147483647.
  return std::clamp<int64_t>(value, INT32_MIN, INT32_MAX);
}

// Data below 1 HP is logged and replaced by 100, so the maximum, by which _HPRate divides, doesn't
// start at zero.
Long StartingHP(const GPCharacterData& data) {
  if (data.hp >= 1) return Whole(data.hp);
  GPErrorHandle::Log(GPErrorHandle::Misc, "hp passed to gameplay <= zero");
  return 100;
}

}  // namespace

// Defined here because the text types are complete only with FloatingNumbers.h; the header just
// names them.
struct Character::TextPools {
  Pool<DmgText> dmgTextPool;
  Pool<HealText> healTextPool;
};

// The header declares maxHpManager and charData before _currentHP and _currentCDRemain, so maxHP()
// and cdAfterSkill() can already read them here. A character starts with full HP and its whole
// cooldown ahead. The data needs at least one entry in activeSkillInfo.
Character::Character(GPMainLogic* gp_, GPCharacterData* data, bool isPlayer_)
    : gp(gp_),
      charData(data),
      isPlayer(isPlayer_),
      monsterID(data->monsterID),
      maxHpManager(gp, StartingHP(*data)),
      spdManager(gp, data->spd),
      dodgeManager(gp, 0),
      statusResistManager(gp, 0),
      atkLock(gp),
      activeSkillLock(gp),
      recoverMPLock(gp),
      healLock(gp),
      _currentHP(maxHP()),
      _currentCDRemain(cdAfterSkill()) {}

// Stands here because unique_ptr must see the whole of TextPools to delete it.
Character::~Character() = default;

void Character::Init() {
  maxDmgHandler.Init(this);
  createdSecond = gp->timeHandler->secondPassed;
}

void Character::Disable() {
  // Null until a subclass has called _MakeTextPools.
  if (_textPools) {
    _textPools->dmgTextPool.Destroy();
    _textPools->healTextPool.Destroy();
  }
  for (SkillComp* comp :
       std::initializer_list<SkillComp*>{&statusResistManager, &maxHpManager, &spdManager, &dodgeManager,
                                         &atkLock, &activeSkillLock, &recoverMPLock, &healLock})
    comp->Reset();
  maxDmgHandler.Destroy();
}

void Character::Destroy() {
  preEndTurnActionManager.Destroy();
  EndIdentity();
}

// ---- Its values

Long Character::maxHP() const {
  return maxHpManager;
}
Long Character::maxMP() const {
  // A player in NormalJP mode fills up to 100 whatever the skill costs; otherwise the maximum is
  // the cost of the first active skill.
  return isPlayer && GameConfig::GamePlayType() == GameConfig::NormalJP ? Long(100) : activeSkillMP();
}
Long Character::activeSkillMP() const {
  return charData->activeSkillInfo.at(0).mp;
}
Long Character::cdAfterSkill() const {
  auto skill = SkillInfoController::GetInstance()->GetActiveSkill(charData->activeSkillInfo.at(0).skillId);
  // An unknown skill id counts as no cooldown.
  return skill ? skill->coolTime() : 0;
}
Long Character::atk() const {
  return charData->atk;
}
Long Character::spd() const {
  return spdManager;
}
Long Character::statusResist() const {
  return statusResistManager;
}
Long Character::dodge() const {
  return dodgeManager;
}
int32_t Character::element() const {
  return charData->element;
}
int32_t Character::gender() const {
  return charData->gender;
}
int32_t Character::index() const {
  return charData->index;
}
int32_t Character::atbIndex() const {
  return isPlayer ? index() : index() + PlayerSlots;
}
int32_t Character::characterID() const {
  return charData->characterID;
}

// There is no lower bound: zero or less is kept, and _EndCharacterTurn looks for it.
void Character::ModifyCurrentHP(Long newValue) {
  _currentHP = Whole(std::min(newValue, maxHP()));
}

// Attack has no manager, so the new value goes into charData, where atk() reads it. SetParam takes
// the four values together, hence the others are passed along.
void Character::ModifyCurrentATK(Long newValue) {
  charData->SetParam(_currentHP, newValue, spd(), element());
}

// Stays between 0 and the maximum: at 80 of 100, +30 gives 100 and -90 gives 0. The dead keep what
// they had.
void Character::ModifyCurrentMP(Long MPVal) {
  if (!isDead) _currentMP = Whole(std::max(std::min(_currentMP + MPVal, maxMP()), Long()));
}

void Character::ModifyMPWithEffect(Long modifyVal) {
  ModifyCurrentMP(modifyVal);
}

float Character::_HPRate() const {
  return _currentHP / maxHP();
}

// ---- Damage and healing

Long Character::_WithElement(Long atkValue, const Character* attacker, int32_t overrideElement) const {
  // With neither an attacker nor an override there is no element to compare. An override wins over
  // the attacker's own element.
  if (overrideElement == OwnElement && !attacker) return atkValue;
  return Element::CountElementEffectDamage(
      atkValue, overrideElement == OwnElement ? attacker->element() : overrideElement, element());
}

// Relies on the sounds following SE_2027 in the order of the element numbers. The element is that
// of the character it is called on, so the attacker calls it.
void Character::_PlayElementSound() const {
  SoundManager::GetInstance()->PlaySoundEffect(
      static_cast<SfxId>(static_cast<int32_t>(SfxId::SE_2027) + element()));
}

void Character::_LoseHP(Long dmg, const EO_CharTakeDmg& record) {
  _currentHP = Whole(_currentHP - Whole(dmg));
  // With 50 HP, damage of 20 leaves 1 under isForceHP1 but 30 under isForceHP1OnlyWhenDie; damage
  // of 80 leaves 1 under both.
  if (record.isForceHP1 || (record.isForceHP1OnlyWhenDie && _currentHP <= 0)) _currentHP = 1;
}

Long Character::_GainHP(Long healVal) {
  if (healLock) healVal = 0;
  // The qualified call skips the subclass's override, whose bar and event the healing code handles
  // itself. The return value ignores the cap: healing 30 at 90 of 100 HP returns 30.
  Character::ModifyCurrentHP(_currentHP + healVal);
  return healVal;
}

void Character::_MakeTextPools(int dmgTexts, int healTexts) {
  _textPools.reset(new TextPools{Pool<DmgText>(dmgTexts), Pool<HealText>(healTexts)});
}

Character::DmgText* Character::GetDmgText() {
  return _textPools->dmgTextPool.GetItem();
}

Character::HealText* Character::GetHealText() {
  return _textPools->healTextPool.GetItem();
}

void Character::_ShowDmg(const EO_CharTakeDmg& record, Long dmg, engine::Vector3 position) {
  // What the element added or took away: 150 after it and 100 before gives 50, and a weakened blow
  // gives a negative number.
  Long byElement = Whole(record.oriDmg - record.oriDmgBeforeCalcElement);
  if (record.textType == DmgTextType::Normal)
    GetDmgText()->PlayNormDmg(byElement, Whole(dmg), position);
  else
    GetDmgText()->PlayActiveDmg(byElement, Whole(dmg), position);
}

engine::Vector3 Character::_Near(engine::Vector3 place, float spread, float depth) {
  using engine::Random::Range;
  // The depth replaces that of the place; only x and y are scattered.
  return {place.x + Range(-spread, spread), place.y + Range(-spread, spread), depth};
}

// ---- The end of its turn

void Character::StartEndCharacterTurn() {
  // Waits for one lock: endTurnLock while it is held, otherwise endMPTurnLock.
  GPEventSystem& events = *gp->eventSystem;
  WhenFree(events.endTurnLock ? events.endTurnLock : events.endMPTurnLock,
           {this, &Character::_EndCharacterTurn});
}

// May run several times for one turn. As long as an enemy still has to fall it goes back to
// waiting, so the steps below run once, after the falls.
void Character::_EndCharacterTurn() {
  // Their fall holds the lock for which the next try waits.
  if (gp->enemyTeam->KillZeroHPEnemy())
    return UpdateControl::CallFuncAfter({this, &Character::StartEndCharacterTurn}, 0);

  // Pairs with the lock in Enemy::StartTurn, though a turn cut short there arrives without having
  // taken it.
  gp->eventSystem->endWaveLock.UnLock(this);
  bool isEndWave = gp->enemyTeam->CheckIfAllEnemyDie();
  for (Player* player : gp->playerTeam->players())
    if (player->currentHP() <= 0) player->Die(false);
  // Comes after the loop, so that players who fell just now count.
  if (std::ranges::all_of(gp->playerTeam->players(), &Player::isDead)) gp->Retry();
  if (!usedActiveSkill) ++elapsedTurnFromStart;  // before the end of a turn is stored
  // Who fell by its own skill gets its extra turn too, and ends it at once: by then, the skill is over.
  gp->aTBHandler->EndTurn(std::exchange(usedActiveSkill, false), isEndWave, true);
}

// ---- Its record

void Character::SaveSyncData(CharacterSyncData& data) {
  data.hp = _currentHP;
  data.mp = _currentMP;
  data.createdSecond = createdSecond;
  statuses->SaveSyncData(data.statusData);
}

void Character::RestoreSyncData(const CharacterSyncData& data, bool isCheckError) {
  auto report = [this](const std::string& what, Long live, int32_t stored) {
    GPErrorHandle::Log(GPErrorHandle::Sync, what + live.ToString() + " " + std::to_string(stored) + " for " +
                                                (isPlayer ? "player " + std::to_string(index()) : "enemy"));
  };
  // The comparison must come before the live values are overwritten. HP of -30 against a stored 0
  // isn't reported, since both mean fallen.
  if (isCheckError && _currentHP != data.hp && (_currentHP > 0 || data.hp > 0))
    report("currentHP != data.hp ", _currentHP, data.hp);
  if (isCheckError && _currentMP != data.mp) report("currentMP != data.mp ", _currentMP, data.mp);

  statuses->RestoreSyncData(data.statusData);  // first: one that changes the maximum HP scales the HP too
  _currentHP = data.hp;
  _currentMP = data.mp;
  createdSecond = data.createdSecond;
}

}  // namespace GP
