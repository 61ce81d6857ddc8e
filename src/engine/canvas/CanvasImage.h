#pragma once

#include "engine/canvas/CanvasGraphic.h"
#include "engine/drawing/Atlas.h"
#include "engine/drawing/SpriteShape.h"

namespace engine {

// A sprite on a canvas. Without one, or with an unknown name, it is empty but still takes touches.
class CanvasImage : public CanvasGraphic {
 public:
  static const ClassInfo& Class();

  const AtlasSprite& GetSprite() const { return _sprite; }
  void SetSprite(AtlasSprite sprite);
  void SetNaturalSize();

  SpriteShape::Kind Kind() const { return _shape.kind; }
  void SetKind(SpriteShape::Kind kind);
  float FillAmount() const { return _shape.amount; }
  void SetFillAmount(float amount);  // how much of it shows, 0 to 1
  const SpriteShape& Shape() const { return _shape; }
  void SetShape(SpriteShape shape);

 protected:
  const std::shared_ptr<Material>& GetMaterial() const override;
  void Fill(Mesh& picture) override;
  float ContentSize(Axis axis) const override;

 private:
  const std::shared_ptr<Atlas>& _Atlas() const { return _sprite.atlas; }
  void _SetAtlas(std::shared_ptr<Atlas> atlas) { SetSprite({std::move(atlas), _sprite.name}); }
  const std::string& _Name() const { return _sprite.name; }
  void _SetName(std::string name) { SetSprite({_sprite.atlas, std::move(name)}); }

  AtlasSprite _sprite;
  SpriteShape _shape;
};

// A texture on a canvas, such as a download or what a camera films. Without one, a plain area of its colour.
class CanvasPicture : public CanvasGraphic {
 public:
  static const ClassInfo& Class();

  std::shared_ptr<Texture> GetTexture() const { return _material ? _material->GetTexture() : nullptr; }
  void SetTexture(std::shared_ptr<Texture> texture);

 protected:
  const std::shared_ptr<Material>& GetMaterial() const override;
  void Fill(Mesh& picture) override;
  float ContentSize(Axis axis) const override;

 private:
  std::shared_ptr<Material> _material;
};

}  // namespace engine
