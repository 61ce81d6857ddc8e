/*
 * Gives the console a page that starts, resets and edits a raising run. The page's number fields
 * hold the input, and the buttons then apply it to the run that GrowthController has in memory.
 * The helpers at the top find the run, its tutors, its NPCs and the first offer, and give null or
 * an empty list when there is none, so an action can stop early. Several edits then tell the
 * command screen to redraw, if it exists.
 */
#include "debug/pages/DebugOptionsGrowth.h"

#include <iterator>
#include <memory>
#include <vector>

#include "app/StoreDataController.h"
#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "data/cards/HeroFigure.h"
#include "data/player/UserProfileController.h"
#include "foundation/system/Debug.h"
#include "growth/GrowthInfoController.h"
#include "growth/run/GrowthController.h"
#include "growth/run/GrowthStateControl.h"
#include "screens/growth/round/GrowthHeaderView.h"
#include "screens/growth/round/GrowthMainView.h"
#include "story/DramaController.h"

using engine::NumberRange;
using Game::Growth::ExpType;
using Growth::GrowthAutoController;
using Growth::GrowthController;
using HeroEdit = Growth::LittleHero::Editable;

namespace {

// SetAsLastTurn moves the run forward until it reaches this round.
constexpr int32_t LastRound = 45;
// Tutors and NPCs of an offer count together towards this limit.
constexpr size_t MostParticipants = 5;

// Null without one.
Growth::UserGrowthProgress* Run() {
  // The controller is asked anew each time, so a run that has ended or been replaced is noticed.
  // The bare pointer doesn't keep the run alive, so don't store it.
  return GrowthController::GetInstance()->GetProgress().get();
}

Growth::Tutors Team() {
  // An empty list without a run lets callers loop with no check of their own. The list is a copy,
  // but its pointers lead to the run's own tutors, so edits through them reach the run.
  return Run() ? Run()->GetTutors() : Growth::Tutors();
}

std::shared_ptr<GrowthTutor> TutorAt(int32_t slot) {
  return Run() ? Run()->GetTutorAtIndex(slot) : nullptr;
}

std::shared_ptr<GrowthNPC> NPCAt(int32_t index) {
  // An index past the end gives null: with three NPCs, index 3 is already too high. It must not be
  // negative, as only the upper end is checked, and the page passes 0 to 5.
  return Run() && index < std::ssize(Run()->npcs) ? Run()->npcs[static_cast<size_t>(index)] : nullptr;
}

// Null until a round has been drawn.
GrowthController::Slot FirstOffer() {
  GrowthController::Slot offer = Run() ? GrowthController::GetInstance()->GetGrowthEvent(0) : nullptr;
  // An empty slot is treated like a missing one, so callers need only test for null.
  return offer && !offer->isEmpty() ? offer : nullptr;
}

void SwitchTo(IGameState::State state) {
  CV::GameStateController::GetInstance()->RunState(state);
}

engine::Ref<GrowthMainView> CommandScreen() {
  // Null when there is no such view or it is of another type, which is why the callers check it.
  return CV::ViewController::GetInstance()->GetView("GrowthMainView").As<GrowthMainView>();
}

void RefreshCommandScreen() {
  if (Run() && CommandScreen()) CommandScreen()->UpdateCurrentEvent();
}

void TellCommandScreen(const char* message, const engine::Value& argument = {}) {
  // The message is sent by name, and only to a screen that is active. The argument goes as an
  // address that is good only until Send returns.
  if (CommandScreen() && CommandScreen()->Object()->Active())
    CommandScreen()->Object()->Send(message, argument ? &argument : nullptr);
}

// Takes one of the two out of the first offer, or into it if there is room.
void ToggleInFirstOffer(const std::shared_ptr<GrowthTutor>& tutor, const std::shared_ptr<GrowthNPC>& npc) {
  const GrowthController::Slot offer = FirstOffer();
  if (!offer || (!tutor && !npc)) return;
  // Both lists are copies, so the offer stays as it is until SetGrowthEvent stores the result.
  Growth::Tutors tutors = offer->currentTutors();
  Growth::NPCs npcs = offer->currentNPCs();
  // Counted before anything is taken out. With three tutors and two NPCs the offer is full:
  // someone in it can still be removed, but nobody can be added.
  const bool hasRoom = tutors.size() + npcs.size() < MostParticipants;
  // std::erase tells how many it removed, so 0 means that the tutor wasn't in the offer and should
  // join it.
  if (tutor && std::erase(tutors, tutor) == 0 && hasRoom) tutors.push_back(tutor);
  // The NPC is looked at only when no tutor was given. With both, the tutor is the one toggled.
  if (!tutor && std::erase(npcs, npc) == 0 && hasRoom) npcs.push_back(npc);
  GrowthController::GetInstance()->SetGrowthEvent(0, offer->info(), tutors, npcs);
  // The list is updated before the first offer is selected, so that the selection meets the new
  // participants.
  TellCommandScreen("_UpdateEventList");
  TellCommandScreen("_SelectEvent", 0);
}

// Fixed gains for DramaPlayer, which plays a drama without a run to work out real ones. The same
// three come back for any script and ending.
Growth::Gains SampleGains(int32_t /*script*/, int32_t /*ending*/) {
  constexpr auto Ability = Game::Growth::EventResult::AB;
  return {{Ability, "1", "10", true, " [0000FF]a+1[-]"},
          {Ability, "2", "10", true, " [0000FF]b+2 [-]"},
          {Ability, "3", "10", true, " [0000FF]c+3 [-]"}};
}

}  // namespace

engine::ConsolePage DebugOptionsGrowth::Page() {
  using Self = DebugOptionsGrowth;
  // An action takes no argument, so _With builds the number into the method. Slots count from zero
  // while their labels count from one: "SetTutor1" calls SetTutor(0) and "SetNPC6" calls
  // SetNPC(5). Status buttons pass the id itself, so "Status1" calls AddStatus(1). Fields such as
  // eventId are bound directly, with the range they accept, and are read when an action runs.
  return {"GrowthTab",
          Current(),
          {
              {"ResetGrowth", &Self::ResetGrowth, {"Reset Growth", "Common", 0}},
              {"EventId", &Self::eventId, {"EventId", "Common", 1, NumberRange{0, 999999}}},
              {"DramaPlayer", &Self::DramaPlayer, {"DramaPlayer", "Common", 2}},
              {"StoryId", &Self::storyId, {"StoryId", "Common", 3, NumberRange{0, 999999}}},
              {"StoryPlayer", &Self::StoryPlayer, {"StoryPlayer", "Common", 4}},

              {"MaxTutorScore", &Self::MaxTutorScore, {"MaxTutorScore", "Growth", 0}},
              {"GrowthSkipTurn", &Self::GrowthSkipTurn, {"Growth skip 1 Turn", "Growth", 1}},
              {"SetAsLastTurn", &Self::SetAsLastTurn, {"SetAsLastTurn", "Growth", 2}},
              {"Stamina", &Self::staminaValue, {"Stamina", "Growth", 3, NumberRange{1, 100}}},
              {"SetStamina", &Self::SetStamina, {"SetStamina", "Growth", 4}},

              {"Score", &Self::tutorScore, {"TutorScore", "Score", 1, NumberRange{1, 100}}},
              {"SetTutor1", &Self::_With<&Self::SetTutor, 0>, {"SetTutor1", "Score", 3}},
              {"SetTutor2", &Self::_With<&Self::SetTutor, 1>, {"SetTutor2", "Score", 4}},
              {"SetTutor3", &Self::_With<&Self::SetTutor, 2>, {"SetTutor3", "Score", 5}},
              {"SetTutor4", &Self::_With<&Self::SetTutor, 3>, {"SetTutor4", "Score", 6}},
              {"SetTutor5", &Self::_With<&Self::SetTutor, 4>, {"SetTutor5", "Score", 7}},
              {"SetNPC1", &Self::_With<&Self::SetNPC, 0>, {"SetNPC1", "Score", 8}},
              {"SetNPC2", &Self::_With<&Self::SetNPC, 1>, {"SetNPC2", "Score", 9}},
              {"SetNPC3", &Self::_With<&Self::SetNPC, 2>, {"SetNPC3", "Score", 10}},
              {"SetNPC4", &Self::_With<&Self::SetNPC, 3>, {"SetNPC4", "Score", 11}},
              {"SetNPC5", &Self::_With<&Self::SetNPC, 4>, {"SetNPC5", "Score", 12}},
              {"SetNPC6", &Self::_With<&Self::SetNPC, 5>, {"SetNPC6", "Score", 13}},
              {"SetAllTutorToGirlFriend",
               &Self::SetAllTutorToGirlFriend,
               {"SetAllTutorToGirlFriend", "Score", 14}},
              {"TutorScore", &Self::TutorScore, {"Score", "Log", 1}},

              {"MaxGrowthEXP", &Self::MaxGrowthEXP, {"MaxGrowthEXP", "Exp", 1}},
              {"ExpValue", &Self::expValue, {"SetExp", "Exp", 2, NumberRange{1, 999}}},
              {"SetExpA", &Self::_With<&Self::SetExp, 0>, {"SetA", "Exp", 3}},
              {"SetExpB", &Self::_With<&Self::SetExp, 1>, {"SetB", "Exp", 4}},
              {"SetExpC", &Self::_With<&Self::SetExp, 2>, {"SetC", "Exp", 5}},
              {"SetExpD", &Self::_With<&Self::SetExp, 3>, {"SetD", "Exp", 6}},

              {"RemoveAllStatus", &Self::RemoveAllStatus, {"RemoveAllStatus", "Status", 0}},
              {"Status1", &Self::_With<&Self::AddStatus, 1>, {"AddStatus1", "Status", 2}},
              {"Status2", &Self::_With<&Self::AddStatus, 2>, {"AddStatus2", "Status", 3}},
              {"Status3", &Self::_With<&Self::AddStatus, 3>, {"AddStatus3", "Status", 4}},
              {"Status4", &Self::_With<&Self::AddStatus, 4>, {"AddStatus4", "Status", 5}},
              {"Status5", &Self::_With<&Self::AddStatus, 5>, {"AddStatus5", "Status", 6}},
              {"Status6", &Self::_With<&Self::AddStatus, 6>, {"AddStatus6", "Status", 7}},
              {"Status7", &Self::_With<&Self::AddStatus, 7>, {"AddStatus7", "Status", 8}},
              {"Status8", &Self::_With<&Self::AddStatus, 8>, {"AddStatus8", "Status", 9}},
              {"Status9", &Self::_With<&Self::AddStatus, 9>, {"AddStatus9", "Status", 10}},
              {"Status10", &Self::_With<&Self::AddStatus, 10>, {"AddStatus10", "Status", 11}},

              {"AutoRun", &Self::AutoRun, &Self::SetAutoRun, {"AutoRun", "AutoRun", 0}},
              {"SelectResult", &Self::SelectResult, &Self::SetSelectResult, {"SelectResult", "AutoRun", 1}},

              {"ReRandom", &Self::ReRandom, {"ReRandom", "RandomEvent", 1}},
              {"RandomEventId", &Self::randomEventId, {"EventId", "RandomEvent", 2, NumberRange{0, 9999999}}},
              {"SelectEvent", &Self::SelectEvent, {"SelectEvent", "RandomEvent", 3}},
              {"toogleTutor1", &Self::_With<&Self::toogleTutor, 0>, {"Tutor1", "RandomEvent", 4}},
              {"toogleTutor2", &Self::_With<&Self::toogleTutor, 1>, {"Tutor2", "RandomEvent", 5}},
              {"toogleTutor3", &Self::_With<&Self::toogleTutor, 2>, {"Tutor3", "RandomEvent", 6}},
              {"toogleTutor4", &Self::_With<&Self::toogleTutor, 3>, {"Tutor4", "RandomEvent", 7}},
              {"toogleTutor5", &Self::_With<&Self::toogleTutor, 4>, {"Tutor5", "RandomEvent", 8}},
              {"toogleNPC1", &Self::_With<&Self::toogleNPC, 0>, {"NPC1", "RandomEvent", 9}},
              {"toogleNPC2", &Self::_With<&Self::toogleNPC, 1>, {"NPC2", "RandomEvent", 10}},
              {"toogleNPC3", &Self::_With<&Self::toogleNPC, 2>, {"NPC3", "RandomEvent", 11}},
              {"toogleNPC4", &Self::_With<&Self::toogleNPC, 3>, {"NPC4", "RandomEvent", 12}},
              {"toogleNPC5", &Self::_With<&Self::toogleNPC, 4>, {"NPC5", "RandomEvent", 13}},
              {"toogleNPC6", &Self::_With<&Self::toogleNPC, 5>, {"NPC6", "RandomEvent", 14}},
          }};
}

// ---- Runs and stories

void DebugOptionsGrowth::ResetGrowth() {
  Debug::Log("Reset Growth");
  // The stored progress and the run in memory are both dropped before Flush. The main map follows
  // only if a profile is loaded; without one the state stays as it is.
  StoreDataController::GetInstance()->ResetGrowthProgress();
  GrowthController::GetInstance()->CleanUpGrowthHero();
  StoreDataController::GetInstance()->Flush();
  if (UserProfileController::GetInstance()->localProfile()) SwitchTo(IGameState::State::MainMapState);
}

void DebugOptionsGrowth::DramaPlayer() {
  if (!UserProfileController::GetInstance()->localProfile()) return;
  const engine::Ref<DramaController> drama = DramaController::GetInstance();
  drama->SetVariable(DramaController::MonsterId, HeroFigure::Boy);
  drama->LogReset();
  drama->OnScriptCompleted(1);
  // Plays the drama whose number is in eventId. When it ends, the callback ignores its two numbers
  // and goes back to the main map.
  drama->StartDrama(
      eventId, [](int32_t, int32_t) { SwitchTo(IGameState::State::MainMapState); }, &SampleGains, {}, false);
}

void DebugOptionsGrowth::StoryPlayer() {
  const auto& profile = UserProfileController::GetInstance()->localProfile();
  const auto team = profile ? profile->currentTutorTeam() : nullptr;
  // Both checks come before anything changes: the team is dereferenced below, and storyId may be
  // any number in the field's range, including one that has no story.
  if (!team || !Growth::GrowthInfoController::GetInstance()->GetStory(storyId)) return;
  DramaController::GetInstance()->OnScriptCompleted(1);
  // The run must be set up before the switch to GrowthState, which is there to play it.
  GrowthController::GetInstance()->StartGrowthHero(storyId, *team, "大中天", HeroFigure::Boy, {}, false, {});
  SwitchTo(IGameState::State::GrowthState);
}

// ---- Rounds and energy

void DebugOptionsGrowth::GrowthSkipTurn() {
  if (Run()) Run()->ToNextRound();
}

void DebugOptionsGrowth::SetAsLastTurn() {
  while (Run() && Run()->GetCurrentRound() < LastRound) Run()->ToNextRound();
}

void DebugOptionsGrowth::SetStamina() {
  if (!Run()) return;
  Growth::LittleHero& hero = *Run()->littleHero;
  // UpdateCurrentEnergy takes a change and not a new value, so the difference is passed: for a
  // target of 100 with 30 left, that is 70.
  HeroEdit::UpdateCurrentEnergy(hero, staminaValue - hero.currentEnergy);
  // The header may not exist, and then only the command screen is refreshed.
  if (auto header = CV::ViewController::GetInstance()->GetView("GrowthHeaderView").As<GrowthHeaderView>())
    header->UpdateEngery();
  RefreshCommandScreen();
}

// ---- Friendship

void DebugOptionsGrowth::MaxTutorScore() {
  // Adds 100 to each score instead of setting it, since UpdateScore takes a change, as in
  // SetTutor. Any upper limit is left to UpdateScore.
  for (const auto& tutor : Team()) GrowthTutor::Editable::UpdateScore(*tutor, 100);
}

void DebugOptionsGrowth::SetTutor(int32_t slot) {
  const std::shared_ptr<GrowthTutor> tutor = TutorAt(slot);
  if (!tutor) return;
  // The change may be negative: a target of 70 for a score of 85 passes -15.
  GrowthTutor::Editable::UpdateScore(*tutor, tutorScore - tutor->score());
  RefreshCommandScreen();
}

void DebugOptionsGrowth::SetNPC(int32_t index) {
  const std::shared_ptr<GrowthNPC> npc = NPCAt(index);
  if (!npc) return;
  // Uses the same tutorScore field as SetTutor, so one number on the page serves both rows of
  // buttons.
  GrowthNPC::Editable::UpdateNPCScore(*npc, tutorScore - npc->score());
  RefreshCommandScreen();
}

// Tutors who can't be dated are passed over. The flag is only ever switched on here.
void DebugOptionsGrowth::SetAllTutorToGirlFriend() {
  for (const auto& tutor : Team())
    if (tutor->info()->canDating()) GrowthTutor::Editable::SetIsGirlFriend(*tutor, true);
  RefreshCommandScreen();
}

std::string DebugOptionsGrowth::TutorScore() const {
  // Without a run, this heading is all the text there is.
  std::string text = "Score:";
  for (const auto& tutor : Team()) text += " \n" + tutor->name() + ":" + std::to_string(tutor->score());
  return text;
}

// ---- The hero

void DebugOptionsGrowth::MaxGrowthEXP() {
  if (!Run()) return;
  // Covers all four types, where SetExp sets a single one to the number in expValue.
  for (ExpType type : {ExpType::A, ExpType::B, ExpType::C, ExpType::D})
    HeroEdit::UpdateExp(*Run()->littleHero, type, 999);
}

void DebugOptionsGrowth::SetExp(int32_t type) {
  // The buttons pass 0 to 3 for A to D, so this cast relies on the enumerators having those values
  // in that order.
  if (Run()) HeroEdit::SetExp(*Run()->littleHero, static_cast<ExpType>(type), expValue);
}

void DebugOptionsGrowth::RemoveAllStatus() {
  if (Run()) Run()->littleHero->statuses.clear();
}

void DebugOptionsGrowth::AddStatus(int32_t statusId) {
  // A status the hero already has isn't added a second time, so pressing a button twice leaves one
  // entry.
  if (Run() && !Run()->littleHero->IsStatusExist(statusId))
    Run()->littleHero->statuses.emplace_back(statusId);
}

// ---- Automatic play

bool DebugOptionsGrowth::AutoRun() const {
  return GrowthAutoController::GetInstance()->IsRunning();
}

void DebugOptionsGrowth::SetAutoRun(bool isOn) {
  GrowthAutoController::GetInstance()->SetEnable(isOn);
}

Growth::GrowthAutoResult DebugOptionsGrowth::SelectResult() const {
  return GrowthAutoController::GetInstance()->GetResultSelectType();
}

void DebugOptionsGrowth::SetSelectResult(Growth::GrowthAutoResult result) {
  GrowthAutoController::GetInstance()->SetResultSelectType(result);
}

// ---- The offers

void DebugOptionsGrowth::ReRandom() {
  // Nothing is drawn here. Sending the run's state control back to GrowthBegin starts the round
  // afresh, which needs both a run and a state control.
  const auto states = GrowthController::GetInstance()->stateControl();
  if (Run() && states) states->RunState(Game::Growth::State::GrowthBegin);
}

void DebugOptionsGrowth::SelectEvent() {
  const GrowthController::Slot offer = FirstOffer();
  // The event is looked up only when there is an offer to replace, so one null test below covers a
  // missing offer and an unknown id.
  const auto event = offer ? Growth::GrowthInfoController::GetInstance()->GetEvent(randomEventId) : nullptr;
  if (!event) return;
  // Keeps the offer's tutors and swaps the event. The tutors are copied first, because the slot
  // they come from is the one being overwritten.
  GrowthController::GetInstance()->SetGrowthEvent(0, event, Growth::Tutors(offer->currentTutors()));
  TellCommandScreen("_UpdateEventList");
  RefreshCommandScreen();
}

void DebugOptionsGrowth::toogleTutor(int32_t index) {
  // An empty slot gives null here, and ToggleInFirstOffer then returns without a change.
  ToggleInFirstOffer(TutorAt(index), nullptr);
}

void DebugOptionsGrowth::toogleNPC(int32_t index) {
  // An NPC with a bringedTutor toggles that tutor instead of itself, as ToggleInFirstOffer puts
  // the tutor first.
  if (const std::shared_ptr<GrowthNPC> npc = NPCAt(index)) ToggleInFirstOffer(npc->bringedTutor, npc);
}
