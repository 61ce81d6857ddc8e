#pragma once

#include "battle/field/bubbles/NetBubbleHandler.h"
#include "battle/field/shot/BubbleForCollecrt.h"

class CurveAni;

// Shots without a line: a net gathers the bubbles of a circle, and they fly to the player.
namespace GP {

class StartMoveHint_Circle;

// One such capture, from the net to the end of the flight.
class ShootingLineSegment_Circle : public engine::Owner {
 public:
  void Init(GPMainLogic* gp);
  void Destroy();  // nobody is told any more

  // Claims the bubbles of the circle, or with `clearAll` every one.
  void InitShoot(engine::Vector2 startPos, engine::Vector3 circlePos, float circleRadius, bool clearAll);
  void StartEatAni(engine::Action<> onGathered, engine::Action<> onHome);
  const BubbleList& bubbles() const { return _touchingBubblesOrigin; }

 private:
  void _StartReturn();
  void _SetLength(float normalizedLength);
  void _EndShoot();

  GPMainLogic* _gp = nullptr;
  engine::Ref<engine::SceneObject> _myT;
  NetBubbleHandler_Circle _circleHandler;
  std::shared_ptr<CurveAni> _lineReturnAnim;
  engine::Vector3 _fromPos, _toPos;
  BubbleList _touchingBubblesOrigin;
  std::vector<BubbleForCollecrt> _touchingBubbles;
  engine::Action<> _onGathered, _onHome;
};

// The capture of the circle styles.
class PlayerShooting_Circle : public engine::Owner {
 public:
  // The bubbles of this turn's captures, and `skillPercent`.
  using EndAction = engine::Action<BubbleList&, float>;

  void Init(GPMainLogic* gp);
  void Destroy() { _lineSegments.Destroy(); }
  void StartShoot(const StartMoveHint_Circle& circle, const StartMoveHint_Circle* skillCicle,
                  engine::Vector2 startPos, bool clearCollectedBubbles, EndAction endAction);

  // Of two circles whose middles lie `d` apart. Not a number unless their edges cross.
  static float CalcIntersectingArea(float r1, float r2, float d);

  float skillPercent = 0;  // how much of the circle the skill's circle covers, 0 to 1

 private:
  void _StartReturn();
  void _EndShoot();

  GPMainLogic* _gp = nullptr;
  ShootingLineSegment_Circle _lineSegments;
  BubbleList _collectedBubbles;
  EndAction _endShootAction;
};

// The capture of a fever, which takes the whole field.
class PlayerShooting_CircleClear : public engine::Owner {
 public:
  using EndAction = engine::Action<BubbleList&, int32_t, int32_t>;  // as that of a line, which hit no block

  void Init(GPMainLogic* gp) { _lineSegments.Init(gp); }
  void Destroy() { _lineSegments.Destroy(); }
  void StartShootClearAll(engine::Vector3 startPos, EndAction endAction);

 private:
  void _EndShoot();

  ShootingLineSegment_Circle _lineSegments;
  BubbleList _collectedBubbles;
  EndAction _endShootAction;
};

}  // namespace GP
