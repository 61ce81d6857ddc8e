/*
 * Computes a shot's whole path at once, then animates it. StartShoot resets the totals and fills
 * the segments, either by casting in _Compute or from a record in _Replay; both deal the hits on
 * blocks there and then. One curve next runs the heads out, its end calls _StartReturn, and a
 * second curve runs them back until _EndShoot hands bubbles and totals to the end action. Both
 * curves drive _UpdateShootingLineAnim, which tells the directions apart by _isShooting. The
 * segments in use are the first _usedLineSegment, with parents before their children.
 */
#include "battle/field/shot/PlayerShootingLine.h"

#include <set>

#include "app/sound/SoundManager.h"
#include "battle/field/bubbles/Bubble.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/moves/JPConfig.h"
#include "battle/field/moves/PlayerEatBubbleHandler.h"
#include "battle/field/obstacles/Obstacle.h"
#include "battle/field/obstacles/ObstacleHandler.h"
#include "battle/field/shot/ShootingLineSegment.h"
#include "battle/field/shot/ShotRay.h"
#include "battle/flow/GPMainLogic.h"
#include "data/cards/CatcherData.h"
#include "foundation/events/Ani.h"
#include "foundation/numbers/BattleRandom.h"
#include "foundation/numbers/NumberText.h"
#include "foundation/system/Debug.h"
#include "render2d/sprites/CombineTexObj.h"

using engine::Vector2;

namespace GP {

namespace {

constexpr size_t NumHeads = 15;
constexpr int Arrow = 0, Gem = 1;  // the sprites of a head; only the first has a gem
constexpr float OutSecondsPerUnit = 0.11f * JPConfig::AnimationSpeedScale, RestSeconds = OutSecondsPerUnit;
constexpr float BackSecondsPerUnit = 0.08f;
// Keeps the durations of both curves above zero.
constexpr float ShortestLine = 0.001f;

// Between 10 and 170 degrees the sine is positive, so the line starts upwards and never quite
// level.
Vector2 RandomDirection() {
  float angle = static_cast<float>(BattleRandom::Local().Range(10, 170)) * engine::Radians;
  return {engine::Cos(angle), engine::Sin(angle)};
}

}  // namespace

PlayerShootingLine::PlayerShootingLine() = default;
PlayerShootingLine::~PlayerShootingLine() = default;

void PlayerShootingLine::Init(GPMainLogic* gp) {
  _gp = gp;
  while (_lineSegments.size() < LINE_SEGMENT_MAX) _AddSegment();
  _collectedBubbles.reserve(100);

  // The ends are chained: the way out finishes in _StartReturn, the way back in _EndShoot.
  _lineShootAnim = std::make_shared<CurveAni>();
  _lineShootAnim->CreateEnd({this, &PlayerShootingLine::_StartReturn});
  _lineReturnAnim = std::make_shared<CurveAni>();
  _lineReturnAnim->CreateEnd({this, &PlayerShootingLine::_EndShoot});

  _headArrowTo.resize(NumHeads);
  for (CombineTexObj& head : _headArrowTo)
    head.Add(TexObj::Create(Tex::main::new_arrow_head, 0.29078346f), {0, 0, -0.3f});
  // It has to be added after the arrow, because SetGem finds it by its index 1.
  _headArrowTo[0].Add(TexObj::Create(Tex::main::CFIRE, 0.23262677f), {0, -0.049f, -0.2f});
  _HideHeads(0);
}

void PlayerShootingLine::_AddSegment() {
  auto segment = std::make_unique<ShootingLineSegment>();
  segment->Init(static_cast<int32_t>(_lineSegments.size()), _gp);
  // A new segment takes the current width, as UpdateLineWidth reaches only those that already
  // exist.
  segment->UpdateWidth(_widthMultiplier);
  _lineSegments.push_back(std::move(segment));
}

void PlayerShootingLine::Destroy() {
  _lineShootAnim->Pause();
  _lineReturnAnim->Pause();
}

void PlayerShootingLine::UpdateLineWidth(float multiplier) {
  _widthMultiplier = multiplier;
  for (const auto& segment : _lineSegments) segment->UpdateWidth(multiplier);
}

void PlayerShootingLine::SetGem(std::optional<int32_t> texID) {
  _headArrowTo[0].SetActive(Gem, texID.has_value());
  if (texID) _headArrowTo[0].SetUV(Gem, *texID);
}

void PlayerShootingLine::StartShoot(Vector2 startPos, Vector2 startDirection, bool clearCollectedBubbles,
                                    EndAction endAction, const StartShootData* overrideShootData) {
  _endShootAction = std::move(endAction);
  _isShooting = true;
  _isFire = false;
  // These resets must come before the path, since _Compute and _Replay add to the same counters.
  _usedLineSegment = 0;
  numBound = _totalDamageToObstacle = _totalBrokenObstacleNum = 0;
  if (clearCollectedBubbles) _collectedBubbles.clear();
  _gp->obstacleHandeler->ClearDamageObstacle();
  _gp->bubbleHandler->ResetIsWaitForPlayerCollect();

  if (overrideShootData)
    _Replay(*overrideShootData);
  else
    _Compute(startPos, startDirection);

  float seconds = std::max(_maxLineLengthThisTurn, ShortestLine) * OutSecondsPerUnit;
  // Reaches the full length at `seconds`, then holds it for RestSeconds before the return.
  _lineShootAnim->Init({this, &PlayerShootingLine::_UpdateShootingLineAnim},
                       {{0, 0}, {seconds, 1}, {seconds + RestSeconds, 1}});
  _lineShootAnim->Play();
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_2036, false);
}

// Gives a reference to a member that the next call overwrites. Call it after StartShoot, when the
// segments hold the path.
const StartShootData& PlayerShootingLine::GetStartShootData() {
  _startShootData.Set(_maxLineLengthThisTurn, _Used(), numBound);
  _startShootData.poses = _gp->obstacleHandeler->GetPoses();
  return _startShootData;
}

// The path

void PlayerShootingLine::_Compute(Vector2 startPos, Vector2 startDirection) {
  const CatcherData& catcher = CurrentCatcher(*_gp);
  // A reference, so each longer branch raises _maxLineLengthThisTurn itself. An extra line starts
  // with the longest length found so far.
  float& length = _maxLineLengthThisTurn;
  length =
      static_cast<float>(catcher.length) / 100 * PlayerEatBubbleHandler::GetInstance()->shootLineLength();
  length = std::max(length, ShortestLine);

  // The bubbles' colliders are on only while the path is cast.
  _gp->bubbleHandler->EnableColliders();
  length = _DisplayLine({startPos, startDirection, length, length, catcher.damage}, catcher);
  for (int32_t i = 0; i < catcher.catcherNum && _usedLineSegment < LINE_SEGMENT_MAX; ++i)
    length = std::max(length,
                      _DisplayLine({startPos, RandomDirection(), length, length, catcher.damage}, catcher));
  _gp->bubbleHandler->DisableColliders();
}

// Computes a segment and all that follows it. Gives the length of the longest branch.
float PlayerShootingLine::_DisplayLine(Branch branch, const CatcherData& catcher) {
  if (_usedLineSegment >= LINE_SEGMENT_MAX) return branch.maximum;
  ShootingLineSegment& segment = *_lineSegments[_usedLineSegment++];

  // Casts to the next wall or block; InitShoot then fills the segment and may change `onward`: the
  // directions, the lengths and whether the path turned before the hit.
  ShotHit hit = CastShot(branch.start, branch.direction, branch.lastHit);
  bool pierces = !catcher.canReflect && hit.obstacle && !hit.isSlide;
  ShootingLineSegment::Onward onward{
      {pierces ? branch.direction : hit.onward}, 1, branch.remaining, branch.maximum};
  segment.IsSplitLine = branch.isSplit;
  segment.InitShoot(branch.start, branch.direction, hit.point, onward,
                    PlayerEatBubbleHandler::GetInstance()->shootLineLength(), branch.parent);

  // The last segment is still drawn, but nothing follows it and its block takes no hit.
  if (_usedLineSegment == LINE_SEGMENT_MAX) {
    Debug::LogWarning("LINE_SEGMENT_MAX over " + std::to_string(branch.depth + 1) + "," +
                      std::to_string(_usedLineSegment) + ":" + FloatText(onward.remaining) + "," +
                      FloatText(onward.maximum));
    return onward.maximum;
  }
  // This comes before the hits on purpose: a line whose length is used up doesn't damage the block
  // ahead.
  if (segment.startPos == segment.endPos || onward.remaining <= 0) return onward.maximum;

  // A path that turned on its way never reached the hit point, so neither a block nor a wall
  // counts.
  if (!onward.pathAltered && hit.obstacle) {
    segment.hitObstacle = hit.obstacle;
    if (!_HitObstacle(segment, branch, catcher.canReflect)) return onward.maximum;
  } else if (!onward.pathAltered) {
    ++numBound;
  }
  if (!catcher.canReflect && branch.power <= 0) return onward.maximum;

  float longest = 0;
  for (Vector2 direction : std::span(onward.directions).first(onward.count)) {
    Branch next{segment.endPos, direction, onward.remaining, onward.maximum, branch.power, &segment};
    // After a turn the collider wasn't touched, so lastHit stays empty for the next cast.
    if (!onward.pathAltered) next.lastHit = hit.collider;
    next.isSplit = branch.isSplit || onward.count > 1;
    next.depth = branch.depth + 1;
    longest = std::max(longest, _DisplayLine(next, catcher));
  }
  return longest;
}

// A piercing line spends its power; one that reflects has all of it at every block. False if the block ends
// it.
bool PlayerShootingLine::_HitObstacle(ShootingLineSegment& segment, Branch& branch, bool reflects) {
  const Obstacle& obstacle = *segment.hitObstacle;
  // With power 5, a block of 3 HP takes 3 hits and leaves 2; with power 2, one of 7 HP takes 2 and
  // leaves none, which ends the line in _DisplayLine. A block at 0 HP still takes one hit if there
  // is power. The lower bound is min(power, 1) because std::clamp needs it to be no higher than
  // the upper one.
  int32_t hits =
      obstacle.HasHP() ? std::clamp(obstacle.currentHPForLogic, std::min(branch.power, 1), branch.power) : 1;
  _DealHits(segment, hits, branch.direction);
  if (obstacle.HasHP() && !reflects) branch.power -= hits;
  return reflects || !obstacle.StopsPiercing();
}

// Used by casting and replay alike, so both build the totals in the same way. The hits are also
// kept on the segment.
void PlayerShootingLine::_DealHits(ShootingLineSegment& segment, int32_t hits, Vector2 direction) {
  Obstacle& obstacle = *segment.hitObstacle;
  segment.hits = hits;
  for (int32_t i = 0; i < hits; ++i) obstacle.CalculateGetHit(direction);
  if (obstacle.HasHP()) _totalDamageToObstacle += hits;
  if (hits > 0 && obstacle.IsBroken()) ++_totalBrokenObstacleNum;
}

// What a player could have shot now: a shot takes as long as it is, and each direction bubble lengthens it
// once.
float PlayerShootingLine::_LongestLine(const StartShootData& record) const {
  // A set, because one bubble may stand in several segments but lengthens the shot once. With a
  // catcher length of 100 and three such bubbles, the factor is 1 + 3 = 4.
  std::set<int32_t> turns;
  for (const StartShootLineData& data : record.segments()) {
    for (int32_t id : data.bubbleIDs) {
      const Bubble* bubble = _gp->bubbleHandler->GetBubbleWithID(id);
      if (bubble && bubble->bubbleType == BubbleType::ChangeDirection) turns.insert(id);
    }
  }
  const float usual = static_cast<float>(CurrentCatcher(*_gp).length) / 100;
  return (usual + static_cast<float>(turns.size())) *
         PlayerEatBubbleHandler::GetInstance()->longestLineLength();
}

void PlayerShootingLine::_Replay(const StartShootData& record) {
  numBound = record.numBound;
  _maxLineLengthThisTurn = std::min(record.lineLength, _LongestLine(record));
  // The blocks take their recorded poses before any hit is dealt to them.
  _gp->obstacleHandeler->SetPoses(record.poses);
  for (const StartShootLineData& data :
       record.segments().first(std::min(record.segments().size(), LINE_SEGMENT_MAX))) {
    // It continues the last one that ends where it begins.
    ShootingLineSegment* parent = nullptr;
    // There is no break, so the latest match wins. The new segment isn't in use yet and can't
    // become its own parent.
    for (const auto& earlier : _Used())
      if (earlier->endPos == data.startPos()) parent = earlier.get();
    ShootingLineSegment& segment = *_lineSegments[_usedLineSegment++];
    segment.InitShoot(data, parent);
    if (segment.hitObstacle) _DealHits(segment, data.hits, data.endPos() - data.startPos());
  }
}

// The heads

void PlayerShootingLine::_UpdateShootingLineAnim(float v) {
  // The root makes the heads start fast and slow down: at v = 0.25 they are already halfway. On
  // the return v falls from 1 to 0, so they speed up towards the player. The max keeps a negative
  // v from giving NaN.
  _usedLineLengthThisTurn = std::sqrt(std::max(v, 0.0f)) * _maxLineLengthThisTurn;
  if (_isShooting) _CheckHazards();

  size_t heads = 0;
  for (const auto& segment : _Used()) {
    if (!segment->UpdateAnimLength(_usedLineLengthThisTurn, _isShooting)) continue;
    if (_isShooting) {
      if (!segment->displayedStartExlodeEffect) {
        // The first segment starts at the player, so only later ones make the sound of a turn or
        // bounce.
        if (segment != _lineSegments[0]) SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_2012);
        segment->DisplayStartExplodeEffect();
      }
      segment->GetCanCollectBubble({this, &PlayerShootingLine::_CollectBubble});
    } else {
      segment->ParentCanCollectBubbles();
    }
    // Once the 15 heads are used up, the loop goes on without one, since the remaining segments
    // still have to move and collect.
    if (heads == NumHeads) continue;
    auto head = _headArrowTo[heads++].myT();
    head->SetActive(true);
    head->SetLocalPosition(segment->GetHeadPos());
    // The arrow picture points up, so a segment at 90 degrees needs no rotation.
    head->SetLocalRotation(engine::Quaternion::AboutZ(segment->angle - 90));
  }
  _HideHeads(heads);
}

// Pieces behind the head count whole: between two frames it also covers their ends.
void PlayerShootingLine::_CheckHazards() {
  _LineBackup.clear();
  for (const auto& segment : _Used())
    segment->GetLineList(std::min(_usedLineLengthThisTurn, segment->lineLengthWhenSegmentLengthMax),
                         _LineBackup);
  // The old _isFire goes in and the result replaces it, so the state carries over from frame to
  // frame.
  if (!_LineBackup.empty()) _isFire = _gp->obstacleHandeler->CheckDamageObstacle(_LineBackup, _isFire, true);
}

void PlayerShootingLine::_CollectBubble(Bubble* bubble, const ShootingLineSegment& line) {
  // Stays null unless the bubble is a net of this segment; then it points to what that net caught.
  const BubbleList* caught = nullptr;
  for (const BubblesCollectedByNet& net : line.bubblesCollectedByNet())
    if (net.netBubble == bubble) caught = &net.collectedBubbles;
  bubble->HitByPlayerShootingLine(caught);
  _collectedBubbles.push_back(bubble);
}

void PlayerShootingLine::_HideHeads(size_t first) {
  for (const CombineTexObj& head : std::span(_headArrowTo).subspan(first)) head.myT()->SetActive(false);
}

// The plain catcher leaves its gem where it turns back.
void PlayerShootingLine::_StartReturn() {
  // Must change before the return curve plays, because the shared update reads it to choose
  // between collecting and carrying.
  _isShooting = false;
  for (const auto& segment : _Used()) segment->StartReturn({this, &PlayerShootingLine::_CollectBubble});
  // A line of 10 takes 0.8 seconds to come back.
  float seconds = std::max(_usedLineLengthThisTurn, ShortestLine) * BackSecondsPerUnit;
  _lineReturnAnim->Init({this, &PlayerShootingLine::_UpdateShootingLineAnim}, {{0, 1}, {seconds, 0}})->Play();

  SetGem(std::nullopt);
  if (CurrentCatcher(*_gp).type != CatcherData::CatcherType::NONE) return;
  PlayerEatBubbleHandler& style = *PlayerEatBubbleHandler::GetInstance();
  Vector2 pos = _headArrowTo[0].GetTexObj(Arrow)->myT()->Position().xy();
  // The spawn may give no bubble, and extraBubbleID then keeps its value.
  if (Bubble* extra = _gp->bubbleHandler->SpawnSpecialBubbleAtHead(style.typeToBeGen, pos))
    style.extraBubbleID = extra->id;
}

void PlayerShootingLine::_EndShoot() {
  for (const auto& segment : _Used()) segment->EndShoot();
  Hide();
  SoundManager::GetInstance()->StopSoundEffect(SfxId::SE_2036);
  _gp->obstacleHandeler->ClearDamageObstacle();
  // Runs last and empties the member first, so the action may start another shot and its new end
  // action isn't lost.
  std::exchange(_endShootAction, {})(_collectedBubbles, _totalDamageToObstacle, _totalBrokenObstacleNum);
}

// Leaves _usedLineSegment as it is, so GetStartShootData can still read the path afterwards.
void PlayerShootingLine::Hide() {
  _HideHeads(0);
  for (const auto& segment : _Used()) segment->Hide();
}

}  // namespace GP
