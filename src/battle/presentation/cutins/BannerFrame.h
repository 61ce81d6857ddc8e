#pragma once

#include <array>
#include <memory>

#include "engine/drawing/Material.h"
#include "engine/scene/SceneObject.h"

class TexObj;

namespace GP {

// What the banners across the field share: a plate that grows, a glow, and a band whose halves slide in.
class BannerFrame {
 public:
  static constexpr float Out = 0.3f;  // the slide at which the band can't be seen

  static void Preload();
  void Build(engine::Ref<engine::SceneObject> root);
  void Show(float slide, float glow, float show);

 private:
  engine::Ref<TexObj> _backgroundTO, _backgroundShadowTO, _effectTO;
  std::shared_ptr<engine::Material> _leftMainMat, _rightMainMat;
};

}  // namespace GP
