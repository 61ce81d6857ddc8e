/*
 * Checks how labels break, clamp, grow and shrink their text, how a label follows the language,
 * and how sprites are filled, sized and animated. Layout results are read straight after the
 * setters, without a frame between, because callers may rely on them at once. Where the look
 * itself matters, drive takes a picture and the test compares its pixels. Both groups of tests
 * stand on WidgetStage.
 */
#include "engine/drawing/Texture.h"
#include "engine/resources/Resources.h"
#include "engine/text/Localization.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteAnimation.h"
#include "engine/widgets/WidgetStage.h"

namespace engine {
namespace {

class LabelTest : public WidgetStage {
 protected:
  Ref<Label> Make(int width, int height, int size, int spacing, Label::Overflow overflow) {
    Ref<Label> label = Add<Label>("Label", {0, 0, static_cast<float>(width), static_cast<float>(height)});
    label->SetFontSize(size);
    label->SetLineSpacing(spacing);
    label->SetOverflow(overflow);
    return label;
  }
};

TEST_F(LabelTest, AClampedOneHoldsTheLinesThatFit) {
  // Five lines of 20 with four gaps of 8 need 132, so 139 holds five and 131 only four: the gap
  // below the last line needs no room. With a spacing of -4 the lines lie 20 apart, and 40 holds
  // two. Even a height of 5, less than one line, keeps one.
  const struct {
    int height, size, spacing, lines;
  } cases[] = {{141, 20, 8, 5}, {139, 20, 8, 5}, {131, 20, 8, 4},
               {20, 24, -4, 1}, {40, 24, -4, 2}, {5, 24, 0, 1}};
  for (const auto& [height, size, spacing, lines] : cases) {
    Ref<Label> label = Make(100, height, size, spacing, Label::Overflow::Clamp);
    label->SetText("1\n2\n3\n4\n5\n6\n7");
    EXPECT_EQ(label->Layout().LineCount(), lines) << height;
    EXPECT_EQ(label->Height(), height);
  }
}

TEST_F(LabelTest, SizesAreRightAsSoonAsTheTextIsSet) {
  Ref<Label> label = Make(100, 30, 20, 4, Label::Overflow::GrowHeight);
  // With the pivot at the top, the label grows downwards and its top edge stays at 0.
  label->SetPivot(Pivot::TopLeft);
  label->SetText("アイウエオカキクケコ");  // five fit beside each other
  // Two lines of 20 and one gap of 4.
  EXPECT_EQ(label->Height(), 44);
  EXPECT_EQ(label->LocalRect().Top(), 0);
  // Three characters fit into 60, so ten need four lines: 4 * 20 + 3 * 4 = 92. The wrap width
  // narrows the printed text but not the label.
  label->SetWrapWidth(60);
  EXPECT_EQ(label->Height(), 92);
  EXPECT_EQ(label->Width(), 100);
  EXPECT_EQ(label->PrintedSize().x, 60);
  label->SetMaxLines(2);
  EXPECT_EQ(label->Height(), 44);

  // Free with no wrap width puts all ten characters on one line: 10 * 20 = 200.
  label->SetOverflow(Label::Overflow::Free);
  label->SetWrapWidth(0);
  EXPECT_EQ(label->Width(), 200);
  label->SetOverflow(Label::Overflow::Shrink);
  // Ten characters fit into 100 at size 10. The spacing shrinks along with the size, from 4 to 2,
  // so a line takes 12.
  label->SetSize(100, 20);
  EXPECT_EQ(label->Layout().CharacterSize(), 10);
  EXPECT_EQ(label->LineHeight(), 12);
}

TEST_F(LabelTest, LiesOnThePixelsOfItsOwnCameraWhoeverSeesItFirst) {
  Ref<Label> label = Make(200, 40, 24, 0, Label::Overflow::Clamp);
  label->SetText("夢石");
  auto paint = [&](Vector3 place) {
    label->Object()->SetLocalPosition(place);
    return drive.Picture().pixels;
  };
  const auto sharp = paint({10, 20});
  // Moving the label away makes the last paint place its text anew, this time with the second
  // camera in the scene.
  paint({300, 20});

  Ref<Camera> film = SceneObject::Create("Film")->AddComponent<Camera>();  // of large pixels
  film->target = RenderTexture::Make(8, 8);
  film->near = -10;
  EXPECT_EQ(paint({10, 20}), sharp);
}

TEST_F(LabelTest, ABoundOneLooksItsTextUpWhenItIsSwitchedOn) {
  // The texts of a key stand in the order of the languages; the first language is in use until
  // another is set.
  Localization::SetTable({.languages = {"JA", "EN"}, .texts = {{"HELLO", {"こんにちは", "Hello"}}}});
  Ref<Label> label = Make(100, 30, 20, 0, Label::Overflow::Shrink);
  Ref<LocalizedText> text = label->Object()->AddComponent<LocalizedText>();
  text->SetKey("HELLO");
  EXPECT_EQ(label->Text(), "こんにちは");
  Localization::SetLanguage("EN");
  label->Object()->SetActive(false);
  label->Object()->SetActive(true);
  EXPECT_EQ(label->Text(), "Hello");
}

using SpriteTest = WidgetStage;

TEST_F(SpriteTest, AFrozenPictureStaysAsItWasFilled) {
  Ref<SpriteWidget> sprite = Add<SpriteWidget>("S", {-20, -20, 40, 40});
  sprite->Show(Paint(), "square");
  sprite->SetColor(Color::Red);
  auto middle = [this] { return drive.Picture().At(320, 568); };
  EXPECT_EQ(middle(), Color32(255, 0, 0));
  // From here on the sprite keeps what it has filled, so the new colour waits for FillNow. Alpha
  // is not part of that: 0 hides even a frozen sprite.
  sprite->SetFilling(false);
  sprite->SetColor(Color::Blue);
  EXPECT_EQ(middle(), Color32(255, 0, 0));
  sprite->SetAlpha(0);
  EXPECT_EQ(middle(), Color32(0, 0, 0, 0));
  sprite->SetAlpha(1);
  sprite->FillNow();
  EXPECT_EQ(middle(), Color32(0, 0, 255));
}

TEST_F(SpriteTest, TakesTheSizeOfItsPictureUnlessItIsSliced) {
  auto atlas = Resources::Load<Atlas>("Gallery");
  Ref<SpriteWidget> sprite = Add<SpriteWidget>("S", {0, 0, 10, 10});
  sprite->Show(atlas, "STAR");
  sprite->SetNaturalSize();
  EXPECT_EQ(sprite->Width(), 72);
  sprite->SetKind(SpriteShape::Kind::Sliced);
  // A sliced sprite is meant to be stretched, so SetNaturalSize leaves its size of 10 × 20 alone.
  sprite->SetSize(10, 20);
  sprite->SetNaturalSize();
  EXPECT_EQ(sprite->Height(), 20);
}

TEST_F(SpriteTest, AnAnimationShowsTheSpritesOfAPrefix) {
  Ref<SpriteWidget> sprite = Add<SpriteWidget>("S", {0, 0, 10, 10});
  sprite->SetAtlas(Resources::Load<Atlas>("Gallery"));
  Ref<SpriteAnimation> animation = sprite->Object()->AddComponent<SpriteAnimation>();
  animation->framesPerSecond = 10;
  animation->SetPrefix("BUTTON");
  std::string shown;
  for (int i = 0; i < 3; ++i) {
    // The name is read before time passes: the first sprite shows at once, the second after 0.1
    // seconds, and the third reading is back at the first.
    shown += sprite->SpriteName() + " ";
    drive.Run(0.1);
  }
  EXPECT_EQ(shown, "BUTTON BUTTON_DOWN BUTTON ");
  // Without looping it runs to the last sprite and stays there.
  animation->loops = false;
  drive.Run(1);
  EXPECT_EQ(sprite->SpriteName(), "BUTTON_DOWN");
}

}  // namespace
}  // namespace engine
