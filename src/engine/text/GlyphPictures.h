#pragma once

#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/drawing/Material.h"
#include "engine/math/Math.h"
#include "engine/text/Font.h"

namespace engine {

// The painted glyphs of all texts in one texture, which grows. When the largest one is almost full, it begins
// afresh before the next layout.
class GlyphPictures {
 public:
  static GlyphPictures& Get();
  GlyphPictures();

  struct Picture {
    Rect place;  // in pixels from the glyph's origin, with an edge of clear pixels; empty for a space
    Rect uv;
  };
  // The glyphs of one font in one look.
  class Set {
   public:
    const Picture& Find(uint32_t glyph) {
      std::vector<uint32_t>& places = _places[glyph >= Font::OfFallback];
      size_t at = glyph % Font::OfFallback;
      if (at >= places.size()) places.resize(at + 1);
      if (!places[at]) places[at] = _Paint(glyph);
      return _pictures[places[at] - 1];
    }

   private:
    friend class GlyphPictures;
    uint32_t _Paint(uint32_t glyph);

    std::shared_ptr<Font> _font;
    Font::Look _look;
    std::vector<uint32_t> _places[2];  // of each glyph in `_pictures`, from 1 on; then of the fallback's
    std::vector<Picture> _pictures;
  };
  // Valid until the next frame.
  Set& Find(const std::shared_ptr<Font>& font, const Font::Look& look);

  const std::shared_ptr<Material>& GetMaterial() const { return _material; }
  uint32_t Version() const { return _version; }

  // For the frame.
  void MakeRoom();

 private:
  struct Row {
    int bottom, height, used;
  };
  Picture _Add(const Font::Picture& painted);
  bool _Place(int width, int height, int* x, int* y);
  bool _Grow();
  void _ShowAll();

  std::unordered_map<uint64_t, Set> _sets;
  std::vector<Row> _rows;
  int _top = 0;  // of the rows
  int _width, _height;
  std::vector<uint8_t> _pixels;
  std::shared_ptr<Material> _material;
  uint32_t _version = 1;
};

}  // namespace engine
