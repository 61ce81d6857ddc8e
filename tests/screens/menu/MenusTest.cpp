// The header's menu, the profiles, the settings and the small screens around them.
#include <gmock/gmock.h>

#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "data/game/SettingLinks.h"
#include "data/player/FriendCardItem.h"
#include "data/player/PortfolioReplies.h"
#include "data/player/UserPortfolio.h"
#include "engine/platform/Device.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/InputField.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/account/TwitterEventHandler.h"
#include "frontend2/items/UseItemIcon.h"
#include "frontend2/menu/MenuContents.h"
#include "frontend2/menu/ProfileContents.h"
#include "frontend2/parts/ScrollContent.h"
#include "frontend2/parts/TextContents.h"
#include "screens/cards/CardScreens.h"
#include "screens/menu/home/MyPageMainView.h"
#include "screens/menu/profile/PlayerInfoView3.h"
#include "screens/menu/settings/SettingPreferenceView.h"
#include "server/API.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserSettingLogic.h"
#include "server/logic/UserTeamLogic.h"
#include "support/Leftovers.h"
#include "support/LongPlay.h"
#include "support/Player.h"
#include "support/RestlessPlayer.h"
#include "support/TopDialog.h"
#include "ui/icon/CardIcon.h"

using engine::Action;
using engine::Ref;
using engine::Scene;
using LocalPlayer::Profile;
using Server::Json::GetPortfolioJson;
using testing::ElementsAre;
using testing::EndsWith;
using testing::HasSubstr;

namespace {

// Scene path of the button that opens the menu. Tests also look it up to tell whether the header
// is on screen at all: it is gone once play is back at the title.
constexpr const char* MenuButton = "Header/Band/Menu";

// Drives a whole game against a test server. Most helpers end in Settle, so a test can look at the
// scene on the next line. Begin has to come first, because the other helpers reach through the
// player it makes.
class Menus : public testing::Test {
 protected:
  // Starts the game for one player. Whatever the server should already hold at login has to be set
  // before this call, as the tests with server.Set do. It may be called again after a reset to log
  // in somebody else on the same server.
  void Begin(const Player::LoggedIn& who = {}) {
    player.emplace(server, who);
    Settle();
  }
  void Settle() { player->Waits(1.2); }  // dialogs have popped in, and sparkles have gone
  void Tap(const std::string& path) {
    player->GetDrive().Tap(path);
    Settle();
  }
  // Looks for the button in the dialog on top, while Tap takes a path in the scene. A label such
  // as LABEL_OK may occur in several dialogs, so the one on top decides.
  void Press(const std::string& button) {
    TopDialog::Press(player->GetDrive(), button);
    Settle();
  }
  void Back() {
    player->GetDrive().PressKey(engine::Key::Back);
    Settle();
  }
  void Open(const std::string& screen) {
    player->Opens(screen);
    Settle();
  }
  // Goes straight to the view controller, so a test can hand over a layout and callbacks of its
  // own. Open goes through the player and takes only a name.
  void Push(const char* view, const CV::ViewOptions& options) {
    CV::ViewController::GetInstance()->PushView(view, options);
    Settle();
  }
  // Into an input of the first front end's dialog on top, in place of what stands there.
  void Type(size_t input, const std::string& text) {
    // Inputs count from 0 in the order the dialog lists them; at() throws for an index beyond the
    // last one.
    auto field = DialogOrder::Top()->GetComponentsBelow<engine::InputField>().at(input);
    // The tap gives the field the focus, so the typed text lands there; emptying it afterwards
    // keeps the new text from joining the old.
    player->GetDrive().Tap(*engine::TouchReceiver::PointOn(*field->Object()));
    field->SetValue("");
    player->Types(text);
  }
  // In the grid on top.
  void Pick(int32_t monsterId) {
    for (const auto& icon :
         CV::ViewController::GetInstance()->topView()->Object()->GetComponentsBelow<CardIcon>()) {
      // Empty places have an icon without a card, so the card is checked before its id is read.
      if (!icon->GetCard() || icon->GetCard()->monsterId() != monsterId) continue;
      player->GetDrive().Tap(*engine::TouchReceiver::PointOn(*icon->button()->Object()));
      // Returns at the first match: the tap may replace the very view whose icons are being
      // walked. The longer wait leaves time for the answer and for the page to go.
      return player->Waits(3);
    }
    // Ends Pick alone, not the test that called it, so later checks of that test still run and may
    // fail as well.
    FAIL() << "no card " << monsterId << " in " << TopView();
  }
  // Puts a single piece of contents into a dialog of its own, so a test can fill it by hand
  // without the screen that usually shows it.
  static Ref<engine::SceneObject> PushContents(const char* contents) {
    return KOVA_Manager::Instance()->DialogPush("みほん", "")->SetUpDialog(Load(contents));
  }
  static std::shared_ptr<engine::Template> Load(const char* name) {
    return CV::ResourceManager::GetInstance()->Load(name);
  }
  static std::string TopView() { return CV::ViewController::GetInstance()->topView()->Object()->Name(); }
  static Ref<CardIcon> IconIn(const std::string& frame) {
    return Scene::Find(frame + "/ICON_FRAME")->GetComponentBelow<CardIcon>();
  }
  // Null for a place that shows no card; tests use this to tell an empty favourite or helper from
  // a chosen one.
  static std::shared_ptr<Card> CardIn(const std::string& frame) { return IconIn(frame)->GetCard(); }

  TestServer server;
  // Declared after the server, so it is destroyed before it. Being optional, it can be made after
  // the server is prepared, and replaced within a test.
  std::optional<Player> player;
};

// ---- The header's menu

TEST_F(Menus, EveryEntryLeadsSomewhere) {
  Begin();
  Tap(MenuButton);
  EXPECT_PICTURE("menu/menu", player->Picture());
  Tap("MenuContents/Credits");
  EXPECT_THAT(TopDialog::Text(), HasSubstr("M PLUS 1"));
  EXPECT_PICTURE("menu/credits", player->Picture());
  Press("LABEL_OK");
  // Tapped without opening the menu again: the credits lay over it, and closing them uncovers it.
  // Support, by contrast, closes the menu, so the header's button is needed once more after it.
  Tap("MenuContents/Link");
  EXPECT_THAT(TopDialog::Text(), HasSubstr("連携すると"));
  Press("LABEL_CANCEL");
  Tap("MenuContents/Support");
  EXPECT_FALSE(Scene::Find("MenuContents"));
  EXPECT_FALSE(Scene::Find("SupportContents/ClearCache"));
  Press("LABEL_OK");

  Tap(MenuButton);
  Tap("MenuContents/HandOver");
  EXPECT_THAT(TopDialog::Text(), HasSubstr(Profile().keyCode));
  Press("LABEL_CANCEL");
  Tap(MenuButton);
  // Takes the link away for one tap, which must then open no page. The menu stays open meanwhile,
  // so the second tap, with the link back in place, needs no new opening.
  auto terms = std::exchange(UserProfile::loginData()->settingLinks.termOfServices, nullptr);
  Tap("MenuContents/Terms");
  EXPECT_THAT(engine::Device::OpenedLinks(), ElementsAre());
  UserProfile::loginData()->settingLinks.termOfServices = terms;
  Tap("MenuContents/Terms");
  EXPECT_THAT(engine::Device::OpenedLinks(), ElementsAre(EndsWith("terms.html")));

  Tap(MenuButton);
  Tap("MenuContents/Items");
  EXPECT_TRUE(Scene::Find("ItemListView"));
  Tap(MenuButton);
  Tap("MenuContents/Title");
  Press("LABEL_OK");
  // Going to the title clears the screen, the menu and the header together. The steps after it
  // prove that one can log in again from there.
  EXPECT_FALSE(Scene::Find("ItemListView") || Scene::Find("MenuContents") || Scene::Find(MenuButton));
  player->TapsThroughTitle();
  EXPECT_TRUE(player->PassesLoginActions());
  EXPECT_EQ(TopView(), "MyPageMainView");
}

TEST_F(Menus, TheItemListOpensNeitherWithoutATeamNorOnANewDay) {
  Begin({.phone = {.draws = false}});
  UserTeamLogic& teams = *UserTeamLogic::GetInstance();
  // Empties the first place of the team being edited, which is enough for the item list to be
  // refused with a message.
  teams.EnterEditTeam();
  teams.currentEditUserHeroTeam()->SetCardUidAtIndex(0, 0);
  Tap(MenuButton);
  Tap("MenuContents/Items");
  EXPECT_THAT(TopDialog::Text(), HasSubstr(Common::Locale::Get("UI_G02_04")));
  Press("LABEL_OK");
  // Drops the edit, so the team is whole again and the second half of the test depends on the new
  // day alone.
  teams.CancelTeamEdit();
  teams.ExitEditTeam();

  // One day in seconds. The menu is still open beneath the closed message, so its entry can be
  // tapped at once; the tap now leads through the login actions rather than to the list.
  player->Sleeps(86400);
  Tap("MenuContents/Items");
  EXPECT_TRUE(player->PassesLoginActions());
  EXPECT_FALSE(Scene::Find("ItemListView") || Scene::Find("MenuContents"));
}

TEST_F(Menus, ANewNameAndIntroductionAreKeptAndSeenByOthers) {
  // The two ids in cleared are what the records page later counts as "2".
  Begin({.cleared = "1011 1012", .user = {{"exp", "4"}}});
  Tap(MenuButton);
  Tap("MenuContents/Profile");
  // The bracketed colour is part of the name: it has to come back from the server letter for
  // letter.
  player->TypesInto("Profile/Name", "[ff0000]もも");
  player->GetDrive().PressKey(engine::Key::Return);
  player->TypesInto("Profile/Introduction", "よろしくね！まいにち、おひるねのあとに遊んでいます。");
  player->GetDrive().PressKey(engine::Key::Return);
  Settle();
  EXPECT_PICTURE("menu/profile", player->Picture());
  Tap("Profile/Copy");
  EXPECT_EQ(engine::Input::Clipboard(), "00000001");
  Press("LABEL_OK");
  Tap("Tabs/Data");
  EXPECT_EQ(Scene::FindComponent<ProfileContents>()->Story_Value->Text(), "2");
  EXPECT_PICTURE("menu/records", player->Picture());
  // Starts the game anew, so the name checked next comes from what was kept and not from the
  // dialog that was just edited.
  player->StartLoggedIn();
  EXPECT_EQ(Profile().username(), "[ff0000]もも");

  // Only the player goes; the server stays and still knows the first one. The second player can
  // therefore ask for the profile of uid 1.
  player.reset();
  Begin({.name = "いぬ"});
  const FriendCardItem other("1|もも|7|1001|100|20|30|5|20|1|10|1001|1|2|1");
  GetPortfolioJson reply;
  // The reply arrives later through the callback, which writes into the local variable; it must be
  // there before the contents are filled, hence the wait.
  API::UserGetProfile(other.uid, [&](const GetPortfolioJson& json) { reply = json; });
  Settle();
  auto contents = PushContents("ProfileContents")->GetComponent<ProfileContents>();
  contents->OtherUserSeting(other, reply);
  Settle();
  EXPECT_TRUE(player->Sees("よろしくね！", 0));
  EXPECT_EQ(contents->PlayerID->Text(), "1");
  EXPECT_PICTURE("menu/friend", player->Picture());
  // In one's own profile a tap on the name starts editing. In somebody else's the field must not
  // take the focus.
  player->GetDrive().Tap(*engine::TouchReceiver::PointOn(*contents->UserName->Object()));
  EXPECT_FALSE(contents->UserName->HasFocus());
}

TEST_F(Menus, ARefusedNameIsToldAndChangesNothing) {
  Begin({.phone = {.draws = false}});
  const std::string name = Profile().username();
  Tap(MenuButton);
  Tap("MenuContents/Profile");
  // The name contains the sign that parts the fields of a record, as in the friend records of this
  // file.
  player->TypesInto("Profile/Name", "a|b");
  player->GetDrive().PressKey(engine::Key::Return);
  Settle();
  EXPECT_THAT(TopDialog::Text(), HasSubstr(Common::Locale::Get("SUB_ERR_MSG_140")));
  Press("LABEL_OK");
  EXPECT_EQ(Profile().username(), name);
  EXPECT_EQ(Scene::FindComponent<ProfileContents>()->UserName->Value(), "a|b") << "it can be mended";
}

TEST_F(Menus, TheCalendarCanBeLookedAtAgain) {
  Begin({.phone = {.draws = false}});
  const int32_t coins = Profile().coins();
  Tap(MenuButton);
  Scene::FindComponent<MenuContents>()->Showlogbo();
  player->Waits(3);
  EXPECT_TRUE(Scene::Find("LoginDailyBonusView"));
  // A tap on a bare point, not on a button, is enough to send the calendar away.
  player->GetDrive().Tap({200, 300});
  player->Waits(3);
  EXPECT_EQ(TopView(), "MyPageMainView");
  // Looking at the calendar again must not pay out its bonus a second time.
  EXPECT_EQ(Profile().coins(), coins);
}

TEST(FriendCardItem, ReadsRecordsOfFifteenFieldsAndMore) {
  // Fifteen fields, the fewest a record may have. A 16th is the last login and a 17th the
  // favourite mark.
  const std::string card = "5|もも|7|1001|100|20|30|5|20|1|10|1001|11|12,13|2";
  const struct {
    std::string record;
    bool isValid;
    int64_t lastLogin;
    bool isFavourite;
  } cases[] = {{card, true, 0, false},
               {card + "|1700000000.5", true, 1700000000, false},
               {card + "|9|1|more", true, 9, true},
               {card + "|9|true", true, 9, false},
               {card.substr(0, card.rfind('|')), false, 0, false},
               {"0" + card.substr(1), false, 0, false},
               {"", false, 0, false}};
  for (const auto& expected : cases) {
    const FriendCardItem item(expected.record);
    EXPECT_EQ(item.IsValid(), expected.isValid) << expected.record;
    EXPECT_EQ(item.last_unix_time, expected.lastLogin) << expected.record;
    EXPECT_EQ(item.favorite, expected.isFavourite) << expected.record;
  }
  // The 14th field is a list of its own, parted by commas: "12,13" gives two skills.
  EXPECT_THAT(FriendCardItem(card).pskillIDs, ElementsAre(12, 13));
}

TEST_F(Menus, RowsForOtherDialogsShowWhatTheyAreGiven) {
  Begin();
  auto list = PushContents("ScrollContent")->GetComponent<ScrollContent>();
  list->Resize(600, 900);
  using enum DramaController::LogType;
  // Only the first entry spells out std::pair. The element type is taken from it, and the braced
  // entries are converted to it.
  for (const auto& [type, text] :
       {std::pair(name, "リト"), {content, "いっしょに行こう！"}, {dividingLine, ""}})
    list->CreateChild(Load("LogContent"))->GetComponent<LogDialogContent>()->Init({type, text});
  // The name is shared by all rows rather than held by one. The content and the dividing line made
  // after the name row must leave it as it is.
  EXPECT_EQ(*LogDialogContent::CharaName, "リト");
  int taps = 0;
  auto offer = list->CreateChild(Load("UseItem"))->GetComponent<UseItemIcon>();
  offer->Init("0010", "スタミナをぜんぶ回復する。", "夢石 x 50", {}, {}, {}, [&] { ++taps; });
  Settle();
  Tap("UseItem");
  EXPECT_EQ(taps, 1);
  EXPECT_PICTURE("menu/rows", player->Picture());
}

// ---- Settings

TEST_F(Menus, BothSettingsAreHeardAtOnceAndKept) {
  Begin();
  Tap(MenuButton);
  Tap("MenuContents/Settings");
  Tap("ConfigContents/Music/Mute");
  EXPECT_TRUE(SoundManager::GetInstance()->GetMuteBackgroundMusic());
  EXPECT_PICTURE("menu/settings", player->Picture());
  Press("LABEL_OK");

  Open("SettingPreferenceView");
  // A tap on a slider sets it to the place touched, so its middle gives about 0.5; the small
  // tolerance allows for the exact point hit.
  Tap("UI_J04_3/SLIDER_BOT");  // its middle
  EXPECT_NEAR(SoundManager::GetInstance()->SfxVolume(), 0.5, 0.02);
  // The middle of this slider is read back as speed 2 after the restart.
  Tap("UI_J04_9/SLIDER_BOT");
  Tap("UI_J04_15/FRAME");
  EXPECT_FALSE(UserSettingLogic::GetInstance()->GetLowFpsModeEnabled()) << "not before it closes";
  EXPECT_PICTURE("menu/preferences", player->Picture());
  // Closing the screen is what applies the low frame rate. The sounds, in contrast, follow each
  // change at once.
  Back();
  EXPECT_EQ(TopView(), "MyPageMainView");
  Open("SettingPreferenceView");
  // Muted with the screen left open, so the restart shows that this is kept without closing it.
  // Muting leaves the volume alone: 0.5 and "not enabled" are read back side by side.
  Tap("UI_J04_3/MUTE");

  player->StartLoggedIn();  // the game is closed over them
  const UserSettingLogic& settings = *UserSettingLogic::GetInstance();
  EXPECT_TRUE(SoundManager::GetInstance()->GetMuteBackgroundMusic());
  EXPECT_NEAR(settings.GetSeVolume(), 0.5, 0.02);
  EXPECT_FALSE(settings.GetSeEnabled());
  EXPECT_EQ(settings.GetGrowthDramaFastSpeed(), 2);
  EXPECT_TRUE(settings.GetLowFpsModeEnabled());

  Tap(MenuButton);
  Tap("MenuContents/Settings");
  // The finger goes down and is not lifted before the restart, so the value must be kept at the
  // touch and not first at the release.
  player->GetDrive().Press("ConfigContents/Voices/Slider");
  player->StartLoggedIn();  // beneath a finger
  EXPECT_NEAR(UserSettingLogic::GetInstance()->GetVOVolume(), 0.5, 0.02);
}

TEST_F(Menus, TheSettingsOfABattleOfferARetreat) {
  Begin();
  int resumed = 0, quit = 0;
  // Both callbacks only count, and the same options serve each screen below, so the totals run on
  // through the whole test.
  const CV::ViewOptions options{{"Layout", SettingPreferenceView::Layout::gamePlay},
                                {"OKCB", Action<>([&] { ++resumed; })},
                                {"QuitGameCB", Action<>([&] { ++quit; })}};
  Push("SettingPreferenceView", options);
  Press("UI_J04_8");
  Press("LABEL_CANCEL");  // the settings again
  Press("UI_J04_8");
  Press("LABEL_OK");
  // Cancelling the question returned to the settings without resuming the battle; confirming it
  // quit once and closed the screen.
  EXPECT_EQ(std::pair(resumed, quit), std::pair(0, 1));
  EXPECT_EQ(TopView(), "MyPageMainView");

  // Leaving by Back undoes the mute, while OK keeps it. Both ways resume the battle, which makes
  // two by the end of the loop.
  for (bool confirms : {false, true}) {
    Push("GPSettingPreferenceView", options);
    if (confirms) EXPECT_PICTURE("menu/battle_preferences", player->Picture());
    Tap("UI_J04_2/MUTE");
    confirms ? Press("LABEL_OK") : Back();
    EXPECT_EQ(SoundManager::GetInstance()->GetMuteBackgroundMusic(), confirms);
    EXPECT_EQ(UserSettingLogic::GetInstance()->GetBgmEnabled(), !confirms);
    // Since the callback here merely counts, the view is still there after its dialog has closed
    // and has to be popped by hand.
    CV::ViewController::GetInstance()->PopView();
    Settle();
  }
  EXPECT_EQ(resumed, 2);

  Push("GPSettingPreferenceView", options);
  Press("UI_J04_8");
  EXPECT_EQ(resumed, 2) << "the battle waits for the answer";
  Press("LABEL_CANCEL");
  // In this layout, declining the retreat goes straight back to the battle and not to the
  // settings, so the third resume is counted.
  EXPECT_EQ(resumed, 3);
  CV::ViewController::GetInstance()->PopView();
  Settle();

  // Switching screens while the settings are open. The first kind keeps the change: music was off
  // after the loop above, and the tap turns it on. The battle's kind takes the change back, so
  // music stays on. In both cases the sound heard has to match the stored setting.
  for (const char* screen : {"SettingPreferenceView", "GPSettingPreferenceView"}) {
    const bool wasEnabled = UserSettingLogic::GetInstance()->GetBgmEnabled();
    Push(screen, options);
    Tap("UI_J04_2/MUTE");
    CV::ViewController::GetInstance()->SwitchView("MyPageMainView");
    Settle();
    EXPECT_FALSE(DialogOrder::Top()) << "it leaves with its screen";
    const bool isEnabled = UserSettingLogic::GetInstance()->GetBgmEnabled();
    EXPECT_EQ(isEnabled != wasEnabled, screen == std::string("SettingPreferenceView"));
    EXPECT_EQ(SoundManager::GetInstance()->GetMuteBackgroundMusic(), !isEnabled) << screen;
  }
  EXPECT_EQ(std::pair(resumed, quit), std::pair(3, 1)) << "the battle has gone, too";
}

TEST_F(Menus, TheSettingsMenuSetsThePasswordAndTheLink) {
  Begin({.opens = "SettingMenuView"});
  EXPECT_PICTURE("menu/settings_menu", player->Picture());
  Press("UI_J03_05");
  EXPECT_PICTURE("menu/credits_view", player->Picture());
  Back();

  // Takes the last button of the dialog on top for the one that confirms. It is looked up at each
  // call, because the dialogs change between the checks.
  auto mayConfirm = [] { return DialogOrder::Top()->GetComponentsBelow<engine::Button>().back()->Enabled(); };
  Press("UI_J05_37");
  // Six characters, but the hyphen does not count; "abc123" below has six that do and is accepted.
  Type(1, "abc-12");
  EXPECT_FALSE(mayConfirm()) << "five letters and digits";
  Type(1, "abc123");
  Press("LABEL_OK");
  EXPECT_TRUE(Profile().hasKeyCodePassword);
  Press("LABEL_OK");
  // Set by hand so that the picture is the same in each run.
  Profile().keyCode = "4GF57Y6HH4HAVM7E";  // the server draws it by chance
  Press("UI_J05_37");
  EXPECT_PICTURE("menu/hand_over", player->Picture());
  // With a password set, the dialog has one more input. The password just chosen is refused as its
  // own successor, and one more digit makes it acceptable.
  Type(1, "abc123");
  Type(2, "abc123");
  EXPECT_FALSE(mayConfirm());
  Type(2, "abc1234");
  EXPECT_TRUE(mayConfirm());
  Press("UI_J05_57");
  EXPECT_EQ(engine::Input::Clipboard(), Profile().keyCode);
  Press("LABEL_OK");
  Press("LABEL_CANCEL");

  // Stands in for the exchange of a PIN for a token: "1234" succeeds and any other PIN yields
  // nothing, so both answers can be seen without the network.
  TwitterEventHandler::Instance()->client.accessToken = [](const std::string& pin) {
    return pin == "1234" ? std::optional(TwitterClient::AccessToken{"token", "secret", "neko"})
                         : std::nullopt;
  };
  // The wrong PIN comes first, so the loop ends with the account linked, which undoing the link
  // further down depends on.
  for (const auto& [pin, answer] : {std::pair("1", "失敗しました"), {"1234", "完了しました"}}) {
    Press("TWITTER_OPTION_TITLE");
    Press("LABEL_OK");
    Type(0, pin);
    Press("LABEL_OK");
    EXPECT_THAT(TopDialog::Text(), HasSubstr(answer));
    Press("LABEL_OK");
  }
  Back();
  EXPECT_EQ(TopView(), "MyPageMainView");
  Open("SettingMenuView");
  Press("TWITTER_BIND_CANCEL");
  Press("LABEL_OK");
  EXPECT_FALSE(Profile().IsTwitterConnect);
  Press("LABEL_OK");

  Open("SettingMenuView");
  Press("UI_J03_02");
  Press("LABEL_OK");
  EXPECT_TRUE(player->Sees(Player::Notice));
  // This entry leads back to the title's notice, with neither header nor dialog left over.
  EXPECT_FALSE(Scene::Find(MenuButton) || DialogOrder::Top());
}

TEST_F(Menus, SmallScreensShowTheirDialogAndLeaveWithIt) {
  Begin({.opens = "SettingGrowthItemView"});
  EXPECT_THAT(TopDialog::Text(), HasSubstr("おやつのつつみ"));
  Tap("BTN_Item2");
  // Tapping a place without an item leaves the text of the item chosen before.
  Tap("BTN_Item7");  // an empty one
  EXPECT_THAT(TopDialog::Text(), HasSubstr("四つ葉のおまもり"));
  EXPECT_PICTURE("menu/growth_items", player->Picture());
  Press("LABEL_OK");
  Open("StatementView");
  EXPECT_PICTURE("menu/statement", player->Picture());
  Back();
  Open("SocialLinkView");
  Press("おしらせ");
  EXPECT_THAT(engine::Device::OpenedLinks(), ElementsAre(EndsWith("news.html")));
  EXPECT_PICTURE("menu/links", player->Picture());
  Press("LABEL_OK");
  EXPECT_EQ(TopView(), "MyPageMainView");
}

// ---- The profiles of widgets

TEST_F(Menus, TheProfileDialogsChangeTextsAndShowTheMostUsedCards) {
  server.Set("portfolio.tutorUsed", "1005,12|1003,7|1001,3");
  server.Set("portfolio.heroUsed", "1,15");
  Begin({.user = {{"favoriteCharacter", "1,2"}}, .opens = "PlayerInfoView"});
  EXPECT_TRUE(CardIn("FAVORITE")->IsHero());
  EXPECT_FALSE(CardIn("HELPER"));
  EXPECT_TRUE(player->Sees("未設定", 0));
  Tap("BTN_CHANGENAME");
  EXPECT_PICTURE("profile/name", player->Picture());
  // Eleven characters are typed and ten are kept: the last one is cut off without an error.
  Type(0, "あいうえおかきくけこさ");
  Press("LABEL_OK");
  EXPECT_EQ(Profile().username(), "あいうえおかきくけこ");
  Tap("BTN_MESSAGE");
  Type(0, "[00ff00]こんにちは");
  Press("LABEL_OK");
  Tap("BTN_HELPER");
  // Goes back from the page of cards without choosing one. The dialog it covered must return in
  // working order, which opening the page again proves.
  Tap("Header/Band/Back");  // a page that covers a dialog has its header
  Tap("BTN_HELPER");
  Pick(1005);
  EXPECT_EQ(Profile().HelperCardID(), 1005);
  EXPECT_PICTURE("profile/dialog", player->Picture());
  Tap("BTN_FAVORITE");
  Pick(4001);
  EXPECT_EQ(CardIn("FAVORITE")->monsterId(), 4001);
  Press("LABEL_OK");

  Open("PlayerInfoView2");
  EXPECT_PICTURE("profile/portfolio", player->Picture());
  // One drag does not reach the end of the page, so four follow each other.
  for (int i = 0; i < 4; ++i) player->GetDrive().Drag({200, 350}, {200, 800});
  player->Waits(2);  // it glides to its end
  EXPECT_PICTURE("profile/most_used", player->Picture());
  auto icons = DialogOrder::Top()->GetComponentsBelow<CardIcon>();
  ASSERT_EQ(icons.size(), 10);
  // Places without a card still have an icon, so there are ten icons but only three cards.
  EXPECT_EQ(std::ranges::count_if(icons, [](const auto& icon) { return icon->GetCard() != nullptr; }), 3);
  player->GetDrive().Tap(*engine::TouchReceiver::PointOn(*icons[1]->button()->Object()));
  Settle();
  EXPECT_THAT(TopDialog::Text(), HasSubstr("バトルの回数"));
}

TEST_F(Menus, BackClosesACardsDetailsBeforeTheDialogThatShowsIt) {
  Begin({.user = {{"favoriteCharacter", "1,2"}}, .opens = "PlayerInfoView"});
  const auto details = [] { return bool(Scene::Find("CharactorView")); };
  for (const bool closesByKey : {true, false}) {
    const auto card = engine::TouchReceiver::PointOn(*IconIn("FAVORITE")->button()->Object());
    // Stops the test here if the card cannot be touched, as the point is dereferenced right below.
    ASSERT_TRUE(card);
    player->GetDrive().Press(*card);
    // Holding the card down, rather than tapping it, opens its details.
    player->Waits(0.6);
    player->GetDrive().Release(*card);
    Settle();
    ASSERT_TRUE(details());
    closesByKey ? Back() : player->GetDrive().Tap("Card/Close");
    Settle();
    EXPECT_FALSE(details());
    // The dialog beneath has to survive both ways of closing the details; only the Back after the
    // loop may close it.
    EXPECT_THAT(TopDialog::Text(), HasSubstr("名前"));
  }
  Back();
  EXPECT_EQ(TopDialog::Text(), "");
}

TEST_F(Menus, AHeroIsCalledInADialogAsThePlayerHasWrittenIt) {
  server.Set("portfolio.heroUsed", "1,15");
  Begin({.phone = {.draws = false}});
  // The hero gets a name that looks like a colour mark, to tell literal text from marked text.
  CardScreens::Rename(*Profile().inventory.GetHero(1), "[FF0000]あか", {});
  Open("PlayerInfoView2");
  for (int i = 0; i < 4; ++i) player->GetDrive().Drag({200, 350}, {200, 800});
  Settle();
  auto icons = DialogOrder::Top()->GetComponentsBelow<CardIcon>();
  auto hero = std::ranges::find_if(
      icons, [](const auto& icon) { return icon->GetCard() && icon->GetCard()->IsHero(); });
  player->GetDrive().Tap(*engine::TouchReceiver::PointOn(*(*hero)->button()->Object()));
  Settle();
  auto texts = DialogOrder::Top()->GetComponentsBelow<engine::Label>();
  auto name = std::ranges::find(texts, "[FF0000]あか", [](const auto& label) { return label->Text(); });
  ASSERT_NE(name, texts.end());
  // The label must not read marks, or the brackets would vanish and colour the rest of the name.
  EXPECT_FALSE((*name)->Marks());
}

TEST_F(Menus, TheOptionHubAndItsProfileLeadToEachOther) {
  Begin({.user = {{"exp", "4"}, {"helperCharacter", "1005,1"}}});
  Open("MyPageMainState");  // the history leads back only to its second state
  Open("OptionMainState");
  EXPECT_PICTURE("profile/hub", player->Picture());
  Tap("BTN_ITEM");
  EXPECT_EQ(TopView(), "ItemInventoryView");
  Back();
  Tap("BTN_PROFILE");
  EXPECT_TRUE(player->Sees("00000001", 0));
  // What is missing to the next level is the experience required less the 4 given at the start.
  EXPECT_TRUE(player->Sees("1        あと" + std::to_string(Profile().reqexp() - 4), 0));
  EXPECT_PICTURE("profile/own", player->Picture());
  player->GetDrive().Drag({200, 500}, {200, 800});
  Settle();
  // Makes the first save of a helper fail. The card shown must then stay as it was, and the same
  // choice succeeds the second time because the fault is used up.
  server.Set("fault", "respond:0,170 user/save_helper_character 1");
  Tap("BTN_HELPER");
  Pick(1009);
  EXPECT_NE(CardIn("HELPER")->monsterId(), 1009);
  EXPECT_TRUE(player->Sees("(ERR: 170)", 0));
  Press("LABEL_OK");
  Tap("BTN_HELPER");
  Pick(1009);
  EXPECT_EQ(CardIn("HELPER")->monsterId(), 1009);
  Tap("BTN_FAVORITE");
  Pick(4001);
  EXPECT_EQ(TopView(), "PlayerInfoView3");
  EXPECT_EQ(CardIn("FAVORITE")->monsterId(), 4001);
  Tap("BTN_CLOSE");
  EXPECT_EQ(TopView(), "OptionMainView");
  Back();
  EXPECT_EQ(TopView(), "MyPageMainView");
}

TEST_F(Menus, AnotherPlayersCardsLeaveOnesOwnAsTheyAre) {
  Begin();
  const FriendCardItem other("9|もも|7|1001|100|20|30|5|20|1|10|1001|1|2|1");
  // Copied before the other profile is opened. The player owns card 1001 too, and the other
  // player's 1001 carries skill 131, so a mix-up of the two would show here.
  const auto ownSkills = Profile().inventory.GetTutor(1001)->activeSkillIds();
  GetPortfolioJson reply;
  reply.data.uid = "9";
  reply.data.maxCombo = reply.data.maxDamage = reply.data.bubbleCollect = reply.data.tutorAlbumCount = "12";
  reply.data.favoriteCharacter = "2|3|ルル||4003|700|120|110|8|132|307|2";
  // The 5th field gives the hp of 321 and the 13th the skill 131. The empty 14th is read as a
  // single passive skill of 0.
  reply.data.helperCharacter = "9|もも|7|1001|321|20|30|5|20|1|10|1001|131||3";
  int blocked = 0;
  PlayerInfoView3::OpenInfoView(reply, other, [&] { ++blocked; }, 3, {});
  Settle();
  EXPECT_EQ(CardIn("FAVORITE")->name(), "ルル");
  EXPECT_EQ(CardIn("HELPER")->hp(), Long(321));
  EXPECT_THAT(CardIn("HELPER")->activeSkillIds(), ElementsAre(Long(131)));
  EXPECT_THAT(CardIn("HELPER")->passiveSkillIds(), ElementsAre(Long(0)));
  EXPECT_EQ(Profile().inventory.GetTutor(1001)->activeSkillIds(), ownSkills);
  EXPECT_FALSE(Scene::Find("BTN_CHANGENAME"));
  player->GetDrive().Drag({200, 500}, {200, 800});
  Settle();
  EXPECT_PICTURE("profile/other", player->Picture());
  for (const char* row : {"FAVORITE", "HELPER"}) {
    IconIn(row)->OpenCardView(true, true);
    EXPECT_FALSE(Scene::Find("CharactorView")->Find("Card/Like")->Active()) << "nor can they be edited";
    Back();
  }
  Tap("BTN_ADDBL4");  // it has no action
  Tap("BTN_ADDBL");
  EXPECT_EQ(blocked, 1);
  // The first button leaves things as they are; the second runs the callback once, and then both
  // disappear.
  EXPECT_FALSE(Scene::Find("BTN_ADDBL") || Scene::Find("BTN_ADDBL4"));
  Back();

  reply.data.favoriteCharacter = "2|3|ルル||1003|700|120|110|8|132|307|2";
  PlayerInfoView3::OpenInfoView(reply, other, {}, 0, {});
  Settle();
  EXPECT_TRUE(CardIn("FAVORITE")) << "a hero in the look of a tutor";
  Back();

  // Announced before the broken records are opened, since they are reported as errors.
  ExpectError("a card of a profile");
  // Too few fields here, and a word in place of a number in the helper's hp below. Each leaves its
  // place empty, while the dialog still opens.
  reply.data.favoriteCharacter = "1|3|ルル";
  reply.data.helperCharacter = "9|もも|7|1001|much|20|30|5|20|1|10|1001|131||3";
  PlayerInfoView3::OpenInfoView(reply, other, {}, 0, {});
  Settle();
  EXPECT_FALSE(CardIn("FAVORITE") || CardIn("HELPER"));
  Back();
  reply.data.favoriteCharacter = "2|3|ルル||4999|700|120|110|8|132|307|2";
  PlayerInfoView3::OpenInfoView(reply, other, {}, 0, {});
  Settle();
  EXPECT_FALSE(CardIn("FAVORITE")) << "an unknown hero";
}

// ---- The first hero

TEST_F(Menus, TheFirstHeroScreensAskUntilAChoiceIsConfirmed) {
  Begin();
  std::vector<int32_t> chosen;
  const Action<int32_t> choose = [&](int32_t hero) { chosen.push_back(hero); };
  Push("FirstHeroMainView", {{"SelectCallBack", choose}});
  EXPECT_PICTURE("profile/first_hero", player->Picture());
  // Asked twice without agreeing, once by the button and once by Back. Neither may reach the
  // callback, which is why exactly one hero is chosen at the end.
  Press("FIRST_HERO_MEN");
  Press("LABEL_CANCEL");
  Press("FIRST_HERO_MEN");
  Back();
  Press("FIRST_HERO_WOMEN");
  EXPECT_THAT(TopDialog::Text(), HasSubstr("リコと出かけますか"));
  Press("LABEL_OK");
  EXPECT_THAT(chosen, ElementsAre(4003));
  EXPECT_EQ(TopView(), "MyPageMainView");
}

// ---- Long plays

using MenusLongPlay = Menus;
// Screens that a single Back closes again, as the visits below rely on.
constexpr const char* DialogScreens[] = {"PlayerInfoView",        "PlayerInfoView2", "SettingMenuView",
                                         "SettingPreferenceView", "CreditView",      "SettingGrowthItemView"};

TEST_F(MenusLongPlay, VisitsLeaveNothingBehind) {
  Begin({.phone = {.draws = false}});
  auto visit = [this] {
    for (const char* screen : DialogScreens) {
      Open(screen);
      Back();
    }
  };
  // A first round before anything is measured, so that what is loaded once and then kept does not
  // count as left behind.
  visit();
  Leftovers leftovers;
  for (int i = 0; i < PlaySize(1, 30); ++i) visit();
  EXPECT_TRUE(leftovers.AreNone());
}

TEST_F(MenusLongPlay, ARestlessPlayerNeverGetsStuck) {
  Begin({.phone = {.draws = false}});
  size_t visits = 0;
  auto enter = [&] {
    // Eight turns for six screens: 0 opens the menu, 1 the option hub, and 2 to 7 take the screens
    // from index 0 to 5. Then it starts over.
    const size_t turn = visits++ % (std::size(DialogScreens) + 2);
    if (turn == 0) return Tap(MenuButton);
    Open(turn == 1 ? "OptionMainState" : DialogScreens[turn - 2]);
  };
  RestlessPlayer restless(player->GetDrive(), {.enter = enter, .stepsOfVisit = 15});
  EXPECT_TRUE(restless.Plays(PlaySize(120, 3000)));
}

}  // namespace
