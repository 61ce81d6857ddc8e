/*
 * Runs the server on a data folder of the test's own and checks what its database holds after a
 * kill, an upgrade, damage or a foreign lock. A test starts a ServerProcess on the folder, talks
 * to it through a GameClient, and changes the database behind its back with RunSql or by writing
 * the file. The folder is the shared state: SetUp makes it and TearDown removes it. A folder takes
 * one running server at a time, so a test ends the first with Stop or Kill before it starts the
 * next on the same data.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <sqlite3.h>
#include <sys/resource.h>

#include "services/GameClient.h"

namespace {

namespace fs = std::filesystem;
using Json = GameClient::Json;
using testing::AllOf;
using testing::ElementsAre;
using testing::HasSubstr;

// Gives the bytes unchanged, so that two states of the database can be compared. A file that can't
// be opened reads as an empty string.
std::string ReadFile(const fs::path& path) {
  std::ifstream file(path, std::ios::binary);
  return {std::istreambuf_iterator<char>(file), {}};
}

class DataFolderTest : public testing::Test {
 protected:
  void SetUp() override { fs::create_directories(data); }
  void TearDown() override { fs::remove_all(data); }

  // Opens a connection of its own, beside that of a server that may be running. SQLite creates a
  // file that is absent, so this also builds a database from nothing. A failing statement marks
  // the test as failed but lets it go on; its message has to be fetched before the handle is
  // closed.
  void RunSql(const std::string& statements) const {
    sqlite3* handle = nullptr;
    sqlite3_open(database.c_str(), &handle);
    EXPECT_EQ(sqlite3_exec(handle, statements.c_str(), nullptr, nullptr, nullptr), SQLITE_OK)
        << sqlite3_errmsg(handle);
    sqlite3_close(handle);
  }
  // The server's sentence and its exit code.
  static std::string Complaint(const fs::path& folder) {
    // A server that can't start throws from its constructor, and the text of that exception is the
    // result. The fixed sentence for a good start lets a caller compare against it.
    try {
      ServerProcess server(folder);
      return "it started";
    } catch (const std::runtime_error& error) {
      return error.what();
    }
  }

  // The process id keeps test programs that run side by side out of each other's folders.
  const fs::path data = fs::temp_directory_path() / ("orlunde-data-" + std::to_string(getpid()));
  // Built from data, so it must stay declared after it: members are initialised in the order of
  // their declaration.
  const fs::path database = data / "orlunde.db";
};

TEST_F(DataFolderTest, SurvivesAKillAndKeepsNoSetting) {
  ServerProcess first(data, {"--set", "everyUser.announcementLink=http://old"});
  GameClient player(first);
  player.RegisterAndLogin("ルル");
  first.Kill();
  const ServerProcess second(data,
                             {"--set", "everyUser.announcementLink=http://new", "--set", "user.coin=1"});
  // This client never registers. It takes over uid and session, so the login works only if both
  // the account and its session outlived the kill.
  GameClient again(second);
  again.uid = player.uid;
  again.session = player.session;
  const Json user = again.LastCall("user/login")["user"];
  EXPECT_EQ(user["name"], "ルル");
  // The second start sets user.coin to 1, yet the player keeps the 5500 from before, while the
  // link follows the new setting: what belongs to a player is stored, a setting is not.
  EXPECT_EQ(user["coin"], "5500");
  EXPECT_EQ(user["announcementLink"], "http://new");
}

TEST_F(DataFolderTest, BringsTheFirstDatabaseUpToDate) {
  // The path is relative, so the tests have to run from the folder that contains tests.
  RunSql(ReadFile("tests/services/first-database.sql"));
  // This server lives for one statement. The checks below therefore meet a database that has
  // already been through one start and one stop.
  ServerProcess(data).Stop();
  ServerProcess server(data, {"--set", "clock=1700000000"});
  GameClient player(server, "first");
  // Nobody registers here either: this uid and this session have to come from the SQL file.
  player.uid = "1";
  player.session = "old";
  const Json login = player.LastCall("user/login");
  ASSERT_EQ(Respond(login), 1) << server.Log();
  EXPECT_EQ(login["user"]["name"], "a/99");
  EXPECT_EQ(login["user"]["coin"], "1234");
  EXPECT_EQ(login["user"]["maxStamina"], "50") << "a member that the player lacks";
  EXPECT_THAT(login["user"]["announcementLink"], testing::StartsWith("http://"));
  EXPECT_EQ(login["data"]["dailyFirstLogin"], "0");
  EXPECT_THAT(login["tutorInventory"],
              ElementsAre("1001|2|1|1699900000|30|525|76|92|0|60|20|0|1|1001|0|101|301"));
  EXPECT_THAT(login["itemInventory"], ElementsAre("1|6|10"));
  EXPECT_THAT(player.AccountCall("shop/list_item")["data"]["shopItems"][1],
              testing::StartsWith("2|7,2,5601|3|1|"));
  EXPECT_THAT(player.AccountCall("shop/list_luckydraw")["data"]["machines"][2], HasSubstr("|55,24,9,2|"));
  // Kind, amount and id: one of kind 30 with the id 4003. It shows up in the next login as hero 8,
  // after the 7 that was there.
  server.Set("give 1", "30,1,4003");
  EXPECT_THAT(player.LastCall("user/login")["heroInventory"],
              ElementsAre("7|4001|リト|1|0|640|110|100|1|131|301||||||1699900000|0|1|60|1|1",
                          testing::StartsWith("8|4003|")));

  GameClient other(server, "second");
  other.Take(other.Call("user/bind_device", {{"clientUniqueKey", "second"}}));
  EXPECT_EQ(other.LastCall("user/login")["user"]["name"], "モモ");
  const Json bind =
      other.Call("user/bind_key",
                 {{"clientUniqueKey", "second"}, {"keyCode", "ABCDEFGHJKLMNPQR"}, {"password", "secret1"}});
  // The second device had an account of its own, モモ. Key and password lead it to uid 1, the
  // account of the first.
  EXPECT_EQ(bind["data"]["uid"], "1");
}

TEST_F(DataFolderTest, NeverGivesAHerosIdAgain) {
  ServerProcess server(data);
  GameClient player(server);
  player.RegisterAndLogin("ルル");
  // Removes hero 1 while the server runs. The next hero must get the number 2 and not the free 1,
  // and the list must show it alone, so the server has to work from the changed row.
  RunSql("UPDATE accounts SET player = json_remove(player, '$.inventory.heroes.1')");
  server.Set("give " + player.uid, "30,1,4003");
  EXPECT_THAT(player.LastCall("user/login")["heroInventory"], ElementsAre(testing::StartsWith("2|4003|")));
}

TEST_F(DataFolderTest, GivesGuildsThatWereLeftToResidentsBackToTheirPlayers) {
  ServerProcess first(data);
  GameClient founder(first);
  founder.RegisterAndLogin("ルル");
  founder.AccountCall("guild/create", {{"name", "あおぞら"},
                                       {"description", ""},
                                       {"type", "1"},
                                       {"emblemType", "1"},
                                       {"emblemId", "1"},
                                       {"emblemData", "1"}});
  first.Stop();
  // Builds the old state by hand: the founder falls to rank 1, the member with the highest place
  // gets rank 4, and a second guild has 900001 as its one member.
  RunSql(R"(
      UPDATE guildMembers SET rank = 1 WHERE guild = 1001;
      UPDATE guildMembers SET rank = 4 WHERE place = (SELECT max(place) FROM guildMembers WHERE guild = 1001);
      INSERT INTO guilds VALUES (1002, 'ゆうやけ', 1, '', 1, 1, '1');
      INSERT INTO guildMembers (guild, uid, rank) VALUES (1002, 900001, 4))");

  const ServerProcess second(data);
  GameClient again(second);
  again.uid = founder.uid;
  again.session = founder.session;
  const Json info = again.AccountCall("guild/info");
  // The lines below index into the list, so a wrong size has to end the test here.
  ASSERT_EQ(info["guildMembers"].size(), 4u);
  // The founder is back at rank 4 and listed first, and the next member has rank 1 again.
  EXPECT_THAT(info["guildMembers"][0], HasSubstr("|" + founder.uid + "|ルル|4|"));
  EXPECT_THAT(info["guildMembers"][1], HasSubstr("|1|"));
  EXPECT_EQ(Subcode(again.AccountCall("guild/search", {{"guildId", "1002"}})), 600);
}

TEST_F(DataFolderTest, SaysWhatIsWrongWithTheDatabaseAndKeepsIt) {
  // One start and stop leaves a sound database, from which the broken ones are made.
  ServerProcess(data).Stop();
  const std::string sound = ReadFile(database);
  const std::string garbage(8192, 'x');
  // Garbage from the first byte, a file cut in half, a file of the right length whose last 8192
  // bytes are overwritten, and an empty one. The empty file counts as gone, not as damaged.
  const std::pair<std::string, const char*> cases[] = {
      {garbage, "is damaged: put a copy back"},
      {sound.substr(0, sound.size() / 2), "is damaged: put a copy back"},
      {sound.substr(0, sound.size() - garbage.size()) + garbage, "is damaged: put a copy back"},
      {"", "is gone: put a copy back"}};
  for (const auto& [bytes, sentence] : cases) {
    // The unnamed stream empties the file, writes and closes at the end of the statement, so the
    // bytes are in place before the server starts.
    std::ofstream(database, std::ios::binary) << bytes;
    EXPECT_THAT(Complaint(data), testing::AllOf(HasSubstr(sentence), HasSubstr("exit code 1")));
    EXPECT_TRUE(ReadFile(database) == bytes);
  }
  // An empty folder gets a new database, as the other tests show. In a folder that has been used,
  // a missing file must be reported and not replaced.
  fs::remove(database);
  EXPECT_THAT(Complaint(data), HasSubstr("is gone"));
  EXPECT_FALSE(fs::exists(database));

  std::ofstream(database, std::ios::binary) << sound;
  EXPECT_EQ(Complaint(data), "it started");
  // A step that this server doesn't know marks the database as written by a later one.
  RunSql("INSERT INTO steps VALUES (999999)");
  EXPECT_THAT(Complaint(data), HasSubstr("newer version"));
}

TEST_F(DataFolderTest, AnswersAPageWithAnErrorWhileAnotherProgramHoldsTheDatabase) {
  const ServerProcess server(data);
  GameClient player(server);
  sqlite3* tool = nullptr;
  sqlite3_open(database.c_str(), &tool);
  // BEGIN IMMEDIATE takes the write lock at once, without waiting for a first change, and holds it
  // while the connection is open.
  sqlite3_exec(tool, "BEGIN IMMEDIATE", nullptr, nullptr, nullptr);
  const auto refused = player.Get("/html/luckydraw?id=1");
  // Closing rolls the open transaction back and frees the lock, so the same page must work again
  // below.
  sqlite3_close(tool);
  ASSERT_TRUE(refused) << "the server has ended";
  EXPECT_EQ(refused->status, 500);
  EXPECT_EQ(player.Get("/html/luckydraw?id=1")->status, 200);
}

TEST_F(DataFolderTest, SaysWhatIsWrongWithTheFolder) {
  // No folder can be created under /proc, whatever the rights of the user.
  EXPECT_THAT(Complaint("/proc/orlunde"), HasSubstr("can't be written"));

  rlimit usual{};
  getrlimit(RLIMIT_FSIZE, &usual);
  // Stands in for a full disk: files may grow to 1000 bytes, and child processes inherit the
  // limit. The hard limit stays as it was, because an ordinary process can't raise it again.
  const rlimit full{1000, usual.rlim_max};
  setrlimit(RLIMIT_FSIZE, &full);
  // The answer is kept and checked after the limit is lifted, since the limit binds the test
  // program's own writes too.
  const std::string whenFull = Complaint(data);
  setrlimit(RLIMIT_FSIZE, &usual);
  EXPECT_THAT(whenFull, HasSubstr("is full: make room"));

  const ServerProcess first(data);
  EXPECT_THAT(Complaint(data), AllOf(HasSubstr("already running"), HasSubstr("--player=NAME")));
  // Made after the refused start, so it reads the settings file as that start left it.
  GameClient player(first);
  EXPECT_EQ(player.Get("/pages/terms.html")->status, 200) << "game.settings still leads to the first";
}

}  // namespace
