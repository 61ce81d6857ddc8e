#pragma once

#include <memory>

#include "battle/BattleEnums.h"
#include "battle/flow/characters/MaxDmgHandler.h"
#include "battle/flow/turns/PreEndTurnActionManager.h"
#include "battle/skills/core/ManagedLock.h"
#include "battle/skills/core/ManagedLong.h"
#include "foundation/numbers/Long.h"

namespace GP {

class EO_CharTakeDmg;
class GPMainLogic;
class Statuses;
struct CharacterSyncData;
struct GPCharacterData;

// What players and enemies share: their values with the modifiers and locks of skills, and the last steps of
// a turn. HP and MP are always whole numbers.
class Character : public engine::Owner {
 public:
  static constexpr int32_t OwnElement = -1;  // as `overrideElement`: the attacker's

  // The numbers that rise from a character, in FloatingNumbers.h.
  class DmgText;
  class RecoverText;
  class HealText;
  class MPText;

  Character(const Character&) = delete;
  virtual ~Character();

  Long currentHP() const { return _currentHP; }
  Long maxHP() const;
  Long currentMP() const { return _currentMP; }
  Long maxMP() const;
  Long activeSkillMP() const;
  Long cdAfterSkill() const;                                 // in turns
  Long currentCDRemain() const { return _currentCDRemain; }  // until the active skill is ready
  Long atk() const;
  Long spd() const;
  Long statusResist() const;
  Long dodge() const;
  int32_t element() const;
  int32_t gender() const;
  int32_t index() const;     // a player's slot, an enemy's position in its wave
  int32_t atbIndex() const;  // among all: enemies from 4 on
  int32_t characterID() const;

  virtual void Init();
  virtual void StartTurn(bool /*isAfterSkillUsed*/) {}
  // Its own action is over: the turn ends as soon as the locks allow.
  void StartEndCharacterTurn();

  // The one way in which attacks, skills and statuses hurt. There may be no attacker.
  virtual void CalcAndApplyDmg(Character* attacker, Long atkValue, TakeDmgType atkType,
                               int32_t overrideElement, DmgEffectType effectType, DmgTextType textType) = 0;
  virtual void CalcAndApplyDmgTutorial(Character* /*attacker*/, Long /*atkValue*/, TakeDmgType /*atkType*/,
                                       int32_t /*overrideElement*/, DmgEffectType /*effectType*/,
                                       DmgTextType /*textType*/) {}
  virtual void Heal(Long healVal) = 0;
  virtual void PlayMiss() = 0;
  virtual void ModifyCurrentHP(
      Long newValue);  // at most the maximum; who has none left falls at the turn's end
  virtual void ModifyCurrentATK(Long newValue);
  virtual void ModifyCurrentMP(Long MPVal);  // by so much
  virtual void ModifyMPWithEffect(Long modifyVal);

  virtual void SaveSyncData(CharacterSyncData& data);
  virtual void RestoreSyncData(const CharacterSyncData& data, bool isCheckError);

  virtual void Disable();
  virtual void Destroy();

  DmgText* GetDmgText();
  HealText* GetHealText();

  GPMainLogic* const gp;
  GPCharacterData* const charData;
  const bool isPlayer;
  const int32_t monsterID;
  Statuses* statuses = nullptr;  // those of the player or enemy

  ManagedLong maxHpManager, spdManager, dodgeManager, statusResistManager;
  // While held, it doesn't attack, can't use its skill, gains no MP from bubbles, isn't healed.
  ManagedLock atkLock, activeSkillLock, recoverMPLock, healLock;
  MaxDmgHandler maxDmgHandler;
  PreEndTurnActionManager preEndTurnActionManager;

  int32_t createdSecond = 0;         // on the battle's clock
  int32_t elapsedTurnFromStart = 0;  // its own turns
  bool isDead = false;
  bool usedActiveSkill = false;  // until that turn has ended

 protected:
  Character(GPMainLogic* gp_, GPCharacterData* data, bool isPlayer_);

  static constexpr double CutInTime = 1.967;  // from the call of an active skill to its effect

  void _MakeTextPools(int dmgTexts, int healTexts);
  float _HPRate() const;
  void _PlayElementSound() const;  // of a blow
  Long _WithElement(Long atkValue, const Character* attacker, int32_t overrideElement) const;
  void _LoseHP(Long dmg, const EO_CharTakeDmg& record);
  Long _GainHP(Long healVal);  // gives what the lock has left of it
  void _SetMP(Long value) { ModifyCurrentMP(value - _currentMP); }
  void _ShowDmg(const EO_CharTakeDmg& record, Long dmg, engine::Vector3 position);
  static engine::Vector3 _Near(engine::Vector3 place, float spread, float depth);  // where a number starts

  Long _currentHP, _currentMP, _currentCDRemain;

 private:
  struct TextPools;
  void _EndCharacterTurn();

  std::unique_ptr<TextPools> _textPools;
};

}  // namespace GP
