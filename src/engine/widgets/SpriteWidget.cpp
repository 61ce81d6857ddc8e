/*
 * Draws one named sprite of an atlas in the shape that its setters describe. Setters that change
 * nothing return early. A new atlas or name goes through MaterialChanged, since GetMaterial
 * depends on both, while a change of shape needs just PictureChanged. The picture itself is built
 * later, in Fill.
 */
#include "engine/widgets/SpriteWidget.h"

namespace engine {

DESCRIBE(SpriteWidget, Widget, {"atlas", &SpriteWidget::GetAtlas, &SpriteWidget::SetAtlas},
         {"sprite", &SpriteWidget::SpriteName, &SpriteWidget::SetSprite},
         {"kind", &SpriteWidget::Kind, &SpriteWidget::SetKind},
         {"fillAmount", &SpriteWidget::FillAmount, &SpriteWidget::SetFillAmount},
         {"fillDirection", &SpriteWidget::FillDirection, &SpriteWidget::SetFillDirection},
         {"fillInverted", &SpriteWidget::FillInverted, &SpriteWidget::SetFillInverted},
         {"flippedX", &SpriteWidget::FlippedX, &SpriteWidget::SetFlippedX},
         {"flippedY", &SpriteWidget::FlippedY, &SpriteWidget::SetFlippedY})

void SpriteWidget::SetAtlas(std::shared_ptr<Atlas> atlas) {
  if (atlas == _atlas) return;
  _atlas = std::move(atlas);
  MaterialChanged();
}

void SpriteWidget::SetSprite(std::string name) {
  if (name == _sprite) return;
  _sprite = std::move(name);
  // A known name may follow an unknown one.
  MaterialChanged();
}

void SpriteWidget::Show(std::shared_ptr<Atlas> atlas, std::string name) {
  // Each setter marks the widget by itself, so showing another sprite of the same atlas costs one
  // change.
  SetAtlas(std::move(atlas));
  SetSprite(std::move(name));
}

void SpriteWidget::SetNaturalSize() {
  const Sprite* sprite = GetSprite();
  if (!sprite || _shape.kind == SpriteShape::Kind::Sliced) return;
  // The widget's size is in whole units: a sprite of 63.6 by 20.2 gives 64 by 20.
  SetSize(static_cast<int>(std::lround(sprite->size.x)), static_cast<int>(std::lround(sprite->size.y)));
}

const std::shared_ptr<Material>& SpriteWidget::GetMaterial() const {
  // Without a usable sprite this falls back to the base's null material, which means that nothing
  // is drawn.
  return Atlas::Need(_atlas, _sprite) ? _atlas->material : Widget::GetMaterial();
}

void SpriteWidget::Fill(Mesh& picture) {
  if (const Sprite* sprite = GetSprite())
    _shape.AddTo(picture, *sprite, LocalRect(), GetColor().WithAlpha(1));
}

// --- The shape ---

template <class T>
void SpriteWidget::_Change(T& field, T value) {
  // An equal value keeps the picture. This matters for callers that set the same amount again and
  // again.
  if (field == value) return;
  field = value;
  PictureChanged();
}

void SpriteWidget::SetShape(SpriteShape shape) {
  _Change(_shape, shape);
}
void SpriteWidget::SetKind(SpriteShape::Kind kind) {
  _Change(_shape.kind, kind);
}
void SpriteWidget::SetFillAmount(float amount) {
  _Change(_shape.amount, amount);
}
void SpriteWidget::SetFillDirection(SpriteShape::Direction direction) {
  _Change(_shape.direction, direction);
}
void SpriteWidget::SetFillInverted(bool inverted) {
  _Change(_shape.inverted, inverted);
}
void SpriteWidget::SetFlippedX(bool flipped) {
  _Change(_shape.flippedX, flipped);
}
void SpriteWidget::SetFlippedY(bool flipped) {
  _Change(_shape.flippedY, flipped);
}

}  // namespace engine
