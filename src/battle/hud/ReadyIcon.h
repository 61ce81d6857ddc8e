#pragma once

#include <vector>

#include "engine/math/Math.h"
#include "engine/objects/Owner.h"

class TexObj;
namespace engine {
class SceneObject;
class Tween;
}  // namespace engine

namespace GP {

// The base of the pictures which say that something can be used. One pops in below a glowing and a plain
// copy of itself, swells and fades when it is used, and is dim while it has to wait.
class ReadyIcon : public engine::Owner {
 public:
  virtual ~ReadyIcon() = default;

  engine::Ref<TexObj> glow, mask;

 protected:
  static constexpr engine::Color32 Dim{125, 125, 125};

  // The first quad is the picture; others hang below it.
  void _Build(std::vector<engine::Ref<TexObj>> quads, engine::Ref<engine::SceneObject> parentT);
  void _Show(bool isDim);
  void _Hide();
  virtual void _SetGrey(engine::Color32 color);

  engine::Ref<engine::Tween> _brightenTween, _darkenTween, _unshowTween;
  bool _isShown = false;

 private:
  void _BuildShowTween();
  void _BuildUnshowTween();
  void _SetQuadsShown(bool isShown);

  std::vector<engine::Ref<TexObj>> _quads;
  engine::Ref<engine::Tween> _showTween;
};

}  // namespace GP
