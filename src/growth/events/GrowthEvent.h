#pragma once

#include "growth/GrowthTutor.h"
#include "growth/hero/LittleHero.h"

namespace Growth {

// An event as the run offers it: with the tutors and rivals who have joined it, and what they add to it.
class GrowthEvent {
 public:
  using Multipliers = std::array<int32_t, 4>;  // in percent

  explicit GrowthEvent(std::shared_ptr<LittleHero> hero) : _littleHero(std::move(hero)) {}
  void SetupWithEventInfo(std::shared_ptr<GrowthEventInfo> info);  // nobody has joined it yet

  const std::shared_ptr<GrowthEventInfo>& info() const { return _info; }
  bool isEmpty() const { return !_info; }
  // An empty one has an event of nothing, with the id 0.
  int32_t eventId() const { return _Info().eventId; }
  std::string eventName() const { return _Info().eventName(); }
  int32_t dramaId() const { return _Info().dramaId; }
  Game::Growth::TrainingType trainingType() const { return _Info().trainingType; }
  int32_t energyRecover() const { return _Info().energyRecover; }
  const Exps& baseExps() const { return _Info().baseExps; }
  int32_t baseHp() const { return _Info().baseHp; }
  int32_t baseAtk() const { return _Info().baseAtk; }
  int32_t baseSpeed() const { return _Info().baseSpeed; }
  std::vector<int32_t> GetSkillIdsInResult() const { return _Info().GetSkillIdsInResult(false); }

  void AddTutor(std::shared_ptr<GrowthTutor> tutor);
  void ClearTutors();
  void AddNPC(std::shared_ptr<GrowthNPC> npc) { _currentNPCs.push_back(std::move(npc)); }
  void ClearNPCs() { _currentNPCs.clear(); }
  const Tutors& currentTutors() const { return _currentTutors; }
  const NPCs& currentNPCs() const { return _currentNPCs; }

  // What the tutors add, as they were when they joined.
  const Exps& extraExps() const { return _extraExps; }
  int32_t extraHp() const { return _extraHp; }
  int32_t extraAtk() const { return _extraAtk; }
  int32_t extraSpeed() const { return _extraSpeed; }
  // For HP, ATK and SPEED at 1, 2 and 3; for the exps A to D.
  Multipliers tutorABbonusMultipler() const { return {_multiplier, _multiplier, _multiplier, _multiplier}; }
  Multipliers tutorEXPbonusMultipler() const { return tutorABbonusMultipler(); }
  // What the hero gains in all, before the results of the story's ending.
  int32_t ExpGain(Game::Growth::ExpType type) const;
  LittleHero::Abilities AbilityGains() const;

  int32_t energyCost() const;
  int32_t hurtRate() const;  // in percent

  // Plays out the event with one ending of its story, counted from 0.
  void ApplyEffectToHeroAndTutor(int32_t resultIndex, UserGrowthProgress& progress);
  // What that has changed, sorted by kind, with one line for each thing.
  Gains GetResultInfos(int32_t resultIndex, const UserGrowthProgress& progress) const;

 private:
  const GrowthEventInfo& _Info() const;
  int32_t _Gain(int32_t base, int32_t extra) const;
  void _Train(UserGrowthProgress& run);
  void _Tell(const Gains& lines);

  std::shared_ptr<GrowthEventInfo> _info;
  std::shared_ptr<LittleHero> _littleHero;
  Tutors _currentTutors;
  NPCs _currentNPCs;
  Exps _extraExps{};
  int32_t _extraHp = 0, _extraAtk = 0, _extraSpeed = 0;
  int32_t _multiplier = 100;
  Gains _resultViewDatas;
};

}  // namespace Growth
