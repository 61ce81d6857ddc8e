/*
 * Lays a text out in its rectangle and adds it to the graphic's picture. The layout and the
 * measured content size are cached with the rectangle size or width they were made for, and
 * _Change drops both when the text or its style changes. ContentSize serves the arranging pass,
 * while Layout, Origin and Fill work with the arranged rectangle.
 */
#include "engine/canvas/CanvasText.h"

#include "engine/canvas/Canvas.h"
#include "engine/canvas/CanvasLayout.h"

namespace engine {

DESCRIBE(CanvasText, CanvasGraphic, {"style", &CanvasText::Style, &CanvasText::SetStyle},
         {"fontSize", &CanvasText::FontSize, &CanvasText::SetFontSize},
         {"alignment", &CanvasText::Alignment, &CanvasText::SetAlignment},
         {"wraps", &CanvasText::Wraps, &CanvasText::SetWraps},
         {"shrinks", &CanvasText::Shrinks, &CanvasText::SetShrinks},
         {"text", &CanvasText::Text, &CanvasText::SetText})

CanvasText::CanvasText() {
  takesTouches = false;
  _style.size = 32;
}

template <class T>
void CanvasText::_Change(T& field, const T& value) {
  if (field == value) return;
  field = value;
  _layoutFor = _contentFor = {-1, -1};
  PictureChanged();
  if (Object() && Object()->GetComponent<CanvasElement>()) ArrangeAgain();  // its size may follow
}

void CanvasText::SetText(std::string text) {
  _Change(_text, text);
}
void CanvasText::SetFontSize(float size) {
  _Change(_style.size, size);
}
void CanvasText::SetStyle(TextStyle style) {
  style.color = _style.color;
  _Change(_style, style);
}
void CanvasText::SetAlignment(Vector2 alignment) {
  _Change(_alignment, alignment);
}
void CanvasText::SetWraps(bool wraps) {
  _Change(_wraps, wraps);
}
void CanvasText::SetShrinks(bool shrinks) {
  _Change(_shrinks, shrinks);
}

void CanvasText::ColorChanged() {
  // The style holds the opaque colour, and PictureColor brings in the alpha, so fading a text does
  // not mark its picture as changed here.
  Color opaque = GetColor().WithAlpha(1);
  if (std::exchange(_style.color, opaque) != opaque) PictureChanged();
}

// --- The text in its rectangle ---

TextStyle CanvasText::_StyleFor(float width, float height) const {
  TextStyle style = _style;
  // The width stays at 1 or more, because 0 stands for no wrapping, as ContentSize uses it.
  if (_wraps) style.wrapWidth = std::max(width, 1.0f);
  if (_shrinks) style.room = {width, height};
  style.align = _alignment.x < 0.25f   ? TextStyle::Align::Left
                : _alignment.x > 0.75f ? TextStyle::Align::Right
                                       : TextStyle::Align::Center;
  return style;
}

const TextLayout& CanvasText::Layout() const {
  Vector2 size = Size();
  if (std::exchange(_layoutFor, size) != size) _layout = TextLayout(_text, _StyleFor(size.x, size.y));
  return _layout;
}

Vector2 CanvasText::Origin() const {
  Rect rect = GetRect();
  Vector2 rest = rect.Size() - Layout().Size();
  // In a rectangle of 200 by 100 around the origin, a centred text of 120 by 40 leaves 80 by 60,
  // so its corner is at -100 + 40 = -60 and 50 - 30 = 20.
  return {rect.x + rest.x * _alignment.x, rect.Top() - rest.y * (1 - _alignment.y)};
}

const std::shared_ptr<Material>& CanvasText::GetMaterial() const {
  return TextLayout::Material();
}

void CanvasText::Fill(Mesh& picture) {
  TextStyle style = _style;
  if (Ref<Canvas> canvas = GetCanvas()) style.pixelsPerUnit = canvas->PixelsPerUnit();
  Layout().AddTo(&picture, style, Origin());
}

// The width of its longest line, and the height that it has in its present width.
float CanvasText::ContentSize(Axis axis) const {
  // This runs in the middle of arranging, when the width is settled but the height is not, so it
  // reads ArrangedWidth instead of Size. The longest line does not depend on the rectangle, hence
  // the fixed key 0 for X.
  float width = axis == X ? 0 : ArrangedWidth();
  if (std::exchange(At(_contentFor, axis), width) == width) return At(_contentSize, axis);
  TextStyle style = _StyleFor(width, 0);
  style.room = {};
  if (axis == X) style.wrapWidth = 0;
  return At(_contentSize, axis) = std::ceil(At(TextLayout(_text, style).Size(), axis));
}

}  // namespace engine
