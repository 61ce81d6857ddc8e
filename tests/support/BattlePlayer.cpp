/*
 * Plays battles by touches alone, running the game's frames through the Drive. PlaysUntil is the
 * main loop: on each pass it answers a defeat, taps the rush button, makes a move or lets a frame
 * go by. Moves tries a skill first, then fever, then a shot or, in the circle styles, a catch.
 * BestAim chooses a shot by following many candidates with ForeseenShot, which reads the field but
 * keeps its own tally of eaten bubbles and damaged blocks. Places are worked out in field
 * coordinates and turned into screen points by PlaceOf.
 */
#include "support/BattlePlayer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>
#include <numbers>
#include <numeric>

#include "battle/entry/GameBattleLogic.h"
#include "battle/field/bubbles/Bubble.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/bubbles/NetBubbleHandler.h"
#include "battle/field/moves/PlayerEatBubbleHandler_Circle.h"
#include "battle/field/moves/PlayerEatBubbleHandler_JP.h"
#include "battle/field/obstacles/Obstacle.h"
#include "battle/field/shot/PlayerShootingLine.h"
#include "battle/field/shot/ShootingLineSegment.h"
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
#include "data/cards/CatcherData.h"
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
// In seconds. Patience limits the wait for a battle to begin and then each single turn, not the
// battle as a whole.
constexpr double Patience = 60, DialogTime = 0.6;
constexpr Vector3 RestingPlace{Field::gpCamX, 0.2f, 0};  // of the finger: nothing lies there

GPMainLogic* Battle() {
  return GPEnterLogic::RunningBattle();
}

PlayerEatBubbleHandler& Style() {
  return *PlayerEatBubbleHandler::GetInstance();
}

// Relies on the order of the enumerators: CircleGP_JP and whatever follows it count as circle
// styles.
bool IsCircleStyle() {
  return GameConfig::GamePlayType() >= GameConfig::CircleGP_JP;
}

bool IsInFever() {
  return PlayerEatBubbleHandler_JP::Current() && PlayerEatBubbleHandler_JP::Current()->isInFever;
}

Vector2 Flat(Vector3 point) {
  return {point.x, point.y};
}

// Counts counterclockwise from the right: 0 gives (1, 0) and 90 gives (0, 1), straight up the
// field. The result has length 1.
Vector2 Toward(double degrees) {
  const double angle = degrees * std::numbers::pi / 180;
  return {static_cast<float>(std::cos(angle)), static_cast<float>(std::sin(angle))};
}

// Needs a current player. Healing is worth 4 only below half of the hit points: with a maximum of
// 100, 49 gives 4 and 50 gives 0. Only ReduceDmg counts against a shot.
int Worth(const Bubble& bubble) {
  const GP::Player& player = *Battle()->playerTeam->currentPlayer;
  if (bubble.bubbleType == BubbleType::Norm) return bubble.element == player.element() ? 2 : 1;
  if (bubble.bubbleType == BubbleType::Heal) return player.currentHP() < player.maxHP() / 2 ? 4 : 0;
  return bubble.bubbleType == BubbleType::ReduceDmg ? -3 : 2;
}

// A bubble counts when its centre lies within the radius; its own size plays no part.
int WorthIn(Vector2 center, float radius) {
  int worth = 0;
  for (const Bubble* bubble : Battle()->bubbleHandler->activeBubbles)
    if ((Flat(bubble->Position()) - center).Length() < radius) worth += Worth(*bubble);
  return worth;
}

// Follows a shot with the eyes, as far as its catcher lets it fly: off the walls, off the blocks or through
// them, on from the bubbles that turn or split it, and into the nets. Further lines in random directions
// can't be foreseen.
class ForeseenShot {
 public:
  // The whole shot is followed here, after the members below have their initial values, so Worth
  // and eaten only read the result. The catcher's length is a percentage: 80 gives 0.8 of the
  // longest line.
  explicit ForeseenShot(Vector2 direction) {
    const float length = static_cast<float>(_catcher.length) / 100 * Style().longestLineLength();
    _Follow({Flat(Style().startPointPos()), direction, length, _catcher.damage});
  }
  int Worth() const {
    int worth = 0;
    for (const Bubble* bubble : _eaten) worth += ::Worth(*bubble);
    return worth;
  }
  const std::set<const Bubble*>& eaten() const { return _eaten; }

 private:
  static constexpr double SplitDegrees = 35;
  static constexpr float Beyond =
      0.02f;  // a block's edge, so that two in one place don't lead back and forth

  struct Piece {
    Vector2 start, direction;
    float left;  // of the whole line
    int power;   // the hits that are left to a line that goes through blocks
    // The collider this piece starts from; empty at the shot's origin and after a steering bubble.
    engine::Identity lastHit{};
  };

  static bool Steers(const Bubble& bubble) {
    return bubble.bubbleType == BubbleType::ChangeDirection || bubble.bubbleType == BubbleType::Split;
  }

  // Follows one straight piece up to the first of three ends: an obstacle, the end of the line or
  // a bubble that steers. Then it calls itself for what comes after. The count of pieces is shared
  // by all branches of a split, which bounds the recursion even when a line keeps bouncing.
  void _Follow(Piece piece) {
    if (++_pieces > PlayerShootingLine::LINE_SEGMENT_MAX) return;
    const ShotHit hit = _Cast(piece);
    float length = std::min(engine::Distance(piece.start, hit.point), piece.left);
    // Must come before the eating below, because _Touched leaves out eaten bubbles. For the same
    // reason a bubble steers only once per shot.
    const Bubble* steering = _FirstThatSteers(piece, length);
    if (steering) length = _Along(piece, *steering);
    for (const Bubble* bubble : _Touched(piece, length)) _Eat(*bubble);

    piece.left -= length;
    // A line that is used up still goes on from a ChangeDirection bubble, since _Steer gives it
    // new length. A piece that made no headway ends here.
    if (length <= 0 || (piece.left <= 0 && !_Lengthens(steering))) return;
    // Some length is left at this point, so without a steering bubble the piece has really reached
    // the hit point and the block takes its damage.
    if (!steering && hit.obstacle && !_Hits(*hit.obstacle, piece.power)) return;
    if (!_catcher.canReflect && piece.power <= 0) return;
    piece.start += piece.direction * length;
    piece.lastHit = {};
    if (steering) return _Steer(piece, *steering);
    piece.start = hit.point;
    piece.lastHit = hit.collider;
    // Walls and slides turn every line, but a block turns only a reflecting one; a piercing line
    // keeps its direction and goes on through.
    if (_catcher.canReflect || !hit.obstacle || hit.isSlide) piece.direction = hit.onward;
    _Follow(piece);
  }

  // Blocks that this shot has broken before are out of its way.
  ShotHit _Cast(const Piece& piece) const {
    // A broken block is passed by casting again from just behind the point where it was hit, until
    // something still standing or no block at all is met.
    ShotHit hit = CastShot(piece.start, piece.direction, piece.lastHit);
    while (hit.obstacle && _HitPoints(*hit.obstacle) == 0)
      hit = CastShot(hit.point + piece.direction * Beyond, piece.direction, hit.collider);
    return hit;
  }

  // Returns -1 for a block that can't be worn down, which keeps it apart from 0, a block this shot
  // has broken. The damage is only noted in _dealt: 3 hit points with 2 dealt leave 1, and the
  // real block stays as it is.
  int _HitPoints(const Obstacle& block) const {
    if (!block.HasHP() || block.currentHPForLogic < 0) return -1;
    const auto dealt = _dealt.find(&block);
    return std::max(block.currentHPForLogic - (dealt == _dealt.end() ? 0 : dealt->second), 0);
  }

  // False if the block ends the line.
  bool _Hits(const Obstacle& block, int& power) {
    if (block.HasHP()) {
      // A piercing line spends as many hits as the block has left, within its power. With power 3,
      // a block of 2 takes 2 and leaves 1, a block of 5 takes all 3, and a block that reports -1
      // takes 1. The inner min keeps the lower bound from exceeding the upper one when power is 0,
      // as std::clamp requires.
      const int hits = std::clamp(_HitPoints(block), std::min(power, 1), power);
      _dealt[&block] += hits;
      if (!_catcher.canReflect) power -= hits;
    }
    return _catcher.canReflect || !block.StopsPiercing();
  }

  // The dot product is a distance only because a piece's direction has length 1.
  static float _Along(const Piece& piece, const Bubble& bubble) {
    return std::abs(Dot(Flat(bubble.Position()) - piece.start, piece.direction));
  }

  std::vector<const Bubble*> _Touched(const Piece& piece, float length) const {
    const float halfWidth =
        ShootingLineSegment::Line::height() * static_cast<float>(Style().shootLineWidth()) / 2;
    std::vector<const Bubble*> touched;
    for (const Bubble* bubble : Battle()->bubbleHandler->activeBubbles) {
      const Vector2 way = Flat(bubble->Position()) - piece.start;
      const float along = Dot(way, piece.direction), aside = (way - piece.direction * along).Length();
      // How far the bubble's centre lies outside the rectangle that the piece sweeps, past its
      // ends and past its sides. For a piece of length 4 and half width 0.1, a centre 5 along and
      // 0.3 aside gives (1, 0.2), about 1.02, so only a bubble with a larger radius is touched.
      const Vector2 beyond(along - std::clamp(along, 0.0f, length), std::max(aside - halfWidth, 0.0f));
      if (beyond.Length() < bubble->collider->Radius() && !_eaten.contains(bubble)) touched.push_back(bubble);
    }
    return touched;
  }

  // The nearest along the line wins, since the piece ends there and never reaches the others.
  const Bubble* _FirstThatSteers(const Piece& piece, float length) const {
    const Bubble* first = nullptr;
    for (const Bubble* bubble : _Touched(piece, length))
      if (Steers(*bubble) && (!first || _Along(piece, *bubble) < _Along(piece, *first))) first = bubble;
    return first;
  }

  static bool _Lengthens(const Bubble* steering) {
    return steering && steering->bubbleType == BubbleType::ChangeDirection;
  }

  // ChangeDirection sends one line on at the bubble's angle, where 0 means up, and adds a full
  // line length. Split sends three lines: one that flies at 90 goes on at 90, 125 and 55. Each
  // gets the whole remaining length and power, but they share the eaten bubbles and the damage, so
  // the earlier ones affect the later ones.
  void _Steer(Piece piece, const Bubble& steering) {
    std::vector<double> degrees{steering.Angle() + 90.0};
    if (_Lengthens(&steering)) {
      piece.left += Style().longestLineLength();
    } else {
      const double onward = AngleOf(piece.direction);
      degrees = {onward, onward + SplitDegrees, onward - SplitDegrees};
    }
    for (const double angle : degrees) {
      piece.direction = ShootingLineSegment::GetDirectionWithinBound(piece.start, Toward(angle));
      _Follow(piece);
    }
  }

  // A net takes in the bubbles around it that aren't tools. They are inserted directly, not
  // through _Eat, so one net doesn't set off another, and they no longer steer the shot.
  void _Eat(const Bubble& eaten) {
    _eaten.insert(&eaten);
    if (eaten.bubbleType != BubbleType::Net) return;
    for (const Bubble* bubble : Battle()->bubbleHandler->activeBubbles)
      if (!bubble->IsTool() && engine::Distance(Flat(bubble->Position()), Flat(eaten.Position())) <
                                   Net::netRadius + bubble->collider->Radius())
        _eaten.insert(bubble);
  }

  const CatcherData& _catcher = CurrentCatcher(*Battle());
  size_t _pieces = 0;
  std::map<const Obstacle*, int> _dealt;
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

// Success means that the battle was won, that it is gone or that the predicate returned true; a
// caller who needs to know which must check. The predicate runs on each pass before any action,
// and only while there is a battle, so it may use Battle() freely.
testing::AssertionResult BattlePlayer::PlaysUntil(const std::function<bool()>& isFarEnough) {
  if (!_drive.WaitFor([] { return Battle() != nullptr; }, Patience))
    return testing::AssertionFailure() << "no battle begins";
  KeyObj listener;
  bool isWon = false;
  Battle()->eventSystem->victoryEvent.Add({&listener, [&isWon] { isWon = true; }}, &listener);

  int turn = -1;
  double deadline = 0;
  while (Battle() && !isWon && !isFarEnough()) {
    // Each change of the turn count sets a new deadline. Starting from -1 makes the first pass set
    // one too.
    if (int now = GameBattleLogic::GetInstance()->turnCount(); std::exchange(turn, now) != now)
      deadline = _drive.clock.seconds + Patience;
    if (_drive.clock.seconds > deadline)
      return testing::AssertionFailure() << "the battle hangs in turn " << turn << "\n" << TopDialog::Text();

    // The order matters: a defeat's question comes before anything else, and fever comes before a
    // move, as the rush button needs taps and not a shot.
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
  // The text is read again after the wait, when the dialog has had time to open. If there is none,
  // or the room was still waiting, PlaysUntil simply comes here again.
  std::string dialog = TopDialog::Text();
  if (dialog.empty() || roomWaits) return;
  bool offersContinue = Says(dialog, "D_BATTLE_TEXT_SHOUHIYUMEISHI");
  // The question that confirms a cancel also has a cancel button. It is left out here, so that it
  // gets LABEL_OK below instead of being cancelled itself.
  bool offersRetry = Says(dialog, "LABEL_CANCEL") && !Says(dialog, "GP_RETRY_CONFIRMCANCEL_MSG");
  if (TopDialog::Offers("LABEL_RETRY"))  // the server couldn't be reached
    return TopDialog::Press(_drive, "LABEL_RETRY");
  if (offersContinue)
    TopDialog::Press(_drive, revives ? "LABEL_YES" : "LABEL_NO");
  else
    TopDialog::Press(_drive, offersRetry && !revives ? "LABEL_CANCEL" : "LABEL_OK");
  // Only an accepted offer uses up a revive; retrying the connection or closing a message doesn't.
  if (revives && (offersContinue || offersRetry)) --habits.revives;
  _drive.Run(DialogTime);
}

// --- A move ---

bool BattlePlayer::MayMove() {
  // Current() gives null when another style is being played, hence the check before
  // isFeverPlaying. Battle() is tested first in the condition because everything after it needs a
  // running battle.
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
  // Slots are remembered until secondPassed changes, so a skill that stays usable after the tap
  // isn't tapped over and over and the turn still gets its shot.
  if (int now = Battle()->timeHandler->secondPassed; std::exchange(_turnOfSkills, now) != now)
    _usedSkills.clear();
  // One skill per call: the return lets PlaysUntil wait until he may move again. The insert stands
  // last in the condition, so a slot is marked only when its skill is really going to be used. In
  // a shared battle he uses only the current player's skill.
  if (habits.usesSkills && !IsCircleStyle())
    for (const GP::Player* player : Battle()->playerTeam->players())
      if (player->CanUseActiveSkill() && !player->isDead && !player->activeSkillLock &&
          (!Battle()->IsShared() || player == Battle()->playerTeam->currentPlayer.Get()) &&
          _usedSkills.insert(player->index()).second)
        return UsesSkill(player->index());

  const auto* timedStyle = PlayerEatBubbleHandler_JP::Current();
  if (habits.usesFever && timedStyle && timedStyle->GetFeverGage() >= PlayerEatBubbleHandler_JP::feverNeed) {
    StartsFever();
    // If the tap didn't start the fever, the move goes on with a normal shot.
    if (IsInFever()) return;
  }
  // Thinking shifts the start of the clock and runs no frames here; 1.5 seconds add 1500.
  _drive.clock.startMilliseconds += std::llround(habits.thinks * 1000);
  IsCircleStyle() ? _Catches() : Shoots(habits.aims ? _Misses(BestAim()) : _Anywhere());
}

Vector2 BattlePlayer::_Misses(Vector2 direction) {
  // std::normal_distribution needs a deviation above 0. The error is in degrees.
  if (habits.aimError <= 0) return direction;
  const double error = std::normal_distribution<double>(0, habits.aimError)(_dice);
  return Toward(std::atan2(direction.y, direction.x) * 180 / std::numbers::pi + error);
}

Vector2 BattlePlayer::_Anywhere() {
  // Goes through evenly spaced directions in turn: 3 angles give 45, 90 and 135, and then 45
  // again.
  if (habits.angles > 0) return Toward(180.0 * (1 + _shots++ % habits.angles) / (habits.angles + 1));
  return Toward(std::uniform_real_distribution<double>(10, 170)(_dice));
}

// A shot never goes quite where it should, so its neighbours count too.
Vector2 BattlePlayer::BestAim() {
  // Tries 79 directions from 12 to 168 degrees. The two at either end serve only as neighbours, so
  // the result lies between 16 and 164.
  constexpr int First = 12, Step = 2, Count = 79, Neighbours = 2;
  std::array<int, Count> worth{};
  for (int i = 0; i < Count; ++i) worth[i] = ForeseenShot(Toward(First + i * Step)).Worth();
  int best = 0, most = INT32_MIN;
  for (int i = Neighbours; i + Neighbours < Count; ++i) {
    // Starting the sum from worth[i] counts the middle twice: 1, 2, 3, 2, 1 give 9 + 3 = 12. On a
    // tie the smaller angle stays.
    const int sum = std::accumulate(&worth[i - Neighbours], &worth[i + Neighbours] + 1, worth[i]);
    if (sum > most) {
      most = sum;
      best = i;
    }
  }
  return Toward(First + best * Step);
}

std::set<int32_t> BattlePlayer::Foresees(Vector2 direction) {
  // Normalized because ForeseenShot measures lengths along the direction.
  const ForeseenShot shot(direction.Normalized());
  std::set<int32_t> ids;
  for (const Bubble* bubble : shot.eaten()) ids.insert(bubble->id);
  return ids;
}

// Works like a slingshot: the finger goes down at rest and is drawn back, away from the target.
// The direction may have any length but 0. With pull 0 the finger moves just _distanceForMove, and
// pull adds a share of the longest hint line.
void BattlePlayer::Aims(Vector2 direction, float pull) {
  float distance =
      PlayerEatBubbleHandler::_distanceForMove + PlayerEatBubbleHandler::maxHintLineLength * pull;
  Vector2 back = direction / direction.Length() * -distance;
  _drive.Press(PlaceOf(RestingPlace));
  _finger = PlaceOf(RestingPlace + Vector3{back.x, back.y, 0});
  // Whole pixels, which can turn the shot a little from the direction asked for. LetsGo releases
  // at this same point, so it needs an Aims before it.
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
    // Two taps, the second 0.7 seconds after the first.
    for (double orbit : {0.4, 0.7}) {
      _drive.Run(orbit);
      _drive.Tap(PlaceOf(RestingPlace));
    }
    return;
  }
  // Tries the circle around each bubble that is still in play. Without one the finger stays at its
  // resting place; with only harmful ones, the least bad is taken.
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
  // Without a menu there is nothing to confirm, so the tap on the icon was all.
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
  // As fast as a finger, also where frames are few.
  const double next = _drive.clock.seconds + 0.19;
  // Ends after 6 frames or 0.19 seconds, whichever comes first: at 60 frames a second after 6
  // frames, at 20 after 4.
  for (int frame = 0; frame < 6 && _drive.clock.seconds < next; ++frame) _drive.Frame();
}
