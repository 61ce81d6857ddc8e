#pragma once

#include "battle/skills/core/SkillOutcome.h"

class GPAction;
class GPEffect;
namespace engine {
class Routine;
class SceneObject;
}  // namespace engine

// Outcomes that deal damage, answer it or survive it.
namespace GP {

// The base of the attacks that fill the screen with their element.
class SkillAttack : public SkillOutcome {
 protected:
  // Only the five elements have an effect.
  static std::string _EffectPath(bool isPlayer, int32_t element);
  void _MakeEffect(int32_t element);
  engine::Routine _ShowEffect(int32_t element);
  engine::Routine _End(engine::Action<> endAction);

  engine::Ref<engine::SceneObject> _effectGO;
};

// Hits the first enemy, or players whom the enemy chooses, with a multiple of the owner's attack.
class SOA_Attack : public SkillAttack {
 public:
  static constexpr int32_t maxHits = 100;  // so that no argument makes a turn endless

  SOA_Attack(Value element, Value numOfTimes, Value multiplier);
  void Preload(bool isPlayer) override;
  void Activate(engine::Action<> endAction) override;

 private:
  void _Enable() override;
  engine::Routine _Attack(engine::Action<> endAction);
  void _HitEnemy(bool isOnlyHit);
  void _HitPlayer();
  Long _Damage() const;

  Value _element, _numOfTimes, _multiplier;
};

// An enemy's attack that leaves every living player at 1 HP.
class SOA_SetPlayerHPOne : public SkillAttack {
 public:
  void Activate(engine::Action<> endAction) override;

 private:
  void _Init() override;
  engine::Routine _Attack(engine::Action<> endAction);
};

// The price of a skill: damage to the selected, or the owner, which their statuses can still change.
class SO_TakeDmg : public SkillOutcome {
 public:
  SO_TakeDmg(Selector cslector, Value dmgValue);
  explicit SO_TakeDmg(Value dmgValue) : SO_TakeDmg(nullptr, std::move(dmgValue)) {}
  void Activate(engine::Action<> endAction) override;

 private:
  Selector _cslector;
  Value _dmgValue;
};

// The same as a share of their HP, which nothing changes.
class SO_ReduceHPPercent : public PlayerSkillOutcome {
 public:
  SO_ReduceHPPercent(PlayerSelector cslector, Value reduceRate);
  void Activate(engine::Action<> endAction) override;

 private:
  PlayerSelector _cslector;
  Value _hpRate;
};

// A burn: 5 % of the owner's HP at each of its turn starts.
class SO_TakeDmgPerTurnStart : public SkillOutcome {
 private:
  void _Enable() override;
};

// Keeps an enemy at 1 HP through all deadly hits of a turn, in so many turns. Its condition is asked at each
// turn start.
class SO_SurviveChance : public SkillOutcome {
 public:
  SO_SurviveChance(Selector dmgTaker, Value numCanSurvive);
  void SaveSyncData(SyncData& data) override;
  void RestoreSyncData(SyncData& data) override;

 private:
  void _Enable() override;
  void _StartTurn();
  void _EnemyCalcTakeDmgFunc(EO_CalcCharTakeDmg& calc);
  void _CountSurvival(EO_CharTakeDmg& hit);

  Selector _dmgTaker;
  Value _numCanSurvive;
  int32_t _alreadySurvived = 0;
  bool _canSurviveThisTurn = false, _blockedAtkThisTurn = false;
};

// Answers the first hit with a share of its damage, before the attacker's turn ends. Then its status is over.
class SO_Retribute : public SkillOutcome {
 public:
  explicit SO_Retribute(Value dmgPercent);

 private:
  void _Init() override;
  void _Enable() override;
  void _Destroy() override;
  void _TakeDmgFunc(EO_CharTakeDmg& hit);
  void _StartTurnFunc();
  void _RetributeDuringPreEndTurn();
  void _EndAttack();
  void _Withdraw();

  Value _dmgPercent;
  Long _dmg;
  engine::Ref<Character> _target;
  std::shared_ptr<GPAction> _tmpAction;  // while a hit waits for its answer
  engine::Ref<GPEffect> _effect;         // an enemy's mirror
};

}  // namespace GP
