// The parts of the battle's display that are called, but not built yet.

#include "battle/hud/MainUI.h"
#include "battle/hud/team/PlayerIcon.h"
#include "battle/hud/team/PlayerUI.h"
#include "battle/presentation/animators/GPAnimatorController.h"
#include "engine/platform/Pending.h"

namespace GP {

[[gnu::weak]] void GPAnimatorController::_PlayOnEnemy(std::string_view) {
  PENDING("the enemy's clips");
}
[[gnu::weak]] void MainUI::ShowStatusIcon() {
  PENDING("the enemy's status icons");
}
[[gnu::weak]] void PlayerUI::ShowStatusIcon(Player*) {
  PENDING("the players' status icons");
}
[[gnu::weak]] engine::Vector3 PlayerIcon::pos() const {
  PENDING("the players' cards");
  return {};
}

}  // namespace GP
