/*
 * Captures the bubbles of a circle, or of the whole field, and brings them to the player without
 * drawing a line. InitShoot fixes both ends of the flight and the list of bubbles, and StartEatAni
 * hands that list to the net handler, so InitShoot has to come first. When the net is done,
 * _StartReturn ties the bubbles to _myT, which an animation moves from the circle to the player.
 * At the end of the flight the owning class passes the bubbles to its end action.
 */
#include "battle/field/shot/PlayerShooting_Circle.h"

#include <numbers>

#include "app/sound/SoundManager.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/moves/StartMoveHint.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/presentation/texts/ComboText.h"
#include "foundation/events/Ani.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "foundation/objects/GPObjs.h"

using engine::Vector2;
using engine::Vector3;

namespace GP {

void ShootingLineSegment_Circle::Init(GPMainLogic* gp) {
  _gp = gp;
  _myT = engine::SceneObject::Create("Capture", GPObjs::myT());
  _circleHandler.Init(gp);
  _lineReturnAnim = std::make_shared<CurveAni>();
  _lineReturnAnim->CreateEnd({this, &ShootingLineSegment_Circle::_EndShoot});
}

void ShootingLineSegment_Circle::Destroy() {
  _circleHandler.Destroy();
  _lineReturnAnim->Pause();
}

void ShootingLineSegment_Circle::InitShoot(Vector2 startPos, Vector3 circlePos, float circleRadius,
                                           bool clearAll) {
  _fromPos = circlePos;
  _toPos = {startPos, circlePos.z};
  // Puts _myT back on the circle, which works only once _fromPos is set.
  _SetLength(0);
  _touchingBubblesOrigin.clear();
  _gp->bubbleHandler->ResetIsWaitForPlayerCollect();
  if (clearAll) {
    _circleHandler.SetCanCollectAllBubbles(circleRadius, _touchingBubblesOrigin);
  } else {
    // The colliders are on just for the circle query; the other branch does without them.
    _gp->bubbleHandler->EnableColliders();
    _circleHandler.GetCanCollectBubbles(circlePos.xy(), circleRadius, _touchingBubblesOrigin);
    _gp->bubbleHandler->DisableColliders();
  }
  _touchingBubbles.clear();
  for (Bubble* bubble : _touchingBubblesOrigin) _touchingBubbles.push_back({bubble});
}

void ShootingLineSegment_Circle::StartEatAni(engine::Action<> onGathered, engine::Action<> onHome) {
  _onGathered = std::move(onGathered);
  _onHome = std::move(onHome);
  _circleHandler.StartCollect(_fromPos, _touchingBubblesOrigin,
                              {this, &ShootingLineSegment_Circle::_StartReturn});
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_2036, false);
}

void ShootingLineSegment_Circle::_StartReturn() {
  _onGathered();
  for (BubbleForCollecrt& touched : _touchingBubbles) {
    touched.StartExplode(*_gp);
    touched.StartCollect(_myT);
  }
  // A tenth of a second per unit of distance, so 5 units take 0.5 s. The floor keeps the duration
  // above zero when both ends coincide.
  float seconds = std::max(Distance(_fromPos, _toPos) * 0.1f, 0.001f);
  _lineReturnAnim->Init({this, &ShootingLineSegment_Circle::_SetLength}, seconds, 0, 1)->Play();
}

void ShootingLineSegment_Circle::_SetLength(float normalizedLength) {
  _myT->SetPosition(engine::Lerp(_fromPos, _toPos, normalizedLength));
}

void ShootingLineSegment_Circle::_EndShoot() {
  for (BubbleForCollecrt& touched : _touchingBubbles) touched.EndShoot();
  SoundManager::GetInstance()->StopSoundEffect(SfxId::SE_2036);
  // The member is emptied before the call, so a callback that starts the next capture can set
  // _onHome without having it wiped.
  std::exchange(_onHome, {})();
}

void PlayerShooting_Circle::Init(GPMainLogic* gp) {
  _gp = gp;
  _lineSegments.Init(gp);
}

void PlayerShooting_Circle::StartShoot(const StartMoveHint_Circle& circle,
                                       const StartMoveHint_Circle* skillCicle, Vector2 startPos,
                                       bool clearCollectedBubbles, EndAction endAction) {
  _endShootAction = std::move(endAction);
  // Without the clear, _EndShoot appends to earlier captures, and the end action receives them
  // together.
  if (clearCollectedBubbles) _collectedBubbles.clear();
  skillPercent = 0;
  if (skillCicle) {
    float apart = Distance(circle.GetPos().xy(), skillCicle->GetPos().xy());
    float share = CalcIntersectingArea(circle.radius(), skillCicle->radius(), apart) /
                  (circle.radius() * circle.radius() * std::numbers::pi_v<float>);
    // Circles too far apart give NaN, which fails both comparisons and leaves the 0 from above.
    if (share >= 0 && share <= 1) skillPercent = share;
  }
  _lineSegments.InitShoot(startPos, circle.GetPos(), circle.radius(), false);
  _lineSegments.StartEatAni({this, &PlayerShooting_Circle::_StartReturn},
                            {this, &PlayerShooting_Circle::_EndShoot});
  if (skillPercent > 0)
    _gp->playerTeam->skillTextHandler->DisplaySkillPercent(skillPercent, circle.GetPos().xy());
}

// Two sectors, less the two triangles between the middles and the crossings.
float PlayerShooting_Circle::CalcIntersectingArea(float r1, float r2, float d) {
  // acos gives half the sector's angle, and that times r squared is the area of the whole sector.
  auto sector = [d](double r, double other) {
    return std::acos((r * r + double{d} * d - other * other) / (2 * d * r)) * r * r;
  };
  // Heron's formula gives one triangle, hence the factor 2. Two circles of radius 1 at distance 1
  // give 2.094 - 0.866 = 1.228, a share of 0.39.
  double s = (double{r1} + r2 + d) / 2;
  return static_cast<float>(sector(r1, r2) + sector(r2, r1) -
                            2 * std::sqrt(s * (s - r1) * (s - r2) * (s - d)));
}

void PlayerShooting_Circle::_StartReturn() {
  // Tests the same value as StartShoot did, so skillPercent must not change while the net gathers,
  // or the text could be left standing.
  if (skillPercent > 0) _gp->playerTeam->skillTextHandler->EndDisplayPercent();
}

void PlayerShooting_Circle::_EndShoot() {
  const BubbleList& caught = _lineSegments.bubbles();
  _collectedBubbles.insert(_collectedBubbles.end(), caught.begin(), caught.end());
  std::exchange(_endShootAction, {})(_collectedBubbles, skillPercent);
}

void PlayerShooting_CircleClear::StartShootClearAll(Vector3 startPos, EndAction endAction) {
  _endShootAction = std::move(endAction);
  _lineSegments.InitShoot(
      startPos.xy(), {SymbolicConstant::bubbleAreaX, SymbolicConstant::bubbleAreaY, startPos.z}, 1.5f, true);
  _lineSegments.StartEatAni({}, {this, &PlayerShooting_CircleClear::_EndShoot});
}

void PlayerShooting_CircleClear::_EndShoot() {
  // Replaces the list, whereas PlayerShooting_Circle adds to it.
  _collectedBubbles = _lineSegments.bubbles();
  std::exchange(_endShootAction, {})(_collectedBubbles, 0, 0);
}

}  // namespace GP
