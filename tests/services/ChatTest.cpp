/*
 * Drives the chat service with a scripted client in a process of its own, while guilds,
 * memberships and sessions are changed through ordinary account calls. A test writes one JSON line
 * that begins with a connection's name, and reads one line back with the events that connection
 * has heard since it was last asked. Both ways meet at the login, which carries uid, session and
 * guild. The fixture therefore registers the players and founds the guild before it starts the
 * client, and a test logs its connections in before they can speak or hear.
 */
#include <gmock/gmock.h>

#include <optional>
#include <utility>

#include "TemporaryFolder.h"
#include "peers/Peer.h"
#include "services/GameClient.h"

using testing::ElementsAre;
using testing::IsEmpty;
using Json = GameClient::Json;

namespace {

// The clock stands still at this second unless a test moves it, so stamps can be compared exactly.
constexpr int64_t Now = 1'700'000'000, Teahouse = 101;
// Kept apart from the fixture's server because a test that starts a second one has to give it the
// same clock.
const std::vector<std::string> Options = {"--set", "clock=" + std::to_string(Now), "--set",
                                          "guild.newcomers=0"};

// The chat service, as a client meets it that others wrote. Ann leads a guild, Bob is in it, Cat is not.
class ChatTest : public testing::Test {
 protected:
  using Heard = std::vector<std::string>;

  ChatTest() {
    ann.RegisterAndLogin("アン");
    bob.RegisterAndLogin("ボブ");
    cat.RegisterAndLogin("キャット");
    server->Set("give " + ann.uid, "2,5,");
    const Json founded = ann.AccountCall("guild/create", {{"name", "ためし"},
                                                          {"description", ""},
                                                          {"type", "1"},
                                                          {"emblemType", "1"},
                                                          {"emblemId", "1"},
                                                          {"emblemData", "1"}});
    // Must be known before the first Ask, which puts it into every call.
    guild = std::stoll(founded.at("guilds").at(0).get<std::string>());
    Ask(bob, "guild/apply");
    StartPeer(ann);
  }
  // The chat's address comes out of the login reply, so the client has to be registered already. A
  // second call replaces the peer, and with it all its connections.
  void StartPeer(GameClient& client) {
    const Json login = client.LastCall("user/login");
    peer.emplace("client.js", std::vector<std::string>{login.at("settings").at("guildChatLink"),
                                                       client.Setting("certificate-authority")});
  }
  // A failed assertion leaves only this helper, not the test that called it; the test runs on and
  // may fail again further down.
  void Ask(GameClient& client, const std::string& path, GameClient::Parameters parameters = {}) {
    parameters.insert(parameters.begin(), {"guildId", std::to_string(guild)});
    ASSERT_EQ(Respond(client.AccountCall(path, parameters)), 1) << path;
  }

  // [connection, event, arguments…]; gives the events that this connection has heard.
  Json Say(const Json& line) {
    // Strictly one line out and one line in. Events are handed out once, so a check that finds
    // nothing also covers what earlier lines might have caused.
    peer->Write(line.dump());
    return Json::parse(peer->ReadLine());
  }
  // The same in short: each message's type and line, or "disconnect".
  Heard Hears(const Json& line) {
    // Events other than messages are reduced to their name, which drops the reason of a
    // disconnect.
    Heard heard;
    for (const Json& event : Say(line))
      heard.push_back(event[0] == "send message" ? Short(event[1]) : std::string(event[0]));
    return heard;
  }
  Heard Hears(const char* connection) { return Hears(Json::array({connection})); }
  // A message without any text, such as an airRequest, ends in the blank after its type.
  static std::string Short(const Json& message) {
    return message.at("type").get<std::string>() + " " +
           message.value("message", message.value("systemMessage", ""));
  }
  // Guild 0 stands for the fixture's own, so a login that really sends 0 has to go through Say.
  // Returns the history, which the service sends as the first event.
  Json LogIn(const char* connection, const GameClient& client, int64_t guildId = 0) {
    const Json heard =
        Say({connection, "login", std::stoll(client.uid), client.session, guildId ? guildId : guild});
    EXPECT_EQ(heard.at(0).at(0), "buffer");
    return heard.at(0).at(1);
  }

  // Declared before the server so that it outlives it. The server is optional so that a test can
  // put another in its place on the same folder.
  TemporaryFolder folder;
  std::optional<ServerProcess> server{std::in_place, folder.path, Options};
  GameClient ann{*server, std::string(32, 'a')}, bob{*server, std::string(32, 'b')},
      cat{*server, std::string(32, 'c')};
  int64_t guild = 0;
  std::optional<Peer> peer;
};

TEST_F(ChatTest, AllFiveTypesReachEveryMemberOfTheGuildWithTheServersStamp) {
  cat.AccountCall("guild/apply", {{"guildId", "101"}});
  EXPECT_THAT(LogIn("ann", ann), IsEmpty());
  LogIn("bob", bob);
  LogIn("cat", cat, Teahouse);
  EXPECT_THAT(Hears({"bob", "send request"}), IsEmpty());  // he has none
  // The draw and the request have to be made in the game first; only then does the line that was
  // ignored above reach the guild.
  bob.AccountCall("shop/draw_card", {{"machineId", "2"}, {"quantity", "1"}});
  bob.AccountCall("guild/request_air", {{"machineId", "2"}});

  // Bob's own reply and Ann's next one must each be exactly this one event, so a missing,
  // additional or repeated message fails. Converting to nlohmann::json lets objects compare
  // without regard to the order of their keys.
  const auto expect = [&](const Json& line, const char* type, Json message) {
    message.update({{"response", "1"}, {"type", type}, {"uid", bob.uid}, {"created", std::to_string(Now)}});
    const auto events = nlohmann::json::array({{"send message", nlohmann::json(message)}});
    EXPECT_EQ(nlohmann::json(Say(line)), events);
    EXPECT_EQ(nlohmann::json(Say(Json::array({"ann"}))), events);
  };
  // Bob claims Ann's name and rank, and the service puts his own there. Only the first two bars
  // separate fields; those in the text stay, as do quotes and the blank at the end.
  expect({"bob", "send message", "アン|4| \"や|あ\" "}, "chat", {{"message", "ボブ|1| \"や|あ\" "}});
  expect({"bob", "system message", "MemberJoin|だれか|" + bob.uid}, "systemMessage",
         {{"systemMessage", "MemberJoin|ボブ|" + bob.uid}});
  expect({"bob", "send request"}, "airRequest", Json::object());
  expect({"bob", "invite battle", "森|3|none|0|none|0", "abc123"}, "battleInvite",
         {{"roomKey", "abc123"}, {"floorData", "森|3|none|0|none|0"}});
  expect({"bob", "battle started"}, "battleStarted", Json::object());
  EXPECT_THAT(Hears("cat"), IsEmpty());
}

TEST_F(ChatTest, WrongLoginsAreDisconnectedWithoutAHistory) {
  const int64_t annUid = std::stoll(ann.uid), catUid = std::stoll(cat.uid);
  // Each entry spoils one thing: somebody else's session, a guild the player is not in, no
  // session, a uid sent as a string instead of a number, or no arguments at all.
  const Json logins[] = {
      {annUid, cat.session, guild},    {annUid, bob.session, guild},  {catUid, cat.session, guild},
      {annUid, ann.session, Teahouse}, {annUid, "", guild},           {0, "none", 0},
      {900001, "", Teahouse},          {ann.uid, ann.session, guild}, Json::array()};
  for (const Json& login : logins) {
    // The entry's own text serves as the connection's name, so every attempt starts on a fresh
    // one.
    Json line = {login.dump(), "login"};
    line.insert(line.end(), login.begin(), login.end());
    EXPECT_EQ(Say(line), Json::array({Json::array({"disconnect", "io server disconnect"})})) << login;
  }
  // Ann's session was sent above in logins that failed, which is where it might have been written
  // down.
  EXPECT_THAT(server->Log(), testing::Not(testing::HasSubstr(ann.session)));
}

TEST_F(ChatTest, ForgedAndMalformedLinesGetNowhere) {
  LogIn("ann", ann);
  LogIn("bob", bob);
  // Sixty characters, 180 bytes in UTF-8. One more is refused in the list below, while exactly
  // sixty pass further down.
  std::string sixty;
  for (int i = 0; i < 60; ++i) sixty += "あ";
  // Bob may announce only what is true and about himself: Ann has not left, Cat was never in the
  // guild, and he neither founded it nor rose in rank. The last line's floor data lacks its
  // fields.
  const Json lines[] = {{"stranger", "send message", "アン|4|やあ"},
                        {"bob", "send message", "ボブ|1|" + sixty + "あ"},
                        {"bob", "send message", "やあ"},
                        {"bob", "send message", 5},
                        {"bob", "system message", "MemberQuit|アン|" + ann.uid},
                        {"bob", "system message", "MemberQuit|キャット|" + cat.uid},
                        {"bob", "system message", "MemberJoin|キャット|" + cat.uid},
                        {"bob", "system message", "LevelChange_Leader|ボブ|" + bob.uid},
                        {"bob", "system message", "GuildCreate|ボブ|" + bob.uid},
                        {"bob", "system message", "GuildEmblem||"},
                        {"bob", "invite battle", "森", "abc123"}};
  for (const Json& line : lines) EXPECT_THAT(Hears(line), IsEmpty()) << line;

  Say({"bob", "send message", "||" + sixty});
  // The second announcement of the same joining is dropped, so Ann hears one.
  for (int i = 0; i < 2; ++i) Say({"bob", "system message", "MemberJoin|ボブ|" + bob.uid});
  // Ann has not been asked since her login, so this list also proves that none of the refused
  // lines reached her.
  EXPECT_THAT(Hears("ann"), ElementsAre("chat ボブ|1|" + sixty, "systemMessage MemberJoin|ボブ|" + bob.uid));
  EXPECT_THAT(Hears("stranger"), IsEmpty());
}

TEST_F(ChatTest, AFormerMemberSaysAndHearsOnlyTheFarewell) {
  const std::string farewell = "MemberQuit|ボブ|" + bob.uid;
  LogIn("ann", ann);
  LogIn("bob", bob);
  // First Ann removes Bob and announces it, then Bob quits and does so himself. His connection
  // stays open through both rounds without a new login.
  for (const char* announcer : {"ann", "bob"}) {
    if (announcer == std::string("ann"))
      Ask(ann, "guild/remove_member", {{"targetIds", bob.uid}});
    else
      Ask(bob, "guild/quit");
    EXPECT_THAT(Hears({"ann", "send message", "||ないしょ"}), ElementsAre("chat アン|4|ないしょ"));
    // His reply would also contain Ann's line just before, so this checks both that he is not
    // heard and that he does not hear.
    EXPECT_THAT(Hears({"bob", "send message", "||まだいるよ"}), IsEmpty());
    EXPECT_THAT(Hears({"bob", "system message", "MemberJoin|アン|" + ann.uid}), IsEmpty());
    EXPECT_THAT(Hears({announcer, "system message", farewell}), ElementsAre("systemMessage " + farewell));
    EXPECT_THAT(Hears(announcer == std::string("ann") ? "bob" : "ann"),
                ElementsAre("systemMessage " + farewell));
    // The farewell was good for one announcement, whoever made it.
    EXPECT_THAT(Hears({"bob", "system message", farewell}), IsEmpty());
    // Back in the guild for the next round, which also makes the old farewell untrue: Ann can no
    // longer send it.
    Ask(bob, "guild/apply");
    EXPECT_THAT(Hears({"ann", "system message", farewell}), IsEmpty());
  }
}

TEST_F(ChatTest, WhoWasRemovedWhileHeWasAwayHearsItAtHisNextLogin) {
  const std::string farewell = "systemMessage MemberQuit|ボブ|" + bob.uid;
  const Json login = {"", "login", std::stoll(bob.uid), bob.session, guild};
  const auto comesBack = [&](const char* connection) {
    Json line = login;
    line[0] = connection;
    return Hears(line);
  };
  LogIn("ann", ann);
  Ask(ann, "guild/remove_member", {{"targetIds", bob.uid}});
  // Nobody has announced the removal, so his login does: he and Ann get the farewell, and he is
  // disconnected instead of receiving a history. On the second attempt he is told again, but Ann
  // is not.
  EXPECT_THAT(comesBack("first"), ElementsAre(farewell, "disconnect"));
  EXPECT_THAT(Hears("ann"), ElementsAre(farewell)) << "nobody had told her";
  EXPECT_THAT(comesBack("second"), ElementsAre(farewell, "disconnect"));
  EXPECT_THAT(Hears("ann"), IsEmpty());
}

TEST_F(ChatTest, WhoMadeRoomInAResidentsGuildHearsOfIt) {
  bob.AccountCall("guild/apply", {{"guildId", "101"}});
  LogIn("bob", bob, Teahouse);
  const Json found = cat.AccountCall("guild/search", {{"guildId", "101"}})["data"]["guilds"][0];
  const std::string record = found;
  // Takes the single character before the last bar, so "a|6|b" would give "6". With Bob already
  // counted this leaves no free place, and Cat's joining pushes him out. A number of two digits
  // would be cut to its last.
  server->Set("guild.memberLimit", record.substr(record.rfind('|') - 1, 1));
  cat.AccountCall("guild/apply", {{"guildId", "101"}});
  LogIn("cat", cat, Teahouse);
  const std::string joined = "systemMessage MemberJoin|キャット|" + cat.uid,
                    left = "systemMessage MemberQuit|ボブ|" + bob.uid;
  // One announcement brings both messages. Bob gets only the one about himself, since he is no
  // longer a member when Cat's is passed on.
  EXPECT_THAT(Hears({"cat", "system message", "MemberJoin||" + cat.uid}), ElementsAre(joined, left));
  EXPECT_THAT(Hears("bob"), ElementsAre(left));
}

TEST_F(ChatTest, NothingPassesAfterASessionHasEnded) {
  LogIn("ann", ann);
  // In the first round the outdated connection speaks, in the second it only listens while Ann
  // speaks. Either way it gets nothing but the disconnect, and Ann hears nothing from it.
  for (bool speaks : {true, false}) {
    const char* old = speaks ? "speaker" : "listener";
    // Uses the session Bob has at this point, which the next two calls replace.
    LogIn(old, bob);
    bob.Take(bob.Call("user/bind_device", {{"clientUniqueKey", bob.device}}));
    bob.LastCall("user/login");
    if (!speaks) EXPECT_THAT(Hears({"ann", "send message", "||やあ"}), testing::SizeIs(1));
    EXPECT_THAT(speaks ? Hears({old, "send message", "||やあ"}) : Hears(old), ElementsAre("disconnect"));
    EXPECT_THAT(Hears("ann"), IsEmpty());
  }
}

TEST_F(ChatTest, TheNewestHundredMessagesOutlastTheServer) {
  LogIn("ann", ann);
  // Three more than are kept: 1 to 3 fall out, and the history runs from 4 to 103.
  for (int i = 1; i <= 103; ++i) Say({"ann", "send message", "||" + std::to_string(i)});
  server->Kill();
  server.emplace(folder.path, Options);
  // Takes over Ann's uid and session instead of registering, so the login for the new chat address
  // depends on the stored account. Bob's old client will do, as LogIn reads only his uid and
  // session from it.
  GameClient again(*server, ann.device);
  again.uid = ann.uid;
  again.session = ann.session;
  StartPeer(again);
  const Json history = LogIn("bob", bob);
  ASSERT_EQ(history.size(), 100);
  EXPECT_EQ(Short(history.front()), "chat アン|4|4");
  EXPECT_EQ(Short(history.back()), "chat アン|4|103");
}

TEST_F(ChatTest, AChatterboxLeavesRoomForOthersAndHasToPause) {
  LogIn("ann", ann);
  LogIn("bob", bob);
  // Said first, so it would be the first to go if the history simply dropped its oldest message.
  Say({"bob", "send message", "||やあ"});
  size_t heard = 0;
  for (int i = 0; i < 200; ++i) heard += Hears({"ann", "send message", "||" + std::to_string(i)}).size();
  // 120 of Ann's 200 lines pass, and her first reply also holds the one from Bob.
  EXPECT_EQ(heard, 121) << "with Bob's";
  EXPECT_THAT(Hears({"bob", "send message", "||まあまあ"}), testing::Contains("chat ボブ|1|まあまあ"));
  // Three seconds earn her one more line; the next is refused again.
  server->Set("clock", std::to_string(Now + 3));
  EXPECT_THAT(Hears({"ann", "send message", "||ごめん"}), testing::Contains("chat アン|4|ごめん"));
  EXPECT_THAT(Hears({"ann", "send message", "||ね"}), IsEmpty());
  const Json history = LogIn("again", bob);
  ASSERT_EQ(history.size(), 100);
  // 123 messages have passed by now, yet Bob's first is still among the hundred: Ann's own older
  // ones made room.
  EXPECT_EQ(Short(history.front()), "chat ボブ|1|やあ");
}

TEST_F(ChatTest, ResidentsHaveTalkedAndAskForAirEachDay) {
  cat.AccountCall("guild/apply", {{"guildId", "101"}});
  for (const int64_t now : {Now, Now + 3 * 86400}) {
    server->Set("clock", std::to_string(now));
    int64_t last = 0, lines = 0, requests = 0;
    for (const Json& message : LogIn("cat", cat, Teahouse)) {
      const int64_t created = std::stoll(message.at("created").get<std::string>());
      // exchange stores the new stamp and returns the one before, so this checks that the history
      // never goes back in time.
      EXPECT_LE(std::exchange(last, created), created);
      // Counted against the fixed Now, so three days later the same twelve lines must still be
      // there. The requests are counted within the day before the moved clock and have to be new.
      lines += message.at("type") == "chat" && created < Now;
      requests += message.at("type") == "airRequest" && created > now - 86400 && created <= now;
    }
    EXPECT_EQ(lines, 12);
    EXPECT_EQ(requests, 3);
  }
}

TEST_F(ChatTest, ItPingsAndDropsOrStallsOnRequest) {
  server->Set("chat.pingInterval", "10");
  LogIn("first", ann);
  for (int i = 0; i < 3; ++i) EXPECT_THAT(Hears({"first", "await ping"}), IsEmpty());

  // Hits the connection that is already open as well as one that is just being made.
  server->Set("chat fault", "drop");
  EXPECT_THAT(Hears("first"), ElementsAre("disconnect"));
  EXPECT_THAT(Hears("second"), ElementsAre("disconnect"));

  server->Set("chat fault", "");
  server->Set("chat.pingTimeout", "1000");
  // Connects while no fault is set, so that the stall below meets an open connection. The login
  // then gets no history, only the disconnect.
  Say(Json::array({"third"}));
  server->Set("chat fault", "stall");
  EXPECT_THAT(Hears({"third", "login", std::stoll(ann.uid), ann.session, guild}), ElementsAre("disconnect"));
}

}  // namespace
