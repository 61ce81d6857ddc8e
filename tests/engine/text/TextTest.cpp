/*
 * Checks how text is broken into lines, measured, shrunk, coloured and drawn. Most tests build a
 * TextLayout from a text and a style and ask it for places, sizes or a mesh, without a window.
 * Others go below it, to the shared glyph pictures and the font. The last one draws samples of the
 * styles to an offscreen window and compares the result with stored pictures.
 */
#include <gtest/gtest.h>

#include "engine/drawing/DrawQueue.h"
#include "engine/platform/Window.h"
#include "engine/scene/Engine.h"
#include "engine/text/GlyphPictures.h"
#include "engine/text/Text.h"
#include "engine/text/Unicode.h"
#include "support/Pictures.h"

using namespace engine;

namespace {

class TextTest : public testing::Test {
 protected:
  ~TextTest() override { Engine::Stop(); }
};

// Where lines begin, as a text with "|" there.
std::string Lines(std::string_view text, const TextStyle& style) {
  // Builds the same layout that drawing would use and reads the breaks back from the places of the
  // characters.
  TextLayout layout(text, style);
  std::u32string characters = Unicode::Decode(text);
  std::string shown;
  int line = -1;
  for (int i = 0; i < layout.CharacterCount(); ++i) {
    char32_t character = characters[static_cast<size_t>(i)];
    // A line break has no shape to show. The character after it lies on a lower line and brings
    // the bar.
    if (character == U'\n') continue;
    int at = static_cast<int>(-layout.PlaceOf(i).y / (style.size + style.lineSpacing));
    if (at != line && line >= 0) shown += "|";
    line = at;
    shown += Unicode::Encode({&character, 1});
  }
  return shown;
}

TEST_F(TextTest, LinesEndWhereReadersExpectIt) {
  // Widths are counted in full characters: 6 means 120 units at size 20. The first text could fit
  // two more characters in its first line, but the break comes before the phrase that would be
  // torn.
  const struct {
    std::string text;
    float characters;  // for which a line has room
    std::string lines;
  } cases[] = {
      {"王さまのかんむりが消えた。", 6, "王さまの|かんむりが|消えた。"},
      {"空を飛んでいる。", 4, "空を|飛んで|いる。"},
      {"いっしょに行こう。", 8, "いっしょに|行こう。"},  // no lone end
      {"いっぱいで受け取れない。", 8, "いっぱいで|受け取れない。"},
      {"よく見つけた。", 5, "よく|見つけた。"},      // the dictionary has 見|つけた, too
      {"入れてください。", 6, "入れて|ください。"},  // a word that the dictionary splits
      {"もう帰ってもよろしいでしょうか。", 10, "もう帰っても|よろしいでしょうか。"},
      {"HPの30%を回復する。", 9, "HPの|30%を回復する。"},
      {"わたし、本の見はり番なのに。", 9, "わたし、本の|見はり番なのに。"},
      {"国から「光の本」が消えた。", 8, "国から|「光の本」が|消えた。"},
      {"わしは「タンポポ」という名前。", 9, "わしは|「タンポポ」という|名前。"},
      {"いっしょにさがそう。", 8, "いっしょに|さがそう。"},
      {"ラララ〜♪ あら。", 4, "ララ|ラ〜♪ |あら。"},  // no note stands alone
      {"おゆ、わいてますよ。", 8, "おゆ、|わいてますよ。"},
      {"あいう\nえお", 4, "あいう|えお"},
      {"あいう「えお」", 4, "あいう|「えお」"},  // no line ends with a bracket
      {"ロールキャベツ", 4, "ロール|キャベツ"},  // a word that is too long for any line
      {"カレーーー", 4, "カ|レーーー"},
      {"ab cdefg hi", 4, "ab |cdefg hi"},
      {"Supercalifragilistic", 4, "Superca|lifragilis|tic"},
      {"あい 100円", 4, "あい |100円"},
  };
  for (const auto& [text, characters, lines] : cases)
    EXPECT_EQ(Lines(text, {.size = 20, .lineSpacing = 8, .wrapWidth = 20 * characters}), lines);
}

TEST_F(TextTest, APhraseIsSplitBeforeItsEndIsLost) {
  // Room for two lines of three characters. The first text can break after its opening phrase,
  // since three characters remain. The second would leave four, and the last would be lost, so it
  // is split inside the phrase to three and three.
  const TextStyle style{.size = 20, .wrapWidth = 60, .maxLines = 2};
  EXPECT_EQ(Lines("空をとぶよ", style), "空を|とぶよ");
  EXPECT_EQ(Lines("空をとんだよ", style), "空をと|んだよ");
}

TEST_F(TextTest, TheSizeIsRightAtOnce) {
  TextStyle style{.size = 20, .lineSpacing = 8};
  EXPECT_EQ(TextLayout("", style).Size(), Vector2(0, 0));
  EXPECT_EQ(TextLayout("あいう", style).Size(), Vector2(60, 20));
  // The break at the end opens a third, empty line: three lines of 20 and two gaps of 8 make 76.
  // The width is that of the longest line.
  EXPECT_EQ(TextLayout("あ\nいう\n", style).Size(), Vector2(40, 76));
  style.letterSpacing = 3;
  // Spacing lies only between characters: three of 20 and two gaps of 3.
  EXPECT_EQ(TextLayout("あいう", style).Size(), Vector2(66, 20));
  style.letterSpacing = 0;
  style.wrapWidth = 60;
  EXPECT_EQ(TextLayout("あいう  え", style).Size(), Vector2(60, 48));  // spaces at a line's end don't count

  style.maxLines = 2;
  // Seven characters need three lines where two are allowed. The height stays at two lines and Cut
  // reports the loss; six characters just fit.
  TextLayout cut("あいうえおかき", style);
  EXPECT_EQ(cut.Size().y, 48);
  EXPECT_TRUE(cut.Cut());
  EXPECT_FALSE(TextLayout("あいうえおか", style).Cut());
}

TEST_F(TextTest, CharactersShrinkUntilTheTextFits) {
  // A room of height 0 sets no limit to the height. Ten characters of 20 would take 200, so they
  // shrink to 10 to fit the width of 100.
  TextStyle style{.size = 20, .room = {100, 0}};
  EXPECT_EQ(TextLayout("あいうえお", style).CharacterSize(), 20);
  TextLayout small("あいうえおかきくけこ", style);
  EXPECT_EQ(small.CharacterSize(), 10);
  EXPECT_EQ(small.Size(), Vector2(100, 10));
  // At 15, four characters fit in a line of 60, so ten need three lines, which fill the height of
  // 45 exactly.
  style = {.size = 20, .wrapWidth = 60, .room = {60, 45}};
  TextLayout wrapped("あいうえおかきくけこ", style);  // four lines of 20 would be too high
  EXPECT_EQ(wrapped.CharacterSize(), 15);
  EXPECT_EQ(wrapped.LineCount(), 3);
}

TEST_F(TextTest, MarksColourAndNest) {
  // The base is half transparent, and marked colours must take over that alpha: the full red is
  // expected at 0.5.
  Color red(1, 0, 0), half = Color::FromBytes(0, 0, 255, 0), base(0, 1, 0, 0.5f);
  // Marks nest, so [-] returns to the colour before and one too many leaves the base colour. What
  // is not a complete mark stays visible as text: "[FF00][" gives seven characters, and with marks
  // off "[-][FF0000]" gives all eleven.
  const struct {
    std::string text;
    bool marks;
    std::vector<Color> colors;
  } cases[] = {
      {"a[FF0000]b[0000ff00]c[-]d[-]e[-]f",
       true,
       {base, red.WithAlpha(0.5f), half, red.WithAlpha(0.5f), base, base}},
      {"[FF00][", true, std::vector<Color>(7, base)},
      {"[-][FF0000]", false, std::vector<Color>(11, base)},
      {"[GG0000]", true, std::vector<Color>(8, base)},
  };
  for (const auto& [text, marks, colors] : cases) {
    TextStyle style{.marks = marks, .color = base};
    Mesh mesh;
    TextLayout layout(text, style);
    layout.AddTo(&mesh, style);
    std::vector<Color> drawn;
    // A character has four corners of one colour, so every fourth entry stands for one character.
    for (size_t i = 0; i < mesh.floatColors.size(); i += 4) drawn.push_back(mesh.floatColors[i]);
    EXPECT_EQ(drawn, colors) << text;
    EXPECT_EQ(layout.CharacterCount(), static_cast<int>(colors.size())) << text;
  }
}

TEST_F(TextTest, CaretsFindTheirCharacters) {
  TextStyle style{.size = 20, .letterSpacing = 2, .align = TextStyle::Align::Right, .wrapWidth = 100};
  TextLayout layout("ab[FF0000]漢字[-] x\n長い文章です", style);
  // Includes the place after the last character, where a caret can stand too. The small step to
  // the right moves the point off the border between two characters.
  for (int i = 0; i <= layout.CharacterCount(); ++i)
    EXPECT_EQ(layout.CharacterAt(layout.PlaceOf(i) + Vector2(0.5f, 0)), i) << i;
  // Points outside go to the nearest end: above and to the left is the start, below and to the
  // right is the end.
  EXPECT_EQ(layout.CharacterAt({-100, 100}), 0);
  EXPECT_EQ(layout.CharacterAt({1000, -1000}), layout.CharacterCount());
}

TEST_F(TextTest, PicturesStayRightWhileTheTextureGrows) {
  GlyphPictures& pictures = GlyphPictures::Get();
  const std::shared_ptr<Font>& font = Font::Default();
  // The material's texture scale shows the growth: the taller the texture, the smaller the part
  // that one unit of it covers.
  auto parts = [&] { return pictures.GetMaterial()->GetTextureScale(); };
  Rect first = pictures.Find(font, {.size = 40}).Find(100).uv;
  Vector2 scale = parts();
  for (uint32_t glyph = 0; glyph < 1500; ++glyph) pictures.Find(font, {.size = 40}).Find(glyph);
  EXPECT_LT(parts().y, scale.y);
  pictures.MakeRoom();
  // Growing leaves the version alone, since the places handed out before remain valid, as the
  // unchanged rectangle below confirms.
  EXPECT_EQ(pictures.Version(), 1u);
  EXPECT_EQ(pictures.Find(font, {.size = 40}).Find(100).uv, first);

  // A hundred sizes of twenty large glyphs are too much to keep. MakeRoom then starts a new
  // version, and places from the old one must be asked for again.
  for (float size = 100; size < 200; size += 1)
    for (uint32_t glyph = 1000; glyph < 1020; ++glyph) pictures.Find(font, {.size = size}).Find(glyph);
  pictures.MakeRoom();
  EXPECT_EQ(pictures.Version(), 2u);
  EXPECT_GT(pictures.Find(font, {.size = 40}).Find(100).uv.width, 0);
}

TEST_F(TextTest, AnotherFontHelpsOut) {
  std::vector<Font::Glyph> glyphs;
  Font::Default()->Shape(U"星★と【1】", &glyphs);
  std::vector<int> characters;
  for (const Font::Glyph& glyph : glyphs) {
    characters.push_back(glyph.character);
    // Ids of the helping font are offset by OfFallback, so the remainder is the id within its
    // font. There, 0 is the glyph for a missing character.
    EXPECT_NE(glyph.id % Font::OfFallback, 0u) << glyph.character;
    EXPECT_FALSE(Font::Default()->Paint(glyph.id, {.size = 20}).pixels.empty());
  }
  // One glyph for each character and in the order of the text, although they may come from
  // different fonts.
  EXPECT_EQ(characters, (std::vector<int>{0, 1, 2, 3, 4, 5}));
}

TEST_F(TextTest, ABoldKanjiKeepsTheGapsBetweenItsLines) {
  for (const char32_t* kanji : {U"書", U"鼻"})
    for (float size : {28.0f, 21.0f}) {
      std::vector<Font::Glyph> glyphs;
      Font::Default()->Shape(kanji, &glyphs);
      const Font::Picture picture = Font::Default()->Paint(glyphs.at(0).id, {.size = size, .bold = true});
      int gaps = 0;
      bool isOnLine = false;  // on the way down, to the left of the stroke in the middle
      for (int y = 0; y < picture.height; ++y) {
        // Reads one column of pixels from top to bottom, at two fifths of the width.
        const uint8_t ink = picture.pixels.at(static_cast<size_t>(y * picture.width + picture.width * 2 / 5));
        // A stroke begins above 170 and a gap only below 128. Grey values in between change
        // nothing, so a soft edge isn't counted twice.
        if (ink > 170) isOnLine = true;
        // The exchange clears the flag, so a gap many pixels high counts once.
        if (ink < 128 && std::exchange(isOnLine, false)) ++gaps;
      }
      EXPECT_GE(gaps, 5) << Unicode::Encode(kanji) << " " << size;
    }
}

TEST_F(TextTest, Picture) {
  using Effect = TextStyle::Effect;
  using Align = TextStyle::Align;
  const Color ink = Color::FromBytes(0x3b, 0x2f, 0x4a), white = Color::White;
  const struct {
    std::string text;
    TextStyle style;
    Vector2 place;
  } texts[] = {
      {"バブルの冒険へようこそ！ Lv. 12", {.size = 24, .color = ink}, {20, 390}},
      {"小さな文字もはっきり読めます。Ag 0123", {.size = 14, .color = ink}, {20, 355}},
      {"太字 Bold", {.size = 24, .bold = true, .color = ink}, {20, 325}},
      {"斜体 Italic", {.size = 24, .italic = true, .color = ink}, {190, 325}},
      {"影つき",
       {.size = 32, .color = white, .effect = Effect::Shadow, .effectColor = ink, .effectDistance = {2, 2}},
       {20, 285}},
      {"縁取り", {.size = 32, .color = white, .effect = Effect::Outline, .effectColor = ink}, {135, 285}},
      {"八方向",
       {.size = 32, .color = white, .effect = Effect::Outline8, .effectColor = ink, .effectDistance = {2, 2}},
       {250, 285}},
      {"グラデーション",
       {.size = 36,
        .color = white,
        .gradientTop = Color::FromBytes(255, 240, 120),
        .gradientBottom = Color::FromBytes(240, 110, 60),
        .effect = Effect::Outline8,
        .effectColor = ink,
        .effectDistance = {2, 2}},
       {20, 235}},
      {"ほのおの[EF5A3C]赤い玉[-]を三つ\nつなげると、[3E9BEF]水の[58B94B]草[-]玉[-]が\n消えます。",
       {.size = 18, .lineSpacing = 6, .align = Align::Center, .color = ink},
       {20, 180}},
      {"折り返しのある長い文章は、行の終わりで自然に次の行へ続きます。",
       {.size = 16, .lineSpacing = 4, .wrapWidth = 130, .color = ink},
       {240, 180}},
  };
  // Once as designed, and as on a phone with finer pixels.
  for (float scale : {1.0f, 1.6875f}) {
    // The window is 400 by 320 units: 400 by 320 pixels at scale 1 and 675 by 540 at 1.6875.
    auto pixels = [scale](float units) { return static_cast<int>(units * scale); };
    ASSERT_TRUE(Window::Open(Window::Kind::Offscreen, pixels(400), pixels(320)));
    Mesh mesh;
    // Copies each entry, so the scale set on the style stays out of the table.
    for (auto [text, style, place] : texts) {
      style.pixelsPerUnit = scale;
      TextLayout(text, style).AddTo(&mesh, style, place);
    }
    Painter painter;
    // Shows y from 80 to 400, the 320 units that the window is high, with y pointing up. The
    // places in the table are in these units.
    painter.Begin({.toScreen = Matrix4::Orthographic(0, 400, 80, 400, -1, 1),
                   .clearColor = Color::FromBytes(0xff, 0xf6, 0xe6)});
    painter.Add({TextLayout::Material().get()}, mesh, {});
    painter.End();
    EXPECT_PICTURE(scale == 1 ? "text/designed" : "text/fine", Window::Read());
    // Each pass has to start with a new window and fresh glyph pictures for its scale.
    Engine::Stop();
  }
}

}  // namespace
