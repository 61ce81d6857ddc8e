#pragma once

#include "engine/objects/Owner.h"
#include "engine/platform/Pending.h"
#include "foundation/objects/Singleton.h"

class ZoneInfo;

// The tutorial's flows. None runs yet.
class TutorialController : public Singleton<TutorialController>, public engine::Owner {
 public:
  enum class Flow : int32_t { Basic, Growth, Pvp, Other };
  static constexpr int32_t BASIC_TUTORIAL_SKIP_CHECK = 2, BASIC_TUTORIAL_BATTES_STEP = 7;

  bool IsRunning(Flow /*flow*/) const { return false; }
  bool IsAnyRunning() const { return false; }
  int32_t CurrentStep(Flow /*flow*/) const { return 0; }

  // Reads the locks and the step from the profile again.
  void CheckFirstLoginSyncProgress() { PENDING("the tutorial's locks"); }
  // Starts the basic flow for a player who hasn't been through it; whether it did.
  bool CheckStartTutorial() { return false; }
  void RunTutorial(Flow /*flow*/, int32_t /*step*/) { PENDING("the tutorial's flows"); }
  void NextStepTutorReinforce() {}
  void GrowthTutorialStorySetting() { PENDING("the fixed offers of the tutorial's raising run"); }

  bool IsGrowthStoryLocked(int32_t /*storyId*/) const { return false; }
  bool IsZoneLocked(const ZoneInfo& zone) const;
  void PushLockedPopup() const;

  bool isOtherLocked = false;  // every zone but the main line
};
