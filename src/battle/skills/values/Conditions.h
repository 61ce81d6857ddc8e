#pragma once

#include "battle/skills/core/SkillOutcome.h"

// When an outcome may act. In comparisons, what is observed stands on the left.
namespace GP {

// First those that test the battle when they are asked.

class SC_Const : public SkillCondition {
 public:
  explicit SC_Const(bool val) : _val(val) {}
  bool IsConditionMet() override { return _val; }

 private:
  bool _val;
};

// The condition given, or else one that is always met.
Condition OrAlways(Condition condition);

// Asks a condition that is part of another node.
class SC_Associated : public SkillCondition {
 public:
  explicit SC_Associated(Condition sc) : _sc(std::move(sc)) {}
  bool IsConditionMet() override { return _sc->IsConditionMet(); }

 private:
  Condition _sc;
};

// Every question draws once from the skill's sequence.
class SC_Chance : public SkillCondition {
 public:
  explicit SC_Chance(Value chance);
  bool IsConditionMet() override;

 private:
  Value _chance;
};

class SC_HPPercent : public SkillCondition {
 public:
  SC_HPPercent(Value hpRate, CompareMethod compareMethod);
  bool IsConditionMet() override;

 private:
  Value _hpRate;
  CompareMethod _compareMethod;
};

class SC_MPFull : public SkillCondition {
 public:
  bool IsConditionMet() override;
};

class SC_EnemyHasBadStatus : public SkillCondition {
 public:
  explicit SC_EnemyHasBadStatus(bool isReverse) : _isReverse(isReverse) {}
  bool IsConditionMet() override;

 private:
  bool _isReverse;
};

class SC_HasSameElementPlayer : public SkillCondition {
 public:
  bool IsConditionMet() override;
};

class SC_HasDifferentElementPlayer : public SkillCondition {
 public:
  bool IsConditionMet() override;
};

// In every n-th of the owner's turns.
class SC_EvenySeconds : public SkillCondition {
 public:
  explicit SC_EvenySeconds(Value second);
  bool IsConditionMet() override;

 private:
  Value _second;
};

// Once the owner has had as many turns as its argument says.
class SC_GPSecondPassed : public SkillCondition {
 public:
  void SetParam(SkillArgsData& args) override;
  bool IsConditionMet() override;

  Long timePassed;
};
class SC_SecondAfterCharacterCreate : public SC_GPSecondPassed {};

// Asks no further than the first that isn't met.
class SC_MultiAnd : public SkillCondition {
 public:
  explicit SC_MultiAnd(std::vector<Condition> sc);
  bool IsConditionMet() override;

 private:
  std::vector<Condition> _sc;
};

// Now those that follow events.

// Met for good once one of the selected, by default the owner, was hit.
class SC_TakenDmg : public SkillCondition {
 public:
  explicit SC_TakenDmg(Selector defenderSelector = nullptr);
  bool IsConditionMet() override { return _takenHit; }

 private:
  void _Enable() override;

  Selector _defenderSelector;
  bool _takenHit = false;
};

class Bubble;

// The base of those that judge each shot of any player when it has eaten. With `resetInEnemyRoundOnly`, the
// first shot that changes the answer settles it until an enemy's turn starts.
class ShotCondition : public SkillCondition {
 protected:
  using Eaten = std::span<Bubble* const>;
  ShotCondition(Value threshold, CompareMethod compareMethod, bool resetInEnemyRoundOnly, bool atFirst);

  void _Enable() override;
  virtual bool _Judge(Eaten bubbles) = 0;
  virtual void _Reset() { _isConditionMet = _atFirst; }
  bool _Compare(int32_t observed) const;

  Value _threshold;
  bool _resetInEnemyRoundOnly;

 private:
  CompareMethod _compareMethod;
  bool _atFirst;
};

// Counts the bubbles of a kind: those of one shot, or of all until the enemy's turn.
class SC_EatenBubbleThisRound : public ShotCondition {
 public:
  // Normal bubbles of an element; -1 is any.
  SC_EatenBubbleThisRound(Value element, Value numRequire, CompareMethod compareMethod,
                          bool resetInEnemyRoundOnly, bool isCountAllUntilReset);
  SC_EatenBubbleThisRound(BubbleType bubbleType, BubbleSize bubbleSize, Value numRequire,
                          CompareMethod compareMethod, bool resetInEnemyRoundOnly, bool isCountAllUntilReset);

 private:
  void _Enable() override;
  bool _Judge(Eaten bubbles) override;
  void _Reset() override;
  bool _Counts(const Bubble& bubble) const;

  BubbleType _bubbleType = BubbleType::Norm;
  BubbleSize _bubbleSize = BubbleSize::Any;
  Value _element;
  bool _isCountAllUntilReset;
  int32_t _numBubbleEaten = 0;
};

// Counts the elements among a shot's normal bubbles.
class SC_NumElementEatenThisRound : public ShotCondition {
 public:
  SC_NumElementEatenThisRound(Value num, CompareMethod compareMethod, bool resetInEnemyRoundOnly)
      : ShotCondition(std::move(num), compareMethod, resetInEnemyRoundOnly, true) {}

 private:
  bool _Judge(Eaten bubbles) override;
};

// Met while the bounces of the shot don't compare so.
class SC_NumShootBoundThisRound : public ShotCondition {
 public:
  SC_NumShootBoundThisRound(Value numBound, CompareMethod compareMethod, bool resetInEnemyRoundOnly)
      : ShotCondition(std::move(numBound), compareMethod, resetInEnemyRoundOnly, true) {}

 private:
  bool _Judge(Eaten bubbles) override;
};

// Met when they do.
class SC_NumShootBoundThisRoundPlayer : public ShotCondition {
 public:
  SC_NumShootBoundThisRoundPlayer(Value numBound, CompareMethod compareMethod, bool resetInEnemyRoundOnly)
      : ShotCondition(std::move(numBound), compareMethod, resetInEnemyRoundOnly, false) {}

 private:
  bool _Judge(Eaten bubbles) override;
};

// Enemies eat no bubbles, so it only reads its arguments.
class SC_EnemyEatenBubbleThisRound : public SkillCondition {
 public:
  SC_EnemyEatenBubbleThisRound(Value element, Value numEaten, CompareMethod compareMethod);
  SC_EnemyEatenBubbleThisRound(BubbleType, BubbleSize, Value numEaten, CompareMethod compareMethod)
      : SC_EnemyEatenBubbleThisRound(nullptr, std::move(numEaten), compareMethod) {}
};

}  // namespace GP
