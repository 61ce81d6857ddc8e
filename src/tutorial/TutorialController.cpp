#include "tutorial/TutorialController.h"

#include "data/stages/ZoneInfo.h"
#include "engine/platform/Pending.h"

bool TutorialController::IsZoneLocked(const ZoneInfo& zone) const {
  return isOtherLocked && zone.type != Game::ZoneType::MainLine;
}

void TutorialController::PushLockedPopup() const {
  PENDING("telling what is left to do before a lock opens");
}
