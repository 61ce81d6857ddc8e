#include <gtest/gtest.h>

#include "app/MovieManager.h"
#include "app/view/ViewController.h"
#include "engine/widgets/Label.h"
#include "support/Player.h"
#include "ui/PsdUITools.h"

namespace {

class MovieTest : public testing::Test {
 protected:
  MovieTest() {
    auto views = CV::ViewController::GetInstance();
    views->SwitchView("EmptyView");
    player.Waits(1);
    views->HideBackground();
  }

  TestServer server;
  Player player{server, {.state = IGameState::State::Any}};
  int ends = 0;
  engine::Action<> count = [this] { ++ends; };
};

TEST_F(MovieTest, TheFirstStorysOpeningPlaysBeneathALabel) {
  auto words = PsdUITools::CreateUIGameObject("Words");
  words->SetParent(CV::ViewController::GetInstance()->topView()->Object(), engine::SceneObject::Keep::Local);
  words->SetLocalPosition({0, -480});
  auto label = words->AddComponent<engine::Label>();
  label->SetSize(600, 60);
  label->SetFontSize(32);
  label->SetEffect(engine::TextStyle::Effect::Outline);
  label->SetText("ひかりの本をさがして");

  auto movies = MovieManager::GetInstance();
  movies->PlaySpine("StoryIntro01", "animation_00_m", count);
  for (auto [wait, picture] : {std::pair(3.0, "night"), {2.6, "shadow"}, {1.5, "bubbles"}, {6.5, "dawn_m"}}) {
    player.Waits(wait);
    EXPECT_PICTURE(std::string("movie/") + picture, player.Picture());
  }
  movies->Stop();
  EXPECT_EQ(ends, 0);
  player.Waits(2);
  EXPECT_EQ(ends, 1);

  movies->PlaySpine("StoryIntro99", "animation_00_f", count);  // what is loaded plays
  player.Waits(13.6);
  EXPECT_PICTURE("movie/dawn_f", player.Picture());
  movies->Unload();
  player.Waits(2);
  EXPECT_EQ(ends, 1);
  movies->PlaySpine("StoryIntro99", "animation_00_f", count);
  EXPECT_EQ(ends, 2) << "without a movie it ends at once";
}

}  // namespace
