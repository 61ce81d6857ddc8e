#pragma once

#include <cstdint>
#include <string>

#include "debug/pages/DebugOptions.h"
#include "engine/console/ConsolePage.h"
#include "growth/run/GrowthAutoController.h"

// The page that edits the raising run in memory. Without a run, its edits do nothing.
class DebugOptionsGrowth : public DebugOptionsObject<DebugOptionsGrowth> {
 public:
  static engine::ConsolePage Page();

  int32_t eventId = 1, storyId = 1, staminaValue = 100, tutorScore = 70, expValue = 1, randomEventId = 1001;

  void ResetGrowth();
  void DramaPlayer();
  void StoryPlayer();  // a run of which the server knows nothing

  void MaxTutorScore();
  void GrowthSkipTurn();
  void SetAsLastTurn();
  void SetStamina();

  void SetTutor(int32_t slot);
  void SetNPC(int32_t index);
  void SetAllTutorToGirlFriend();
  std::string TutorScore() const;

  void MaxGrowthEXP();
  void SetExp(int32_t type);
  void RemoveAllStatus();
  void AddStatus(int32_t statusId);

  bool AutoRun() const;
  void SetAutoRun(bool isOn);
  Growth::GrowthAutoResult SelectResult() const;
  void SetSelectResult(Growth::GrowthAutoResult result);

  // The round's offers; the last three change the first one.
  void ReRandom();
  void SelectEvent();
  void toogleTutor(int32_t index);
  void toogleNPC(int32_t index);

 private:
  // One of a row of buttons that differ by a number.
  template <void (DebugOptionsGrowth::*Method)(int32_t), int32_t Number>
  void _With() {
    (this->*Method)(Number);
  }
};
