/*
 * Draws one sprite of an atlas as a rectangle of four vertices, if need be clipped by a mask. The
 * bounds and the drawing both come from `_Corners`, so what the camera tests is what is drawn.
 * SetAtlas keeps the material in step with the atlas, unless the renderer was given one of its
 * own.
 */
#include "engine/drawing/SpriteRenderer.h"

#include "engine/scene/SceneObject.h"

namespace engine {

DESCRIBE(SpriteRenderer, Renderer, {"atlas", &SpriteRenderer::GetAtlas, &SpriteRenderer::SetAtlas},
         {"sprite", &SpriteRenderer::sprite}, {"color", &SpriteRenderer::color},
         {"flippedX", &SpriteRenderer::flippedX}, {"flippedY", &SpriteRenderer::flippedY},
         {"pivot", &SpriteRenderer::pivot}, {"mask", &SpriteRenderer::mask})
DESCRIBE(SpriteMask, Component, {"size", &SpriteMask::size})

static bool IsFlat(const SceneObject& object) {
  Vector3 scale = object.WorldScale();
  return scale.x == 0 || scale.y == 0;
}

const Clip* SpriteMask::UpdateClip() {
  // Worked out anew at each call, as the object may have moved. A size of 100 reaches from -50 to
  // 50. The pointer leads into this mask, and the next call overwrites what it shows.
  _clip = Clip::Around({-size.x / 2, -size.y / 2, size.x, size.y}, {}, Object()->ToWorld());
  return &_clip;
}

void SpriteRenderer::SetAtlas(std::shared_ptr<Atlas> atlas) {
  std::shared_ptr<Material> now = atlas ? atlas->material : nullptr,
                            before = _atlas ? _atlas->material : nullptr;
  // A material that is missing or came from the old atlas is replaced. Any other is kept and gets
  // the new atlas's texture through `values`. The comparison needs the old atlas, so `_atlas`
  // changes only afterwards.
  if (!SharedMaterial() || SharedMaterial() == before)
    SetSharedMaterial(now);
  else if (SharedMaterial() != now && (now || before))  // one that never had an atlas keeps its own texture
    values.SetTexture(now ? now->GetTexture() : nullptr);
  _atlas = std::move(atlas);
}

void SpriteRenderer::Show(std::shared_ptr<Atlas> atlas, std::string spriteName) {
  SetAtlas(std::move(atlas));
  sprite = std::move(spriteName);
}

void SpriteRenderer::Show(std::shared_ptr<Texture> picture) {
  // Copied first, because the picture is moved away in the next line.
  std::string name = picture->name;
  Show(Atlas::OfTexture(std::move(picture)), std::move(name));
}

std::array<Vector3, 4> SpriteRenderer::_Corners(const Sprite& shown) const {
  // With a width of 100, a pivot of 0.5 and 10 cut off at the left, the left edge lies at 10 - 50
  // = -40 and the right one at 50. Flipped they are 40 and -50: mirrored about the pivot, not
  // about the middle.
  Vector2 origin = shown.size * pivot;
  float left = shown.cut.left - origin.x, right = shown.size.x - shown.cut.right - origin.x;
  float bottom = shown.cut.bottom - origin.y, top = shown.size.y - shown.cut.top - origin.y;
  if (flippedX) left = -left, right = -right;
  if (flippedY) bottom = -bottom, top = -top;
  const Matrix4& toWorld = Object()->ToWorld();
  return {toWorld.Point({left, bottom}), toWorld.Point({left, top}), toWorld.Point({right, top}),
          toWorld.Point({right, bottom})};
}

Bounds SpriteRenderer::GetBounds() const {
  Bounds bounds;
  // An unknown sprite leaves the bounds as they began, without a corner.
  if (const Sprite* shown = Atlas::Need(_atlas, sprite))
    for (Vector3 corner : _Corners(*shown)) bounds.Include(corner);
  return bounds;
}

void SpriteRenderer::Draw(Painter& painter, int part) {
  // A mask that is off or has no area hides the sprite entirely, so no clip is made for it.
  if (mask && (!mask->Running() || IsFlat(*mask->Object()))) return;
  Painter::Look look = LookOf(part);
  if (mask) look.clip = mask->UpdateClip();
  // Needs a sprite that the atlas has; Renderer::Queue sees to that by leaving out empty bounds.
  const Sprite& shown = *_atlas->Find(sprite);
  const Rect& uv = shown.uv;
  std::array<Vector3, 4> corners = _Corners(shown);
  auto packed = Painter::Pack(color);
  Painter::Vertex* vertices = painter.AddQuads(look, 1);
  // The texture's corners follow the order of `_Corners`. They stay the same for a flipped sprite,
  // whose positions have already changed sides.
  vertices[0] = {corners[0], packed, {uv.Left(), uv.Bottom()}};
  vertices[1] = {corners[1], packed, {uv.Left(), uv.Top()}};
  vertices[2] = {corners[2], packed, {uv.Right(), uv.Top()}};
  vertices[3] = {corners[3], packed, {uv.Right(), uv.Bottom()}};
}

}  // namespace engine
