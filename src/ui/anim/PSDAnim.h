#pragma once

#include "engine/animation/Animator.h"
#include "ui/layout/PsdUIBuilder.h"

// Lets the widgets of a layout follow the objects of the same names in the template "UIAnim/" and its name.
class PSDAnim : public engine::Owner {
 public:
  PSDAnim(const std::string& psdName, const PsdUIBuilder::Widgets& widgets);
  ~PSDAnim() { Destroy(); }
  PSDAnim(const PSDAnim&) = delete;

  void Play(const std::string& animName);
  void Stop();
  void Destroy();

 private:
  void _Update();

  std::vector<std::pair<engine::Ref<engine::SceneObject>, PsdUIBuilder::Widget>> _pairs;
  engine::Ref<engine::Animator> _anim;
};
