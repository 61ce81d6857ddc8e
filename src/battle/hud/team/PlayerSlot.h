#pragma once

#include <string>

#include "engine/math/Math.h"
#include "engine/objects/Owner.h"
#include "foundation/numbers/SymbolicConstant.h"

class TexObj;
namespace engine {
class SceneObject;
class Shader;
}  // namespace engine

namespace GP {

// One of the team's four places. The layout only shows the first; the others lie to its right. The last one
// is the support card's, and has a border and a pocket of its own.
class PlayerSlot {
 public:
  using ShaderPtr = std::shared_ptr<engine::Shader>;
  static constexpr float Step = SymbolicConstant::gpCamWidth / SymbolicConstant::MaxNumPlayer;
  static constexpr float RestDrop = 0.2f;  // how far below its layers a card rests

  // What it makes goes below `parentT`.
  PlayerSlot(int32_t index, engine::Ref<engine::SceneObject> parentT) : _index(index), _parentT(parentT) {}

  engine::Vector3 PlaceOf(const std::string& layer, float z) const;

  engine::Ref<TexObj> Quad(int32_t texID, float z) const;  // at the layer of its name
  engine::Ref<TexObj> Quad(const std::string& layer, int32_t texID, float z,
                           const ShaderPtr& shader = {}) const;
  engine::Ref<TexObj> Border(float z, const ShaderPtr& shader = {}) const;
  engine::Ref<TexObj> Pocket(float z) const;
  engine::Ref<TexObj> Number(float z) const;

 private:
  bool _IsSupport() const { return _index == SymbolicConstant::MaxNumPlayer - 1; }

  int32_t _index;
  engine::Ref<engine::SceneObject> _parentT;
};

}  // namespace GP
