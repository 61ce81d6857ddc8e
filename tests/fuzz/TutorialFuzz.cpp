#include <string>

#include "foundation/storage/SealedRecord.h"
#include "fuzz/Fuzz.h"
#include "tutorial/TutorialProgress.h"

// The stored progress. The bytes get a digest that fits, or none would come past it.
FUZZ(TutorialRecord) {
  TutorialProgress::Read(std::string(bytes));
  const auto progress = TutorialProgress::Read(SealedRecord::Seal(std::string(bytes)));
  if (progress && !TutorialProgress::Read(progress->Write())) __builtin_trap();
}
