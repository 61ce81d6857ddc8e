#pragma once

#include "app/view/BaseView.h"
#include "engine/scene/Template.h"

// The last moment of a raising run: light gathers over its result, and out of it comes the new hero's card.
class GrowthEndStoryEffectView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void OnEnter() override { StartRoutine(_Close()); }
  void OnExit() override;
  bool OnBackButtonEvent() override { return true; }  // there is no way back into the run

 private:
  engine::Routine _Close();

  std::shared_ptr<engine::Template> _prefab;
  engine::Ref<engine::SceneObject> _anim;  // until the card's page takes it over
};
