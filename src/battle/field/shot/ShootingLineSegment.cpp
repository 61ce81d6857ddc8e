/*
 * Computes one straight piece of a shot, then draws it growing and shrinking and moves its
 * bubbles. One InitShoot finds the bubbles by a box query, lets the nearest direction or split
 * bubble cut the piece short, and updates the Onward for what follows; the other rebuilds the
 * piece from a record. UpdateAnimLength turns the length of the whole line into the part that lies
 * here. On the way back, bubbles hang on the piece's head and are passed to the parent's head, so
 * the parent must still exist then.
 */
#include "battle/field/shot/ShootingLineSegment.h"

#include "battle/field/bubbles/Bubble.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/obstacles/Obstacle.h"
#include "battle/field/obstacles/ObstacleHandler.h"
#include "battle/field/shot/ShotRay.h"
#include "battle/field/shot/StartShootData.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/hud/MainUI.h"
#include "battle/presentation/ZLayer.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "foundation/objects/GPObjs.h"
#include "foundation/system/Debug.h"
#include "render2d/meshes/ModifyMesh.h"
#include "render2d/sprites/SheetAnimation.h"

using engine::Quaternion;
using engine::Vector2;
using engine::Vector3;

namespace GP {

namespace {

constexpr float SplitDegrees = 35;
constexpr int MiddleLeft = 3;

// Just inside the walls.
constexpr float Left = SymbolicConstant::gpCamLeft + 0.01f, Right = SymbolicConstant::gpCamRight - 0.01f;
constexpr float Top = SymbolicConstant::gpCamTop - 0.01f,
                Bottom = SymbolicConstant::bubbleAreaBottomForWall + 0.01f;

// Cuts toward zero: with factor 100, 1.239 becomes 1.23 and -1.239 becomes -1.23.
float AsTold(float value, float factor) {
  return std::trunc(value * factor) / factor;
}

Vector2 Turned(Vector2 direction, float degrees) {
  return (Quaternion::AboutZ(degrees) * Vector3(direction)).xy();
}

engine::Ref<TexObjSheetAnimation> MakeEffect(int32_t firstID, int32_t lastID) {
  auto effect = TexObjSheetAnimation::Create(TexObjSheetAnimation::Frames(firstID, lastID), 30, 0.5f);
  effect->myT()->SetParent(GPObjs::myT());
  effect->SetActive(false);
  return effect;
}

void Place(const engine::Ref<engine::SceneObject>& object, Vector3 pos, float degrees) {
  object->SetLocalPosition(pos);
  object->SetLocalRotation(Quaternion::AboutZ(degrees));
}

}  // namespace

float ShootingLineSegment::Line::height() {
  return TexManager::GetHeight(Tex::main::ARROW_CHAIN, MaxLength);
}

void ShootingLineSegment::Line::Init() {
  chainTO = TexObj::Create(Tex::main::ARROW_CHAIN, MaxLength);
  ModifyMesh::ChangePivotPoint(*chainTO->myMesh, MiddleLeft);
  myT = chainTO->myT();
  myT->SetParent(GPObjs::myT());
  SetLength(0);
}

void ShootingLineSegment::Line::SetLength(float newLength) {
  length = newLength;
  float part = length / MaxLength;
  if (std::isnan(part)) {
    Debug::LogError(std::to_string(part) + "=" + std::to_string(length) + "/" + std::to_string(MaxLength));
    part = 0;
  }
  myT->SetActive(part > 0);
  const TexManager::UV& whole = TexManager::GetUV(Tex::main::ARROW_CHAIN);
  std::vector<Vector2>& uv = chainTO->myMesh->uv[0];
  // Moves the far edge of the texture with the length, so links are cut off and not squeezed. Half
  // of MaxLength at width 2 shows a quarter of the texture, which doubles the links in both
  // directions.
  uv[2].x = uv[3].x = engine::Lerp(whole[1].x, whole[2].x, part / widthMultiplier);
  myT->SetLocalScale({part, widthMultiplier, 1});
}

void ShootingLineSegment::Init(int32_t lineID, GPMainLogic* gp) {
  _gp = gp;
  _z = ZLayer2D::playerShootingLine - 0.1f * static_cast<float>(lineID);
  _headPosT = engine::SceneObject::Create("Head", GPObjs::myT());
  line.Init();
  _startEffectTO = MakeEffect(Tex::Cutin::ropefire_00000, Tex::Cutin::ropefire_00029);
  ModifyMesh::ChangePivotPoint(*_startEffectTO->myMesh, Vector3(0, 0.15f));
  _startExplodeEffectTO = MakeEffect(Tex::Cutin::hitWall0, Tex::Cutin::hitWall3);
  _startExplodeEffectTO->wrapMode = WrapMode::Hide;
  ModifyMesh::ChangePivotPoint(*_startExplodeEffectTO->myMesh, MiddleLeft);
}

void ShootingLineSegment::UpdateWidth(float multiplier) {
  _lineWidthMultiplier = multiplier;
  // Only the drawing stops at 1; _Touch uses the multiplier as given, so 0.5 halves the catching
  // band under a chain of normal width.
  line.widthMultiplier = std::max(multiplier, 1.0f);
}

// Computing

void ShootingLineSegment::_Reset(Vector2 start, float degrees, ShootingLineSegment* parent) {
  startPos = start;
  angle = degrees;
  _lastLineSegment = parent;
  _touchingBubbles.clear();
  // _carried holds pointers into bubble vectors, so it is emptied along with them.
  _carried.clear();
  _netCount = 0;
  hitObstacle = nullptr;
  hits = 0;
  displayedStartExlodeEffect = _isCurrent = _isHitShown = false;
}

void ShootingLineSegment::InitShoot(Vector2 start, Vector2 direction, Vector2 end, Onward& onward,
                                    float bonus, ShootingLineSegment* parent) {
  _Reset(start, AngleOf(direction), parent);
  _direction = direction.Normalized();
  endPos = end;
  // Taken before _Turn can add a bonus: with maximum 10 and remaining 4, the piece begins at 6.
  lineLengthWhenSegmentLength0 = onward.maximum - onward.remaining;
  availableLength = std::min(Distance(start, end), onward.remaining);
  _Touch(true);

  const BubbleForCollecrt* gimmick = nullptr;
  for (const BubbleForCollecrt& touched : _touchingBubbles) {
    BubbleType type = touched.bubble->bubbleType;
    if (type != BubbleType::ChangeDirection && type != BubbleType::Split) continue;
    if (!gimmick || touched.lengthToStartPoint < gimmick->lengthToStartPoint) gimmick = &touched;
  }
  if (gimmick) {
    // gimmick points into _touchingBubbles, so _Turn must be done with it before _Touch clears the
    // vector. The second query covers only the shortened piece.
    _Turn(*gimmick, onward, bonus);
    _Touch(false);
  }

  // Comes after the last _Touch, which skips bubbles already waiting for collection.
  _Claim();
  for (const BubbleForCollecrt& touched : _touchingBubbles)
    if (touched.bubble->bubbleType == BubbleType::Net) _NextNet().Set(touched.bubble);

  // If the piece that begins at 6 meets a direction bubble at 3 with bonus 2, remaining is now 6
  // and maximum 12. It is not the last, 3 remain, and it ends at 12 - 3 = 9.
  isLastSegment = onward.remaining <= availableLength;
  onward.remaining = isLastSegment ? 0 : onward.remaining - availableLength;
  lineLengthWhenSegmentLengthMax = onward.maximum - onward.remaining;
  _told = {{AsTold(startPos.x, 100), AsTold(startPos.y, 100)},
           {AsTold(endPos.x, 100), AsTold(endPos.y, 100)},
           AsTold(lineLengthWhenSegmentLength0, 1000),
           AsTold(lineLengthWhenSegmentLengthMax, 1000)};
}

void ShootingLineSegment::_Touch(bool alongLine) {
  _touchingBubbles.clear();
  Vector2 band(availableLength, Line::height() * _lineWidthMultiplier);
  for (Bubble* bubble : BubbleMono::InBox(startPos + _direction * (availableLength / 2), band, angle)) {
    if (bubble->isWaitForCollect) continue;
    Vector2 way = bubble->Position().xy() - startPos;
    // A bubble 3 ahead and 0.4 aside counts as 3 along the line, but as about 3.03 straight from
    // the start.
    _touchingBubbles.push_back({bubble, alongLine ? std::abs(Dot(way, _direction)) : way.Length()});
  }
}

// It ends beside the gimmick, which sends the line on.
void ShootingLineSegment::_Turn(const BubbleForCollecrt& gimmick, Onward& onward, float bonus) {
  availableLength = gimmick.lengthToStartPoint;
  // The first _Touch measured along the line, so the end lies on the line, level with the bubble.
  endPos = startPos + _direction * availableLength;
  onward.pathAltered = true;
  if (gimmick.bubble->bubbleType == BubbleType::ChangeDirection) {
    // Raising both equally leaves maximum - remaining, the length used so far, unchanged.
    onward.remaining += bonus;
    onward.maximum += bonus;
    // The bubble's angle counts from straight up, whichever way the line came; 90 degrees sends it
    // left.
    onward.directions[0] = Turned({0, 1}, gimmick.bubble->Angle());
  } else {
    // A line heading at 90 degrees goes on at 90, 125 and 55.
    onward.directions = {_direction, Turned(_direction, SplitDegrees), Turned(_direction, -SplitDegrees)};
    onward.count = 3;
  }
  for (Vector2& direction : onward.directions) direction = GetDirectionWithinBound(endPos, direction);
}

Vector2 ShootingLineSegment::GetDirectionWithinBound(Vector2 point, Vector2 direction) {
  auto leavesSideways = [&] {
    return (point.x < Left && direction.x < 0) || (point.x > Right && direction.x > 0);
  };
  auto leavesUpOrDown = [&] {
    return (point.y > Top && direction.y > 0) || (point.y < Bottom && direction.y < 0);
  };
  // Turns it right round first, and both lambdas then see the changed direction. In the lower
  // right corner (0.6, 0.8) becomes (-0.6, -0.8), which still leaves downward, so y is flipped
  // back and the result is (-0.6, 0.8).
  if (leavesSideways() || leavesUpOrDown()) direction = -direction;
  if (leavesSideways())
    direction.x = -direction.x;
  else if (leavesUpOrDown())
    direction.y = -direction.y;
  return direction;
}

// Lengths travel in two bytes, so one looks like another that is longer by `Fold`. The right one is near to
// what the shot has reached before.
static float Unfolded(float length, float reached) {
  constexpr float Fold = 65.536f;
  // Whole folds are added until the length is at most half a fold short of reached. With 70
  // reached and 5 told, least is 37.232, so one fold gives 70.536.
  const float least = std::max(reached - Fold / 2, 0.0f);
  return length + Fold * std::max(std::ceil((least - length) / Fold), 0.0f);
}

void ShootingLineSegment::InitShoot(const StartShootLineData& record, ShootingLineSegment* parent) {
  _Reset(record.startPos(), record.angleZ, parent);
  _direction = Turned({1, 0}, angle);
  endPos = record.endPos();
  availableLength = record.availableLength;
  // The start is unfolded from the parent's end, and the end from this start, so the parent must
  // be initialised before its children.
  lineLengthWhenSegmentLength0 =
      Unfolded(record.lineLengthWhenSegmentLength0, parent ? parent->lineLengthWhenSegmentLengthMax : 0);
  lineLengthWhenSegmentLengthMax =
      Unfolded(record.lineLengthWhenSegmentLengthMax, lineLengthWhenSegmentLength0);
  _told = {startPos, endPos, lineLengthWhenSegmentLength0, lineLengthWhenSegmentLengthMax};
  isLastSegment = record.isLastLineSegment;
  IsSplitLine = record.isSplit;

  if (record.obstacleID != -1) hitObstacle = _gp->obstacleHandeler->GetObstacle(record.obstacleID);

  // A shot claims each bubble once, whatever the record says.
  for (size_t i = 0; i < std::min(record.bubbleIDs.size(), record.lengthToStartPoint.size()); ++i) {
    Bubble* bubble = _gp->bubbleHandler->GetBubbleWithID(record.bubbleIDs[i]);
    if (!bubble)
      GPErrorHandle::Log(GPErrorHandle::Misc, "multiplay failed to get bubble with id");
    else if (!std::exchange(bubble->isWaitForCollect, true))
      _touchingBubbles.push_back({bubble, record.lengthToStartPoint[i]});
  }
  for (const std::vector<int32_t>& ids : record.bubblesCollectedByNet)
    _NextNet().SetSyncData(*_gp->bubbleHandler, ids);
}

void ShootingLineSegment::_Claim() {
  for (const BubbleForCollecrt& touched : _touchingBubbles) touched.bubble->SetWaitForPlayerCollect(true);
}

BubblesCollectedByNet& ShootingLineSegment::_NextNet() {
  // Growing can move the entries, so a returned reference holds only until the next call.
  if (_netCount == _nets.size()) _nets.emplace_back();
  return _nets[_netCount++];
}

// Growing and shrinking

bool ShootingLineSegment::UpdateAnimLength(float totalLineLength, bool isShooting) {
  float from = lineLengthWhenSegmentLength0, to = lineLengthWhenSegmentLengthMax;
  bool isReached = totalLineLength > from, isPassed = isReached && totalLineLength >= to;
  bool isMoving = isReached && !isPassed;
  // Divides only while from < totalLineLength < to, so the divisor is above zero. With from 6, to
  // 9 and availableLength 3, a total of 7 draws 1.
  _SetLength(isMoving   ? availableLength * (totalLineLength - from) / (to - from)
             : isPassed ? availableLength
                        : 0);

  // exchange stands last, so the flag is set only when the hit is really shown: when growth is
  // complete, or else at the first call of the return.
  if (hitObstacle && (isPassed || !isShooting) && !std::exchange(_isHitShown, true))
    hitObstacle->DisplayGetHit();
  // _isCurrent still holds the previous call's state here, so the camera shakes on entry and not
  // at every step.
  if (isShooting && isMoving && !_isCurrent) _ShakeCamera();
  if (!isShooting && !isReached) GiveBubblesToLastSegment();
  _isCurrent = isMoving;
  return isMoving || (isLastSegment && totalLineLength >= to);
}

void ShootingLineSegment::_SetLength(float length) {
  if (length == lengthUsed) return;
  // Placement happens only on leaving length 0, and _Reset does not touch lengthUsed. A piece must
  // be back at 0, as after Hide, before it serves a new shot.
  if (lengthUsed == 0) {
    Place(line.myT, {startPos, _z}, angle);
    Place(_startEffectTO->myT(), {startPos, _z - 0.1f}, angle - 90);
  }
  lengthUsed = length;
  line.SetLength(length);
  _headPosT->SetLocalPosition(GetHeadPos());

  bool sparkles = length >= 0.001f;
  _startEffectTO->SetActive(sparkles);
  if (sparkles)
    _startEffectTO->Resume();
  else
    _startEffectTO->Pause();
}

Vector3 ShootingLineSegment::GetHeadPos() const {
  return {startPos + _direction * lengthUsed, _z};
}

// Toward the wall that it leaves.
void ShootingLineSegment::_ShakeCamera() const {
  if (startPos.x < Left)
    _gp->mainUI->ShakeCam2D(2);
  else if (startPos.x > Right)
    _gp->mainUI->ShakeCam2D(3);
  else if (startPos.y > Top)
    _gp->mainUI->ShakeCam2D(0);
}

bool ShootingLineSegment::GetLineList(float length, std::vector<Vector3>& points) const {
  // Open at the start and closed at the end, so a length of 9 belongs to the piece from 6 to 9 and
  // not to one that begins at 9.
  if (length <= lineLengthWhenSegmentLength0 || length > lineLengthWhenSegmentLengthMax) return false;
  const Vector2 way = _told.end - _told.start;
  const float drawn = std::min(std::min(length, _told.to) - _told.from, way.Length());
  points.emplace_back(_told.start, 0);
  points.emplace_back(_told.start + way.Normalized() * drawn, IsSplitLine ? -1 : 1);
  return true;
}

void ShootingLineSegment::DisplayStartExplodeEffect() {
  displayedStartExlodeEffect = true;
  Place(_startExplodeEffectTO->myT(), {startPos, _z - 0.1f}, angle);
  _startExplodeEffectTO->SetActive(true);
  _startExplodeEffectTO->Play();
}

void ShootingLineSegment::Hide() {
  _SetLength(0);
  _startExplodeEffectTO->SetActive(false);
}

// Its bubbles

void ShootingLineSegment::GetCanCollectBubble(const Collect& actionToCollectBubble) {
  for (BubbleForCollecrt& touched : _touchingBubbles) {
    // A bubble exactly at the head's length waits; StartReturn can still take it, since it does
    // not test the length.
    if (touched.isExploded || lengthUsed <= touched.lengthToStartPoint) continue;
    touched.StartExplode(*_gp);
    actionToCollectBubble(touched.bubble, *this);
  }
}

void ShootingLineSegment::StartReturn(const Collect& actionToCollectBubble) {
  displayedStartExlodeEffect = false;
  for (BubbleForCollecrt& touched : _touchingBubbles) {
    if (touched.isExploded) continue;
    touched.StartExplode(*_gp);
    actionToCollectBubble(touched.bubble, *this);
  }
}

void ShootingLineSegment::ParentCanCollectBubbles() {
  for (BubbleForCollecrt& touched : _touchingBubbles) {
    // The shrinking head picks up a bubble at 2.5 once lengthUsed is below 2.5.
    if (touched.isCollecteded || lengthUsed >= touched.lengthToStartPoint) continue;
    touched.StartCollect(_headPosT);
    // Points into _touchingBubbles, which must not be resized while this head or one further back
    // carries the entry.
    _carried.push_back(&touched);
  }
}

void ShootingLineSegment::GiveBubblesToLastSegment() {
  if (!_lastLineSegment) return;
  // The head can leave the piece in one step, so bubbles not yet picked up on the way are added
  // here.
  for (BubbleForCollecrt& touched : _touchingBubbles)
    if (!touched.isCollecteded) _carried.push_back(&touched);
  for (BubbleForCollecrt* carried : _carried) {
    carried->StartCollect(_lastLineSegment->_headPosT);
    // The parent hands these on in its turn, so they pass from head to head until a piece without
    // a parent keeps them.
    _lastLineSegment->_carried.push_back(carried);
  }
  _carried.clear();
}

void ShootingLineSegment::EndShoot() {
  // Bubbles carried for later pieces are ended by those pieces.
  for (BubbleForCollecrt& touched : _touchingBubbles) touched.EndShoot();
}

}  // namespace GP
