/*
 * Keeps one progress record for four flows and moves the running flow through its steps.
 * RunTutorial stores a step just below the wanted one and hands over to NextStep, which counts up,
 * starts the step in the flow's state machine, and ends the flow when StartStep returns false. The
 * record is loaded at its first use and dropped by StopFlows, so code that needs it goes through
 * _Progress. A change lasts only once _SaveProgress has run; setters such as SetPvpUnLock leave
 * that to a later save.
 */
#include "tutorial/TutorialController.h"

#include <algorithm>

#include "app/GameAnalytics.h"
#include "app/StoreDataController.h"
#include "data/account/UserAccountManager.h"
#include "data/cards/HeroFigure.h"
#include "data/game/GameConst.h"
#include "data/player/PlayerReplies.h"
#include "data/player/UserProfileController.h"
#include "data/stages/FloorInfo.h"
#include "data/stages/ZoneInfo.h"
#include "foundation/system/Watchdog.h"
#include "foundation/text/Locale.h"
#include "screens/menu/frame/FooterView.h"
#include "server/API.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserStageLogic.h"
#include "tutorial/TutorialGuard.h"
#include "tutorial/steps/Steps.h"
#include "ui/DialogController.h"

using Flow = TutorialFlow;
using LocalPlayer::Profile;
using std::to_string;

namespace {

// The order is the priority in GetCurrentRunning: Basic wins if several flags are set. Count and
// Stop are left out, as the arrays have no slot for them.
constexpr Flow Flows[] = {Flow::Basic, Flow::Growth, Flow::Pvp, Flow::Other};

std::string NameOf(Flow flow) {
  constexpr const char* Names[] = {"Basic", "Growth", "Pvp", "Other"};
  return Names[size_t(flow)];
}

std::string Describe(const TutorialProgress& progress) {
  return "step:" + to_string(progress.currentStep.front()) +
         " comp:" + (progress.isComplete.front() ? "True" : "False");
}

// Empty before the first login.
std::string PlayerUid() {
  const auto& profile = UserProfileController::GetInstance()->localProfile();
  return profile ? profile->uid : "";
}

}  // namespace

// With no flow running the result is Other, whose own flag is then false. IsAnyRunning relies on
// this.
Flow TutorialController::GetCurrentRunning() const {
  for (Flow flow : Flows)
    if (IsRunning(flow)) return flow;
  return Flow::Other;
}

bool TutorialController::IsAllComplete() const {
  return std::ranges::all_of(Flows, [this](Flow flow) { return IsComplete(flow); });
}

// ---- Flows

bool TutorialController::CheckStartTutorial() {
  if (Profile().isTutorialCompleted || IsAnyRunning() || IsComplete(Flow::Basic)) return false;
  StartTutorial(Flow::Basic);
  return true;
}

void TutorialController::StartTutorial(Flow flow) {
  // ForceExitTutorial leaves 0 as the step of the flows after Basic; the maximum lets those begin
  // at 1.
  if (!IsAnyRunning()) RunTutorial(flow, std::max(CurrentStep(flow), 1));
}

void TutorialController::RunTutorial(Flow flow, int32_t step) {
  std::shared_ptr<TutorialStateControl>& machine = _tutorStateControl.at(size_t(flow));
  if (!machine) machine = std::make_shared<TutorialStateControl>(flow);
  _isRunning.at(size_t(flow)) = true;
  if (!_guard) _guard = TutorialGuard::Make();
  // A call with step 8 stores 6, and NextStep counts up to 7, so the battle gets its preparation
  // again. Step 5, for comparison, stores 4 and begins at 5.
  const bool isBattle = flow == Flow::Basic && step - 1 == BASIC_TUTORIAL_BATTES_STEP;
  _Step(flow) = std::max(step, 1) - (isBattle ? 2 : 1);
  Watchdog::Log("チュートリアル　Run flow:" + NameOf(flow) + " step:" + to_string(_Step(flow)));
  NextStep();
}

void TutorialController::NextStep() {
  if (!IsAnyRunning()) return;
  // Routines of the step that is being left must not run on into the next one.
  engine::Routine::StopAllOf(this);
  const Flow flow = GetCurrentRunning();
  const std::shared_ptr<TutorialStateControl> machine = _tutorStateControl.at(size_t(flow));
  // Logs the step just left, because the count goes up below. A flow that starts from the
  // beginning logs 0.
  GameAnalytics::GetInstance()->LogEventTutorial(_Step(flow), machine->StepCount());
  // Step 16 isn't raised here. NextStepTutorReinforce has already set it during step 15, and
  // counting up would skip it. NextStepMyPageEnd gets the flow past it by setting 17, so that the
  // next call asks for 18.
  if (flow != Flow::Basic || _Step(flow) != BASIC_TUTORIAL_REINFOCE_STEP) ++_Step(flow);
  if (!machine->StartStep(_Step(flow))) _EndFlow(flow);
  // Comes after _EndFlow, so that the completion flags are part of the same save.
  _SaveProgress();
}

void TutorialController::_EndFlow(Flow flow) {
  // Without a footer the flow still ends; only the change of screen falls away.
  if (const engine::Ref<FooterView> footer = FooterView::Get()) {
    if (flow == Flow::Basic) footer->GotoMyPage();
    if (flow == Flow::Pvp) footer->GotoAdventure();
  }
  if (flow == Flow::Other) _Progress().isGraduated = true;
  _isRunning.at(size_t(flow)) = false;
  _Progress().isComplete.at(size_t(flow)) = true;
  if (!IsAnyRunning() && _guard) engine::Destroy(_guard->Object());
}

void TutorialController::ForceExitTutorial() {
  Watchdog::Log("チュートリアルを強制終了させています");
  // What isn't named here returns to its default: the locks open and the data of the raising run
  // go. Past the first entry, the steps fill up with 0 and the completion flags with false.
  _progress = {.uid = PlayerUid(), .currentStep = {BASIC_TUTORIAL_MAX_STEP}, .isComplete = {true}};
  if (const auto& account = UserAccountManager::GetInstance()->localAccount())
    account->isTutorialFinished = true;
  // Saved here because NextStep returns without saving when no flow runs. If Basic runs, NextStep
  // takes it from 17 to 18.
  _SaveProgress();
  NextStep();
}

void TutorialController::RetryStepAfter(const std::shared_ptr<Common::Message>& refusal) {
  DialogController::APIError::ErrorDialog(refusal, engine::Action<>(this, &TutorialController::RetryStep));
}

void TutorialController::RetryStep() {
  if (!IsAnyRunning()) return;
  const Flow flow = GetCurrentRunning();
  // A first choice that is still pending is given up: the flow returns to step 1, and with the
  // flag cleared a late reply no longer moves the flow.
  RunTutorial(flow, std::exchange(_awaitsFirstHero, false) ? 1 : CurrentStep(flow));
}

void TutorialController::StopFlows() {
  // The exchange passes over flows that weren't running, which may have no state machine yet.
  for (Flow flow : Flows)
    if (std::exchange(_isRunning.at(size_t(flow)), false)) _tutorStateControl.at(size_t(flow))->Stop();
  if (_guard) engine::Destroy(_guard->Object());
  _awaitsFirstHero = false;
  _progress.reset();  // what counts now is what was saved
}

// ---- The server's share

void TutorialController::ChooseFirstHero(int32_t heroId) {
  // Must be set before RunTutorial below, whose save has to write step 1 instead of 2 while the
  // answer is open.
  _awaitsFirstHero = true;
  auto onReply = [this](const Server::Json::GenericJson& reply) {
    // The reply is taken in before the flag is looked at, so this happens even if the flow was
    // stopped meanwhile.
    const bool isTaken = TutorialStepSelectHro::TakeFirstHero(reply);
    if (!std::exchange(_awaitsFirstHero, false)) return;  // the flow was stopped
    // The flag is down by now, so this save writes the real step.
    if (isTaken) return _SaveProgress();
    LocalPlayer::ShowRefusal(reply);
    RunTutorial(Flow::Basic, 1);
  };
  API::TutorialNextStep(heroId, {this, onReply});
  RunTutorial(Flow::Basic, BASIC_TUTORIAL_SKIP_CHECK);
}

// A refusal doesn't hold up the caller: onAnswer runs for each reply, while the user data is
// applied only if respond is 1.
void TutorialController::ReportStep(int32_t heroId, const engine::Action<>& onAnswer) {
  API::TutorialNextStep(heroId, [onAnswer](const Server::Json::GenericJson& reply) {
    if (reply.respond == 1) LocalPlayer::Apply(reply.user);
    onAnswer();
  });
}

void TutorialController::ReportMissedEnd() const {
  if (!Profile().isTutorialCompleted && IsComplete(Flow::Basic)) ReportStep(0);
}

// ---- Check points

void TutorialController::OnStepCompletePoint() {
  const Flow flow = GetCurrentRunning();
  Watchdog::Log("チュートリアル　チェックポイント:" + NameOf(flow) + " :" + to_string(_Step(flow)));
  // Only the saved record moves ahead. At step 5 it gets 6, then memory returns to 5, so that
  // NextStep still starts 6.
  ++_Step(flow);
  _SaveProgress();
  --_Step(flow);
}

void TutorialController::NextStepTutorReinforce() {
  // Acts during step 15 alone; a repeated call finds 16 and changes nothing.
  if (!IsRunning(Flow::Basic) || _Step(Flow::Basic) + 1 != BASIC_TUTORIAL_REINFOCE_STEP) return;
  _Step(Flow::Basic) = BASIC_TUTORIAL_REINFOCE_STEP;
  _SaveProgress();
}

// ---- Locks

void TutorialController::CheckFirstLoginSyncProgress() {
  const std::string before = SerializeTutorialProgress();
  const int32_t step = Profile().tutorialStep;
  TutorialProgress& progress = _Progress();
  _isLogined = true;
  progress.isFirstConnectToServer = progress.isGraduated = false;
  // A profile step of 0 locks nothing, 1 sets all three locks, and 2 or more leaves just the
  // footer locked.
  progress.isFooterLock = step >= FOOTER_MENU_LOCK_STEP;
  progress.isPvpLock = step == PVP_LOCK_STEP;
  progress.isOtherLocked = step == OTHER_LOCK_STEP;
  // Growth and Pvp count as complete once their lock is open. Other goes back to unfinished on
  // each call.
  progress.isComplete = {_Step(Flow::Basic) >= BASIC_TUTORIAL_MAX_STEP || Profile().isTutorialCompleted,
                         !progress.isFooterLock, !progress.isPvpLock, false};
  // Compares the records in their written form, to save only when something has changed.
  if (SerializeTutorialProgress() != before) _SaveProgress();
}

bool TutorialController::IsGrowthStoryLocked(int32_t storyId) const {
  if (storyId == Game::Tutorial::GrowthStoryId) return false;
  return storyId == 1 ? _Progress().isFooterLock : _Progress().isOtherLocked;
}

bool TutorialController::IsZoneLocked(const ZoneInfo& zone) const {
  return _Progress().isOtherLocked && zone.type != Game::ZoneType::MainLine;
}

// Missing floors are named before missing heroes. If neither is missing, no dialog opens.
void TutorialController::PushLockedPopup() const {
  const int32_t floors = GetRemainMainLine(), heroes = GetRemainMakeHero();
  if (floors >= 1)
    DialogController::Show("UI_Y03_1", Common::Locale::Get("UI_Y03_2", "@NUM", floors));
  else if (heroes >= 1)
    DialogController::Show("UI_Y03_1", Common::Locale::Get("UI_Y03_3", "@NUM", heroes));
}

// Only easy floors of the first main line zone count: one cleared leaves 1, and five give max(2 -
// 5, 0) = 0. Before the login, or without such a zone, the full 2 remain.
int32_t TutorialController::GetRemainMainLine() const {
  constexpr int32_t Easy = 1;
  const auto zone = UserStageLogic::GetInstance()->GetFirstZoneWithType(Game::ZoneType::MainLine);
  if (!_isLogined || !zone) return RequiredMainLine;
  const std::vector<int32_t>& cleared = Profile().gameProgress.GetCompletedMainLineFloorWithZoneId(zone->id);
  const auto count = std::ranges::count_if(zone->GetFloors(), [&](const auto& floor) {
    return floor->difficulty == Easy && std::ranges::count(cleared, floor->id) > 0;
  });
  return std::max(RequiredMainLine - int32_t(count), 0);
}

int32_t TutorialController::GetRemainMakeHero() const {
  return _isLogined ? Profile().growthRemainCount : RequiredMakeHero;
}

// ---- The raising run

void TutorialController::SetGrwothSetting(const GrowthSetting& setting) {
  _Progress().growHeroName = setting.heroName;
  _Progress().growthMonsterId = setting.monsterId;
  _Progress().growthItems = setting.itemList;
  _SaveProgress();
}

TutorialController::GrowthSetting TutorialController::GetGrwothSetting() const {
  const TutorialProgress& progress = _Progress();
  // An empty name and a monster id of 0 mean that nothing was set; both get a stand-by value,
  // while the item list may stay empty.
  return {progress.growHeroName.empty() ? "test" : progress.growHeroName,
          progress.growthMonsterId == 0 ? HeroFigure::Boy : progress.growthMonsterId, progress.growthItems};
}

// ---- The record

TutorialProgress& TutorialController::_Progress() const {
  // A const caller may be the first to need the record. The member is therefore mutable, and
  // GetInstance gives access to the non-const _Load.
  if (!_progress) GetInstance()->_Load();
  return *_progress;
}

void TutorialController::_Load() {
  CV::MNotificationController::GetInstance()->RegisterObserver(this,
                                                               CV::MNotificationIndex::StoredData_Removed);
  if (StoreDataController::GetInstance()->IsUserTutorialProgressExist()) return CheckOwner();
  Watchdog::Log("チュートリアル　のデータがないので再設定");
  _RenewProgress();
}

void TutorialController::_RenewProgress() {
  Watchdog::Log("チュートリアル　再設定");
  // Filled before the save, because SerializeTutorialProgress goes through _Progress, which would
  // start another load on an empty record.
  _progress = {.uid = PlayerUid()};
  _SaveProgress();
}

void TutorialController::CheckOwner() {
  if (!_progress) return _Load();
  // Before the login there is no player to compare with, so the record stays as it is.
  if (PlayerUid().empty() || _progress->uid == PlayerUid()) return;
  // The other records are that player's, too. Their removal renews this one.
  if (!_progress->uid.empty()) return StoreDataController::GetInstance()->ResetAll();
  // Reached when the record was made before a login and has no uid. StopFlows must come first,
  // since it empties the record that _RenewProgress fills.
  StopFlows();
  _RenewProgress();
}

void TutorialController::_SaveProgress() {
  StoreDataController::GetInstance()->SaveUserTutorialProgress();
  StoreDataController::GetInstance()->Flush();
}

std::string TutorialController::SerializeTutorialProgress() const {
  // A copy, so that the written step can be 1 while the one in memory stays 2.
  TutorialProgress stored = _Progress();
  if (_awaitsFirstHero) stored.currentStep.front() = 1;
  Watchdog::Log("チュートリアルセーブ: " + Describe(stored));
  return stored.Write();
}

bool TutorialController::DeserializeTutorialProgress(const std::string& data) {
  // Bytes that can't be read leave the record empty, and the next use of _Progress loads again.
  _progress = TutorialProgress::Read(data);
  if (_progress)
    Watchdog::Log("チュートリアル 再開: " + Describe(*_progress));
  else
    Watchdog::LogError("Unable to Deserialize TutorialProgress");
  return _progress.has_value();
}

void TutorialController::HandleNotification(CV::MNotificationIndex, engine::Identity, const engine::Value&) {
  Watchdog::Log("通知にて　チュートリアル　のでーたを再設定");
  StopFlows();
  _RenewProgress();
}
