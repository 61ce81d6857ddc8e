#pragma once

#include <memory>
#include <string>

#include "engine/drawing/Material.h"

class TexObj;

namespace GP {

// Materials that show their picture through a mask. Pictures and masks are named below GPTextures/.
struct MaskedMaterial {
  static std::shared_ptr<engine::Texture> LoadPicture(const std::string& name);
  static std::shared_ptr<engine::Material> Make(const std::string& picture, const std::string& mask);
  // Gives a sprite a material of its own, with a mask as large as the sprite.
  static const std::shared_ptr<engine::Material>& Give(TexObj& quad, const std::string& mask);
};

}  // namespace GP
