/*
 * Plays the screens that show a single card and checks what a player would see there. Each test
 * starts a TestServer, logs in a Collector, opens a view with a card and then taps, types or waits
 * before it reads labels, toggles, animation names or pictures. The cards come from the player's
 * inventory or are built on the spot from a record string, which needs no entry on the server.
 * Nearly every step is followed by Settles, because views, figures and replies arrive later than
 * the call that asks for them. Tests that compare pictures pass true as the Collector's last
 * argument.
 */
#include <gmock/gmock.h>

#include "app/state/GameStateController.h"
#include "battle/presentation/monsters/SpineMonsterManager.h"
#include "battle/presentation/monsters/SpineMonsterPosition.h"
#include "data/cards/Gallery.h"
#include "engine/animation/SkeletonAnimation.h"
#include "engine/canvas/CanvasToggle.h"
#include "frontend2/cards/CharaTopView.h"
#include "frontend2/cards/CharactorView.h"
#include "screens/cards/Collector.h"
#include "screens/cards/detail/FavouriteIconView.h"
#include "screens/cards/detail/HeroCardView.h"
#include "screens/cards/detail/PassiveSkillPrefab.h"
#include "screens/cards/detail/TutorCardView.h"
#include "server/logic/UserCardLogic.h"
#include "support/Pictures.h"
#include "ui/icon/CardIconManager.h"

namespace {

using engine::Ref;
using testing::ElementsAre;

// Ten characters, but thirty bytes in UTF-8, so a length check that counted bytes would treat it
// quite differently. Both naming tests expect it back uncut.
constexpr const char* LongestName = "あいうえおかきくけこ";

// The tutor has to be in the player's inventory even when it is shown as a friend's, since the
// card is looked up there and isFriend merely changes how the view treats it. It settles before
// returning, so callers can read the card at once.
void ShowTutor(Collector& player, uint32_t id, bool isFriend = false) {
  CardCanvasView::Open<CharactorView>()->TutorSeting(Collector::Cards().GetTutor(id), isFriend);
  player.Settles();
}

// For toggles that are on the open card now: the result of Find is used without a check.
bool IsOn(const std::string& toggle) {
  return Collector::Find("Card/" + toggle)->GetComponent<engine::CanvasToggle>()->On();
}

// Figures are scene objects named after their monster id, so "1009" finds the figure of tutor
// 1009. The name read is that of the animation now playing on track 0.
std::string AnimationOf(const std::string& figure) {
  return Collector::Find(figure)->GetComponent<engine::SkeletonAnimation>()->Current(0)->Name();
}

TEST(CardDetails, TheCanvasShowsEachSideOfACard) {
  TestServer server;
  Collector player(server, {.gets = "20,1,1008 20,1,1026", .levels = "1008:60"}, true);
  CharaTopView::Open();
  player.Settles();
  EXPECT_PICTURE("cards/top", player.Picture());

  ShowTutor(player, 1008);
  // The 1Lv is not the card's own level, for .levels has put 1008 at 60.
  EXPECT_EQ(player.Reads("Card/Catcher"), "こわす 1Lv");
  EXPECT_PICTURE("cards/detail_status", player.Picture());
  ShowTutor(player, 1026);
  player.Taps("スキル");
  player.Settles();
  EXPECT_EQ(player.Reads("Skill/Effect"), "4");
  EXPECT_PICTURE("cards/detail_skill", player.Picture());
  ShowTutor(player, 1009, true);
  player.Taps("パッシブ");
  player.Settles();
  EXPECT_EQ(player.Reads("AbilityContents/Title"), "じょうぶな体1  レベル  1");
  // Whatever would lock, mark, raise or sell the card has to be missing for a friend's. The tutor
  // is the player's own 1009, so the flag alone must take these parts away.
  for (const char* gone : {"Lock", "Like", "Help", "Buttons/Level", "Buttons/Sell"})
    EXPECT_FALSE(player.Find(std::string("Card/") + gone)) << gone;
  EXPECT_PICTURE("cards/detail_of_a_friend", player.Picture());

  CardCanvasView::Open<CharactorView>()->HeroSeting(player.Cards().GetHero(1), false);
  player.Settles();
  // The name is sent by the Return key, then checked in the inventory rather than in the input
  // field. Belongings begins each card with its name, so the restart at the end also shows that
  // the server has kept it.
  player.TypesInto("Card/Name", LongestName);
  player.GetDrive().PressKey(engine::Key::Return);
  player.Settles();
  EXPECT_EQ(player.Cards().GetHero(1)->name(), LongestName);
  EXPECT_PICTURE("cards/detail_of_a_hero", player.Picture());
  player.ExpectsTheSameAfterARestart();
}

TEST(CardDetails, ALookForHeroesSaysSo) {
  TestServer server;
  Collector player(server, {.gets = "20,1,1025"}, true);
  ShowTutor(player, 1025);
  EXPECT_TRUE(player.Sees("このすがたになれる", 0));
  // A card that serves as a look can't be raised, sold or lent, so the buttons for that must be
  // absent and not just disabled.
  for (const char* useless : {"Help", "Buttons/Level", "Buttons/Limit", "Buttons/Skill", "Buttons/Sell"})
    EXPECT_FALSE(player.Find(std::string("Card/") + useless)) << useless;
  EXPECT_PICTURE("cards/detail_of_a_look", player.Picture());
}

TEST(CardDetails, AHeroWhoLooksLikeATutorHasTheUsualShot) {
  TestServer server;
  Collector player(server, {}, true);
  // The second field of the record is the look, here 1002 from the tutors' range, where other
  // heroes in these tests have 4001 or 4003. Such a hero must still read as having the normal
  // shot.
  auto hero = Hero::FromJson("2|1002|リコ|1|0|600|106|106|1|132|307||||||0|0|1|50|1|1");
  CardCanvasView::Open<CharactorView>()->HeroSeting(hero, true);
  player.Settles();
  EXPECT_EQ(player.Reads("Card/Catcher"), "ノーマル");
}

TEST(CardDetails, ALongPressOpensThemAndTheirMarksAreKept) {
  TestServer server;
  Collector player(server, {});
  Ref<CardIcon> icon = CardIconManager::GetInstance()->Get();
  // The icon comes from a shared manager and has no place on the screen, so it is hung below the
  // top view. Keeping its local place puts it in the middle, which the drive addresses as (320,
  // 568), and the high depth keeps it above the view's own widgets.
  icon->Object()->SetParent(CV::ViewController::GetInstance()->topView()->Object(),
                            engine::SceneObject::Keep::Local);
  icon->SetDepth(900);
  icon->SetupTutor(player.Cards().GetTutor(1009));
  player.GetDrive().Press({320, 568});
  // The finger has to stay down for a while to count as a long press, which is why Press and
  // Release are separate calls here instead of one Tap.
  player.Waits(0.6);
  player.GetDrive().Release({320, 568});
  player.Settles();
  ASSERT_TRUE(player.Find("CharactorView"));

  player.Touches("Card/Lock");
  EXPECT_TRUE(player.Cards().GetTutor(1009)->IsProtected());
  // The second tap would switch an ordinary toggle off. These two must stay on, because the
  // profile has to name one favourite and one helper card.
  for (const char* choice : {"Like", "Help"})
    for (int tap = 0; tap < 2; ++tap) {
      player.Touches(std::string("Card/") + choice);
      EXPECT_TRUE(IsOn(choice)) << "there is always one";
    }
  EXPECT_EQ(LocalPlayer::Profile().FavoriteCardID(), 1009u);
  EXPECT_EQ(LocalPlayer::Profile().HelperCardID(), 1009u);
  // The waits are short because sound and attack end by themselves. The toggle must be on soon
  // after the tap, the figure must be attacking just after its own tap, and two seconds later the
  // toggle has to be off without being touched.
  player.Touches("Card/Sound", 0.3);
  EXPECT_TRUE(IsOn("Sound"));
  player.Touches("Card/FigureButton", 0.1);
  EXPECT_EQ(AnimationOf("1009"), "attack");
  player.Waits(2);
  EXPECT_FALSE(IsOn("Sound"));

  // Read while the card is still open. The card lies over the ViewController's views without being
  // one of them, so Back must close the card and leave the same view on top.
  std::string beneath = player.Screen();
  player.GetDrive().PressKey(engine::Key::Back);
  player.Settles();
  EXPECT_FALSE(player.Find("CharactorView"));
  EXPECT_FALSE(player.Find("KOVA_Mask"));
  EXPECT_EQ(player.Screen(), beneath);
  EXPECT_TRUE(SpineMonsterManager::GetInstance()->IsMonsterCachedWithMonsterId(1009));

  // It closes before its figure has come.
  Ref<CharactorView> hasty = CardCanvasView::Open<CharactorView>();
  hasty->TutorSeting(player.Cards().GetTutor(1013), false);
  // Nothing is awaited between setting the tutor and leaving, so the figure finishes loading when
  // its view is already gone. It must then end up in the manager's cache and not as a stray object
  // named 1013 on the screen.
  hasty->Exit();
  player.Settles();
  EXPECT_FALSE(player.Find("1013"));
  EXPECT_TRUE(SpineMonsterManager::GetInstance()->IsMonsterCachedWithMonsterId(1013));
}

TEST(CardDetails, ARefusedNameChangesNothing) {
  TestServer server;
  Collector player(server, {});
  const std::string name = player.Cards().GetHero(1)->name();
  CardCanvasView::Open<CharactorView>()->HeroSeting(player.Cards().GetHero(1), false);
  player.Settles();
  // The bar separates the fields of a card's record, as in the strings given to Hero::FromJson, so
  // it can't be part of a name. After the message is closed the hero must have its old name, and
  // Back must still close the card.
  player.TypesInto("Card/Name", "a|b");
  player.GetDrive().PressKey(engine::Key::Return);
  player.Settles();
  player.Taps("OK");
  player.Settles();
  EXPECT_EQ(player.Cards().GetHero(1)->name(), name);
  player.GetDrive().PressKey(engine::Key::Back);
  player.Settles();
  EXPECT_FALSE(player.Find("CharactorView"));
  EXPECT_EQ(player.Screen(), "TeamMainView");
}

TEST(CardDetails, TheirSellButtonLeadsToTheSale) {
  TestServer server;
  Collector player(server, {});
  CharaTopView::Open();
  ShowTutor(player, 1009);
  // The button belongs to the canvas card, while the sale is a view of the ViewController. The
  // card has to go by itself, or it would cover the inventory it leads to.
  player.Touches("Card/Buttons/Sell");
  EXPECT_EQ(CV::ViewController::GetInstance()->topView()->Object()->Name(), "TutorInventoryView");
  EXPECT_FALSE(player.Find("Card/Close"));
}

TEST(CardDetails, TheCharacterTopStaysInItsTab) {
  TestServer server;
  Collector player(server, {});
  CharaTopView::Open();
  ShowTutor(player, 1009);
  // Closing the card must uncover the character top and not take it along. The top goes when the
  // game changes to another state, even if nobody has closed it.
  player.Touches("Card/Close");
  EXPECT_TRUE(CharaTopView::IsOpen());
  CV::GameStateController::GetInstance()->RunState(IGameState::State::MyPageMainState);  // as a link does
  player.Settles();
  EXPECT_FALSE(CharaTopView::IsOpen());
}

TEST(CardDetails, ThePageOfATutor) {
  TestServer server;
  Collector player(server, {}, true);
  // The tenth field, 280, is the value the page must show in ACTIVESKL_STATUS_TXT.
  auto tutor = Tutor::FromJson("1004|0|12|0|60|1140|157|127|100|280|0|120|1|1004|0|104|303,331");
  TutorCardView::OpenCardView(tutor, {}, {}, true);
  player.Settles();
  EXPECT_EQ(player.Reads("ACTIVESKL_STATUS_TXT"), "280");
  EXPECT_EQ(player.Find("CHARA_STATUS_BAR04_REF")->GetComponent<engine::Widget>()->Width(), 139);
  EXPECT_PICTURE("cards/tutor_page", player.Picture());
  player.Touches("BTN_BOOKMARK");
  EXPECT_TRUE(UserCardLogic::GetInstance()->IsFavourite(tutor.get()));
  player.Taps("スキル");
  player.Settles();
  EXPECT_PICTURE("cards/tutor_page_skills", player.Picture());
  player.GetDrive().PressKey(engine::Key::Back);
  player.Settles();

  // A gallery entry the player doesn't own can be looked at but not used: the bookmark must not
  // stick, and a tap on the figure must leave it idle. The wait of 0.1 seconds is short enough
  // that an attack would still be playing when the name is read.
  auto unknown = std::make_shared<GalleryTutor>(1016, 1, 1016);
  unknown->SetOwned(false);
  TutorCardView::OpenCardView(unknown, {}, {}, true);
  player.Settles();
  player.Touches("BTN_BOOKMARK");
  player.Touches("CHAR_BASE", 0.1);
  EXPECT_FALSE(UserCardLogic::GetInstance()->IsFavourite(unknown.get()));
  EXPECT_EQ(AnimationOf("1016"), "idle");
  // The page before was left on its skill tab. That choice must not carry over to the next tutor.
  EXPECT_TRUE(player.Find("ACTIVESKL_STATUS_TXT")) << "it opens on its first tab again";
}

TEST(CardDetails, ThePageOfAHero) {
  TestServer server;
  Collector player(server, {}, true);
  std::shared_ptr<Hero> hero = player.Cards().GetHero(1);
  // Nine skills, one more than a page of plates holds: the first page shows eight and the swipe
  // below brings the ninth alone.
  hero->SetPassiveSkills({301, 473, 304, 474, 307, 321, 322, 323, 490});
  hero->SetFavouriteIcon(Game::FavouriteIcon::sword);
  HeroCardView::OpenCardView(hero, {{"IsGrowthEnd", false}}, {}, true);
  player.Settles();
  player.Touches("NAME/TXT");
  player.TypesInto("DialogInput(Clone)", LongestName);
  player.Taps("OK");
  player.Settles();
  EXPECT_EQ(player.Reads("NAME/TXT"), LongestName);
  EXPECT_PICTURE("cards/hero_page", player.Picture());
  // Starting from the sword, the first tap takes the mark off and the second sets the star. The
  // sword does not come back.
  for (auto icon : {Game::FavouriteIcon::none, Game::FavouriteIcon::star}) {
    player.Touches("BTN_BOOKMARK");
    EXPECT_EQ(hero->GetFavouriteIcon(), icon);
  }

  player.Taps("パッシブ");
  player.Settles();
  // Collects the texts afresh on each call, since a swipe changes which plates are there.
  auto plates = [] {
    std::vector<std::string> names;
    for (const auto& label :
         Collector::Find("PassiveSkillPrefab(Clone)")->GetComponentsBelow<engine::Label>())
      names.push_back(label->Text());
    return names;
  };
  ASSERT_EQ(plates().size(), 8u);
  EXPECT_EQ(plates()[1], "きらきら宝石");
  EXPECT_EQ(plates()[2], "じょうぶな体1");
  // The popup is there as long as the finger is, so the picture is taken between Press and
  // Release. Once the finger is lifted it must be gone without any wait.
  player.GetDrive().Press({536, 274});
  player.Waits(0.5);
  EXPECT_PICTURE("cards/hero_page_passives", player.Picture());
  player.GetDrive().Release({536, 274});
  EXPECT_FALSE(player.Find("POPUP"));
  // The first swipe reaches the last page. The second has nowhere to go and must leave the same
  // single plate.
  for (int swipe = 0; swipe < 2; ++swipe) {
    player.GetDrive().Drag({500, 274}, {100, 274}, 0.15);
    player.Settles();
    EXPECT_THAT(plates(), ElementsAre("ゆげのハーモニー"));
  }
}

TEST(CardDetails, AHeroWhoHasJustBeenRaisedCountsUpItsTier) {
  TestServer server;
  Collector player(server, {}, true);
  // The name looks like one of the colour tags that labels understand, such as [00ff00]. The
  // question at the end must show it letter by letter instead of swallowing it.
  auto hero = Hero::FromJson("7|4003|[ff0000]|3|250|900|80|70|2|132|307|1001,5||||||1200|1|30|1|1");
  Ref<HeroCardView> page;
  // The transition starts from the callback that hands over the view. The reference is kept in
  // page, because the test asks it later whether the animation is still running.
  HeroCardView::OpenCardView(
      hero, {{"IsGrowthEnd", true}},
      [&page](Ref<HeroCardView> view) {
        (page = view)->GrowthEndTransition(engine::SceneObject::Create("EFFECT"));
      },
      false);  // its figure comes later
  // The time is chosen to land in the middle of the transition. Back must do nothing then: the old
  // tier is still shown afterwards. A higher tier has a smaller number, so counting up goes from
  // TIER_7 to TIER_6.
  player.Settles(3.9);
  player.GetDrive().PressKey(engine::Key::Back);
  EXPECT_TRUE(player.Find("TIER_7"));
  EXPECT_PICTURE("cards/hero_page_tier", player.Picture());
  ASSERT_TRUE(player.GetDrive().WaitFor([&] { return !page->isAnimation(); }, 3));
  EXPECT_TRUE(player.Find("TIER_6"));
  const auto figure = page->Object()->GetComponentBelow<engine::SkeletonAnimation>();
  // The transition moves the figure, so once it ends the figure must rest at the offset that
  // belongs to look 4003.
  const engine::Vector3 place = SpineMonsterPosition::GetOffset(4003)->GetCardOffset();
  EXPECT_NEAR(figure->Object()->LocalPosition().x, place.x, 0.1);
  EXPECT_NEAR(figure->Object()->LocalPosition().y, place.y, 0.1);
  player.Touches("FRONT/PANEL/confirmButton");
  EXPECT_TRUE(player.Sees("「[ff0000]」が育ちました！\n友だちにも見せますか？"));
  player.Taps("シェア");
  EXPECT_TRUE(player.Sees("ここでは、シェアできません。"));
  player.Taps("OK");
  player.Settles();
  EXPECT_EQ(CV::GameStateController::GetInstance()->rootState(), IGameState::State::MyPageMainState);
}

TEST(CardDetails, AMarkIsChosenOrTakenOff) {
  using enum Game::FavouriteIcon;
  TestServer server;
  Collector player(server, {}, true);
  std::vector<Game::FavouriteIcon> told;
  // Both rounds open with the shield and touch the sword. OK reports the sword, while the other
  // button reports none, whatever was touched before. The picture is taken while told is empty,
  // which is the first round.
  for (const char* button : {"OK", "はずす"}) {
    CV::ViewController::GetInstance()->PushView(
        "FavouriteIconView",
        {{"Icon", shield},
         {"callback", FavouriteIconView::Chosen([&](auto icon) { told.push_back(icon); })}});
    player.Settles();
    player.Touches("BTN_SWORD");
    if (told.empty()) EXPECT_PICTURE("cards/marks", player.Picture());
    player.Taps(button);
    player.Settles();
  }
  EXPECT_THAT(told, ElementsAre(sword, none));
  EXPECT_NE(player.Screen(), "FavouriteIconView");
}

}  // namespace
