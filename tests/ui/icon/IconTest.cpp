/*
 * Checks the icons for cards, heroes, rewards and small items against stored pictures and by their
 * parts. Most tests borrow icons from a manager, put them on a sheet in a logged-in player's
 * scene, fill them with a card or reward, and then look at sprites, texts, depths or touches.
 * Icons are pooled, so many checks ask whether a returned icon has shed all it was given. The last
 * test lends and returns in long rounds and looks for anything left behind.
 */
#include <set>

#include "data/cards/CardInfoController.h"
#include "data/game/Content.h"
#include "data/game/GameConst.h"
#include "data/game/Ingredient.h"
#include "data/player/UserProfile.h"
#include "data/player/UserProfileController.h"
#include "engine/platform/Window.h"
#include "engine/widgets/Panel.h"
#include "frontend2/parts/SpriteAtlassManager.h"
#include "support/Leftovers.h"
#include "support/LongPlay.h"
#include "support/Pictures.h"
#include "support/Player.h"
#include "ui/UIEventTriggerExtra.h"
#include "ui/icon/CardIconDiamond.h"
#include "ui/icon/CardIconLongManager.h"
#include "ui/icon/CardIconManager.h"
#include "ui/icon/RewardIconManager.h"
#include "ui/icon/SmallIcons.h"
#include "ui/list/ListView.h"

using namespace engine;
using Game::ContentType;
using Game::Element;

namespace {

// Stands in for a screen that listens to both kinds of card icon. The two overloads write
// different words, so `heard` shows which kind was held and in what order.
class PressedScreen : public Component, public ICardIconDelegate, public ICardIconLongDelegate {
 public:
  static const ClassInfo& Class();
  void OnCardIconLongPressed(Ref<CardIcon>) override { heard += "square "; }
  void OnCardIconLongPressed(Ref<CardIconLong>) override { heard += "tall "; }
  std::string heard;
};
DESCRIBE(PressedScreen, Component)

// A logged-in player before an empty sheet of paper.
class Icons : public testing::Test {
 protected:
  // The sheet is a member and exists before this body runs. The paper is a white texture tinted by
  // its colour, and its depth of -10 keeps it behind the icons.
  Icons() {
    auto paper = SceneObject::Create("Paper", sheet->Object())->AddComponent<SpriteWidget>();
    paper->Show(Atlas::OfTexture(Texture::White()), Texture::White()->name);
    paper->SetColor(Color::FromBytes(0xff, 0xf6, 0xe6));
    paper->SetSize(640, 1136);
    paper->SetDepth(-10);
    paper->Object()->SetLayer(8);
  }
  static Ref<Panel> MakePanel(const char* name) {
    Ref<SceneObject> object = SceneObject::Create(name, Scene::Find("UI Root"));
    object->SetLayer(8);
    return object->AddComponent<Panel>();
  }
  // Keeps the icon's local transform under its new parent and then sets the place, so the default
  // puts it in the middle of the sheet. The icon is returned so that a setup call can follow
  // directly.
  template <class Icon>
  Ref<Icon> Put(Ref<Icon> icon, Vector2 place = {}) {
    icon->Object()->SetParent(sheet->Object(), SceneObject::Keep::Local);
    icon->Object()->SetLocalPosition({place.x, place.y, 0});
    return icon;
  }
  // Gives the middle of a cell, counted row by row from the top left. Index 7 with 5 columns and a
  // height of 126 is column 2 of row 1: x = 2.5 * 630 / 5 - 315 = 0 and y = 560 - 1.5 * 126 = 371.
  static Vector2 Cell(int index, int columns, float height) {
    int row = index / columns;
    return {(static_cast<float>(index % columns) + 0.5f) * 630 / static_cast<float>(columns) - 315,
            560 - (static_cast<float>(row) + 0.5f) * height};
  }
  // Without a `maxLevel` the maximum comes from the card's own data: 1003 at level 40 reads
  // \"Lv.40/50\".
  static std::shared_ptr<Tutor> TutorOf(int32_t id, int32_t level = 1,
                                        int32_t maxLevel = Tutor::USE_INFO_STATE_VALUE) {
    return std::make_shared<Tutor>(
        Tutor::Values{.monsterId = id, .level = level, .extendedMaxLevel = maxLevel});
  }
  // The level is fixed at 7, which a later test recognises as \"Lv.7\".
  static std::shared_ptr<Hero> HeroOf(int32_t id, int tier = 1) {
    return std::make_shared<Hero>(
        Hero::Values{.monsterId = id, .tier = static_cast<Game::Tier>(tier), .level = 7});
  }
  // The type of `icon` depends on the template parameter, so `template` is needed before
  // GetComponent to parse its angle brackets.
  template <class T = SpriteWidget, class Icon>
  static Ref<T> Part(const Ref<Icon>& icon, const char* path) {
    return icon->Object()->Find(path)->template GetComponent<T>();
  }
  // Of portrait, frame, element and rarity.
  static std::vector<int> Depths(const Ref<CardIcon>& icon) {
    std::vector<int> depths;
    for (const char* path : {"BASE/Monster", "BASE/Frame", "BASE/Element", "BASE/Rank"})
      depths.push_back(Part(icon, path)->Depth());
    return depths;
  }
  // Holds for 0.6 seconds, enough for a long press, and lets go so that the next touch starts
  // afresh.
  void Hold(Vector2 place) {
    drive.Press(place);
    drive.Run(0.6);
    drive.Release(place);
  }

  static constexpr Vector2 Middle{320, 568};
  // The order of these members matters: the player needs the server, and the sheet looks up \"UI
  // Root\", so it has to come after the player. Destruction runs the other way round.
  TestServer server;
  Player player{
      server,
      {.gets = "20,1,1003 20,1,1024 40,2,1 60,1,7 61,1,2 7,3,5602 50,1,1", .state = IGameState::State::Any}};
  Drive& drive = player.GetDrive();
  Ref<Panel> sheet = MakePanel("Sheet");
  Ref<CardIconManager> cards = CardIconManager::GetInstance();
  Ref<RewardIconManager> rewards = RewardIconManager::GetInstance();
};

TEST_F(Icons, EveryCardHasItsSquarePictureAndAGridTakesNoMoreDrawCallsThanARow) {
  int count = 0, callsOfFive = 0;
  // Raises `count` with each icon, so after a call it is the number of cells in use.
  auto next = [&] { return Put(cards->Get(), Cell(count++, 5, 126)); };
  for (const auto& info : CardInfoController::GetInstance()->GetCardInfos()) {
    if (!info->isCollectable) continue;
    Ref<CardIcon> icon = next();
    icon->SetupTutor(TutorOf(info->monsterId, info->maxLevel));
    EXPECT_EQ(icon->icon()->SpriteName(), std::to_string(info->imageId()));
    // The first row is full at five. Its draw calls are noted here and compared with those of the
    // whole grid at the end.
    if (count != 5) continue;
    drive.Picture();
    callsOfFive = Window::DrawCalls();
  }
  // The loop that follows fills the grid up to 30. `next()` is evaluated before the argument, so
  // `count` is already raised there: the 27th icon gets level 40 + 5 * 1 = 45 and the 30th gets
  // 60.
  for (int32_t id : {4001, 4003}) next()->SetupHero(Hero::OfMaster(id));
  while (count < 30) next()->SetupFakeTutor(1003, 40 + 5 * (count - 26));
  EXPECT_PICTURE("icons/square", drive.Picture());
  // Two counts of zero would also be equal, so the first one has to be real.
  EXPECT_GT(callsOfFive, 0);
  // Reads the count of the picture just taken, so it has to stay behind the picture check.
  EXPECT_EQ(Window::DrawCalls(), callsOfFive);
}

TEST_F(Icons, EveryCardHasItsTallPicture) {
  int count = 0;
  auto next = [&] {
    Ref<CardIconLong> icon = Put(CardIconLongManager::GetInstance()->Get(), Cell(count++, 6, 224));
    icon->SetIconSize(84, 214);
    return icon;
  };
  for (int32_t id = 1001; id <= 1024; ++id) next()->SetupTutor(TutorOf(id, 12));
  for (int32_t id : {4001, 4003, 4999}) next()->SetupHero(HeroOf(id));
  for (bool hasButton : {false, true}) {
    Ref<CardIconLong> empty = next();
    // A card is set first so that `None` has something to take away. Only the button may remain,
    // and only if it was asked for.
    empty->SetupTutor(TutorOf(1001));
    empty->SetButtonOnEmpty(hasButton);
    empty->ShowStatus(CardIconLong::ShowType::None);
    EXPECT_FALSE(empty->GetCard());
    EXPECT_EQ(empty->button()->Object()->ActiveInScene(), hasButton);
  }
  EXPECT_PICTURE("icons/tall", drive.Picture());
}

TEST_F(Icons, EveryCardStandsWithItsBadgesAndHasAllFaces) {
  for (int i = 0; i < 35; ++i) {
    Ref<CardIconDiamond> icon = CardIconDiamondManager::GetInstance()->Get();
    // The first 24 are the tutors 1001 to 1024, the other 11 are the two heroes in turn with tiers
    // 1 to 11. The cast gives both branches the common type shared_ptr<Card>.
    icon->Setup(i < 24 ? std::shared_ptr<Card>(TutorOf(1001 + i)) : HeroOf(i % 2 ? 4001 : 4003, i - 23),
                true);
    Put(icon, Cell(i, 5, 158) - Vector2(0, 30))->SetIconSize(160);
    // Runs through the faces downwards to -1 before the final one is chosen, so a face that leaves
    // traces would spoil the picture.
    for (int face = 6; face >= -1; --face) icon->ChangeFace(face);
    icon->ChangeFace(i % 7);
  }
  EXPECT_PICTURE("icons/standing", drive.Picture());
}

TEST_F(Icons, RewardsShowTheirPictureAndAmount) {
  // A record is type, amount and id. An amount of one is left out unless `always` is set. Type 1
  // is shortened from 10000 on and rounded down, so 1999999 becomes x1M, while type 2 writes out
  // its 10000. An entry without a sprite name expects a card icon in place of the picture.
  const struct {
    const char *record, *sprite, *amount;
    bool always = false;
  } cases[] = {{"1|1|0", "0009", ""},         {"1|1|0", "0009", "x1", true},   {"1|9999|0", "0009", "x9999"},
               {"1|10000|0", "0009", "x10K"}, {"1|999999|0", "0009", "x999K"}, {"1|1999999|0", "0009", "x1M"},
               {"20|2|1004", "", "x2"},       {"2|10000|0", "0010", "x10000"}, {"30|1|4003", "", ""},
               {"100|1|3", "0063", ""},       {"3|50|0", "0008", "", true},    {"-3|50|0", "0008", ""},
               {"4|3|0", "0007", ""},         {"-30|1|2", "0002", ""},         {"12|3|0", "0011", "x15"},
               {"5|20|0", "0003", "x20"},     {"70|4|1", "0057", "x4"},        {"70|4|5", "0061", "x4"},
               {"90|2|0", "0031", "x2"},      {"60|5|8", "0048", "x5"},        {"61|5|4", "0074", "x5"},
               {"40|1|999", "0000", ""},      {"", "9999", "NullReward"}};
  // Takes every record in turn, so whatever the last reward left switched on or written would show
  // up in the next check.
  Ref<RewardIcon> reused = rewards->Get();
  for (int count = 0; auto [record, sprite, amount, always] : cases) {
    SCOPED_TRACE(record);
    Put(rewards->Get(), Cell(count++, 5, 126))->SetReward(Content::FromJson(record), always);
    reused->SetReward(Content::FromJson(record), always);
    // Either the nested card icon or the reward's own picture may be active, never both.
    bool isCard = *sprite == 0;
    EXPECT_EQ(bool(reused->Object()->GetComponentBelow<CardIcon>(true)), isCard);
    EXPECT_EQ(reused->Icon()->Object()->Active() ? reused->Icon()->SpriteName() : "", sprite);
    EXPECT_EQ(Part<Label>(reused, "Quantity")->Text(), amount);
    EXPECT_EQ(reused->Object()->Find("Effect/StarEffect")->Active(), sprite == std::string("0010"));
  }
  reused->SetReward(std::make_shared<Content>(static_cast<ContentType>(-21), 2));
  // Sprite name and amount are joined, so this equality also demands that the amount is blank.
  EXPECT_EQ(reused->Icon()->SpriteName() + Part<Label>(reused, "Quantity")->Text(), "0107");
  // The 23 records took cells 0 to 22, so the single icons go on from 23. An unknown name falls
  // back to the sprite \"9999\".
  Put(reused, Cell(23, 5, 126))->ShowFakeIcon("1234", 0);
  reused->SetStackNum(12);
  reused->SetUseNum("3");
  EXPECT_EQ(reused->Icon()->SpriteName(), "9999");

  auto ingredient = Put(IngredientIconManager::GetInstance()->Get(), Cell(24, 5, 126));
  ingredient->SetIngredientWithInfo(std::make_shared<IngredientInfo>(IngredientInfo{.ingredientId = 18}));
  EXPECT_EQ(ingredient->Object()->GetComponent<SpriteWidget>()->SpriteName(), "0002");
  Put(SkillIconManager::GetInstance()->Get(), Cell(25, 5, 126))->Setup(nullptr);
  auto team = Put(Resources::Load<Template>("TeamIcon")->Make()->GetComponent<TeamIcon>(), Cell(26, 5, 126));
  team->SetDummyText("1");
  team->SetCurrentTeamColour();
  auto row =
      Put(Resources::Load<Template>("ListItemProfile")->Make()->GetComponent<ListItemProfile>(), {0, -300});
  row->cardIcon->SetupTutor(TutorOf(1002, 9));
  row->profileName->SetText("ねこ");
  auto entry =
      Put(Resources::Load<Template>("ListItemButton")->Make()->GetComponent<ListItemButton>(), {0, -440});
  entry->icon->SetSprite("0024");
  entry->icon->SetNaturalSize();
  // The animation repeats every four seconds. Waiting for the same phase, to within a frame, makes
  // the picture repeatable.
  drive.WaitFor(
      [] { return std::abs(std::fmod(Time::Now(), 4) - 1.5) < Drive::FrameSeconds; });  // the gleam passes
  EXPECT_PICTURE("icons/rewards", drive.Picture());
}

TEST_F(Icons, WhatThePlayerOwnsHasItsOwnPictureInBothFrontEnds) {
  const UserInventory& inventory = UserProfileController::GetInstance()->localProfile()->inventory;
  auto canvas = SpriteAtlassManager::Instance();
  std::set<std::string> ids;
  for (const auto& item : inventory.GetAllItems()) {
    // Builds a content from each owned item's type and id, because the icon id is worked out there
    // for both front ends.
    Content content(Game::ConstExtensions::ToContentType(item->itemType()), 1,
                    std::to_string(item->itemId()));
    ids.insert(content.iconId());
    EXPECT_TRUE(canvas->GetItemIcon(content.iconId())) << content.iconId();
  }
  EXPECT_GE(ids.size(), 5U);
  // As many different ids as items, so no two items share a picture.
  EXPECT_EQ(ids.size(), inventory.GetAllItems().size());
  // \"0000\" is what an item with an unknown id gets, as the rewards test shows.
  EXPECT_FALSE(ids.contains("0000"));
  ASSERT_FALSE(inventory.GetAllHeroes().empty());
  for (const auto& hero : inventory.GetAllHeroes()) {
    Ref<CardIcon> icon = cards->Get();
    icon->SetupHero(hero);
    // \"BG_0\" is the background that stands in for a missing portrait.
    EXPECT_NE(icon->icon()->SpriteName(), "BG_0");
  }
  ASSERT_GE(inventory.GetAllTutors().size(), 2U);
  for (const auto& tutor : inventory.GetAllTutors()) {
    Ref<CardIcon> icon = cards->Get();
    icon->SetupTutor(tutor);
    EXPECT_EQ(icon->icon()->SpriteName(), std::to_string(tutor->monsterId()));
  }
  EXPECT_TRUE(canvas->GetCharaIcon("1001") && canvas->GetFaceDifference("1001_N"));
  // An unknown id has to come back empty, or the checks for existing pictures would prove nothing.
  EXPECT_FALSE(canvas->GetCharaIcon("9876"));
}

TEST_F(Icons, PortraitsAndLevelsOfCards) {
  // A hero's portrait name carries a letter for the element, while a short id is filled up to four
  // digits. A portrait that can't be had is reported by an atlas index of -1.
  EXPECT_EQ(cards->GetUIAtlasWithImageId(4003, false, Element::Dark).spriteName, "4003E");
  EXPECT_EQ(cards->GetUIAtlasWithImageId(1, false, Element::Dark).spriteName, "0001");
  EXPECT_EQ(cards->GetUIAtlasWithImageId(4001, false, Element::Heart).atlasIndex, -1);

  // This card's maximum is 50, and 60 after all limit breaks.
  EXPECT_EQ(CardIcon::LevelText(*TutorOf(1003, 40)), "Lv.40/50");
  // Green marks a number above the card's own 50, yellow one that has reached 60, and [-] ends a
  // colour. At level 50 of 55 only the maximum is raised, so only that is green.
  EXPECT_EQ(CardIcon::LevelText(*TutorOf(1003, 50, 55)), "Lv.50[00ff00]/55[-]");
  EXPECT_EQ(CardIcon::LevelText(*TutorOf(1003, 55, 60)), "[00ff00]Lv.55[-][ffff00]/60[-]");
  EXPECT_EQ(CardIcon::LevelText(*TutorOf(1003, 60, 60)), "[ffff00]Lv.60[-][ffff00]/60[-]");

  Ref<CardIcon> icon = Put(cards->Get());
  icon->SetupHero(HeroOf(4001));
  // An unknown card changes nothing here, so the hero's level 7 is still shown.
  icon->SetupFakeTutor(9876, 3);
  EXPECT_EQ(icon->level()->Text(), "Lv.7");
  icon->SetupCardInfo(nullptr);
  // A missing card info clears the portrait but leaves the frame of the hero that was there
  // before.
  EXPECT_EQ(icon->icon()->SpriteName() + " " + icon->elementFrame()->SpriteName(), "BG_0 HERO_FRAME_1");
  icon->SetupTutor(TutorOf(9876));
  EXPECT_EQ(icon->icon()->SpriteName(), "BG_0");
  drive.Picture();  // asks for no sprite that isn't there
}

TEST_F(Icons, AGreyMarkedIconComesBackFromThePoolAsNew) {
  Ref<CardIcon> icon = Put(cards->Get());
  icon->SetupTutor(TutorOf(1003));
  icon->SetDepth(100);
  EXPECT_EQ(Depths(icon), (std::vector{101, 110, 111, 116}));
  icon->ShowStatus(CardIcon::ShowType::Grey);
  // Grey lifts the parts to other depths, and a later `SetDepth` has to keep them lifted: the
  // frame goes from 130 to 230 when the base goes from 100 to 200.
  EXPECT_EQ(Depths(icon), (std::vector{120, 130, 131, 132}));
  icon->SetDepth(200);
  EXPECT_EQ(Depths(icon), (std::vector{221, 230, 231, 232}));
  int clicks = 0;
  // From here on the icon is changed in as many ways as possible, with click handlers of both
  // kinds, marks, size and a foreign panel for its texts. Returning it has to undo them all.
  icon->SetOnClick([&clicks](Ref<SceneObject>) { ++clicks; });
  icon->buttonExtra()->onClick.Add([&clicks] { ++clicks; });
  icon->ShowNew(true);
  icon->ShowFavourite(true);
  icon->ShowLabel(CardIcon::LabelType::InUse);
  icon->SetIconSize(60);
  icon->ButtonDisable(true);
  icon->SetFillGeometry(false);
  Ref<Panel> texts = MakePanel("Texts");
  icon->SetUILabelPanel(texts);
  drive.Tap(Middle);
  cards->Return(icon);
  // Returned twice on purpose. If the pool took it in twice, two borrowers would get the same
  // icon, which the check for a different one below would catch.
  cards->Return(icon);
  // Destroyed only after the return, so the icon must have taken its texts back from the panel by
  // then.
  Destroy(texts->Object());

  ASSERT_EQ(Put(cards->Get()), icon);
  EXPECT_NE(cards->Get(), icon);
  EXPECT_FALSE(icon->GetCard());
  icon->SetupFakeTutor(1008, 3);
  drive.Tap(Middle);
  // Covers both taps: the first met a disabled button, the second an icon whose handlers should be
  // gone.
  EXPECT_EQ(clicks, 0);
  drive.Run(0.3);
  Image used = drive.Picture();
  // Hidden so that an icon not used before can take its place; the two pictures must match in
  // every pixel.
  icon->Object()->SetActive(false);
  Put(cards->Get())->SetupFakeTutor(1008, 3);
  EXPECT_TRUE(drive.Picture().pixels == used.pixels);
}

TEST_F(Icons, AnIconThatLostItsTextsOrItsLifeIsNotLentAgain) {
  Ref<CardIcon> robbed = Put(cards->Get()), gone = Put(cards->Get());
  Ref<Panel> texts = MakePanel("Texts");
  robbed->SetUILabelPanel(texts);
  // Here the panel goes while it still holds the icon's texts, so the icon loses them for good.
  // The pool has to pass over this icon and over the one that no longer exists.
  Destroy(texts->Object());
  Destroy(gone->Object());
  cards->Return(robbed);
  cards->Return(gone);
  drive.Frame();
  Put(cards->Get())->SetupTutor(TutorOf(1001));
  // The level text is seen only if the icon just lent still has its labels.
  EXPECT_TRUE(player.Sees("Lv.1/30", 0.1));
}

TEST_F(Icons, TapsAndLongPressesReachTheScreenUnlessTheIconIsOff) {
  auto screen = sheet->Object()->AddComponent<PressedScreen>();
  Ref<CardIcon> icon = Put(cards->Get());
  icon->SetupTutor(TutorOf(1001));
  icon->cardIconDelegate = screen;
  icon->buttonExtra()->onClick.Add([screen] { screen->heard += "tap "; });
  drive.Tap(Middle);
  drive.Press(Middle);
  drive.Run(0.6);
  // Checked while the finger is still down, so the long press is reported during the hold and not
  // on release.
  EXPECT_EQ(screen->heard, "tap square ");
  drive.Release(Middle);
  screen->heard = "";
  icon->ButtonDisable(true);
  drive.Tap(Middle);
  Hold(Middle);
  EXPECT_EQ(screen->heard, "");
  // Given back so that it doesn't lie over the tall icon, which is put in the same place.
  cards->Return(icon);

  Ref<CardIconLong> tall = Put(CardIconLongManager::GetInstance()->Get());
  tall->cardIconDelegate = screen;
  Ref<RewardIcon> reward = Put(rewards->Get());  // a card among rewards keeps no touch from what is behind it
  reward->SetDepth(100);
  reward->SetReward(Content::FromJson("20|1|1001"));
  Hold(Middle);
  EXPECT_EQ(screen->heard, "tall ");
}

TEST_F(Icons, TextsTakeTurnsEveryTwoSeconds) {
  Ref<CardIcon> icon = Put(cards->Get());
  icon->SetEventBonus(12.5f);
  EXPECT_EQ(Part<Label>(icon, "LABEL/EventBonus")->Text(), "+12.5%");
  // The texts share a cycle of four seconds, with turns of two. A quarter of a second after a turn
  // begins or before it ends, alpha is 0.7071, the sine of 45 degrees, which fits a fade of half a
  // second. Without an event the level stays at 1 and only the status comes and goes.
  const struct {
    bool hasEvent;
    double time;
    float level, bonus, status;
  } cases[] = {{false, 1, 1, 0, 0},
               {false, 2.25, 1, 0, 0.7071f},
               {true, 0.25, 0.7071f, 0, 0},
               {true, 1.75, 0.7071f, 0, 0},
               {true, 3, 0, 1, 1}};
  for (auto [hasEvent, time, level, bonus, status] : cases) {
    cards->SetHavingEvent(hasEvent);
    // Waits until the clock is close to the wanted phase and applies the alphas right then, before
    // another frame can move it on.
    drive.WaitFor(
        [now = time] { return std::abs(std::fmod(Time::Now(), 4) - now) < Drive::FrameSeconds * 0.6; });
    cards->SwitchTextAnimation({icon});
    EXPECT_NEAR(icon->level()->Alpha(), level, 0.03) << time;
    EXPECT_NEAR(Part<Label>(icon, "LABEL/EventBonus")->Alpha(), bonus, 0.03) << time;
    EXPECT_NEAR(Part<Label>(icon, "LABEL/InUse")->Alpha(), status, 0.03) << time;
  }
  // The event is still on and the level had faded to 0 a moment ago. Without a bonus there is
  // nothing to alternate with, so it must be fully visible.
  icon->SetEventBonus(0);
  drive.Frame();
  cards->SwitchTextAnimation({icon});
  EXPECT_EQ(icon->level()->Alpha(), 1);
}

TEST_F(Icons, ADiamondsStarsFlareUpDieDownAndRest) {
  Ref<RewardIcon> icon = Put(rewards->Get());
  icon->SetReward(Content::FromJson("2|5|0"));
  Ref<SpriteWidget> star = Part(icon, "Effect/StarEffect/0");
  // The three looks at the star come 1.4, 1.65 and 2.15 seconds after the reward is set: fully
  // bright, shrinking, and gone.
  drive.Run(1.2 + 0.2);
  EXPECT_NEAR(star->Alpha(), 1, 0.02);
  drive.Run(0.25);
  EXPECT_NEAR(star->Object()->LocalScale().x, 0.875, 0.08);
  drive.Run(0.5);
  EXPECT_EQ(star->Alpha(), 0);
}

TEST_F(Icons, AnIconThatIsSwitchedOffBeforeItIsShownIsDimmed) {
  // Puts an icon that has been shown once back into the pool, so that the test also meets icons
  // with a past.
  cards->Return(Put(cards->Get()));
  Ref<CardIcon> icon = cards->Get();
  icon->SetupTutor(TutorOf(1001));
  // Disabled before it has a place on the sheet. The dimming must not depend on being shown at
  // that moment, and half grey has to be there once it is.
  icon->ButtonDisable(true);
  Put(icon);
  drive.Run(0.3);
  EXPECT_EQ(icon->icon()->GetColor(), Color(0.5f, 0.5f, 0.5f));
  cards->Return(icon);
  Put(cards->Get())->SetupTutor(TutorOf(1001));
  EXPECT_EQ(icon->icon()->GetColor(), Color::White);
}

TEST_F(Icons, AListOfProfilesFillsTheIconsOfItsRowsEvenWhileItIsHidden) {
  auto list = ListPrefab::CreatePrefab<ListItemProfile, int>(
      600, 900, Resources::Load<Template>("ListItemProfile")->Root(), {1001},
      [](Ref<ListItemProfile> row, const int& id) { row->cardIcon->SetupTutor(TutorOf(id, id - 1000)); }, {});
  // The rows are refilled while the list is inactive, so filling can't rely on frames or on active
  // objects. Row 2 gets card 1005 at level 1005 - 1000 = 5.
  Put(list)->Object()->SetActive(false);
  list->RefreshListWithData(std::vector{1001, 1002, 1005});
  list->Object()->SetActive(true);
  EXPECT_TRUE(player.Sees("Lv.5/30", 0.1));
  EXPECT_EQ(list->GetShowItems().at(2)->GetComponentBelow<CardIcon>(true)->icon()->SpriteName(), "1005");
}

TEST_F(Icons, PoolsLendInTheirOrderAndGrowOrRunDry) {
  std::vector<Ref<RewardIcon>> lent;
  for (int i = 0; i < 60; ++i) lent.push_back(Put(rewards->Get()));
  // One icon still waits in the cache after 60 loans, so this pool grows on demand.
  EXPECT_EQ(rewards->Object()->Find("RewardIconCacheRoot")->ChildCount(), 1);
  for (const auto& icon : lent) rewards->Return(icon);
  // Takes the icon that was never lent. The returned ones queue behind it in the order they came
  // back, so the next is `lent[0]`.
  rewards->Get();
  EXPECT_EQ(rewards->Get(), lent[0]);

  for (int i = 0; i < 51; ++i) EXPECT_TRUE(SkillIconManager::GetInstance()->Get());
  // This pool doesn't grow: 35 loans succeed and the 36th yields nothing, so callers have to
  // expect an empty reference.
  for (int i = 0; i < 36; ++i) EXPECT_EQ(bool(IngredientIconManager::GetInstance()->Get()), i < 35);
}

using IconsLongPlay = Icons;

// The alias gives the long test a suite name of its own, with the same fixture, so it can be
// selected separately.
TEST_F(IconsLongPlay, LendingLeavesNothingBehind) {
  // Odd rounds lend a reward that holds a card, even ones diamonds with their stars. The card icon
  // also gets a handler, grey and a disabled button, all of which have to go again on return.
  auto lend = [this](int round) {
    Ref<RewardIcon> reward = Put(rewards->Get());
    reward->SetReward(Content::FromJson(round % 2 ? "20|1|1004" : "2|5|0"));
    Ref<CardIcon> card = Put(cards->Get());
    card->SetupTutor(TutorOf(1001 + round % 24));
    card->buttonExtra()->onClick.Add([] {});
    card->ShowStatus(CardIcon::ShowType::Grey);
    card->ButtonDisable(true);
    drive.Frame();
    rewards->Return(reward);
    cards->Return(card);
  };
  // The first 100 rounds let pools and caches reach their working size before the count starts;
  // otherwise their first growth would look like a leak.
  for (int round = 0; round < 100; ++round) lend(round);
  drive.Run(1);
  Leftovers leftovers;
  for (int round = 0; round < PlaySize(200, 10'000); ++round) lend(round);
  drive.Run(1);
  EXPECT_TRUE(leftovers.AreNone());
}

}  // namespace
