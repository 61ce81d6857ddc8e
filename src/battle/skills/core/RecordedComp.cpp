#include "battle/skills/core/RecordedComp.h"

#include "engine/platform/Pending.h"

RecordedComp::RecordedComp(GP::GPMainLogic* gp) {
  if (gp) PENDING("recording keys in the battle's registry");
}
