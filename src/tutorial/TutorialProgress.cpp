/*
 * Lists the fields of the progress record and turns it into sealed bytes and back.
 */
#include "tutorial/TutorialProgress.h"

#include "foundation/storage/SealedRecord.h"

using Self = TutorialProgress;
DESCRIBE(TutorialProgress, engine::NoBase, {"uid", &Self::uid},
         {"isFirstConnectToServer", &Self::isFirstConnectToServer}, {"isGraduated", &Self::isGraduated},
         {"currentStep", &Self::currentStep}, {"isComplete", &Self::isComplete},
         {"growHeroName", &Self::growHeroName}, {"growthMonsterId", &Self::growthMonsterId},
         {"growthItems", &Self::growthItems}, {"isFooterLock", &Self::isFooterLock},
         {"isPvpLock", &Self::isPvpLock}, {"isOtherLocked", &Self::isOtherLocked})

std::string TutorialProgress::Write() const {
  return SealedRecord::Write(*this);
}

std::optional<TutorialProgress> TutorialProgress::Read(const std::string& bytes) {
  const auto progress = SealedRecord::Read<TutorialProgress>(bytes);
  // Steps count from 1, so a smaller first entry marks a record that can't be used. The other
  // flows aren't checked, because ForceExitTutorial saves 0 for them.
  if (!progress || progress->currentStep.front() < 1) return std::nullopt;
  return *progress;
}
