#pragma once

#include <string>

#include "engine/drawing/Atlas.h"
#include "engine/drawing/SpriteShape.h"
#include "engine/widgets/Widget.h"

namespace engine {

// Shows a sprite of an atlas, by name. An unknown name shows nothing.
class SpriteWidget : public Widget {
 public:
  static const ClassInfo& Class();

  const std::shared_ptr<Atlas>& GetAtlas() const { return _atlas; }
  void SetAtlas(std::shared_ptr<Atlas> atlas);
  const std::string& SpriteName() const { return _sprite; }
  void SetSprite(std::string name);
  void Show(std::shared_ptr<Atlas> atlas, std::string name);
  // Null for an unknown name. After a change of its borders, `Refresh`.
  Sprite* GetSprite() const { return _atlas ? _atlas->Find(_sprite) : nullptr; }
  void Refresh() { PictureChanged(); }

  const SpriteShape& Shape() const { return _shape; }
  void SetShape(SpriteShape shape);
  SpriteShape::Kind Kind() const { return _shape.kind; }
  void SetKind(SpriteShape::Kind kind);
  // The part that shows, 0 to 1.
  float FillAmount() const { return _shape.amount; }
  void SetFillAmount(float amount);
  SpriteShape::Direction FillDirection() const { return _shape.direction; }
  void SetFillDirection(SpriteShape::Direction direction);
  bool FillInverted() const { return _shape.inverted; }
  void SetFillInverted(bool inverted);
  bool FlippedX() const { return _shape.flippedX; }
  void SetFlippedX(bool flipped);
  bool FlippedY() const { return _shape.flippedY; }
  void SetFlippedY(bool flipped);

  // A sliced sprite keeps its size.
  void SetNaturalSize() override;

 protected:
  const std::shared_ptr<Material>& GetMaterial() const override;
  void Fill(Mesh& picture) override;

 private:
  template <class T>
  void _Change(T& field, T value);

  std::shared_ptr<Atlas> _atlas;
  std::string _sprite;
  SpriteShape _shape;
};

}  // namespace engine
