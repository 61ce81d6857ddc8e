// Battles on real floors, played by fingers that may touch anything at any moment.

#include <deque>
#include <sstream>

#include "battle/field/moves/PlayerEatBubbleHandler_JP.h"
#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/ATBHandler.h"
#include "battle/flow/turns/GPTimeHandler.h"
#include "battle/flow/turns/WaveLogic.h"
#include "battle/hud/MainUI.h"
#include "battle/hud/fever/FeverReadyIcon.h"
#include "battle/hud/team/PlayerIcon.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "data/player/HelperCardItem.h"
#include "render2d/sprites/TexObj.h"
#include "server/logic/UserTeamLogic.h"
#include "support/Adventurer.h"
#include "support/BattlePlayer.h"
#include "support/LongPlay.h"
#include "support/ScreenName.h"
#include "support/TopDialog.h"

using engine::Vector2;

namespace {

// A battle gets at most 3 * 25 = 75 deeds, and after each 25 a shot must be possible.
constexpr int Rounds = 3, DeedsOfRound = 25;
constexpr double Patience = 40;  // from the last touch until a shot can be made
constexpr int32_t Floors[] = {1011, 1015, 2014, 3013, 4015, 5014, 6011, 8013, 1014, 2013, 5015, 4013};
// Those of a friend, who comes along.
constexpr const char* Helpers[] = {"77|たま|12|1017|900|120|110|25|30|5|10|1017|117|304|10|false|10|1", ""};

GP::GPMainLogic* Battle() {
  return GP::GPEnterLogic::RunningBattle();
}

GP::PlayerEatBubbleHandler_JP& Move() {
  return *GP::PlayerEatBubbleHandler_JP::Current();
}

// The victory screen counts as the end although the battle object may still be there. It also
// holds before a battle has begun, so Fights() waits for one first.
bool IsOver() {
  return !Battle() || CV::ViewController::GetInstance()->GetView("BattleVictoryView");
}

// What the battle waits for.
std::string State() {
  if (!Battle()) return "no battle on " + ScreenName();
  const GP::GPEventSystem& events = *Battle()->eventSystem;
  const GP::Player* current = Battle()->playerTeam->currentPlayer.Get();
  std::ostringstream text;
  text << "wave " << Battle()->waveLogic->currentWave << ", " << Battle()->timeHandler->secondLeft()
       << " turns left, player " << (current ? current->index() : -1) << ", move "
       << static_cast<int>(Move().phase) << ", locked:";
  // The first entry is a named pair from which the list's type is deduced; the bare braces after
  // it rely on that, so it must stay spelled out.
  for (const auto& [name, lock] : {std::pair("startWave", &events.startWaveLock),
                                   {"startTurn", &events.startTurnLock},
                                   {"endWave", &events.endWaveLock},
                                   {"endTurn", &events.endTurnLock}})
    if (lock->isLocked()) text << ' ' << name;
  if (Battle()->mainUI->isMenuShowing) text << ", a menu";
  if (Battle()->isGamePaused) text << ", paused";
  if (Battle()->isEndingGameOrRetry) text << ", ending or retrying";
  if (Battle()->isEndGameCalled) text << ", called to its end";
  if (Battle()->aTBHandler->isTimePause) text << ", in a turn";
  return text.str();
}

// One battle out of one seed: it picks the floor, decides on a kill and feeds the dice for the
// other choices, so a seed from a failure report repeats the same sequence of choices as long as
// the game answers alike.
class RestlessFighter {
 public:
  RestlessFighter(Adventurer& hero, int seed)
      : _hero(hero), _drive(hero.GetDrive()), _seed(seed), _dice(seed) {}

  void Fights() {
    const int32_t floor = Floors[static_cast<size_t>(_seed) % std::size(Floors)];
    const char* helper = Helpers[_Below(2)];
    _Note("enters " + std::to_string(floor) + (*helper ? " with a friend" : ""));
    if (*helper) UserTeamLogic::GetInstance()->ApplyHelperCard(std::make_shared<HelperCardItem>(helper));
    _hero.Enters(floor);
    if (!_drive.WaitFor([] { return Battle() != nullptr; }, 60)) return _Tells("no battle begins");

    // Twelve floors are divisible by three, so the seed's remainder alone would kill on the same
    // floors each time. Adding the number of full rounds shifts it: floor 1011 has seeds 0, 12, 24
    // and 36, which give 0, 13, 26 and 39, and it is killed at 0 and 36.
    const bool isKilled = (_seed + _seed / std::ssize(Floors)) % 3 == 0;  // on each floor
    // Deeds are numbered 0 to 74 through all rounds; -1 matches none.
    const int killAt = isKilled ? _Below(Rounds * DeedsOfRound) : -1;
    for (int round = 0; round < Rounds && !IsOver(); ++round) {
      for (int deed = 0; deed < DeedsOfRound && !IsOver(); ++deed) {
        _HelpsLuck();
        _Touches();
        if (round * DeedsOfRound + deed == killAt) _KillsTheGame();
        // A failure raised during the deed stops the battle here, so the list ends at the deed
        // after which it showed. The empty text adds only that list.
        if (testing::Test::HasFailure()) return _Tells("");
      }
      if (!_ComesToAShot()) return _Tells("no shot can be made");
      if (testing::Test::HasFailure()) return _Tells("");
    }
    // The last shot may have won or lost it.
    auto hasCome = [] { return IsOver() || BattlePlayer::MayMove(); };
    // A battle that is neither over nor ready for a move is played on until it is one of the two,
    // since a retreat is made from his turn.
    if (!IsOver() && !BattlePlayer(_drive).PlaysUntil(hasCome)) return _Tells("the battle hangs");
    if (!IsOver() && BattlePlayer::MayMove()) _hero.Retreats();
    if (!_hero.ComesHome() || testing::Test::HasFailure()) _Tells("he doesn't come home");
  }

 private:
  // The gauge is full, skills are ready, a skill gives a second shot, and somebody is close to his fall.
  void _HelpsLuck() {
    if (!Battle() || Battle()->IsEnding()) return;
    const bool mayMove = BattlePlayer::MayMove();
    // Eight of the 24 numbers help, so about two deeds in three go unaided.
    switch (_Below(24)) {
      case 0:
      case 1:
        if (Move().isFeverPlaying()) return;
        _Note("has a full gauge");
        return Move().SetFeverGage(GP::FeverMove::feverNeed);
      case 2:
      case 3:
        _Note("has ready skills");
        for (GP::Player* player : Battle()->playerTeam->players()) player->ModifyCurrentCD(0);
        return;
      case 4:
        if (!mayMove) return;
        _Note("has another shot");
        Move().numShootLeft = 2;
        return;
      case 5:
        if (!mayMove) return;
        _Note("has a weak enemy");
        // Those at 0 are left alone, since setting them to 1 would raise the fallen.
        for (GP::Enemy* enemy : Battle()->enemyTeam->enemies())
          if (enemy->currentHP() > 1) enemy->ModifyCurrentHP(1);
        return;
      case 6:
        if (mayMove) return;
        _Note("has weak players");
        for (GP::Player* player : Battle()->playerTeam->players())
          if (player->currentHP() > 1) player->ModifyCurrentHP(1);
        return;
      case 7:
        if (_Below(3) > 0 || !mayMove) return;
        _Note("has one turn left");
        return Battle()->timeHandler->RestoreTurnsLeft(1);
      default:
        return;
    }
  }

  void _Touches() {
    // Touches follow each other after one frame in a third of the cases, else after 0 to 59, so
    // they also fall into animations. The battle may end in these frames, hence the check after
    // them.
    _drive.Frame(_Below(3) == 0 ? 1 : _Below(60));
    if (!Battle()) return;
    // An open dialog is mostly answered, but one time in three the touch goes for the battle as
    // though it weren't there.
    if (DialogOrder::Top() && _Below(3) > 0) return _AnswersDialog();
    const GP::MainUI& hud = *Battle()->mainUI;
    auto layer = [](const char* name) {
      auto info = GpUiHandler::uiBuilderBattle().GetInfo(name);
      return BattlePlayer::PlaceOf({info->x, info->y, 0});
    };
    switch (_Below(14)) {
      case 0:
      case 1:
      case 2:
        return _Taps("the gauge", BattlePlayer::PlaceOf(hud.feverReadyIcon->feverReadyTO->myT()->Position()));
      case 3:
        return _Taps("the rush button", layer("RUSH_BTN"));
      case 4:
        return _Taps("the menu", BattlePlayer::PlaceOf(hud.gpUIParent->Find("MENUICON")->Position()));
      case 5:
        _Note("presses back");
        return _drive.PressKey(engine::Key::Back);
      case 6:
      case 7:
      case 8:
        return _Taps("a card", _AnyCard());
      case 9: {
        const Vector2 card = _AnyCard();
        _Note("holds a card");
        _drive.Press(card);
        _drive.Run(0.4);
        return _drive.Release(_Below(3) == 0 ? _AnyPlace() : card);
      }
      case 10:
        return _Taps("anywhere", _AnyPlace());
      default: {
        // The end lies -150 to 149 from the start in x and 0 to -299 in y, and may be outside the
        // screen. The drag takes 0.05, 0.15 or 0.25 seconds.
        const Vector2 from = _AnyPlace(), to = from + Vector2(_Below(300) - 150.f, -_Below(300) - 0.f);
        _Note("drags");
        return _drive.Drag(from, to, 0.05 + 0.1 * _Below(3));
      }
    }
  }

  // Any of its buttons, but he seldom gives up.
  void _AnswersDialog() {
    const std::string text = TopDialog::Text();
    // For the dialog with this text the back key is certain seven times in eight; the eighth time
    // it is treated like any other, with one chance in four for the key.
    const bool endsIt = text.find(Common::Locale::Get("UI_J04_7")) != std::string::npos && _Below(8) > 0;
    if (endsIt || _Below(4) == 0) {
      _Note("presses back at a dialog");
      return _drive.PressKey(engine::Key::Back);
    }
    std::vector<Vector2> buttons;
    TopDialog::EachText([&](const std::string&, const engine::Ref<engine::SceneObject>& object) {
      if (!object->Parent()) return;
      if (auto place = engine::TouchReceiver::PointOn(*object->Parent())) buttons.push_back(*place);
    });
    // _Below() divides by its limit, so an empty list must not reach it.
    if (!buttons.empty()) _Taps("a dialog", buttons[static_cast<size_t>(_Below(buttons.size()))]);
  }

  void _KillsTheGame() {
    // An ending battle may have nothing left to resume, which the wait below would report as a
    // failure.
    if (IsOver() || Battle()->IsEnding()) return;
    _Note("kills the game");
    _hero.KillGame();
    _hero.ResumesAtTitle();
    EXPECT_TRUE(_drive.WaitFor([] { return Battle() != nullptr; }, 60)) << "the battle doesn't go on";
  }

  // The fingers rest, but for closing what is open.
  bool _ComesToAShot() {
    _Note("rests");
    // Measured on the drive's clock. Each pass handles just the first thing that applies and then
    // lets a frame go by.
    for (double end = _drive.clock.seconds + Patience; _drive.clock.seconds < end; _drive.Frame()) {
      if (IsOver()) return true;
      if (BattlePlayer::MayMove()) {
        BattlePlayer(_drive).Shoots({0.2f, 1});
        if (Move().phase == GP::MovePhase::HasFingerUp) return true;
      } else if (Battle()->isEndingGameOrRetry && DialogOrder::Top()) {
        BattlePlayer(_drive, {.revives = 9}).AnswersDefeat(true);
      } else if (Battle()->mainUI->isMenuShowing) {
        _drive.Run(0.6);
        // The menu may have closed or the battle ended meanwhile, so both are asked again:
        // pressing back without a menu would open it.
        if (Battle() && Battle()->mainUI->isMenuShowing) _drive.PressKey(engine::Key::Back);
      }
    }
    return false;
  }

  void _Taps(const char* what, Vector2 place) {
    _Note(std::string("taps ") + what);
    _drive.Tap(place);
  }

  Vector2 _AnyCard() {
    const auto& team = Battle()->playerTeam->players();
    return BattlePlayer::PlaceOf(team[static_cast<size_t>(_Below(team.size()))]->playerIcon->pos());
  }
  Vector2 _AnyPlace() { return {static_cast<float>(_Below(640)), static_cast<float>(_Below(1136))}; }
  // The limit must not be 0. The result is an int so that callers can subtract from it and get
  // below zero.
  int _Below(size_t limit) { return static_cast<int>(_dice() % limit); }

  void _Note(const std::string& deed) {
    char time[16];
    std::snprintf(time, sizeof time, "%8.2f ", _drive.clock.seconds);
    _deeds.push_back(time + deed);
    if (_deeds.size() > 40) _deeds.pop_front();
  }

  void _Tells(const std::string& trouble) {
    std::string all;
    for (const std::string& deed : _deeds) all += "\n" + deed;
    // Adds a failure of its own, so the test fails even when no expectation has.
    ADD_FAILURE() << trouble << "\nwith seed " << _seed << ", after:" << all << "\n"
                  << State() << "\n"
                  << TopDialog::Text();
  }

  Adventurer& _hero;
  Drive& _drive;
  int _seed;
  std::mt19937 _dice;
  std::deque<std::string> _deeds;
};

}  // namespace

class RestlessBattle : public testing::TestWithParam<int> {};

TEST_P(RestlessBattle, ComesToAShotOnceTheFingersRest) {
  constexpr int Groups = 3;
  TestServer server;
  Adventurer hero(
      server,
      {.levels = "1001:20 1005:20 1009:20 1013:20 1017:20",
       .cleared = "1011 1012 1013 1014 1015",
       .user = {{"level", "30"}, {"currentStamina", "30000"}, {"diamond", "9000"}, {"coin", "900000"}},
       .phone = {.draws = false}});
  // Instance 1 plays seeds 1, 4, 7 and so on; with 100 battles each, the three instances cover 0
  // to 299 without a repeat. Hero and server stay the same from battle to battle, so a later one
  // starts from what the earlier left.
  for (int battle = 0; battle < PlaySize(1, 100) && !HasFailure(); ++battle)
    RestlessFighter(hero, GetParam() + Groups * battle).Fights();
}

// The range must have as many values as Groups, or seeds would be left out or played twice.
INSTANTIATE_TEST_SUITE_P(BattleLongPlay, RestlessBattle, testing::Range(0, 3));
