/*
 * Runs the game against a server process and makes it restart, refuse, stall or send broken
 * replies. Faults are set on the server, a request goes out through API or a logic class, and the
 * tests look at the dialog that the player gets, at how often the callbacks ran and at the
 * profile. Where the server in use or its folder belongs to the test body, the game is ended by
 * hand first.
 */
#include "app/state/GameStateController.h"
#include "data/player/PlayerReplies.h"
#include "foundation/time/ServerTime.h"
#include "server/API.h"
#include "server/GameServer.h"
#include "server/ServerLayer.h"
#include "server/logic/UserProfileLogic.h"
#include "support/HttpServer.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

using GameServerTest = ServerLayerTest;

TEST_F(GameServerTest, ANewPlayerIsKeptOverRestartsOfBothSides) {
  MakeAccount("ルル");
  EXPECT_EQ(isKnownDevice, false);
  EXPECT_EQ(Profile()->username(), "ルル");
  int completed = 0;
  auto complete = [&completed] { ++completed; };
  UserProfileLogic::GetInstance()->ChangeName("モモ", complete);
  UserProfileLogic::GetInstance()->ChangeMessage("よろしく！", complete);
  Wait();
  EXPECT_EQ(Profile()->username(), "モモ");
  EXPECT_EQ(completed, 2);
  const std::string uid = Profile()->uid;

  // Used for its folder alone, which outlives the server that is replaced below.
  ServerProcess keeper;
  const std::filesystem::path data = keeper.Data() / "moved";
  server->Kill();
  std::filesystem::copy(server->Data(), data);
  server = std::make_unique<TestServer>(std::vector<std::string>(), data);
  Start();
  EXPECT_FALSE(Profile());
  Login();
  EXPECT_EQ(logins, 1);
  EXPECT_EQ(Profile()->uid, uid);
  EXPECT_EQ(Profile()->username(), "モモ");
  EXPECT_EQ(Dialog(), "");
  // keeper is a local and goes before the fixture's members, so the game and then the server are
  // ended here.
  drive.reset();
  server.reset();  // before its folder goes
}

TEST_F(GameServerTest, AGameThatStillRunsFindsItsServerAgain) {
  MakeAccount("ルル");
  const ServerProcess keeper;
  const std::filesystem::path data = keeper.Data() / "moved";
  server->Kill();
  std::filesystem::copy(server->Data(), data);
  UserProfileLogic::GetInstance()->ChangeName("モモ", {});
  Wait();
  EXPECT_NE(Dialog(), "") << "nobody answers";
  server = std::make_unique<TestServer>(std::vector<std::string>(), data);
  // The dialog still holds the failed request, so the new server gets the name change without the
  // test logging in again.
  Press("LABEL_RETRY");
  EXPECT_EQ(Dialog(), "");
  EXPECT_EQ(Profile()->username(), "モモ");
  drive.reset();
  server.reset();  // before its folder goes
}

TEST_F(GameServerTest, ARefusedChangeIsShownAndStillAnswered) {
  MakeAccount("ルル");
  int completed = 0;
  auto complete = [&completed] { ++completed; };
  // Eleven characters are refused with subcode 140, and complete runs all the same; the refused
  // purchase further down doesn't run it.
  UserProfileLogic::GetInstance()->ChangeName("一二三四五六七八九十一", complete);
  Wait();
  EXPECT_EQ(completed, 1);
  EXPECT_EQ(Profile()->username(), "ルル");
  EXPECT_THAT(Dialog(), HasSubstr("(ERR: 140)"));
  Dismiss();
  UserProfileLogic::GetInstance()->PurchaseStamina(complete);
  Wait();
  EXPECT_EQ(completed, 1) << "nothing was bought: it is full";
}

TEST_F(GameServerTest, AnotherAuthorityIsNotTrusted) {
  ExpectError("SSL certificate problem");
  ServerProcess other({}, {"--identity", ""});
  // From here on the game checks certificates against the authority of another server, so the
  // connection to its own fails before a login can be answered.
  engine::Setting::ReadArgument("--certificate-authority=" + (other.Data() / "authority.pem").string());
  Accounts()->LoginWithGuest();
  Wait();
  EXPECT_THAT(Dialog(), HasSubstr("(ERR: -1002)"));
  EXPECT_EQ(isKnownDevice, std::nullopt);
}

// However the server answers, the player reads why, the profile stays as it was, and the game goes on.
TEST_F(GameServerTest, EveryWayOfMisbehavingEndsInItsDialog) {
  MakeAccount("ルル");
  // An empty retry means that nothing is sent again, and after holds the press back until the
  // button can be used, 6 seconds for respond:4.
  const struct {
    const char* fault;
    std::string text;        // of the dialog
    std::string retry = "";  // the button that sends the request again
    double after = 0;        // seconds until it can be pressed
  } cases[] = {
      {"drop", "(ERR: -1002)", "LABEL_RETRY"},
      {"cut:0", "(ERR: -1002)", "LABEL_RETRY"},
      {"cut:1", "(ERR: -1002)", "LABEL_RETRY"},
      {"cut:100", "(ERR: -1002)", "LABEL_RETRY"},
      {"damage:0", "(ERR: -1002)", "LABEL_RETRY"},
      {"damage:200", "(ERR: -1002)", "LABEL_RETRY"},
      {"page", "(ERR: -1002)", "LABEL_RETRY"},
      {"hash", "(ERR: 2)", "LABEL_RETRY"},
      {"respond:2", "(ERR: 2)", "LABEL_RETRY"},
      {"respond:3", Common::Locale::Get("ERROR_3")},
      {"respond:4", "ただいまメンテナンス中です。", "LABEL_RETRY", 6},
      {"respond:5", "Google Play"},
      {"respond:6", Common::Locale::Get("ERROR_8")},
      {"respond:7", Common::Locale::Get("ERROR_7")},
      {"respond:8", "この機能は、ただいまお休み中です。"},
      {"respond:9", Common::Locale::Get("ERROR_9")},
      {"respond:10", Common::Locale::Get("ERROR_8")},
      {"respond:11", ""},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.fault);
    server->Set("fault", test.fault + std::string(" user/change_name 1"));
    int answers = 0;
    // Goes straight to API and not through UserProfileLogic, so even a successful retry leaves the
    // profile's name alone for the next case.
    API::UserChangeName(
        "モモ", [&answers](const Server::Json::GenericJson& reply) { answers += reply.respond == 1; });
    Wait();
    EXPECT_EQ(answers, 0);
    EXPECT_EQ(Profile()->username(), "ルル");
    EXPECT_THAT(Dialog(), HasSubstr(test.text));
    // HasSubstr matches anything when the text is empty, so respond:11 needs this line to show
    // that no dialog came up.
    EXPECT_EQ(Dialog().empty(), test.text.empty());
    if (!test.retry.empty()) {
      drive->Run(test.after);
      Press(test.retry);
      EXPECT_EQ(answers, 1);
      EXPECT_EQ(Dialog(), "");
    }
    Dismiss();
  }
}

TEST_F(GameServerTest, WhoIsRefusedAgainAndAgainMayLeave) {
  MakeAccount("ルル");
  // Refuses twice: the first dialog offers no way to the title, the second does, and the third
  // request succeeds.
  server->Set("fault", "respond:2 user/change_name 2");
  API::UserChangeName("モモ");
  Wait();
  EXPECT_THAT(Dialog(), Not(HasSubstr("タイトルへ")));
  Press("LABEL_RETRY");
  EXPECT_THAT(Dialog(), HasSubstr("タイトルへ"));
  Press("LABEL_RETRY");
  EXPECT_EQ(Dialog(), "");
}

TEST_F(GameServerTest, RepliesOfAnySizeEndInTheirDialog) {
  ExpectError("Exception");
  HttpServer other;
  std::string body;
  other.Post("/api/data/config",
             [&body](const httplib::Request&, httplib::Response& reply, const httplib::ContentReader& read) {
               std::string request;
               HttpServer::TakeBody(read, &request);
               reply.set_content(body, "text/plain");
             });
  other.Start();
  engine::Setting::ReadArgument("--api-server=" + other.address);
  // From nothing to 64 << 20 = 67108864 bytes, none of it valid JSON. The handler holds body by
  // reference, so it serves the current size.
  for (size_t size : {0, 1, 1000, 64 << 20}) {
    body.assign(size, 'A');
    API::DataConfig();
    Wait();
    EXPECT_THAT(Dialog(), HasSubstr("(ERR: -1002)")) << size;
    TopDialog::Close();
    Wait();
    EXPECT_EQ(Dialog(), "") << "the failed report about it is no matter of the player";
  }
  // other and body are locals that the game's requests lead to, so the game ends before them.
  drive.reset();
}

TEST_F(GameServerTest, ATimeOutShowsTwoDialogs) {
  int answers = 0;
  server->Set("fault", "drop data/config 1");
  auto request = API::DataConfig([&answers](const Server::Json::ConfigJson&) { ++answers; });
  Wait();
  // The request object is kept over retries, so this limit of 1 applies to the next one, which the
  // server holds back far longer.
  request->SetTimeoutDuration(1);
  server->Set("fault", "wait:600000 data/config 1");
  Press("LABEL_RETRY");
  EXPECT_THAT(Dialog(), HasSubstr("(ERR: -1002)"));
  EXPECT_EQ(answers, 0);
  request->SetTimeoutDuration(60);
  // Pressed in the upper dialog. The reply counts, yet the dialog with -1001 comes from the same
  // time-out and is still there.
  Press("LABEL_RETRY");
  EXPECT_THAT(Dialog(), HasSubstr("(ERR: -1001)"));
  EXPECT_EQ(answers, 1);
  EXPECT_EQ(request->GetParam("retry"), "2");
  Press("タイトルへ");  // there is no reason left to leave
  EXPECT_EQ(Dialog(), "");
  EXPECT_FALSE(CV::GameStateController::GetInstance()->nextState());
}

TEST_F(GameServerTest, TheFirstConfigurationFailsToItsCaller) {
  server->Set("fault", "drop data/config 1");
  std::vector<int32_t> failures;
  // With an action for failures the caller gets the subcode and no dialog appears; without one, as
  // in the test above, the player is asked.
  API::DataConfig({}, [&failures](const API::Message& message) { failures.push_back(message->subCode); });
  Wait();
  EXPECT_THAT(failures, ElementsAre(-1001));
  EXPECT_EQ(Dialog(), "");
}

TEST_F(GameServerTest, OnlyGenuineRepliesSetTheClock) {
  auto ahead = [] {
    return Common::ServerTime::UnixTimestampNow().time - Common::ClientTime::UnixTimestampNow().time;
  };
  server->Set("clockShift", "1000");
  // The first reply is spoilt and must leave the clock within 100; the genuine one after Retry
  // moves it by about 1000.
  server->Set("fault", "hash data/config 1");
  auto request = API::DataConfig();
  Wait();
  drive->Frame();
  EXPECT_LT(ahead(), 100);
  request->Retry();
  Wait();
  drive->Frame();
  EXPECT_NEAR(ahead(), 1000, 100);
}

TEST_F(GameServerTest, SecretsStayOutOfTheLog) {
  MakeAccount("ルル");
  Accounts()->RebindKey("", "secret1");
  Wait();
  const std::string session = Accounts()->localAccount()->sessionId;
  // An empty session would make the search for it below meaningless.
  ASSERT_FALSE(session.empty());
  EXPECT_THAT(Lines(session), IsEmpty());
  EXPECT_THAT(Lines("secret1"), IsEmpty());
  EXPECT_THAT(Lines(Accounts()->localAccount()->clientUniqueKey), IsEmpty());
  // The parameter itself is logged once, with its value blanked.
  EXPECT_THAT(Lines("\"newPassword\":\"\""), testing::SizeIs(1));
}

}  // namespace
