/*
 * Plays the card-drawing show on its own, from a made-up result instead of a paid draw, and checks
 * its stages, its pictures and what a tap, a skip or the back key does to it. Start creates the
 * player and must come before Begin, which pushes the view and waits for the first stage. A test
 * then alternates taps with waits for the next stage, because what a tap does depends on the
 * stage. Leave taps the finished show away and so makes room for another Begin in the same test.
 */
#include <gmock/gmock.h>

#include "battle/presentation/Stage.h"
#include "data/cards/CardInfoController.h"
#include "screens/shop/Shopper.h"
#include "screens/shop/gacha/DrawOrder.h"

namespace {

using engine::Image;
using engine::Ref;
using engine::SceneObject;
using Cards = std::vector<uint32_t>;
using Step = Shopper::Stage;

const Cards Ten{1005, 1002, 1007, 1010, 1013, 1020, 1021, 1015, 1018, 1012};

class GachaShow : public testing::Test {
 protected:
  void Start(bool draws) { player.emplace(server, Player::LoggedIn{.phone = {.draws = draws}}); }

  // Pushes the show by itself. Chance decides on disguises: it begins anew until there are as many as wished.
  void Begin(const std::vector<Cards>& packs, const Cards& newCards, int disguises = -1) {
    auto result = std::make_shared<LuckyDraw::DrawCardResult>();
    result->drawedTutorId = packs;
    result->newTutorId = newCards;
    // Disguises are decided from the random seed while the show is set up, so each try seeds first
    // and then pushes. A show with the wrong count is popped, home must be on top again, and the
    // next seed follows. Only a match or a failed assertion ends the loop, so the packs must be
    // able to give the wished count.
    for (uint32_t seed = 1;; ++seed) {
      engine::Random::Seed(seed);
      CV::ViewController::GetInstance()->PushView(
          "DrawGachaView",
          {{"DrawCardResult", result}, {"callback", engine::Action<>([this] { ++endings; })}});
      ASSERT_TRUE(player->Reaches(Step::Enter));
      if (disguises < 0 || std::ranges::count_if(Show()->Pages(), &GachaPage::IsDisguised) == disguises)
        break;
      CV::ViewController::GetInstance()->PopView();
      ASSERT_TRUE(player->IsAt("MyPageMainView"));
    }
    // The rest of the show starts from the same seed whichever try matched, so the pictures don't
    // depend on the number of tries.
    engine::Random::Seed(1);
    player->Waits(1.2);
  }
  void Leave() {
    ASSERT_TRUE(player->Reaches(Step::WaitLeave));
    Tap();
    ASSERT_TRUE(player->IsAt("MyPageMainView"));
    player->Waits(1.1);
  }

  static Ref<GachaPerformance> Show() { return Shopper::Show(); }
  static Ref<SceneObject> Part(const std::string& path) { return Show()->Object()->Find(path); }
  void Tap() { player->GetDrive().Tap(engine::Vector2{320, 500}); }
  Image Film(std::initializer_list<double> times) { return Strip(player->GetDrive(), times); }

  // Declared before the player, which is built on it: members are destroyed in reverse order, so
  // the server goes last.
  TestServer server;
  std::optional<Shopper> player;
  int endings = 0;
};

TEST_F(GachaShow, TenCardsStageByStage) {
  Start(true);
  Begin({Ten}, {1005, 1002, 1007, 1020}, 2);
  EXPECT_PICTURE("gacha/book", player->Picture());
  Tap();
  EXPECT_PICTURE("gacha/opening", Film({0.3, 0.6, 1.05, 1.5}));
  ASSERT_TRUE(player->Reaches(Step::WaitTapToShow));
  EXPECT_PICTURE("gacha/rank_up", Film({0.8, 2.1, 2.45, 2.7}));
  player->Waits(2);
  EXPECT_PICTURE("gacha/pages", player->Picture());

  Tap();
  // One turn for each of the four new cards; the word only names the picture. The tap that ends a
  // turn calls up the next card, and the fourth one starts the turning that is filmed below.
  for (const char* rarity : {"n", "r", "sr", "ur"}) {
    ASSERT_TRUE(player->Reaches(Step::ShowingNewCard_1));
    EXPECT_PICTURE(std::string("gacha/new_") + rarity, Film({0.3, 0.8, 2.2}));
    EXPECT_EQ(Show()->CurrentState(), Step::WaitNewCardBack);
    Tap();
  }
  EXPECT_PICTURE("gacha/turning", Film({0.25, 0.6, 0.95, 1.3}));
  player->Waits(1);
  EXPECT_PICTURE("gacha/cards", player->Picture());
  Leave();
  EXPECT_EQ(endings, 1);
}

TEST_F(GachaShow, OneCardStageByStage) {
  Start(true);
  Begin({{1016}}, {}, 1);
  Tap();
  ASSERT_TRUE(player->Reaches(Step::WaitTapToShow));
  EXPECT_PICTURE("gacha/one_page", Film({0.1, 2.5, 3.3}));
  Tap();
  EXPECT_PICTURE("gacha/one_card", Film({0.2, 0.4, 1.5}));
  Tap();
  EXPECT_PICTURE("gacha/leaving", Film({0.15, 0.35}));
}

TEST_F(GachaShow, ASkipAtAnyStageEndsWithAllPagesOpenAndNoNewCard) {
  Start(true);
  std::vector<Image> ends;
  const struct {
    Step stage;
    double after;
  } skips[] = {{Step::WaitOpenCard, 0.3},
               {Step::WaitOpenCard, 1.3},
               {Step::WaitTapToShow, 2.6},
               {Step::ShowCard, 0.5}};
  for (const auto& [stage, after] : skips) {
    Begin({{Ten.begin(), Ten.begin() + 5}, {Ten.begin() + 5, Ten.end()}}, {1012});
    Tap();
    // ShowCard lies behind a tap at WaitTapToShow; the other stages come without it.
    if (stage == Step::ShowCard && player->Reaches(Step::WaitTapToShow)) Tap();
    ASSERT_TRUE(player->Reaches(stage));
    player->Waits(after);
    player->GetDrive().Tap("Skip Btn");
    player->Waits(2.5);
    EXPECT_EQ(Show()->CurrentState(), Step::WaitLeave);
    for (size_t i = 0; i < Ten.size(); ++i) EXPECT_EQ(Show()->Pages()[i].Card().monsterId, Ten[i]);
    ends.push_back(player->Picture());
    Leave();
  }
  EXPECT_PICTURE("gacha/skipped", Strip(ends));
  EXPECT_EQ(endings, 4);
}

TEST_F(GachaShow, CommonCardsPromiseNothingAndANewOneIsPresentedOnce) {
  Start(false);
  // 1002 is new and drawn twice. Were it presented again, the show would stop at a second new card
  // and Leave would not find WaitLeave.
  Begin({{1002, 1001, 1002}}, {1002});
  player->GoesBack();
  Tap();
  ASSERT_TRUE(player->Reaches(Step::WaitTapToShow));
  player->Waits(1);
  for (const char* sign : {"Gacha/Book/book_open_gold", "Gacha/Book/book_open_rainbow",
                           "Gacha/Book/book_shine", "Gacha/Page_01/page_particle_gold", "gacha_meisuke"})
    EXPECT_FALSE(Part(sign)->Active()) << sign;

  Tap();
  ASSERT_TRUE(player->Reaches(Step::ShowingNewCard_1));
  Tap();
  EXPECT_TRUE(player->Reaches(Step::WaitNewCardBack)) << "a tap doesn't cut the entrance short";
  EXPECT_TRUE(player->Sees("ケロン", 0));
  Tap();
  Leave();
}

TEST_F(GachaShow, ALookForHeroesIsNoNewCompanion) {
  Start(true);
  Begin({{1025}}, {1025});
  Tap();
  ASSERT_TRUE(player->Reaches(Step::WaitTapToShow));
  Tap();
  ASSERT_TRUE(player->Reaches(Step::WaitNewCardBack));
  EXPECT_TRUE(player->Sees("このすがたになれる", 0));
  EXPECT_PICTURE("gacha/new_look", player->Picture());
}

TEST_F(GachaShow, ASkipThatIsLetGoOverANewCardComesTooLate) {
  Start(false);
  Begin({{1002, 1001}}, {1002});
  Tap();
  ASSERT_TRUE(player->Reaches(Step::WaitTapToShow));
  Tap();
  const engine::Vector2 skip = player->GetDrive().PlaceOf("Skip Btn").value();
  // The finger goes down before the new card and is lifted over it. The release must not skip, so
  // the card still waits for its own tap.
  player->GetDrive().Press(skip);
  ASSERT_TRUE(player->Reaches(Step::ShowingNewCard_1));
  player->GetDrive().Release(skip);
  ASSERT_TRUE(player->Reaches(Step::WaitNewCardBack));
  Tap();
  Leave();
}

TEST_F(GachaShow, EveryTutorFitsTheViewOfANewCard) {
  Start(false);
  Cards all;
  for (const auto& card : CardInfoController::GetInstance()->GetCardInfos())
    if (card->isCollectable) all.push_back(static_cast<uint32_t>(card->monsterId));
  for (size_t first = 0; first < all.size(); first += 10) {
    // Batches of ten, the last one possibly shorter: 23 cards would give 0 to 9, 10 to 19 and 20
    // to 22. All of a batch count as new, so each stops the show.
    Cards cards(all.begin() + first, all.begin() + std::min(first + 10, all.size()));
    Begin({cards}, cards);
    Tap();
    ASSERT_TRUE(player->Reaches(Step::WaitTapToShow));
    for (uint32_t card : cards) {
      Tap();
      ASSERT_TRUE(player->Reaches(Step::WaitNewCardBack));
      auto figure = Part("Camera_NewCard/NewCard/Character/UR01")->GetComponentBelow<engine::MeshRenderer>();
      engine::Bounds bounds = figure->GetBounds();
      engine::Vector3 low = Show()->Object()->LocalPoint(bounds.min),
                      high = Show()->Object()->LocalPoint(bounds.max);
      EXPECT_TRUE(low.x > -320 && high.x < 320 && low.y > -280 && high.y < 340) << card;
    }
    Tap();
    Leave();
  }
}

TEST_F(GachaShow, ThePreviewPlaysByItself) {
  Start(false);
  player->Opens("GachaPerformance");
  ASSERT_TRUE(player->Reaches(Step::Enter));
  EXPECT_EQ(Show()->Pages().size(), GachaPerformance::card_page_max);
  Tap();
  EXPECT_TRUE(player->Reaches(Step::WaitTapToShow));
}

}  // namespace
