// Both friend screens, and the gifts between friends of the social network.
#include <gmock/gmock.h>

#include <algorithm>

#include "app/view/ViewController.h"
#include "engine/platform/Preferences.h"
#include "engine/widgets/InputField.h"
#include "frontend2/menu/FriendView.h"
#include "guild/friends/FacebookGetDiceView.h"
#include "guild/friends/FacebookListView.h"
#include "guild/friends/FriendListView.h"
#include "server/API.h"
#include "server/logic/LocalPlayer.h"
#include "support/LongPlay.h"
#include "support/Party.h"
#include "support/Player.h"
#include "support/RestlessPlayer.h"
#include "support/TopDialog.h"
#include "ui/dialog/DialogOrder.h"
#include "ui/list/SimpleListPrefab.h"

using engine::Ref;
using engine::Scene;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

// Plays the two friend screens and the gift screens the way a player would: taps and typed text go
// to a simulated phone, and the checks read the rows, the top dialog or a picture. The fixture's
// tests prepare the server, call Begin, and then alternate actions with checks; the shared server
// also takes faults and prepared answers by name. The helpers that tap or press wait afterwards,
// because the next step reads the screen as it stands. Two further tests bring their own server
// and three players at once, who keep their steps in order by passing notes.
class Friends : public testing::Test {
 protected:
  // A second call destroys the present player before the new one is built, while the server and
  // what it has stored live on.
  void Begin(const Player::LoggedIn& who = {}) { player.emplace(server, who); }
  void Settle() { player->Waits(1.2); }
  void Tap(const std::string& path) {
    player->GetDrive().Tap(path);
    Settle();
  }
  void Taps(const std::string& text) {
    player->Taps(text);
    Settle();
  }
  // Waits after each button, so one list can walk through dialogs that follow each other, such as
  // a question and then the message about its result.
  void Press(std::initializer_list<const char*> buttons) {
    for (const char* button : buttons) {
      TopDialog::Press(player->GetDrive(), button);
      Settle();
    }
  }
  void Back() {
    player->GetDrive().PressKey(engine::Key::Back);
    Settle();
  }
  // Sends one request at a time and waits for its answer, so the server receives them in the order
  // given. Residents become friends by this; the stranger of MakeStranger leaves the request open.
  void Befriends(std::initializer_list<uint32_t> residents) {
    for (uint32_t uid : residents) {
      API::FriendRequest(uid, [](const Server::Json::MainLineHelperJson&) {});
      player->WaitsForCalm();
    }
  }
  // The server forgets it, and the screen isn't told.
  void Withdraw(uint32_t sender) {
    // Goes straight to the server, past the open screen, which is how a stale row comes about. It
    // serves both directions: a request the player has received and one he has sent himself.
    API::FriendReject(sender, [](const auto&) {});
    player->WaitsForCalm();
  }
  // Somebody who doesn't answer requests at once.
  std::string MakeStranger() {
    // The id is text because it is mostly typed into search fields; tests that need a number
    // convert it.
    server.Set("crowd 0", "1");
    return "2000000";
  }
  void OpenFromMenu() {
    Tap("Header/Band/Menu");
    Press({"MENU_FRIENDS"});
  }
  static std::string TopView() { return CV::ViewController::GetInstance()->topView()->Object()->Name(); }

  // Gives the ids from top to bottom. The screen must be open, since the object found is used
  // unchecked.
  static std::vector<uint32_t> CanvasRows() {
    std::vector<uint32_t> uids;
    for (const auto& row :
         Scene::Find("FriendViewCanvas/List/Rows")->GetComponentsBelow<FriendPanelElement>())
      uids.push_back(row->GetItem().uid);
    return uids;
  }
  static std::vector<uint32_t> WidgetRows() {
    std::vector<uint32_t> uids;
    for (const auto& row :
         Scene::Find("FriendListView")->GetComponentsBelow<SimpleListPrefab>()[0]->GetShowItems())
      uids.push_back(row.As<FriendListItem>()->unitData->uid);
    return uids;
  }
  // Row 0 is whoever the present tab and order put first, so repeated calls reach different people
  // as rows leave or the order turns.
  void TapFirstRow() {
    Tap("FriendListView/MID/SimpleListPrefab(Clone)/Scroll View/StartPoint/listItem - 0/BTN_FRAME");
  }
  void SearchInWidgets(const std::string& id) {
    Taps("検索");
    auto field = DialogOrder::Top()->GetComponentsBelow<engine::InputField>().at(0);
    // The field has to be tapped before anything can be typed into it. The point is used
    // unchecked, so the field must be within reach of a touch.
    player->GetDrive().Tap(*engine::TouchReceiver::PointOn(*field->Object()));
    player->Types(id);
    Press({"LABEL_OK"});
  }

  void AnswerForTheNetwork() {
    // The list is built anew at each call. It has six friends with the ids 7001 to 7006, and one
    // name begins with a colour mark.
    FacebookWrapper::client->installedFriends = [] {
      FacebookWrapper::FbFriendList list;
      const std::string pictures = LocalPlayer::Profile().announcementUrl;
      for (int id = 7001; const char* name : {"山田はなこ", "佐藤たろう", "[FF0000]鈴木", "高橋ゆき",
                                              "田中いちろう", "伊藤さくら"}) {
        auto& one = list.data.emplace_back();
        one.id = std::to_string(id++);
        one.name = name;
        // Searching from index 8 steps over the scheme and its slashes, so the first slash found
        // ends the host. What remains is the test server itself, which then serves the pictures.
        one.picture.data.url =
            pictures.substr(0, pictures.find('/', 8)) + "/pictures/resident-" + one.id + ".png";
      }
      return list;
    };
  }

  // Declared before the player and so destroyed after him: the player never outlives the server he
  // talks to.
  TestServer server{{"--set", "samplePlayers=24"}};
  std::optional<Player> player;
};

TEST(FriendOrder, FollowsTheKeyAndItsDirection) {
  const FriendCardItem low("1|a|2|1001|10|20|30|1|20|1|10|1001|1|2|1|500|0"),
      high("2|b|3|1001|11|21|31|1|20|2|20|1001|1|2|1|600|1");
  for (int key = 0; key <= 9; ++key) {
    // Keys 0 to 8 tell the two cards apart, except the time of registration, which leaves the
    // order as it came. Key 9 is past the last one and must compare as equal.
    const bool differs = key != int(FriendListSort::RegistTime) && key < 9;
    EXPECT_EQ(low.ComesBefore(high, FriendListSort(key), false), differs) << key;
    EXPECT_EQ(high.ComesBefore(low, FriendListSort(key), true), differs) << key;
    // Whatever the key, the higher card never comes first in ascending order. For keys that don't
    // differ all three comparisons are false, as a sort needs for equal elements.
    EXPECT_FALSE(high.ComesBefore(low, FriendListSort(key), false)) << key;
  }
}

TEST_F(Friends, TheMenusScreenDoesEveryAction) {
  const std::string stranger = MakeStranger();
  Begin();
  OpenFromMenu();
  EXPECT_PICTURE("friends/canvas_empty", player->Picture());
  Taps("とどいた申請");
  EXPECT_PICTURE("friends/canvas_received", player->Picture());
  Befriends({900013, 900007, 900022, 900018});
  Taps("承認する");
  Press({"LABEL_OK"});
  // The order is that in which the friendships were made: the four befriended directly, then
  // 900001, whose request was accepted last.
  EXPECT_THAT(CanvasRows(), ElementsAre(900013, 900007, 900022, 900018, 900001));
  Tap("FriendViewCanvas/Order");
  EXPECT_THAT(CanvasRows(), ElementsAre(900022, 900018, 900013, 900007, 900001)) << "by level, descending";
  EXPECT_PICTURE("friends/canvas", player->Picture());
  Tap("FriendViewCanvas/Sort");
  Press({"V_FRIEND_LAVEL_SAISHULOGIN"});
  EXPECT_PICTURE("friends/canvas_sort", player->Picture());
  Press({"LABEL_OK"});

  Tap("List/Rows/FriendPanelElement/Icon");
  EXPECT_TRUE(Scene::Find("CharactorView"));
  Back();
  Tap("List/Rows/FriendPanelElement");
  EXPECT_THAT(TopDialog::Text(), HasSubstr("プロフィール"));
  Press({"LABEL_OK"});
  // The fault hits a single call. The first removal is refused with 653, its message takes the
  // second OK, and all five rows stay; the same removal then succeeds and leaves four.
  server.Set("fault", "respond:0,653 friend/remove 1");
  Taps("解消する");
  Press({"LABEL_OK", "LABEL_OK"});
  EXPECT_EQ(CanvasRows().size(), 5u);
  Taps("解消する");
  Press({"LABEL_OK"});
  EXPECT_EQ(CanvasRows().size(), 4u);

  Taps("IDでさがす");
  player->TypesInto("Field", stranger);
  Settle();
  EXPECT_PICTURE("friends/canvas_search", player->Picture());
  Press({"LABEL_OK"});
  EXPECT_THAT(CanvasRows(), ElementsAre(2000000));
  Taps("IDでさがす");
  player->TypesInto("Field", "5555");
  Press({"LABEL_OK"});
  EXPECT_THAT(TopDialog::Text(), HasSubstr("見つかりませんでした"));
  Press({"LABEL_OK"});
  // The search dialog is still open beneath the message that nobody was found, so the next id is
  // typed without opening it again.
  player->TypesInto("Field", stranger);
  Press({"LABEL_OK"});
  Taps("申請する");
  Press({"LABEL_OK"});
  EXPECT_TRUE(player->Sees("申請をおくりました"));
  EXPECT_PICTURE("friends/canvas_sent", player->Picture());
  Taps("おくった申請");
  EXPECT_THAT(CanvasRows(), ElementsAre(2000000));
  Taps("取り消す");
  Press({"LABEL_OK"});
  // The tab is tapped again to fetch the list anew, which shows that the server has dropped the
  // request and not just the screen.
  Taps("おくった申請");
  EXPECT_THAT(CanvasRows(), ElementsAre());

  Taps("ホーム");
  EXPECT_EQ(TopView(), "MyPageMainView");
  EXPECT_FALSE(Scene::Find("FriendViewCanvas"));
}

TEST(FriendsTogether, ARequestThatComesWhileAListIsOpenIsShown) {
  TestServer server;
  Party party(server, {.players = 3, .frameRate = 10});
  party.Plays([](Guest& me) {
    if (me.seat == 2) {
      // Each note comes from a player whose list is already open, so the request can't have been
      // part of the first fetch. The name can appear only if the open list updates itself.
      for (const char* friendToBe : {"first", "second"}) {
        API::FriendRequest(static_cast<uint32_t>(std::stoul(me.Hears(friendToBe))), {}, {});
        EXPECT_TRUE(me.WaitsForCalm());
      }
      return;
    }
    if (me.seat == 0) {
      me.GetDrive().Tap("Header/Band/Menu");
      me.Waits(1);
      TopDialog::Press(me.GetDrive(), "MENU_FRIENDS");
    } else {
      me.Opens("FriendListView");
    }
    me.Waits(2);
    me.Taps(me.seat == 0 ? "とどいた申請" : "承認待ち");
    me.Waits(1);
    me.Tells(me.seat == 0 ? "first" : "second", LocalPlayer::Profile().uid);
    EXPECT_TRUE(me.Sees(Party::Names[2], 30));
  });
}

TEST(FriendsTogether, AnAnswerAndAFarewellShowWhileAListIsOpen) {
  TestServer server;
  Party party(server, {.players = 3, .frameRate = 10});
  party.Plays([](Guest& me) {
    // A note can be heard more than once: both requesters read "friend", and the third player
    // reads each "asked" note for accepting and again for removing.
    auto uid = [&](const std::string& note) { return static_cast<uint32_t>(std::stoul(me.Hears(note))); };
    const std::string friendsName = Party::Names[2];
    if (me.seat == 2) {
      me.Tells("friend", LocalPlayer::Profile().uid);
      for (const std::string seat : {"0", "1"}) API::FriendAccept(uid("asked " + seat), {});
      // Waits for "met" before removing, because a friendship that ended before the other list had
      // shown it would leave nothing to observe.
      for (const std::string seat : {"0", "1"}) {
        me.Hears("met " + seat);
        API::FriendRemove(uid("asked " + seat), {});
      }
      EXPECT_TRUE(me.WaitsForCalm());
      return;
    }
    API::FriendRequest(uid("friend"), {});
    EXPECT_TRUE(me.WaitsForCalm());
    me.Opens(me.seat == 0 ? "FriendViewCanvas" : "FriendListView");
    me.Waits(2);
    // Looks without waiting. The request is sent but not answered, so the name must not yet stand
    // among the friends.
    EXPECT_FALSE(me.Sees(friendsName, 0));
    me.Tells("asked " + std::to_string(me.seat), LocalPlayer::Profile().uid);
    EXPECT_TRUE(me.Sees(friendsName, 30));
    me.Tells("met " + std::to_string(me.seat));
    EXPECT_TRUE(me.SeesNoLonger(friendsName, 30));
  });
}

TEST_F(Friends, AnOpenListFollowsTheServerAndStaysWhereItWasScrolled) {
  const auto stranger = static_cast<uint32_t>(std::stoul(MakeStranger()));
  for (const bool isCanvas : {true, false}) {
    SCOPED_TRACE(isCanvas ? "the menu's screen" : "the hub's list");
    Begin({.phone = {.draws = false}});
    // Sixteen friends, 900002 to 900017, make the list long enough to be scrolled by more than
    // 100.
    for (uint32_t uid = 900002; uid < 900018; ++uid) Befriends({uid});
    Befriends({stranger});
    if (isCanvas)
      OpenFromMenu();
    else
      player->Opens("FriendListView");
    Settle();
    const auto rows = [isCanvas] { return isCanvas ? CanvasRows() : WidgetRows(); };
    const Ref<engine::SceneObject> content = Scene::Find(
        isCanvas ? "FriendViewCanvas/List/Rows" : "FriendListView/MID/SimpleListPrefab(Clone)/Scroll View");
    const float top = content->LocalPosition().y;
    player->GetDrive().Drag({320, 400}, {320, 700});
    player->Waits(4);  // it comes to rest
    const float scrolled = content->LocalPosition().y;
    EXPECT_GT(scrolled, top + 100);
    // One friend leaves and another comes, so there are still sixteen rows and the scroll position
    // has no reason to change. The one removed is the last row, of which the screen isn't told.
    const uint32_t gone = rows().back();
    API::FriendRemove(gone, {});
    Befriends({900020});
    // Nothing is touched during these 11 seconds; the open list has to fetch the change by itself.
    player->Waits(11);
    EXPECT_THAT(rows(), testing::Not(testing::Contains(gone)));
    EXPECT_FLOAT_EQ(content->LocalPosition().y, scrolled);

    Taps(isCanvas ? "おくった申請" : "申請中");
    EXPECT_THAT(rows(), ElementsAre(stranger));
    Withdraw(stranger);
    player->Waits(11);
    EXPECT_THAT(rows(), ElementsAre());
  }
}

TEST_F(Friends, AListThatStaysOpenTellsOfMaintenanceOnce) {
  Begin();
  OpenFromMenu();
  // Without a count the fault stays for all later fetches. An open list fetches at least every 11
  // seconds, so several fail within the minute, yet just one dialog may open.
  server.Set("fault", "respond:4 friend/list");
  const int64_t dialogs = DialogOrder::CountOpened();
  player->Waits(60);
  EXPECT_EQ(DialogOrder::CountOpened() - dialogs, 1);
}

TEST_F(Friends, TheHubsListDoesEveryAction) {
  const std::string stranger = MakeStranger();
  Begin({.state = IGameState::State::OptionMainState});
  Befriends({900013, 900007, 900022});
  Tap("BTN_FRIEND");
  Settle();
  EXPECT_THAT(WidgetRows(), ElementsAre(900007, 900013, 900022));
  EXPECT_TRUE(player->Sees("3/50"));
  TapFirstRow();
  EXPECT_PICTURE("friends/list_menu", player->Picture());
  Press({"お気に入り", "LABEL_OK", "LABEL_OK"});
  EXPECT_PICTURE("friends/list", player->Picture());
  Taps("順番");
  Press({"降順", "LABEL_CANCEL"});
  // With the order turned, the favourite 900007 comes last. The next two taps on the first row
  // therefore remove 900022 and block 900013, and only 900007 remains.
  EXPECT_THAT(WidgetRows(), ElementsAre(900022, 900013, 900007));
  EXPECT_EQ(engine::Preferences::GetInt("ORLU_FRIEND_DIR"), 1);
  Taps("ならべかえ");
  EXPECT_PICTURE("friends/list_sort", player->Picture());
  Back();

  TapFirstRow();
  Press({"解消", "FRIEND_SELECT_REMOVE", "LABEL_OK"});
  TapFirstRow();
  Press({"ブラックリスト", "LABEL_YES", "LABEL_OK"});
  EXPECT_THAT(WidgetRows(), ElementsAre(900007));
  Taps("BL");
  TapFirstRow();
  Press({"BLACK_LIST_REMOVE_BTN_LABEL", "LABEL_YES", "LABEL_OK"});
  Taps("承認待ち");
  TapFirstRow();
  Press({"UI_E05_2", "LABEL_OK"});
  // The two are 900007 and the newly accepted 900001. Taking 900013 off the blacklist doesn't make
  // him a friend again.
  EXPECT_TRUE(player->Sees("2/50"));

  SearchInWidgets("5555");
  EXPECT_THAT(TopDialog::Text(), HasSubstr("誰も見つかりませんでした"));
  Press({"LABEL_OK"});
  SearchInWidgets(stranger);
  TapFirstRow();
  Press({"申請", "LABEL_OK", "LABEL_OK"});
  Taps("申請中");
  EXPECT_THAT(WidgetRows(), ElementsAre(2000000));
  TapFirstRow();
  Press({"UI_J05_1"});
  Settle();
  ASSERT_EQ(TopView(), "PlayerInfoView3");
  // The first attempt fails and the second goes through, and each ends with one message to
  // confirm. Blocking the stranger also ends the request sent to him, so that list is empty
  // afterwards.
  server.Set("fault", "respond:8 friend/add_blacklist 1");
  for (int attempt = 0; attempt < 2; ++attempt) {
    Tap("BTN_ADDBL");
    Press({"LABEL_OK"});
  }
  Back();
  Settle();
  EXPECT_THAT(WidgetRows(), ElementsAre());
  Taps("BL");
  EXPECT_THAT(WidgetRows(), ElementsAre(2000000));
  Back();
  EXPECT_EQ(TopView(), "OptionMainView");
}

TEST_F(Friends, TheMenusScreenRefusesAndShowsRecordsAsTheyAre) {
  Begin({.phone = {.draws = false}});
  // The first record has the id 0 and is left out. The second stops after 15 of 17 fields and is
  // still shown, with an empty text for the last login.
  server.Set("writtenReply", R"({"data":{"friend":["0|だれ|2|1001|1|1|1|1|20|1|10|1001|1|2|1|500|0",)"
                             R"("7|[FF0000]あか|2|1001|1|1|1|1|20|1|10|1001|1|2|1"],)"
                             R"("receive":["900001|ルル|2|1001|1|1|1|1|20|1|10|1001|1|2|1|500|0"]}})");
  server.Set("fault", "written friend/list 1");
  OpenFromMenu();
  EXPECT_THAT(CanvasRows(), ElementsAre(7));
  EXPECT_EQ(Scene::Find("FriendPanelElement/Login")->GetComponent<engine::CanvasText>()->Text(), "");
  Taps("解消する");
  int names = 0;
  // The name must appear letter for letter, so each text that begins with it must have marks
  // turned off, or "[FF0000]" would be taken as a colour.
  for (const auto& text : Scene::FindComponents<engine::CanvasText>()) {
    if (!text->Text().starts_with("[FF0000]あか")) continue;
    EXPECT_FALSE(text->Style().marks) << text->Object()->Path();
    ++names;
  }
  EXPECT_EQ(names, 2) << "in the row and in the question";
  Press({"LABEL_NO"});

  Taps("とどいた申請");
  Taps("ことわる");
  Press({"LABEL_OK"});
  EXPECT_THAT(CanvasRows(), ElementsAre());
  Taps("とどいた申請");
  EXPECT_THAT(CanvasRows(), ElementsAre());
}

TEST_F(Friends, TheHubsListRefusesWithdrawsAndSparesFavourites) {
  const auto stranger = static_cast<uint32_t>(std::stoul(MakeStranger()));
  Begin({.state = IGameState::State::OptionMainState, .phone = {.draws = false}});
  Befriends({900013, 900007, stranger});
  Tap("BTN_FRIEND");
  Settle();
  TapFirstRow();
  Press({"お気に入り", "LABEL_OK", "LABEL_OK"});
  Taps("ならべかえ");
  Press({"登録日", "LABEL_CANCEL"});
  EXPECT_EQ(engine::Preferences::GetInt("ORLU_FREND_SORT"), 6);
  // A favourite stands before the others whatever the sort: 900007 is still first here, though the
  // server lists 900013 before him. Once he is no favourite, that order shows.
  TapFirstRow();
  for (const auto& button : DialogOrder::Top()->GetComponentsBelow<engine::Button>()) {
    const std::string& line = button->Object()->GetComponentBelow<engine::Label>()->Text();
    // The buttons for removing and blocking are off as long as he is a favourite; the others stay
    // on.
    EXPECT_EQ(button->Enabled(), line != "解消" && line != "ブラックリスト") << line;
  }
  Press({"お気に入り"});
  EXPECT_THAT(TopDialog::Text(), HasSubstr("ゆずをお気に入り解除しますか?"));
  Press({"LABEL_OK", "LABEL_OK"});
  EXPECT_THAT(WidgetRows(), ElementsAre(900013, 900007)) << "as the server lists them";

  Taps("申請中");
  TapFirstRow();
  Press({"LABEL_OK", "LABEL_OK"});
  EXPECT_THAT(WidgetRows(), ElementsAre());
  Taps("承認待ち");
  TapFirstRow();
  Press({"UI_E05_3"});
  EXPECT_EQ(TopView(), "FriendListView") << "without a message";
  EXPECT_THAT(WidgetRows(), ElementsAre());
  EXPECT_TRUE(player->Sees("2/50"));
}

TEST_F(Friends, ALostListLeavesTheOldOneInUse) {
  Begin({.state = IGameState::State::OptionMainState, .phone = {.draws = false}});
  Befriends({900013, 900007});
  Tap("BTN_FRIEND");
  Settle();
  TapFirstRow();
  server.Set("fault", "respond:8 friend/list 1");
  // One OK more than in a run without faults, for the message that the list couldn't be fetched
  // after the change.
  Press({"お気に入り", "LABEL_OK", "LABEL_OK", "LABEL_OK"});
  TapFirstRow();
  Press({"お気に入り"});
  EXPECT_THAT(TopDialog::Text(), HasSubstr("お気に入り解除しますか")) << "he is one now";
}

TEST_F(Friends, ARequestThatWasWithdrawnLeavesTheMenusScreen) {
  Begin({.phone = {.draws = false}});
  OpenFromMenu();
  Taps("とどいた申請");
  Withdraw(900001);
  // The row is still there to be tapped, as the screen hasn't heard of the withdrawal. The server
  // answers 653, and that answer must take the row away.
  Taps("承認する");
  Press({"LABEL_OK"});
  EXPECT_THAT(TopDialog::Text(), HasSubstr("(ERR: 653)"));
  Press({"LABEL_OK"});
  EXPECT_THAT(CanvasRows(), ElementsAre());
}

TEST_F(Friends, ARequestThatWasWithdrawnLeavesTheHubsList) {
  Begin({.state = IGameState::State::OptionMainState, .phone = {.draws = false}});
  Tap("BTN_FRIEND");
  Settle();
  Taps("承認待ち");
  Withdraw(900001);
  TapFirstRow();
  Press({"UI_E05_2", "LABEL_OK"});
  EXPECT_THAT(WidgetRows(), ElementsAre());
}

TEST_F(Friends, GiftsAreToldAtHomeAndGivenOnce) {
  Begin();
  server.Set("gifts.residents", "1");
  player->StartLoggedIn(IGameState::State::Any);
  AnswerForTheNetwork();
  player->Opens("MyPageMainState");
  ASSERT_TRUE(player->Sees("3人から育成チケットがとどきました！"));
  Settle();
  EXPECT_PICTURE("friends/gifts_received", player->Picture());
  Press({"LABEL_OK"});
  Settle();
  EXPECT_EQ(TopView(), "MyPageMainView");
  CV::ViewController::GetInstance()->PushView("FacebookGetDiceView");  // as after a second login
  Settle();
  // Looks without waiting: the screen still knows the givers when it is opened a second time.
  EXPECT_TRUE(player->Sees("佐藤たろう", 0));
  Back();
  EXPECT_EQ(TopView(), "MyPageMainView");

  player->Opens("FacebookListView");
  Settle();
  Settle();
  EXPECT_PICTURE("friends/gifts_give", player->Picture());
  server.Set("fault", "respond:0,653 fb/send_gift 1");
  Tap("listItem - 0/giveButton");
  EXPECT_THAT(TopDialog::Text(), testing::Not(HasSubstr("おくりました")));
  Press({"LABEL_OK"});
  Tap("BTN_REQUEST");
  // Fetching the list of the other page fails once. Back on the first page its rows must still
  // work, and the next gift goes through.
  server.Set("fault", "respond:8 fb/list_request 1");
  Tap("BTN_GIVE");
  Press({"LABEL_OK"});
  Tap("listItem - 0/giveButton");
  Press({"LABEL_OK"});
  EXPECT_TRUE(player->SeesNoLonger("山田はなこ"));
  Tap("BTN_SEND");
  Press({"LABEL_OK"});
  EXPECT_TRUE(player->SeesNoLonger("佐藤たろう"));

  Tap("BTN_REQUEST");
  Tap("BTN_ALL");
  EXPECT_TRUE(player->Sees("ぜんぶはずす"));
  // Clearing one box is enough to turn the button back from clearing all to choosing all.
  Tap("listItem - 1/BTN_CHECKBOX");
  EXPECT_TRUE(player->Sees("ぜんぶえらぶ"));
  EXPECT_PICTURE("friends/gifts_ask", player->Picture());

  player->GetDrive().SlowServer(2, "fb/list_request");
  // The answer takes 2 seconds and the tap waits only 1.2, so the page changes while the list is
  // still on its way. It arrives about 0.8 seconds later; a checkbox in the row shows that the
  // other page has kept its own list.
  Tap("BTN_GIVE");
  Scene::Find("FacebookListView")
      ->GetComponent<FacebookListView>()
      ->OnClickButton(Scene::Find("BTN_REQUEST"));
  player->Waits(4);
  EXPECT_TRUE(Scene::Find("listItem - 0/BTN_CHECKBOX")) << "the late list of the other page is dropped";
}

using FriendsLongPlay = Friends;

TEST_F(FriendsLongPlay, ARestlessPlayerNeverGetsStuck) {
  Begin({.phone = {.draws = false}});
  Befriends({900013, 900007, 900022});
  int visits = 0;
  auto enter = [&] {
    // Odd visits come through the menu to the one screen, and even visits open the other directly,
    // so both are played in turn.
    if (++visits % 2 == 0) return player->Opens("FriendListView");
    OpenFromMenu();
  };
  Bookkeeper books(server);
  RestlessPlayer restless(player->GetDrive(), {.enter = enter, .books = &books, .stepsOfVisit = 30});
  EXPECT_TRUE(restless.Plays(PlaySize(60, 2000)));
}

}  // namespace
