#pragma once

#include "engine/drawing/Texture.h"
#include "engine/widgets/Widget.h"

namespace engine {

// Shows a whole texture, such as a download or what a camera drew.
class PictureWidget : public Widget {
 public:
  static const ClassInfo& Class();

  std::shared_ptr<Texture> GetTexture() const { return _material ? _material->GetTexture() : nullptr; }
  void SetTexture(std::shared_ptr<Texture> texture);
  const std::shared_ptr<Shader>& GetShader() const { return _shader; }
  void SetShader(std::shared_ptr<Shader> shader);  // null: that of sprites
  Rect Part() const { return _part; }
  void SetPart(Rect part);  // of the texture, 0 to 1 in both directions

  // Its own material, for the values of its shader; null without a texture.
  const std::shared_ptr<Material>& GetMaterial() const override { return _material; }
  void SetNaturalSize() override;

 protected:
  void Fill(Mesh& picture) override;

 private:
  std::shared_ptr<Shader> _shader;
  std::shared_ptr<Material> _material;
  Rect _part{0, 0, 1, 1};
};

}  // namespace engine
