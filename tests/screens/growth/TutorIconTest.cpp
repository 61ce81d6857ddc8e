/*
 * Sets up one tutor's icon again and again with changed scores, friendship and gender, and checks
 * which sprites it picks and which marks it hides.
 */
#include "screens/growth/Raiser.h"
#include "screens/growth/round/GrowthTutorIcon.h"

namespace {

TEST(RunTutorIcon, ItShowsHowCloseATutorIs) {
  TestServer server;
  Raiser player(server);
  player.Begins(1);
  GrowthTutorIcon& icon = *Raiser::View()->Object()->GetComponentsBelow<GrowthTutorIcon>(true).at(0);
  const std::shared_ptr<GrowthTutor> tutor = Raiser::Run().GetTutorAtIndex(0);
  // The empty bar's sprite gives the full width, against which the filled bar is measured.
  const int full = static_cast<int>(icon.scoreEmpty->GetSprite()->size.x);
  for (const auto& [score, word] : {std::pair(0, "COOL"),
                                    {29, "COOL"},
                                    {30, "FRIEND"},
                                    {69, "FRIEND"},
                                    {70, "CLOSE"},
                                    {99, "CLOSE"},
                                    {100, "MAX"}}) {
    // The scores lie on both sides of each step, at 30, 70 and 100. The width is cut to a whole
    // number after multiplying, so 29 gives full * 29 / 100.
    tutor->SetScore(score);
    icon.SetupGrowthTutor(tutor, false, 0);
    EXPECT_EQ(icon.scoreBar->SpriteName(), std::string("B_ICONBAR_IMG_") + word) << score;
    EXPECT_EQ(icon.scoreBar->Width(), full * score / 100);
    EXPECT_FALSE(icon.imgLove->Object()->Active());
  }

  tutor->SetIsGirlFriend(true);
  // The mark depends on both genders: the same as the tutor's gives FRIEND, the other gives LOVE.
  Raiser::Hero().gender = tutor->gender();
  icon.SetupGrowthTutor(tutor, true, 0.5f);
  EXPECT_EQ(icon.imgLove->SpriteName(), "B_ICON_IMG_FRIEND");
  EXPECT_EQ(icon.upTween->Phase(), 0.5f);
  Raiser::Hero().gender = tutor->gender() == Game::Gender::Male ? Game::Gender::Female : Game::Gender::Male;
  icon.SetupGrowthTutor(tutor, true, 0);
  EXPECT_EQ(icon.imgLove->SpriteName(), "B_ICON_IMG_LOVE");

  // The marks were in use just before, so this shows that an icon used again without a tutor
  // clears them.
  icon.SetupNoneTutor();
  for (const auto& mark : {icon.upIcon, icon.scoreBar, icon.imgLove}) EXPECT_FALSE(mark->Object()->Active());
}

}  // namespace
