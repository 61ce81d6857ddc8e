#pragma once

#include "battle/skills/core/SkillOutcome.h"
#include "battle/skills/values/ValueObjects.h"

// Whom an outcome acts on.
namespace GP {

class CharacterSelector : public GPValObj {
 public:
  using GPValObj::GPValObj;

  // As of its last moment: the players, then the enemies.
  std::vector<Character*> GetValidCharacters();
  bool IsValid(Character* character) { return _IsValidCharacter(character); }

 protected:
  void _CalcVal() override;
  virtual bool _IsValidCharacter(Character* character) = 0;

  std::vector<engine::Ref<Character>> _cachedCharacters;
};

class CSelector_All : public CharacterSelector {
 public:
  CSelector_All() : CharacterSelector(UpdateFrequency::Never) {}

 private:
  bool _IsValidCharacter(Character*) override { return true; }
};

class CSelector_Self : public CharacterSelector {
 public:
  CSelector_Self() : CharacterSelector(UpdateFrequency::Never) {}

 private:
  bool _IsValidCharacter(Character* character) override;
};

// The selector given, or else the owner.
Selector OrOwner(Selector selector);

// Follows a selector that is part of another node.
class CSelector_Link : public CharacterSelector {
 public:
  explicit CSelector_Link(Selector linkedSelector)
      : CharacterSelector(UpdateFrequency::Never), _linkedSelector(std::move(linkedSelector)) {}

 private:
  bool _IsValidCharacter(Character* character) override { return _linkedSelector->IsValid(character); }

  Selector _linkedSelector;
};

// Chooses among the players. It answers no for an enemy.
class PSelector : public CharacterSelector {
 public:
  using CharacterSelector::CharacterSelector;

  std::vector<Player*> GetValidPlayers();

 protected:
  virtual bool _IsValid(Player* player) = 0;
  const std::vector<Player*>& _Players() const;

 private:
  void _CalcVal() override;
  bool _IsValidCharacter(Character* character) override;
};

class PSelector_WholeTeam : public PSelector {
 public:
  PSelector_WholeTeam() : PSelector(UpdateFrequency::Never) {}

 private:
  bool _IsValid(Player*) override { return true; }
};

class PSelector_Self : public PSelector {
 public:
  explicit PSelector_Self(bool isInverse = false)
      : PSelector(UpdateFrequency::Never), _isInverse(isInverse) {}

 private:
  bool _IsValid(Player* player) override;

  bool _isInverse;
};

// It reads the element.
class PSelector_Element : public PSelector {
 public:
  PSelector_Element();

 private:
  bool _IsValid(Player* player) override;

  Value _element;
};

class PSelector_Current : public PSelector {
 public:
  PSelector_Current() : PSelector(UpdateFrequency::Everytime) {}

 private:
  bool _IsValid(Player* player) override;
};

// The base of those that choose the lowest or the highest.
class ExtremeSelector : public PSelector {
 public:
  explicit ExtremeSelector(bool isLowest) : PSelector(UpdateFrequency::Everytime), _isLowest(isLowest) {}

 protected:
  template <class N>
  bool _Beats(N a, N b) const {
    return _isLowest ? a < b : a > b;
  }

  bool _isLowest;
};

// All who have that HP, the fallen too.
class PSelector_HP : public ExtremeSelector {
 public:
  using ExtremeSelector::ExtremeSelector;

 private:
  bool _IsValid(Player* player) override;
};

// The first such among the living.
class PSelector_HP_Rate : public ExtremeSelector {
 public:
  using ExtremeSelector::ExtremeSelector;

 private:
  bool _IsValid(Player* player) override;
};

// The first such, fallen or not.
class PSelector_Speed : public ExtremeSelector {
 public:
  using ExtremeSelector::ExtremeSelector;

 private:
  bool _IsValid(Player* player) override;
};

// Follows a selector that is part of another node, while that is enabled.
class PSelector_Link : public PSelector {
 public:
  explicit PSelector_Link(PlayerSelector linkedSelector)
      : PSelector(linkedSelector->updateFrequency()), _linkedSelector(std::move(linkedSelector)) {}

 private:
  bool _IsValid(Player* player) override;

  PlayerSelector _linkedSelector;
};

// The base of those that draw one player: when they are enabled, and at every turn start.
class RandomSelector : public PSelector {
 protected:
  RandomSelector() : PSelector(UpdateFrequency::StartTurn) {}
  // Without any first choice, it draws among the others that can be drawn.
  virtual bool _CanBeDrawn(Player* player, bool asFirstChoice) = 0;

 private:
  void _Enable() override;
  void _Draw();
  bool _IsValid(Player* player) override;

  int32_t _index = 0;  // in the team; -1 is nobody
};

class PSelector_RandWithoutFullHP : public RandomSelector {
 public:
  explicit PSelector_RandWithoutFullHP(bool withMinimumOne) : _withMinimumOne(withMinimumOne) {}

 private:
  bool _CanBeDrawn(Player* player, bool asFirstChoice) override;

  bool _withMinimumOne;
};

// Prefers who hasn't the status of this skill yet.
class PSelector_RandWithoutSameStatusPerRound : public RandomSelector {
 public:
  explicit PSelector_RandWithoutSameStatusPerRound(bool excludeSelf) : _excludeSelf(excludeSelf) {}

 private:
  bool _CanBeDrawn(Player* player, bool asFirstChoice) override;

  bool _excludeSelf;
};

// Neither fallen nor about to.
bool IsStanding(const Character& character);

// The first living player with the least HP, or the least share of them; the first player when all have
// fallen.
Player* WeakestPlayer(const GPMainLogic& gp, bool byRate);

}  // namespace GP
