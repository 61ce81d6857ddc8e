#pragma once

#include "app/view/BaseView.h"

// The spotlight of the tutorial: it tints the whole screen but for a hole with a soft edge.
class TutorialBlackHole : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void Setup(engine::Vector2 pos, engine::Vector2 size, engine::Vector2 fade);  // from the lower left corner
  void SetColor(engine::Color c);

 private:
  void _Set(std::string_view property, engine::Color value);
};

// The base of the tutorial's overlays, and of the item grids, which the tutorial points into. Places count
// from the middle of the screen.
class TutorialBaseView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  void OnLoad() override;
  // While a tutorial runs, no touch is taken between one overlay and the next.
  void OnEnterDidFinish() override;
  void OnExitDidFinish() override;
  virtual void OnClickScreen() {}  // a tap on the blocker

  // A spotlight in place of the one before. With `block`, touches outside its hole do nothing.
  engine::Ref<engine::SceneObject> AddMask(engine::Vector2 pos, engine::Vector2 size, bool block);
  void AddMaskCollider(engine::Vector2 pos, engine::Vector2 size);
  engine::Ref<engine::SceneObject> AddBlocker();
  // It points to the upper left, and bobs.
  engine::Ref<engine::SceneObject> AddArrow(bool dirUp, engine::Ref<engine::SceneObject> parent,
                                            engine::Vector3 pos);

  static inline engine::Global<int32_t> skip_touche_conttolle;  // so many exits leave the touch lock alone

 protected:
  engine::Ref<TutorialBlackHole> _mask;
  engine::Ref<engine::SceneObject> _maskcollider;
};
