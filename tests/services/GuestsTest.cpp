// What guests may take of the server, and that nobody else feels it when one of them wants everything.

#include <gmock/gmock.h>
#include <sys/resource.h>

#include <chrono>
#include <deque>
#include <thread>

#include "TemporaryFolder.h"
#include "peers/Peer.h"
#include "services/Fighter.h"
#include "services/Vandal.h"
#include "support/LongPlay.h"

namespace {

using Json = GameClient::Json;
using testing::HasSubstr;
using testing::StartsWith;

constexpr int64_t now = 1'700'000'000;

int64_t SizeOf(const std::filesystem::path& folder) {
  int64_t size = 0;
  for (const auto& entry : std::filesystem::recursive_directory_iterator(folder))
    if (entry.is_regular_file()) size += static_cast<int64_t>(entry.file_size());
  return size;
}

std::string Head(const std::string& more) {
  return "POST /api/data/config HTTP/1.1\r\nHost: x\r\n" + more;
}

class GuestsTest : public testing::Test {
 protected:
  std::vector<std::string> Ports() {
    return {host.Setting("api-server"), host.Setting("page-server"), host.Setting("relay-address"),
            host.LastCall("user/login")["settings"]["guildChatLink"]};
  }

  ServerProcess server{{}, {"--set", "clock=" + std::to_string(now)}};
  GameClient host{server}, friendly{server, "friend", "127.0.0.3"}, vandal{server, "vandal", vandalsAddress};
};

TEST_F(GuestsTest, WhoTakesEveryConnectionIsRefusedAtOnceAndAlone) {
  host.RegisterAndLogin("ルル");
  friendly.RegisterAndLogin("モモ");
  std::deque<Line> lines;
  for (const std::string& port : Ports()) {
    SCOPED_TRACE(port);
    for (int i = 0; i < 200; ++i) lines.emplace_back(port);
    EXPECT_EQ(lines.back().Hears(), "");
    for (GameClient* player : {&host, &friendly}) {
      EXPECT_EQ(Respond(player->AccountCall("user/portfolio")), 1);
      EXPECT_NO_THROW(RelayPeer{*player});
    }
  }
  EXPECT_EQ(vandal.Get("/pages/terms.html"), nullptr);
  lines.clear();
  while (!vandal.Get("/pages/terms.html")) continue;  // the server has to hear of it
}

TEST_F(GuestsTest, AFewAddressesDontKeepAllOthersOut) {
  server.Set("guests.connections", "40");
  GameClient neighbour(server, "neighbour", "127.0.2.1");
  neighbour.RegisterAndLogin("ミミ");
  RelayPeer inBattle(neighbour);
  std::deque<Line> lines;
  for (int i = 0; i < 60; ++i)
    lines.emplace_back(host.Setting("relay-address"), false, "127.0.2." + std::to_string(i % 6 + 1));
  EXPECT_EQ(lines.back().Hears(), "") << "by now, all have been let in or refused";
  friendly.RegisterAndLogin("モモ");
  EXPECT_NO_THROW(RelayPeer{friendly});
  EXPECT_EQ(inBattle.Asks(wire::Create("battle")).at(0)[0], 6) << "a silent one has given way in his place";
}

TEST_F(GuestsTest, TheHostsOwnGamesAlwaysFindAPlace) {
  server.Set("own.connections", "20");
  std::deque<Line> silent;
  for (int i = 0; i < 60; ++i) silent.emplace_back(host.Setting("relay-address"), false, "127.0.0.1");
  EXPECT_EQ(silent[39].Hears(), "") << "the older ones have given way";
  host.RegisterAndLogin("ルル");
  EXPECT_NO_THROW(RelayPeer{host});
}

TEST(FewFiles, AreEnoughForGuestsAndTheHost) {
  rlimit usual{};
  getrlimit(RLIMIT_NOFILE, &usual);
  const rlimit few{160, usual.rlim_max};
  setrlimit(RLIMIT_NOFILE, &few);
  const ServerProcess server;
  setrlimit(RLIMIT_NOFILE, &usual);
  std::deque<Line> lines;
  GameClient host(server), friendly(server, "friend", "127.0.0.3");
  for (const std::string& from : {vandalsAddress, std::string("127.0.0.1")}) {
    for (int i = 0; i < 200; ++i) lines.emplace_back(host.Setting("relay-address"), false, from);
    EXPECT_EQ(lines[lines.size() - 21].Hears(), "") << "by now, all have been let in or refused";
  }
  for (GameClient* player : {&host, &friendly}) {
    player->RegisterAndLogin("ルル");
    EXPECT_NO_THROW(RelayPeer{*player});
  }
}

TEST_F(GuestsTest, ARequestIsNoLongerThanItCanNeed) {
  const std::string address = host.Setting("api-server");
  for (const auto& [more, status] : {std::pair("Content-Length: 16000000\r\n\r\n", "413"),
                                     {"Transfer-Encoding: chunked\r\n\r\n", "411"},
                                     {"Content-Length: x\r\n\r\n", ""}}) {
    Line line(address, true);
    ASSERT_TRUE(line.Says(Head(more)));
    EXPECT_THAT(line.Hears(), StartsWith(*status ? std::string("HTTP/1.1 ") + status : "")) << more;
  }
  Line endless(address, true);
  int64_t said = 0;
  for (endless.Says(Head("")); endless.Says("x: " + std::string(1000, 'x') + "\r\n");) said += 1000;
  EXPECT_LT(said, 50'000'000) << "what the system keeps for the server, and not the server";
}

TEST_F(GuestsTest, UnfinishedRequestsOfOneAddressShareItsMemory) {
  server.Set("guest.bytes", "5000000");
  std::deque<Line> unfinished;
  for (int i = 0; i < 5; ++i) {
    unfinished.emplace_back(host.Setting("api-server"), true);
    unfinished.back().Says(Head("Content-Length: 1000000\r\n\r\n"));
  }
  std::string answer;
  while (answer.empty()) {  // until the server has read all five
    Line next(host.Setting("api-server"), true);
    next.Says(Head("Content-Length: 1000000\r\n\r\n") + std::string(1'000'000, 'x'));
    if (answer = next.Hears(); !answer.starts_with("HTTP/1.1 503")) answer.clear();
  }
  EXPECT_EQ(Respond(friendly.Call("data/config", {{"version", "1.0"}, {"versionKey", "key"}})), 1);
}

TEST_F(GuestsTest, TheHostAndFriendsAreAnsweredWhileManyGuestsWait) {
  host.RegisterAndLogin("ルル");
  friendly.RegisterAndLogin("モモ");
  const Json code = host.AccountCall("user/portfolio")["user"]["keyCode"];
  server.Set("passwordRounds", "400000");
  ASSERT_EQ(Respond(host.AccountCall("user/rebind_key", {{"keyCode", code}, {"newPassword", "secret"}})), 1);
  std::atomic<int> answered = 0;
  std::vector<std::thread> guests;
  for (int i = 0; i < 60; ++i)
    guests.emplace_back([&, i] {  // each keeps the server busy for a while, one after the other
      GameClient(server, "guest", "127.0.1." + std::to_string(i / 4 + 1))
          .Call("user/bind_key", {{"clientUniqueKey", "x"}, {"keyCode", code}, {"password", "guess"}});
      ++answered;
    });
  GameClient loading(server, "guest", "127.0.1.1");
  while (answered < 3) {
    for (GameClient* player : {&host, &friendly})
      EXPECT_EQ(Respond(player->AccountCall("user/portfolio")), 1);
    EXPECT_TRUE(loading.Get("/pages/terms.html")) << "at an address whose requests wait";
  }
  EXPECT_LT(answered, 20);
  server.Stop();
  for (std::thread& guest : guests) guest.join();
}

TEST_F(GuestsTest, OnlyGreetingsThatCostLittleAreAnswered) {
  host.RegisterAndLogin("ルル");
  for (const std::string& port : {Ports()[0], Ports()[2], Ports()[3]}) {
    for (const auto& [groups, isWelcome] : {std::pair("X25519", true),
                                            {"P-256", true},
                                            {"P-384:P-256", true},
                                            {"P-384", false},
                                            {"P-521", false}}) {
      Line line(port);
      line.Says(Greeting(groups));
      EXPECT_EQ(line.Hears()[0], isWelcome ? 22 : 21) << port << " " << groups;  // a message, or an alert
    }
  }
}

TEST_F(GuestsTest, WhoGreetsWithoutEndLetsOthersInBetween) {
  host.RegisterAndLogin("ルル");
  for (const std::string& port : {Ports()[0], Ports()[2], Ports()[3]}) {
    const Greeter greeter(port, "X25519");
    while (greeter.answers == 0) std::this_thread::yield();
    std::vector<int> answersMeanwhile(11);
    for (int& answers : answersMeanwhile) {
      const int before = greeter.answers;
      EXPECT_TRUE(Line(port, true, "127.0.0.3").Says("?"));
      answers = greeter.answers - before;
    }
    std::ranges::sort(answersMeanwhile);
    EXPECT_LT(answersMeanwhile[5], 50) << "of the " << Greeter::Connections << " who waited before him";

    Line slow(port, false, "127.0.0.3");
    for (const char byte : Greeting("P-256")) slow.Says({byte});
    EXPECT_EQ(slow.Hears()[0], 22) << "his greeting has come in pieces";
  }
}

TEST_F(GuestsTest, WhoSaysNothingInManyWordsLetsOthersInBetween) {
  friendly.RegisterAndLogin("モモ");
  RelayPeer peer(friendly);
  for (const bool isGreeted : {true, false}) {
    int answers = 0;
    for (int tries = 0; answers < 20 && tries < 5; ++tries) {  // the friend may have been slow himself
      Line line(host.Setting("relay-address"), isGreeted);
      line.SaysBare(isGreeted ? line.ChangesOfKeys(5000) : Crumbs());
      std::atomic<bool> isHeard = false;
      std::thread waits([&] {
        line.Hears();
        isHeard = true;
      });
      for (answers = 0; !isHeard; ++answers) peer.Asks(wire::Ping);
      waits.join();
    }
    EXPECT_GE(answers, 20) << (isGreeted ? "changes of keys" : "crumbs of a greeting");
  }
}

TEST(Standstill, EndsNoLinkThatIsAlive) {
  ServerProcess server({}, {"--set", "relay.clock="});
  std::deque<GameClient> household;
  std::deque<RelayPeer> links;
  for (int i = 0; i < 4; ++i)
    household.emplace_back(server, "device" + std::to_string(i), "127.0.0.3").RegisterAndLogin("モモ");
  for (const GameClient& player : household) links.emplace_back(player);
  server.Signal(SIGSTOP);
  std::this_thread::sleep_for(std::chrono::milliseconds(5100));  // the relay gives up who is silent so long
  for (RelayPeer& link : links) link.Send(wire::Ping);
  server.Signal(SIGCONT);
  for (RelayPeer& link : links) EXPECT_THAT(link.Hears(), testing::ElementsAre(wire::Octet(2)));
}

TEST_F(GuestsTest, TheLastWordsOfWhoHasGoneAreHeard) {
  for (GameClient* player : {&host, &friendly}) player->RegisterAndLogin("モモ");
  RelayPeer stays(host);
  stays.Asks(wire::Create("room"));
  for (int tries = 0; tries < 5; ++tries) {
    {
      RelayPeer goes(friendly);
      goes.Asks(wire::Join("room"));
      for (int i = 0; i < 500; ++i) goes.Send(wire::Event(11, wire::Octet(0), wire::All));
      goes.WaitsUntilAllHasArrived();
    }
    std::vector<std::string> heard;
    while (heard.empty() || heard.back()[0] != 10)
      for (std::string& message : stays.Hears()) heard.push_back(std::move(message));
    EXPECT_EQ(heard.size(), 502) << "he came, spoke and went";
  }
}

TEST_F(GuestsTest, ManyRangesAreTheFileOnce) {
  std::string ranges = "bytes=0-";
  for (int i = 0; i < 250; ++i) ranges += ",0-";
  const auto whole = vandal.Get("/pages/terms.html"),
             often = vandal.Get("/pages/terms.html", {{"Range", ranges}});
  ASSERT_TRUE(whole && often);
  EXPECT_EQ(often->body, whole->body);
}

TEST_F(GuestsTest, ReportsFillNoDisk) {
  server.Set("log.size", "200000");
  server.Set("log.guestShare", "100000");
  const auto report = [](GameClient& player, const std::string& text) {
    return player.Call("data/watchdog",
                       {{"uid", "1"}, {"type", "API"}, {"logmessage", text}, {"systemInfo", ""}});
  };
  const int64_t before = SizeOf(server.Data());
  for (int i = 0; i < 5; ++i) report(vandal, std::string(200'000, 'x'));
  report(friendly, "たすけて");
  EXPECT_THAT(server.Log(), HasSubstr("たすけて")) << "he has his own share";
  EXPECT_THAT(server.Log(), HasSubstr("the share of 127.0.0.9"));
  for (int i = 0; i < 10; ++i) report(host, std::string(200'000, 'x'));
  EXPECT_LT(SizeOf(server.Data()) - before, 600'000) << "it began anew";
  EXPECT_EQ(Respond(report(host, std::string(3'000'000, 'x'))), 2);
}

TEST_F(GuestsTest, OnlyTheNewestRepliesAreKeptAndNoneForEver) {
  vandal.RegisterAndLogin("ルル");
  server.Set("guest.replies", "3");
  const auto first = vandal.MakeWithAccount("user/portfolio", {});
  EXPECT_EQ(Respond(vandal.Send(first)), 1);
  for (int i = 0; i < 3; ++i) vandal.AccountCall("user/portfolio");
  EXPECT_EQ(Respond(vandal.Send(first)), 3);
  server.Set("keepRequests", "3");
  vandal.AccountCall("user/portfolio");
  EXPECT_EQ(Respond(vandal.Send(first)), 1) << "nor is all remembered that he has ever asked";

  server.Set("clockShift", "9999999");  // he thinks that it is so late
  vandal.LastCall("user/login");
  const auto late = vandal.MakeWithAccount("user/portfolio", {});
  server.Set("clockShift", "0");
  EXPECT_EQ(Respond(vandal.Send(late)), 3);
  EXPECT_EQ(Respond(vandal.AccountCall("user/portfolio")), 1) << "the answer has told him the time";
}

TEST_F(GuestsTest, RoomsAndAccountsOfOneAddressLeaveOthersTheirs) {
  server.Set("guest.accounts", "6");
  std::deque<GameClient> many;
  std::string answer;
  for (int account = 0; account < 6; ++account) {
    GameClient& player = many.emplace_back(server, "vandal" + std::to_string(account), vandalsAddress);
    player.RegisterAndLogin("ルル");
    RelayPeer peer(player);
    for (int room = 0; room < 8; ++room) {
      answer = peer.Asks(wire::Create(std::to_string(account) + "." + std::to_string(room))).at(0);
      peer.Asks(wire::Leave);
    }
  }
  EXPECT_EQ(answer[0], 6) << "his first rooms have given way";
  EXPECT_EQ(
      Respond(vandal.Call(
          "user/register",
          {{"clientUniqueKey", "next"}, {"name", "ルル"}, {"monsterId", "1"}, {"loginType", "device"}})),
      8);
  friendly.RegisterAndLogin("モモ");
  RelayPeer visitor(friendly);
  EXPECT_EQ(visitor.Asks(wire::Join("0.0")).at(0)[0], 5) << "gone";
  EXPECT_EQ(visitor.Asks(wire::Create("mine")).at(0)[0], 6);
}

TEST_F(GuestsTest, NobodyIsToldMoreThanHeReads) {
  friendly.RegisterAndLogin("モモ");
  RelayPeer visitor(friendly);
  Crowd crowd(server);
  crowd.ComesAndGoes(10);
  const size_t memory = server.Memory();
  crowd.ComesAndGoes(1000);
  EXPECT_LT((server.Memory() - memory) / 1'000'000, 64) << "MB";
  EXPECT_THAT(visitor.Asks(wire::Ping), testing::ElementsAre(wire::Octet(2)));
}

TEST(KnownServer, KeepsItsPortsAndForGuestsItsAuthority) {
  const TemporaryFolder folder;
  const std::filesystem::path data = folder.path;
  std::deque<Line> stillThere;  // games that wait for it to come back
  const auto settings = [&](const char* address) {
    const ServerProcess server(data, {"--host", address});
    const GameClient player(server);
    for (const char* name : {"api-server", "relay-address"})
      stillThere.emplace_back(player.Setting(name), true).Says("?");
    std::ifstream authority(data / "authority.pem");
    std::string ports;
    for (const char* name : {"api-server", "page-server", "relay-address"})
      ports += player.Setting(name).substr(player.Setting(name).rfind(':'));
    return std::pair(ports, std::string(std::istreambuf_iterator<char>(authority), {}));
  };
  const auto first = settings("127.0.0.2");
  EXPECT_EQ(settings("127.0.0.2"), first);
  EXPECT_EQ(settings("127.0.0.4").second, first.second);
  {
    const std::string port = first.first.substr(1, first.first.find(':', 1) - 1);
    const ServerProcess other({}, {"--host", "127.0.0.2", "--port", port});
    EXPECT_NE(settings("127.0.0.2").first, first.first) << "another has it now";
  }
}

// ---- Everything at once

// A guest who does all that he can, over and over, with a thread for each kind of mischief. One at another
// address holds every connection that he gets, or he would stand in his own way.
class Vandal {
 public:
  Vandal(const ServerProcess& server, const std::vector<std::string>& ports, const std::string& room)
      : _server(server), _ports(ports) {
    _Begin([crowd = std::make_shared<Crowd>(server)] { crowd->ComesAndGoes(1000); });
    _Begin([this] {
      std::deque<Line> lines;
      while (!_isOver) {
        for (const std::string& port : _ports) lines.emplace_back(port, false, "127.0.0.10");
        while (lines.size() > 700) lines.pop_front();
      }
    });
    _Begin([this] {  // the game's longest download, of which he reads nothing
      GameClient client(_server, "downloader", vandalsAddress);
      std::istringstream list(client.Get("/bundles/assethashserver.csv")->body);
      std::pair<int64_t, std::string> longest;
      for (std::string line; std::getline(list, line);)
        longest =
            std::max(longest, {std::stoll(line.substr(line.rfind(',') + 1)), line.substr(0, line.find(','))});
      std::deque<Line> lines;
      while (!_isOver) {
        lines.emplace_back(_ports[0], true)
            .Says("GET /bundles/" + longest.second + " HTTP/1.1\r\nHost: x\r\n\r\n");
        if (lines.size() < 20) continue;
        lines.front().Hears(1);
        lines.pop_front();
      }
    });
    _Begin([this] {  // bodies that never end
      std::deque<Line> lines;
      while (!_isOver) {
        lines.emplace_back(_ports[0], true)
            .Says(Head("Content-Length: 1000000\r\n\r\n") + std::string(900'000, 'x'));
        while (lines.size() > 40) lines.pop_front();
      }
    });
    _Begin([this] {  // heads that never end
      while (!_isOver) {
        Line line(_ports[0], true);
        for (line.Says(Head("")); line.Says("x: " + std::string(8000, 'x') + "\r\n");) continue;
      }
    });
    _Begin([this] {
      GameClient client(_server, "reporter", vandalsAddress);
      while (!_isOver) {
        client.Call(
            "data/watchdog",
            {{"uid", "1"}, {"type", "API"}, {"logmessage", std::string(900'000, 'x')}, {"systemInfo", ""}});
        client.Get("/bundles/assethashserver.csv", {{"Range", "bytes=0-,0-,0-,0-,0-,0-,0-,0-"}});
      }
    });
    _Begin([this] {  // accounts, each with rooms, a boss that he never fought, and logins without end
      for (int account = 0; !_isOver; ++account) _Swarm("swarm" + std::to_string(account));
    });
    _Begin([this, room] { _TakeSpoils(room); });
    _Begin([this] { _Chatter(); });
    for (int i = 0; i < 4; ++i) {
      _Begin([this] {  // knocks at the relay with a name that isn't his
        while (!_isOver) {
          std::deque<RelayPeer> peers;
          while (peers.size() < 10)
            peers.emplace_back(_ports[2],
                               RelayPeer::Hello{.uid = "1", .session = "x", .from = vandalsAddress});
        }
      });
    }
  }
  ~Vandal() {
    _isOver = true;
    for (std::thread& thread : _threads) thread.join();
  }

 private:
  void _Begin(std::function<void()> mischief) {
    _threads.emplace_back([this, mischief = std::move(mischief)] {
      while (!_isOver) {
        try {
          mischief();
        } catch (const std::exception&) {  // he has been refused
        }
      }
    });
  }
  void _Swarm(const std::string& device) {
    try {
      fighting::Fighter player(_server, device, vandalsAddress);
      player.RegisterAndLogin("ルル");
      RelayPeer peer(player);
      for (int i = 0; i < 8 && !_isOver; ++i) {
        peer.Asks(wire::Create(device + std::to_string(i)));
        peer.Asks(wire::Leave);
        player.Enter(fighting::hell);
        player.LeaveBoss(0);
        player.Login();
      }
    } catch (const std::exception&) {
    }
  }
  // He talks without end in a guild, and hears nobody.
  void _Chatter() {
    const auto frame = [](const std::string& text) {
      return "\x81" + wire::Octet(0x80 | static_cast<int>(text.size())) + std::string(4, '\0') + text;
    };
    GameClient player(_server, "chatterbox", vandalsAddress);
    player.RegisterAndLogin("ルル");
    player.AccountCall("guild/apply", {{"guildId", "103"}});
    std::deque<Line> lines;
    for (int i = 0; i < 30; ++i) {
      Line& line = lines.emplace_back(_ports[3], true);
      line.Says(
          "GET /socket.io/?EIO=4&transport=websocket HTTP/1.1\r\nHost: x\r\nUpgrade: websocket\r\n"
          "Connection: Upgrade\r\nSec-WebSocket-Key: dGhlIHNhbXBsZSBub25jZQ==\r\n"
          "Sec-WebSocket-Version: 13\r\n\r\n" +
          frame("40") + frame("42[\"login\"," + player.uid + ",\"" + player.session + "\",103]"));
    }
    while (!_isOver)
      for (Line& line : lines)
        if (!line.Says(frame("42[\"send message\",\"||" + std::string(60, 'x') + "\"]"))) return;
  }
  // In the friends' room he begins battles of his own during theirs.
  void _TakeSpoils(const std::string& room) {
    fighting::Fighter player(_server, "thief", vandalsAddress);
    player.RegisterAndLogin("ルル");
    RelayPeer peer(player);
    peer.Asks(wire::Join(room));
    const std::string slot = player.uid + "," + Md5(player.session.substr(0, 8) + "-hoot");
    while (!_isOver) {
      peer.Asks(wire::Ping);
      player.AccountCall("pvp/multiplay_enter",
                         {{"floorId", "2011"},
                          {"zoneId", "201"},
                          {"playerInfo", slot + "|" + slot + "|" + slot},
                          {"team", player.uid + ",1|" + player.uid + ",1001|" + player.uid + ",1005"}});
    }
  }

  const ServerProcess& _server;
  const std::vector<std::string> _ports;
  const Greeter _greeter{_ports[0], "X25519", "127.0.0.11"};
  std::atomic<bool> _isOver = false;
  std::vector<std::thread> _threads;
};

// Two friends who fight battles together and chat.
class Friends {
 public:
  explicit Friends(const ServerProcess& server)
      : _master(server, "master", "127.0.0.1"), _friend(server, "friend", "127.0.0.3") {
    _master.RegisterAndLogin("ルル");
    _friend.RegisterAndLogin("モモ");
    for (fighting::Fighter* player : {&_master, &_friend})
      player->AccountCall("guild/apply", {{"guildId", "101"}});
    const Json login = _master.Login();
    _chatAddress = login["settings"]["guildChatLink"];
    _chat.emplace("client.js",
                  std::vector<std::string>{_chatAddress, _master.Setting("certificate-authority")});
    for (fighting::Fighter* player : {&_master, &_friend}) {
      _links.emplace_back(*player).Asks(player == &_master ? wire::Create("friends") : wire::Join("friends"));
      _Say({player->uid, "login", std::stoll(player->uid), player->session, 101});
    }
  }

  std::vector<std::string> Ports() const {
    return {_master.Setting("api-server"), _master.Setting("page-server"), _master.Setting("relay-address"),
            _chatAddress};
  }

  // A battle from its entry to the spoils, with a message and a move in it.
  void FightsOnce() {
    const auto id = [](const GameClient& player) {
      return player.uid + "," + Md5(player.session.substr(0, 8) + "-hoot");
    };
    const int64_t before = _friend.Has("coin");
    const fighting::Json entry = _Timed([&] {
      return _master.AccountCall(
          "pvp/multiplay_enter",
          {{"floorId", "2011"},
           {"zoneId", "201"},
           {"playerInfo", id(_master) + "|" + id(_friend) + "|" + id(_master)},
           {"team", _master.uid + ",1|" + _friend.uid + ",1|" + _master.uid + ",1001"}});
    });
    ASSERT_EQ(Respond(entry), 1) << entry;
    _Timed([&] { return _links[0].Asks(wire::Event(7, wire::TextValue("move"))); });
    EXPECT_THAT(_Timed([&] { return _links[1].Asks(wire::Ping); }), testing::Contains(HasSubstr("move")));
    _Timed([&] { return _Say({_master.uid, "send message", "||やあ"}); });
    EXPECT_THAT(_Timed([&] { return _Say({_friend.uid}); }).dump(), HasSubstr("やあ"));
    const fighting::Json won = _Timed([&] {
      return _master.AccountCall("pvp/multiplay_complete", {{"floorId", "2011"},
                                                            {"zoneId", "201"},
                                                            {"floorHash", entry["data"]["floorHash"]},
                                                            {"endWave", "0"},
                                                            {"playerInfo", ""},
                                                            {"disconnectedPlayer", ""},
                                                            {"battleStat", fighting::fought}});
    });
    EXPECT_EQ(Respond(won), 1) << won;
    const fighting::Json spoils = _Timed([&] { return _friend.AccountCall("pvp/multiplay_update"); });
    ASSERT_TRUE(spoils["data"].contains("rewardBoxes")) << "the friend's spoils";
    EXPECT_GT(fighting::Number(spoils["data"]["rewardBoxes"]["coin"]), 0);
    EXPECT_GE(_friend.Has("coin") - before, fighting::Number(spoils["data"]["rewardBoxes"]["coin"]));
  }
  double LongestWait() const { return _longestWait; }

 private:
  template <class Step>
  std::invoke_result_t<Step> _Timed(Step step) {
    const auto start = std::chrono::steady_clock::now();
    auto result = step();
    for (RelayPeer& link : _links) link.Send(wire::Ping);  // as games do all the time
    _longestWait = std::max(_longestWait,
                            std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    return result;
  }
  Json _Say(const Json& line) {
    _chat->Write(line.dump());
    return Json::parse(_chat->ReadLine());
  }

  fighting::Fighter _master, _friend;
  std::string _chatAddress;
  std::deque<RelayPeer> _links;
  std::optional<Peer> _chat;
  double _longestWait = 0;
};

TEST(GuestsLongPlay, TwoFriendsPlayOnWhileAVandalDoesAllAtOnce) {
  setenv("ASAN_OPTIONS", "quarantine_size_mb=8", true);  // of the server: what it has freed counts no longer
  // In the short play the relay's clock stands, so that a slow machine ends no link by its silence.
  const char* clock = PlaySize(0, 1) ? "relay.clock=" : "relay.clock=0";
  ServerProcess server(
      {}, {"--set", clock, "--set", "user.maxStamina=999999", "--set", "user.currentStamina=999999", "--set",
           "guild.newcomers=0", "--set", "chat.pause=0"});
  Friends friends(server);
  friends.FightsOnce();
  const size_t memory = server.Memory();
  const int64_t disk = SizeOf(server.Data());
  const auto end = std::chrono::steady_clock::now() + std::chrono::seconds(PlaySize(0, 120));
  {
    const Vandal vandal(server, friends.Ports(), "friends");
    int battles = 0;
    do friends.FightsOnce();
    while (++battles < 3 || std::chrono::steady_clock::now() < end);
    std::cout << battles << " battles, the longest wait " << friends.LongestWait() << " s, "
              << (server.Memory() - memory) / 1'000'000 << " MB of memory and "
              << (SizeOf(server.Data()) - disk) / 1'000'000 << " MB of disk more\n";
  }
  EXPECT_LT(friends.LongestWait(), PlaySize(30, 2)) << "seconds";
  EXPECT_LT((server.Memory() - memory) / 1'000'000, PlaySize(1000, 300))
      << "MB; the checks of a debug build need more";
  EXPECT_LT(SizeOf(server.Data()) - disk, 50'000'000);
}

}  // namespace
