/*
 * Loads materials on demand and keeps them, and makes the depth mask's material from a shader.
 * ShaderLib::Init has to run before MatLib::Init, which reads that shader.
 */
#include "render2d/shading/GPMaterialHandler.h"

#include "app/resource/ResourceManager.h"
#include "render2d/shading/ShaderLib.h"

const std::shared_ptr<engine::Material>& GPMaterialHandler::GetMat(Type type) {
  // Indexed by Type, so both lists must keep the same order.
  constexpr const char* Paths[] = {"CircularMoveMask"};
  auto i = static_cast<size_t>(type);
  if (!_mat[i]) _mat[i] = CV::ResourceManager::GetInstance()->Load<engine::Material>(Paths[i]);
  return _mat[i];
}

namespace GP {

DESCRIBE(MaterialReference, engine::Component, {"mat", &MaterialReference::mat},
         {"alphaMat", &MaterialReference::alphaMat})

void MatLib::Init() {
  *maskMat = engine::Material::Make(*ShaderLib::depthMaskShader);
}

}  // namespace GP
