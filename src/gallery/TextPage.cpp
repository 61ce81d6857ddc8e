/*
 * Shows what a text style can do. A table holds each sample's text, place and style, and one loop
 * passes them to Gallery::AddText, so a further sample needs just a further entry. Five more texts
 * then show turning and scaling through their scene objects, with no change to the style itself.
 */
#include "gallery/Gallery.h"

using namespace engine;

namespace {

constexpr Color Ink = Gallery::Ink, White = Color::White;

void BuildText(Ref<SceneObject> root) {
  using Effect = TextStyle::Effect;
  using Align = TextStyle::Align;
  // The named fields must follow the order in which TextStyle declares them, and those left out
  // keep their defaults. Colour marks in a text nest: the inner one has its own [-], after which
  // the outer colour goes on until the next.
  const struct {
    const char* text;
    Vector2 place;
    TextStyle style;
  } texts[] = {
      {"文字の見本", {0, 500}, {.size = 44, .color = Ink}},
      {"【小さな文字】もはっきり読めます♪ ★☆☆ → ①", {0, 450}, {.size = 16, .color = Ink}},
      {"太字 Bold", {-150, 390}, {.size = 36, .bold = true, .color = Ink}},
      {"斜体 Italic", {150, 390}, {.size = 36, .italic = true, .color = Ink}},
      {"影つき",
       {-200, 310},
       {.size = 52, .color = White, .effect = Effect::Shadow, .effectColor = Ink, .effectDistance = {3, 3}}},
      {"縁取り",
       {0, 310},
       {.size = 52, .color = White, .effect = Effect::Outline, .effectColor = Ink, .effectDistance = {3, 3}}},
      {"八方向",
       {200, 310},
       {.size = 52,
        .color = White,
        .effect = Effect::Outline8,
        .effectColor = Ink,
        .effectDistance = {3, 3}}},
      {"グラデーション",
       {0, 210},
       {.size = 64,
        .color = White,
        .gradientTop = Color::FromBytes(255, 240, 120),
        .gradientBottom = Color::FromBytes(240, 110, 60),
        .effect = Effect::Outline8,
        .effectColor = Ink,
        .effectDistance = {4, 4}}},
      {"ほのおの[EF5A3C]赤い玉[-]を三つ\nつなげると、[3E9BEF]水の[58B94B]草[-]玉[-]が\n消えます。",
       {0, 90},
       {.size = 28, .lineSpacing = 10, .align = Align::Center, .color = Ink}},
      {"折り返しのある長い文章は、行の終わりで自然に次の行へ続きます。「かぎ」や、句読点の場所にも気をつけま"
       "す。",
       {-160, -70},
       {.size = 24, .lineSpacing = 8, .wrapWidth = 280, .color = Ink}},
      {"右へ\nそろえた\n文章",
       {180, -70},
       {.size = 28, .lineSpacing = 8, .align = Align::Right, .color = Ink}},
      {"とても長い名前でも枠の中に入ります", {0, -190}, {.size = 40, .room = {400, 0}, .color = Ink}},
      {"字 間 を 広 く", {0, -250}, {.size = 28, .letterSpacing = 8, .color = Ink}},
  };
  // AddText takes the style by value and sets its pixels per unit there, so the table can stay
  // constant.
  for (const auto& [text, place, style] : texts) Gallery::AddText(root, text, place, style);

  // In the scene, texts turn and grow as everything else does.
  for (int i = 0; i < 5; ++i) {
    // Centred around x = 0, from -220 to 220. Each takes its own element colour, and there are
    // five of those, so a longer row would need the index wrapped.
    Ref<TextRenderer> text = Gallery::AddText(root, "バブル", {static_cast<float>(i) * 110 - 220, -390},
                                              {.size = 36, .color = Gallery::Elements[i]});
    // The angles go from -40 to 40 in steps of 20, so the middle text stands straight.
    text->Object()->SetLocalAngles({0, 0, static_cast<float>(i) * 20 - 40});
    // Grows from 0.6 to 1.08 of the full size, the same on each axis.
    text->Object()->SetLocalScale(Vector3(1, 1, 1) * (0.6f + 0.12f * static_cast<float>(i)));
  }
}

const Gallery::Page textPage("Texts", &BuildText);

}  // namespace
