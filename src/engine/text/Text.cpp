/*
 * Reads and writes text styles, lays a text out in lines of placed glyphs, and turns such a layout
 * into quads of a mesh. Setting a text removes its colour marks, shapes it once, and then breaks
 * lines as often as the search for a fitting size needs, which is cheap because advances are kept
 * in parts of the size. Only the final lines get their glyphs placed. The mesh is filled later
 * from the stored layout, with pictures from the shared texture. Characters are counted without
 * the marks throughout, and y falls from line to line.
 */
#include "engine/text/Text.h"

#include <algorithm>
#include <cmath>
#include <sstream>
#include <utility>

#include "engine/objects/ClassInfo.h"
#include "engine/objects/Global.h"
#include "engine/text/GlyphPictures.h"
#include "engine/text/LineBreaks.h"
#include "engine/text/Unicode.h"

namespace engine {

namespace {

// Keeps rounding errors from wrapping or shrinking a text that is exactly as wide or high as its
// room.
constexpr float Tolerance = 0.01f;

bool IsSpace(char32_t c) {
  return c == U' ' || c == U'\u3000';
}

// The length of a mark at the start of the text, or 0. A colour's digits go to `color`.
size_t MarkLength(std::string_view text, std::string_view* color) {
  if (text.starts_with("[-]")) return 3;
  // [FF0000] has a length of 8 and [FF000080] one of 10. The caller has already seen the opening
  // bracket, which isn't checked here.
  for (size_t digits : {6, 8}) {
    *color = text.substr(1, digits);
    if (text.size() >= digits + 2 && text[digits + 1] == ']' &&
        std::all_of(color->begin(), color->end(), [](unsigned char c) { return std::isxdigit(c); }))
      return digits + 2;
  }
  return 0;
}

// Takes digits that were checked to be hexadecimal. Without the last pair the alpha is 255: FF8000
// gives 255, 128, 0, 255.
Color MarkColor(std::string_view digits) {
  auto part = [digits](size_t i) {
    return i < digits.size() ? std::stoi(std::string(digits.substr(i, 2)), nullptr, 16) : 255;
  };
  return Color::FromBytes(part(0), part(2), part(4), part(6));
}

}  // namespace

// --- Styles as text ---

DESCRIBE(TextStyle, NoBase)

bool TextStyle::FromText(std::string_view text) {
  // Reads into a fresh style, so fields that no word names return to their defaults, and a text
  // with an error leaves this style as it was.
  TextStyle read;
  std::istringstream words{std::string(text)};
  // Reads the values that follow a word.
  auto next = [&words](auto&... values) {
    auto one = [&words](auto& value) {
      std::string word;
      return words >> word && ReadText(TypeOf<std::decay_t<decltype(value)>>(), &value, word);
    };
    // Stops at the first value that is missing or can't be read.
    return (one(values) && ...);
  };
  for (std::string word; words >> word;) {
    bool good = true;
    if (word == "size") {
      good = next(read.size) && read.size > 0;
    } else if (word == "font") {
      good = next(read.font);
    } else if (word == "letters") {
      good = next(read.letterSpacing);
    } else if (word == "spacing") {
      good = next(read.lineSpacing);
    } else if (word == "room") {
      good = next(read.room.x, read.room.y);
    } else if (word == "pixels") {
      good = next(read.pixelsPerUnit) && read.pixelsPerUnit > 0;
    } else if (word == "bold") {
      read.bold = true;
    } else if (word == "italic") {
      read.italic = true;
    } else if (word == "unmarked") {
      read.marks = false;
    } else if (word == "color") {
      good = next(read.color);
    } else if (word == "gradient") {
      good = next(read.gradientTop.emplace(), read.gradientBottom.emplace());
    } else if (word == "shadow") {
      read.effect = Effect::Shadow;
      good = next(read.effectDistance.x, read.effectDistance.y, read.effectColor);
    } else if (word == "outline" || word == "outline8") {
      read.effect = word == "outline" ? Effect::Outline : Effect::Outline8;
      good = next(read.effectDistance.x, read.effectColor);
      // An outline is written with one distance, which counts for both directions.
      read.effectDistance.y = read.effectDistance.x;
    } else {
      good = false;
    }
    if (!good) return false;
  }
  *this = std::move(read);
  return true;
}

std::string TextStyle::ToText() const {
  std::ostringstream text;
  auto hex = [](Color value) {
    Color32 bytes(value);
    // Room for "#", eight digits and the closing zero.
    char written[10];
    std::snprintf(written, sizeof written, "#%02X%02X%02X%02X", bytes.r, bytes.g, bytes.b, bytes.a);
    return std::string(written);
  };
  text << "size " << size;
  if (font) text << " font " << font->name;
  if (letterSpacing != 0) text << " letters " << letterSpacing;
  if (lineSpacing != 0) text << " spacing " << lineSpacing;
  if (room != Vector2()) text << " room " << room.x << ' ' << room.y;
  if (pixelsPerUnit != 1) text << " pixels " << pixelsPerUnit;
  if (bold) text << " bold";
  if (italic) text << " italic";
  if (!marks) text << " unmarked";
  if (color != Color()) text << " color " << hex(color);
  // Reading expects two colours after the word, so a gradient with one end isn't written.
  if (gradientTop && gradientBottom) text << " gradient " << hex(*gradientTop) << ' ' << hex(*gradientBottom);
  if (effect == Effect::Shadow) text << " shadow " << effectDistance.x << ' ' << effectDistance.y;
  if (effect == Effect::Outline) text << " outline " << effectDistance.x;
  if (effect == Effect::Outline8) text << " outline8 " << effectDistance.x;
  // The colour comes after the distances, in the order in which they are read.
  if (effect != Effect::None) text << ' ' << hex(effectColor);
  return text.str();
}

// Sets a text; what it needs for that is kept for the next one.
class TextLayout::Setter {
 public:
  void Set(std::string_view text, const TextStyle& style, TextLayout* layout);

 private:
  float _Fit(const TextStyle& style, bool splitsPhrases);
  void _Read(std::string_view text, bool marks, std::vector<Color>* markColors);
  void _Shape(Font& font);
  void _BreakLines(const TextStyle& style, float size);
  int _FindEnd(int first, int limit) const;
  void _EndLine(int first, int end, bool wrapped, float size, float spacing);
  float _Stretch(Line& line) const;
  void _PlaceGlyphs(const TextStyle& style, TextLayout* layout) const;

  std::u32string _characters;
  std::vector<int> _colors;      // of each character, or −1
  std::vector<float> _advances;  // likewise, in parts of the size
  std::vector<Font::Glyph> _glyphs;
  std::vector<int> _openMarks;

  bool _splitsPhrases = false;
  std::vector<Line> _lines;
  Vector2 _size;
  bool _cut = false;
};

// Works on a layout whose font is set and whose lists are empty. The first attempt keeps phrases
// whole; a second may split them if the first lost its end or had to shrink.
void TextLayout::Setter::Set(std::string_view text, const TextStyle& style, TextLayout* layout) {
  _Read(text, style.marks, &layout->_colors);
  _Shape(*layout->_font);
  float size = _Fit(style, false);
  if (style.wrapWidth > 0 && (_cut || size < style.size)) {
    // A split phrase is better than a lost end, or than letters that are much smaller.
    constexpr float MuchSmaller = 0.85f;
    const bool isCut = _cut;
    const float whole = std::exchange(size, _Fit(style, true));
    // Goes back to whole phrases if splitting doesn't save the end, or gains too little. With 36
    // for split phrases the limit is 30.6: whole phrases at 32 are taken again, at 30 they are
    // not. The lines must be broken anew, since the second attempt replaced them.
    if (isCut ? _cut : whole >= size * MuchSmaller) size = _Fit(style, false);
  }
  layout->_characterSize = size;
  // Line spacing shrinks along with the letters: a size of 40 with a spacing of 10, set at 20,
  // gives a distance of 25.
  layout->_lineDistance = size + style.lineSpacing * size / style.size;
  layout->_size = _size;
  layout->_cut = _cut;
  layout->_characterCount = static_cast<int>(_characters.size());
  _PlaceGlyphs(style, layout);
}

// Breaks the lines at the largest size that fits, and gives it.
float TextLayout::Setter::_Fit(const TextStyle& style, bool splitsPhrases) {
  _splitsPhrases = splitsPhrases;
  _BreakLines(style, style.size);
  auto fits = [&] {
    return !_cut && (style.room.x <= 0 || _size.x <= style.room.x + Tolerance) &&
           (style.room.y <= 0 || _size.y <= style.room.y + Tolerance);
  };
  if ((style.room.x <= 0 && style.room.y <= 0) || fits()) return style.size;
  // In steps that let texts share painted characters.
  constexpr float Step = 0.5f;
  // Searches by halves between a count of steps that is taken to fit and one known to be too
  // large; 40 starts with 1 and 80. The lower end is never tried, so a text that fits nowhere gets
  // the size 0.5.
  int fitting = 1, tooLarge = static_cast<int>(std::ceil(style.size / Step));
  while (tooLarge - fitting > 1) {
    int middle = (fitting + tooLarge) / 2;
    _BreakLines(style, static_cast<float>(middle) * Step);
    (fits() ? fitting : tooLarge) = middle;
  }
  float size = static_cast<float>(fitting) * Step;
  // The last size tried may have been too large, so the lines are broken once more for the one
  // chosen.
  _BreakLines(style, size);
  return size;
}

// Fills the characters and, in step with them, the index of each one's colour. In "a[FF0000]b[-]c"
// the three characters get −1, 0 and −1.
void TextLayout::Setter::_Read(std::string_view text, bool marks, std::vector<Color>* markColors) {
  _characters.clear();
  _colors.clear();
  // The −1 at the bottom is never popped, so there is a current colour even after a surplus "[-]",
  // which just disappears.
  _openMarks.assign(1, -1);
  for (size_t i = 0; i < text.size();) {
    if (marks && text[i] == '[') {
      std::string_view digits;
      if (size_t length = MarkLength(text.substr(i), &digits)) {
        if (length > 3) {
          _openMarks.push_back(static_cast<int>(markColors->size()));
          markColors->push_back(MarkColor(digits));
        } else if (_openMarks.size() > 1) {
          _openMarks.pop_back();
        }
        i += length;
        continue;
      }
    }
    // Moves `i` past the character that it reads.
    char32_t character = Unicode::Next(text, i);
    if (character == U'\t') character = U' ';
    if (character < U' ' && character != U'\n') continue;
    _characters.push_back(character);
    _colors.push_back(_openMarks.back());
  }
}

// Shapes the text between line feeds, piece by piece. Glyphs come back with characters counted
// within their piece, so its start is added: in "ab" and "cd" on two lines, "c" goes from 0 to 3.
void TextLayout::Setter::_Shape(Font& font) {
  _glyphs.clear();
  std::u32string_view rest = _characters;
  for (int first = 0;;) {
    size_t length = std::min(rest.find(U'\n'), rest.size()), before = _glyphs.size();
    if (length > 0) font.Shape(rest.substr(0, length), &_glyphs);
    for (size_t i = before; i < _glyphs.size(); ++i) _glyphs[i].character += first;
    if (length == rest.size()) break;
    rest.remove_prefix(length + 1);
    first += static_cast<int>(length) + 1;
  }
  _advances.assign(_characters.size(), 0);
  // A character may have several glyphs, whose advances add up. One that has no glyph of its own,
  // such as a line feed, keeps 0.
  for (const Font::Glyph& glyph : _glyphs) _advances[static_cast<size_t>(glyph.character)] += glyph.advance;
}

// Measures character by character and ends a line at a line feed, at the end of the text, or where
// the next character has no room. An empty text has no lines; a line feed at the end gives an
// empty last line.
void TextLayout::Setter::_BreakLines(const TextStyle& style, float size) {
  _lines.clear();
  _size = {};
  _cut = false;
  float spacing = style.letterSpacing * size / style.size;
  // Without a limit, one more than the characters is enough even for a text of nothing but line
  // feeds.
  auto limit = style.maxLines > 0 ? static_cast<size_t>(style.maxLines) : _characters.size() + 1;
  int count = static_cast<int>(_characters.size()), first = 0;
  float width = 0;
  for (int i = 0; i <= count && count > 0; ++i) {
    auto at = static_cast<size_t>(i);
    if (i == count || _characters[at] == U'\n') {
      _EndLine(first, i, false, size, spacing);
      first = i + 1;
      width = 0;
    } else {
      float advance = _advances[at] * size;
      // The first character of a line stays even if it is too wide, so that every line moves on.
      // Spaces may hang over the edge and don't cause a break.
      if (style.wrapWidth > 0 && i > first && !IsSpace(_characters[at]) &&
          width + advance > style.wrapWidth + Tolerance) {
        int end = _FindEnd(first, i);
        _EndLine(first, end, true, size, spacing);
        first = end;
        width = 0;
        // The break may lie well before `i`; the characters after it are measured again for the
        // new line.
        i = end - 1;
      } else {
        width += advance + (advance > 0 ? spacing : 0);
      }
    }
    if (_lines.size() == limit) {
      // Reaching the limit cuts the text only if characters are left.
      _cut = first < count;
      break;
    }
  }
  auto lines = static_cast<float>(_lines.size());
  // Spacing lies between lines only: three lines of 20 with a spacing of 5 are 70 high.
  if (!_lines.empty()) _size.y = lines * size + (lines - 1) * style.lineSpacing * size / style.size;
}

// Where a line ends that has room up to `limit`: as late as possible, but a clear end in its second half
// wins.
int TextLayout::Setter::_FindEnd(int first, int limit) const {
  const std::vector<LineBreak>& breaks = FindLineBreaks(_characters);
  int end = limit;  // a word that is longer than a line ends anywhere
  LineBreak best = LineBreak::Never;
  for (int i = limit; i > first; --i) {
    LineBreak here = breaks[static_cast<size_t>(i)];
    // With room for 10 characters, a clear end at 4 counts as a mere phrase, while one at 5 keeps
    // its rank.
    if (here == LineBreak::Clear && i - first < limit - i) here = LineBreak::Phrase;
    // Makes all permitted breaks equal, so the latest one wins.
    if (_splitsPhrases) here = std::min(here, LineBreak::Character);
    // Going backwards, an equal break doesn't replace a later one.
    if (here <= best) continue;
    best = here;
    end = i;
  }
  return end;
}

void TextLayout::Setter::_EndLine(int first, int end, bool wrapped, float size, float spacing) {
  // Spaces where a line wraps don't count in its width, which would otherwise shift centred and
  // right-aligned lines. Those before a line feed do count.
  int visible = end;
  while (wrapped && visible > first && IsSpace(_characters[static_cast<size_t>(visible) - 1])) --visible;
  float width = 0;
  for (int i = first; i < visible; ++i)
    if (float advance = _advances[static_cast<size_t>(i)]; advance > 0) width += advance * size + spacing;
  if (width > 0) width -= spacing;
  // The glyph range and the left edge are filled in when the glyphs are placed.
  _lines.push_back({0, 0, first, end, 0, width});
  _size.x = std::max(_size.x, width);
}

// What follows each character of a line that ends at the right edge: one that goes on in the next line.
float TextLayout::Setter::_Stretch(Line& line) const {
  auto end = static_cast<size_t>(line.endCharacter);
  if (end >= _characters.size() || _characters[end] == U'\n') return 0;
  while (end > 0 && IsSpace(_characters[end - 1])) --end;
  // Starts at −1 because there is one gap fewer than characters. A line of 182 in a text 200 wide,
  // with 10 characters, gets 2 more in each of its 9 gaps.
  int gaps = -1;
  for (auto i = static_cast<size_t>(line.firstCharacter); i < end; ++i) gaps += _advances[i] > 0;
  float free = _size.x - line.width;
  constexpr float Most = 0.25f;  // of the line; more would tear it apart
  if (gaps < 1 || free > _size.x * Most) return 0;
  // Places and clicks are reckoned with the stretched width from here on.
  line.width = _size.x;
  return free / static_cast<float>(gaps);
}

void TextLayout::Setter::_PlaceGlyphs(const TextStyle& style, TextLayout* layout) const {
  float size = layout->_characterSize, spacing = style.letterSpacing * size / style.size;
  layout->_lines = _lines;
  layout->_glyphs.reserve(_glyphs.size());
  // Runs on from line to line, since lines and glyphs are both in the order of the characters.
  // Glyphs behind the last line of a cut text are left out.
  size_t next = 0;
  for (Line& line : layout->_lines) {
    if (style.align == TextStyle::Align::Center) line.left = (_size.x - line.width) / 2;
    if (style.align == TextStyle::Align::Right) line.left = _size.x - line.width;
    float stretch = style.align == TextStyle::Align::Justified ? _Stretch(line) : 0;
    line.firstGlyph = layout->_glyphs.size();
    float x = 0;
    for (; next < _glyphs.size() && _glyphs[next].character < line.endCharacter; ++next) {
      const Font::Glyph& glyph = _glyphs[next];
      auto character = static_cast<size_t>(glyph.character);
      layout->_glyphs.push_back(
          {glyph.id, glyph.character, _colors[character], x, Vector2(glyph.x, glyph.y) * size});
      x += glyph.advance * size;
      // Spacing follows a character's last glyph, so that the parts of one character stay
      // together.
      bool isLast = next + 1 == _glyphs.size() || _glyphs[next + 1].character != glyph.character;
      if (isLast && _advances[character] > 0) x += spacing + stretch;
    }
    line.endGlyph = layout->_glyphs.size();
  }
}

void TextLayout::Set(std::string_view text, const TextStyle& style) {
  static Global<Setter> setter;
  _font = style.font ? style.font : Font::Default();
  _glyphs.clear();
  _lines.clear();
  _colors.clear();
  // The setter divides by the style's size, so a size of 0 must not get there.
  if (_font && style.size > 0) setter->Set(text, style, this);
}

// Gives the left edge of a character at half the height of its line. A line feed, or an index
// behind the last glyph, gives the line's right end.
Vector2 TextLayout::PlaceOf(int character) const {
  float half = _characterSize / 2;
  if (_lines.empty()) return {0, -half};
  size_t i = _lines.size() - 1;
  while (i > 0 && _lines[i].firstCharacter > character) --i;
  const Line& line = _lines[i];
  for (size_t glyph = line.firstGlyph; glyph < line.endGlyph; ++glyph)
    if (_glyphs[glyph].character >= character) return {line.left + _glyphs[glyph].x, _Top(i) - half};
  return {line.left + line.width, _Top(i) - half};
}

int TextLayout::CharacterAt(Vector2 place) const {
  if (_lines.empty()) return 0;
  // With a distance of 25, a y of −30 gives 1, the second line. Places above or below the text
  // count for the first or last line.
  float lineNumber = std::floor(-place.y / _lineDistance);
  const Line& line =
      _lines[static_cast<size_t>(std::clamp(lineNumber, 0.0f, static_cast<float>(_lines.size() - 1)))];
  float x = place.x - line.left;
  for (size_t i = line.firstGlyph; i < line.endGlyph; ++i) {
    float end = i + 1 < line.endGlyph ? _glyphs[i + 1].x : line.width;
    // Left of a glyph's middle gives its own character, right of it the next one, as a cursor
    // between letters needs.
    if (x < (_glyphs[i].x + end) / 2) return _glyphs[i].character;
  }
  return line.endCharacter;
}

// Appends to what the mesh already holds. A negative count of characters shows all; otherwise
// those from that index on are left out.
void TextLayout::AddTo(Mesh* mesh, const TextStyle& style, Vector2 offset, int characters) const {
  if (_glyphs.empty()) return;
  constexpr float MostPixels = 256;
  float pixels = std::min(_characterSize * style.pixelsPerUnit, MostPixels);
  // A size of 40 at 2 pixels per unit is painted at 80, and a pixel measures 0.5. Past 256 pixels
  // the picture is stretched instead.
  float unit = _characterSize / pixels;  // one painted pixel
  // Characters are sharp where their pixels meet those of the screen.
  auto snap = [unit](float value) { return std::round(value / unit) * unit; };

  // `depth` counts from the top of the line, in parts of the character size.
  auto colorAt = [&](const Glyph& glyph, float depth) {
    Color color = style.color;
    if (glyph.color >= 0) {
      color = _colors[static_cast<size_t>(glyph.color)];
      // A marked character replaces the style's colour and gradient but still fades with the
      // style's alpha.
      color.a *= style.color.a;
    } else if (style.gradientTop || style.gradientBottom) {
      color = color * Lerp(style.gradientTop.value_or(Color::White),
                           style.gradientBottom.value_or(Color::White), Clamp01(depth));
    }
    return color;
  };
  auto add = [&](const Font::Look& look, Vector2 topLeft, bool isEffect) {
    GlyphPictures::Set& pictures = GlyphPictures::Get().Find(_font, look);
    for (size_t i = 0; i < _lines.size(); ++i) {
      const Line& line = _lines[i];
      float top = topLeft.y + _Top(i), baseline = top - _font->Baseline() * _characterSize;
      for (size_t g = line.firstGlyph; g < line.endGlyph; ++g) {
        const Glyph& glyph = _glyphs[g];
        if (characters >= 0 && glyph.character >= characters) return;
        // These refer into a list that the next search may enlarge, so they must not be kept
        // beyond this glyph.
        const auto& [place, uv] = pictures.Find(glyph.id);
        // Spaces have empty pictures and need no quad.
        if (place.width <= 0) continue;
        float left = snap(topLeft.x + line.left + glyph.x + glyph.drawing.x) + place.Left() * unit;
        float bottom = snap(baseline + glyph.drawing.y) + place.Bottom() * unit;
        float right = left + place.width * unit, upper = bottom + place.height * unit;
        // The colours are taken where the quad's edges lie in the line, so a gradient runs evenly
        // through tall and low letters.
        Color below = colorAt(glyph, (top - bottom) / _characterSize);
        Color above = colorAt(glyph, (top - upper) / _characterSize);
        // Shadows and outlines fade along with their character.
        if (isEffect) below = above = style.effectColor.WithAlpha(style.effectColor.a * above.a);

        auto corner = static_cast<int>(mesh->vertices.size());
        mesh->vertices.insert(mesh->vertices.end(),
                              {{left, bottom}, {left, upper}, {right, upper}, {right, bottom}});
        mesh->uv[0].insert(mesh->uv[0].end(), {{uv.Left(), uv.Bottom()},
                                               {uv.Left(), uv.Top()},
                                               {uv.Right(), uv.Top()},
                                               {uv.Right(), uv.Bottom()}});
        mesh->floatColors.insert(mesh->floatColors.end(), {below, above, above, below});
        // Two triangles over the four corners, which go from the lower left by way of the upper
        // left.
        for (int index : {0, 1, 2, 0, 2, 3}) mesh->triangles.push_back(corner + index);
      }
    }
  };

  // Shadows and outlines lie behind all characters.
  Font::Look look{.size = pixels, .bold = style.bold, .italic = style.italic};
  Vector2 distance = style.effectDistance;
  if (style.effect == TextStyle::Effect::Shadow) {
    // A positive y distance moves the shadow down.
    add(look, offset + Vector2(snap(distance.x), -snap(distance.y)), true);
  } else if (style.effect != TextStyle::Effect::None) {
    Font::Look thick = look;
    // The look counts in painted pixels: a distance of 2 with pixels of 0.5 gives 4.
    thick.outline = std::max(distance.x, distance.y) / unit;
    thick.round = style.effect == TextStyle::Effect::Outline8;
    add(thick, offset, true);
  }
  add(look, offset, false);
}

const std::shared_ptr<engine::Material>& TextLayout::Material() {
  return GlyphPictures::Get().GetMaterial();
}
// A mesh filled under an earlier version has texture coordinates of pictures that are gone, and
// has to be filled again.
uint32_t TextLayout::PicturesVersion() {
  return GlyphPictures::Get().Version();
}

}  // namespace engine
