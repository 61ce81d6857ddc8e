/*
 * Checks the small UI helpers: text and colour conversion, transitions, and the building of shared
 * buttons with their click sounds. The conversions are pure and need no scene; the other tests
 * hang objects under \"UI Root\" and step the frames through `drive`. A button's sound is followed
 * from the requested id to the SFXCaller component, and on to a copy of the button.
 */
#include <gtest/gtest.h>

#include "app/sound/SoundManager.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/TouchEvents.h"
#include "support/ScreenDrive.h"
#include "ui/SharedComponents.h"
#include "ui/ShortcutExtensions.h"

using CV::ShortcutExtensions;
using CV::TransitionShortcutExtensions;
using engine::Color;

namespace {

TEST(ShortcutExtensions, NumbersAndColours) {
  EXPECT_EQ(ShortcutExtensions::ToThousandsSeparators(999), "999");
  EXPECT_EQ(ShortcutExtensions::ToThousandsSeparators(2500000), "2,500,000");
  EXPECT_EQ(ShortcutExtensions::ToThousandsSeparators(-1234), "-1,234");
  // Three digits and a sign are four characters, yet no separator may follow the sign.
  EXPECT_EQ(ShortcutExtensions::ToThousandsSeparators(-123), "-123");
  // Six hex digits are red, green and blue, and eight add alpha. A character that is no hex digit,
  // or a length of five, gives {0, 0, 0}.
  const std::pair<const char*, Color> colours[] = {
      {"E1F3F9", Color::FromBytes(0xE1, 0xF3, 0xF9)},
      {"00000080", Color::FromBytes(0, 0, 0, 0x80)},
      {"xy0000", {0, 0, 0}},
      {"12345", {0, 0, 0}},
      {"", {0, 0, 0}},
  };
  for (const auto& [text, colour] : colours) EXPECT_EQ(ShortcutExtensions::ToColor(text), colour) << text;
}

class Shortcuts : public testing::Test {
 protected:
  ScreenDrive drive{{.draws = false}};
  engine::Ref<engine::SceneObject> root = engine::Scene::Find("UI Root");
};

TEST_F(Shortcuts, APopupOvershootsAndComesToRest) {
  auto object = engine::SceneObject::Create("popup", root);
  object->AddComponent<engine::SpriteWidget>();
  TransitionShortcutExtensions::PopupStyleTransitionIn(object, 0.4f, false);
  EXPECT_FLOAT_EQ(object->LocalScale().x, 0.5f);
  // The overshoot is over when the loop ends, so the largest scale has to be gathered frame by
  // frame.
  float most = 0;
  for (int i = 0; i < 30; ++i) {
    drive.Frame();
    most = std::max(most, object->LocalScale().x);
  }
  EXPECT_GT(most, 1.01f);
  EXPECT_FLOAT_EQ(object->LocalScale().x, 1);
  EXPECT_FLOAT_EQ(object->GetComponent<engine::Widget>()->Alpha(), 1);

  // The object jumps to the offset at once and travels back to where it stood: 100 right after the
  // call, 0 when the 0.2 seconds are over.
  TransitionShortcutExtensions::MoveFrom(object, {100, 0, 0}, 0.2f);
  EXPECT_FLOAT_EQ(object->LocalPosition().x, 100);
  drive.Run(0.3);
  EXPECT_FLOAT_EQ(object->LocalPosition().x, 0);
}

TEST_F(Shortcuts, SharedButtonsHaveTheSoundOfTheirType) {
  using Type = DialogButton::ButtonType;
  // `Default` lets the button type choose the sound, any other wish wins over the type, and `None`
  // leaves the button without an SFXCaller.
  const struct {
    Type type;
    SfxId wish, sound;
  } buttons[] = {
      {Type::BottomCancel, SfxId::Default, SfxId::SE_0001},
      {Type::BottomShare, SfxId::Default, SfxId::SE_0000},
      {Type::BottomOK, SfxId::SE_3006, SfxId::SE_3006},
      {Type::BottomOK, SfxId::None, SfxId::None},
  };
  for (const auto& wanted : buttons) {
    auto button = CV::SharedComponents::ShareGameObject(root, {10, 20, 0}, 5, "BTN_X", wanted.type,
                                                        "LABEL_OK", wanted.wish);
    auto caller = button->GetComponent<SFXCaller>();
    EXPECT_EQ(caller ? caller->sfx : SfxId::None, wanted.sound);
    EXPECT_EQ(button->GetComponent<engine::Widget>()->Depth(), 5);
    // The label lies 100 above its button: 5 + 100.
    EXPECT_EQ(button->GetComponentBelow<engine::Label>()->Depth(), 105);
    EXPECT_EQ(button->Find("FBIcon") != nullptr, wanted.type == Type::BottomShare);
    if (!caller) continue;
    // A second sound replaces the first one.
    ShortcutExtensions::SetOnClickSFX(button, SfxId::SE_0003, 1);
    EXPECT_EQ(caller->sfx, SfxId::SE_0003);
    EXPECT_EQ(button->GetComponents<SFXCaller>().size(), 1u);
    // A copy has a sound of its own, which outlasts the original.
    auto copy = button->Copy();
    engine::Destroy(button);
    // Exactly one handler: the copy neither lost its sound with the original nor plays it twice.
    EXPECT_EQ(copy->GetComponent<engine::TouchEvents>()->onClick.Count(), 1u);
  }
}

}  // namespace
