/*
 * Draws a texture, or a part of it, as one rectangle through a material of its own. The material
 * exists only while there is a texture; the chosen shader is kept apart, so it outlasts a missing
 * texture.
 */
#include "engine/widgets/PictureWidget.h"

#include "engine/drawing/SpriteShape.h"

namespace engine {

DESCRIBE(PictureWidget, Widget, {"shader", &PictureWidget::GetShader, &PictureWidget::SetShader},
         {"texture", &PictureWidget::GetTexture, &PictureWidget::SetTexture},
         {"part", &PictureWidget::Part, &PictureWidget::SetPart})

void PictureWidget::SetTexture(std::shared_ptr<Texture> texture) {
  if (texture == GetTexture()) return;
  if (!texture) {
    _material = nullptr;
  } else if (_material) {
    // The material stays the same object, so MaterialChanged isn't needed.
    _material->SetTexture(std::move(texture));
    return;
  } else {
    _material = Material::Make(_shader ? _shader : Shader::Sprite(), std::move(texture));
  }
  MaterialChanged();
}

void PictureWidget::SetShader(std::shared_ptr<Shader> shader) {
  _shader = std::move(shader);
  if (_material) _material->SetShader(_shader ? _shader : Shader::Sprite());
}

void PictureWidget::SetPart(Rect part) {
  if (part == _part) return;
  _part = part;
  PictureChanged();
}

void PictureWidget::SetNaturalSize() {
  std::shared_ptr<Texture> texture = GetTexture();
  if (!texture) return;
  // Half the width of a 201 by 100 texture gives 100.5, which is rounded to 101.
  Vector2 size = texture->Size() * _part.Size();
  SetSize(static_cast<int>(std::lround(size.x)), static_cast<int>(std::lround(size.y)));
}

void PictureWidget::Fill(Mesh& picture) {
  // Alpha is left at 1, as Panel::_Build applies the widget's alpha when it writes the vertices.
  AddRect(picture, LocalRect(), _part, GetColor().WithAlpha(1));
}

}  // namespace engine
