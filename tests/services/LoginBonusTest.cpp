// The three calendars, day by day.
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include "TemporaryFolder.h"
#include "services/GameClient.h"

namespace {

using Json = GameClient::Json;
namespace files = std::filesystem;

constexpr int64_t FirstDay = 1'700'000'000, Day = 86400;

class LoginBonusTest : public testing::Test {
 protected:
  void Start(std::vector<std::string> options = {}) {
    options.insert(options.end(),
                   {"--set", "loginBonus.event=1", "--set", "clock=" + std::to_string(FirstDay)});
    // The player is built from the server that emplace() returns. Registering includes a login, so
    // the first day's step is taken before a test calls LogIn(0).
    player.emplace(server.emplace(files::path(), options));
    player->RegisterAndLogin("ルル");
  }
  // Days count from the registration, and the clock is set, not advanced. The reply is kept for
  // Standing().
  void LogIn(int day, const GameClient::Parameters& parameters = {}) {
    server->Set("clock", std::to_string(FirstDay + day * Day));
    reply = player->LastCall("user/login", parameters);
  }
  // Gives a test its own content, in which it can replace a calendar. The source path is relative,
  // so the tests must run in the folder that holds "content".
  static void CopyContent(const files::path& folder) {
    for (const char* room : {"master", "server"})
      files::copy(files::path("content") / room, folder / room, files::copy_options::recursive);
  }
  // Today's step and how many are listed as claimed, or "none" for a calendar without a text.
  std::string Standing(std::string kind) {
    const Json& data = reply["data"];
    const std::string current = data.value("current" + kind + "LoginReward", "");
    const size_t claimed = data["claimed" + kind + "LoginRewards"].size();
    // Two of the keys have the kind in the middle with a capital, "currentDailyLoginReward", and
    // the third begins with it, "dailyLoginReward". The letter may change only after the first two
    // have been read.
    kind[0] = static_cast<char>(std::tolower(kind[0]));
    return data[kind + "LoginReward"] == "" ? "none" : current + "," + std::to_string(claimed);
  }

  // Declared before the player, so the server is destroyed after its client.
  std::optional<ServerProcess> server;
  std::optional<GameClient> player;
  Json reply;
};

TEST_F(LoginBonusTest, EachDayWithALoginIsOneStep) {
  Start();
  // A day's first login shows the step as unclaimed, "2,1", and a second one as claimed, "2,2".
  // Missed days skip nothing: day 7 follows day 1 with step 3. The daily calendar restarts after
  // seven steps, the event ends after ten. The comeback starts after seven days away, so from 7 to
  // 14 but not from 1 to 7.
  const struct {
    int day;
    const char *daily, *event, *comeback;
  } logins[] = {{0, "1,1", "1,1", "none"},   {1, "2,1", "2,1", "none"},   {1, "2,2", "2,2", "none"},
                {7, "3,2", "3,2", "none"},   {14, "4,3", "4,3", "1,0"},   {14, "4,4", "4,4", "1,1"},
                {15, "5,4", "5,4", "2,1"},   {17, "6,5", "6,5", "3,2"},   {18, "7,6", "7,6", "4,3"},
                {19, "1,0", "8,7", "5,4"},   {20, "2,1", "9,8", "6,5"},   {21, "3,2", "10,9", "7,6"},
                {21, "3,3", "10,10", "7,7"}, {22, "4,3", "none", "none"}, {40, "5,4", "none", "1,0"}};
  for (const auto& login : logins) {
    LogIn(login.day);
    EXPECT_EQ(Standing("Daily"), login.daily) << login.day;
    EXPECT_EQ(Standing("Event"), login.event) << login.day;
    EXPECT_EQ(Standing("Reverse"), login.comeback) << login.day;
  }
}

TEST_F(LoginBonusTest, OnlyTheDaysFirstFullLoginGives) {
  Start();
  // A refresh leaves the day's rewards untouched. The full login then adds 1000 coins and 10
  // diamonds, and repeating it adds nothing.
  LogIn(7, {{"refresh", "1"}});
  EXPECT_EQ(reply["user"]["coin"], "5500");
  EXPECT_EQ(reply["user"]["diamond"], "55");
  for (int again = 0; again < 2; ++again) {
    LogIn(7);
    EXPECT_EQ(reply["user"]["coin"], "6500") << "the event's second day";
    EXPECT_EQ(reply["user"]["diamond"], "65") << "the comeback's first";
  }
}

TEST_F(LoginBonusTest, TodayIsNewToWhoeverComesBackToTheTutorialAndIsPaidOnce) {
  Start({"--set", "user.tutorialFinished=0"});
  for (int day : {0, 1}) {
    for (int again = 0; again < 2; ++again) {
      LogIn(day);
      // During the tutorial today's step stays unclaimed however often the player logs in, "1,0"
      // and then "2,1", though the coins come once. After the skip it counts as claimed.
      const std::string standing = std::to_string(day + 1) + "," + std::to_string(day);
      EXPECT_EQ(Standing("Daily"), standing);
      EXPECT_EQ(Standing("Event"), standing);
      EXPECT_EQ(reply["user"]["coin"], day == 0 ? "5500" : "6500");
    }
  }
  player->AccountCall("tutorial/skip", {});
  LogIn(1);
  EXPECT_EQ(Standing("Daily"), "2,2");
  EXPECT_EQ(Standing("Event"), "2,2");
}

TEST_F(LoginBonusTest, ADailyCalendarWithoutDaysIsNone) {
  const TemporaryFolder folder;
  CopyContent(folder.path);
  // The stream is a temporary that closes at the end of the statement, so the file is complete
  // before the server starts.
  std::ofstream(folder.path + "/master/dailyLoginReward.csv")
      << "title,description,titleImage,characterImage,day1\nA,,,,\n";
  Start({"--content", folder.path});
  LogIn(0);
  EXPECT_EQ(Standing("Daily"), "none");
  EXPECT_EQ(Standing("Event"), "1,1");
}

TEST_F(LoginBonusTest, AnEventRunsBetweenItsDates) {
  const TemporaryFolder folder;
  const files::path content = folder.path;
  CopyContent(content);
  // The first event runs from day 1 until just before day 3, so its third reward is out of reach.
  // The second starts on day 4, and its end of 0 means that no date ends it. The rewards contain
  // commas and therefore need quotes.
  std::ofstream(content / "master/eventLoginReward.csv")
      << "#id,#startTime,#endTime,title,description,titleImage,characterImage,day1,day2,day3\n"
      << "1," << FirstDay + Day << "," << FirstDay + 3 * Day << R"(,A,,,,"1,1,1,","2,1,1,","3,1,1,")"
      << "\n"
      << "2," << FirstDay + 4 * Day << R"(,0,B,,,,"1,1,1,",,)"
      << "\n";
  Start({"--content", content});
  int day = 0;
  // These are the days 0 to 5. The last is "none" because the second event has a single reward,
  // taken on day 4. The counter has already moved on when a failure prints it.
  for (const char* standing : {"none", "1,0", "2,1", "none", "1,0", "none"}) {
    LogIn(day++);
    EXPECT_EQ(Standing("Event"), standing) << day;
  }
}

}  // namespace
