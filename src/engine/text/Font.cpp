/*
 * Opens fonts, turns lines of characters into glyphs and paints single glyphs as pixels. HarfBuzz
 * does the shaping and FreeType the painting. Shape takes plain characters from a table and hands
 * the stretches between them to _ShapeByRules, which turns to the fallback font for characters
 * this one lacks. Such glyphs carry OfFallback in their id, and by that mark Paint finds the right
 * font again. Advances and offsets are in parts of the font size, so they hold for every size.
 */
#include "engine/text/Font.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H
#include <hb-ot.h>
#include <hb.h>

#include <cmath>
#include <iterator>

#include "engine/objects/Global.h"
#include "engine/platform/Faults.h"
#include "engine/platform/Log.h"
#include "engine/platform/Settings.h"
#include "engine/text/Unicode.h"

namespace engine {

namespace {

const Setting defaultFile("font", "/usr/share/fonts/opentype/mplus/Mplus1-Medium.otf",
                          "the font of texts that name none");
const Setting fallbackFile("fallback-font", "/usr/share/fonts/truetype/vlgothic/VL-PGothic-Regular.ttf",
                           "the font of characters that others lack");

struct SettingFont {
  std::shared_ptr<Font> font;
  // Remembers a failed try, so that the file is opened and the error logged just once.
  bool missing = false;
};
Global<SettingFont> defaultFont, fallbackFont;
// Weak, so that FreeType closes with the last font that holds it.
Global<std::weak_ptr<FT_LibraryRec_>> freeType;

// Kana, kanji and full-width forms: their glyphs don't depend on their neighbours. Gives a place in the table
// of such characters, or −1.
int PlainPlace(char32_t c) {
  constexpr char32_t First = U'\u3000', End = U'\ua000', FirstWide = U'\uff00', EndWide = U'\ufff0';
  // The wide forms follow directly on the first range: U+FF01 gets place 0x7001.
  if (c >= FirstWide && c < EndWide) return static_cast<int>(c - FirstWide + End - First);
  // These marks attach to the character before them, so they have to be shaped together with it.
  bool combines = (c >= U'\u302a' && c <= U'\u302f') || c == U'\u3099' || c == U'\u309a';
  return c >= First && c < End && !combines ? static_cast<int>(c - First) : -1;
}
// 0x7000 places from U+3000 up to U+A000 and 0xf0 wide forms. It must grow with the ranges in
// PlainPlace, whose results index the table.
constexpr size_t PlainCount = 0x70f0;

// Whether a character may change the one before it.
bool MayCombine(char32_t c) {
  // Errs on the side of yes: from U+0300 on, whatever is not in the plain table counts.
  return c >= U'\u0300' && PlainPlace(c) < 0;
}

constexpr float BoldStrength = 1.0f / 24;  // of the size
constexpr float ItalicSlope = 0.2f;

std::shared_ptr<FT_LibraryRec_> Library() {
  if (auto library = freeType->lock()) return library;
  FT_Library raw = nullptr;
  FT_Init_FreeType(&raw);
  std::shared_ptr<FT_LibraryRec_> library(raw, &FT_Done_FreeType);
  *freeType = library;
  return library;
}

uint32_t NextSerial() {
  static uint32_t last = 0;
  return ++last;
}

}  // namespace

// Both libraries read from the same bytes.
struct Font::Files {
  Files() = default;
  Files(const Files&) = delete;
  ~Files() {
    hb_buffer_destroy(buffer);
    hb_font_destroy(shaping);
    // FreeType reads the font from the blob's memory without a copy, so the face has to go before
    // the bytes. The library, a member, is released only after this body.
    if (painting) FT_Done_Face(painting);
    hb_blob_destroy(bytes);
  }
  // The font of these bytes, which it takes over.
  static std::shared_ptr<Font> Open(hb_blob_t* bytes, const std::string& path) {
    // From here on `files` owns the blob, so a return with null frees it as well.
    auto files = std::make_unique<Files>();
    files->bytes = bytes;
    unsigned size = 0;
    const char* start = hb_blob_get_data(bytes, &size);
    if (FT_New_Memory_Face(files->library.get(), reinterpret_cast<const FT_Byte*>(start), size, 0,
                           &files->painting) ||
        !FT_IS_SCALABLE(files->painting))
      return nullptr;
    hb_face_t* face = hb_face_create(bytes, 0);
    files->shaping = hb_font_create(face);
    // The HarfBuzz font holds its own reference to the face.
    hb_face_destroy(face);
    std::shared_ptr<Font> font(new Font(std::move(files)));
    font->name = path;
    return font;
  }
  // The file is mapped, so that one character of a large font costs no more than its own part of it.
  static const std::shared_ptr<Font>& Named(const Setting& file, SettingFont* known) {
    if (!known->font && !known->missing) {
      const std::string path = file.Get();
      // For a file that can't be read HarfBuzz gives an empty blob, not null; Open then fails on
      // it.
      known->font = Open(hb_blob_create_from_file(path.c_str()), path);
      known->missing = !known->font;
      if (known->missing) Log::Error("There is no font " + path);
    }
    return known->font;
  }

  hb_blob_t* bytes = nullptr;
  std::shared_ptr<FT_LibraryRec_> library = Library();
  FT_Face painting = nullptr;
  hb_font_t* shaping = nullptr;
  hb_buffer_t* buffer = hb_buffer_create();
};

Font::Font(std::unique_ptr<Files> files) : serial(NextSerial()), _files(std::move(files)) {
  // What ascends and descends lies in the middle of the line.
  const FT_Face face = _files->painting;
  // In parts of the size; the descender is negative. With 880, −120 and 1000 units this gives 0.5
  // + 760 / 2 / 1000 = 0.88.
  _baseline = 0.5f + static_cast<float>(face->ascender + face->descender) / 2 / face->units_per_EM;
}
Font::~Font() = default;

std::shared_ptr<Font> Font::ReadResource(std::string bytes, const std::string& path) {
  // The blob only points to the bytes, so they move to the heap and are deleted when its last
  // reference goes.
  auto* kept = new std::string(std::move(bytes));
  return Files::Open(
      hb_blob_create(kept->data(), static_cast<unsigned>(kept->size()), HB_MEMORY_MODE_READONLY, kept,
                     [](void* text) { delete static_cast<std::string*>(text); }),
      path);
}

const std::shared_ptr<Font>& Font::Default() {
  return Files::Named(defaultFile, &*defaultFont);
}
Font* Font::_Fallback() {
  return Files::Named(fallbackFile, &*fallbackFont).get();
}

// Appends the glyphs of a line in order. Characters that can't come from the table gather from
// `begin` on until a plain one or the end of the line, and are then shaped together, since they
// may affect each other.
void Font::Shape(std::u32string_view line, std::vector<Glyph>* glyphs) {
  if (_plain.empty()) _plain.resize(PlainCount);
  glyphs->reserve(glyphs->size() + line.size());
  size_t begin = 0;  // of what has not been shaped yet
  auto shapeUpTo = [&](size_t end) {
    if (end > begin) _ShapeByRules(line.substr(begin, end - begin), static_cast<int>(begin), glyphs);
    begin = end;
  };
  for (size_t i = 0; i < line.size(); ++i) {
    int place = PlainPlace(line[i]);
    // A plain character before a possible mark stays in the stretch too: か and U+3099 must reach
    // HarfBuzz together to become が.
    if (place < 0 || (i + 1 < line.size() && MayCombine(line[i + 1]))) continue;
    shapeUpTo(i);
    Glyph& plain = _plain[static_cast<size_t>(place)];
    // Id 0 means not shaped yet, or found in no font; the latter is shaped anew each time.
    if (plain.id) {
      glyphs->push_back(plain);
      glyphs->back().character = static_cast<int>(i);
      begin = i + 1;
    } else {
      // The stretch before is already done, so this shapes the one character alone, and its glyph
      // can be kept for any line. Its index in the line is replaced at each use.
      shapeUpTo(i + 1);
      plain = glyphs->back();
    }
  }
  shapeUpTo(line.size());
}

// Shapes one stretch; `firstCharacter` is its place in the whole line, to which the clusters,
// counted from the stretch's start, are added.
void Font::_ShapeByRules(std::u32string_view line, int firstCharacter, std::vector<Glyph>* glyphs) const {
  static const hb_language_t japanese = hb_language_from_string("ja", -1);
  // A character keeps a glyph of its own: texts are shown bit by bit and edited.
  static const hb_feature_t features[] = {
      {HB_TAG('l', 'i', 'g', 'a'), 0, HB_FEATURE_GLOBAL_START, HB_FEATURE_GLOBAL_END}};
  hb_buffer_t* buffer = _files->buffer;
  hb_buffer_clear_contents(buffer);
  hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(line.data()), static_cast<int>(line.size()),
                      0, static_cast<int>(line.size()));
  hb_buffer_set_language(buffer, japanese);
  hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
  // Fills in only what is not set yet, here the script, so language and direction have to come
  // before it.
  hb_buffer_guess_segment_properties(buffer);
  hb_shape(_files->shaping, buffer, features, std::size(features));

  unsigned count = 0;
  const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &count);
  const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
  // No scale was set on the HarfBuzz font, so it answers in the font's own units: an advance of
  // 500 in a font of 1000 becomes 0.5.
  const float unit = 1 / static_cast<float>(hb_face_get_upem(hb_font_get_face(_files->shaping)));
  for (unsigned i = 0; i < count; ++i) {
    int character = firstCharacter + static_cast<int>(infos[i].cluster);
    // Glyph 0 is the font's sign for a character it lacks. The fallback font itself must not ask
    // again, or it would call itself without end.
    const Font* fallback = infos[i].codepoint == 0 ? _Fallback() : nullptr;
    if (fallback && fallback != this) {
      size_t before = glyphs->size();
      // The fallback shapes in a buffer of its own, so `infos` and `places` stay valid here.
      fallback->_ShapeByRules(line.substr(infos[i].cluster, 1), character, glyphs);
      for (size_t added = before; added < glyphs->size(); ++added) (*glyphs)[added].id |= OfFallback;
      continue;
    }
    // Control characters, those below the space, are not reported.
    if (char32_t unknown = line[infos[i].cluster]; infos[i].codepoint == 0 && unknown >= U' ')
      Faults::Missing("character in the fonts", Unicode::Encode(std::u32string_view(&unknown, 1)));
    glyphs->push_back({infos[i].codepoint, character, static_cast<float>(places[i].x_advance) * unit,
                       static_cast<float>(places[i].x_offset) * unit,
                       static_cast<float>(places[i].y_offset) * unit});
  }
}

Font::Picture Font::Paint(uint32_t id, const Look& look) const {
  // Takes off the mark that _ShapeByRules set, which works as long as real ids stay below
  // OfFallback.
  if (id >= OfFallback) return _Fallback()->Paint(id - OfFallback, look);
  constexpr float Fine = 64;  // of FreeType's units in one pixel
  FT_Face face = _files->painting;
  Picture picture;
  // At 72 dots per inch a point is a pixel, so a size of 24 is passed as 1536. Bitmaps are refused
  // because the steps below work on outlines. If one of these fails, the picture stays empty.
  if (FT_Set_Char_Size(face, std::lround(look.size * Fine), 0, 72, 72) ||
      FT_Load_Glyph(face, id, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) ||
      face->glyph->format != FT_GLYPH_FORMAT_OUTLINE)
    return picture;
  FT_Outline& outline = face->glyph->outline;
  if (look.bold) {
    // Only sideways: a kanji like 書 has so many lines above each other that thicker ones would close its
    // gaps.
    FT_Pos strength = std::lround(look.size * Fine * BoldStrength);
    FT_Outline_EmboldenXY(&outline, strength, 0);
    // The outline has grown to one side, so half of it is taken back. At size 48 a letter gets 2
    // pixels wider and moves 1 to the left.
    FT_Outline_Translate(&outline, -strength / 2, 0);
  }
  if (look.italic) {
    // In 16.16 fixed point: a point 10 above the baseline moves 2 to the right, and the baseline
    // stays.
    const FT_Matrix slope{0x10000, std::lround(ItalicSlope * 0x10000), 0, 0x10000};
    FT_Outline_Transform(&outline, &slope);
  }
  FT_Glyph glyph = nullptr;
  // A copy, apart from the face's slot, which the stroker and the renderer may replace.
  if (FT_Get_Glyph(face->glyph, &glyph)) return picture;
  FT_Stroker stroker = nullptr;
  if (look.outline > 0 && !FT_Stroker_New(_files->library.get(), &stroker)) {
    FT_Stroker_Set(stroker, std::lround(look.outline * Fine), FT_STROKER_LINECAP_ROUND,
                   look.round ? FT_STROKER_LINEJOIN_ROUND : FT_STROKER_LINEJOIN_MITER_FIXED, 0x20000);
    // Takes the outer border only, which when filled gives the whole letter, larger by the
    // outline's width on each side. The glyph before it is freed.
    FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
    FT_Stroker_Done(stroker);
  }
  if (!FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true)) {
    auto* painted = reinterpret_cast<FT_BitmapGlyph>(glyph);
    const FT_Bitmap& bitmap = painted->bitmap;
    picture.width = static_cast<int>(bitmap.width);
    picture.height = static_cast<int>(bitmap.rows);
    picture.left = painted->left;
    // `top` counts up from the baseline to the upper edge: with 20 and a height of 25 the bottom
    // is at −5.
    picture.bottom = painted->top - picture.height;
    // FreeType's first row is the top one, while the picture begins with the lowest. Rows may be
    // padded, so the step is the pitch but only the width is copied.
    for (int row = picture.height; row-- > 0;) {
      const uint8_t* from = bitmap.buffer + static_cast<ptrdiff_t>(row) * bitmap.pitch;
      picture.pixels.insert(picture.pixels.end(), from, from + picture.width);
    }
  }
  // Frees the bitmap, or the outline if rendering failed.
  FT_Done_Glyph(glyph);
  return picture;
}

}  // namespace engine
