// Holding, storing and resuming a run, and the player's choices in it. Its start and end are in
// StartAndEnd.cpp.
#include "growth/run/GrowthController.h"

#include <algorithm>

#include "app/StoreDataController.h"
#include "app/sound/SoundManager.h"
#include "foundation/storage/SealedRecord.h"
#include "foundation/system/Debug.h"
#include "foundation/system/Watchdog.h"
#include "growth/GrowthInfoController.h"
#include "growth/events/GrowthEventSystem.h"
#include "growth/hero/LearningData.h"
#include "growth/run/GrowthAutoController.h"
#include "growth/run/GrowthStateControl.h"
#include "server/logic/UserSettingLogic.h"
#include "story/DramaController.h"

using Game::Growth::NumGrowthEventAppear;
using Game::Growth::State;

namespace Growth {

namespace {

constexpr int32_t FirstStory = 1, RpgStory = 7;

// How much an offer is worth to a beginner; below 0 resting is better.
int32_t Worth(const GrowthEvent& offer) {
  // An offer that costs no energy gains 999 and a battle loses as much, so the two cancel out. A
  // hurt rate of 28 or more throws the gains away, yet with no cost the offer still ends at 0,
  // which beats resting. Gains of 50 HP, 3 attack and 2 speed make 50 + 10 * 5 = 100, or -899 for
  // a battle that costs energy.
  constexpr int32_t Decisive = 999, TooRisky = 28;
  int32_t worth = offer.baseHp() + offer.extraHp() +
                  10 * (offer.baseAtk() + offer.extraAtk() + offer.baseSpeed() + offer.extraSpeed());
  if (offer.hurtRate() >= TooRisky) worth = -Decisive;
  if (offer.info()->IsBattleEvent()) worth -= Decisive;
  if (offer.energyCost() <= 0) worth += Decisive;
  return worth;
}

}  // namespace

void GrowthController::Init() {
  CV::MNotificationController::GetInstance()->RegisterObserver(this,
                                                               CV::MNotificationIndex::StoredData_Removed);
}

void GrowthController::HandleNotification(CV::MNotificationIndex notificationID, engine::Identity,
                                          const engine::Value&) {
  if (notificationID == CV::MNotificationIndex::StoredData_Removed) CleanUpGrowthHero();
}

// --- The run ---

bool GrowthController::IsGrowthProgressExist() {
  if (_growthProgress) return true;
  const auto store = StoreDataController::GetInstance();
  if (!store->IsLocalGrowthProgressExist()) return false;
  // Only a run that has just been read is tested; one in memory was returned above, so a tutorial
  // under way keeps its run.
  if (_growthProgress->currentStoryId != Game::Tutorial::GrowthStoryId) return true;
  // The tutorial begins its run anew.
  store->ResetGrowthProgress();
  // The held run must go too, or the next call would find it and answer true.
  Reset();
  return false;
}

std::shared_ptr<UserGrowthProgress> GrowthController::GetProgress() {
  return IsGrowthProgressExist() ? _growthProgress : nullptr;
}

UserGrowthProgress& GrowthController::_Run() {
  if (!IsGrowthProgressExist()) throw std::logic_error("There is no raising run");
  return *_growthProgress;
}

// The run and its machine go together, because _IsChoiceOpen and SelectChapter look only for the
// machine before they read the run. The offers' slots stay, with the old hero, until
// SetupGrowthEvents makes new ones.
void GrowthController::Reset() {
  _growthProgress = nullptr;
  _stateControl = nullptr;
  _eventSystem = nullptr;
}

void GrowthController::CleanUpGrowthHero() {
  Reset();
  _resultHero = nullptr;
  DramaController::GetInstance()->SetFastMode(false);
}

bool GrowthController::CanRestoreTicket() {
  // GrowthCommand sets isEntered when it first opens the choices, so this turns false from then
  // on.
  return IsGrowthProgressExist() && !_growthProgress->isEntered;
}

bool GrowthController::IsRPGExists(const UserGrowthProgress& progress) {
  return progress.currentStoryId == RpgStory;
}

bool GrowthController::IsNewbieHelperOn() {
  return IsGrowthProgressExist() && _growthProgress->currentStoryId == FirstStory &&
         UserSettingLogic::GetInstance()->GetNewbieModeEnabled();
}

void GrowthController::PrintDebug() const {
  Debug::Log("GrowthController = " + std::to_string(std::hash<engine::Identity>()(this)));
}

// --- Entering it ---

void GrowthController::StartGame() {
  _Run().isStarted ? ResumeGrowthHero() : _Enter();
}

// The one in memory may be ahead of the stored one by a step that was refused.
void GrowthController::ResumeGrowthHero() {
  StoreDataController::GetInstance()->IsLocalGrowthProgressExist();
  _Enter();
}

void GrowthController::_Enter() {
  UserGrowthProgress& run = _Run();
  SetupStateControl();
  SetupGrowthEvents();
  const auto drama = DramaController::GetInstance();
  drama->LogReset();
  // The stored table goes in before the hero's own values, which then replace whatever it held for
  // them.
  drama->RestoreProgress(run.GetDramaVariableTable());
  drama->SetVariable(DramaController::IsMale, run.littleHero->gender == Game::Gender::Male);
  drama->SetVariable(DramaController::MonsterName, run.littleHero->name);
  drama->SetVariable(DramaController::MonsterId, run.littleHero->monsterId);
  // This must come before the machine moves: states draw random numbers inside that call, and they
  // repeat the stored round only from the stored seed.
  run.RestoreRandSeed();

  // The copy keeps the machine alive until its call returns, even if Reset drops the controller's
  // pointer meanwhile.
  const auto machine = _stateControl;
  if (!std::exchange(run.isStarted, true)) return machine->RunState(State::GrowthBeginStory);
  SoundManager::GetInstance()->PlayBackgroundMusic(run.currentBGM, true);
  machine->Resume(run.currentPhase);
}

void GrowthController::CompleteGame() {
  // Goes to the end from whichever state is current, so the phases that lead up to the end story
  // are skipped.
  if (const auto machine = _stateControl) machine->RunState(State::GrowthEndStory);
}

// --- Storing ---

void GrowthController::SaveGrowthProgress(bool isChangeState) {
  if (GrowthAutoController::GetInstance()->IsRunning()) return;
  UserGrowthProgress& run = _Run();
  // Without a change of state the stored seed stays that of the last change, so a run stored in
  // the middle of a story still gets the round's offers back when they are drawn again.
  if (isChangeState) run.SaveRandSeed();
  run.SaveDramaVariableTable(DramaController::GetInstance()->GetDramaProgress());
  StoreDataController::GetInstance()->SaveGrowthProgress();
  StoreDataController::GetInstance()->Flush();
}

std::string GrowthController::SerializeGrowthProgress() const {
  return _growthProgress ? SealedRecord::Write(*_growthProgress) : "";
}

// The checks are made on a local run, so a refusal leaves the held run, its machine and its events
// as they were.
bool GrowthController::DeserializeGrowthProgress(std::string_view bytes) {
  auto run = SealedRecord::Read<UserGrowthProgress>(bytes);
  if (!run || !run->IsPlayable()) {
    Watchdog::LogError(std::string("Unable to Deserialize UserGrowthProgress. Err=") +
                       (run ? "it holds what no run can" : "it is cut, changed or another record"));
    return false;
  }
  if (run->version != UserGrowthProgress::CurrentVersion) return false;
  // The old machine and event system belong to the run that is replaced; until new ones are made,
  // no choice is open.
  Reset();
  _growthProgress = std::move(run);
  return true;
}

// --- The round's offers ---

void GrowthController::SetupStateControl() {
  // Both share the run that is held now, so another run needs both anew. The new machine has no
  // current state until RunState or Resume.
  _eventSystem = std::make_shared<GrowthEventSystem>(GetProgress());
  _stateControl = std::make_shared<GrowthStateControl>(GetProgress(), *this);
}

void GrowthController::SetupGrowthEvents() {
  _growthEvents.resize(NumGrowthEventAppear);
  for (Slot& slot : _growthEvents) slot = std::make_shared<GrowthEvent>(_Run().littleHero);
  _dramaGrowthEvent = std::make_shared<GrowthEvent>(_Run().littleHero);
}

void GrowthController::SetGrowthEvent(int32_t index, std::shared_ptr<GrowthEventInfo> info,
                                      const Tutors& tutorList, const NPCs& npcList) {
  // The event is replaced in place, so whoever holds the slot sees the new offer. GrowthBegin
  // passes a null info to empty a slot, and an index outside the list changes nothing.
  const Slot slot = GetGrowthEvent(index);
  if (!slot) return;
  GrowthEvent offer(_Run().littleHero);  // the lists may be the slot's own
  offer.SetupWithEventInfo(std::move(info));
  for (const auto& tutor : tutorList) offer.AddTutor(tutor);
  for (const auto& npc : npcList) offer.AddNPC(npc);
  *slot = std::move(offer);
}

GrowthController::Slot GrowthController::GetGrowthEvent(int32_t index) const {
  // With four slots, 0 to 3 give one, though perhaps an empty one, while -1 and FreeCommandIndex,
  // which is 4, give null.
  return index >= 0 && index < std::ssize(_growthEvents) ? _growthEvents[static_cast<size_t>(index)]
                                                         : nullptr;
}

// The index of the first empty slot is the count: filled, filled, empty, empty gives 2, and four
// filled ones give 4. This holds only while the filled slots come first.
int32_t GrowthController::GetGrowthEventCount() const {
  return static_cast<int32_t>(std::ranges::find_if(_growthEvents, &GrowthEvent::isEmpty) -
                              _growthEvents.begin());
}

GrowthController::Slot GrowthController::GetGrowthEventWithEventId(int32_t eventId) const {
  for (const Slot& slot : _growthEvents)
    if (!slot->isEmpty() && slot->eventId() == eventId) return slot;
  return nullptr;
}

int32_t GrowthController::GetRecommendedEvent() const {
  const int32_t count = GetGrowthEventCount();
  if (count == 1) return 0;
  // Starting at -1 lets an offer worth 0 win over resting, and a tie stays with the earlier one.
  // Worths of -899, 0 and 0 choose index 1; without offers the choice stays FreeCommandIndex.
  int32_t choice = FreeCommandIndex, best = -1;
  for (int32_t index = 0; index < count; ++index)
    if (const int32_t worth = Worth(*GetGrowthEvent(index)); worth > best) {
      best = worth;
      choice = index;
    }
  return choice;
}

// --- The player's choices ---

bool GrowthController::DoEvent(int32_t growthEventIndex) {
  const Slot offer = GetGrowthEvent(growthEventIndex);
  // An ignored choice also answers true, since false is kept for a hero who gets hurt. An open
  // choice implies a held run, which the next line writes to.
  if (!_IsChoiceOpen() || !offer || offer->isEmpty()) return true;
  // Clears the command of an earlier round, by which GrowthCommand would take this offer for a
  // command when it restores the story.
  _growthProgress->currentCommand = Command::NONE;
  const auto machine = _stateControl;
  return machine->DoEvent(offer);
}

GrowthController::Command GrowthController::GetFreeCommand() {
  if (CanCure()) return Command::CURE;
  return CanDate() ? Command::DATING : Command::SLEEP;
}

bool GrowthController::DoFreeCommand() {
  switch (GetFreeCommand()) {
    case Command::CURE:
      return DoCure();
    case Command::DATING:
      return DoThinkDate();
    default:
      return DoSleep();
  }
}

bool GrowthController::CanCure() {
  return _Run().littleHero->IsBadStatusExist();
}

bool GrowthController::CanDate() {
  return _Run().GetNumGirlFriends() > 0;
}

bool GrowthController::DoCure() {
  return _Choose(&GrowthStateControl::DoCure);
}

bool GrowthController::DoSleep() {
  return _Choose(&GrowthStateControl::DoSleep);
}

bool GrowthController::DoThinkDate() {
  return _Choose(&GrowthStateControl::DoThinkDate);
}

bool GrowthController::DoHurt() {
  return _Choose(&GrowthStateControl::DoHurt);
}

bool GrowthController::_Choose(bool (GrowthStateControl::*command)()) {
  const auto machine = _stateControl;
  return !_IsChoiceOpen() || (*machine.*command)();
}

void GrowthController::DoBattleCompleted(bool success) {
  // This doesn't ask whether a choice is open. The current state decides, and GrowthStateBase
  // ignores the outcome unless the state overrides it, as GrowthBattle does.
  if (const auto machine = _stateControl) machine->DoBattleCompleted(success);
}

std::vector<std::shared_ptr<GrowthChapterInfo>> GrowthController::GetCurrentAvailableChapters() {
  const auto story = _Run().story();
  const int32_t section = _Run().currentSectionIndex();
  // An empty list is an answer too: GrowthEndChapter then goes on without asking.
  return story && section < GrowthStoryInfo::numChapters ? story->GetChapters(section)
                                                         : GrowthStoryInfo::Chapters();
}

void GrowthController::SelectChapter(int32_t chapterId) {
  const auto machine = _stateControl;
  if (!machine || _growthProgress->currentPhase != Game::Growth::Phase::EndChapter) return;
  // This comes before the machine's move, which runs on into GrowthBegin and stores the run there,
  // with the new places and music in it.
  _EnterChapter(*_growthProgress, chapterId);
  machine->SelectChapter(chapterId);
}

// Its places and its music.
void GrowthController::_EnterChapter(UserGrowthProgress& run, int32_t chapterId) {
  const auto chapter = GrowthInfoController::GetInstance()->GetChapterAsset(chapterId);
  if (!chapter) return;
  const auto drama = DramaController::GetInstance();
  drama->SetVariable(DramaController::BGInDoor, chapter->backgrounds[0]);
  drama->SetVariable(DramaController::BGOutDoor, chapter->backgrounds[1]);
  drama->SetVariable(DramaController::BGBattle, chapter->backgrounds[2]);
  run.currentBackground = chapter->defaultBackground;
  run.currentBGM = chapter->defaultBGM;
}

std::shared_ptr<LearningData> GrowthController::GetLearningData() {
  return std::make_shared<LearningData>(_Run());
}

}  // namespace Growth
