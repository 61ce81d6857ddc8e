/*
 * Plays movies made of a skeleton and of an animator, and checks their pictures and how often
 * their end is told. The manager keeps a loaded movie until Unload, so a later request plays that
 * one whatever its name is.
 */
#include <gtest/gtest.h>

#include "TemporaryFolder.h"
#include "app/MovieManager.h"
#include "app/view/ViewController.h"
#include "engine/widgets/Label.h"
#include "support/Player.h"
#include "support/ScreenDrive.h"
#include "ui/PsdUITools.h"

namespace {

class MovieTest : public testing::Test {
 protected:
  // An empty view without its background leaves nothing but the movie and the label in the
  // pictures.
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
  label->SetText("光の本をさがして");

  auto movies = MovieManager::GetInstance();
  movies->PlaySpine("StoryIntro01", "animation_00_m", count);
  // The waits add up: the pictures are taken 3, 5.6, 7.1 and 13.6 seconds into the movie.
  for (auto [wait, picture] : {std::pair(3.0, "night"), {2.6, "shadow"}, {1.5, "bubbles"}, {6.5, "dawn_m"}}) {
    player.Waits(wait);
    EXPECT_PICTURE(std::string("movie/") + picture, player.Picture());
  }
  movies->Stop();
  // Stop doesn't tell the end at once; it comes within the next two seconds, and once.
  EXPECT_EQ(ends, 0);
  player.Waits(2);
  EXPECT_EQ(ends, 1);

  engine::Window::Resize(400, 1136);
  player.Waits(0.1);
  movies->PlaySpine("StoryIntro99", "animation_00_f", count);  // what is loaded plays
  player.Waits(1);
  engine::Window::Resize(640, 1136);  // and is fitted to each shape of the window
  // With the second before, this is 13.6 seconds again, the moment of the last picture above.
  player.Waits(12.6);
  EXPECT_PICTURE("movie/dawn_f", player.Picture());
  movies->Unload();
  player.Waits(2);
  // Unlike Stop, Unload drops the movie without telling its end.
  EXPECT_EQ(ends, 1);
  movies->PlaySpine("StoryIntro99", "animation_00_f", count);
  EXPECT_EQ(ends, 2) << "without a movie it ends at once";
}

// The movie is destroyed from within its own callback, which must neither fail nor tell the end
// twice.
TEST_F(MovieTest, WhoHearsOfTheEndMayUnloadIt) {
  auto movies = MovieManager::GetInstance();
  movies->PlaySpine("StoryIntro01", "animation_00_m", [this, movies] {
    movies->Unload();
    count();
  });
  player.Waits(16);
  EXPECT_EQ(ends, 1);
  EXPECT_FALSE(movies->Object()->GetComponentBelow<engine::SkeletonAnimation>(true));
}

TEST(AnimatorMovie, EndsAfterItsLongestStateUnlessItIsStopped) {
  ScreenDrive drive({.draws = false});
  auto movies = MovieManager::GetInstance();
  TemporaryFolder folder;
  // Rest lasts two seconds and Start one. At 1.8 seconds Start has arrived at 100 but the movie
  // goes on; at 2.2 it has ended.
  folder.Write("Short.animator",
               "layer\n  state Rest\n    position.x 0 0, 2 0\n  state Start\n    position.x 0 0, 1 100\n");
  folder.Write("Short.object", "object Short\n  + Animator\n    controller Short\n");
  // The folder is changed just for the loading and put back right after it.
  const std::string gameFolder = engine::Resources::Folder();
  engine::Resources::SetFolder(folder.path);
  int ends = 0;
  movies->Play("Short", [&ends] { ++ends; });
  engine::Resources::SetFolder(gameFolder);
  drive.Run(1.8);
  auto movie = movies->Object()->GetComponentBelow<engine::Animator>(false);
  EXPECT_EQ(movie->Object()->LocalPosition().x, 100);
  EXPECT_EQ(ends, 0);
  drive.Run(0.4);
  EXPECT_EQ(ends, 1);

  movies->Play("Other", [&ends] { ++ends; });  // what is loaded plays again
  drive.Run(0.3);
  // Played from its beginning, Start is at about 30 after 0.3 seconds; left where it was, it would
  // be at 100.
  EXPECT_LT(movie->Object()->LocalPosition().x, 50);
  movies->Stop();
  drive.Run(3);
  EXPECT_EQ(ends, 1);
  movies->Unload();
  EXPECT_FALSE(movie);
}

}  // namespace
