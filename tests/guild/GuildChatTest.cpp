// The guild chat in the game: its records, its connections, its screen and the banner.
#include <gmock/gmock.h>

#include <algorithm>
#include <tuple>

#include "app/SystemControl.h"
#include "app/state/GameStateController.h"
#include "battle/entry/GameEnterLogic.h"
#include "data/account/UserAccountManager.h"
#include "data/game/GameConst.h"
#include "data/stages/FloorInfo.h"
#include "engine/platform/Settings.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/InputField.h"
#include "guild/Chatting.h"
#include "guild/GuildController.h"
#include "guild/chat/SocketIOController.h"
#include "guild/chat_screen/DropDownMsgBox.h"
#include "guild/chat_screen/GuildPsdShareItemLoader.h"
#include "guild/chat_screen/GuildShareItem.h"
#include "multiplayer/lobby/MPLobbyLogic.h"
#include "screens/adventure/team/AdventureTeamView.h"
#include "screens/growth/Raiser.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserSettingLogic.h"
#include "support/Leftovers.h"
#include "support/LongPlay.h"
#include "support/Party.h"
#include "support/RestlessPlayer.h"
#include "support/SharedBattle.h"
#include "support/TopDialog.h"
#include "ui/list/SimpleListPrefab.h"

using namespace Chatting;
using engine::Ref;
using engine::SceneObject;
using Guild::GuildController;
using Guild::GuildLogic;
using testing::HasSubstr;
using Info = GuildShareItemInfo;
using Kind = GuildShareItemType;
using State = IGameState::State;
using enum GuildChatInfo::MessageType;

namespace {

// Tests the guild chat from its parts up to two games played side by side: reading of messages and
// cards, the pool of connections, the chat screen, the invitation banner and long random play.
// One-player tests join the guild first, then feed messages in as if the service had sent them, or
// cut the connection by a named fault, and read the resulting cards from the controller or the
// screen. The two-player tests found a guild of their own and use notes and meeting points to fix
// the order of their steps. Ages and waits are chosen just beside the limits they test.
const std::string Host = "900001", Asker = "900009";  // the teahouse's leader, and one who asks for air
const std::string SystemUid = std::string(Game::Const::GuildChat::SystemMessageUid);
// For tests that compare no pictures; those that do take a player whose phone draws.
const Player::LoggedIn Quick = {.phone = {.draws = false}};

std::string Repeated(const std::string& text, int times) {
  std::string all;
  while (times-- > 0) all += text;
  return all;
}

// The second value joins the floor and the skills, by default "森|7|Fire|True|none|0": the floor's
// name and rank, then two skills, each followed by whether it is gold.
GuildChatInfo Invitation(const std::string& roomKey, int32_t age = 0, const std::string& floor = "森|7") {
  return Message(BattleInvite, Host, {roomKey, floor + "|Fire|True|none|0"}, age);
}

// Filters a copy of the list and keeps its order, but the cards themselves are shared: a card that
// is closed later shows as closed in a list taken earlier.
GuildChatController::Cards CardsOf(Kind kind, const std::string& guildId = Teahouse) {
  auto cards = GuildChatController::GetInstance()->GetGuildChatInfo(guildId);
  std::erase_if(cards, [kind](const Info::Ptr& card) { return card->ItemType != kind; });
  return cards;
}

// Counts only cards whose text is exactly this, so a result of 1 also proves that a message wasn't
// added twice.
int Lines(const std::string& text, const std::string& guildId = Teahouse) {
  return static_cast<int>(std::ranges::count(GuildChatController::GetInstance()->GetGuildChatInfo(guildId),
                                             text, &Info::Chat_Detail));
}

template <class T>
Ref<T> InChat() {
  // The chat must be open, since the view found is used unchecked.
  return GuildChatView::Find()->Object()->GetComponentBelow<T>();
}
Ref<SceneObject> Banner() {
  // Gives null when there is no box, no card in it, or the card is hidden, so that callers can use
  // the result as a yes or no.
  const auto banner = engine::Scene::FindComponent<DropDownMsgBox>();
  const Ref<SceneObject> card = banner ? banner->Object()->Find("JOIN") : nullptr;
  return card && card->Active() ? card : nullptr;
}
// The lowest card of this kind that the list shows.
Ref<SceneObject> Shown(const std::string& part) {
  Ref<SceneObject> lowest;
  for (const auto& row : InChat<SimpleListPrefab>()->GetShowItems())
    if (const auto card = row->Object()->Find(part); card && card->Active()) lowest = card;
  return lowest;
}
std::string TextOf(const Ref<SceneObject>& object) {
  return object->GetComponentBelow<engine::Label>()->Text();
}
bool IsOn(const Ref<SceneObject>& button) {
  return button->GetComponent<engine::Button>()->Enabled();
}

void Touch(Player& player, const Ref<SceneObject>& object) {
  const auto place = engine::TouchReceiver::PointOn(*object);
  // A failure here ends only this helper and not the test that called it.
  ASSERT_TRUE(place) << object->Path() << " can't be touched";
  player.GetDrive().Tap(*place);
}
void Toggle(Player& player, const std::string& filter) {
  Touch(player, GuildChatView::Find()->Object()->Find("CHEAT_PANEL/DISPLAYFILTER/BTN_FILTER_" + filter));
}
// Types behind whatever the field already holds. Writing an empty text therefore sends what an
// earlier attempt left there.
void Writes(Player& player, const std::string& text) {
  Touch(player, InChat<engine::InputField>()->Object());
  player.Types(text);
  player.GetDrive().PressKey(engine::Key::Return);
  player.GetDrive().Frame(2);
}
// Once the sparks of the last touch are gone.
engine::Image Calm(Player& player) {
  player.Waits(1.2);
  return player.Picture();
}
State RunningState() {
  return CV::GameStateController::GetInstance()->currentState()->state;
}

// ---- Records

TEST(GuildChatRecords, AMessageNeedsAResponseAndAKnownType) {
  // The response may be "1" or "true", an unknown key such as "more" is ignored, and a missing
  // room is read as empty text.
  const auto line = GuildChatInfo::FromJson(
      R"({"response":"1","type":"chat","uid":"12","message":"Ann|4|hi","created":"77","more":[5]})");
  ASSERT_TRUE(line);
  EXPECT_EQ(std::tuple(line->type, line->uid, line->timestamp, line->message(), line->roomData()),
            std::tuple(Normal, "12", "77", "Ann|4|hi", ""));
  // A system message gets the system's own id whatever uid it carries.
  EXPECT_EQ(GuildChatInfo::FromJson(R"({"response":"true","type":"systemMessage","uid":"12"})").value().uid,
            SystemUid);
  // Each of these spoils one thing: the response, the type, the kind of a value, or the JSON
  // itself. Each must give no message, not one that is half filled.
  for (const char* json : {R"({"response":"0","type":"chat"})", R"({"type":"chat"})", R"({"response":"1"})",
                           R"({"response":"1","type":"song"})", R"({"response":"maybe","type":"chat"})",
                           R"({"response":"1","type":"chat","uid":12})",
                           R"({"response":"1","type":"chat","created":"soon"})", "[]", ""})
    EXPECT_FALSE(GuildChatInfo::FromJson(json)) << json;
}

TEST(GuildChatRecords, CardsReadTheirLinesAndKnowTheirLike) {
  // A line is name, level and text. Level 4 is the leader, and whatever follows a further bar is
  // dropped.
  const Info::Ptr own = Info::FromReceiveMessage("1", "Ann|4|hello|more", true, "100");
  EXPECT_EQ(std::tuple(own->ItemType, own->UserName, own->MemberLevel, own->Chat_Detail),
            std::tuple(Kind::Cheat_Player, "Ann", Guild::MemberLevel::Leader, "hello"));
  // Alike means the same sender and text less than ten seconds apart; name and level don't count.
  // 100 and 91 are alike, while 100 and 110 are not.
  EXPECT_TRUE(own->IsSameInfo(*Info::FromReceiveMessage("1", "Anne|1|hello", true, "91")));
  EXPECT_FALSE(own->IsSameInfo(*Info::FromReceiveMessage("1", "Ann|4|hello", true, "110")));
  EXPECT_FALSE(own->IsSameInfo(*Info::FromReceiveMessage("2", "Ann|4|hello", true, "100")));
  for (const char* line : {"", "Ann|4", "Ann|high|hello"})
    EXPECT_FALSE(Info::FromReceiveMessage("1", line, false, "1"));

  const auto invitation = [](const char* data) {
    return Info::FromReceiveBattleInvite("1", "Ann", {}, "key", data, "100");
  };
  const Info::Ptr cave = invitation("Cave|3|Fire|True|none|0");
  EXPECT_EQ(std::tuple(cave->Join_LevelName, cave->Join_LevelRank, cave->Join_SuggetsSkill_1,
                       cave->Join_SuggetsSkill_IsGold_1, cave->Join_SuggetsSkill_IsGold_2),
            std::tuple("Cave", 3, "Fire", true, false));
  // Too few parts, or a gold flag that is no truth value, give no card. "True" and "0" are both
  // understood.
  for (const char* data : {"", "Cave|3", "Cave|3|Fire|golden|none|0"}) EXPECT_FALSE(invitation(data));
}

TEST(GuildChatRecords, ThePoolHandsOutTheOldestAndGrows) {
  SocketIOController pool;
  const auto acquire = [&pool] { return pool.AcquireSocketWorker<SocketIOWorker>("key"); };
  // A worker given back under a key that has no pool is not kept, so there is nothing to acquire
  // afterwards.
  pool.ReleaseSocketWorker("key", std::make_shared<SocketIOWorker>());
  EXPECT_FALSE(acquire());
  pool.CreateSocketPool<SocketIOWorker>("key", 3);
  // The fourth is one more than the pool was made with. The elements of a braced list are
  // evaluated from left to right, so the workers stand in the order they were handed out.
  const std::vector workers = {acquire(), acquire(), acquire(), acquire()};
  for (const auto& worker : workers) pool.ReleaseSocketWorker("key", worker);
  // Creating a pool that exists must add nothing. The four then come back in the order of their
  // return, which shows that the longest waiting goes first.
  pool.CreateSocketPool<SocketIOWorker>("key", 3);
  EXPECT_EQ((std::vector{acquire(), acquire(), acquire(), acquire()}), workers);
  pool.ClearKey("key");
  EXPECT_FALSE(acquire());
}

// ---- One player among residents

TEST(GuildChat, MessagesBecomeCardsByTheirAgeAndSender) {
  TestServer server;
  Player player(server, Quick);
  Joins(player);
  EXPECT_EQ(GuildController::GetInstance()->receivedNewMessageCount(), 1);  // his own arrival
  OpensChat(player);
  // Opening the chat counts as reading, so the number of new messages falls to zero.
  EXPECT_EQ(GuildController::GetInstance()->receivedNewMessageCount(), 0);
  EXPECT_EQ(Lines("ねこさんがギルドに入りました！"), 1);

  ASSERT_EQ(CardsOf(Kind::Gas).size(), 3);
  // A day has 86400 seconds: at 86401 the request is too old for a card, and at 86399 it gets one.
  Arrives(Message(AirRequest, Asker, {}, 86401));
  Arrives(Message(AirRequest, Host));      // has no request
  Arrives(Message(AirRequest, "900002"));  // is no member
  EXPECT_EQ(CardsOf(Kind::Gas).size(), 3);
  Arrives(Message(AirRequest, Asker, {}, 86399));
  EXPECT_EQ(CardsOf(Kind::Gas).size(), 4);
  player.Waits(1);
  GuildController::GetInstance()->UpdateAirRequests({}, {});  // the list is older than the next request
  Arrives(Message(AirRequest, Asker, {}, 40000));
  // After the list was emptied it holds no request of Asker's, so the card can't appear at once.
  // The check waits until the list has been fetched again.
  EXPECT_TRUE(player.GetDrive().WaitFor([] { return CardsOf(Kind::Gas).size() == 5; }));
  // Both added cards are Asker's, who already had an open request, so the hint doesn't grow with
  // the number of cards.
  EXPECT_EQ(TextOf(GuildChatView::Find()->Object()->Find("CHEAT_PANEL/CHARGE_HINT")), "3");

  // Writes one sign per invitation in the order of the cards: "x" for a closed one, else the key
  // of its room.
  const auto closed = [] {
    std::string keys;
    for (const Info::Ptr& card : CardsOf(Kind::FindWingman))
      keys += card->IsClicked ? "x" : card->Join_RoomKey;
    return keys;
  };
  // Neither the player's own invitation nor one from somebody outside the guild becomes a card, so
  // no "Z" shows up below.
  for (const std::string& uid : {LocalPlayer::Profile().uid, std::string("900002")})
    Arrives(Message(BattleInvite, uid, {"Z", "森|1|none|0|none|0"}));
  for (const auto& [key, age] : {std::pair("Z", 86401), {"A", 3601}, {"B", 3599}, {"C", 60}})
    Arrives(Invitation(key, age));
  // "Z" is more than a day old and gets no card, "A" is just over an hour old and comes in closed,
  // and "B" and "C" are still open.
  EXPECT_EQ(closed(), "xBC");
  // Asker has invited nobody, so his notice must leave Host's invitations open.
  Arrives(Message(BattleNotAvailable, Asker));
  EXPECT_EQ(closed(), "xBC");
  GuildChatInfo started = Message(BattleNotAvailable, Host);
  Arrives(started);
  Arrives(Invitation("D"));  // in the same second
  started.isFromBufferMessage = true;
  // The same notice comes once more, now as part of the history. It closed "B" and "C" the first
  // time, but must not close "D", which was made after it in the same second.
  Arrives(started);
  EXPECT_EQ(closed(), "xxxD");
  Arrives(Message(System, SystemUid, {"MemberJoin|だれか|78"}));
  Arrives(Message(BattleInvite, "78", {"E", "森|1|none|0|none|0"}));
  EXPECT_EQ(closed(), "xxxDE") << "from one who has just joined";

  const auto guild = GuildLogic::GetInstance()->GetGuild(Teahouse);
  // A system message also changes the guild's own data: member 77 is an elder afterwards.
  Arrives(Message(System, SystemUid, {"LevelChange_Elder|だれか|77"}));
  EXPECT_EQ(guild->GetGuildMember("77")->memberLevel, Guild::MemberLevel::Elder);
  // A notice from the history that the player himself has quit. It is shown as a line, but must
  // not take him out of the guild he is in now.
  GuildChatInfo oldQuit = Message(System, SystemUid, {"MemberQuit|ねこ|" + LocalPlayer::Profile().uid}, 500);
  oldQuit.isFromBufferMessage = true;
  Arrives(oldQuit);
  EXPECT_EQ(Lines("ねこさんがギルドをぬけました。"), 1);
  EXPECT_TRUE(GuildLogic::GetInstance()->HasGuild());
}

TEST(GuildChat, APlayerWritesFiltersAndGivesAir) {
  TestServer server;
  Player player(server, {});
  Joins(player);
  OpensChat(player);
  const auto input = InChat<engine::InputField>();
  // An ordinary space and a wide one: a text of nothing but blanks is not sent. It stays in the
  // field, which is why the field is emptied before the next text.
  Writes(player, " 　");
  EXPECT_THAT(CardsOf(Kind::Cheat_Player), testing::IsEmpty());
  input->SetValue("");
  // The leading space is part of the message and arrives unchanged.
  Writes(player, " はじめまして！");
  EXPECT_EQ(Lines(" はじめまして！"), 1);
  EXPECT_EQ(input->Value(), "");
  EXPECT_FALSE(input->HasFocus());
  EXPECT_PICTURE("chat/chat", Calm(player));

  Toggle(player, "CHEAT");
  EXPECT_FALSE(Shown("CHEAT_PLAYER") || Shown("CHEAT_OTHER"));
  const auto hint = GuildChatView::Find()->Object()->Find("CHEAT_PANEL/CHARGE_HINT");
  // Looks the button up anew at each call, so it always speaks of the card shown at that moment.
  const auto give = [] { return Shown("GAS")->Find("BTN_CHARGE"); };
  EXPECT_EQ(TextOf(hint), "3");
  // Each fault hits one call. The button goes off with the touch and must come on again once the
  // message is confirmed, or the player could never try again.
  for (const char* fault : {"respond:0,601", "respond:8"}) {
    server.Set("fault", fault + std::string(" guild/send_air 1"));
    Touch(player, give());
    EXPECT_FALSE(IsOn(give()));
    player.Taps("OK");
    EXPECT_TRUE(player.GetDrive().WaitFor([&] { return IsOn(give()); })) << fault;
    player.Waits(1);
  }
  Touch(player, give());
  ASSERT_TRUE(player.Sees("1/36"));
  EXPECT_EQ(TextOf(give()), "おくった");
  // One request is served, so the hint falls from 3 to 2.
  EXPECT_EQ(TextOf(hint), "2");
  EXPECT_PICTURE("chat/air", Calm(player));

  // A full request is not listed.
  GuildController::GetInstance()->GetAirRequest(Asker)->count = 36;
  GuildChatController::GetInstance()->ForceUpdateAirRequestInfo();
  // Of three requests the full one drops out and two remain. With the other filter off as well,
  // the list is empty.
  EXPECT_EQ(InChat<SimpleListPrefab>()->GetShowItems().size(), 2);
  Toggle(player, "CHARGE");
  EXPECT_THAT(InChat<SimpleListPrefab>()->GetShowItems(), testing::IsEmpty());
  Toggle(player, "CHEAT");
  ASSERT_TRUE(Shown("CHEAT_PLAYER"));

  // The pauses add up: 3540 seconds are 59 minutes, 60 more make an hour, 79200 more make 82800 or
  // 23 hours, and the last 3600 complete the day.
  for (const auto& [seconds, text] :
       {std::pair(3540, "59分"), {60, "1時間"}, {79200, "23時間"}, {3600, "1日"}}) {
    player.Sleeps(seconds);
    player.Waits(0.1);
    EXPECT_EQ(TextOf(Shown("CHEAT_PLAYER")->Find("TXT_TIME")), text);
  }
}

TEST(GuildChat, TheFourCardsHoldTheLongestNamesAndLines) {
  const std::string name = "[FF0000]ねこ", longest = "とてもながいなまえだ";
  TestServer server;
  Player player(server, {.name = name});
  Joins(player);
  OpensChat(player);
  const auto guild = GuildLogic::GetInstance()->GetGuild(Teahouse);
  guild->GetGuildMember(Host)->SetUsername(longest);
  guild->GetGuildMember(Host)->memberLevel = Guild::MemberLevel::ViceLeader;
  guild->GetGuildMember(Asker)->SetUsername(name);  // a namesake
  Writes(player, "[00FF00]" + Repeated("あ", 53));
  // The field takes 60 characters, and those of a colour mark count: 8 for the mark leave room for
  // 52 of the 53 typed.
  EXPECT_EQ(Lines("[00FF00]" + Repeated("あ", 52)), 1);
  Arrives(Message(Normal, Host, {longest + "|3|" + Repeated("ながい話です", 10)}));
  Arrives(Message(AirRequest, Asker));
  // Asker bears the player's name, yet his button is on, so one's own request is told by the id
  // and not by the name.
  EXPECT_TRUE(IsOn(Shown("GAS")->Find("BTN_CHARGE")));
  Arrives(Invitation("abc", 0, "とてもながい名前をもった月夜のどうくつ|12"));
  Touch(player, InChat<engine::InputField>()->Object());
  player.Types(Repeated("もじ", 30));
  EXPECT_PICTURE("chat/longest", Calm(player));

  GuildController::GetInstance()->AddAirRequest(
      Guild::GuildAirRequest::FromJson(LocalPlayer::Profile().uid + "|0|0"));
  Arrives(Message(AirRequest, LocalPlayer::Profile().uid));
  // Nobody can give air to himself: the button is off but keeps its usual caption, unlike after a
  // gift.
  EXPECT_FALSE(IsOn(Shown("GAS")->Find("BTN_CHARGE")));
  EXPECT_EQ(TextOf(Shown("GAS")->Find("BTN_CHARGE")), "おくる");
  // Two hours old, and so past the hour after which an invitation comes in closed. The next one
  // has a rank far out of range, for which no picture may be shown.
  Arrives(Invitation("old", 7200));
  Arrives(Invitation("far", 0, "森|-500"));
  EXPECT_FALSE(Shown("JOIN")->Find("IMG_LEVELRANK2")->Active());
  EXPECT_PICTURE("chat/cards", Calm(player));
  // An unknown name of a card gives null.
  EXPECT_FALSE(GuildPsdShareItemLoader::GetInstance()->CreateShareItem("CHEAT"));

  Touch(player, Shown("JOIN")->Find("BTN_JOIN"));
  ASSERT_TRUE(player.GetDrive().WaitFor([] { return RunningState() == State::AdventureMainState; }));
  // The key "far" has become "FAR" on its way from the card to the state's options.
  EXPECT_EQ(CV::GameStateController::GetInstance()->currentState()->stateOptions.Get<std::string>("RoomId"),
            "FAR");
  ASSERT_TRUE(player.WaitsForCalm());
  EXPECT_TRUE(player.Sees("ルームコードは「FAR」"));
  player.Taps("OK");
  player.Taps("ホーム");
  EXPECT_TRUE(player.GetDrive().WaitFor(Adventurer::IsHome));
}

TEST(GuildChat, TypedTextStaysWhileTheChatIsCutAbsentOrOff) {
  TestServer server;
  Player player(server, Quick);
  Joins(player);
  OpensChat(player);
  const auto cards = Handler()->GetGuildChatInfo().size();
  server.Set("chat fault", "drop");
  Writes(player, "きこえる？");
  // What couldn't be sent stays in the field, so the player loses nothing by the cut.
  EXPECT_EQ(InChat<engine::InputField>()->Value(), "きこえる？");
  server.Set("chat fault", "");
  GuildController::GetInstance()->GetAirRequest(Asker)->count = 5;
  engine::Scene::SetPaused(true);
  engine::Scene::SetPaused(false);  // the count-down goes on
  // The next attempt comes 30 seconds after the cut: at 29.5 there is still no connection, and a
  // second later the login is done. Pausing in between has neither restarted the count nor skipped
  // it.
  player.Waits(29.5);
  EXPECT_FALSE(Handler()->isConnected());
  player.Waits(1);
  EXPECT_TRUE(Handler()->isLogined());
  // The service sends its history again after the login, and the cards already there must not be
  // doubled.
  EXPECT_EQ(Handler()->GetGuildChatInfo().size(), cards);
  Writes(player, "");
  EXPECT_EQ(Lines("きこえる？"), 1);

  // A service that doesn't answer.
  engine::Scene::SetPaused(true);
  EXPECT_FALSE(Handler()->isConnected());
  player.GetDrive().Frame();
  server.Set("chat fault", "stall");
  engine::Setting::ReadArgument("--socket-timeout=50");
  engine::Scene::SetPaused(false);
  Writes(player, "もしもし");
  EXPECT_EQ(InChat<engine::InputField>()->Value(), "もしもし");

  // The first round has no usable connection but still a handler; the second turns the chat off,
  // and there is none. In both the screen opens, the text stays and air can still be given.
  for (const bool isOff : {false, true}) {
    server.Set("settings.guildChatLink", "");
    player.StartLoggedIn();
    if (isOff) {
      SystemControl::GetInstance()->SetupDefineSymbolTable({"NO_GUILDCHAT|1|"});
      // Runs the login step again, so that the changed table takes effect.
      GuildChatController::GetInstance()->OnLogin();
    }
    OpensChat(player);
    EXPECT_EQ(Handler() == nullptr, isOff);
    Writes(player, "だれか");
    EXPECT_EQ(InChat<engine::InputField>()->Value(), "だれか");
    player.Taps("エアーをおくる");
    EXPECT_TRUE(player.Sees("みんなにおくる"));
  }
}

TEST(GuildChat, WhoIsRemovedDuringACutIsToldOnceItIsOver) {
  TestServer server;
  Player player(server, Quick);
  Joins(player);
  OpensChat(player);
  server.Set("chat fault", "drop");
  player.Waits(0.2);
  server.Set("chat fault", "");
  API::GuildQuit(Teahouse, [](const Server::Json::GenericJson&) {});  // his game doesn't know of it
  // One second more than the 30 until the next attempt. Only when the connection is back can the
  // service tell him that he is no member.
  player.Waits(31);
  EXPECT_TRUE(player.Sees("メンバーではなくなりました"));
  EXPECT_FALSE(Handler());
}

TEST(GuildChat, WhoLeavesAndJoinsAgainStaysInTheGuild) {
  TestServer server;
  Player player(server, Quick);
  Joins(player);
  // Keeps the two arrivals a minute apart. Within ten seconds they would count as the same
  // message, and the check for two lines below would mean nothing.
  player.Sleeps(60);
  GuildLogic::GetInstance()->QuitGuild(Teahouse, {});
  player.Waits(0.2);
  // A reference that doesn't keep the handler alive. It turns empty when the handler is destroyed,
  // which the check after the second joining relies on.
  const Ref<GuildChatHandler> old = Handler().get();
  GuildLogic::GetInstance()->JoinGuild(Teahouse, {});
  player.Taps("OK");
  EXPECT_FALSE(old);
  OpensChat(player);
  EXPECT_TRUE(GuildLogic::GetInstance()->HasGuild());
  // His earlier leaving is in the history he receives. It appears as a line and must not end the
  // new membership.
  EXPECT_EQ(Lines("ねこさんがギルドをぬけました。"), 1);
  EXPECT_EQ(Lines("ねこさんがギルドに入りました！"), 2);

  // The next start connects by itself, and tells nothing anew.
  player.Sleeps(60);
  player.StartLoggedIn();
  EXPECT_EQ(Lines("ねこさんがギルドに入りました！"), 2);

  // An officer who has let him in has told of it, and he finds that in the history.
  GuildChatController::GetInstance()->JoinGuildChat(Teahouse);
  ASSERT_TRUE(player.GetDrive().WaitFor([] { return Handler()->isLogined(); }));
  EXPECT_EQ(Lines("ねこさんがギルドに入りました！"), 2);
}

TEST(GuildChat, AnotherAccountGetsItsOwnConnections) {
  TestServer server;
  Player player(server, Quick);
  Joins(player);
  const Ref<GuildChatHandler> first = Handler().get();
  // The same account logs in again, and its connection must survive that. A new account must end
  // it, which the empty reference shows further down.
  UserAccountManager::GetInstance()->LoginAccount(false);
  ASSERT_TRUE(player.WaitsForCalm());
  EXPECT_TRUE(first && first->isLogined());

  const std::string uid = LocalPlayer::Profile().uid;
  UserAccountManager::GetInstance()->RegisterAccount("うさぎ", 1);
  ASSERT_TRUE(player.GetDrive().WaitFor([&] { return LocalPlayer::Profile().uid != uid; }));
  EXPECT_FALSE(first);
  Joins(player);
  EXPECT_EQ(Lines("うさぎさんがギルドに入りました！"), 1);
}

// ---- The banner

TEST(GuildChatBanner, ItSlidesOverTheHeaderAndKeepsItsTouches) {
  TestServer server;
  Player player(server, {});
  Joins(player);
  const auto controller = DropDownMsgBoxController::GetInstance();
  // The wait of 0.6 seconds gives the banner time to slide in, so a check for none isn't merely
  // made too early.
  const auto offer = [&](const GuildChatInfo& info, const char* guildId = Teahouse) {
    controller->ReceiveMsg(info, guildId);
    player.Waits(0.6);
  };
  // None of these five may show a banner: a plain message, an invitation over a day old, one from
  // another guild, the player's own, and one while notifications are off.
  offer(Message(Normal, Host, {"a|1|b"}));
  offer(Invitation("abc", 86401));
  offer(Invitation("abc"), "102");
  offer(Message(BattleInvite, LocalPlayer::Profile().uid, Invitation("abc").values));
  UserSettingLogic::GetInstance()->SetGuildNotiEnabled(false);
  offer(Invitation("abc"));
  UserSettingLogic::GetInstance()->SetGuildNotiEnabled(true);
  EXPECT_FALSE(Banner());

  offer(Invitation("abc", 0, "ひだまりの森|7"));
  ASSERT_TRUE(Banner());
  EXPECT_EQ(Banner()->LocalPosition().y, 568);
  EXPECT_PICTURE("chat/banner", player.Picture());
  const Info::Ptr shown = controller->infoData;
  offer(Invitation("abc", 0, "ひだまりの森|7"));
  // The same invitation again leaves the card as it is and doesn't build a new one.
  EXPECT_EQ(controller->infoData, shown);

  // The cross lies on a button of the header. A new invitation ends the way out.
  Touch(player, Banner()->Find("BTN_CLOSE"));
  player.Waits(0.3);
  offer(Invitation("abc", 0, "ひだまりの森|7"));
  player.Waits(1);
  ASSERT_TRUE(Banner());
  // An empty text means that no dialog has opened: the touch ended at the banner and didn't reach
  // the header's button beneath.
  EXPECT_EQ(TopDialog::Text(), "");
  Touch(player, Banner()->Find("BTN_CLOSE"));
  player.Waits(0.6);
  EXPECT_FALSE(Banner());

  // Without an invitation the banner still shows, but it can't be joined.
  controller->Push(nullptr);
  EXPECT_FALSE(IsOn(Banner()->Find("BTN_JOIN")));

  CV::GameStateController::GetInstance()->RunState(State::LaunchState);
  player.Waits(2);
  EXPECT_FALSE(Banner());
}

TEST(GuildChatBanner, JoiningWaitsForTheEndOfAGachaShow) {
  TestServer server;
  Player player(server, {});
  Joins(player);
  player.Opens("DrawGachaView");
  DropDownMsgBoxController::GetInstance()->ReceiveMsg(Invitation("abc"), Teahouse);
  player.Waits(1);
  for (int round = 0; round < 2; ++round) {
    // The second tap comes while the refusal is already open. One OK must be enough to leave no
    // dialog, so the taps haven't piled up two; the second round shows that the button still
    // answers afterwards.
    for (int tap = 0; tap < 2; ++tap) {
      Touch(player, Banner()->Find("BTN_JOIN"));
      player.Waits(0.6);
    }
    EXPECT_THAT(TopDialog::Text(), HasSubstr("ガチャのとちゅう"));
    if (round == 0) EXPECT_PICTURE("chat/banner_refused", Calm(player));
    TopDialog::Press(player.GetDrive(), "LABEL_OK");
    player.Waits(0.6);
    EXPECT_EQ(TopDialog::Text(), "");
  }
  EXPECT_TRUE(Banner());
  EXPECT_EQ(RunningState(), State::MyPageMainState);
}

// Waits for the banner to slide in before the touch, and a second longer for what joining brings
// up.
void JoinsByTheBanner(Player& player) {
  DropDownMsgBoxController::GetInstance()->ReceiveMsg(Invitation("abc"), Teahouse);
  player.Waits(0.6);
  ASSERT_TRUE(Banner());
  Touch(player, Banner()->Find("BTN_JOIN"));
  player.Waits(1);
}

// For places where joining shows the code and leaves the player where he is. The key "abc" appears
// in capitals.
void ReadsTheRoomsCode(Player& player) {
  EXPECT_FALSE(Banner());
  EXPECT_THAT(TopDialog::Text(), HasSubstr("ABC"));
  TopDialog::Press(player.GetDrive(), "LABEL_OK");
  player.Waits(0.6);
}

TEST(GuildChatBanner, JoiningWaitsForTheOpeningAndLeavesARunPlayable) {
  TestServer server;
  Raiser player(server);
  Joins(player);
  Raiser::Starts(1);
  ASSERT_TRUE(player.GetDrive().WaitFor([] { return Raiser::Screen() == "GrowthIntroMovieView"; }));
  JoinsByTheBanner(player);
  EXPECT_THAT(TopDialog::Text(), HasSubstr("お話のとちゅう"));
  TopDialog::Press(player.GetDrive(), "LABEL_OK");
  // A refused invitation stays on the screen, so it is taken away before the next one is offered.
  DropDownMsgBoxController::GetInstance()->Pop();

  ASSERT_TRUE(player.Reaches("GrowthMainView"));
  JoinsByTheBanner(player);
  ReadsTheRoomsCode(player);
  EXPECT_EQ(RunningState(), State::GrowthState);
  // The button can be reached by a touch, so neither the dialog nor the banner has left anything
  // lying over the run.
  EXPECT_TRUE(engine::TouchReceiver::PointOn(*Raiser::Part("B/btnPanel/confirmButton")));
}

TEST(GuildChatBanner, JoiningEndsNeitherTheEditingOfATeamNorARoom) {
  TestServer server;
  Player player(server, Quick);
  Joins(player);
  player.Opens("EditMixTeamState");
  ASSERT_TRUE(player.WaitsForCalm());
  JoinsByTheBanner(player);
  ReadsTheRoomsCode(player);
  EXPECT_EQ(RunningState(), State::EditMixTeamState);

  player.Opens("AdventureMultiRoomView");
  ASSERT_TRUE(player.Sees("さそう"));
  JoinsByTheBanner(player);
  ReadsTheRoomsCode(player);
  // Still in his own room: the invitation has only told him the code of the other one.
  EXPECT_TRUE(MPGame::MPLobbyLogic::GetInstance()->currentRoom());
}

// ---- Two games

// The first founds a guild, and the second joins it. Gives its id.
std::string FormGuild(Guest& me) {
  if (me.seat == 0) {
    GuildLogic::GetInstance()->CreateGuild("ふたり", "", Guild::JoinType::FreeToJoin, Guild::EmblemType::Icon,
                                           1, "1", {}, {});
    // Gives the service time to found the guild, because its id is read from the player's list
    // right afterwards.
    me.Waits(0.5);
    me.Tells("guild", GuildLogic::GetInstance()->GetUserGuildList().at(0)->id);
  }
  const std::string guild = me.Hears("guild");
  if (me.seat == 1) Joins(me, guild);
  // Both leave together, so the founder doesn't go on before the other has joined.
  me.Meets();
  return guild;
}

TEST(GuildChatParty, TwoTalkThroughACutUntilOneIsRemoved) {
  // No residents may join this guild, or the exact numbers of lines below wouldn't hold.
  TestServer server({"--set", "guild.newcomers=0"});
  Party(server, {.players = 2, .frameRate = 10}).Plays([](Guest& me) {
    const std::string guild = FormGuild(me);
    OpensChat(me);
    Writes(me, Party::Names[me.seat] + std::string("です"));
    me.Meets();
    me.Waits(0.3);
    for (const char* line : {"ギルド「ふたり」ができました！", "ねこさんがギルドに入りました！",
                             "うさぎさんがギルドに入りました！", "ねこです", "うさぎです"})
      EXPECT_EQ(Lines(line, guild), 1) << line;
    EXPECT_TRUE(me.Sees("うさぎです") && me.Sees("ねこです"));

    // The first comes back at once, the second after 30 s and with what he has missed.
    me.Meets();
    if (me.seat == 0) {
      // The fault cuts both players. It is lifted at once, so only the count-down decides who
      // returns when, and the first resets his.
      me.server().Set("chat fault", "drop");
      me.Waits(0.2);
      me.server().Set("chat fault", "");
      Handler(guild)->ResetReconnectCountDown();
      me.Waits(0.5);
      Writes(me, "いないあいだに");
    } else {
      me.Waits(28);
      // The line has been written but must not be here after 28 seconds. The connection returns at
      // 30, inside the 4 seconds allowed next, and brings it along.
      EXPECT_EQ(Lines("いないあいだに", guild), 0);
      EXPECT_TRUE(me.Sees("いないあいだに", 4));
      me.Tells("uid", LocalPlayer::Profile().uid);
    }
    const std::string uid = me.Hears("uid");
    // The five lines from before the cut and the one written during it, none of them twice.
    EXPECT_EQ(Handler(guild)->GetGuildChatInfo().size(), 6);

    if (me.seat == 0) {
      GuildLogic::GetInstance()->RemoveMember(guild, uid, {});
      EXPECT_TRUE(me.Sees("うさぎさんがギルドをぬけました。"));
      Writes(me, "ないしょ");
      return me.Tells("secret");
    }
    // Waits until the line has been written after the removal, so that its absence says something.
    me.Hears("secret");
    EXPECT_TRUE(me.Sees("メンバーではなくなりました"));
    EXPECT_FALSE(Handler(guild) || GuildLogic::GetInstance()->HasGuild());
    EXPECT_TRUE(me.SeesNoLonger("ないしょ", 0));
    me.Taps("OK");
    EXPECT_TRUE(me.Sees("ギルドを作る"));
  });
}

void WalksTo(Guest& me, const char* door) {
  for (const char* step : {"ワールド", door}) {
    me.Waits(2);
    me.Taps(step);
  }
  me.Waits(3);
}

void TypesRoomCode(Guest& me, const std::string& code) {
  // Takes the way of somebody who knows only the code: the team screen in its flow for joining,
  // then the code typed into its dialog.
  CV::ViewController::GetInstance()->SwitchView("AdventureTeamView",
                                                {{"Flow", AdventureTeamView::Flow::MPJoinRoom}});
  me.Waits(1.5);
  Touch(me, CV::ViewController::GetInstance()->topView()->Object()->Find("PARTY/BTN_DECISION"));
  me.Waits(1.5);
  Touch(me, DialogOrder::Top()->GetComponentBelow<engine::InputField>()->Object());
  me.Types(code);
  me.Taps("OK");
}

TEST(GuildChatParty, AnInvitationComesOverTheHomeScreenAndIsClosedAfterTheBattle) {
  TestServer server({"--set", "guild.newcomers=0"});
  Party(server, {.players = 2, .frameRate = 10}).Plays([](Guest& me) {
    const std::string guild = FormGuild(me);
    SharedBattle battle(me);
    battle.rig = [](GP::GPMainLogic& gp) { SharedBattle::Tames(gp); };
    battle.eachTurn = SharedBattle::Weakens;
    GameEnterLogic* entry = GameEnterLogic::GetInstance();

    if (me.seat == 0) {
      WalksTo(me, "冒険マップ");  // where the battle leads back to
      me.Opens("AdventureMultiRoomView");
      me.Taps("さそう");
      Handler(guild)->isPaused = true;  // his invitation waits until the chat is connected again
      Handler(guild)->_Stop();
      // The first try is answered as sent although the chat is cut, and the loop then lets the
      // connection return so that the invitation can go out. The second try comes too soon and is
      // told so.
      for (const char* answer : {"さそいました", "またギルドをさそえます"}) {
        me.Taps("ギルドの仲間");
        EXPECT_TRUE(me.Sees(answer));
        Handler(guild)->isPaused = false;
        me.Waits(1);
        me.Taps("OK");
        me.Waits(1);
      }
      me.Taps("OK");
      // The one who invites sees no banner of his own invitation.
      EXPECT_FALSE(Banner());
      me.Tells("floor", entry->GetCurrentFloorInfo()->name);
      me.Tells("code", entry->roomPassword());
      me.Hears("seated");
      me.Taps("出発！");
    } else {
      const std::string code = me.Hears("code");
      ASSERT_TRUE(Banner());
      EXPECT_EQ(TextOf(Banner()->Find("TXT_PLAYERNAME")), "ねこ");
      EXPECT_EQ(TextOf(Banner()->Find("LEVEL_TXT_NAME")), me.Hears("floor"));
      Touch(me, Banner()->Find("BTN_JOIN"));
      me.Waits(3);
      EXPECT_EQ(RunningState(), State::AdventureMainState);
      // The banner leads to the adventure screen and shows the code, but takes no seat in the
      // room. That is why the card in the chat is still open.
      EXPECT_FALSE(Banner() || MPGame::MPLobbyLogic::GetInstance()->currentRoom());
      EXPECT_TRUE(me.Sees("「" + code + "」"));
      me.Taps("OK");
      WalksTo(me, "ギルド");
      ASSERT_TRUE(me.Sees("みんなで冒険中"));
      EXPECT_TRUE(IsOn(Shown("JOIN")->Find("BTN_JOIN")));
      EXPECT_EQ(CardsOf(Kind::FindWingman, guild).at(0)->Join_RoomKey, code);
      WalksTo(me, "冒険マップ");
      TypesRoomCode(me, code);
      ASSERT_TRUE(me.Sees("1Pが出発"));
      me.Waits(2);
      me.Tells("seated");
    }

    ASSERT_TRUE(me.GetDrive().WaitFor(SharedBattle::Get, 60));
    // The chat is not connected while a battle runs. It has to catch up afterwards, including the
    // notice that closes the invitation.
    EXPECT_FALSE(Handler(guild)->isConnected());
    ASSERT_TRUE(battle.Plays());
    ASSERT_TRUE(me.ComesBack());
    WalksTo(me, "ギルド");
    const auto invitations = CardsOf(Kind::FindWingman, guild);
    // The seat is also the number expected: 0 for the master, whose own invitation gives him no
    // card, and 1 for the guest.
    ASSERT_EQ(invitations.size(), me.seat);
    if (me.seat == 1) EXPECT_FALSE(IsOn(Shown("JOIN")->Find("BTN_JOIN")));
    EXPECT_EQ(CardsOf(Kind::Cheat_Other, guild).size(), 3);  // the founding, and two who joined
  });
}

TEST(GuildChatParty, AnInvitationIsClosedHoweverItsMasterLeavesAndTheNextOneIsOpen) {
  TestServer server({"--set", "guild.newcomers=0"});
  Party(server, {.players = 2, .frameRate = 10}).Plays([](Guest& me) {
    const std::string guild = FormGuild(me);
    if (me.seat == 0) {
      const auto invites = [&] {
        me.Opens("AdventureMultiRoomView");
        for (const char* button : {"さそう", "ギルドの仲間", "OK", "OK"}) {
          me.Taps(button);
          me.Waits(1);
        }
      };
      invites();
      me.Tells("invited");
      me.Hears("seen");
      // Leaves the room by a change of state and not by its own button. The guild must hear of
      // that too, and the other player waits for the card to close.
      CV::GameStateController::GetInstance()->RunState(State::KOVAState);
      me.Hears("closed");
      invites();
      Handler(guild)->isPaused = true;  // the guild hears of the rest once the chat is connected again
      Handler(guild)->_Stop();
      // Leaves the second room while the chat is cut, then invites to a third. The notice and the
      // new invitation both wait, and must go out in that order so that the third stays open.
      CV::GameStateController::GetInstance()->RunState(State::MyPageMainState);
      me.Waits(1);
      invites();
      Handler(guild)->isPaused = false;
      me.Waits(1);
      me.Tells("invited again", GameEnterLogic::GetInstance()->roomPassword());
    } else {
      me.Hears("invited");
      WalksTo(me, "ギルド");
      ASSERT_TRUE(me.Sees("みんなで冒険中"));
      EXPECT_TRUE(IsOn(Shown("JOIN")->Find("BTN_JOIN")));
      me.Tells("seen");
      EXPECT_TRUE(me.GetDrive().WaitFor([&] { return CardsOf(Kind::FindWingman, guild)[0]->IsClicked; }));
      me.Tells("closed");
      const std::string code = me.Hears("invited again");
      // All three cards must have come before any is judged: the first two are closed and the last
      // is open, with the code of the present room.
      ASSERT_TRUE(me.GetDrive().WaitFor([&] { return CardsOf(Kind::FindWingman, guild).size() == 3; }));
      const auto invitations = CardsOf(Kind::FindWingman, guild);
      EXPECT_TRUE(invitations[0]->IsClicked);
      EXPECT_TRUE(invitations[1]->IsClicked);
      EXPECT_FALSE(invitations[2]->IsClicked);
      EXPECT_EQ(invitations[2]->Join_RoomKey, code);
    }
    me.Meets();
  });
}

// ---- Long plays

TEST(GuildChatLongPlay, ARestlessPlayerNeverGetsStuck) {
  TestServer server;
  Player player(server, Quick);
  Joins(player);
  int invitations = 0;
  // Each visit adds a card with a new key and offers the banner. The handler is tested first
  // because Arrives uses it unchecked.
  RestlessPlayer restless(player.GetDrive(), {.seed = 5, .enter = [&] {
                                                if (Handler())
                                                  Arrives(Invitation(std::to_string(++invitations)));
                                                DropDownMsgBoxController::GetInstance()->ReceiveMsg(
                                                    Invitation("abc"), Teahouse);
                                                player.Opens("GuildMainView");
                                              }});
  EXPECT_TRUE(restless.Plays(PlaySize(60, 2000)));
}

TEST(GuildChatLongPlay, VisitsAndReconnectionsLeaveNothingBehind) {
  TestServer server;
  Player player(server, Quick);
  Joins(player);
  const auto visit = [&] {
    OpensChat(player);
    // Pausing cuts the connection and going on builds it again, so each visit also includes a
    // reconnection.
    engine::Scene::SetPaused(true);
    engine::Scene::SetPaused(false);
    player.Waits(0.2);
    player.Taps("ホーム");
    ASSERT_TRUE(player.GetDrive().WaitFor(Adventurer::IsHome));
    player.Waits(2);
  };
  // Two visits before the count begins, so that what is made once and kept isn't taken for
  // something left behind.
  for (int i = 0; i < 2; ++i) visit();
  const Leftovers leftovers;
  for (int i = 0; i < PlaySize(2, 50); ++i) visit();
  EXPECT_TRUE(leftovers.AreNone());
}

}  // namespace
