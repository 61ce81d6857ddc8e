#pragma once

#include <array>
#include <memory>

#include "engine/drawing/Material.h"
#include "engine/objects/Global.h"
#include "engine/scene/Component.h"
#include "foundation/objects/Singleton.h"

// Materials that are loaded by the name of their type when they are first needed.
class GPMaterialHandler : public Singleton<GPMaterialHandler> {
 public:
  enum class Type { CircularMoveMask, COUNT };

  // Null where there is none; the next call tries again.
  const std::shared_ptr<engine::Material>& GetMat(Type type);

 private:
  std::array<std::shared_ptr<engine::Material>, static_cast<size_t>(Type::COUNT)> _mat;
};

namespace GP {

struct MatLib {
  static inline engine::Global<std::shared_ptr<engine::Material>> maskMat;  // fills only the depth buffer
  static void Init();                                                       // when a battle starts
};

// The materials of a battle's scene.
class MaterialReference : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  std::shared_ptr<engine::Material> mat, alphaMat;
};

}  // namespace GP
