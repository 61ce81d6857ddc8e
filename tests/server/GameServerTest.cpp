#include "foundation/ServerTime.h"
#include "server/API.h"
#include "server/GameServer.h"
#include "server/ServerLayer.h"
#include "server/UserProfileLogic.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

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

  ServerProcess keeper;
  const std::filesystem::path data = keeper.Data() / "moved";
  server->Kill();
  std::filesystem::copy(server->Data(), data);
  server = std::make_unique<ServerProcess>(data);
  Start();
  EXPECT_FALSE(Profile());
  Login();
  EXPECT_EQ(logins, 1);
  EXPECT_EQ(Profile()->uid, uid);
  EXPECT_EQ(Profile()->username(), "モモ");
  EXPECT_THAT(Dialogs(), IsEmpty());
  drive.reset();
  server.reset();  // before its folder goes
}

TEST_F(GameServerTest, ARefusedChangeIsShownAndStillAnswered) {
  MakeAccount("ルル");
  int completed = 0;
  auto complete = [&completed] { ++completed; };
  UserProfileLogic::GetInstance()->ChangeName("一二三四五六七八九十一", complete);
  Wait();
  EXPECT_EQ(completed, 1);
  EXPECT_EQ(Profile()->username(), "ルル");
  EXPECT_THAT(Dialogs(), ElementsAre(HasSubstr("(ERR: 133)")));
  UserProfileLogic::GetInstance()->PurchaseStamina(complete);
  Wait();
  EXPECT_EQ(completed, 1) << "nothing was bought: it is full";
}

TEST_F(GameServerTest, AnotherAuthorityIsNotTrusted) {
  ServerProcess other;
  engine::Setting::ReadArgument("--certificate-authority=" + (other.Data() / "authority.pem").string());
  Accounts()->LoginWithGuest();
  Wait();
  EXPECT_THAT(Dialogs(), ElementsAre(HasSubstr("(ERR: -1002)")));
  EXPECT_EQ(isKnownDevice, std::nullopt);
}

// However the server answers, the player reads why, the profile stays as it was, and the game goes on.
TEST_F(GameServerTest, EveryWayOfMisbehavingEndsInItsDialog) {
  MakeAccount("ルル");
  const std::string broken = "(ERR: -1002)";
  const struct {
    const char* fault;
    std::vector<std::string> dialogs;
    bool canRetry = true;
  } cases[] = {
      {"drop", {broken}},
      {"cut:0", {broken}},
      {"cut:1", {broken}},
      {"cut:100", {broken}},
      {"damage:0", {broken}},
      {"damage:200", {broken}},
      {"page", {broken}},
      {"hash", {"(ERR: 2)"}},
      {"respond:2", {"(ERR: 2)"}},
      {"respond:3", {"DailyUpdateDialog"}, false},
      {"respond:4", {"MaintenanceDialog"}},
      {"respond:5", {"AppUpdateDialog"}, false},
      {"respond:6", {"BannedAcDialog"}, false},
      {"respond:7", {"DeletePpDialog"}, false},
      {"respond:8", {"NoticeDialog"}, false},
      {"respond:9", {"LoginKickDialog"}, false},
      {"respond:10", {"NoticeDialog"}, false},
      {"respond:11", {}, false},
  };
  for (const auto& test : cases) {
    SCOPED_TRACE(test.fault);
    server->Set("fault", test.fault + std::string(" user/change_name 1"));
    int answers = 0;
    auto request = API::UserChangeName(
        "モモ", [&answers](const Server::Json::GenericJson& reply) { answers += reply.respond == 1; });
    Wait();
    EXPECT_EQ(answers, 0);
    EXPECT_EQ(Profile()->username(), "ルル");
    const std::vector<std::string> dialogs = Dialogs();
    ASSERT_EQ(dialogs.size(), test.dialogs.size());
    for (size_t i = 0; i < dialogs.size(); ++i) EXPECT_THAT(dialogs[i], HasSubstr(test.dialogs[i]));
    if (!test.canRetry) continue;
    request->Retry();
    Wait();
    EXPECT_EQ(answers, 1);
  }
}

TEST_F(GameServerTest, ATimeOutShowsTwoDialogsOfWhichOneRetries) {
  int answers = 0;
  server->Set("fault", "drop data/config 1");
  auto request = API::DataConfig([&answers](const Server::Json::ConfigJson&) { ++answers; });
  Wait();
  Dialogs();
  server->Set("fault", "wait:1500 data/config 1");
  request->SetTimeoutDuration(1)->Retry();
  Wait();
  EXPECT_THAT(Dialogs(), ElementsAre(HasSubstr("(ERR: -1001)"), HasSubstr("(ERR: -1002)")));
  request->Retry();
  request->Retry();
  Wait();
  EXPECT_EQ(answers, 1);
  EXPECT_EQ(request->retryCount(), 2);
  EXPECT_EQ(request->GetParam("retry"), "2");
}

TEST_F(GameServerTest, TheFirstConfigurationFailsToItsCaller) {
  server->Set("fault", "drop data/config 1");
  std::vector<int32_t> failures;
  API::DataConfig({}, [&failures](const API::Message& message) { failures.push_back(message->subCode); });
  Wait();
  EXPECT_THAT(failures, ElementsAre(-1001));
  EXPECT_THAT(Dialogs(), IsEmpty());
}

TEST_F(GameServerTest, OnlyGenuineRepliesSetTheClock) {
  auto ahead = [] {
    return Common::ServerTime::UnixTimestampNow().time - Common::ClientTime::UnixTimestampNow().time;
  };
  server->Set("clockShift", "1000");
  server->Set("fault", "hash data/config 1");
  drive->clock.startMilliseconds = time(nullptr) * 1000;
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
  ASSERT_FALSE(session.empty());
  EXPECT_THAT(Lines(session), IsEmpty());
  EXPECT_THAT(Lines("secret1"), IsEmpty());
  EXPECT_THAT(Lines(Accounts()->localAccount()->clientUniqueKey), IsEmpty());
  EXPECT_THAT(Lines("\"newPassword\":\"\""), testing::SizeIs(1));
}

}  // namespace
