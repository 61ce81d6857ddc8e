#pragma once

#include "battle/field/moves/PlayerEatBubbleHandler.h"

// The styles in which the player places a circle and gets what lies in it.
namespace GP {

class PlayerShooting_Circle;
class StartMoveHint_Circle;

// What both share.
class PlayerEatBubbleHandler_CircleBase : public PlayerEatBubbleHandler {
 public:
  static constexpr float CircleRadius = 0.6397236f;

  PlayerEatBubbleHandler_CircleBase();
  ~PlayerEatBubbleHandler_CircleBase() override;
  void Init(GPMainLogic* gp) override;
  void Destroy() override;
  void Start(Player* player, EndAction endAction) override;

  const StartMoveHint_Circle& circle() const { return *_circleMoveHint; }

 protected:
  void _PrepareShoot() override;
  void _ResetWhenEnd() override;
  void _Capture(const StartMoveHint_Circle* skillCircle, bool clearCollectedBubbles);
  virtual void _OnEndShot(BubbleList& obj, float skillPercent) = 0;

  std::unique_ptr<StartMoveHint_Circle> _circleMoveHint;

 private:
  std::unique_ptr<PlayerShooting_Circle> _playerShootingCircle;
};

// A tap stops the circle on its orbit, a second one stops another. If they overlap well, the skill fires too.
class PlayerEatBubbleHandler_Circle final : public PlayerEatBubbleHandler_CircleBase {
 public:
  static PlayerEatBubbleHandler* GetInstance();

  PlayerEatBubbleHandler_Circle();
  ~PlayerEatBubbleHandler_Circle() override;
  void Init(GPMainLogic* gp) override;

  const StartMoveHint_Circle& skillCircle() const { return *_circleSkillHint; }

  bool lastShootSkill = false;  // a capture waits to be eaten after the skill

 private:
  void _PrepareShoot() override;
  void _ResetWhenEnd() override;
  void _CancelDrag() override;
  void _Update() override;
  void _OnEndShot(BubbleList& obj, float skillPercent) override;

  std::unique_ptr<StartMoveHint_Circle> _circleSkillHint;
  BubbleList* _lastShootResult = nullptr;  // the capture's own list
  size_t _numEatenBeforeSkill = 0;
};

// The circle follows the finger and captures when it lets go; who holds on too long gets nothing. Enough
// bubbles start a fever of free catches.
class PlayerEatBubbleHandler_CircleKX final : public PlayerEatBubbleHandler_CircleBase {
 public:
  static constexpr float feverNeed = 20, feverTime = 10;
  static constexpr float fBig = 2, fSmall = 1;        // fever points
  static constexpr float wBig = 0, wSmall = 0;        // weights
  static constexpr float feverCreateBubbleCount = 2;  // in a second

  static PlayerEatBubbleHandler* GetInstance();

  void Init(GPMainLogic* gp) override;
  void Start(Player* player, EndAction endAction) override;

  BubbleList fishingBubbles;  // of this turn
  bool isInFever = false;
  float feverCurrent = 0, feverTimeRemain = 0, feverCreateRemain = 0;

 private:
  static constexpr float _maxWeightOrigin = 30, _weightSpeed = 5;

  void _PrepareShoot() override;
  void _ResetWhenEnd() override;
  void _Update() override;
  void _CancelDrag() override;
  void _OnEndShot(BubbleList& obj, float skillPercent) override;
  void _WaitForCatch();
  void _BeginCatch();
  void _MoveCircleToFinger();
  void _Follow();
  void _StartShoot();
  void _CheckWeight();
  void _PrepareFever();
  void _UpdateFever();
  void _EndFever();
  void _EmptyFeverBars();

  float _totalWeight = 0, _maxWeight = 0;
  bool _isCatchOfFever = false;  // one that began in a fever is on its way
};

}  // namespace GP
