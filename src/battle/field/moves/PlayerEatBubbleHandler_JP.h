#pragma once

#include "battle/field/moves/FeverMove.h"
#include "battle/field/moves/JPConfig.h"

namespace GP {

struct EO_PlayerEndMove;

// The timed style, which is the usual one: the drag shot at drifting bubbles, with ten seconds from the first
// pull, and with the fever.
class PlayerEatBubbleHandler_JP final : public FeverMove {
 public:
  static PlayerEatBubbleHandler* GetInstance();
  static PlayerEatBubbleHandler_JP* Current();  // null in another style, and before the first battle

  void Start(Player* player, EndAction endAction) override;
  bool EnterFever(float delay) override;
  void EndAfterCountDown() override;
  void RandomShoot();

  bool CountDownEnable = true;
  bool isOutTime = false;

 private:
  static constexpr float _maxTime = 10;

  void _PrepareShoot() override;
  void _ResetWhenEnd() override;
  void _Update() override;
  void _UpdatePhase() override;

  void _OnStartMove();
  void _OnEndMove(const EO_PlayerEndMove& obj);
  void _OnEndEatBubble(const EO_EndEatBubble& obj);
  void _LetBubblesDrift();
  void _CheckWeight();
  void _StopCountDown();

  float _remainTime = _maxTime;
  bool _countDown = false;
};

}  // namespace GP
