/*
 * Gathers the tutors and rivals who join an event, works out what it yields and costs, plays it
 * out on the run and keeps the lines that tell the changes. SetupWithEventInfo comes first,
 * because it empties the event and sets the type by which AddTutor reads each tutor's share.
 * ApplyEffectToHeroAndTutor then turns the sums and the chosen ending into changes. Its lines wait
 * in _resultViewDatas until GetResultInfos sorts and merges them.
 */
#include "growth/events/GrowthEvent.h"

#include <algorithm>

#include "foundation/numbers/NumberText.h"
#include "growth/run/UserGrowthProgress.h"

using Game::Growth::EventResult;
using Game::Growth::ExpType;
using enum Game::Growth::EventResult;

namespace Growth {

namespace {

constexpr int32_t ScoreOfCloseFriends = 80;
constexpr int32_t SafeEnergy = 70;  // with less, the hero may get hurt

using Line = GrowthResultInfoViewData;

// Text that is no number counts as 0, such as the empty type of an energy line.
int32_t Number(const std::string& text) {
  return ReadNumber<int32_t>(text).value_or(0);
}

// Statuses, gained or kept out, stay in the order in which they came.
std::pair<EventResult, int32_t> PlaceOf(const Line& line) {
  // Other lines sort by kind and then by subject as a number, since as text "10" would come before
  // "9".
  if (line.resultType == STATUS || line.resultType == DEDULL) return {STATUS, 0};
  return {line.resultType, Number(line.type)};
}

// One line for two of the same thing; none for lines that stay apart.
std::optional<Line> Merged(const Line& first, const Line& second, const UserGrowthProgress& run) {
  const EventResult kind = first.resultType;
  if (kind != second.resultType || first.type != second.type) return std::nullopt;
  const int32_t subject = Number(first.type), sum = Number(first.value) + Number(second.value);
  // The sum goes through GetResultViewData again because the message contains the number. Energy
  // of +20 and -20 becomes a change of 0, whose message is empty. Kinds not listed here stay on
  // lines of their own.
  switch (kind) {
    case EN:
    case RPGLV:
      return GrowthResultInfo::GetResultViewData(run, kind, nullptr, {sum});
    // The line of a rival who was brought carries the id of his tutor, so a merged line names the
    // tutor.
    case SCORE:
      return GrowthResultInfo::GetResultViewData(run, kind, run.GetTutor(subject).get(), {sum});
    case NPCSCORE:
      return GrowthResultInfo::GetResultViewData(run, kind, run.GetNPC(subject).get(), {sum});
    case AB:
    case EXP:
      return GrowthResultInfo::GetResultViewData(run, kind, nullptr, {subject, sum});
    default:
      return std::nullopt;
  }
}

void DropSilent(Gains* lines) {
  std::erase_if(*lines, [](const Line& line) { return line.message.empty(); });
}

}  // namespace

// Lets the getters work on an empty event without a null check of their own.
const GrowthEventInfo& GrowthEvent::_Info() const {
  static const GrowthEventInfo none;
  return _info ? *_info : none;
}

void GrowthEvent::SetupWithEventInfo(std::shared_ptr<GrowthEventInfo> info) {
  _info = std::move(info);
  ClearTutors();
  ClearNPCs();
}

// --- What it gives and costs ---

void GrowthEvent::AddTutor(std::shared_ptr<GrowthTutor> tutor) {
  const Game::Growth::TrainingType type = trainingType();
  // These sums are not recomputed later, so a tutor whose bonuses change has to be cleared and
  // added again to count anew.
  for (size_t exp = 0; exp < _extraExps.size(); ++exp)
    _extraExps[exp] += tutor->ExpGain(static_cast<int32_t>(exp), type);
  _extraHp += tutor->HpGain(type);
  _extraAtk += tutor->AtkGain(type);
  _extraSpeed += tutor->SpeedGain(type);
  _multiplier += tutor->GetEventbonusUp();
  if (tutor->IsBestAt(type) && tutor->score() >= ScoreOfCloseFriends)
    _multiplier += tutor->GetScore80AndAppearAtBestTrainBonus();
  _currentTutors.push_back(std::move(tutor));
}

void GrowthEvent::ClearTutors() {
  _currentTutors.clear();
  _extraExps = {};
  _extraHp = _extraAtk = _extraSpeed = 0;
  _multiplier = 100;
}

int32_t GrowthEvent::_Gain(int32_t base, int32_t extra) const {
  // Only the base is multiplied, and the fraction is cut off: a base of 10 at 125 percent gives
  // 12, and an extra of 3 makes it 15.
  return extra + static_cast<int32_t>(static_cast<float>(base) * static_cast<float>(_multiplier) / 100);
}

int32_t GrowthEvent::ExpGain(ExpType type) const {
  const auto index = static_cast<size_t>(type);
  return _Gain(baseExps().at(index), _extraExps.at(index));
}

LittleHero::Abilities GrowthEvent::AbilityGains() const {
  return {_Gain(baseHp(), _extraHp), _Gain(baseAtk(), _extraAtk), _Gain(baseSpeed(), _extraSpeed)};
}

int32_t GrowthEvent::energyCost() const {
  int32_t cost = _Info().energyCost;
  for (const auto& tutor : _currentTutors) cost -= tutor->GetEnergyCostDown();
  // Savings beyond the cost give nothing back: a cost of 20 less 12 and 12 is 0, and hurtRate then
  // is 0 too.
  return std::max(cost, 0);
}

int32_t GrowthEvent::hurtRate() const {
  if (energyCost() < 1) return 0;
  int32_t rate = _littleHero->GetExtraInjureRate();
  for (const auto& tutor : _currentTutors) rate -= tutor->GetInjuryDown();
  if (const int32_t lacking = SafeEnergy - _littleHero->currentEnergy; lacking > 0)
    rate += static_cast<int32_t>(static_cast<float>(lacking) / SafeEnergy * 100);
  return std::clamp(rate, 0, 100);
}

// --- Playing it out ---

void GrowthEvent::ApplyEffectToHeroAndTutor(int32_t resultIndex, UserGrowthProgress& progress) {
  _resultViewDatas.clear();
  const int32_t cost = energyCost();
  // Cost and recovery make one net change: recovering 10 at a cost of 25 is told as -15, and equal
  // amounts are not told.
  if (energyRecover() != cost) _Tell(GrowthResultInfo(EN, {energyRecover() - cost}).ApplyEffect(progress));
  if (const int32_t extra = _littleHero->GetExtraEnergyCost(); extra != 0 && cost > 0)
    _Tell(GrowthResultInfo(RESTENERY, {extra}).ApplyEffect(progress));
  // Where a battle follows, the event after it trains.
  if (!_Info().IsContainBattleInResult(resultIndex)) _Train(progress);
  _Tell(_Info().ApplyResult(resultIndex, progress, _currentTutors));
}

void GrowthEvent::_Train(UserGrowthProgress& run) {
  // Results count exps from 1, so index 0 is sent as 1, and Application subtracts it again.
  for (int32_t exp = 0; exp < std::ssize(_extraExps); ++exp)
    if (const int32_t gain = ExpGain(static_cast<ExpType>(exp)); gain != 0)
      _Tell(GrowthResultInfo(EXP, {exp + 1, gain}).ApplyEffect(run));
  // Hp, atk and speed are attributes 1, 2 and 3. The number must advance after a zero gain too, or
  // the next gain would go to the wrong attribute.
  for (int32_t attribute = 1; const int32_t gain : AbilityGains()) {
    if (gain != 0) _Tell(GrowthResultInfo(AB, {attribute, gain}).ApplyEffect(run));
    ++attribute;
  }
  for (const auto& tutor : _currentTutors) {
    // A tutor whom the event names gets TutorEventExtraScore on top for each time he is named. His
    // tutorEachExtraScore goes in separately, as it is added after the hero's multiplier.
    const auto timesNamed = static_cast<int32_t>(std::ranges::count(_Info().tutorIds, tutor->monsterId()));
    const int32_t score = Game::Growth::TutorEventExtraScore * timesNamed + tutor->trainingScore();
    _Tell(GrowthResultInfo(SCORE, {score}).ApplyEffect(run, {tutor}, {}, tutor->tutorEachExtraScore));
  }
  for (const auto& npc : _currentNPCs)
    _Tell(GrowthResultInfo(NPCSCORE, {npc->monsterId(), Game::Growth::NPCTrainingScore}).ApplyEffect(run));
  for (const GrowthResultInfo& result : run.storyEachRoundResults) _Tell(result.ApplyEffect(run));
  // The tutor is passed as both owner and the only one who joined, so his skill results get his
  // own bonuses and nobody else's.
  for (const auto& tutor : _currentTutors)
    for (const GrowthResultInfo& result : tutor->tutorAppearInEventResults)
      _Tell(result.ApplyEffect(run, {tutor}, {tutor}));
}

void GrowthEvent::_Tell(const Gains& lines) {
  _resultViewDatas.insert(_resultViewDatas.end(), lines.begin(), lines.end());
}

Gains GrowthEvent::GetResultInfos(int32_t /*resultIndex*/, const UserGrowthProgress& progress) const {
  // Works on a copy, so the list can be asked for again.
  Gains lines = _resultViewDatas, merged;
  DropSilent(&lines);
  // Merging compares neighbours only, so lines about the same thing must first be brought
  // together.
  std::ranges::stable_sort(lines, {}, PlaceOf);
  for (const Line& line : lines) {
    if (std::optional<Line> sum = merged.empty() ? std::nullopt : Merged(merged.back(), line, progress))
      merged.back() = std::move(*sum);
    else
      merged.push_back(line);
  }
  // Needed a second time, because sums may have come to 0.
  DropSilent(&merged);
  return merged;
}

}  // namespace Growth
