#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "engine/objects/ClassInfo.h"

// How far a player has come. It stays on the device.
struct TutorialProgress {
  static const engine::ClassInfo& Class();
  static constexpr size_t FlowCount = 4;

  std::string Write() const;
  static std::optional<TutorialProgress> Read(const std::string& bytes);  // none for cut or changed ones

  std::string uid;
  bool isFirstConnectToServer = true, isGraduated = false;
  std::array<int32_t, FlowCount> currentStep{1, 1, 1, 1};
  std::array<bool, FlowCount> isComplete{};
  std::string growHeroName;
  int32_t growthMonsterId = 0;
  std::vector<int32_t> growthItems;
  bool isFooterLock = false, isPvpLock = false, isOtherLocked = false;
};
