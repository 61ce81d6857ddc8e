#pragma once

#include <vector>

#include "data/cards/Tutor.h"
#include "growth/GrowthEventInfo.h"

namespace Growth {
struct GrowthNPCInfo;
}

// A tutor in a raising run: a copy of the player's card, with the friendship of this run and the bonuses of
// its level and of the run.
class GrowthTutor : public Tutor {
 public:
  static const engine::ClassInfo& Class();
  using BonusType = Game::Growth::CardLevelBonusType;
  using TrainingType = Game::Growth::TrainingType;

  GrowthTutor() = default;
  explicit GrowthTutor(const Tutor& copy);
  GrowthTutor(int32_t monsterId, int32_t level);

  virtual int32_t score() const { return _score; }  // 0 to 100
  virtual void SetScore(int32_t score) { _score = score; }
  virtual bool isGirlFriend() const { return _isGirlFriend; }
  virtual void SetIsGirlFriend(bool isGirlFriend) { _isGirlFriend = isGirlFriend; }
  struct Editable {
    static int32_t UpdateScore(GrowthTutor& tutor, int32_t deltaScore);  // gives the change that was made
    static void SetIsGirlFriend(GrowthTutor& tutor, bool isGirlFriend) {
      tutor.SetIsGirlFriend(isGirlFriend);
    }
  };

  // What it adds to an event that it joins.
  int32_t trainingScore() const;
  TrainingType bestTrainingType() const;
  bool IsBestAt(TrainingType type) const { return type == bestTrainingType() && type != TrainingType::None; }
  int32_t ExpGain(int32_t expType, TrainingType trainingType) const;
  int32_t HpGain(TrainingType trainingType) const;
  int32_t AtkGain(TrainingType trainingType) const;
  int32_t SpeedGain(TrainingType trainingType) const;

  int32_t GetInjuryDown() const { return _Bonus(BonusType::InjuryDown); }
  int32_t GetEnergyCostDown() const { return _Bonus(BonusType::EnergyCostDown); }
  int32_t GetScore80AndAppearAtBestTrainBonus() const {
    return _Bonus(BonusType::Score80AndAppearAtBestTrainBonus);
  }
  int32_t GetEventbonusUp() const { return _Bonus(BonusType::EventBonusUp); }
  int32_t GetSKBonus() const { return _Bonus(BonusType::SKBonus); }
  int32_t GetDISCBonus() const { return _Bonus(BonusType::DISCBonus); }
  int32_t GetAppearAtTraining() const { return _Bonus(BonusType::AppearAtTraining); }
  int32_t GetAppearAtBestTrainingType() const { return _Bonus(BonusType::AppearAtBestTrainingType); }
  int32_t GetStartHp() const { return _Bonus(BonusType::StartHp); }
  int32_t GetStartAtk() const { return _Bonus(BonusType::StartAtk); }
  int32_t GetStartSpeed() const { return _Bonus(BonusType::StartSpeed); }
  int32_t GetSelfSKBonus() const { return _Bonus(BonusType::SelfSKBonus); }
  int32_t GetSelfDISCBonus() const { return _Bonus(BonusType::SelfDISCBonus); }

  // The events that its levels and its family can unlock, and those that they have.
  std::vector<int32_t> GetbonusEvents() const;
  std::vector<int32_t> GetUnlockedbonusEvent() const;
  std::string ToDebugString() const;

  // From its family and the campaigns, when the run is made.
  std::vector<Growth::GrowthResultInfo> tutorEachStartResults, tutorAppearInEventResults;
  int32_t tutorEachExtraScore = 0;
  std::vector<CardLevelBonusProperty> tutorExtraLevelBonusList;
  std::vector<int32_t> extraRandomEventUnlock, extraRandomEventFullList;

 private:
  const CardLuckBonusInfo& _LevelTable() const;
  int32_t _Bonus(BonusType type) const;
  int32_t _ApplyExtraBonusEffect(BonusType type) const;
  int32_t _StatGain(TrainingType trainingType, BonusType atBestTraining, BonusType ofFriendship) const;

  int32_t _score = 0;
  bool _isGirlFriend = false;
};

// A rival of a run's story. One whose family has a tutor in the team is brought by that tutor, and shares the
// tutor's friendship and picture.
class GrowthNPC final : public GrowthTutor {
 public:
  static const engine::ClassInfo& Class();

  GrowthNPC() = default;
  explicit GrowthNPC(const Growth::GrowthNPCInfo& inInfo);

  int32_t infoId() const { return _infoId; }
  std::shared_ptr<Growth::GrowthNPCInfo> npcInfo() const;  // null once it has left the table
  bool isBringed() const { return bringedTutor != nullptr; }

  int32_t score() const override { return isBringed() ? bringedTutor->score() : GrowthTutor::score(); }
  void SetScore(int32_t score) override;
  bool isGirlFriend() const override { return isBringed() && bringedTutor->isGirlFriend(); }
  void SetIsGirlFriend(bool isGirlFriend) override;
  int32_t imageId() const override { return isBringed() ? bringedTutor->imageId() : monsterId(); }
  struct Editable {
    static int32_t UpdateNPCScore(GrowthNPC& npc, int32_t deltaScore) {
      return GrowthTutor::Editable::UpdateScore(npc, deltaScore);
    }
  };

  std::shared_ptr<GrowthTutor> bringedTutor;

 private:
  int32_t _infoId = 0;
};

namespace Growth {
using NPCs = std::vector<std::shared_ptr<GrowthNPC>>;
}
