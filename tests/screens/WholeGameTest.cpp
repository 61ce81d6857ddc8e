// The whole game at once, in the hands of a player who touches whatever there is.
#include <ctime>
#include <iostream>

#include "app/TouchController.h"
#include "app/view/ViewController.h"
#include "data/player/UserProfileController.h"
#include "data/player/UserTeam.h"
#include "growth/run/GrowthController.h"
#include "guild/GuildLogic.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserCardLogic.h"
#include "support/BattlePlayer.h"
#include "support/ChatPace.h"
#include "support/LongPlay.h"
#include "support/Present.h"
#include "support/Pupil.h"
#include "support/RestlessPlayer.h"
#include "tutorial/TutorialController.h"
#include "ui/dialog/DialogOrder.h"

namespace {

// One account, from its first touch on. The seed says who it is and what happens to it.
class Life {
 public:
  // The remainder by 4 picks the account: 0 is a fresh install, 1 a plain one past the tutorial, 2
  // and 3 are rich ones with different stages cleared. Four seeds in a row cover each kind.
  explicit Life(int seed) : _seed(seed), _dice(seed), _server({"--set", "user.tutorialFinished=0"}) {
    switch (seed % 4) {
      case 0:
        _player.emplace(_server);
        break;  // a fresh install
      case 1:
        _player.emplace(_server, Begun);
        break;
      default:
        _BecomesRich(seed % 4 == 2 ? "1014" : "1127 1236");
    }
    _player->skipsStories = false;
    // Faults begin only here, because the set-up above expects its requests to go through.
    if (!_hasMoodyServer) return;
    _server.Set("fault", _Mood());
    AllowError("isn't waited for");
  }

  // Lets one restless player after another touch the game until the touches are used up, or
  // returns the first failure. A run may end early, so only the touches really made are taken off,
  // and a game that quit is started again for the next run.
  testing::AssertionResult Plays(int touches) {
    for (int start = 0; touches > 0; ++start) {
      if (engine::Engine::Quitting()) _player->StartGame();
      SetChatPace(30);
      // Each run has its own seed: life 5 plays with 5, then 100005, then 200005. As a skill he
      // makes a battle move if he can; otherwise one draw in twenty tries for a present.
      RestlessPlayer restless(
          _player->GetDrive(),
          {.seed = _seed + 100000 * start,
           .enter = [this] { _Begins(); },
           .isHome = &Life::_IsHome,
           .isFree = &Life::_IsFree,
           .isCurious = true,
           .skill = [this] { return _Shoots() || (_dice() % 20 == 0 && ReceiveAPresent(*_player, _server)); },
           .hasAims = true,
           .meetsDelays = _hasMoodyServer,
           .books = &_books,
           .stepsOfVisit = 150});
      const testing::AssertionResult isWell = restless.Plays(touches);
      touches -= restless.Touches();
      _touches += restless.Touches();
      reached.insert(restless.Reached().begin(), restless.Reached().end());
      if (!isWell) return isWell;
    }
    return testing::AssertionSuccess();
  }
  int Touches() const { return _touches; }
  double ServerSeconds() const { return _server.ProcessorSeconds(); }

  std::set<std::string> reached;

 private:
  static inline const Player::LoggedIn Begun{.user = {{"tutorialFinished", "1"}}, .phone = {.draws = false}};

  // Logs a well-supplied account in, then adds mails, a guild, a growth run and two favourites.
  // The login comes first because the profile's uid names the receiver of the mails.
  void _BecomesRich(const char* cleared) {
    Player::LoggedIn rich = Begun;
    rich.gets =
        "1,500000, 2,3000, 5,500, 6,500, 13,5000, 30,4,4003 40,5,2 40,5,3 40,5,7 50,5,3 60,9,2 61,9,1 "
        "70,50,2 70,50,12 70,9,20 7,5,5601 7,5,5602";
    for (int tutor = 1001; tutor <= 1026; ++tutor) rich.gets += " 20,2," + std::to_string(tutor);
    rich.levels = "1001:30 1005:30 1009:30 1013:30 1017:30 1004:60 1008:60";
    rich.cleared = cleared;
    // This replaces the whole user map copied from Begun, so tutorialFinished has to be named
    // again.
    rich.user = {{"tutorialFinished", "1"},
                 {"heroExp", "5000"},
                 {"heroTeamList", "1,1001,1005|1,1009,1013|1,1017,1021"}};
    _player.emplace(_server, rich);
    for (const char* mail : {"1,500, 20,1,1003", "2,5,", "7,1,5601"})
      _server.Set("mail " + LocalPlayer::Profile().uid, mail);
    Guild::GuildLogic::GetInstance()->CreateGuild("あおぞら", "よろしく", Guild::JoinType::FreeToJoin,
                                                  Guild::EmblemType::Icon, 7, "23", {}, {});
    EXPECT_TRUE(_player->WaitsForCalm());
    Growth::GrowthController::GetInstance()->StartGrowthHero(1, *LocalPlayer::Profile().currentTutorTeam(),
                                                             "こむぎ", 4001, {}, true, {});
    EXPECT_TRUE(_player->WaitsForCalm());
    for (uint32_t hero : {2, 3})
      LocalPlayer::Profile().inventory.GetHero(hero)->SetFavouriteIcon(Game::FavouriteIcon::star);
    UserCardLogic::GetInstance()->ExitInventoryView();
    EXPECT_TRUE(_player->WaitsForCalm());
  }

  static bool _Learns() { return TutorialController::GetInstance()->IsAnyRunning(); }
  // The pages of the tutorial take taps although touch is locked.
  static bool _IsFree() { return _Learns() || !TouchController::GetInstance()->IsLock(); }
  static bool _RestsOn(const char* screen) {
    const engine::Ref<BaseView> view = CV::ViewController::GetInstance()->topView();
    return view && view->Object()->Name() == screen && !DialogOrder::Top();
  }
  // He may leave the title without having made an account.
  static bool _IsStranger() {
    return _RestsOn("LandingView") && !UserProfileController::GetInstance()->localProfile();
  }
  // During a tutorial any place counts as home, so that _Begins can take it up wherever it stands.
  static bool _IsHome() { return _Learns() || _RestsOn("MyPageMainView") || _IsStranger(); }

  // Hours or days have passed, and the tutorial goes on from wherever he was.
  void _Begins() {
    // The first visit leaves a stranger to find his own way; from the second on he is registered.
    // The counter rises on each visit, as it stands before the &&.
    if (_visits++ > 0 && _IsStranger()) _Registers();
    // One visit in three follows a sleep of 0 to 47 half hours, at most 84600 seconds.
    if (_dice() % 3 == 0) _player->Sleeps(static_cast<int64_t>(_dice() % 48) * 1800);
    if (!_Learns()) return _OpensATab();
    // The pupil follows the tutorial for 1 to 8 deeds. The hook counts down the variable that the
    // stop condition reads; then the restless player takes over, perhaps in the middle of a
    // lesson.
    Pupil pupil(*_player, {.seed = static_cast<unsigned>(_dice())});
    int deeds = 1 + static_cast<int>(_dice() % 8);
    pupil.beforeDeed = [&](const std::string&) { --deeds; };
    EXPECT_TRUE(pupil.Follows([&] { return deeds <= 0; }));
  }
  bool _Shoots() {
    if (!BattlePlayer::MayMove() || DialogOrder::Top()) return false;
    BattlePlayer(_player->GetDrive(), {.usesSkills = _dice() % 2 == 0}).Moves();
    return true;
  }

  // Luck seldom finds the way through the terms and the choice of accounts, so a friend shows him.
  void _Registers() {
    // The faults pause here, as the registration has to go through.
    _server.Set("fault", "");
    _player->StartGame();
    _player->Registers("もも");
    EXPECT_TRUE(_player->WaitsForCalm());
    if (_hasMoodyServer) _server.Set("fault", _Mood());
  }
  std::string _Mood() const { return "moody:20," + std::to_string(_seed); }

  // Lists and teams lie behind these tabs, which luck seldom finds.
  void _OpensATab() {
    const auto tab = OnScreen::Find(_dice() % 2 == 0 ? "BTNR_CARACTER" : "BTNR_ADVENTURE");
    const auto place = tab ? engine::TouchReceiver::PointOn(*tab) : std::nullopt;
    if (place) _player->GetDrive().Tap(*place);
  }

  const int _seed;
  // Seeds 0 to 3 have a calm server, 4 to 11 a moody one, 12 to 15 a calm one again. The order of
  // the members counts: this one needs _seed, _books needs _server, and _player is destroyed
  // first, while its server still lives.
  const bool _hasMoodyServer = _seed / 4 % 3 != 0;
  std::mt19937 _dice;
  TestServer _server;
  Bookkeeper _books{_server};
  std::optional<Player> _player;
  int _touches = 0, _visits = 0;
};

// By the classes from which no other is derived. The tests have some views too.
std::set<std::string> AllViews() {
  std::set<std::string> names;
  const std::vector<const engine::ClassInfo*> classes = engine::ClassInfo::All();
  for (const engine::ClassInfo* info : classes)
    if (info->makeComponent && info->IsA(BaseView::Class()) &&
        std::ranges::none_of(classes, [info](const auto* other) { return other->base == info; }))
      names.emplace(info->name);
  return names;
}

// Four of them play side by side.
class WholeGameLongPlay : public testing::TestWithParam<int> {};

TEST_P(WholeGameLongPlay, ARestlessPlayerNeverGetsStuck) {
  constexpr int TouchesOfLife = 2000;
  std::set<std::string> missing = AllViews();
  const int lives = PlaySize(1, 125);
  // With a random seed of 0 the large play gives the four parameters the seeds 0 to 124, 125 to
  // 249 and so on. The small one plays 0 to 3: one of each account, all with a calm server.
  const int first = GTEST_FLAG_GET(random_seed) + GetParam() * lives;  // others with --gtest_random_seed
  for (int seed = first; seed < first + lives; ++seed) {
    SCOPED_TRACE("life " + std::to_string(seed));
    const std::clock_t start = std::clock();
    Life life(seed);
    const std::clock_t begun = std::clock();
    EXPECT_TRUE(life.Plays(PlaySize(40, TouchesOfLife)));
    auto seconds = [](std::clock_t time) { return static_cast<double>(time) / CLOCKS_PER_SEC; };
    std::cout << "life " << seed << ": " << life.Touches() << " touches in " << seconds(std::clock() - begun)
              << " s of the processor, after " << seconds(begun - start) << " s; server "
              << life.ServerSeconds() << " s; new:";
    // A name can be erased only once, so a life prints the views that no earlier life of this
    // parameter had reached. What is left at the end is printed too, but fails nothing.
    for (const std::string& name : life.reached)
      if (missing.erase(name)) std::cout << ' ' << name;
    std::cout << std::endl;
  }
  std::cout << "never reached:";
  for (const std::string& name : missing) std::cout << ' ' << name;
  std::cout << std::endl;
}

INSTANTIATE_TEST_SUITE_P(All, WholeGameLongPlay, testing::Range(0, 4));

}  // namespace
