// The guild hall with all its windows, and the emblems.
#include <gmock/gmock.h>

#include "app/state/GameStateController.h"
#include "data/account/UserAccountManager.h"
#include "data/player/HelperCardItem.h"
#include "data/rewards/LuckyDraw.h"
#include "engine/widgets/Panel.h"
#include "guild/Chatting.h"
#include "guild/GuildController.h"
#include "guild/GuildLogic.h"
#include "guild/chat/GuildChatController.h"
#include "guild/chat/GuildShareItemInfo.h"
#include "guild/chat_screen/GuildChatView.h"
#include "guild/chat_screen/ShareCards.h"
#include "guild/emblems/GuildIconManager.h"
#include "guild/screens/GuildAirListView.h"
#include "guild/screens/GuildListView.h"
#include "guild/screens/GuildMainView.h"
#include "guild/screens/GuildMemberItems.h"
#include "screens/shop/Shopper.h"
#include "server/API.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserTeamLogic.h"
#include "support/Leftovers.h"
#include "support/LongPlay.h"
#include "support/RestlessPlayer.h"
#include "support/TopDialog.h"
#include "ui/ScreenParts.h"
#include "ui/layout/WIDAFactory.h"

using engine::Ref;
using engine::SceneObject;
using Guild::EmblemType;
using Guild::GuildLogic;
using Guild::JoinType;
using Guild::MemberLevel;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;
using Texts = std::vector<std::string>;

namespace {

// Twelve characters, as many as the name field takes: the founding test types one more and expects
// the guild to bear this name.
const std::string LongestName = "ながいながい名前のギルド";

// Runs the guild screens with a test server and one player. A test calls Begin first, as the
// player does not exist before it; Founds and Joins then make guilds without touching a screen,
// Enter opens the hall, and Tap, Type and Answer play it while Rows, Shown and EmblemOf read what
// is on view.
class GuildHall : public testing::Test {
 protected:
  explicit GuildHall(const Texts& options = {}) : server(options) {}

  void Begin(bool draws, Player::LoggedIn who = {}) {
    who.phone.draws = draws;
    player.emplace(server, who);
  }
  void Enter() {
    GuildState::Restart();
    Settle();
  }
  static GuildLogic& Logic() { return *GuildLogic::GetInstance(); }
  // Slots follow the player's list of guilds, so the same slot names another guild once an earlier
  // one is gone. An empty slot throws, through at.
  static const Guild::UserGuild& Own(size_t slot = 0) { return *Logic().GetUserGuildList().at(slot); }

  // Without the screens.
  void Founds(const std::string& name, JoinType joinType) {
    // Background 7 with icon 23, which EmblemOf gives back as "07 ICON_23".
    Logic().CreateGuild(name, "[FF0000]よろしく", joinType, EmblemType::Icon, 7, "23", {}, {});
    Settle();
  }
  void Joins(const std::string& id) {
    API::GuildApply(id, [](const Server::Json::GuildApplyJson&) {});
    Settle();
  }
  // Into the first guild, on the same phone, which then goes back to its first account.
  std::string LetsAnotherPlayerJoin() {
    // Read before the account changes, because Own() looks into the guilds of the player who is
    // logged in.
    const std::string guildId = Own().id;
    const auto accounts = UserAccountManager::GetInstance();
    // A copy and not a reference: registering overwrites the local account, and this one is
    // written back below to log in again.
    const UserAccount own = *accounts->localAccount();
    accounts->RegisterAccount("うさぎ", 1);
    // The login runs on after the call returns. Joining before the uid has changed would act for
    // the first player.
    EXPECT_TRUE(player->GetDrive().WaitFor([&] { return LocalPlayer::Profile().uid != own.uid; }));
    Joins(guildId);
    const std::string uid = LocalPlayer::Profile().uid;
    *accounts->localAccount() = own;
    accounts->LoginAccount(true);
    EXPECT_TRUE(player->GetDrive().WaitFor([&] { return LocalPlayer::Profile().uid == own.uid; }));
    Settle();
    return uid;
  }
  void Moves(const std::string& uid, std::initializer_list<MemberLevel> steps) {
    for (const MemberLevel level : steps) {
      Logic().ChangeMemberLevel(Own().id, uid, level, {});
      player->WaitsForCalm();
    }
  }
  // Holds for one request to that endpoint: in the air test the first tap on BTN_ALL is refused
  // and the second goes through. Set it right before the step it is meant for, or another request
  // uses it up.
  void Refuses(const std::string& endpoint, int subcode) {
    server.Set("fault", "respond:0," + std::to_string(subcode) + " guild/" + endpoint + " 1");
  }

  // The short wait lets a tap or call set something going before calm is asked for. A failed
  // ASSERT_TRUE leaves just this method, not the test; the long play therefore wraps its bigger
  // steps in ASSERT_NO_FATAL_FAILURE.
  void Settle() {
    player->Waits(0.05);
    ASSERT_TRUE(player->WaitsForCalm());
  }
  // Looks for a point where the object can be reached and touches the screen there instead of
  // calling the button, so a null object or one without such a point fails the test.
  void Tap(const Ref<SceneObject>& object) {
    ASSERT_TRUE(object);
    const auto place = engine::TouchReceiver::PointOn(*object);
    ASSERT_TRUE(place) << object->Path() << " can't be touched";
    player->GetDrive().Tap(*place);
    Settle();
  }
  // What is shown under this name, on the topmost screen that has it.
  static Ref<SceneObject> Shown(const std::string& name) {
    // Goes from the last view on the stack down to the first and takes the first match by the end
    // of its name. What the topmost screen lacks may thus come from one beneath; a test that needs
    // the topmost one adds IsBelow(Top()). Objects in a RecycleBin are passed over, and no match
    // gives a null reference, which the tests use to show that a button is missing.
    const auto views = CV::ViewController::GetInstance()->currentScene()->viewStack();
    for (auto view = views.rbegin(); view != views.rend(); ++view)
      for (const auto& area : (*view)->Object()->GetComponentsBelow<engine::TouchArea>())
        if (area->Object()->Name().ends_with(name) &&
            area->Object()->Path().find("RecycleBin") == std::string::npos)
          return area->Object();
    return {};
  }
  void Tap(const std::string& name) {
    SCOPED_TRACE(name);
    Tap(Shown(name));
    // The next tap would otherwise fall into the turn. Tests that want just that tap through the
    // drive and skip this wait.
    if (name.starts_with("BTN_SELECT") || name == "BTN_LEFT" || name == "BTN_RIGHT")
      player->Waits(0.65);  // a page turns
  }
  // The text is added to what the field already holds, so clear the field first to type something
  // new. Return ends the input.
  void Type(const std::string& field, const std::string& text) {
    Tap(field);
    player->Types(text);
    player->GetDrive().PressKey(engine::Key::Return);
  }
  static std::string Typed(const std::string& field) {
    return Shown(field)->GetComponent<engine::InputField>()->Value();
  }
  // An empty question matches any dialog. A wrong one is reported but the button is pressed all
  // the same, so the test goes on.
  void Answer(const std::string& question, const std::string& button = "LABEL_OK") {
    EXPECT_THAT(TopDialog::Text(), HasSubstr(question));
    TopDialog::Press(player->GetDrive(), button);
    Settle();
  }
  engine::Image Picture() {
    player->Waits(1.2);  // the sparkles of the last tap
    return player->Picture();
  }
  void Back() {
    player->GetDrive().PressKey(engine::Key::Back);
    Settle();
  }

  static Ref<SceneObject> Top() { return CV::ViewController::GetInstance()->topView()->Object(); }
  // Only rows on show are returned, so an index counts from the first shown row and not from the
  // list's first entry. Fetch them anew after each change, since rows move up or change places.
  template <class Row>
  static std::vector<Ref<Row>> Rows() {
    std::vector<Ref<Row>> rows;
    for (const auto& row : Top()->GetComponentBelow<SimpleListPrefab>()->GetShowItems())
      rows.push_back(row.As<Row>());
    return rows;
  }
  template <class Row>
  static Texts Names() {
    Texts names;
    for (const auto& row : Rows<Row>()) names.push_back(row->txtName->Text());
    return names;
  }
  void JoinsTheFirst() {
    Tap(Rows<GuildItem>().at(0)->btnJoin);
    Answer("参加しますか");
    player->Waits(1);
    Answer("ギルドに入りました");
    EXPECT_EQ(Top()->Name(), "GuildChatView");
  }
  static Ref<GuildMemberItemLong> MemberRow(size_t index) { return Rows<GuildMemberItemLong>().at(index); }
  // What a tap on the row shows: "promote demote remove".
  std::string Offers(size_t index) {
    // The letters come in a fixed order, so a leader sees "+-x" on an elder and "+x" on a plain
    // member. "closed" means that the tap did not open the row.
    const auto row = MemberRow(index);
    Tap(row->btnShort->Object());
    std::string offers = row->btnLong->Object()->Active() ? "" : "closed";
    for (const auto& [button, word] :
         {std::pair(row->btnUpgrade, "+"), {row->btnDowngrade, "-"}, {row->btnKick, "x"}})
      if (button->Active()) offers += word;
    if (row->btnLong->Object()->Active()) Tap(row->btnLong->Object());
    return offers;
  }
  // Background, a blank, then the mark or the letters: "03 ICON_09" or "22 WM8". With both hidden
  // the blank stays at the end, as in "TOPPANEL_BTN_NOGUILD " for a slot without a guild.
  static std::string EmblemOf(const Ref<SceneObject>& object) {
    const auto item = object->GetComponentBelow<GuildEmblemItem>();
    return item->icon->SpriteName() + " " + (item->mark->Object()->Active() ? item->mark->SpriteName() : "") +
           (item->label->Object()->Active() ? item->label->Text() : "");
  }

  // Declared before the player, which is made with it: members go in reverse order, so the player
  // is destroyed while the server still stands.
  TestServer server;
  std::optional<Shopper> player;
};

class CrowdedGuildHall : public GuildHall {
 protected:
  CrowdedGuildHall() : GuildHall({"--set", "samplePlayers=120"}) {}
};

TEST_F(CrowdedGuildHall, APlayerJoinsAppliesAndLeaves) {
  Begin(true, {.state = IGameState::State::AdventureMainState});
  player->Taps("ギルド");
  Settle();
  ASSERT_EQ(Top()->Name(), "GuildListView");
  EXPECT_PICTURE("guild/list", Picture());
  EXPECT_FALSE(Shown("BTN_DETAIL"));
  EXPECT_FALSE(Rows<GuildItem>().at(3)->btnJoin->Active()) << "it is full";
  player->GetDrive().PressKey(engine::Key::F1);
  Settle();
  EXPECT_EQ(Top()->Name(), "GuildListView");

  Tap(Rows<GuildItem>().at(1)->btnJoin);
  Answer("「月夜のとしょかん」に\n加入を申請しますか？");
  Answer("申請しました");
  Tap(Rows<GuildItem>().at(1)->btnJoin);
  Answer("加入を申請しますか？");
  Answer("もう入っているか、申請中のギルドです");
  EXPECT_FALSE(Logic().HasGuild());
  Tap(Rows<GuildItem>().at(0)->btnJoin);
  Answer("「ひだまり茶屋」に\n参加しますか？");
  Answer("ギルドに入りました");
  EXPECT_EQ(Top()->Name(), "GuildChatView");
  EXPECT_EQ(EmblemOf(Shown("GuildIcon1")), "03 ICON_09");

  Tap("GuildIcon3");
  EXPECT_EQ(Names<GuildItem>().at(0), "月夜のとしょかん") << "the list was read anew";
  Tap("GuildIcon1");
  Tap("BTN_DETAIL");
  EXPECT_EQ(Logic().GetUserGuildList().size(), 2u) << "the residents have approved";
  EXPECT_PICTURE("guild/detail_of_a_member", Picture());
  EXPECT_FALSE(Shown("BTN_JUDGE") || Shown("BTN_SETTING"));
  EXPECT_EQ(Offers(1), "closed");
  Back();
  EXPECT_EQ(EmblemOf(Shown("GuildIcon2")), "12 ICON_02");
  Tap("GuildIcon3");
  EXPECT_THAT(Names<GuildItem>(), Not(Contains("月夜のとしょかん"))) << "it is his own now";
  Tap("GuildIcon1");
  Tap("BTN_DETAIL");
  Tap("BTN_EXIT");
  Answer("「ひだまり茶屋」を\nぬけますか？");
  EXPECT_EQ(Top()->Name(), "GuildChatView");
  // The remaining guild moves up into the first slot, and the second slot stands empty.
  EXPECT_EQ(EmblemOf(Shown("GuildIcon1")), "12 ICON_02");
  EXPECT_EQ(EmblemOf(Shown("GuildIcon2")), "TOPPANEL_BTN_NOGUILD ");

  player->Taps("ワールド");
  EXPECT_TRUE(player->Sees("冒険マップ"));
}

TEST_F(GuildHall, APlayerFoundsAGuildAndLeadsIt) {
  // The two fives do not add up to ten: after paying five the profile must show 0.
  Begin(true, {.name = "ながいなまえのねこだ", .user = {{"diamond", "5"}, {"freeDiamond", "5"}}});
  Enter();
  Tap("BTN_SELECT2");
  EXPECT_PICTURE("guild/create", Picture());
  Tap("BTN_OK");
  Answer("名前を入れてください");
  Type("NAME_BG", LongestName + "だ");
  std::string longest;
  for (int i = 0; i < 10; ++i) longest += "みんなでたのしもう。";
  Type("DETAIL_BG", longest);
  // Ten times ten characters make 100, and the field keeps 75. resize counts bytes, so 75 is
  // multiplied by the size of one character, 3 in UTF-8, which gives 225; no character is split,
  // because each one in the text has that size.
  longest.resize(75 * std::string("み").size());
  EXPECT_EQ(Typed("DETAIL_BG"), longest);

  Tap("BTN_SELECTICON");
  // Grid items count from 0 and backgrounds from 1, so item 21 is background 22.
  Tap("gridItem - 21");
  EXPECT_PICTURE("guild/emblem_backgrounds", Picture());
  Tap("BTN_OK");
  Answer("なにを入れますか", "UI_E08_4");
  // The first page has no way back. Shown then finds a button of a screen beneath, so the test
  // asks whether it belongs to the topmost one.
  EXPECT_FALSE(Shown("BTN_LEFT")->IsBelow(Top()));
  Tap("BTN_RIGHT");
  // Ten marks fill a page, so the second one begins with 11 and its button at index 8 is ICON_19.
  Tap(Top()->Find("POPUP/Marks")->GetComponentsBelow<engine::Button>().at(8)->Object());
  EXPECT_PICTURE("guild/emblem_marks", Picture());
  Tap("BTN_OK");
  ASSERT_EQ(Top()->Name(), "GuildListView");
  EXPECT_EQ(EmblemOf(Top()->Find("CREATEPANEL")), "22 ICON_19");
  Tap("BTN_OK");
  Answer("夢石を5個使って");
  EXPECT_EQ(Top()->Name(), "GuildChatView");
  EXPECT_EQ(LocalPlayer::Profile().diamonds(), 0);
  EXPECT_EQ(Own().name, LongestName);

  Tap("BTN_DETAIL");
  Tap("BTN_JUDGE");
  EXPECT_PICTURE("guild/applicants", Picture());
  const Texts applicants = Names<GuildMemberItemShort>();
  ASSERT_EQ(applicants.size(), 3u);
  // An answered applicant leaves the list and the next moves up, so row 0 is the first, second and
  // third in turn. The middle one is refused, which leaves applicants[0] and applicants[2] as
  // members.
  for (const char* verdict : {"BTN_ACCEPT", "BTN_REFUSE", "BTN_ACCEPT"})
    Tap(Rows<GuildMemberItemShort>().at(0)->Object()->Find(verdict));
  EXPECT_TRUE(player->Sees("いまは申請がありません。"));
  Back();
  EXPECT_THAT(Names<GuildMemberItemLong>(),
              ElementsAre("ながいなまえのねこだ", applicants[0], applicants[2]));

  // The promotion moves applicants[2] from row 2 up to row 1. The row 2 that is removed below is
  // therefore applicants[0].
  Tap(MemberRow(2)->btnShort->Object());
  Tap("BTN_UPGRADE");
  Answer(applicants[2] + "さんを\n世話役に昇格させますか？");
  Tap(MemberRow(1)->btnShort->Object());
  EXPECT_PICTURE("guild/detail", Picture());
  Tap(MemberRow(1)->btnLong->Object());
  Tap(MemberRow(2)->btnShort->Object());
  Tap("BTN_KICK");
  Answer(applicants[0] + "さんを\nギルドから除名しますか？");
  EXPECT_TRUE(player->Sees("2/30"));

  Tap("BTN_SETTING");
  Tap("CONDITION_BTN_LEFT");
  Tap("BTN_SELECTICON");
  Tap("BTN_OK");
  Answer("なにを入れますか", "UI_E08_2");
  // The field drops the dash and the kana and takes three characters, so WM8 is left and the X is
  // lost.
  Type("IMG_TXTBG", "W-あM8X");
  EXPECT_PICTURE("guild/emblem_letters", Picture());
  Tap("BTN_OK");
  EXPECT_PICTURE("guild/settings", Picture());
  Tap("BTN_OK");
  EXPECT_EQ(Top()->Name(), "GuildDetailView");
  Tap("BTN_OK");
  EXPECT_EQ(EmblemOf(Shown("GuildIcon1")), "22 WM8");

  player->KillGame();
  player->StartLoggedIn();
  EXPECT_EQ(Own().description, longest);
  EXPECT_EQ(Own().joinType, JoinType::FreeToJoin);
  EXPECT_EQ(Own().emblemData, "WM8");
  ASSERT_EQ(Own().GetAllMembers().size(), 2u);
  EXPECT_EQ(Own().GetAllMembers()[1]->memberLevel, MemberLevel::Elder);
}

TEST_F(GuildHall, TheFormAndTheSearchSayWhatIsWrong) {
  // Nine pays for one guild at five and leaves four, too few for the second at the end.
  Begin(true, {.user = {{"diamond", "9"}, {"freeDiamond", "9"}}});
  Joins("101");
  Enter();
  Tap("GuildIcon2");
  Tap("BTN_SELECT3");
  Tap("BTN_SEARCH");
  Answer("ギルドIDを入れてください");
  Type("TOP_BG", "1x08");
  Tap("BTN_SEARCH");
  EXPECT_PICTURE("guild/search", Picture());
  Type("TOP_BG", "0");
  Tap("BTN_SEARCH");
  Answer("見つかりませんでした");
  EXPECT_THAT(Names<GuildItem>(), ElementsAre("チームSKY"));
  Tap("BTN_CLEARNAME");
  EXPECT_THAT(Names<GuildItem>(), IsEmpty());
  Type("TOP_BG", "101");
  Tap("BTN_SEARCH");
  EXPECT_THAT(Names<GuildItem>(), IsEmpty()) << "it is the player's own";

  // Tap would wait until the page has turned. The name typed next belongs to the page of
  // BTN_SELECT2, so the second tap must not win.
  player->GetDrive().Tap(*engine::TouchReceiver::PointOn(*Shown("BTN_SELECT2")));
  Tap("BTN_SELECT1");  // while the page turns
  Type("NAME_BG", "ひだまり 茶\u3000屋");
  Tap("BTN_OK");
  Answer("ギルドを作りますか");
  Answer("この名前や文は使えません");
  EXPECT_EQ(Typed("NAME_BG"), "ひだまり茶屋");
  Tap("BTN_CANCEL");
  Type("NAME_BG", "[FF0000]あか");
  Tap("BTN_OK");
  Answer("ギルドを作りますか");
  Tap("BTN_DETAIL");
  Tap("BTN_EXIT");
  // A label that reads marks would take [FF0000] for a colour and swallow it, so such a label must
  // not carry the name; the dialog shows it as typed.
  for (const auto& label : DialogOrder::Top()->GetComponentsBelow<engine::Label>())
    EXPECT_FALSE(label->Marks() && label->Text().find("FF0000") != std::string::npos);
  Answer("「[FF0000]あか」");

  ASSERT_EQ(Top()->Name(), "GuildListView");
  Tap("BTN_SELECT2");
  EXPECT_EQ(Typed("NAME_BG"), "");
  Type("NAME_BG", "あお");
  Tap("BTN_OK");
  Answer("夢石が5個必要です");
}

TEST_F(GuildHall, ARowOffersWhatThePlayersLevelAllows) {
  using enum MemberLevel;
  // With the founder and another player this makes five members, the five rows that offers() goes
  // through.
  server.Set("guild.newcomers", "3");
  Begin(false);
  Founds("あおぞら", JoinType::FreeToJoin);
  Texts members;
  for (const auto& member : Own().GetAllMembers()) members.push_back(member->uid);
  const std::string heir = LetsAnotherPlayerJoin();  // residents lead no player's guild
  Moves(heir, {Elder, ViceLeader});
  Moves(members[1], {Elder, ViceLeader});
  Moves(members[2], {Elder});
  Enter();
  Tap("BTN_DETAIL");
  const auto offers = [this] {
    Texts all;
    for (int row = 0; row < 5; ++row) {
      const auto list = Top()->GetComponentBelow<SimpleListPrefab>();
      // Scrolls the row into view, since only shown rows can be tapped. Its place among them may
      // then differ from its place in the list, so it is looked up by its member; one that is not
      // found gives an index past the end, and at throws.
      list->ShowListItem(row, false);
      Settle();
      const auto shown = Rows<GuildMemberItemLong>();
      const auto found = std::ranges::find(shown, Own().GetAllMembers()[size_t(row)],
                                           [](const auto& one) { return one->memberInfo(); });
      all.push_back(Offers(size_t(found - shown.begin())));
    }
    return all;
  };
  const auto reopen = [this] {
    Tap("BTN_OK");
    Tap("BTN_DETAIL");
  };
  // The player leads: his own row stays shut, the two vice leaders and the elder can be promoted,
  // demoted or removed, and a plain member only promoted or removed.
  EXPECT_THAT(offers(), ElementsAre("closed", "+-x", "+-x", "+-x", "+x"));
  // Handing over the lead makes the player a vice leader. Neither of the two vice leaders can then
  // be promoted, and the new leader's row stays shut.
  Moves(heir, {Leader});
  reopen();
  EXPECT_THAT(offers(), ElementsAre("closed", "-", "-x", "+-x", "+x"));
  EXPECT_TRUE(Shown("BTN_JUDGE") && Shown("BTN_SETTING"));
  // As an elder he can only remove the plain member, and loses the settings but still judges
  // applicants.
  Moves(members[0], {Elder});
  reopen();
  EXPECT_THAT(offers(), ElementsAre("closed", "closed", "closed", "closed", "x"));
  EXPECT_TRUE(Shown("BTN_JUDGE") && !Shown("BTN_SETTING"));
}

TEST_F(GuildHall, RefusalsLeaveScreensThatAreTrue) {
  Begin(false);
  Founds("あおぞら", JoinType::NeedApproval);
  Founds("ゆうやけ", JoinType::NeedApproval);
  Enter();
  Tap("BTN_DETAIL");
  Tap("BTN_JUDGE");
  server.Set("guild.memberLimit", "1");
  Tap("BTN_ACCEPT");
  EXPECT_THAT(TopDialog::Text(), HasSubstr("承認できません"));
  Back();
  EXPECT_EQ(Names<GuildMemberItemShort>().size(), 3u);
  const std::string gone = Rows<GuildMemberItemShort>().at(0)->memberInfo()->uid;
  API::GuildRejectApplicant(Own().id, {gone},
                            [](const Server::Json::GuildApplicantJson&) {});  // another officer
  Settle();
  Tap(Rows<GuildMemberItemShort>().at(0)->Object()->Find("BTN_ACCEPT"));
  Answer("申請はもうありません");
  EXPECT_EQ(Names<GuildMemberItemShort>().size(), 2u);
  Back();
  Refuses("list_applicant", 601);
  Tap("BTN_JUDGE");
  Answer("この操作はできません");
  EXPECT_THAT(Names<GuildMemberItemShort>(), IsEmpty()) << "nor those of his last visit";
  Back();
  Back();

  Tap("GuildIcon2");
  Tap("BTN_DETAIL");
  Refuses("list_applicant", 601);
  Tap("BTN_JUDGE");
  Answer("この操作はできません");
  EXPECT_THAT(Names<GuildMemberItemShort>(), IsEmpty()) << "not those of the other guild";
  Back();

  Tap("BTN_SETTING");
  Type("DETAIL_BG", "|");
  Tap("BTN_OK");
  Answer("使えません");
  ASSERT_EQ(Top()->Name(), "GuildSettingView");
  EXPECT_THAT(Typed("DETAIL_BG"), HasSubstr("|"));

  API::GuildQuit(Own(1).id, [](const Server::Json::GenericJson&) {});  // as if he was removed
  Settle();
  Tap("BTN_OK");
  Answer("見つかりません");
  Answer("「ゆうやけ」の\nメンバーではなくなりました");
  player->Waits(1);
  EXPECT_EQ(Top()->Name(), "GuildChatView");
  EXPECT_EQ(EmblemOf(Shown("GuildIcon2")), "TOPPANEL_BTN_NOGUILD ");

  Tap("BTN_DETAIL");
  API::GuildQuit(Own().id, [](const Server::Json::GenericJson&) {});
  Settle();
  // Set after the direct quit has settled, so that the refusal meets the quit of the screen and is
  // not used up before.
  Refuses("quit", 607);
  Tap("BTN_EXIT");
  Answer("ぬけますか");
  Answer("もう入っていません");
  EXPECT_EQ(Top()->Name(), "GuildListView");
}

TEST_F(GuildHall, WhoGivesUpTheLeadReadsWhatThatTakes) {
  Begin(false);
  server.Set("guild.newcomers", "0");
  Founds("あおぞら", JoinType::FreeToJoin);
  const auto asksToLeave = [this](const char* button) {
    Tap("BTN_EXIT");
    const std::string question = TopDialog::Text();
    Answer("「あおぞら」を\nぬけますか？", button);
    return question;
  };
  const auto warns = HasSubstr("ギルドがなくなることがあります");
  Enter();
  Tap("BTN_DETAIL");
  EXPECT_THAT(asksToLeave("LABEL_CANCEL"), warns) << "he is alone";

  Moves(LetsAnotherPlayerJoin(), {MemberLevel::Elder, MemberLevel::ViceLeader});
  Enter();
  Tap("BTN_DETAIL");
  EXPECT_THAT(asksToLeave("LABEL_CANCEL"), warns);
  Tap(MemberRow(1)->btnShort->Object());
  Tap("BTN_UPGRADE");
  Answer("リーダーに昇格させますか？\nあなたは副リーダーになります。");
  EXPECT_THAT(asksToLeave("LABEL_OK"), Not(warns));
}

TEST_F(GuildHall, WithoutAnAnswerTheApplicantsWindowClosesAndANewMemberIsLetIn) {
  Begin(false);
  Founds("あおぞら", JoinType::NeedApproval);
  Enter();
  Tap("BTN_DETAIL");
  // Leaving the applicants' window asks guild/info. With either fault the detail screen must be on
  // top again; a dialog is closed only if one came, as the two faults need not both show one.
  for (const char* fault : {"respond:8", "respond:-1"}) {
    Tap("BTN_JUDGE");
    server.Set("fault", fault + std::string(" guild/info 1"));
    Back();
    if (!TopDialog::Text().empty()) TopDialog::Press(player->GetDrive(), "LABEL_OK");
    player->Waits(1);
    EXPECT_EQ(Top()->Name(), "GuildDetailView") << fault;
  }
  for (const char* fault : {"respond:8", "respond:-1"}) {
    server.Set("fault", fault + std::string(" guild/list_applicant 1"));
    Tap("BTN_JUDGE");
    if (!TopDialog::Text().empty()) TopDialog::Press(player->GetDrive(), "LABEL_OK");
    player->Waits(1);
    EXPECT_EQ(Top()->Name(), "GuildDetailView") << "an empty window says nothing";
  }
  Back();
  Tap("GuildIcon2");
  server.Set("fault", "respond:-1 guild/list_air 1");
  JoinsTheFirst();
}

TEST_F(GuildHall, WhoIsTurnedAwayAtTheDoorStandsInTheWorldAgain) {
  Begin(false);
  server.Set("fault", "respond:8 guild/info 1");
  GuildState::Restart();
  Settle();
  TopDialog::Press(player->GetDrive(), "LABEL_OK");
  player->Waits(2);
  EXPECT_EQ(Top()->Name(), "WorldMainView");
}

TEST_F(GuildHall, ARemovalLeadsFromAnyOfTheGuildsScreensToTheList) {
  Begin(false);
  // The first round stands on the detail screen, the second comes after JoinBattle has been called
  // from the chat. Each round ends without a guild, so Chatting::Joins can join again.
  for (const bool hasTappedInvitation : {false, true}) {
    SCOPED_TRACE(hasTappedInvitation);
    Chatting::Joins(*player);
    Enter();
    Tap("GuildIcon2");
    EXPECT_THAT(Names<GuildItem>(), Not(Contains("ひだまり茶屋")));
    Tap("GuildIcon1");
    if (hasTappedInvitation)
      GuildFindWingmanItem::JoinBattle({});
    else
      Tap("BTN_DETAIL");
    API::GuildQuit(Own().id, [](const Server::Json::GenericJson&) {});
    Settle();
    GuildChatController::GetInstance()->OnUserQuitedGuild(*Chatting::Handler());
    Settle();
    Answer("ひだまり茶屋");
    Settle();
    EXPECT_EQ(Top()->Name(), "GuildListView");
    EXPECT_THAT(Names<GuildItem>(), Contains("ひだまり茶屋"));
  }
}

TEST_F(GuildHall, TheChosenGuildStaysChosenWhereverItsSlotMoves) {
  Begin(false);
  for (const char* name : {"あおぞら", "ゆうやけ", "よあけ"}) Founds(name, JoinType::NeedApproval);
  Enter();
  // He chooses ゆうやけ in slot 2. When あおぞら goes, ゆうやけ moves to slot 1 and よあけ to slot 2, so the
  // detail must follow the guild and not the slot number.
  Tap("GuildIcon2");
  API::GuildQuit(Own().id, [](const Server::Json::GenericJson&) {});  // as if he was removed
  Settle();
  Tap("BTN_DETAIL");
  Answer("「あおぞら」の\nメンバーではなくなりました");
  player->Waits(0.5);
  ASSERT_EQ(Top()->Name(), "GuildDetailView");
  EXPECT_TRUE(player->Sees("ゆうやけ", 0) && !player->Sees("よあけ", 0));
  Back();
  EXPECT_EQ(EmblemOf(Shown("GuildIcon3")), "TOPPANEL_BTN_NOGUILD ");

  Tap("GuildIcon2");
  // Kept as a copy, because after the quit Own() names よあけ.
  const std::string left = Own().id;
  API::GuildQuit(left, [](const Server::Json::GenericJson&) {});
  Settle();
  GuildChatController::GetInstance()->OnUserQuitedGuild(
      *GuildChatController::GetInstance()->GetGuildChatHandler(left));
  Settle();
  Answer("ゆうやけ");
  EXPECT_EQ(Top()->Name(), "GuildChatView");
  EXPECT_EQ(EmblemOf(Shown("GuildIcon2")), "TOPPANEL_BTN_NOGUILD ");

  Tap("GuildIcon2");
  API::GuildQuit(Own().id, [](const Server::Json::GenericJson&) {});
  Settle();
  JoinsTheFirst();
}

TEST_F(GuildHall, ARemovalThatTheHallReadsIsToldAsItOpens) {
  Begin(false);
  for (const char* name : {"あおぞら", "ゆうやけ"}) Founds(name, JoinType::NeedApproval);
  API::GuildQuit(Own().id, [](const Server::Json::GenericJson&) {});  // as if he was removed
  Settle();
  Enter();
  player->Waits(1.5);
  Answer("「あおぞら」の\nメンバーではなくなりました");
  EXPECT_EQ(Top()->Name(), "GuildChatView");
  EXPECT_TRUE(player->Sees("ゆうやけ", 0));
}

TEST_F(GuildHall, WhoLearnsOfHisRemovalAsHeLeavesCanJoinAgain) {
  Begin(false);
  Chatting::Joins(*player);
  Enter();
  // Slot 2 reads the list while he is still a member. At the end the list must hold his old guild
  // again, so that first reading may not be reused.
  for (const char* button : {"GuildIcon2", "GuildIcon1", "BTN_DETAIL"}) Tap(button);
  API::GuildQuit(Own().id, [](const Server::Json::GenericJson&) {});
  Settle();
  Tap("BTN_EXIT");
  Answer("ぬけますか");
  Answer("もう入っていません");
  Settle();
  EXPECT_THAT(Names<GuildItem>(), Contains("ひだまり茶屋"));
}

TEST_F(GuildHall, TheEditorBeginsWithTheEmblemAndEndsWithTheLastMark) {
  Begin(false);
  Founds("あおぞら", JoinType::FreeToJoin);
  Enter();
  for (const char* button : {"BTN_DETAIL", "BTN_SETTING", "BTN_SELECTICON", "BTN_OK"}) Tap(button);
  Answer("なにを入れますか", "UI_E08_4");
  const auto marks = [] {
    Texts names;
    for (const auto& sprite : Top()->Find("POPUP/Marks")->GetComponentsBelow<engine::SpriteWidget>())
      names.push_back(sprite->SpriteName());
    return names;
  };
  EXPECT_EQ(EmblemOf(Top()), "07 ICON_23");
  // The editor opens on the page of the chosen mark: with ten to a page, 23 stands on the third,
  // from 21 to 30.
  EXPECT_THAT(marks(), testing::IsSupersetOf({"IMG_SELECT", "ICON_21", "ICON_30"}));
  player->GetDrive().Tap(*engine::TouchReceiver::PointOn(*Shown("BTN_RIGHT")));
  Tap("BTN_LEFT");  // while the page turns
  // Of 33 marks the last page holds three. The tap on BTN_LEFT came during the turn and must not
  // lead back. IMG_SELECT is missing, as the chosen 23 is on another page.
  EXPECT_THAT(marks(), ElementsAre("ICON_31", "ICON_32", "ICON_33"));
  EXPECT_FALSE(Shown("BTN_RIGHT")->IsBelow(Top()));
  Tap("BTN_BACK");
  Tap("gridItem - 34");
  Tap("BTN_CANCEL");
  EXPECT_EQ(EmblemOf(Top()), "07 ICON_23");

  const auto opensLetters = [&] {
    for (const char* button : {"BTN_SELECTICON", "BTN_OK"}) Tap(button);
    Answer("なにを入れますか", "UI_E08_2");
  };
  opensLetters();
  Type("IMG_TXTBG", "AB");
  Tap("BTN_OK");
  opensLetters();
  EXPECT_EQ(Typed("IMG_TXTBG"), "AB") << "what was just chosen";
}

TEST_F(GuildHall, ADescriptionOfEarlierThatIsLongerStaysWholeWhenOtherThingsChange) {
  Begin(false);
  Founds("あおぞら", JoinType::NeedApproval);
  const std::string description(100, 'a');
  Logic().ChangeGuildSetting(Own().id, description, JoinType::NeedApproval, 7, EmblemType::Icon, "23", {});
  Enter();
  Tap("BTN_DETAIL");
  Tap("BTN_SETTING");
  Tap("CONDITION_BTN_LEFT");
  // The letter finds no room in a text that is already too long. Saving the new condition must
  // then keep all 100 letters and not cut them to the field's limit.
  Type("DETAIL_BG", "b");
  Tap("BTN_OK");
  EXPECT_EQ(Own().joinType, JoinType::FreeToJoin);
  EXPECT_EQ(Own().description, description);
}

TEST_F(GuildHall, TheGuildHearsOfWhatHasChanged) {
  Begin(false);
  Founds("あおぞら", JoinType::NeedApproval);
  Enter();
  const std::string id = Own().id, description = Own().description;
  // Counts the cards already read. news() begins there and moves it on, so each call gives only
  // the lines added since the last.
  size_t heard = 0;
  const auto news = [&] {
    Settle();
    player->Waits(0.2);
    Texts lines;
    const auto cards = GuildChatController::GetInstance()->GetGuildChatInfo(id);
    for (; heard < cards.size(); ++heard) lines.push_back(cards[heard]->Chat_Detail);
    return lines;
  };
  EXPECT_THAT(news(), ElementsAre("ギルド「あおぞら」ができました！", "ねこさんがギルドに入りました！"));
  // Same values again, so nothing is told; the next calls change one thing and then two, and get
  // one line and two.
  Logic().ChangeGuildSetting(id, description, JoinType::NeedApproval, 7, EmblemType::Icon, "23", {});
  EXPECT_THAT(news(), IsEmpty());
  Logic().ChangeGuildSetting(id, description, JoinType::FreeToJoin, 7, EmblemType::Icon, "23", {});
  EXPECT_THAT(news(), ElementsAre(HasSubstr("入りかた")));
  Logic().ChangeGuildSetting(id, "", JoinType::FreeToJoin, 7, EmblemType::Alphabet, "23", {});
  EXPECT_THAT(news(), ElementsAre(HasSubstr("紹介文"), HasSubstr("エンブレム")));

  Logic().RequestApplicantList(id, {});
  Settle();
  const auto applicants = Guild::GuildController::GetInstance()->GetGuildApplicants();
  // The uid and name are copied first, as both applicants are answered below. A refusal is not
  // told to the guild, an approval is.
  const std::string uid = applicants.at(1)->uid, name = applicants[1]->username();
  Logic().RejectApplicants(id, {applicants[0]->uid}, {});
  EXPECT_THAT(news(), IsEmpty());
  Logic().ApproveApplicants(id, {uid}, {});
  EXPECT_THAT(news(), ElementsAre(name + "さんがギルドに入りました！"));
  Logic().ChangeMemberLevel(id, uid, MemberLevel::Elder, {});
  EXPECT_THAT(news(), ElementsAre(name + "さんが世話役になりました。"));
  Logic().RemoveMember(id, uid, {});
  EXPECT_THAT(news(), ElementsAre(name + "さんがギルドをぬけました。"));
}

TEST_F(GuildHall, APlayerWritesALineAndGivesAirToOneAndToAll) {
  Begin(true);
  // Slots follow the order of joining: 103 comes first and 102 second.
  Joins("103");
  Joins("102");
  Enter();
  Type("Chat_Input", "こんにちは！");
  EXPECT_PICTURE("guild/hall", Picture());
  Tap("Chat_Input");
  player->Types("ないしょ");
  Tap("GuildIcon2");
  player->Waits(1.1);
  EXPECT_EQ(GuildChatView::Find()->CurrentGuildId(), "102");
  EXPECT_EQ(Typed("Chat_Input"), "") << "it was for the other guild";

  Tap("BTN_CHARGELISE");
  EXPECT_THAT(Names<GuildAirListGasItem>(), ElementsAre("カイ", "つむぎ", "ミケ", "こはく"));
  Tap(Rows<GuildAirListGasItem>()[1]->btnCharge->Object());
  EXPECT_THAT(Names<GuildAirListGasItem>(), ElementsAre("カイ", "ミケ", "こはく", "つむぎ"));
  EXPECT_PICTURE("guild/air", Picture());
  Refuses("send_air", 607);
  Tap("BTN_ALL");
  Answer("もう入っていません");
  Tap("BTN_ALL");
  for (const auto& row : Rows<GuildAirListGasItem>()) {
    EXPECT_EQ(row->txtCount->Text() + row->btnTxt->Text(), "1/36おくった");
    EXPECT_FALSE(row->btnCharge->Enabled() || row->txtReq->Object()->Active());
  }
  EXPECT_FALSE(Shown("BTN_ALL")->GetComponent<engine::Button>()->Enabled());
  // Four residents at ten points each; the refused tap brought nothing.
  EXPECT_EQ(LocalPlayer::Profile().FriendPoint, 40);
  Back();

  Tap("GuildIcon1");  // and on to an empty slot, while the chat still turns
  Tap("GuildIcon3");
  player->Waits(1.1);
  EXPECT_FALSE(GuildChatView::Find());
  player->GetDrive().PressKey(engine::Key::F1);
  Settle();
  EXPECT_EQ(GuildChatView::Find()->CurrentGuildId(), "103");
}

TEST_F(GuildHall, AirBringsTheFreeDrawNearer) {
  constexpr int32_t Daily = 2;
  Begin(false, {.opens = "GachaView"});
  const auto freeTime = [] {
    return LuckyDraw::LuckyDrawMachineController::GetInstance()->GetLuckyDrawMachine(Daily)->nextFreeDrawTime;
  };
  const auto reopen = [this] {
    player->Opens("GachaView");
    player->Taps("いつもの");
    player->Waits(0.5);
  };
  const auto lucky = LuckyDraw::LuckyDrawLogic::GetInstance();
  // Uses up the free draw, so that there is a waiting time for the air to shorten.
  lucky->DrawCard(LuckyDraw::LuckyDrawMachineController::GetInstance()->GetLuckyDrawMachine(Daily), 1, {});
  Settle();
  reopen();
  player->Taps("ギルドにたのむ");
  Settle();
  Answer("ギルドに入ると使えます");
  Joins("101");
  Logic().RequestUserGuilds({});
  Settle();
  player->Taps("ギルドにたのむ");
  Settle();
  Answer("ギルドの仲間にたのみました");
  int32_t code = 0;
  EXPECT_FALSE(lucky->CanRequestAir(Daily, &code));

  player->Sleeps(100);
  const auto before = freeTime();
  player->Opens("MyPageMainState");
  reopen();
  // A 36th of 24 hours is 40 minutes, or 2400 seconds, so five give 12000.
  EXPECT_EQ(before - freeTime(), 5 * 40 * 60) << "five residents, each with a 36th of a day";
}

// ---- All of it by touch, and what a restart keeps

class GuildRoadLongPlay : public GuildHall {
 protected:
  void Taps(const std::string& text) {
    SCOPED_TRACE(text);
    player->Taps(text);
    Rest();
  }
  void Touch(const std::string& path) {
    player->GetDrive().Tap(path);
    Rest();
  }
  void Rest() {
    Settle();
    player->Waits(0.7);
    Settle();
  }
  void Restart(int64_t secondsLater) {
    player->KillGame();
    player->Sleeps(secondsLater);
    player->StartLoggedIn(IGameState::State::AdventureMainState);
    Rest();
  }

  void JoinWriteAndGive() {
    Taps("ギルド");
    Tap(Rows<GuildItem>().at(0)->btnJoin);
    Answer("「ひだまり茶屋」に\n参加しますか？");
    Answer("ギルドに入りました");
    Type("Chat_Input", "はじめまして");
    Tap("BTN_CHARGELISE");
    Tap(Rows<GuildAirListGasItem>().at(0)->btnCharge->Object());
    Back();
  }
  void FoundAndLead() {
    for (const char* button : {"GuildIcon2", "BTN_SELECT2"}) Tap(button);
    Type("NAME_BG", "あおぞら");
    for (const char* button : {"BTN_SELECTICON", "gridItem - 4", "BTN_OK"}) Tap(button);
    Answer("なにを入れますか", "UI_E08_2");
    Type("IMG_TXTBG", "AO");
    for (const char* button : {"BTN_OK", "BTN_OK"}) Tap(button);
    Answer("ギルドを作りますか");
    // The second BTN_ACCEPT meets the applicant who has moved up. With both in, one is promoted
    // and the other removed, which leaves the player and one elder for the checks after the
    // restart.
    for (const char* button : {"BTN_DETAIL", "BTN_JUDGE", "BTN_ACCEPT", "BTN_ACCEPT", "BTN_OK"}) Tap(button);
    Tap(MemberRow(1)->btnShort->Object());
    Tap("BTN_UPGRADE");
    Answer("昇格させますか");
    Tap(MemberRow(2)->btnShort->Object());
    Tap("BTN_KICK");
    Answer("除名しますか");
    Back();
  }
  void OpenDailyMachine() {
    Taps("ショップ");
    Taps("回復・ガチャ");
    Touch("ShopMainView/SHOP/BTNR_EGG");
    Taps("いつもの");
  }
  void DrawForFree() {
    Taps("無料で引く");
    Answer("無料で1回引きますか");
    ASSERT_TRUE(player->SkipsShow());
    Taps("OK");
  }
  void Befriend(const std::string& id) {
    Touch("Header/Band/Menu");
    Answer("", "MENU_FRIENDS");
    Taps("IDでさがす");
    player->TypesInto("Field", id);
    Answer("IDを入れてください");
    Taps("申請する");
    Answer("フレンド");
  }
  void OpenSupportCards() {
    Taps("ワールド");
    player->GetDrive().Tap(engine::Vector2{320, 730});
    Rest();
    Taps("丘のふもと");
  }
};

// The small play has only the friend and the card.
TEST_F(GuildRoadLongPlay, APlayerAloneJoinsFoundsAsksAndBorrows) {
  constexpr int64_t Hour = 3600, OfOneAir = 24 * Hour / 36;
  server.Set("bingo.counts", "0");
  Begin(false, {.cleared = "1011", .state = IGameState::State::AdventureMainState});
  // PlaySize gives its first number in the small play, so the guild steps run in the long one
  // only.
  const bool hasGuilds = PlaySize(0, 1) > 0;
  if (hasGuilds) {
    ASSERT_NO_FATAL_FAILURE(JoinWriteAndGive());
    ASSERT_NO_FATAL_FAILURE(FoundAndLead());
    OpenDailyMachine();
    ASSERT_NO_FATAL_FAILURE(DrawForFree());
    OpenDailyMachine();
    Taps("ギルドにたのむ");
    Answer("ギルドの仲間にたのみました");
  }

  Befriend("900007");
  Restart(200);
  OpenSupportCards();
  Touch("listItem - 0/BTN_FRAME");
  ASSERT_EQ(UserTeamLogic::GetInstance()->GetHelperUser()->uid, 900007u) << "a friend comes first";
  player->GetDrive().Tap("PARTY/BTN_DECISION");
  ASSERT_TRUE(player->Wins());
  ASSERT_TRUE(player->ComesBack());
  EXPECT_EQ(LocalPlayer::Profile().FriendPoint, hasGuilds ? 35 : 25) << "10 for air, 25 for a friend's card";
  if (!hasGuilds) return;

  Taps("ワールド");
  Taps("ギルド");
  EXPECT_TRUE(player->Sees("はじめまして"));
  EXPECT_EQ(EmblemOf(Shown("GuildIcon2")), "05 AO");
  Tap("BTN_CHARGELISE");
  EXPECT_EQ(Rows<GuildAirListGasItem>().back()->btnTxt->Text(), "おくった");
  ASSERT_EQ(Own(1).GetAllMembers().size(), 2u);
  EXPECT_EQ(Own(1).GetAllMembers()[1]->memberLevel, MemberLevel::Elder);

  // Six gifts at 2400 seconds each take 4 of the 24 hours, so after 20 hours, or 72000 seconds,
  // the draw must be free again.
  Restart(24 * Hour - 6 * OfOneAir);  // five residents of the one guild and one of the other have given
  OpenDailyMachine();
  DrawForFree();
}

using GuildHallLongPlay = GuildHall;

TEST_F(GuildHallLongPlay, ARestlessPlayerNeverGetsStuck) {
  Begin(false, {.gets = "2,500,"});
  Founds("あおぞら", JoinType::FreeToJoin);
  Joins("101");
  RestlessPlayer restless(player->GetDrive(),
                          {.seed = 25, .enter = [this] { Enter(); }, .stepsOfVisit = 120});
  EXPECT_TRUE(restless.Plays(PlaySize(60, 4000)));
}

TEST_F(GuildHallLongPlay, VisitsLeaveNothingBehind) {
  Begin(false);
  Founds("あおぞら", JoinType::FreeToJoin);
  const auto visit = [this] {
    Enter();
    for (const char* button : {"BTN_DETAIL", "BTN_SETTING", "BTN_CANCEL", "BTN_OK", "GuildIcon2"})
      Tap(button);
    player->Opens("MyPageMainState");
    Settle();
  };
  // Two visits go first, so that what is loaded once and kept is there before Leftovers begins to
  // look; later visits may then add nothing.
  visit();
  visit();
  Leftovers leftovers;
  for (int i = 0; i < PlaySize(1, 40); ++i) visit();
  EXPECT_TRUE(leftovers.AreNone());
}

// ---- Emblems

class GuildEmblems : public GuildHall {
 protected:
  GuildEmblems() { Begin(true, {.state = IGameState::State::Any}); }

  Ref<SceneObject> MakeSheet() {
    const auto views = CV::ViewController::GetInstance();
    views->SwitchView("EmptyView");
    Settle();
    const auto sheet = ScreenParts::AddGroup("Sheet", Top());
    WIDAFactory::CreateSprite(UIAtlasCache::LoadAtlas("UI_E01"), "HALL_WALL", 640, 1200, 0, 0, sheet);
    return sheet;
  }
  GuildIconManager& icons = *GuildIconManager::GetInstance();
};

TEST_F(GuildEmblems, AnyValueIsDrawnAndAllLookGood) {
  const Ref<SceneObject> sheet = MakeSheet();
  const auto item = icons.CreateEmblem(sheet);
  // Background 35 and ICON_01 come up where a value can't be used, as with background 0, type 3,
  // no number or "abc". Type 0 is drawn as an icon. A number without an icon, 123, leaves the
  // background alone, and so do empty letters.
  const struct {
    int32_t id, type;
    const char *data, *shown;
  } cases[] = {{5, 1, "7", "05 ICON_07"}, {35, 1, "", "35 ICON_01"},  {35, 1, "abc", "35 ICON_01"},
               {0, 3, "0", "35 ICON_01"}, {1, 0, "33", "01 ICON_33"}, {1, 1, "123", "01 "},
               {12, 2, "A7", "12 A7"},    {12, 2, "", "12 "}};
  for (const auto& [id, type, data, shown] : cases) {
    icons.ApplyEmblem(item, id, EmblemType(type), data);
    EXPECT_EQ(EmblemOf(item->Object()), shown) << data;
  }
  engine::Destroy(item->Object());

  for (int32_t i = 0; i < 35; ++i) {
    const auto emblem = icons.CreateEmblem(sheet);
    icons.ApplyEmblem(emblem, i + 1, i < 33 ? EmblemType::Icon : EmblemType::Alphabet,
                      i < 33    ? std::to_string(i + 1)
                      : i == 33 ? "A"
                                : "WMW");
    emblem->SetSize(116);
    emblem->SetDepth(10);
    // Five to a row, 122 apart: emblem 0 stands at (-244, 480) and emblem 34 at (244, -252), as 34
    // / 5 rounds down to 6.
    emblem->Object()->SetLocalPosition({float(i % 5 * 122 - 244), float(480 - i / 5 * 122), 0});
  }
  Texts tiers;
  for (int32_t tier = 1; tier <= 11; ++tier) {
    // Six to a row, 102 apart: tier 1 stands at x -255, tier 6 at 255, and tier 7 begins the
    // second row at -255 again.
    const auto icon =
        WIDAFactory::CreateSprite(UIAtlasCache::LoadAtlas("UI_E01"), "IMG_PLUS", 96, 96,
                                  float((tier - 1) % 6 * 102 - 255), tier <= 6 ? -380.f : -485.f, sheet);
    icons.ApplyRankIcon(icon, tier);
    // Keeps only the end of the name. The numbers run backwards: tier 1 is "8", tier 8 is "1", and
    // 9 to 11 are "S1" to "S3".
    tiers.push_back(icon->SpriteName().substr(std::string("HEADER_TIER_").size()));
  }
  EXPECT_THAT(tiers, ElementsAre("8", "7", "6", "5", "4", "3", "2", "1", "S1", "S2", "S3"));
  EXPECT_PICTURE("guild/emblems", Picture());
}

}  // namespace
