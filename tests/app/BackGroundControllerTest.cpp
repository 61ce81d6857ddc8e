/*
 * Checks that a background keeps a picture when the one asked for can't be had, and that elements
 * tint the material of another kind of background.
 */
#include <gtest/gtest.h>

#include "app/BackGroundController.h"
#include "app/UIBackgroundHandler.h"
#include "data/game/GameEnums.h"
#include "support/ScreenDrive.h"

namespace {

using Background = BackGroundController::Background;

TEST(BackGroundController, FillsTheScreenWithWhatIsThere) {
  // The errors are announced before the calls that cause them: a story background by a long name,
  // and world 999.
  ExpectError("StoryBG/longer_tha");
  ExpectError("w_999");
  ScreenDrive drive({.draws = false});
  auto backgrounds = BackGroundController::GetInstance();
  auto root = engine::Scene::Find("UI Root");
  auto sprite = backgrounds->GetBackGround({}, Background::DARK, nullptr, root, true);
  EXPECT_EQ(sprite->GetAtlas()->name, "UI/BackGround01");
  EXPECT_TRUE(sprite->GetSprite());
  EXPECT_EQ(sprite->Height(), 1136);

  backgrounds->SetStationaryBG(sprite, Background::BG01);
  EXPECT_EQ(sprite->GetAtlas()->name, "UI/BackGrounds/BACKGROUD_BG01");
  for (const char* name : {"short", "longer_than_ten"}) backgrounds->SetStationaryUseStoryBG(sprite, name);
  backgrounds->SetStationaryUseWorldBG(sprite, 999);
  EXPECT_TRUE(sprite->GetSprite());

  // NONE gives nothing back and switches the old sprite off without destroying it, so it can still
  // be asked.
  EXPECT_FALSE(backgrounds->GetBackGround(sprite, Background::NONE, nullptr, root, true));
  EXPECT_FALSE(sprite->Object()->Active());
  EXPECT_TRUE(backgrounds->GetBackgroundSprite()->Copy(root)->GetComponent<engine::SpriteWidget>());
}

TEST(UIBackground, ElementsTintIt) {
  UIBackgroundType1 background;
  background.changeColorMat = engine::Material::Make(nullptr);
  background.ChangeColor(static_cast<int32_t>(Game::Element::Fire));
  // The colours are read after both changes, so they are what stands once Heart has followed Fire.
  background.ChangeColor(static_cast<int32_t>(Game::Element::Heart));
  EXPECT_EQ(background.changeColorMat->GetColor("_TintColor"), engine::Color(1, 0, 0));
  EXPECT_EQ(background.changeColorMat->GetColor("_TintColor2"), engine::Color::FromBytes(255, 74, 74));
}

}  // namespace
