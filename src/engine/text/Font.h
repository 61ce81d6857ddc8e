#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A font file. Lengths are parts of the character size.
class Font {
 public:
  static constexpr const char* Extension = ".otf";
  static std::shared_ptr<Font> ReadResource(std::string bytes, const std::string& path);
  // What a text without a font gets: the file that the setting "font" names. Null if there is none.
  static const std::shared_ptr<Font>& Default();
  ~Font();

  struct Glyph {
    uint32_t id;    // from `OfFallback` on, that of the font that helps out
    int character;  // that it begins with
    float advance;  // to the next glyph
    float x, y;     // where it is drawn, from its place on the line
  };
  static constexpr uint32_t OfFallback = 0x10000;
  // Adds the glyphs of a line, from left to right. Another font helps out with characters that this one
  // lacks.
  void Shape(std::u32string_view line, std::vector<Glyph>* glyphs);
  float Baseline() const { return _baseline; }  // from the top of a line

  // How a glyph is painted, in pixels.
  struct Look {
    float size;
    bool bold = false, italic = false;
    float outline = 0;  // thickened by so much on every side
    bool round = true;  // the outline's corners
  };
  // A painted glyph: its place from the origin on the baseline, and an alpha for each pixel, the lowest row
  // first.
  struct Picture {
    int left = 0, bottom = 0, width = 0, height = 0;
    std::vector<uint8_t> pixels;
  };
  Picture Paint(uint32_t glyph, const Look& look) const;

  const uint32_t serial;  // never used again
  std::string name;

 private:
  struct Files;
  explicit Font(std::unique_ptr<Files> files);
  static Font* _Fallback();
  void _ShapeByRules(std::u32string_view line, int firstCharacter, std::vector<Glyph>* glyphs) const;

  std::unique_ptr<Files> _files;
  std::vector<Glyph> _plain;  // of the characters that need no rules; an id of 0: not used yet
  float _baseline;
};

}  // namespace engine
