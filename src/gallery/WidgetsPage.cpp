/*
 * Builds a page that goes through the widgets from top to bottom: sprites, sliced panels, bars, a
 * group, a clip area, a picture, and labels with their overflow modes, effects and pivots. One kit
 * places them all, and most lie on its first panel. Since depths follow the order of the calls, a
 * frame is added before its filling, or has its depth set by hand.
 */
#include "engine/resources/Resources.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/PictureWidget.h"
#include "engine/widgets/SpriteWidget.h"
#include "gallery/WidgetKit.h"

using namespace engine;

namespace {

using Kind = SpriteShape::Kind;

void BuildWidgets(Ref<SceneObject> root) {
  WidgetKit kit(root);

  // Sprites.
  kit.AddSprite("CAT", {-300, 400, 150, 150});
  kit.AddSprite("CAT", {-140, 400, 150, 150})->SetFlippedX(true);
  kit.AddSprite("CAT", {20, 400, 150, 150})->SetColor({1.5f, 1.5f, 1.5f});
  Ref<SpriteWidget> cut = kit.AddSprite("CAT", {180, 400, 150, 150});
  cut->SetFillAmount(0.6f);
  cut->SetFillDirection(SpriteShape::Direction::Vertical);

  // Panels keep their corners at any size.
  float left = -300;
  for (int i = 0; i < 4; ++i) {
    float width = 60 + 40 * static_cast<float>(i), height = 44 + 12 * static_cast<float>(i);
    Ref<SpriteWidget> panel = kit.AddSprite("PANEL", {left, 300, width, height}, Kind::Sliced);
    panel->SetColor(Gallery::Elements[i]);
    // Each panel starts 8 units after the one before. The widths 60, 100, 140 and 180 put the left
    // edges at -300, -232, -124 and 24.
    left += width + 8;
  }

  // Bars fill from either side.
  for (int i = 0; i < 4; ++i) {
    float x = -300 + 150 * static_cast<float>(i);
    kit.AddSprite("BAR", {x, 250, 140, 24}, Kind::Sliced);
    // Lies 5 units inside the bar on each side: 140 - 10 = 130 and 24 - 10 = 14.
    Ref<SpriteWidget> bar = kit.AddSprite("BAR_FILL", {x + 5, 255, 130, 14}, Kind::Sliced);
    bar->SetColor(Gallery::Elements[i]);
    // Gives 0.1, 0.4, 0.7 and 1, with the odd bars filled from the other end.
    bar->SetFillAmount(0.1f + 0.3f * static_cast<float>(i));
    bar->SetFillInverted(i % 2 == 1);
  }

  // A group fades together; a clip area has soft edges; a picture is any texture.
  Ref<Widget> group = kit.Add<Widget>("Group", {-300, 110, 120, 120});
  // The children's rects count from the middle of the group, so -60 to 60 covers its 120 units.
  // The alpha is set on the group alone and reaches both.
  kit.AddSprite("PANEL", {-60, -60, 120, 120}, Kind::Sliced, group->Object());
  kit.AddSprite("STAR", {-36, -36, 72, 72}, Kind::Plain, group->Object());
  group->SetAlpha(0.4f);
  Ref<Panel> window = kit.AddPanel("Window", 1);
  // The area spans -160 to -40 across and 110 to 230 up. The bubbles reach from -180 to -26 and
  // from 95 to 249, so the outer ones are cut at the soft edges.
  window->SetClipping(ClipArea{.center = {-100, 170}, .size = {120, 120}, .softness = {20, 20}});
  for (int i = 0; i < 9; ++i)
    kit.AddSprite("BUBBLE",
                  {-180 + 52 * static_cast<float>(i % 3), 95 + 52 * static_cast<float>(i / 3), 50, 50},
                  Kind::Plain, window->Object())
        ->SetColor(Gallery::Elements[i % 5]);
  Ref<PictureWidget> picture = kit.Add<PictureWidget>("Picture", {-20, 110, 320, 120});
  picture->SetTexture(Resources::Load<Texture>("UI/BackGround01"));
  picture->SetPart({0, 0.6f, 1, 0.25f});

  // Texts in boxes of one size.
  const struct {
    Label::Overflow overflow;
    Label::Align align;
    Pivot pivot;
    const char* text;
  } texts[] = {
      {Label::Overflow::Shrink, Label::Align::Automatic, Pivot::Center,
       "長い文章は、枠に入るまで小さくなります。"},
      {Label::Overflow::Clamp, Label::Align::Left, Pivot::TopLeft,
       "入らない行は見えません。二行までの枠では、このあたりで終わり"},
      {Label::Overflow::Free, Label::Align::Automatic, Pivot::Left, "枠が合わせます"},
      {Label::Overflow::GrowHeight, Label::Align::Right, Pivot::Top,
       "高さだけが、文章の長さに合わせて変わっていきます。"},
  };
  for (int i = 0; i < 4; ++i) {
    const auto& [overflow, align, pivot, text] = texts[i];
    // Two boxes to a row: the last one starts at x = 5, y = -90.
    Rect box{-300 + 305 * static_cast<float>(i % 2), 10 - 100 * static_cast<float>(i / 2), 290, 62};
    Ref<Label> label = kit.AddText(text, box, 24);
    label->SetPivot(pivot);
    label->SetAlignment(align);
    label->SetLineSpacing(6);
    label->SetOverflow(overflow);
    // Read after the overflow mode is set, because some modes fit the box to the text. The frame
    // then follows the real size, with 6 units to spare on each side.
    Rect size = label->LocalRect();
    Vector3 place = label->Object()->LocalPosition();
    Ref<SpriteWidget> frame = kit.AddSprite(
        "BAR", {place.x + size.x - 6, place.y + size.y - 6, size.width + 12, size.height + 12}, Kind::Sliced);
    frame->SetColor({1, 0.96f, 0.9f});
    // The frame is added after its label and would cover it, so it goes one step below.
    frame->SetDepth(label->Depth() - 1);
  }

  // Effects.
  Ref<Label> title = kit.AddText("きらきらの見出し", {-300, -250, 600, 70}, 52);
  title->SetColor(Color::White);
  title->SetGradientTop(Color::FromBytes(255, 240, 120));
  title->SetGradientBottom(Color::FromBytes(240, 110, 60));
  title->SetEffect(TextStyle::Effect::Outline8);
  title->SetEffectColor(Gallery::Ink);
  title->SetEffectDistance({3, 3});
  kit.AddText("[EF5A3C]炎[-]と[3E9BEF]水[-]と[58B94B]草[-]のバブルをつなげよう", {-300, -300, 600, 40}, 26);
  Ref<Label> plain = kit.AddText("[EF5A3C]プレイヤーの文章[-]はそのまま", {-300, -340, 600, 40}, 22);
  // With marks off, the bracketed code stays in the text as plain characters.
  plain->SetMarks(false);
  // Stops after 現れ, the seventh character.
  kit.AddText("ぽつぽつと現れる文章です", {-300, -380, 600, 40}, 26)->SetShownCharacters(7);
  for (int i = 0; i < 9; ++i) {
    // Spreads the nine pivots over a field by their own points: (0, 0) puts a box at -300, -520,
    // and (1, 1) at 270, -410. The loop relies on the pivots being numbered from 0 to 8.
    Vector2 point = PivotPoint(static_cast<Pivot>(i));
    Ref<Label> corner = kit.AddText("角", {-300 + 570 * point.x, -520 + 110 * point.y, 30, 30}, 24);
    corner->SetPivot(static_cast<Pivot>(i));
  }
}

const Gallery::Page widgetsPage("Widgets", &BuildWidgets);

}  // namespace
