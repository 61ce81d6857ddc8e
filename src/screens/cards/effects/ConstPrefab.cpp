/*
 * Creates the effects and images for reinforcing and limit breaks from resource paths kept in
 * fields, fades an item icon along with an effect, and hands one sorting order to a tree of
 * particle systems. The three components work independently of each other.
 */
#include "screens/cards/effects/ConstPrefab.h"

#include "app/resource/ResourceManager.h"
#include "engine/animation/ParticleSystem.h"
#include "engine/scene/Time.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "ui/icon/RewardIcon.h"

DESCRIBE(ConstPrefab, engine::Component, {"reinforceEffect", &ConstPrefab::_reinforce_effect},
         {"limitBreakEffect", &ConstPrefab::_limitbreak_effect}, {"firstImage", &ConstPrefab::reinfoce_img_1},
         {"secondImage", &ConstPrefab::reinfoce_img_2})
DESCRIBE(genkaiFXControll, engine::Component)
DESCRIBE(VFXSorter, engine::Component, {"sortingOrder", &VFXSorter::sortingOrder})

namespace {

ConstPrefab::Thing Make(const std::string& path, const ConstPrefab::Thing& parent, engine::Vector3 place,
                        float scale) {
  ConstPrefab::Thing effect = CV::ResourceManager::GetInstance()->Load(path)->Make(parent);
  // Without a parent the copy keeps the template's own place, scale and layer; GetReinforceImage
  // relies on this.
  if (!parent) return effect;
  effect->SetLocalPosition(place);
  effect->SetLocalScale({scale, scale, scale});
  effect->SetLayerOfTree(SymbolicConstant::UI2DLayer);
  return effect;
}

}  // namespace

ConstPrefab::Thing ConstPrefab::GetReinforceEffect(int32_t type, Thing parent) const {
  // A `type` outside the list makes at() throw, and so does a negative one, which the cast turns
  // into a huge index.
  return Make(_reinforce_effect.at(static_cast<size_t>(type)), parent, {0, 0, 12000}, 270);
}

ConstPrefab::Thing ConstPrefab::GetLimitBreakEffect(Thing parent) const {
  return Make(_limitbreak_effect, parent, {0, 130, 10000}, 130);
}

ConstPrefab::Thing ConstPrefab::GetReinforceImage(int32_t index) const {
  return Make(index == 0 ? reinfoce_img_1 : reinfoce_img_2, {}, {}, 1);
}

void genkaiFXControll::OnUpdate() {
  constexpr float ShownAt = 0.45f, LeavesAt = 0.96f, LeavingSeconds = 0.21f;
  if (item_icon) {
    // The smaller of a rising and a falling line: 0.5 at 0.225 s, 1 from 0.45 to 0.96 s, 0.5 again
    // at 1.065 s and 0 at 1.17 s.
    float alpha = std::min(dtime / ShownAt, 1 - (dtime - LeavesAt) / LeavingSeconds);
    item_icon->Icon()->SetAlpha(std::clamp(alpha, 0.f, 1.f));
    // Clearing `item_icon` makes this happen once. `dtime` runs on, so another icon would need it
    // set back.
    if (dtime > LeavesAt + LeavingSeconds) std::exchange(item_icon, {})->Object()->SetActive(false);
  }
  dtime += engine::Time::Delta();
}

void VFXSorter::OnCreated() {
  // Done once at creation; particle systems added later keep their own order.
  for (const auto& particles : Object()->GetComponentsBelow<engine::ParticleSystem>(true))
    particles->sortingOrder = sortingOrder;
}
