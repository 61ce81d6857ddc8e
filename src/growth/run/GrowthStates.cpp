/*
 * Carries out the states of a run, from its opening to its result. A round draws its offers, waits
 * for the player's choice, plays the events that follow and then counts itself off, which leads to
 * the next round, a new chapter or the phases before the end story. Battles branch off from
 * stories and hand over through the drama's variables. The run is stored with its seed before a
 * round is drawn, so that a resume draws the same one.
 */
#include "growth/run/GrowthStates.h"

#include <algorithm>

#include "app/MovieManager.h"
#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "battle/entry/GameEnterLogic.h"
#include "foundation/containers/MArray.h"
#include "foundation/numbers/RandLib.h"
#include "foundation/system/Debug.h"
#include "growth/events/GrowthEventSystem.h"
#include "growth/run/GrowthAutoController.h"
#include "story/DramaController.h"
#include "tutorial/TutorialController.h"

using CV::ViewController;
using Game::Growth::NumGrowthEventAppear;

namespace Growth {

namespace {

constexpr int32_t StoryWithoutOpening = 10;

bool IsAutomatic() {
  return GrowthAutoController::GetInstance()->IsRunning();
}

int32_t Variable(int32_t key) {
  return DramaController::GetInstance()->GetNumber(key);
}

int32_t DrawBelow(int64_t limit) {
  // Gives 0 to limit - 1 and takes one number of the sequence. A resumed round repeats its draws,
  // so their number and order matter.
  return RandLib::Range(0, limit, RandLib::Sequence::GrowthSystem);
}

int32_t BaseAppearance(const GrowthTutor& tutor) {
  return tutor.info() ? tutor.info()->appearAtTraining() : 0;
}

std::vector<int32_t> IdsOf(const GrowthEventInfoGroup::Events& events) {
  std::vector<int32_t> ids;
  for (const auto& event : events) ids.push_back(event->eventId);
  return ids;
}

}  // namespace

// --- The opening ---

// Nothing is stored until the first round, so a run that is resumed before it gets its bonuses once.
void GrowthBeginStory::Run(FSM&) {
  _CheckEventBonusAtStart();
  if (IsAutomatic()) return _ToNextState();
  if (userProgress().currentStoryId == StoryWithoutOpening) return _ReleaseMemoryAndJumpToNextState();
  const engine::Action<> onCompleted(this, &GrowthBeginStory::_ReleaseMemoryAndJumpToNextState);
  ViewController::GetInstance()->SwitchView("GrowthIntroMovieView", {{"onCompleted", onCompleted}});
}

void GrowthBeginStory::_CheckEventBonusAtStart() {
  Debug::Log("Do EventBonusAtStart");
  UserGrowthProgress& run = userProgress();
  // These stay in the run, unlike the bonuses at the end, because _Enter runs this state only if
  // isStarted wasn't set.
  for (const GrowthResultInfo& result : run.storyStartResults) result.ApplyEffect(run);
  for (const auto& tutor : run.GetTutors()) {
    for (const GrowthResultInfo& result : tutor->tutorEachStartResults)
      result.ApplyEffect(run, {tutor}, {tutor});
    LittleHero::Editable::UpdateAttributes(*run.littleHero, tutor->GetStartHp(), tutor->GetStartAtk(),
                                           tutor->GetStartSpeed());
  }
}

void GrowthBeginStory::_ReleaseMemoryAndJumpToNextState() {
  if (!_IsCurrent()) return;
  ViewController::GetInstance()->SwitchView("EmptyView");
  ViewController::GetInstance()->PushView("LoadingView", {}, {this, [this] {
                                                                // The movie is unloaded even if the run was given up
                                                                // meanwhile; only the move needs this state to be
                                                                // current.
                                                                MovieManager::GetInstance()->Unload();
                                                                if (_IsCurrent()) _ToNextState();
                                                              }});
}

// --- The round's offers ---

void GrowthBegin::Run(FSM&) {
  // Stored before the first draw, so that a resume starts from this seed and gets the same offers.
  controller().SaveGrowthProgress(true);
  controller().hadClickSkillView = false;
  const auto events = controller().eventSystem()->GetRandomEventList(NumGrowthEventAppear);
  Debug::Log("Random EventList: " + CV::IntArray::JoinToString(IdsOf(events), ","));
  ShuffleTutorsIntoEvents(events);
  if (auto* tutorial = TutorialController::GetInstance();
      tutorial->IsRunning(TutorialController::Flow::Growth))
    tutorial->GrowthTutorialStorySetting();
  _ToNextState();
}

void GrowthBegin::ShuffleTutorsIntoEvents(const GrowthEventInfoGroup::Events& events) {
  int32_t slot = 0;
  for (const auto& event : events) {
    const Tutors tutors = _TutorsWhoJoin(*event);
    // Rivals get only the places that tutors leave: in a team of 6 with 4 tutors joining, at most
    // 2.
    const NPCs rivals = _RivalsWhoJoin(userProgress().tutorTeam->teamSize() - std::ssize(tutors));
    controller().SetGrowthEvent(slot++, event, tutors, rivals);
  }
  while (slot < NumGrowthEventAppear) controller().SetGrowthEvent(slot++, nullptr);
}

// Those whom it is about, and each of the others by chance.
Tutors GrowthBegin::_TutorsWhoJoin(const GrowthEventInfo& event) const {
  Tutors others = userProgress().GetTutors(), joined;
  for (int32_t id : event.tutorIds)
    if (auto named = std::ranges::find(others, id, &GrowthTutor::monsterId); named != others.end()) {
      // Those who are named join without a draw and leave the others, so they can't join twice.
      joined.push_back(*named);
      others.erase(named);
    }
  const int32_t ofHero = userProgress().littleHero->GetExtraEventTriggerRate();
  for (const auto& tutor : others) {
    int32_t bonus = tutor->GetAppearAtTraining();
    // The higher bonus counts, not the sum of both.
    if (tutor->IsBestAt(event.trainingType)) bonus = std::max(bonus, tutor->GetAppearAtBestTrainingType());
    // A base of 10, a bonus of 20 and 5 from the hero make 35, so the tutor joins for draws 0 to
    // 35.
    if (BaseAppearance(*tutor) + bonus + ofHero >= DrawBelow(100)) joined.push_back(tutor);
  }
  return joined;
}

NPCs GrowthBegin::_RivalsWhoJoin(ptrdiff_t freePlaces) const {
  NPCs rivals = userProgress().npcs, joined;
  std::erase_if(rivals, [](const auto& npc) { return npc->isBringed(); });
  // The free places are given in list order, so the shuffle decides who is asked first.
  for (auto& rival : rivals) std::swap(rival, rivals[static_cast<size_t>(DrawBelow(std::ssize(rivals)))]);
  // Once the places are full, no more numbers are drawn.
  for (const auto& rival : rivals)
    if (std::ssize(joined) < freePlaces && BaseAppearance(*rival) >= DrawBelow(100)) joined.push_back(rival);
  return joined;
}

// --- The player's choice ---

void GrowthCommand::Run(FSM&) {
  // An event that is still set was interrupted, and is played before the player may choose.
  if (userProgress().currentEventId != 0) return _RestoreDrama();
  userProgress().isEntered = true;
  if (IsAutomatic()) return GrowthAutoController::GetInstance()->OnCommand();
  if (engine::Ref<BaseView> view = ViewController::GetInstance()->GetView("GrowthMainView"))
    return view->Reset({});
  ViewController::GetInstance()->SwitchView("GrowthMainView");
}

// A command's event is drawn again, unless the stored run names a row of its script.
void GrowthCommand::_RestoreDrama() {
  const Command command = userProgress().currentCommand;
  const auto event = _EventWithId(userProgress().currentEventId);
  const bool isUnderWay = Variable(DramaController::DramaRestoreLine) > 0;
  // The choice of a partner is told from the date itself by an event that names no tutor.
  const bool isDateChoice = command == Command::DATING && event && event->tutorIds.empty();
  const bool isDrawn = command == Command::CURE || command == Command::SLEEP || command == Command::HURT;
  // The stored event doesn't tell what follows it, so a choice under way is given its end action
  // anew. The last branch takes offers and dates, with the same participants as before and no
  // second risk of getting hurt, since DoDrama stores an event only after that draw.
  if (isDateChoice && isUnderWay)
    DoDramaUsingEventInfo(event, false, false, {this, &GrowthCommand::_OnPartnerChosen});
  else if (isDateChoice)
    DoThinkDate();
  else if (isDrawn && !isUnderWay)
    DoDramaUsingCommand(command, false, 0, true);
  else
    DoDramaUsingEventInfo(event, false, true, {}, _LastParticipants());
}

// --- Battles ---

// Nothing is stored until the outcome, so a battle that is interrupted is asked for again by its story's end.
void GrowthBattle::Run(FSM&) {
  if (IsAutomatic()) {
    DoBattleCompleted(true);
    return;
  }
  const int32_t challengeId = Variable(DramaController::TrainBattle);
  GameEnterLogic* entry = GameEnterLogic::GetInstance();
  entry->Reset();
  entry->SetCurrentFloorId(challengeId);
  entry->EnterGrowthGameplay();
  userProgress().AddChallengeTriggered(challengeId);
}

bool GrowthBattle::DoBattleCompleted(bool success) {
  DramaController::GetInstance()->SetVariable(DramaController::IsWin, success);
  // The challenge must be read before the move, because GrowthEndBattle clears it.
  if (success) userProgress().AddChallengeCompleted(Variable(DramaController::TrainBattle));
  // The phase is still the battle's here, and from it Resume goes on to the state after the
  // battle.
  controller().SaveGrowthProgress(true);
  _ToNextState();
  return true;
}

void GrowthEndBattle::Run(FSM&) {
  int32_t eventId = userProgress().currentEventId;  // it was under way when the run was stored
  if (eventId == 0) {
    // Read before _ForgetBattle clears it. The battle itself must be cleared before the closing
    // story plays, which is why a story that was under way skips this block.
    eventId = Variable(DramaController::NextEvent);
    _ForgetBattle();
    if (!IsAutomatic()) SoundManager::GetInstance()->PlayBackgroundMusic(userProgress().currentBGM, true);
  }
  if (eventId == 0) return _ToNextState();
  DoDramaUsingEventInfo(_EventWithId(eventId), false, true, {}, _LastParticipants());
}

// --- Events that follow by themselves ---

void GrowthPostDrama::Run(FSM& fsm) {
  Debug::Log("PostDrama");
  GrowthPreEndStory::Run(fsm);
}

void GrowthPreEndStory::Run(FSM&) {
  // No list means that the phase has yet to begin, and an empty one that its events are used up. A
  // resumed phase keeps the list it has.
  if (!userProgress().GetEndStoryEventList()) _ListEvents();
  userProgress().currentEventId >= 1 ? _Play(userProgress().currentEventId) : _PlayEndStoryEvent();
}

void GrowthPreEndStory::_ListEvents() {
  userProgress().SetEndStoryEventList(IdsOf(controller().eventSystem()->GetAvailiableEventList()));
  userProgress().isEventListLeftOver = false;
}

void GrowthPreEndStory::_Play(int32_t eventId) {
  // The end action goes on with the list, so the story mustn't move the machine as well. If a
  // battle comes instead, the rest stays listed in the run.
  DoDramaUsingEventInfo(_EventWithId(eventId), false, false,
                        {this, [this](int32_t, int32_t) { _PlayEndStoryEvent(); }});
}

// What an earlier round has left over comes before this phase's own events.
void GrowthPreEndStory::_PlayEndStoryEvent() {
  std::optional<std::vector<int32_t>>& remaining = userProgress().GetEndStoryEventList();
  // _ListEvents clears the flag, so the phase's own events are listed only once.
  if (remaining->empty() && userProgress().isEventListLeftOver) _ListEvents();
  if (remaining->empty()) {
    // Left empty instead, the list would let the next of the end phases pass without events of its
    // own.
    remaining.reset();
    return _ToNextState();
  }
  const int32_t eventId = remaining->front();
  // Taken off before it plays: of 11 and 12, 11 becomes the current event and 12 stays listed, so
  // a resume doesn't play 11 twice.
  remaining->erase(remaining->begin());
  _Play(eventId);
}

// --- The ends of a round, a chapter and the story ---

void GrowthEnd::Run(FSM&) {
  UserGrowthProgress& run = userProgress();
  if (const int32_t energy = run.littleHero->GetExtraEnergyRecoverPerRound(); energy != 0)
    LittleHero::Editable::UpdateCurrentEnergy(*run.littleHero, energy);
  // A list is still there if a battle led out of GrowthPostDrama before it was finished.
  run.isEventListLeftOver = run.GetEndStoryEventList().has_value();
  // Both answers are needed from before ToNextRound, which moves the run on. One round remaining
  // means that this one closes the chapter, but the end of the story takes precedence.
  const bool endsChapter = run.currentRoundRemain() == 1;
  const bool endsStory = run.IsInLastRound();
  run.ToNextRound();
  if (endsStory) return _RunState(State::GrowthPreEndStoryPhase1);
  _RunState(endsChapter ? State::GrowthEndChapter : State::GrowthBegin);
}

void GrowthEndChapter::Run(FSM&) {
  if (IsAutomatic()) return GrowthAutoController::GetInstance()->OnEndChapter();
  if (controller().GetCurrentAvailableChapters().empty()) return _ToNextState();  // nobody could choose
  controller().SaveGrowthProgress(true);
  ViewController::GetInstance()->SwitchView("GrowthEndChapterView");
}

void GrowthEndChapter::SelectChapter(int32_t chapterId) {
  // Set before the move, which runs on into GrowthBegin and stores the run there.
  userProgress().currentChapterId = chapterId;
  _ToNextState();
  CV::ResourceManager::GetInstance()->UnloadUnusedResources();
}

void GrowthEndStory::Run(FSM&) {
  _CheckEventBonusAtEnd();
  // Stored after the bonuses, so that their effects and the emptied list are kept together.
  controller().SaveGrowthProgress(true);
  ViewController::GetInstance()->SwitchView("GrowthResultView");
}

// They leave the run as they are applied, so that a resume doesn't give them again.
void GrowthEndStory::_CheckEventBonusAtEnd() {
  Debug::Log("Do EventBonusAtEnd");
  for (const GrowthResultInfo& result : std::exchange(userProgress().storyEndResults, {}))
    result.ApplyEffect(userProgress());
}

}  // namespace Growth
