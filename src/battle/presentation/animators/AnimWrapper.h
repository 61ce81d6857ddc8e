#pragma once

#include <string>
#include <string_view>

#include "engine/scene/SceneObject.h"

namespace engine {
class Animator;
}

// The battle's clips don't move its quads themselves. They write the fields of an interface component and
// call its methods, and that component hands the values on in every frame.
namespace GP {

// An interface whose clips tell it when they are over.
class AnimInterfaceParent : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  virtual void DisableAnim(int layerIndex) = 0;
};

// An interface of a text that is given back when its clip is left.
class TextAnimatorInterface : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  virtual void EndAnim() = 0;
};

// The base of what plays clips: an object with an animator, which rests until something is played.
class AnimWrapper : public engine::Owner {
 public:
  void Destroy() { engine::Destroy(_animGO); }

 protected:
  static constexpr int AnyLayer = -1;

  // The controller lies in GPAniamtion/.
  void _Build(std::string name, const std::string& controller, engine::Ref<engine::SceneObject> parentT);
  void _Play(std::string_view state, int layer = AnyLayer);  // from its beginning
  void _Rest();

  engine::Ref<engine::SceneObject> _animGO;
  engine::Ref<engine::Animator> _animator;
};

}  // namespace GP
