/*
 * Paints glyphs when they are first needed and packs them into one alpha texture that all texts
 * sample. A set is found by font and look; it paints what it lacks, and the picture gets a place
 * in a row, for which the texture may have to grow. The pixels are also held here, because a
 * larger texture is built from them. Starting afresh drops every set, so a set must not be held
 * across it.
 */
#include "engine/text/GlyphPictures.h"

#include <algorithm>
#include <cmath>

#include "engine/objects/Global.h"
#include "engine/scene/Engine.h"

namespace engine {

namespace {

constexpr int FirstWidth = 1024, FirstHeight = 1024, MaxSide = 4096;
constexpr int Edge = 1;  // clear pixels around each glyph

Global<GlyphPictures> pictures;

FrameStep makeRoom(
    Phase::Layout,
    [] {
      if (pictures.Exists()) pictures->MakeRoom();
    },
    -100);

}  // namespace

GlyphPictures& GlyphPictures::Get() {
  return *pictures;
}

GlyphPictures::GlyphPictures()
    : _width(FirstWidth),
      _height(FirstHeight),
      _pixels(static_cast<size_t>(_width) * _height),
      _material(Material::Make(Shader::Sprite())) {
  _material->name = "Text";
  _ShowAll();
}

GlyphPictures::Set& GlyphPictures::Find(const std::shared_ptr<Font>& font, const Font::Look& look) {
  // Looks that differ by less than an eye sees share their pictures.
  uint64_t key = font->serial;
  // The serial's 32 bits are followed by 13 for the size in sixteenths, 8 for the outline in
  // quarters and 3 for the flags. Each value is capped so that it can't spill into its neighbour.
  // A size of 20.5 gives 328.
  for (auto [bits, value] : {std::pair(13, std::lround(look.size * 16)),
                             {8, std::lround(look.outline * 4)},
                             {3, look.round * 4L + look.bold * 2L + look.italic}})
    key = key << bits | static_cast<uint64_t>(std::min(value, (1L << bits) - 1));
  Set& set = _sets[key];
  // The first look with a key is the one that is painted for all that share it.
  if (!set._font) {
    set._font = font;
    set._look = look;
  }
  return set;
}

// Empty pictures are stored too, so a space is painted once. The result counts from 1, as 0 means
// not painted yet.
uint32_t GlyphPictures::Set::_Paint(uint32_t glyph) {
  _pictures.push_back(GlyphPictures::Get()._Add(_font->Paint(glyph, _look)));
  return static_cast<uint32_t>(_pictures.size());
}

GlyphPictures::Picture GlyphPictures::_Add(const Font::Picture& painted) {
  Picture picture;
  int width = painted.width + 2 * Edge, height = painted.height + 2 * Edge, x = 0, y = 0;
  if (painted.pixels.empty() || !_Place(width, height, &x, &y)) return picture;
  for (int row = 0; row < painted.height; ++row)
    std::copy_n(&painted.pixels[static_cast<size_t>(row) * painted.width], painted.width,
                &_pixels[static_cast<size_t>(y + Edge + row) * _width + x + Edge]);
  // Asks for the texture only now, since finding a place may have replaced it.
  _material->GetTexture()->UpdateAlpha(x + Edge, y + Edge, painted.width, painted.height,
                                       painted.pixels.data());

  auto rect = [](int left, int bottom, int w, int h, float unit) {
    return Rect{static_cast<float>(left) * unit, static_cast<float>(bottom) * unit,
                static_cast<float>(w) * unit, static_cast<float>(h) * unit};
  };
  return {rect(painted.left - Edge, painted.bottom - Edge, width, height, 1),
          rect(x, y, width, height, 1.0f / MaxSide)};
}

// In rows of similar heights.
bool GlyphPictures::_Place(int width, int height, int* x, int* y) {
  constexpr int Step = 4;
  // Rounds up to a multiple of 4, so that heights of 21 and 23 share rows of 24.
  height = (height + Step - 1) / Step * Step;
  for (;;) {
    for (Row& row : _rows)
      if (row.height == height && row.used + width <= _width) {
        *x = row.used;
        *y = row.bottom;
        row.used += width;
        return true;
      }
    if (_top + height <= _height) {
      _rows.push_back({_top, height, 0});
      _top += height;
    } else if (!_Grow()) {
      return false;
    }
  }
}

bool GlyphPictures::_Grow() {
  if (_height == MaxSide && _width == MaxSide) return false;
  // Doubles the shorter side, or the height of a square: 1024 x 1024, 1024 x 2048, 2048 x 2048.
  int width = _width < _height ? _width * 2 : _width, height = _width < _height ? _height : _height * 2;
  std::vector<uint8_t> pixels(static_cast<size_t>(width) * height);
  for (int row = 0; row < _height; ++row)
    std::copy_n(&_pixels[static_cast<size_t>(row) * _width], _width,
                &pixels[static_cast<size_t>(row) * width]);
  _pixels = std::move(pixels);
  _width = width;
  _height = height;
  _ShowAll();
  return true;
}

// Texture coordinates count in parts of the largest texture, so that they stay right when it grows.
void GlyphPictures::_ShowAll() {
  _material->SetTexture(Texture::MakeAlpha(_width, _height, _pixels.data()));
  // At a width of 1024 the scale is 4: pixel 512 is stored as 0.125 and sampled at 0.5.
  _material->SetTextureScale(MaterialValues::MainTexture,
                             Vector2(MaxSide, MaxSide) * Vector2(1.0f / static_cast<float>(_width),
                                                                 1.0f / static_cast<float>(_height)));
}

void GlyphPictures::MakeRoom() {
  if (_top < MaxSide / 8 * 7) return;
  _sets.clear();
  _rows.clear();
  _top = 0;
  std::fill(_pixels.begin(), _pixels.end(), uint8_t{0});
  _ShowAll();
  // Tells holders of old texture coordinates that these now point at other pictures.
  ++_version;
}

}  // namespace engine
