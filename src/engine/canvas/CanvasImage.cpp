/*
 * Supplies the material and the rectangles of two kinds of graphic: a named sprite of an atlas,
 * drawn in a chosen shape, and a whole texture. A setter that finds a real change marks the
 * picture to be filled again. Both fill it in white, because their colour is multiplied in later.
 */
#include "engine/canvas/CanvasImage.h"

#include "engine/objects/Global.h"

namespace engine {

DESCRIBE(CanvasImage, CanvasGraphic, {"atlas", &CanvasImage::_Atlas, &CanvasImage::_SetAtlas},
         {"sprite", &CanvasImage::_Name, &CanvasImage::_SetName},
         {"kind", &CanvasImage::Kind, &CanvasImage::SetKind},
         {"fillAmount", &CanvasImage::FillAmount, &CanvasImage::SetFillAmount},
         {"shape", &CanvasImage::Shape, &CanvasImage::SetShape})
DESCRIBE(CanvasPicture, CanvasGraphic, {"texture", &CanvasPicture::GetTexture, &CanvasPicture::SetTexture})

void CanvasImage::SetSprite(AtlasSprite sprite) {
  if (sprite == _sprite) return;
  _sprite = std::move(sprite);
  PictureChanged();
}

void CanvasImage::SetNaturalSize() {
  if (const Sprite* sprite = _sprite.Get()) SetSize(sprite->size);
}

void CanvasImage::SetKind(SpriteShape::Kind kind) {
  // Works on a copy, because SetShape compares with _shape: changed in place, the two would be
  // equal and the picture would not be refilled.
  SpriteShape shape = _shape;
  shape.kind = kind;
  SetShape(shape);
}
void CanvasImage::SetFillAmount(float amount) {
  SpriteShape shape = _shape;
  shape.amount = amount;
  SetShape(shape);
}
void CanvasImage::SetShape(SpriteShape shape) {
  if (shape == _shape) return;
  _shape = shape;
  PictureChanged();
}

const std::shared_ptr<Material>& CanvasImage::GetMaterial() const {
  // The result is a reference, so even the null pointer has to outlive the call.
  static const std::shared_ptr<Material> none;
  return _sprite.atlas ? _sprite.atlas->material : none;
}

void CanvasImage::Fill(Mesh& picture) {
  if (const Sprite* sprite = Atlas::Need(_sprite.atlas, _sprite.name))
    _shape.AddTo(picture, *sprite, GetRect(), Color::White);
}

float CanvasImage::ContentSize(Axis axis) const {
  const Sprite* sprite = _sprite.Get();
  // Without a sprite it asks for no room.
  return sprite ? At(sprite->size, axis) : 0;
}

// --- Textures ---

void CanvasPicture::SetTexture(std::shared_ptr<Texture> texture) {
  // Compares pointers, so setting the same texture again keeps the material.
  if (texture == GetTexture()) return;
  if (!texture) {
    _material = nullptr;
  } else {
    // What a camera films over nothing holds colours that are multiplied by their alpha.
    bool filmed = dynamic_cast<RenderTexture*>(texture.get()) != nullptr;
    _material = Material::Make(filmed ? Shader::Find("Film") : Shader::Sprite(), std::move(texture));
  }
  PictureChanged();
}

const std::shared_ptr<Material>& CanvasPicture::GetMaterial() const {
  static Global<std::shared_ptr<Material>> plain;
  // All pictures without a texture share this one material, made when the first of them asks for
  // it; their colours come from the graphic, not from here.
  if (!*plain) *plain = Material::Make(Shader::Find("Color"));
  return _material ? _material : *plain;
}

void CanvasPicture::Fill(Mesh& picture) {
  AddRect(picture, GetRect(), {0, 0, 1, 1}, Color::White);
}

float CanvasPicture::ContentSize(Axis axis) const {
  // The plain area has no size of its own, so a rectangle that fits its content gets 0 from it.
  return _material ? At(_material->GetTexture()->Size(), axis) : 0;
}

}  // namespace engine
