/*
 * Loads pictures by name and joins each with a mask, either in a new material or in the one of an
 * existing sprite.
 */
#include "battle/presentation/cutins/MaskedMaterial.h"

#include "app/resource/ResourceManager.h"
#include "render2d/meshes/ModifyMesh.h"
#include "render2d/shading/ShaderLib.h"
#include "render2d/sprites/TexObj.h"

namespace GP {

std::shared_ptr<engine::Texture> MaskedMaterial::LoadPicture(const std::string& name) {
  return CV::ResourceManager::GetInstance()->Load<engine::Texture>("GPTextures/" + name);
}

std::shared_ptr<engine::Material> MaskedMaterial::Make(const std::string& picture, const std::string& mask) {
  auto material = engine::Material::Make(*ShaderLib::maskShader, LoadPicture(picture));
  material->SetTexture("_MaskTex", LoadPicture(mask));
  return material;
}

// The sprite keeps its picture; only shader and mask change, on its own material, so that other
// sprites keep their look.
const std::shared_ptr<engine::Material>& MaskedMaterial::Give(TexObj& quad, const std::string& mask) {
  const auto& material = quad.myR()->OwnMaterial();
  material->SetShader(*ShaderLib::maskShader);
  material->SetTexture("_MaskTex", LoadPicture(mask));
  // The mask has its own coordinates, which span the whole quad whatever part of a texture the
  // picture uses.
  quad.InitUV4(ModifyMesh::standardUV);
  return material;
}

}  // namespace GP
