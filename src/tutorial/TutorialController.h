#pragma once

#include <array>
#include <memory>
#include <optional>

#include "engine/objects/Owner.h"
#include "foundation/events/MNotificationController.h"
#include "foundation/objects/Singleton.h"
#include "tutorial/TutorialProgress.h"

class TutorialGuard;
class TutorialStateControl;
class ZoneInfo;
namespace Common {
struct Message;
}

enum class TutorialFlow : int32_t { Basic, Growth, Pvp, Other, Count, Stop };

// What the whole game asks about the tutorial: it keeps the progress, runs the flows step by step, and
// answers for the locks. The steps' routines are its own.
class TutorialController final : public Singleton<TutorialController>,
                                 public engine::Owner,
                                 public CV::IMNotificationObserver {
 public:
  using Flow = TutorialFlow;
  static constexpr int32_t BASIC_TUTORIAL_SKIP_CHECK = 2, BASIC_TUTORIAL_FIRST_TIPS = 3,
                           BASIC_TUTORIAL_WORLD_MAP = 4, BASIC_TUTORIAL_BATTES_STEP = 7,
                           BASIC_TUTORIAL_REINFOCE_STEP = 16, BASIC_TUTORIAL_MAX_STEP = 17;
  static constexpr int32_t FOOTER_MENU_LOCK_STEP = 1, PVP_LOCK_STEP = 1, OTHER_LOCK_STEP = 1;
  static constexpr int32_t RequiredMainLine = 2, RequiredMakeHero = 3;

  struct GrowthSetting {
    std::string heroName;
    int32_t monsterId;
    std::vector<int32_t> itemList;
  };

  bool IsRunning(Flow flow) const { return _isRunning.at(size_t(flow)); }
  bool IsAnyRunning() const { return IsRunning(GetCurrentRunning()); }
  Flow GetCurrentRunning() const;  // the first; `Other` when none runs
  int32_t CurrentStep(Flow flow) const { return _Progress().currentStep.at(size_t(flow)); }
  bool IsComplete(Flow flow) const { return _Progress().isComplete.at(size_t(flow)); }
  bool IsAllComplete() const;

  // ---- Flows

  // Starts the basic flow for a player who hasn't been through it; whether it did.
  bool CheckStartTutorial();
  void StartTutorial(Flow flow);              // where it stood, unless one runs
  void RunTutorial(Flow flow, int32_t step);  // the battle's step begins with the one before it
  void NextStep();
  void ForceExitTutorial();  // the player has skipped it
  // Shows why the server refused; the dialog's button runs the step again.
  void RetryStepAfter(const std::shared_ptr<Common::Message>& refusal);
  // For a request whose reply won't come. The step that runs begins again, once all dialogs have closed.
  void RetryStep();
  // Without finishing them: home resumes the basic one as after a restart.
  void StopFlows();

  // Step 2 begins at once, but a restart offers the choice again until the server has it.
  void ChooseFirstHero(int32_t heroId);
  // Tells the server that the basic flow is over, if the profile doesn't say so yet.
  void ReportMissedEnd() const;
  static void ReportStep(int32_t heroId, const engine::Action<>& onAnswer = {});

  // Check points.
  void OnStepCompletePoint();  // a restart resumes at the next step
  void NextStepTutorReinforce();
  void NextStepMyPageEnd() { _Step(Flow::Basic) = BASIC_TUTORIAL_MAX_STEP; }

  // ---- Locks

  void CheckFirstLoginSyncProgress();  // takes them from the profile
  bool IsFooterGrowthStoryLocked() const { return _Progress().isFooterLock; }
  bool IsGrowthStoryLocked(int32_t storyId) const;
  bool IsZoneLocked(const ZoneInfo& zone) const;
  void PushLockedPopup() const;
  int32_t GetRemainMainLine() const;
  int32_t GetRemainMakeHero() const;
  void SetFooterUnLock() { _Progress().isFooterLock = false; }
  void SetPvpUnLock() { _Progress().isPvpLock = false; }
  void SetOtherUnLock() { _Progress().isOtherLocked = false; }

  // ---- The raising run of the flow `Growth`

  void SetGrwothSetting(const GrowthSetting& setting);
  GrowthSetting GetGrwothSetting() const;
  void GrowthTutorialStorySetting() const;  // fixes the round's first two events

  // ---- The record

  std::string SerializeTutorialProgress() const;
  bool DeserializeTutorialProgress(const std::string& data);  // false for bytes that can't be read
  void CheckOwner();  // after each login: another player's record gives way to a fresh one
  void HandleNotification(CV::MNotificationIndex notificationID, engine::Identity sender,
                          const engine::Value& userInfo) override;

 private:
  TutorialProgress& _Progress() const;  // read at its first use
  int32_t& _Step(Flow flow) const { return _Progress().currentStep.at(size_t(flow)); }
  void _Load();
  void _RenewProgress();
  static void _SaveProgress();
  void _EndFlow(Flow flow);

  std::array<std::shared_ptr<TutorialStateControl>, TutorialProgress::FlowCount> _tutorStateControl;
  std::array<bool, TutorialProgress::FlowCount> _isRunning{};
  mutable std::optional<TutorialProgress> _progress;
  engine::Ref<TutorialGuard> _guard;  // while a flow runs
  bool _isLogined = false;
  bool _awaitsFirstHero = false;
};
