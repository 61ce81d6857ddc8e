/*
 * Fits a text into a widget's box and supplies its picture. Setters go through _Change, which asks
 * for a new picture when a value differs, and for a new size too if the lines could come out
 * differently. UpdateSize lays the text out by the overflow mode and may fit the box to it; Fill
 * adds that layout to the mesh, with colours and effects taken from the style at that moment.
 * LocalizedText writes the text for a key into the components of its object that have a text.
 */
#include "engine/widgets/Label.h"

#include "engine/scene/SceneObject.h"
#include "engine/text/Localization.h"
#include "engine/widgets/WidgetRoot.h"

namespace engine {

DESCRIBE(Label, Widget, {"font", &Label::GetFont, &Label::SetFont},
         {"fontSize", &Label::FontSize, &Label::SetFontSize}, {"bold", &Label::Bold, &Label::SetBold},
         {"italic", &Label::Italic, &Label::SetItalic},
         {"lineSpacing", &Label::LineSpacing, &Label::SetLineSpacing},
         {"letterSpacing", &Label::LetterSpacing, &Label::SetLetterSpacing},
         {"overflow", &Label::GetOverflow, &Label::SetOverflow},
         {"wrapWidth", &Label::WrapWidth, &Label::SetWrapWidth},
         {"maxLines", &Label::MaxLines, &Label::SetMaxLines},
         {"alignment", &Label::Alignment, &Label::SetAlignment}, {"marks", &Label::Marks, &Label::SetMarks},
         {"gradientTop", &Label::GradientTop, &Label::SetGradientTop},
         {"gradientBottom", &Label::GradientBottom, &Label::SetGradientBottom},
         {"effect", &Label::Effect, &Label::SetEffect},
         {"effectColor", &Label::EffectColor, &Label::SetEffectColor},
         {"effectDistance", &Label::EffectDistance, &Label::SetEffectDistance},
         {"shownCharacters", &Label::ShownCharacters, &Label::SetShownCharacters},
         {"text", &Label::Text, &Label::SetText})
DESCRIBE(LocalizedText, Component, {"key", &LocalizedText::Key, &LocalizedText::SetKey})

// --- Settings ---

template <class T>
void Label::_Change(T& field, const std::type_identity_t<T>& value, bool movesText) {
  if (field == value) return;
  field = value;
  if (movesText) SizeMayChange();
  PictureChanged();
}

void Label::SetText(std::string text) {
  // GetMaterial depends on whether there is any text, so only a switch between empty and filled
  // matters here.
  if (text.empty() != _text.empty()) MaterialChanged();
  _Change(_text, text);
}
void Label::SetFont(std::shared_ptr<Font> font) {
  _Change(_style.font, font);
}
void Label::SetFontSize(int size) {
  // The size is a divisor in LineHeight, so it must not be 0.
  _Change(_style.size, static_cast<float>(std::max(size, 1)));
}
void Label::SetBold(bool bold) {
  _Change(_style.bold, bold, false);
}
void Label::SetItalic(bool italic) {
  _Change(_style.italic, italic, false);
}
void Label::SetLineSpacing(int spacing) {
  _Change(_style.lineSpacing, static_cast<float>(spacing));
}
void Label::SetLetterSpacing(int spacing) {
  _Change(_style.letterSpacing, static_cast<float>(spacing));
}
void Label::SetOverflow(Overflow overflow) {
  _Change(_overflow, overflow);
}
void Label::SetWrapWidth(int width) {
  _Change(_wrapWidth, width);
}
void Label::SetMaxLines(int lines) {
  _Change(_maxLines, lines);
}
void Label::SetAlignment(Align align) {
  _Change(_align, align);
}
void Label::SetMarks(bool marks) {
  _Change(_style.marks, marks);
}
void Label::SetGradientTop(std::optional<Color> color) {
  _Change(_style.gradientTop, color, false);
}
void Label::SetGradientBottom(std::optional<Color> color) {
  _Change(_style.gradientBottom, color, false);
}
void Label::SetEffect(TextStyle::Effect effect) {
  _Change(_style.effect, effect, false);
}
void Label::SetEffectColor(Color color) {
  _Change(_style.effectColor, color, false);
}
void Label::SetEffectDistance(Vector2 distance) {
  _Change(_style.effectDistance, distance, false);
}
void Label::SetShownCharacters(int count) {
  _Change(_shownCharacters, count, false);
}

// --- The text in its place ---

void Label::UpdateSize() {
  auto width = static_cast<float>(_width), height = static_cast<float>(_height);
  // The distance to a next line is no part of the last one, unless it is negative.
  height -= std::min(_style.lineSpacing, 0.0f);
  TextStyle style = _style;
  // A wrap width of its own wins over the box; Free without one ends lines only at line breaks.
  style.wrapWidth = _wrapWidth > 0 ? static_cast<float>(_wrapWidth) : _overflow == Overflow::Free ? 0 : width;
  style.maxLines = _maxLines;
  if (_overflow == Overflow::Shrink) {
    style.room = {width, height};
  } else if (_overflow == Overflow::Clamp) {
    // n lines have n - 1 gaps, so one spacing is added before dividing: height 50, size 16 and
    // spacing 4 give 54 / 20, hence 2 lines. A third would need 56.
    auto fitting = static_cast<int>((height + _style.lineSpacing) / (_style.size + _style.lineSpacing));
    // At least 1, because 0 would lift the limit.
    style.maxLines = std::max(_maxLines > 0 ? std::min(_maxLines, fitting) : fitting, 1);
  }
  TextStyle::Align aligns[] = {TextStyle::Align::Left, TextStyle::Align::Center, TextStyle::Align::Right};
  style.align = _align == Align::Justified ? TextStyle::Align::Justified : aligns[_Column()];
  _layout.Set(_text, style);

  // Rounded up, so that the box isn't smaller than the text. Shrink and Clamp leave the box as it
  // is.
  if (_overflow == Overflow::Free) _width = static_cast<int>(std::ceil(_layout.Size().x));
  if (_overflow == Overflow::Free || _overflow == Overflow::GrowHeight)
    _height = static_cast<int>(std::ceil(_layout.Size().y));
}

int Label::_Column() const {
  switch (_align) {
    case Align::Automatic:
      // Pivots count in rows of three from the top left: 5 is column 2 here and row 1 in
      // TextOrigin.
      return static_cast<int>(GetPivot()) % 3;
    case Align::Center:
      return 1;
    case Align::Right:
      return 2;
    default:
      return 0;
  }
}

const TextLayout& Label::Layout() const {
  // Called for its effect alone: an outstanding size update has to run before `_layout` is handed
  // out.
  Width();
  return _layout;
}

float Label::LineHeight() const {
  // The spacing shrinks along with the characters: size 20 and spacing 4, shrunk to 15, make 24 *
  // 15 / 20 = 18.
  return (_style.size + _style.lineSpacing) * Layout().CharacterSize() / _style.size;
}

Vector2 Label::TextOrigin() const {
  Rect rect = LocalRect();
  // The column decides how much of the free width goes before the text: none, half or all. A text
  // 60 wide in a box of 100 starts 20 in at column 1. Rows do the same from the top.
  Vector2 free = rect.Size() - _layout.Size();
  auto column = static_cast<float>(_Column()), row = static_cast<float>(static_cast<int>(GetPivot()) / 3);
  return {rect.Left() + free.x * column / 2, rect.Top() - free.y * row / 2};
}

const std::shared_ptr<Material>& Label::GetMaterial() const {
  return _text.empty() ? Widget::GetMaterial() : TextLayout::Material();
}

void Label::Fill(Mesh& picture) {
  TextStyle style = _style;
  style.color = GetColor().WithAlpha(1);
  style.pixelsPerUnit = WidgetRoot::PixelsPerUnit();
  _layout.AddTo(&picture, style, TextOrigin(), _shownCharacters);
}

// --- Bound to a key ---

void LocalizedText::SetKey(std::string key) {
  _key = std::move(key);
  if (Running()) _Show();
}

void LocalizedText::_Show() {
  if (_key.empty()) return;
  std::string text = Localization::Get(_key);
  for (Component* component : Object()->Components()) {
    const Member* member = component->GetClass().Find("text");
    // Write gets the text as a bare pointer, so the member's type has to be checked first.
    if (member && member->type == &TypeOf<std::string>()) member->Write(component, &text);
  }
}

}  // namespace engine
