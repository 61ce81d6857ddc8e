#pragma once

#include "foundation/objects/SceneSingleton.h"

class RewardIcon;

// Hands out the effects that play when a card has grown. Each has a particle system that tells how long it
// takes.
class ConstPrefab : public SceneSingleton<ConstPrefab> {
 public:
  using Thing = engine::Ref<engine::SceneObject>;
  static const engine::ClassInfo& Class();

  Thing GetReinforceEffect(int32_t type, Thing parent) const;  // 0, or 1 for SR and 2 for UR
  Thing GetLimitBreakEffect(Thing parent) const;
  Thing GetReinforceImage(int32_t index) const;  // the two that the tutorial shows, 0 and 1

 private:
  // The paths of templates, which are loaded when they are needed.
  std::vector<std::string> _reinforce_effect;
  std::string _limitbreak_effect, reinfoce_img_1, reinfoce_img_2;
};

// Lets the book of a limit break appear in its effect, stay and vanish. Its times count from the effect's
// beginning.
class genkaiFXControll : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void PlayStart(engine::Ref<RewardIcon> icon) { item_icon = icon; }
  void OnUpdate() override;

 private:
  engine::Ref<RewardIcon> item_icon;
  float dtime = 0;
};

// Gives all particles on and below its object one sorting order.
class VFXSorter : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void OnCreated() override;

  int sortingOrder = 0;
};
