/*
 * Lays the text out whenever text or style is set, but builds the mesh only in Draw, if the
 * layout, the pivot or the character pictures are no longer those it was made for. The setters
 * signal this by putting `_pictures` to 0.
 */
#include "engine/text/TextRenderer.h"

#include "engine/scene/SceneObject.h"

namespace engine {

DESCRIBE(TextRenderer, Renderer, {"text", &TextRenderer::GetText, &TextRenderer::SetText},
         {"style", &TextRenderer::Style, &TextRenderer::SetStyle},
         {"pivot", &TextRenderer::Pivot, &TextRenderer::SetPivot})

void TextRenderer::SetText(std::string text) {
  if (text == _text) return;
  _text = std::move(text);
  _LayOut();
}

void TextRenderer::SetStyle(TextStyle style) {
  _style = std::move(style);
  _LayOut();
}

void TextRenderer::SetPivot(Vector2 pivot) {
  _pivot = pivot;
  _pictures = 0;
}

void TextRenderer::_LayOut() {
  _layout = TextLayout(_text, _style);
  _pictures = 0;
  if (!SharedMaterial()) SetSharedMaterial(TextLayout::Material());
}

Bounds TextRenderer::GetBounds() const {
  Bounds bounds;
  Vector2 size = _layout.Size(), corner = -(size * _pivot);
  if (size.x <= 0) return bounds;
  for (Vector2 place : {corner, corner + Vector2(size.x, 0), corner + size, corner + Vector2(0, size.y)})
    bounds.Include(Object()->WorldPoint(place));
  return bounds;
}

void TextRenderer::Draw(Painter& painter, int part) {
  if (_pictures != TextLayout::PicturesVersion()) {
    _pictures = TextLayout::PicturesVersion();
    _mesh.Clear();
    Vector2 size = _layout.Size();
    // The layout hangs below its top left corner, so the offset is that corner: 100 by 20 with
    // pivot (0.5, 0.5) starts at (-50, 10) and reaches down to -10.
    _layout.AddTo(&_mesh, _style, Vector2(0, size.y) - size * _pivot);
  }
  painter.Add(LookOf(part), _mesh, Object()->ToWorld());
}

}  // namespace engine
