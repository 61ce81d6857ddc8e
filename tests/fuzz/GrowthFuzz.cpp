/*
 * Reads a stored growth run from fuzz bytes, calls what a playable run offers, and traps if the
 * run is no longer readable and playable after being written back.
 */
#include "foundation/storage/SealedRecord.h"
#include "fuzz/Fuzz.h"
#include "growth/hero/LearningData.h"
#include "growth/run/UserGrowthProgress.h"

using Growth::UserGrowthProgress;

// The bytes get a digest that fits, or none would come past it.
FUZZ(StoredRun) {
  // The bare bytes try the digest check itself.
  SealedRecord::Read<UserGrowthProgress>(bytes);
  const auto run = SealedRecord::Read<UserGrowthProgress>(SealedRecord::Seal(std::string(bytes)));
  if (!run || !run->IsPlayable()) return;
  run->GetGrowthResultForServer();
  run->GetDatedTutorForServer();
  run->GetDisplayCurrentChapter();
  run->GetLockedEvents();
  run->littleHero->ToJson();
  Growth::LearningData(*run).AutoSet();
  const auto again = SealedRecord::Read<UserGrowthProgress>(SealedRecord::Write(*run));
  if (!again || !again->IsPlayable()) __builtin_trap();
}
