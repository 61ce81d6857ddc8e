#include "battle/entry/BattleProgress.h"
#include "battle/entry/GameEnterData.h"
#include "data/game/Content.h"
#include "foundation/storage/SealedRecord.h"
#include "fuzz/Fuzz.h"

// Both records of an interrupted battle. The bytes get a digest that fits, or none would come past it.
FUZZ(StoredBattle) {
  SealedRecord::Read<BattleProgress>(bytes);
  const std::string sealed = SealedRecord::Seal(std::string(bytes));
  if (auto entry = SealedRecord::Read<GameEnterData>(sealed); entry && entry->IsComplete()) {
    entry->ToString();
    entry->GetRewardBoxDisplayIcon(2);
  }
  if (auto progress = SealedRecord::Read<BattleProgress>(sealed)) {
    progress->statistic.ToJson();
    progress->result.GetPlayerReward(progress->result.numberOfPlayers() - 1);
    if (!SealedRecord::Read<BattleProgress>(SealedRecord::Write(*progress))) __builtin_trap();
  }
}
