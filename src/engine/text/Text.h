#pragma once

#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/drawing/Material.h"
#include "engine/drawing/Mesh.h"
#include "engine/text/Font.h"

namespace engine {

class ClassInfo;

// How a text is set. Lengths are in units of the space that it stands in. Templates write what differs from
// the standard: "size 32 bold spacing 8 outline 3 #3B2F4A".
struct TextStyle {
  static const ClassInfo& Class();

  enum class Align { Left, Center, Right, Justified };
  enum class Effect {
    None,
    Shadow,
    Outline,  // pointed corners
    Outline8  // as if drawn in eight directions: round corners
  };

  std::shared_ptr<Font> font;  // null: the default one
  float size = 16;             // the height of a character
  float letterSpacing = 0;
  float lineSpacing = 0;  // lines are `size` + `lineSpacing` apart
  bool marks = true;      // "[RRGGBB]" and "[RRGGBBAA]" colour the text up to "[-]"; off for players' texts
  Align align = Align::Left;  // of the lines among themselves
  float wrapWidth = 0;        // 0: lines end only at "\n"
  int maxLines = 0;           // 0: any number
  Vector2 room;               // the characters get smaller until the text fits; 0 for any width or height

  // From here on, a change needs no new layout.
  bool bold = false, italic = false;
  Color color;
  std::optional<Color> gradientTop, gradientBottom;  // multiplied with the colour, from the top of each line
  Effect effect = Effect::None;
  Color effectColor{0, 0, 0, 1};
  Vector2 effectDistance{1, 1};  // a shadow falls to the right and down; an outline has one width
  float pixelsPerUnit = 1;       // how finely its characters are painted

  // Words in any order: size, font, letters, spacing, room (two lengths), pixels, bold, italic, unmarked,
  // color, gradient (two colours), shadow (x, y and a colour), outline and outline8 (a width and a colour).
  bool FromText(std::string_view text);
  std::string ToText() const;
  friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

// A text in its lines. The top left corner is (0, 0), and y grows upward: all of it lies below 0. It needs no
// window. Characters are counted as such, without marks.
class TextLayout {
 public:
  TextLayout() = default;
  TextLayout(std::string_view text, const TextStyle& style) { Set(text, style); }
  void Set(std::string_view text, const TextStyle& style);

  Vector2 Size() const { return _size; }
  float CharacterSize() const { return _characterSize; }  // that of the style, unless the room was too small
  int LineCount() const { return static_cast<int>(_lines.size()); }
  int CharacterCount() const { return _characterCount; }
  bool Cut() const { return _cut; }  // the line limit left something out

  // Where a caret stands before a character: the middle of its line. And the other way round.
  Vector2 PlaceOf(int character) const;
  int CharacterAt(Vector2 place) const;

  // Adds its rectangles to a mesh for `Material`, with the top left corner at `offset`: four corners each,
  // lower left, upper left, upper right, lower right, with float colours. They stay right as long as
  // `PicturesVersion` stays the same. `characters` hides the rest of a text that appears bit by bit.
  void AddTo(Mesh* mesh, const TextStyle& style, Vector2 offset = {}, int characters = -1) const;

  static const std::shared_ptr<engine::Material>& Material();
  static uint32_t PicturesVersion();

 private:
  struct Glyph {
    uint32_t id;
    int character;
    int color;        // of `_colors`, or −1
    float x;          // on the line, where a caret stands before it
    Vector2 drawing;  // from there, on the baseline
  };
  struct Line {
    size_t firstGlyph, endGlyph;
    int firstCharacter, endCharacter;
    float left, width;
  };
  class Setter;

  float _Top(size_t line) const { return -static_cast<float>(line) * _lineDistance; }

  std::shared_ptr<Font> _font;
  Vector2 _size;
  float _characterSize = 0, _lineDistance = 0;
  int _characterCount = 0;
  bool _cut = false;
  std::vector<Glyph> _glyphs;
  std::vector<Line> _lines;
  std::vector<Color> _colors;  // of the marks
};

}  // namespace engine
