// What the results of an event do to a run.
#include <algorithm>
#include <cmath>

#include "foundation/system/Debug.h"
#include "growth/GrowthInfoController.h"
#include "growth/run/GrowthController.h"
#include "story/DramaController.h"

using Game::Growth::EventResult;
using enum Game::Growth::EventResult;

namespace Growth {

// Applies the results of an event to a run and returns the lines that tell what changed.
// ApplyResult takes the list of one ending, skips what does not apply and hands each remaining
// result to a short-lived Application, which edits the hero, the tutors, the rivals, the story's
// variables or the run itself. Amounts are told as the editing calls return them, not as the
// result asked for them. Some kinds, such as FLAG or BGM, change the run without a line.
DESCRIBE(GrowthResultInfo, engine::NoBase, {"type", &GrowthResultInfo::resultType},
         {"values", &GrowthResultInfo::resultValues}, {"text", &GrowthResultInfo::resultStr})

namespace {

using HeroEdit = LittleHero::Editable;
constexpr int32_t KeepsBadStatusesOut = 9;

// One result, while it is applied.
class Application {
 public:
  // Holds references to the result, the run and both lists, so it must not outlive the call that
  // made it.
  Application(const GrowthResultInfo& result, UserGrowthProgress& run, const Tutors& owners,
              const Tutors& joined)
      : _result(result), _run(run), _hero(*run.littleHero), _owners(owners), _joined(joined) {}

  // Callable on a temporary alone, because it gives its lines away and is spent afterwards.
  Gains Run(int32_t extraScore) && {
    const EventResult kind = _result.resultType;
    const int32_t first = _result.Value(0), second = _result.Value(1);
    switch (kind) {
      case RPGEND:
        _Tell(RPGEND);
        // The gains come in the order of the attribute numbers, from 1. A gain of 0 still advances
        // the number and yields a silent line.
        for (int32_t attribute = 1; const int32_t gain : HeroEdit::RPGLvToAb(_hero))
          _Tell(AB, {attribute++, gain});
        break;
      case EN:
      case RESTENERY:
        // Both kinds change the same energy; the kind decides how it is told.
        _Tell(kind, {HeroEdit::UpdateCurrentEnergy(_hero, first)});
        break;
      case SCORE:
        // Goes to every owner, so without owners nothing happens.
        for (const auto& tutor : _owners) _Tell(SCORE, {_Befriend(*tutor, first, extraScore)}, tutor.get());
        break;
      case SPSCORE:
        // A tutor who is not in the team is skipped, and the extra score does not apply here.
        if (auto tutor = _run.GetTutor(first)) _Tell(SPSCORE, {first, _Befriend(*tutor, second, 0)});
        break;
      case NPCSCORE:
        if (auto npc = _run.GetNPC(first))
          _Tell(NPCSCORE, {GrowthNPC::Editable::UpdateNPCScore(*npc, second)}, npc.get());
        break;
      case AB:
        _Tell(AB,
              {first, HeroEdit::UpdateAttribute(_hero, static_cast<Game::BasicAttribute>(first), second)});
        break;
      case EXP:
        // Results count exps from 1. A number outside the list is ignored, as it would make an
        // invalid ExpType.
        if (first >= 1 && first <= std::ssize(_hero.exps))
          _Tell(EXP,
                {first, HeroEdit::UpdateExp(_hero, static_cast<Game::Growth::ExpType>(first - 1), second)});
        break;
      case GIRL:
        _ChangePartners(first);
        break;
      case STATUS:
        _AddStatus(first);
        break;
      case REC:
        HeroEdit::RemoveAllBadStatuses(_hero);
        _Tell(REC);
        break;
      case SK:
      case DISC:
        if (first == GrowthResultInfo::PassiveSkill) _Teach(second);
        break;
      case BATTLE:
        // Starts nothing here; it leaves two variables for the story to use.
        DramaController::GetInstance()->SetVariable(DramaController::TrainBattle, first);
        DramaController::GetInstance()->SetVariable(DramaController::NextEvent, second);
        break;
      case ENDSTORY:
        // Steps round by round up to the last round of the last chapter. ToNextRound has to
        // advance the round, or the loop would not end.
        while (_run.GetCurrentRound() < Game::Growth::MaxChapter * Game::Growth::MaxRoundPerChapter)
          _run.ToNextRound();
        break;
      case FLAG:
        _run.SetEventFlag(first, second);
        break;
      case BGM:
        // Music and background take the text of the result instead of its numbers.
        _run.currentBGM = _result.resultStr;
        break;
      case BG:
        _run.currentBackground = _result.resultStr;
        break;
      case RPGLV:
        _Tell(RPGLV, {HeroEdit::RPGLvChange(_hero, first)});
        break;
      default:
        break;
    }
    return std::move(_lines);
  }

 private:
  void _Tell(EventResult kind, const std::vector<int32_t>& values = {}, const GrowthTutor* tutor = nullptr) {
    _lines.push_back(GrowthResultInfo::GetResultViewData(_run, kind, tutor, values));
  }

  int32_t _Befriend(GrowthTutor& tutor, int32_t score, int32_t extraScore) const {
    // A score of 7 with a multiplier of 20 is 8.4, rounded up to 9; an extra score of 3 is added
    // unscaled and makes 12. A loss of 7 becomes -8.4 and rounds to -8.
    const float scaled =
        static_cast<float>(_hero.GetExtraScoreMultipler() + 100) * 0.01f * static_cast<float>(score);
    return GrowthTutor::Editable::UpdateScore(tutor, static_cast<int32_t>(std::ceil(scaled)) + extraScore);
  }

  void _ChangePartners(int32_t change) {
    constexpr int32_t Begins = 1, Ends = 2;
    for (const auto& tutor : _owners) {
      if (change == Begins || change == Ends)
        GrowthTutor::Editable::SetIsGirlFriend(*tutor, change == Begins);
      _Tell(GIRL, {change}, tutor.get());
    }
  }

  void _AddStatus(int32_t statusId) {
    const auto status = GrowthInfoController::GetInstance()->GetStatus(statusId);
    // The hero's protecting status turns away only known statuses of the BAD group. An unknown id
    // goes on to AddStatus, and its line is silent.
    if (status && status->statusGroup == Game::Growth::StatusGroup::BAD &&
        _hero.IsStatusExist(KeepsBadStatusesOut))
      return _Tell(DEDULL, {statusId});
    HeroEdit::AddStatus(_hero, statusId);
    _Tell(STATUS, {statusId});
  }

  // A discount on a skill that is still locked unlocks it instead.
  void _Teach(int32_t skillId) {
    const bool isDiscount = _result.resultType == DISC && _run.IsPassiveSkillUnlocked(skillId);
    // SK gives its levels only when it has all three values, and one level otherwise. A discount
    // that turns into an unlock also starts from 1, so that its third value is not taken for
    // levels.
    const bool saysLevels = isDiscount || (_result.resultType == SK && _result.resultValues.size() == 3);
    int32_t levels = saysLevels ? _result.Value(2) : 1;
    // Whoever joined adds a bonus, and an owner among them adds a second one. SK with 2 levels, a
    // bonus of 1 and an own bonus of 1 asks for 4.
    for (const auto& tutor : _joined) {
      levels += isDiscount ? tutor->GetDISCBonus() : tutor->GetSKBonus();
      if (std::ranges::count(_owners, tutor) > 0)
        levels += isDiscount ? tutor->GetSelfDISCBonus() : tutor->GetSelfSKBonus();
    }
    levels =
        isDiscount ? _run.AddPassiveSkillDiscount(skillId, levels) : _run.UnlockPassiveSkill(skillId, levels);
    // Told as what it became, so a discount that unlocked the skill appears as SK. If the run
    // reports no levels, there is no line.
    if (levels > 0) _Tell(isDiscount ? DISC : SK, {GrowthResultInfo::PassiveSkill, skillId, levels});
  }

  const GrowthResultInfo& _result;
  UserGrowthProgress& _run;
  LittleHero& _hero;
  const Tutors &_owners, &_joined;
  Gains _lines;
};

}  // namespace

Gains GrowthResultInfo::ApplyEffect(UserGrowthProgress& userProgress, const Tutors& ownerTutors,
                                    const Tutors& currEventTutors, int32_t extraScore) const {
  return Application(*this, userProgress, ownerTutors, currEventTutors).Run(extraScore);
}

// Results about the RPG need a run that has one; the other kinds always apply.
bool GrowthEventInfo::IsResultApplicable(const GrowthResultInfo& result, const UserGrowthProgress& progress) {
  return (result.resultType != RPGEND && result.resultType != RPGLV) ||
         GrowthController::IsRPGExists(progress);
}

Gains GrowthEventInfo::ApplyResult(int32_t resultIndex, UserGrowthProgress& progress,
                                   const Tutors& currEventTutors) const {
  if constexpr (Debug::isDebugBuild)
    Debug::Log("R [" + std::to_string(progress.GetCurrentRound()) +
               "] Run Event: " + std::to_string(eventId) + ", [" + eventName() + "]");
  // An ending that does not exist changes nothing and gives no lines.
  if (resultIndex < 0 || resultIndex >= std::ssize(results)) return {};
  Tutors owners;
  // Tutors the event names but the run lacks are left out, so owners holds no null pointers.
  for (int32_t id : tutorIds)
    if (auto tutor = progress.GetTutor(id)) owners.push_back(std::move(tutor));
  Gains lines;
  // Order matters, as each result sees what the earlier ones changed: a DISC after an SK that
  // unlocked the same skill lowers its price instead of unlocking it.
  for (const GrowthResultInfo& result : results[static_cast<size_t>(resultIndex)])
    if (IsResultApplicable(result, progress))
      std::ranges::move(result.ApplyEffect(progress, owners, currEventTutors), std::back_inserter(lines));
  return lines;
}

}  // namespace Growth
