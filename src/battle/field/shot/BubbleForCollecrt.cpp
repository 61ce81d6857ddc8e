/*
 * Takes one claimed bubble through a shot: StartExplode when it is reached, StartCollect when it
 * is picked up, EndShoot at the end. If its type has a burst effect, that effect replaces the
 * hidden bubble and is carried instead, so the later steps first ask whether `effect` is set.
 */
#include "battle/field/shot/BubbleForCollecrt.h"

#include <optional>

#include "battle/field/bubbles/Bubble.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/presentation/effects/GPEffectHandler.h"
#include "foundation/objects/GPObjs.h"

namespace GP {

namespace {

// Types without a burst give nullopt, and StartExplode then leaves the bubble itself visible.
std::optional<GPEffectType> BurstOf(BubbleType type) {
  switch (type) {
    case BubbleType::Norm:
    case BubbleType::Heal:
      return GPEffectType::Vedov_Effect_blow;
    case BubbleType::DmgX2:
      return GPEffectType::Peal_Effect_blow_DmgX2;
    case BubbleType::ReduceDmg:
      return GPEffectType::Peal_Effect_blow_Shield;
    default:
      return std::nullopt;
  }
}

}  // namespace

void BubbleForCollecrt::StartExplode(GPMainLogic& gp) {
  isExploded = true;
  bubble->DisplayCombo();
  std::optional<GPEffectType> burst = BurstOf(bubble->bubbleType);
  if (!burst) return;
  int32_t element = burst == GPEffectType::Vedov_Effect_blow ? bubble->element : -1;
  effect = gp.effectHandler->Get(*burst, element, bubble, bubble->Position() + engine::Vector3(0, 0, -1));
  bubble->myT->SetActive(false);
}

void BubbleForCollecrt::StartCollect(const engine::Ref<engine::SceneObject>& carrier) {
  isCollecteded = true;
  if (effect)
    effect->myT()->SetParent(carrier);
  else
    bubble->CarryBy(carrier);
  auto carried = effect ? effect->myT() : bubble->myT;
  // Only x and y go to the carrier's origin; z is kept, and with it the drawing depth.
  carried->SetLocalPosition({0, 0, carried->LocalPosition().z});
}

void BubbleForCollecrt::EndShoot() {
  if (effect) {
    effect->myT()->SetParent(GPObjs::myT());
    // The exchange clears `effect`, so a second EndShoot doesn't deactivate it again.
    std::exchange(effect, nullptr)->DeActivate();
  }
  bubble->myT->SetActive(false);
  bubble->CarryBy(GPObjs::myT());
}

}  // namespace GP
