#pragma once

#include <string>

#include "engine/drawing/Atlas.h"
#include "engine/drawing/Renderer.h"

namespace engine {

// A rectangle around its object's origin, in which the sprites that name it can be seen. Switched off, it
// hides them.
class SpriteMask : public Component {
 public:
  static const ClassInfo& Class();

  Vector2 size{100, 100};

  const Clip* UpdateClip();

 private:
  Clip _clip;
};

// Shows a sprite in the scene, in its natural size. It is drawn with the material of its atlas, or, once it
// has another one, with that one and the atlas's texture.
class SpriteRenderer : public Renderer {
 public:
  static const ClassInfo& Class();

  const std::shared_ptr<Atlas>& GetAtlas() const { return _atlas; }
  void SetAtlas(std::shared_ptr<Atlas> atlas);
  void Show(std::shared_ptr<Atlas> atlas, std::string spriteName);
  void Show(std::shared_ptr<Texture> picture);

  std::string sprite;  // an unknown one shows nothing
  Color color;
  bool flippedX = false, flippedY = false;
  Vector2 pivot{0.5f, 0.5f};  // the point of the sprite that lies on the object's origin
  Ref<SpriteMask> mask;       // none: all of it can be seen

  Bounds GetBounds() const override;
  void Draw(Painter& painter, int part) override;

 private:
  // Lower left, upper left, upper right, lower right, without the transparent edges.
  std::array<Vector3, 4> _Corners(const Sprite& shown) const;

  std::shared_ptr<Atlas> _atlas;
};

}  // namespace engine
