// A player's life in which the game and its server are killed again and again.
#include <gmock/gmock.h>

#include <iostream>
#include <set>
#include <sstream>
#include <thread>

#include "app/TouchController.h"
#include "app/state/GameStateController.h"
#include "data/player/UserProfileController.h"
#include "data/player/UserTeam.h"
#include "data/rewards/Shop.h"
#include "data/stages/StageController.h"
#include "engine/platform/Storage.h"
#include "frontend2/header/KOVAHeader.h"
#include "server/logic/LocalPlayer.h"
#include "support/Adventurer.h"
#include "support/Life.h"
#include "support/LongPlay.h"
#include "support/TopDialog.h"

using testing::AssertionFailure;
using testing::AssertionResult;
using testing::AssertionSuccess;
namespace files = std::filesystem;

namespace {

// What is killed, and when.
enum class Kill {
  Game,             // while nothing is asked
  GameAsking,       // the server has done what was asked, and the game hasn't heard of it
  GameStoring,      // a file has just been written, and the rest of that frame doesn't happen
  Server,           // while nothing is asked
  ServerAnswering,  // it has done what was asked, and can't say so any more
};
// In the order of `Kill`, whose values are the index in `_Counts`.
constexpr const char* Names[] = {"game", "game asking", "game storing", "server", "server answering"};

// What the player owns and has reached. Stamina and tickets come back with time.
struct Belongings {
  // One fact to a line. As a set they compare without regard to the order in which the heroes or
  // other things were listed.
  std::set<std::string> lines;
  int64_t stamina = 0, tickets = 0;
  int64_t dearestBattle = 0;  // home gives back the price of one that never began
  double time = 0;

  // Empty while no profile is loaded, because there is nothing to count then.
  static std::optional<Belongings> Now(double time) {
    if (!UserProfileController::GetInstance()->localProfile()) return {};
    const UserProfile& player = LocalPlayer::Profile();
    Belongings now{.stamina = player.currentStamina(), .tickets = player.currentTicket(), .time = time};
    std::istringstream standing(Adventurer::Standing());
    for (std::string line; std::getline(standing, line);)
      now.lines.insert(line.starts_with("stamina") ? "mails " + std::to_string(player.newRewardCount())
                                                   : line);
    for (const auto& hero : player.inventory.GetAllHeroes())
      now.lines.insert("hero " + std::to_string(hero->id()) + " level " + std::to_string(hero->level()));
    // The highest price of any floor is the most that one battle can give back, whichever it was.
    for (const auto& zone : StageController::GetInstance()->GetZoneList())
      for (const auto& floor : zone->GetFloors())
        now.dearestBattle = std::max<int64_t>(now.dearestBattle, floor->stamina());
    for (int32_t slot = 0; player.currentTeam() && slot < player.currentTeam()->teamSize(); ++slot)
      now.lines.insert("member " + std::to_string(slot) + ": " +
                       std::to_string(player.currentTeam()->GetCardUidAtIndex(slot)));
    return now;
  }

  // Empty if nothing was lost, granted or charged since.
  std::string ChangesUntil(const Belongings& later) const {
    std::string changes;
    // A value that changed shows up twice: a hero 7 who rose from level 3 to 4 gives `- hero 7
    // level 3` and `+ hero 7 level 4`.
    for (const std::string& line : lines)
      if (!later.lines.contains(line)) changes += "- " + line + "\n";
    for (const std::string& line : later.lines)
      if (!lines.contains(line)) changes += "+ " + line + "\n";
    // Less than before is always a loss; more is allowed as far as time and a refund explain it.
    // With 10 before, nothing to give back, a span of 300 and 650 seconds gone, up to 10 + 0 + 1 +
    // 2 = 13 is accepted and 14 is reported. The extra one is for the point whose recharge had
    // already begun.
    auto compare = [&](const char* name, int64_t before, int64_t after, int64_t back, double span) {
      if (after < before || after > before + back + 1 + static_cast<int64_t>((later.time - time) / span))
        changes += std::string(name) + " " + std::to_string(before) + " -> " + std::to_string(after) + "\n";
    };
    compare("stamina", stamina, later.stamina, dearestBattle,
            Game::GameSetting::Player::StaminaRechargeSpan());
    compare("tickets", tickets, later.tickets, 0, Game::GameSetting::Player::TicketRechargeSpan());
    return changes;
  }
};

// Where in his life a player begins.
struct Beginning {
  const char* name;
  std::optional<Player::LoggedIn> as;  // none: at the first start
  int livesInCheck = 0;
};

// googletest prints the parameter of a failed test with this, and would show its bytes otherwise.
std::ostream& operator<<(std::ostream& out, const Beginning& beginning) {
  return out << beginning.name;
}

// Plays one life from a seed and has the game or its server killed on the way. `_Threatens` draws
// what is killed and a countdown, which the hooks for frames and files run down. If the game is to
// die, `Killed` is thrown out of a frame, through whatever the player is doing, up to `_LivesOn`,
// which starts the game again. What he owned at the kill waits in `_before` until he is logged in
// and `_LooksAround` compares it. Once he is home, his state is also compared with the server's.
class DangerousLife {
 public:
  DangerousLife(const Beginning& beginning, unsigned seed) : _seed(seed), _dice(seed) {
    _server.emplace(Life::World(), _world.path);
    std::string address;
    std::getline(std::ifstream(_server->GameSettings()), address);
    // Kept because a server that is started again has to listen where the game already looks for
    // it.
    _port = address.substr(address.rfind(':') + 1);
    if (beginning.as)
      _player.emplace(*_server, *beginning.as);
    else
      _player.emplace(*_server);
    _life.emplace(*_player, Life::Habits{.seed = seed, .hoursADay = beginning.as ? 0.3 : 1});
    _running = this;
    engine::Storage::SetWatcher([](const std::string&) {
      // Files written on other threads don't count; the countdown belongs to the thread that
      // plays.
      if (std::this_thread::get_id() == _running->_thread) _running->_HearsOfFile();
    });
  }
  ~DangerousLife() {
    // The watcher goes first, because it uses `_running` without asking whether it is null.
    engine::Storage::SetWatcher(nullptr);
    _running = nullptr;
  }
  // The frame hook holds `this`, and `_running` points here, so a copy would not get any hooks.
  DangerousLife(const DangerousLife&) = delete;

  // Up to the next kill, and on until the player is home again or about to be killed once more.
  AssertionResult Survives() {
    _Threatens();
    const int kills = _kills;
    // `_Dies` counts its kill two frames before the game falls, so a higher count alone doesn't
    // end the loop while such a death is pending.
    for (int deed = 0; _kills == kills || _framesToDeath > 0; ++deed) {
      if (deed > 200) return AssertionFailure() << "no moment for a kill comes: " << Story();
      if (AssertionResult goesOn = _LivesOn(); !goesOn) return goesOn;
    }
    return AssertionSuccess();
  }
  AssertionResult ComesHome() {
    for (int deed = 0; _owesVisit; ++deed) {
      if (deed > 500)
        return AssertionFailure() << "he doesn't come home: " << Story();  // he may raise a hero first
      if (AssertionResult goesOn = _LivesOn(); !goesOn) return goesOn;
    }
    return AssertionSuccess();
  }

  std::string Story() const {
    return "seed " + std::to_string(_seed) + ", kill " + std::to_string(_kills) + " (" + _lastKill + ")";
  }

 private:
  struct Killed {};

  int _Draw(int least, int most) { return std::uniform_int_distribution(least, most)(_dice); }
  double _Time() { return static_cast<double>(_player->GetDrive().clock.UnixMilliseconds()) / 1000; }

  void _Threatens() {
    // The weights follow the order of `Kill` and add up to 12: the game dies while asking in 4 of
    // 12 cases, and each of the two server kills comes in 1 of 12.
    _kill = static_cast<Kill>(std::discrete_distribution({3, 4, 3, 1, 1})(_dice));
    const bool countsFrames = _kill == Kill::Game || _kill == Kill::Server;
    // Kills in a calm moment count every frame. The others count only frames with a request open,
    // or files written, and so get the short range.
    _countdown = countsFrames ? _Draw(1, 3000) : _Draw(1, 10);
  }

  AssertionResult _LivesOn() {
    _WatchesFrames();
    AssertionResult goesOn = AssertionSuccess();
    try {
      if (_life->HasFinishedMainLine()) return AssertionFailure() << "his life is over: " << Story();
      _isShopping = !_owesVisit && _IsHome() && _Draw(1, 8) == 1;
      if (_isShopping)
        _GoesShopping();
      else
        goesOn = _life->DoesNext();
    } catch (const Killed&) {
      // The deed that was broken off isn't repeated here; the next call lets the life decide anew.
      // Nothing was assigned to `goesOn` yet, so this returns success.
      _StartsAgain();
      return goesOn;
    }
    if (!goesOn) return goesOn << "\n" << Story();
    if (AssertionResult isWhole = _LooksAround(); !isWhole) return isWhole;
    if (_owesVisit && _framesToDeath == 0 && _IsHome()) {
      _owesVisit = false;
      // With no kill set, both hooks do nothing, so neither the wait nor the comparison can be cut
      // short. Put back afterwards, the kill goes on with the countdown where it stopped.
      const std::optional<Kill> next = std::exchange(_kill, std::nullopt);
      _AwaitsStamina();
      if (AssertionResult agrees = _player->AgreesWithServer(); !agrees) return agrees << Story();
      _kill = next;
    }
    return goesOn;
  }

  // The clocks are up to ten seconds apart, so a point that comes now may be there for one of them only.
  void _AwaitsStamina() {
    constexpr int Apart = 12;
    const int span = Game::GameSetting::Player::StaminaRechargeSpan();
    _player->GetDrive().WaitFor(
        [&] {
          const int next = LocalPlayer::Profile().rechargeStaminaCountDown();
          // Either stamina has been full for more than 12 seconds, or the next point is far enough
          // from both ends of its span: with a span of 300 the countdown has to be from 13 to 287.
          return LocalPlayer::Profile().fullStaminaTimestamp().GetRemainTime() < -Apart ||
                 (next > Apart && next < span - Apart);
        },
        60);
  }

  static bool _IsHome() {
    // A dialog on top or a header that isn't shown means that he isn't free to act yet.
    return Adventurer::IsHome() && KOVAHeader::instance()->IsShown() && !DialogOrder::Top();
  }

  // Whether all is there that was there before he was killed.
  AssertionResult _LooksAround() {
    // Until the next login there is nothing to compare with, so `_before` stays for a later call.
    if (!_before || !_IsIn()) return AssertionSuccess();
    // Both exchanges empty what they read, so each kill is judged once. `Now` can't be empty here,
    // since `_IsIn` has just seen a profile.
    const std::string changes = std::exchange(_lost, "") +
                                std::exchange(_before, std::nullopt)->ChangesUntil(*Belongings::Now(_Time()));
    if (changes.empty()) return AssertionSuccess();
    return AssertionFailure() << changes << "between a kill and the next login: " << Story();
  }
  static bool _IsIn() {
    using enum IGameState::State;
    const auto* states = CV::GameStateController::GetInstance();
    // No current state counts as `Any`, and so as not being logged in.
    const auto state = states->currentState() ? states->currentState()->state : Any;
    return UserProfileController::GetInstance()->localProfile() && state != Any && state != LaunchState &&
           state != MainMenuState && state != DownloadState;
  }

  // Whatever he can pay.
  void _GoesShopping() {
    auto* shop = ShopLogic::GetInstance();
    shop->RequestItemList({});
    // The offers are read only after the request has come to rest. If it doesn't, he leaves
    // without buying, which is no failure.
    if (!_player->WaitsForCalm()) return;
    auto offers = shop->GetAvailableShopItems();
    std::erase_if(offers, [&](const auto& offer) {
      ShopLogic::Reason reason{};
      return offer->type != Game::ShopType::Normal || !shop->CanBuyItem(*offer, &reason);
    });
    if (offers.empty()) return;
    shop->BuyItem(offers[static_cast<size_t>(_Draw(0, static_cast<int>(offers.size()) - 1))], {});
    _player->Waits(0.5);
  }

  // ---- The kills

  // Each start of the game has a drive of its own.
  void _WatchesFrames() {
    // The hook owns the only lasting `shared_ptr`, so `_watch` expires when the drive goes with
    // its hook. Until then a second hook would count each frame twice.
    if (!_watch.expired()) return;
    const auto watch = std::make_shared<bool>(true);
    _watch = watch;
    Drive& drive = _player->GetDrive();
    // The hook that was there before is captured ahead of the assignment and still called first.
    drive.beforeFrame = [this, watch, asBefore = drive.beforeFrame] {
      asBefore();
      _HearsOfFrame();
    };
  }

  void _HearsOfFrame() {
    if (_framesToDeath > 0 && --_framesToDeath == 0) {
      // Remembered only now, not in `_Dies`, so that replies heard in the last frames are
      // included.
      _RemembersBelongings();
      throw Killed();
    }
    if (!_kill || _framesToDeath > 0) return;
    const bool isAsked = engine::Http::IsBusy();
    switch (*_kill) {
      case Kill::Game:
        // The countdown goes on while something is asked, and may fall below zero; the kill then
        // comes in the first frame without a request.
        if (--_countdown > 0 || isAsked) return;
        _Counts();
        _RemembersBelongings();
        throw Killed();
      case Kill::GameAsking:
        // The order of the two conditions matters: only frames with a request open are counted.
        if (isAsked && --_countdown <= 0) _Dies();
        return;
      case Kill::GameStoring:
        return;
      case Kill::Server:
        if (--_countdown > 0 || isAsked) return;
        _Counts();
        _RestartsServer();
        return;
      case Kill::ServerAnswering:
        if (!isAsked || --_countdown > 0) return;
        // The kill takes two steps. At zero the fault is set, and the server lives on; the next
        // frame with a request open brings the countdown to −1, and only then is it restarted.
        if (_countdown == 0) return _server->Set("fault", "drop");
        _Counts();
        _RestartsServer();
        return;
    }
  }
  void _HearsOfFile() {
    if (_kill == Kill::GameStoring && _framesToDeath == 0 && --_countdown <= 0) _Dies();
  }

  // From now on nothing reaches the phone's disk or the server. Only the replies that have come are still
  // heard, because the game that starts again has to know as much.
  void _Dies() {
    // Comes first because it clears `_kill`: a file written during the wait below would otherwise
    // set off the same death again.
    _Counts();
    engine::Http::Wait(60);
    _server->Set("fault", "respond:2");
    const files::path data = engine::Storage::DataFolder();
    // Hard links copy no contents but share them with the original. The copy therefore keeps the
    // state of this moment only as long as files are replaced by new ones and not written in
    // place.
    files::copy(data, _AtDeath(),
                files::copy_options::recursive | files::copy_options::copy_symlinks |
                    files::copy_options::create_hard_links);
    // The frame hook takes one off at each call and throws at the second.
    _framesToDeath = 2;
  }
  // Lies beside the data folder, as hard links and the rename need one file system. That it exists
  // tells `_StartsAgain` that the game died through `_Dies`.
  static files::path _AtDeath() { return engine::Storage::DataFolder() + "-at-death"; }

  void _Counts() {
    ++_kills;
    _owesVisit = true;
    const std::string deed = _isShopping ? "buys" : _life->Deed();
    // Needs `_kill` for the name, so it is cleared only after this.
    _lastKill = std::string(Names[static_cast<int>(*_kill)]) + ", while he " + deed;
    _kill.reset();
  }
  void _RemembersBelongings() {
    std::optional<Belongings> now = Belongings::Now(_Time());
    // Killed before a login, he has nothing to compare; an earlier picture that still waits is
    // kept.
    if (!now) return;
    if (_before) _lost += _before->ChangesUntil(*now);  // killed again before he could look around
    _before = std::move(now);
  }

  void _StartsAgain() {
    if (const files::path atDeath = _AtDeath(); files::exists(atDeath)) {
      const files::path data = engine::Storage::DataFolder();
      // The game has to be over before its folder is exchanged. What it wrote after the moment of
      // death is thrown away with the old folder.
      _player->ExitGame();
      files::remove_all(data);
      files::rename(atDeath, data);
      _server->Set("fault", "");
      if (_Draw(1, 8) == 1) _RestartsServer();  // both have died
    } else {
      _player->KillGame();
    }
    _player->StartGame();
  }

  void _RestartsServer() {
    // Asked before the kill, because afterwards there is no server to answer.
    const int64_t date = _server->Date();
    _server->Kill();
    std::vector<std::string> options = Life::World();
    options.insert(options.end(), {"--port", _port});
    // The new server goes on at the old date but with other random numbers: seed 3 after the
    // second kill gives 203.
    for (const std::string& setting :
         {"clock=" + std::to_string(date), "seed=" + std::to_string(_seed + 100 * _kills)})
      options.insert(options.end(), {"--set", setting});
    // Built in the same optional, so the server that the player was given keeps its address.
    _server.emplace(options, _world.path);
    _server->SetDate(date);
  }

  // One for all objects, so only one life may exist at a time: a second would take over the
  // pointer and leave it null when it ends.
  inline static DangerousLife* _running = nullptr;
  const std::thread::id _thread = std::this_thread::get_id();

  unsigned _seed;
  std::mt19937 _dice;
  TemporaryFolder _world;
  std::string _port;
  // Members are destroyed from the last to the first: the life goes before the player, he before
  // his server, and the server before the folder it works in.
  std::optional<TestServer> _server;
  std::optional<Adventurer> _player;
  std::optional<Life> _life;

  std::optional<Kill> _kill;  // that threatens
  int _countdown = 0, _framesToDeath = 0;
  std::weak_ptr<bool> _watch;
  std::optional<Belongings> _before;  // the last kill, until he has looked around
  // Changes between two kills, where the second came before he had looked around; reported
  // together with those after the last.
  std::string _lost;
  bool _owesVisit = false;

  int _kills = 0;
  bool _isShopping = false;
  std::string _lastKill;
};

class KillsLongPlay : public testing::TestWithParam<Beginning> {};

// Other lives at full size: --gtest_random_seed=NUMBER.
TEST_P(KillsLongPlay, CostNothingThatWasConfirmed) {
  const int lives = PlaySize(GetParam().livesInCheck, 10), kills = PlaySize(2, 25);
  // Where `PlaySize` gives its second number, a random seed of 2 leads to the seeds 2001 to 2010,
  // so that neighbouring random seeds share no life.
  const int firstSeed = 1 + PlaySize(0, 1000 * testing::UnitTest::GetInstance()->random_seed());
  for (int seed = firstSeed; seed < firstSeed + lives; ++seed) {
    DangerousLife life(GetParam(), static_cast<unsigned>(seed));
    AssertionResult isWell = AssertionSuccess();
    for (int kill = 0; kill < kills && isWell; ++kill) {
      isWell = life.Survives();
      // Flushed after each kill, so the seed and the last kill can be read even if the test itself
      // crashes.
      std::cout << life.Story() << std::endl;
    }
    // He has to come home only if all kills went well. The result goes into `isWell` too, so the
    // message is that of whichever step failed.
    EXPECT_TRUE(isWell && (isWell = life.ComesHome())) << isWell.message();
  }
}

// From the first start to late in the game. Only the second one sets `livesInCheck`; for the
// others it stays 0.
const Beginning Beginnings[] = {
    {"AtTheFirstStart", {}},
    {"OnTheSecondDay",
     Player::LoggedIn{.gets = "1,20000, 2,100, 70,30,11",
                      .cleared = "1011 1012 1013 1014 1015 1021 1016",
                      .user = {{"tutorialFinished", "1"}},
                      .phone = {.draws = false}},
     1},
    {"InTheSecondWorld",
     Player::LoggedIn{.gets = "1,100000, 2,200, 20,1,1003 70,60,11",
                      .levels = "1001:20 1005:20 1009:15",
                      .cleared = "1011 1012 1013 1014 1015 1021 1016 1017 1018 1019 1020 1111 1112",
                      .user = {{"tutorialFinished", "1"}, {"level", "15"}, {"currentStamina", "300"}},
                      .phone = {.draws = false}}},
    {"BeforeTheLastKing",
     Player::LoggedIn{
         .gets = "1,300000, 2,500, 20,1,1003 70,99,11",
         .levels = "1001:50 1005:50 1009:50",
         .cleared = "1011 1012 1013 1014 1015 1021 1016 1017 1018 1019 1020 1111 1112 1113 1114 1115 1116 "
                    "1117 1121 1122 1123 1124 1125 1126 1127 1211 1212 1213 1214 1215 1221 1222 1223 1224",
         .user = {{"tutorialFinished", "1"}, {"level", "40"}, {"currentStamina", "900"}},
         .phone = {.draws = false}}}};

// The names become part of the test names, so they must differ and have only letters, digits and
// underscores.
INSTANTIATE_TEST_SUITE_P(All, KillsLongPlay, testing::ValuesIn(Beginnings),
                         [](const auto& info) { return info.param.name; });

}  // namespace
