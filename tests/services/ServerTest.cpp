/*
 * Plays a game client against a real server process and checks what comes back. Each fixture test
 * starts a server of its own with new data; requests go out through `GameClient`, whose answers
 * are parsed to Json, or are null when no usable one came. Respond gives an answer's main code,
 * where 1 is success, and Subcode the finer reason of a refusal. RegisterAndLogin has to come
 * before a player's own calls, since it provides the uid and session that they carry. Settings go
 * to the running server through ServerProcess, so clock, dice and faults can change between two
 * requests.
 */
#include <gmock/gmock.h>
#include <gtest/gtest.h>

#include <future>

#include "services/GameClient.h"

namespace {

using Json = GameClient::Json;
using testing::HasSubstr;

// An account is found by its device's key, so a second player on the same server needs one that
// differs.
const std::string otherDevice(32, 'b');

// The order of the members matters: the client is made from the running server and is gone before
// it ends.
class ServerTest : public testing::Test {
 protected:
  ServerProcess server;
  GameClient player{server};
};

TEST_F(ServerTest, GivesItsConfigurationToEverybody) {
  const Json reply = player.Call("data/config", {{"version", "1.0"}, {"versionKey", "key"}});
  EXPECT_EQ(Respond(reply), 1);
  EXPECT_TRUE(reply["hashIsRight"]);
  EXPECT_EQ(reply["data"]["bundlePaths"][0], player.Setting("asset-server"));
  EXPECT_FALSE(reply["data"]["abTests"].empty());
}

TEST_F(ServerTest, MakesAnAccountForANewDevice) {
  EXPECT_EQ(player.Call("user/bind_device", {{"clientUniqueKey", player.device}})["data"]["existAccount"],
            "0");
  player.RegisterAndLogin("ルル");
  const Json login = player.LastCall("user/login");
  EXPECT_EQ(Respond(login), 1);
  EXPECT_EQ(login["user"]["name"], "ルル");
  // RegisterAndLogin has logged in once already, so this is the second login and no longer the
  // first of the day. Numbers come as text.
  EXPECT_EQ(login["user"]["loginCount"], "2");
  EXPECT_EQ(login["data"]["dailyFirstLogin"], "0");
  EXPECT_TRUE(login["settings"].contains("restoreStaminaTimespan"));
  // A refresh leaves out the settings, but must still bring each member in the list.
  const Json refresh = player.LastCall("user/login", {{"refresh", "1"}});
  EXPECT_FALSE(refresh.contains("settings"));
  for (const char* member : {"user", "userData", "tutorInventory", "heroInventory", "itemInventory",
                             "missions", "missionProgressStage", "guilds", "guildMembers"}) {
    EXPECT_TRUE(refresh.contains(member)) << member;
  }
  const Json bind = player.Call("user/bind_device", {{"clientUniqueKey", player.device}});
  EXPECT_EQ(bind["data"]["existAccount"], "1");
  EXPECT_EQ(bind["data"]["name"], "ルル");
}

TEST_F(ServerTest, ASessionEndsWhenANewerOneLogsIn) {
  player.RegisterAndLogin("ルル");
  GameClient second(server);
  // Binding a device that has an account offers a new session for it. The offer counts only once
  // `second` logs in; until then the old session holds, even through another login of its own.
  second.Take(second.Call("user/bind_device", {{"clientUniqueKey", player.device}}));
  EXPECT_EQ(second.uid, player.uid);
  EXPECT_EQ(Respond(second.AccountCall("user/portfolio")), 9) << "only offered so far";
  EXPECT_EQ(Respond(player.LastCall("user/login")), 1) << "an offer can be declined";
  EXPECT_EQ(server.Ask("whose session", second.session), "0");
  EXPECT_EQ(Respond(second.LastCall("user/login")), 1);
  EXPECT_EQ(server.Ask("whose session", second.session), second.uid);
  EXPECT_EQ(server.Ask("whose session", player.session), "0");
  EXPECT_EQ(Respond(player.AccountCall("user/portfolio")), 9);

  GameClient stranger(server, otherDevice);
  stranger.RegisterAndLogin("モモ");
  stranger.uid = second.uid;
  EXPECT_EQ(Respond(stranger.AccountCall("user/portfolio")), 9) << "a session of another player";
}

TEST_F(ServerTest, HandsAnAccountOverByCodeAndPassword) {
  player.RegisterAndLogin("ルル");
  const std::string code = player.LastCall("user/login")["user"]["keyCode"];
  EXPECT_EQ(code.size(), 16);
  GameClient next(server, otherDevice);
  next.RegisterAndLogin("モモ");
  const std::string oldUid = next.uid;
  std::string typed = code;  // as a phone's keyboard gives it
  for (char& sign : typed) sign = static_cast<char>(std::tolower(static_cast<unsigned char>(sign)));
  const auto bind = [&](const std::string& password) {
    return next.Call("user/bind_key",
                     {{"clientUniqueKey", next.device}, {"keyCode", typed}, {"password", password}});
  };
  EXPECT_EQ(Subcode(bind("")), 112) << "no password is set yet";
  EXPECT_EQ(Subcode(player.AccountCall("user/rebind_key", {{"keyCode", code}, {"newPassword", "short"}})),
            144);
  EXPECT_EQ(Respond(player.AccountCall("user/rebind_key", {{"keyCode", code}, {"newPassword", "secret1"}})),
            1);
  // Once set, the password can't be replaced in this way: "secret2" is refused with 110, and
  // "secret1" goes on working.
  EXPECT_EQ(Subcode(player.AccountCall("user/rebind_key", {{"keyCode", code}, {"newPassword", "secret2"}})),
            110);
  EXPECT_EQ(Subcode(bind("secret2")), 112);
  next.Take(bind("secret1"));
  EXPECT_EQ(next.uid, player.uid);
  EXPECT_EQ(next.LastCall("user/login")["user"]["name"], "ルル");
  // Here even a login fails for the old device, because the account now belongs to `next`. The key
  // of `next` leads to the account taken over, and no longer to its own.
  EXPECT_EQ(Respond(player.LastCall("user/login")), 9);
  const Json device = next.Call("user/bind_device", {{"clientUniqueKey", next.device}});
  EXPECT_EQ(device["data"]["uid"], player.uid) << "the device has one account";
}

TEST_F(ServerTest, FindsAnAccountByItsTwitterLink) {
  const GameClient::Parameters tokens = {{"twitterAccessToken", "a"}, {"twitterAccessTokenSecret", "b"}};
  GameClient next(server, otherDevice);
  EXPECT_EQ(Subcode(next.LastCall("user/rebind_twitter", tokens)), 145);
  player.RegisterAndLogin("ルル");
  // The order counts, since parameters are checked one by one; "platform" has to follow the
  // tokens.
  auto link = tokens;
  link.emplace_back("platform", "android");
  EXPECT_EQ(player.LastCall("user/bind_twitter", link)["user"]["twitterConnect"], 1);
  EXPECT_EQ(next.LastCall("user/rebind_twitter", tokens)["data"]["uid"], player.uid);
  EXPECT_EQ(player.AccountCall("user/unbind_twitter")["user"]["twitterConnect"], 0);
  EXPECT_EQ(Subcode(next.LastCall("user/rebind_twitter", tokens)), 145);
}

TEST_F(ServerTest, ARetryIsAnsweredButNotAppliedAgain) {
  player.RegisterAndLogin("ルル");
  const int diamonds = std::stoi(player.LastCall("user/login")["user"]["diamond"].get<std::string>());
  // Made once and sent again unchanged but for `retry=1`. The drop applies the purchase and loses
  // only its reply, so the retry must bring the kept result: 2 diamonds are gone, not 4.
  auto purchase = player.MakeWithAccount("shop/purchase_inventory", {{"qty", "2"}});
  server.Set("fault", "drop shop/purchase_inventory 1");
  EXPECT_EQ(player.Send(purchase), nullptr);
  purchase.query += "&retry=1";
  // The time in the answer is that of the retry, 1000 seconds later, though its result is the old
  // one.
  server.Set("clockShift", "1000");
  const std::time_t now = std::time(nullptr);
  const Json reply = player.Send(purchase);
  EXPECT_EQ(Respond(reply), 1);
  EXPECT_TRUE(reply["hashIsRight"]);
  EXPECT_GE(std::stol(reply["serverTime"].get<std::string>()), now + 1000);
  EXPECT_EQ(reply["user"]["heroCapacity"], "60");
  EXPECT_EQ(player.LastCall("user/login")["user"]["diamond"], std::to_string(diamonds - 2));

  // After 300000 seconds the reply is no longer kept, and 3 tells so instead of buying again. The
  // diamonds are compared with those of the login just before, because a new day's login may give
  // something.
  server.Set("clockShift", "300000");
  const Json later = player.LastCall("user/login");
  EXPECT_EQ(Respond(later), 1) << "a login is never too old";
  EXPECT_EQ(Respond(player.Send(purchase)), 3) << "its reply is no longer kept";
  EXPECT_EQ(player.LastCall("user/login")["user"]["diamond"], later["user"]["diamond"]);
}

TEST_F(ServerTest, StaminaComesBackWithTimeOrForADiamond) {
  player.RegisterAndLogin("ルル");
  EXPECT_EQ(Subcode(player.AccountCall("shop/purchase_stamina")), 500);
  // Set before the second player registers, so that he starts below his maximum; the first is full
  // and gets 500.
  server.Set("user.maxStamina", "100");
  GameClient next(server, otherDevice);
  next.RegisterAndLogin("モモ");
  const std::string spans = next.LastCall("user/login")["settings"]["restoreStaminaTimespan"];
  // The extra second puts the clock just beyond the third span: 50 at the start and 3 more make
  // 53. The purchase then fills up to 100.
  server.Set("clockShift", std::to_string(3 * std::stoi(spans) + 1));
  EXPECT_EQ(next.LastCall("user/login")["user"]["currentStamina"], "53");
  EXPECT_EQ(next.AccountCall("shop/purchase_stamina")["user"]["currentStamina"], "100");
}

TEST_F(ServerTest, ChangesTheProfile) {
  player.RegisterAndLogin("ルル");
  EXPECT_EQ(player.AccountCall("user/change_name", {{"name", "モモ"}})["user"]["name"], "モモ");
  player.LastCall("user/change_self_introduction", {{"selfIntroduction", "よろしく！"}});
  EXPECT_EQ(player.AccountCall("user/portfolio")["data"]["selfIntroduction"], "よろしく！");
}

TEST_F(ServerTest, StoresNoTextThatBreaksARecordOrHasNoEnd) {
  player.RegisterAndLogin("ルル");
  const auto times = [](int count, const std::string& part) {
    std::string text;
    while (count-- > 0) text += part;
    return text;
  };
  // Records are joined with "|", so no text may bring one of its own, except the list of team
  // names, whose separator it is. Lengths count in characters, not bytes: ten "あ" are 30 bytes and
  // fit a name, eleven don't. A refused text gives 0 with subcode 140, while a list far too long
  // is a malformed request, 2.
  const struct {
    const char *path, *name;
    std::string value;
    int respond;
  } cases[] = {
      {"user/change_name", "name", "a|99|1|9", 0},
      {"user/change_name", "name", "a,b", 0},
      {"user/change_name", "name", "a\nb", 0},
      {"user/change_name", "name", "", 0},
      {"user/change_name", "name", times(11, "あ"), 0},
      {"user/change_name", "name", times(10, "あ"), 1},
      {"user/profile", "selfIntroduction", "a|b", 0},
      {"user/profile", "selfIntroduction", times(31, "あ"), 0},
      {"user/profile", "selfIntroduction", "No.#1,\nよろしく", 1},
      {"user/save_team_name", "teamName", "一番|二番||四番", 1},
      {"user/save_team_name", "teamName", "一番|" + times(21, "あ"), 0},
      {"user/save_team_name", "teamName", times(100'000, "|"), 2},
      {"user/save_hero_team", "teamList", "1,1001,0" + times(6, "|0,0,0"), 1},
      {"user/save_favorite_character", "characterId", "1001,1" + times(100, ",1"), 2},
  };
  for (const auto& test : cases) {
    const Json reply = player.AccountCall(test.path, {{test.name, test.value}});
    EXPECT_EQ(Respond(reply), test.respond) << test.name << " " << test.value.substr(0, 40);
    if (test.respond == 0) EXPECT_EQ(Subcode(reply), 140);
  }
  const auto registration = [&](const std::string& device, const char* name) {
    return player.Call(
        "user/register",
        {{"clientUniqueKey", device}, {"name", name}, {"monsterId", "1"}, {"loginType", "device"}});
  };
  EXPECT_EQ(Subcode(registration(otherDevice, "a|99|1|9")), 140);
  EXPECT_EQ(Respond(registration(times(1000, "k"), "モモ")), 2);
}

TEST_F(ServerTest, ShowsAPlayersCardsToOthers) {
  server.Set("newPlayer.levels", "1005:3");
  player.RegisterAndLogin("ルル");
  player.AccountCall("user/save_helper_character", {{"characterId", "1005,1"}});
  player.AccountCall("user/save_favorite_character", {{"characterId", "1,2"}});
  GameClient other(server, otherDevice);
  other.RegisterAndLogin("モモ");
  // "user" in the answer is the one who asks, and only "data" belongs to `targetUid`.
  const Json seen = other.AccountCall("user/portfolio", {{"targetUid", player.uid}});
  EXPECT_EQ(seen["user"]["name"], "モモ");
  EXPECT_THAT(seen["data"]["helperCharacter"],
              testing::StartsWith(player.uid + "|ルル|1|1005|398|105|94|3|30|2|10|"));
  EXPECT_THAT(seen["data"]["favoriteCharacter"], testing::StartsWith("2|1|リト||4001|640|110|100|1|"));
}

TEST_F(ServerTest, SavesAllPlayersOfOneCallOrNone) {
  GameClient other(server, "another device");
  player.RegisterAndLogin("ルル");
  other.RegisterAndLogin("リト");
  // The same player is named twice and gets both gifts: 5500 + 2 * 100 = 5700, against 5600 for
  // the other. Two separate copies of him would overwrite each other and lose 100.
  server.Set("give " + player.uid + "," + other.uid + "," + player.uid, "1,100,");
  // Player 99 doesn't exist, so the 7 coins reach neither of the two named before him.
  EXPECT_THAT(server.Ask("give " + player.uid + "," + other.uid + ",99", "1,7,"), HasSubstr("no player 99"));
  EXPECT_EQ(player.LastCall("user/login")["user"]["coin"], "5700") << "named twice, he is one player";
  EXPECT_EQ(other.LastCall("user/login")["user"]["coin"], "5600");
}

TEST_F(ServerTest, ASeedRepeatsTheDiceAndAClockStands) {
  server.Set("clock", "1700000000");
  player.RegisterAndLogin("ルル");
  server.Set("give " + player.uid, "2,100,");
  // The seed is set right before each draw, since every throw moves the dice on. Seeds 5, 6, 5
  // give the same packs for the first and the last, though the player has changed in between.
  const auto draw = [&](const char* seed) {
    server.Set("seed", seed);
    return player.AccountCall("shop/draw_card", {{"machineId", "1"}, {"quantity", "10"}});
  };
  const Json first = draw("5");
  EXPECT_EQ(first["serverTime"], "1700000000");
  EXPECT_NE(draw("6")["data"]["packs"], first["data"]["packs"]);
  EXPECT_EQ(draw("5")["data"]["packs"], first["data"]["packs"]);
  EXPECT_THAT(server.Ask("user.coins", "5"), HasSubstr("no setting"));
}

TEST_F(ServerTest, SellsAsMuchAsAnOfferAllows) {
  server.Set("user.coin", "8500");  // and 500 for the first login
  server.Set("user.soulRoll", "2");
  player.RegisterAndLogin("ルル");
  const auto buy = [&](const char* path, const char* offer, const char* quantity) {
    return player.AccountCall(path, {{"shopItemId", offer}, {"quantity", quantity}});
  };
  // The fourth field is what may still be bought, the sixth holds the price: after two at 1200
  // each, 3 becomes 1 and 9000 coins become 6600. Each brings 2 pieces, so 4 are added to the one
  // owned.
  EXPECT_EQ(player.AccountCall("shop/list_item")["data"]["shopItems"][1], "2|7,2,5601|3|3|1|1,1200,|0|0|0|");
  const Json bought = buy("shop/buy_item", "2", "2");
  EXPECT_EQ(bought["user"]["coin"], "6600");
  EXPECT_EQ(bought["data"]["consumeItem"], "5601|12|4");
  EXPECT_THAT(bought["itemInventory"], testing::Contains("5601|12|5")) << "every player begins with one";
  EXPECT_EQ(bought["data"]["shopItems"][1], "2|7,2,5601|3|1|1|1,1200,|0|0|0|");
  EXPECT_EQ(Subcode(buy("shop/buy_item", "2", "2")), 503);
  EXPECT_EQ(Subcode(buy("shop/buy_item", "10", "1")), 503) << "it belongs to the exchange";
  EXPECT_EQ(Subcode(buy("v2/tutor/buy_item", "10", "1")), 170);
  // A day later the offer is whole again, and 6600 - 2400 = 4200. No login lies between, so no
  // bonus disturbs the sum.
  server.Set("clockShift", "86400");
  EXPECT_EQ(buy("shop/buy_item", "2", "2")["user"]["coin"], "4200");
  EXPECT_EQ(Subcode(buy("shop/buy_item", "1", "9")), 172);
}

TEST_F(ServerTest, DrawsCards) {
  server.Set("newPlayer", "30,1,4001 51,12,1 2,3,");
  player.RegisterAndLogin("ルル");
  const auto draw = [&](const char* path, const char* machine, const char* quantity) {
    return player.AccountCall(path, {{"machineId", machine}, {"quantity", quantity}});
  };
  EXPECT_EQ(player.AccountCall("shop/list_luckydraw")["data"]["machines"].size(), 6u);
  const Json free = draw("shop/draw_card", "2", "1");
  ASSERT_EQ(free["data"]["packs"][0]["cardIds"].size(), 1u);
  EXPECT_THAT(free["tutorInventory"][0],
              testing::StartsWith(free["data"]["packs"][0]["cardIds"][0]["tutorId"]));
  const std::string diamonds = free["user"]["diamond"];
  EXPECT_EQ(draw("shop/draw_card", "2", "1")["user"]["diamond"], std::to_string(std::stoi(diamonds) - 2));

  const Json pool = draw("shop/gacha", "3", "10");
  EXPECT_EQ(pool["data"]["packs"][0]["cardIds"].size(), 10u);
  EXPECT_THAT(pool["itemInventory"], testing::Contains("1|3|2"));
  // Drawing takes cards out of machine 3's pool, so after ten draws its record shows these full
  // counts again only through reset_draw.
  const std::string full = "|60,28,10,2|";
  EXPECT_THAT(pool["data"]["machines"][2], testing::Not(HasSubstr(full)));
  EXPECT_THAT(player.AccountCall("shop/reset_draw", {{"machineId", "3"}})["data"]["machines"][2],
              HasSubstr(full));
  // The machine exists but belongs to the other path, so the request itself is wrong; an unknown
  // machine gives 505.
  EXPECT_EQ(Respond(draw("shop/draw_card", "3", "1")), 2);
  EXPECT_EQ(Subcode(draw("shop/draw_card", "9", "1")), 505);
}

TEST_F(ServerTest, NamesEachMistakeOfARequest) {
  player.RegisterAndLogin("ルル");
  // Parameters have to come in a fixed order: "quantity" before "tutorId" is refused, although
  // both are there.
  const struct {
    const char* path;
    GameClient::Parameters parameters;
    const char* problem;
  } cases[] = {
      {"tutor/buy", {{"tutorId", "1001"}}, "\"quantity\" expected"},
      {"tutor/buy", {{"quantity", "1"}, {"tutorId", "1001"}}, "\"tutorId\" expected instead of \"quantity\""},
      {"tutor/buy", {{"tutorId", "1001"}, {"quantity", "one"}}, "\"quantity\" has a wrong form"},
      {"v2/tutor/batch_sell", {{"tutorIds", "1,,2"}}, "\"tutorIds\" has a wrong form"},
      {"user/save_hero_team", {{"teamList", "1,0|"}}, "\"teamList\" has a wrong form"},
      {"mission/list", {{"page", "1"}}, "instead of \"page\""},
      {"tutor/steal", {}, "no endpoint"},
  };
  for (const auto& test : cases) {
    const Json reply = player.AccountCall(test.path, test.parameters);
    EXPECT_EQ(Respond(reply), 2);
    EXPECT_THAT(reply["errorDetail"]["errorMessage"].get<std::string>(), HasSubstr(test.problem));
  }
  auto request = player.Make("data/config", {{"version", "1.0"}, {"versionKey", "key"}});
  request.query = request.query.substr(0, request.query.find("&namespace"));
  EXPECT_THAT(player.Send(request)["errorDetail"]["errorMessage"].get<std::string>(),
              HasSubstr("the address has"));
}

TEST_F(ServerTest, LivesOnWhenItIsAskedForASocialNetwork) {
  player.RegisterAndLogin("ルル");
  EXPECT_EQ(Respond(player.Call("user/bind_fb",
                                {{"clientUniqueKey", "key"}, {"fbuid", "1"}, {"fbAccessToken", "token"}})),
            8);
  EXPECT_EQ(Respond(player.AccountCall("user/rebind_fb")), 8);
  EXPECT_EQ(Respond(player.AccountCall("fb/request_gift", {{"appRequestIds", "1"}})), 8);
}

TEST_F(ServerTest, ReadsOnlyAFlatObjectOfTexts) {
  std::string wide = "{";
  for (int i = 0; i < 60'000; ++i) wide += "\"m" + std::to_string(i) + "\":\"\",";
  // The first text would exhaust a parser that calls itself for each of 300'000 brackets, and the
  // second would keep one busy that compares each of 60'000 members with all before it. The others
  // are small: nested values, a number, a name given twice, something after the end, no object,
  // and nothing.
  const std::string texts[] = {
      R"({"a":)" + std::string(300'000, '[') + std::string(300'000, ']') + R"(,"b":""})",
      wide + R"("last":""})",
      R"({"a":{"b":""}})",
      R"({"a":["b"]})",
      R"({"a":1})",
      R"({"a":"","a":""})",
      R"({"a":""}{})",
      R"("a")",
      ""};
  for (const std::string& text : texts) {
    const Json reply = player.Send({"data/config", player.Encrypt(text), "", ""});
    ASSERT_EQ(Respond(reply), 2) << text.substr(0, 20);
    EXPECT_THAT(reply["errorDetail"]["errorMessage"], HasSubstr("no flat object")) << text.substr(0, 20);
  }
}

TEST_F(ServerTest, IdleConnectionsHoldUpNobody) {
  const std::string address = player.Setting("api-server");
  const sockaddr_in target{
      AF_INET, htons(std::stoi(address.substr(address.rfind(':') + 1))), {htonl(INADDR_LOOPBACK)}, {}};
  std::vector<int> idle(100);
  for (int& connection : idle) {
    connection = socket(AF_INET, SOCK_STREAM, 0);
    ASSERT_EQ(connect(connection, reinterpret_cast<const sockaddr*>(&target), sizeof target), 0);
  }
  EXPECT_EQ(player.Get("/pages/terms.html")->status, 200);
  char byte = 0;
  // The call returns -1 as long as there is nothing to read and the connection is open; 0 would
  // mean that the server had closed it.
  EXPECT_EQ(recv(idle[0], &byte, 1, MSG_DONTWAIT), -1)
      << "the answer didn't wait until the first was given up";
  for (const int connection : idle) close(connection);
}

TEST_F(ServerTest, HashingAPasswordHoldsUpNobody) {
  player.RegisterAndLogin("ルル");
  const std::string code = player.LastCall("user/login")["user"]["keyCode"];
  GameClient other(server, otherDevice);
  other.RegisterAndLogin("モモ");
  // With so many rounds the hashing outlasts the test. It needs a thread here, as its call doesn't
  // return before the server is killed.
  server.Set("passwordRounds", "2000000000");
  auto hashing = std::async(std::launch::async, [&] {
    return player.AccountCall("user/rebind_key", {{"keyCode", code}, {"newPassword", "secret1"}});
  });
  for (int i = 0; i < 10; ++i) EXPECT_EQ(Respond(other.AccountCall("user/portfolio")), 1);
  // Kill comes before get, which would otherwise wait for the hashing to end.
  server.Kill();
  EXPECT_EQ(hashing.get(), nullptr) << "it was still at work";
}

TEST_F(ServerTest, MisbehavesOnRequest) {
  const auto ask = [&] { return player.Call("data/config", {{"version", "1.0"}, {"versionKey", "key"}}); };
  for (const char* fault : {"drop", "cut:0", "cut:100", "damage:0", "page"}) {
    // The 1 ends the fault after one reply, so the next starts without it. The client has to take
    // each of these replies for none.
    server.Set("fault", std::string(fault) + " data/config 1");
    EXPECT_EQ(ask(), nullptr) << fault;
  }
  server.Set("fault", "hash");
  EXPECT_FALSE(ask()["hashIsRight"]);
  server.Set("fault", "respond:4");
  EXPECT_EQ(Respond(ask()), 4);
  server.Set("fault", "respond:0,402");
  EXPECT_EQ(Subcode(ask()), 402);
  server.Set("fault", "wait:50 data/config 1");
  EXPECT_EQ(Respond(ask()), 1);
  server.Set("fault", "respond:4 user/");
  EXPECT_EQ(Respond(ask()), 1) << "another path";

  // Setting the fault starts its dice anew, so one seed gives the same 30 answers each time: "x"
  // for none, "." for a good one, "!" for another code.
  const auto mood = [&](const std::string& seed) {
    server.Set("fault", "moody:3," + seed);
    std::string answers;
    for (int i = 0; i < 30; ++i) {
      const Json answer = ask();
      answers += answer == nullptr ? 'x' : Respond(answer) == 1 ? '.' : '!';
    }
    return answers;
  };
  const std::string answers = mood("7");
  for (char kind : {'x', '.', '!'}) EXPECT_NE(answers.find(kind), std::string::npos) << answers;
  EXPECT_NE(mood("8"), answers);
  EXPECT_EQ(mood("7"), answers);
}

TEST_F(ServerTest, KeepsAJournalOnRequest) {
  player.RegisterAndLogin("ルル");
  // Ask and not Set, because the answer is Json and not "ok".
  const auto journal = [&] { return Json::parse(server.Ask("journal " + player.uid, ""))["journal"]; };
  EXPECT_TRUE(journal().empty());
  server.Set("journal", "1");
  player.AccountCall("user/change_name", {{"name", "モモ"}});
  // This name has twelve characters, two more than allowed. It changes nothing, so the journal has
  // one entry and not two.
  player.AccountCall("user/change_name", {{"name", "長すぎる名前は変わらない"}});
  const Json told = journal();
  ASSERT_EQ(told.size(), 1);
  EXPECT_EQ(told[0]["request"], "user/change_name");
  EXPECT_EQ(told[0]["player"]["user"]["name"], "モモ");
  EXPECT_TRUE(journal().empty()) << "each is told once";
}

TEST_F(ServerTest, IsTrustedThroughItsOwnAuthorityOnly) {
  // It has an authority of its own, since the empty identity asks for new keys; both servers would
  // otherwise share theirs.
  const ServerProcess other({}, {"--identity", ""});
  const std::string address = player.Setting("api-server");
  const auto canReach = [&](const std::string& name, const std::filesystem::path& authority) {
    httplib::Client client(name);
    client.set_ca_cert_path(authority);
    client.enable_server_certificate_verification(true);
    return static_cast<bool>(client.Get("/pages/terms.html"));
  };
  EXPECT_TRUE(canReach(address, server.Data() / "authority.pem"));
  EXPECT_FALSE(canReach(address, other.Data() / "authority.pem"));
  // The certificate is for 127.0.0.1. "localhost" leads to the same server, but the name doesn't
  // match.
  EXPECT_FALSE(
      canReach("https://localhost" + address.substr(address.rfind(':')), server.Data() / "authority.pem"));
}

TEST(ServerContent, HandsOutBundles) {
  // This server only lends its folder, which is removed with it. It is declared first, so the
  // server that hands out the bundles ends before that.
  const ServerProcess folder;
  const auto bundles = folder.Data() / "bundles";
  std::filesystem::create_directories(bundles);
  std::ofstream(bundles / "assethashserver.csv") << "abc";
  const ServerProcess server({}, {"--bundles", bundles});
  GameClient player(server);
  EXPECT_EQ(player.Get("/bundles/assethashserver.csv")->body, "abc");
  EXPECT_EQ(player.Get("/bundles/none")->status, 404);
  EXPECT_EQ(player.Get("/bundles/..%2fgame.settings")->status, 404);
  const Json config = player.Call("data/config", {{"version", "1.0"}, {"versionKey", "key"}});
  EXPECT_EQ(config["data"]["fileHash"], "900150983cd24fb0d6963f7d28e17f72") << "MD5 of the list";
}

TEST_F(ServerTest, HasPagesAndPictures) {
  for (const char* page : {"terms", "help", "news", "commerce", "funds"}) {
    EXPECT_EQ(player.Get(std::string("/pages/") + page + ".html")->status, 200) << page;
  }
  EXPECT_THAT(player.Get("/pictures/banner.png")->body, testing::StartsWith("\x89PNG"));
  // Decoded, %2f becomes a slash that would lead out of the folder, and %00 a zero byte: a check
  // of the ending sees ".html", while a C string ends at "settings.txt".
  for (const char* path : {"/pages/..%2fsettings.txt", "/pages/settings.txt%00.html",
                           "/pages/page.css%00.html", "/pictures/banner.svg%00.png"}) {
    EXPECT_EQ(player.Get(path)->status, 404) << path;
  }
}

TEST_F(ServerTest, ABrowserNeedsNoCertificateForThePublicPages) {
  player.RegisterAndLogin("ルル");
  const std::string news = player.LastCall("user/login")["user"]["announcementLink"];
  for (const std::string& link : {player.Setting("terms-address"), player.Setting("help-page"), news}) {
    ASSERT_THAT(link, testing::StartsWith("http://127.0.0.1:"));
    httplib::Client browser(link.substr(0, link.find("/pages")));
    // With one connection for all requests, a Head answer that carried a body would be taken for
    // the beginning of the next one.
    browser.set_keep_alive(true);
    const std::string page = link.substr(link.find("/pages"));
    EXPECT_EQ(browser.Head(page)->status, 200) << "without a page behind it";
    EXPECT_EQ(browser.Get(page)->status, 200);
    EXPECT_EQ(browser.Put(page, "x", "text/plain")->status, 405);
    EXPECT_EQ(browser.Get("/bundles/assethashserver.csv")->status, 404);
    EXPECT_EQ(browser.Post("/api/data/config", "x", "text/plain")->status / 100, 4);
  }
}

}  // namespace
