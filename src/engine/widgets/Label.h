#pragma once

#include <string>

#include "engine/text/Text.h"
#include "engine/widgets/Widget.h"

namespace engine {

// A text on the screen.
class Label : public Widget {
 public:
  static const ClassInfo& Class();

  enum class Overflow : uint8_t {
    Shrink,     // the characters get smaller until all of them fit
    Clamp,      // lines that don't fit are left out
    Free,       // the label takes the size of its text
    GrowHeight  // the label takes the height of its text
  };
  enum class Align : uint8_t { Automatic, Left, Center, Right, Justified };  // automatic: to the pivot's side

  const std::string& Text() const { return _text; }
  void SetText(std::string text);

  const std::shared_ptr<Font>& GetFont() const { return _style.font; }
  void SetFont(std::shared_ptr<Font> font);  // null: the default one
  int FontSize() const { return static_cast<int>(_style.size); }
  void SetFontSize(int size);
  bool Bold() const { return _style.bold; }
  void SetBold(bool bold);
  bool Italic() const { return _style.italic; }
  void SetItalic(bool italic);
  int LineSpacing() const { return static_cast<int>(_style.lineSpacing); }  // between lines; may be negative
  void SetLineSpacing(int spacing);
  int LetterSpacing() const { return static_cast<int>(_style.letterSpacing); }
  void SetLetterSpacing(int spacing);

  Overflow GetOverflow() const { return _overflow; }
  void SetOverflow(Overflow overflow);
  int WrapWidth() const { return _wrapWidth; }
  void SetWrapWidth(int width);  // 0: that of the label, and none for free ones
  int MaxLines() const { return _maxLines; }
  void SetMaxLines(int lines);  // 0: any number
  Align Alignment() const { return _align; }
  void SetAlignment(Align align);

  bool Marks() const { return _style.marks; }
  void SetMarks(bool marks);  // whether "[RRGGBB]" colours the text; off for what players wrote
  const std::optional<Color>& GradientTop() const { return _style.gradientTop; }
  void SetGradientTop(std::optional<Color> color);
  const std::optional<Color>& GradientBottom() const { return _style.gradientBottom; }
  void SetGradientBottom(std::optional<Color> color);
  TextStyle::Effect Effect() const { return _style.effect; }
  void SetEffect(TextStyle::Effect effect);
  Color EffectColor() const { return _style.effectColor; }
  void SetEffectColor(Color color);
  Vector2 EffectDistance() const { return _style.effectDistance; }
  void SetEffectDistance(Vector2 distance);

  // How many characters of a text that appears bit by bit are shown; below 0 all.
  int ShownCharacters() const { return _shownCharacters; }
  void SetShownCharacters(int count);

  // The text as it is set now, right after any change.
  const TextLayout& Layout() const;
  Vector2 PrintedSize() const { return Layout().Size(); }
  float LineHeight() const;  // from one line to the next
  // The top left corner of the text, around the object's origin.
  Vector2 TextOrigin() const;

 protected:
  const std::shared_ptr<Material>& GetMaterial() const override;
  void UpdateSize() override;
  void Fill(Mesh& picture) override;

 private:
  template <class T>
  void _Change(T& field, const std::type_identity_t<T>& value, bool movesText = true);
  int _Column() const;  // left, centre or right

  std::string _text;
  TextStyle _style;
  Overflow _overflow = Overflow::Shrink;
  Align _align = Align::Automatic;
  int _wrapWidth = 0, _maxLines = 0, _shownCharacters = -1;
  TextLayout _layout;
};

// Shows the text of a key in the label or canvas text beside it, and looks it up again whenever it is
// switched on.
class LocalizedText : public Component {
 public:
  static const ClassInfo& Class();

  const std::string& Key() const { return _key; }
  void SetKey(std::string key);
  void OnEnabled() override { _Show(); }

 private:
  void _Show();
  std::string _key;
};

}  // namespace engine
