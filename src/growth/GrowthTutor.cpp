/*
 * Works out what a tutor gives in a run: its friendship score, exp, stats and events. Bonuses come
 * from _Bonus, which adds the extras collected for this run to the value in the level table of the
 * card. Scores are read and changed through the virtual score() and SetScore(), so for a rival
 * brought by a tutor the same code works on that tutor's score.
 */
#include "growth/GrowthTutor.h"

#include <algorithm>

#include "growth/GrowthInfoController.h"

using Game::Growth::MaxScore;

DESCRIBE(GrowthTutor, Tutor, {"score", &GrowthTutor::_score}, {"isGirlFriend", &GrowthTutor::_isGirlFriend},
         {"eachStartResults", &GrowthTutor::tutorEachStartResults},
         {"appearInEventResults", &GrowthTutor::tutorAppearInEventResults},
         {"eachExtraScore", &GrowthTutor::tutorEachExtraScore},
         {"extraLevelBonuses", &GrowthTutor::tutorExtraLevelBonusList},
         {"extraRandomEventUnlock", &GrowthTutor::extraRandomEventUnlock},
         {"extraRandomEventFullList", &GrowthTutor::extraRandomEventFullList})
DESCRIBE(GrowthNPC, GrowthTutor, {"infoId", &GrowthNPC::_infoId}, {"bringedTutor", &GrowthNPC::bringedTutor})

namespace {

// The score from which the friendship part of a stat gain counts, 70 itself included.
constexpr int32_t ScoreOfFriends = 70;

// Takes the first list by value, so the caller's list stays unchanged. Ids found in both lists
// appear twice.
std::vector<int32_t> Joined(std::vector<int32_t> first, const std::vector<int32_t>& second) {
  first.insert(first.end(), second.begin(), second.end());
  return first;
}

}  // namespace

// Starts with the higher of the card's own initial score and the one its level grants. The other
// constructor leaves the score at 0.
GrowthTutor::GrowthTutor(const Tutor& copy) : Tutor(copy) {
  _score = std::max(info() ? info()->initScore() : 0, _LevelTable().GetStartScore(level()));
}

GrowthTutor::GrowthTutor(int32_t monsterId, int32_t level)
    : Tutor(Values{.monsterId = monsterId, .level = level, .skillLevel = 1}) {}

// Limits the change so that the score stays between 0 and MaxScore; SetScore itself has no limits.
// With a maximum of 100, adding 10 to 95 changes and returns 5, and taking 10 from 3 returns -3.
int32_t GrowthTutor::Editable::UpdateScore(GrowthTutor& tutor, int32_t deltaScore) {
  const int32_t change = std::clamp(deltaScore, -tutor.score(), MaxScore - tutor.score());
  tutor.SetScore(tutor.score() + change);
  return change;
}

// --- Bonuses ---

const CardLuckBonusInfo& GrowthTutor::_LevelTable() const {
  // An empty table stands in for a card without info or level bonuses, so callers needn't test for
  // null.
  static const CardLuckBonusInfo none;
  return info() && info()->levelBonusInfo ? *info()->levelBonusInfo : none;
}

// A table value of 10 with extras of 5 and 3 of the same type gives 18.
int32_t GrowthTutor::_Bonus(BonusType type) const {
  return _LevelTable().BestValue(type, level()) + _ApplyExtraBonusEffect(type);
}

int32_t GrowthTutor::_ApplyExtraBonusEffect(BonusType type) const {
  int32_t sum = 0;
  for (const CardLevelBonusProperty& bonus : tutorExtraLevelBonusList)
    if (bonus.type() == type) sum += bonus.FirstValue();
  return sum;
}

int32_t GrowthTutor::trainingScore() const {
  return info() ? info()->trainingScore() : 0;
}

// Relies on both enums having the same order, with the training one lower than its element. Other
// elements give None, which IsBestAt refuses to match.
GrowthTutor::TrainingType GrowthTutor::bestTrainingType() const {
  const Game::Element element = mainElement();
  if (element < Game::Element::Water || element > Game::Element::Dark) return TrainingType::None;
  return static_cast<TrainingType>(static_cast<int32_t>(element) - 1);
}

int32_t GrowthTutor::ExpGain(int32_t expType, TrainingType /*trainingType*/) const {
  if (!info() || expType < 0 || expType >= std::ssize(info()->trainingExps())) return 0;
  // Needs the extra exp bonuses to be numbered in a row from ExtraExpA, in the order of
  // trainingExps().
  const int32_t extra = _Bonus(static_cast<BonusType>(static_cast<int32_t>(BonusType::ExtraExpA) + expType));
  // The larger of the two counts, not their sum. For a base of 10, an extra of 15 and a training
  // bonus of 50 percent, 15 * 1.5 = 22.5 is cut to 22.
  const int32_t exp = std::max(extra, info()->trainingExps()[static_cast<size_t>(expType)]);
  return static_cast<int32_t>((static_cast<float>(_Bonus(BonusType::TrainingExtraBonus)) / 100 + 1) *
                              static_cast<float>(exp));
}

// The two parts are independent and add up: one needs the best training, the other only the score,
// whatever the training is.
int32_t GrowthTutor::_StatGain(TrainingType trainingType, BonusType atBestTraining,
                               BonusType ofFriendship) const {
  return (IsBestAt(trainingType) ? _Bonus(atBestTraining) : 0) +
         (score() >= ScoreOfFriends ? _Bonus(ofFriendship) : 0);
}

int32_t GrowthTutor::HpGain(TrainingType trainingType) const {
  return _StatGain(trainingType, BonusType::AppearAtBestTrainingExtraHp, BonusType::ScoreExtraHpBonus);
}

int32_t GrowthTutor::AtkGain(TrainingType trainingType) const {
  return _StatGain(trainingType, BonusType::AppearAtBestTrainingExtraAtk, BonusType::ScoreExtraAtkBonus);
}

int32_t GrowthTutor::SpeedGain(TrainingType trainingType) const {
  return _StatGain(trainingType, BonusType::AppearAtBestTrainingExtraHeal, BonusType::ScoreExtraSpeedBonus);
}

std::vector<int32_t> GrowthTutor::GetbonusEvents() const {
  return Joined(_LevelTable().GetbonusEvents(), extraRandomEventFullList);
}

std::vector<int32_t> GrowthTutor::GetUnlockedbonusEvent() const {
  return Joined(_LevelTable().GetUnlockedbonusEvents(level()), extraRandomEventUnlock);
}

std::string GrowthTutor::ToDebugString() const {
  return std::to_string(score()) + " , " + (isGirlFriend() ? "gf" : "fd");
}

// --- Rivals ---

GrowthNPC::GrowthNPC(const Growth::GrowthNPCInfo& inInfo)
    : GrowthTutor(inInfo.monsterId, 1), _infoId(inInfo.id) {}

std::shared_ptr<Growth::GrowthNPCInfo> GrowthNPC::npcInfo() const {
  return Growth::GrowthInfoController::GetInstance()->GetNPCInfo(_infoId);
}

void GrowthNPC::SetScore(int32_t score) {
  // A brought rival writes to its tutor, and its own stored score stays untouched.
  isBringed() ? bringedTutor->SetScore(score) : GrowthTutor::SetScore(score);
}

// Without a bringing tutor the call does nothing, in line with isGirlFriend(), which is then
// false.
void GrowthNPC::SetIsGirlFriend(bool isGirlFriend) {
  if (isBringed()) bringedTutor->SetIsGirlFriend(isGirlFriend);
}
