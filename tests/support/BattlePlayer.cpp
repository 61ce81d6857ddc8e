#include "support/BattlePlayer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <numeric>

#include "battle/entry/GameBattleLogic.h"
#include "battle/field/bubbles/Bubble.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/bubbles/NetBubbleHandler.h"
#include "battle/field/moves/PlayerEatBubbleHandler_Circle.h"
#include "battle/field/moves/PlayerEatBubbleHandler_JP.h"
#include "battle/field/shot/ShotRay.h"
#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/GPTimeHandler.h"
#include "battle/hud/MainUI.h"
#include "battle/hud/fever/FeverReadyIcon.h"
#include "battle/hud/team/PlayerIcon.h"
#include "battle/presentation/cameras/CamControl.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "data/game/GameConst.h"
#include "engine/drawing/Camera.h"
#include "engine/scene/Collider.h"
#include "render2d/sprites/TexObj.h"
#include "support/TopDialog.h"

using engine::Vector2;
using engine::Vector3;
using namespace GP;

namespace {

using Field = SymbolicConstant;
constexpr double Patience = 60, DialogTime = 0.6;
constexpr Vector3 RestingPlace{Field::gpCamX, 0.2f, 0};  // of the finger: nothing lies there

GPMainLogic* Battle() {
  return GPEnterLogic::RunningBattle();
}

PlayerEatBubbleHandler& Style() {
  return *PlayerEatBubbleHandler::GetInstance();
}

bool IsCircleStyle() {
  return GameConfig::GamePlayType() >= GameConfig::CircleGP_JP;
}

bool IsInFever() {
  return PlayerEatBubbleHandler_JP::Current() && PlayerEatBubbleHandler_JP::Current()->isInFever;
}

Vector2 Flat(Vector3 point) {
  return {point.x, point.y};
}

Vector2 Toward(double degrees) {
  const double angle = degrees * std::numbers::pi / 180;
  return {static_cast<float>(std::cos(angle)), static_cast<float>(std::sin(angle))};
}

int Worth(const Bubble& bubble) {
  const GP::Player& player = *Battle()->playerTeam->currentPlayer;
  if (bubble.bubbleType == BubbleType::Norm) return bubble.element == player.element() ? 2 : 1;
  if (bubble.bubbleType == BubbleType::Heal) return player.currentHP() < player.maxHP() / 2 ? 4 : 0;
  return bubble.bubbleType == BubbleType::ReduceDmg ? -3 : 2;
}

int WorthIn(Vector2 center, float radius) {
  int worth = 0;
  for (const Bubble* bubble : Battle()->bubbleHandler->activeBubbles)
    if ((Flat(bubble->Position()) - center).Length() < radius) worth += Worth(*bubble);
  return worth;
}

// Follows a shot with the eyes: off the walls and blocks, on from the bubbles that turn or split it, and into
// the nets.
class ForeseenShot {
 public:
  explicit ForeseenShot(Vector2 direction) {
    _Follow(Flat(Style().startPointPos()), direction, Style().longestLineLength(), {}, 0);
  }
  int Worth() const {
    int worth = 0;
    for (const Bubble* bubble : _eaten) worth += ::Worth(*bubble);
    return worth;
  }

 private:
  static constexpr float Reach = 0.06f;  // of the line, beyond a bubble's own radius
  static constexpr int MostTurns = 30;
  static constexpr float SplitDegrees = 35;

  static bool Steers(const Bubble& bubble) {
    return bubble.bubbleType == BubbleType::ChangeDirection || bubble.bubbleType == BubbleType::Split;
  }

  void _Follow(Vector2 start, Vector2 direction, float left, engine::Identity lastHit, int turns) {
    if (left <= 0 || turns > MostTurns) return;
    const ShotHit hit = CastShot(start, direction, lastHit);
    float length = std::min((hit.point - start).Length(), left);
    std::vector<std::pair<float, const Bubble*>> touched;
    for (const Bubble* bubble : Battle()->bubbleHandler->activeBubbles) {
      const Vector2 way = Flat(bubble->Position()) - start;
      const float along = Dot(way, direction), aside = (way - direction * along).Length();
      if (along >= 0 && along <= length && aside < bubble->collider->Radius() + Reach &&
          !_eaten.contains(bubble))
        touched.emplace_back(along, bubble);
    }
    std::ranges::sort(touched);
    const Bubble* steering = nullptr;
    for (const auto& [along, bubble] : touched) {
      _Eat(*bubble);
      if (!Steers(*bubble)) continue;
      steering = bubble;
      length = along;
      break;
    }
    left -= length;
    if (!steering) {
      if (length > 0) _Follow(hit.point, hit.onward, left, hit.collider.GetIdentity(), turns + 1);
      return;
    }
    const Vector2 there = start + direction * length;
    const double degrees = std::atan2(direction.y, direction.x) * 180 / std::numbers::pi;
    if (steering->bubbleType == BubbleType::ChangeDirection)
      return _Follow(there, Toward(steering->Angle() + 90), left + Style().longestLineLength(), {},
                     turns + 1);
    for (const float aside : {0.0f, SplitDegrees, -SplitDegrees})
      _Follow(there, Toward(degrees + aside), left, {}, turns + 1);
  }

  void _Eat(const Bubble& eaten) {
    _eaten.insert(&eaten);
    if (eaten.bubbleType != BubbleType::Net) return;
    for (const Bubble* bubble : Battle()->bubbleHandler->activeBubbles)
      if (!Steers(*bubble) && (bubble->Position() - eaten.Position()).xy().Length() < Net::netRadius)
        _eaten.insert(bubble);
  }

  std::set<const Bubble*> _eaten;
};

bool Says(const std::string& dialog, const std::string& key) {
  return dialog.find(Common::Locale::Get(key)) != std::string::npos;
}

}  // namespace

Vector2 BattlePlayer::PlaceOf(Vector3 pointOfField) {
  return Flat(Battle()->cam2D->myCam->WorldToScreen(pointOfField));
}

// --- A whole battle ---

testing::AssertionResult BattlePlayer::Plays() {
  return PlaysUntil([] { return false; });
}

testing::AssertionResult BattlePlayer::PlaysUntil(const std::function<bool()>& isFarEnough) {
  if (!_drive.WaitFor([] { return Battle() != nullptr; }, Patience))
    return testing::AssertionFailure() << "no battle begins";
  KeyObj listener;
  bool isWon = false;
  Battle()->eventSystem->victoryEvent.Add({&listener, [&isWon] { isWon = true; }}, &listener);

  int turn = -1;
  double deadline = 0;
  while (Battle() && !isWon && !isFarEnough()) {
    if (int now = GameBattleLogic::GetInstance()->turnCount(); std::exchange(turn, now) != now)
      deadline = _drive.clock.seconds + Patience;
    if (_drive.clock.seconds > deadline)
      return testing::AssertionFailure() << "the battle hangs in turn " << turn << "\n" << TopDialog::Text();

    if (Battle()->isEndingGameOrRetry && DialogOrder::Top())
      AnswersDefeat(habits.revives > 0);
    else if (IsInFever())
      _TapsRushButton();
    else if (MayMove())
      Moves();
    else
      _drive.Frame();
  }
  return testing::AssertionSuccess();
}

void BattlePlayer::AnswersDefeat(bool revives) {
  const bool roomWaits = Says(TopDialog::Text(), "UI_K05_4");  // the question may have just begun to open
  _drive.Run(DialogTime);
  std::string dialog = TopDialog::Text();
  if (dialog.empty() || roomWaits) return;
  bool offersContinue = Says(dialog, "D_BATTLE_TEXT_SHOUHIYUMEISHI");
  bool offersRetry = Says(dialog, "LABEL_CANCEL") && !Says(dialog, "GP_RETRY_CONFIRMCANCEL_MSG");
  if (TopDialog::Offers("LABEL_RETRY"))  // the server couldn't be reached
    return TopDialog::Press(_drive, "LABEL_RETRY");
  if (offersContinue)
    TopDialog::Press(_drive, revives ? "LABEL_YES" : "LABEL_NO");
  else
    TopDialog::Press(_drive, offersRetry && !revives ? "LABEL_CANCEL" : "LABEL_OK");
  if (revives && (offersContinue || offersRetry)) --habits.revives;
  _drive.Run(DialogTime);
}

// --- A move ---

bool BattlePlayer::MayMove() {
  const auto* timedStyle = PlayerEatBubbleHandler_JP::Current();
  return Battle() && !Battle()->IsEnding() && Battle()->playerTeam->currentPlayer &&
         Battle()->IsCharacterLocalPlayer(Battle()->playerTeam->currentPlayer.Get()) &&
         Style().phase == MovePhase::WaitFingerDown && !Battle()->mainUI->isMenuShowing &&
         !(timedStyle && timedStyle->isFeverPlaying());
}

bool BattlePlayer::WaitsForMove(double seconds) {
  return _drive.WaitFor(&MayMove, seconds);
}

void BattlePlayer::Moves() {
  if (int now = Battle()->timeHandler->secondPassed; std::exchange(_turnOfSkills, now) != now)
    _usedSkills.clear();
  if (habits.usesSkills && !IsCircleStyle())
    for (const GP::Player* player : Battle()->playerTeam->players())
      if (player->CanUseActiveSkill() && !player->isDead && !player->activeSkillLock &&
          (!Battle()->IsShared() || player == Battle()->playerTeam->currentPlayer.Get()) &&
          _usedSkills.insert(player->index()).second)
        return UsesSkill(player->index());

  const auto* timedStyle = PlayerEatBubbleHandler_JP::Current();
  if (habits.usesFever && timedStyle && timedStyle->GetFeverGage() >= PlayerEatBubbleHandler_JP::feverNeed) {
    StartsFever();
    if (IsInFever()) return;
  }
  _drive.clock.startMilliseconds += std::llround(habits.thinks * 1000);
  IsCircleStyle() ? _Catches() : Shoots(habits.aims ? _Misses(BestAim()) : _Anywhere());
}

Vector2 BattlePlayer::_Misses(Vector2 direction) {
  if (habits.aimError <= 0) return direction;
  const double error = std::normal_distribution<double>(0, habits.aimError)(_dice);
  return Toward(std::atan2(direction.y, direction.x) * 180 / std::numbers::pi + error);
}

Vector2 BattlePlayer::_Anywhere() {
  return Toward(std::uniform_real_distribution<double>(10, 170)(_dice));
}

// A shot never goes quite where it should, so its neighbours count too.
Vector2 BattlePlayer::BestAim() {
  constexpr int First = 12, Step = 2, Count = 79, Neighbours = 2;
  std::array<int, Count> worth{};
  for (int i = 0; i < Count; ++i) worth[i] = ForeseenShot(Toward(First + i * Step)).Worth();
  int best = 0, most = INT32_MIN;
  for (int i = Neighbours; i + Neighbours < Count; ++i) {
    const int sum = std::accumulate(&worth[i - Neighbours], &worth[i + Neighbours] + 1, worth[i]);
    if (sum > most) {
      most = sum;
      best = i;
    }
  }
  return Toward(First + best * Step);
}

void BattlePlayer::Aims(Vector2 direction, float pull) {
  float distance =
      PlayerEatBubbleHandler::_distanceForMove + PlayerEatBubbleHandler::maxHintLineLength * pull;
  Vector2 back = direction / direction.Length() * -distance;
  _drive.Press(PlaceOf(RestingPlace));
  _finger = PlaceOf(RestingPlace + Vector3{back.x, back.y, 0});
  _finger = {std::round(_finger.x), std::round(_finger.y)};
  _drive.Move(_finger);
}

void BattlePlayer::LetsGo() {
  _drive.Release(_finger);
}

void BattlePlayer::Shoots(Vector2 direction) {
  Aims(direction);
  LetsGo();
}

void BattlePlayer::_Catches() {
  if (GameConfig::GamePlayType() == GameConfig::CircleGP_JP) {
    for (double orbit : {0.4, 0.7}) {
      _drive.Run(orbit);
      _drive.Tap(PlaceOf(RestingPlace));
    }
    return;
  }
  Vector2 best = Flat(RestingPlace);
  int most = INT32_MIN;
  for (const Bubble* bubble : Battle()->bubbleHandler->activeBubbles) {
    Vector2 center = Flat(bubble->Position());
    if (center.y < Field::bubbleAreaBottomForWall) continue;  // caught already
    if (int worth = WorthIn(center, PlayerEatBubbleHandler_CircleBase::CircleRadius); worth > most) {
      most = worth;
      best = center;
    }
  }
  _finger = PlaceOf({best.x, best.y, 0});
  _drive.Press(PlaceOf(RestingPlace));
  _drive.Move(_finger);
  _drive.Run(0.3);
  LetsGo();
}

void BattlePlayer::UsesSkill(int slot) {
  _drive.Tap(PlaceOf(Battle()->playerTeam->GetPlayerWithIndex(slot)->playerIcon->pos()));
  if (!Battle()->mainUI->isMenuShowing) return;
  _drive.Run(DialogTime);
  TopDialog::Press(_drive, "TEAM_BTN_LABEL_DECIDE");
}

void BattlePlayer::StartsFever() {
  _drive.Tap(PlaceOf(Battle()->mainUI->feverReadyIcon->feverReadyTO->myT()->Position()));
}

void BattlePlayer::_TapsRushButton() {
  auto button = GpUiHandler::uiBuilderBattle().GetInfo("RUSH_BTN");
  _drive.Tap(PlaceOf({button->x, button->y, 0}));
  _drive.Frame(6);
}
