#pragma once

#include <array>

#include "battle/field/moves/JPConfig.h"
#include "battle/field/moves/PlayerEatBubbleHandler.h"
#include "foundation/numbers/SymbolicConstant.h"

namespace GP {

class Enemy;
class PlayerShooting_CircleClear;
struct EO_EndEatBubble;
struct EO_PlayerEndMove;

// The timed style, which is the usual one: the drag shot at drifting bubbles, with ten seconds from the first
// pull. Eating fills the gauge of the fever, in which the team attacks as fast as the player taps.
class PlayerEatBubbleHandler_JP final : public PlayerEatBubbleHandler {
 public:
  static constexpr float feverNeed = 100;
  static constexpr float feverTime = 5;

  static PlayerEatBubbleHandler* GetInstance();
  static PlayerEatBubbleHandler_JP* Current();  // null in another style, and before the first battle

  PlayerEatBubbleHandler_JP();
  ~PlayerEatBubbleHandler_JP() override;
  void Init(GPMainLogic* gp) override;
  void Destroy() override;

  void Start(Player* player, EndAction endAction) override;
  void StartFeverShoot(const StartShootData& overrideShootData) override;
  const StartShootData& GetStartShootData() override;
  void EndAfterCountDown() override;
  void RandomShoot();

  void SetFeverGage(float val);
  float GetFeverGage() const { return feverCurrent; }
  void EnterFever(float delay);  // the seconds of its opening
  void OnTapFeverButton();
  void EndFever(int32_t taps);  // its last attack follows
  bool isFeverPlaying() const { return isInFever || isInFeverEffect; }
  // What a player's attack adds up to in a fever with so many taps, before elements and skills.
  static Long FeverAttack(Long atk, int32_t taps);

  bool CountDownEnable = true;
  bool isOutTime = false;
  bool isInFever = false;        // the player taps
  bool isInFeverEffect = false;  // the last attack follows
  float feverCurrent = 0, feverTimeRemain = 0;

 private:
  static constexpr float _maxTime = 10;

  void _PrepareShoot() override;
  void _ResetWhenEnd() override;
  void _Update() override;
  void _UpdatePhase() override;

  void _OnStartMove();
  void _OnEndMove(const EO_PlayerEndMove& obj);
  void _OnStartShoot();
  void _OnEndEatBubble(const EO_EndEatBubble& obj);
  void _LetBubblesDrift();
  void _CheckWeight();
  void _StopCountDown();
  void _OfferFever(bool canPress);
  void _ShowFeverGage();

  void _OnFieldCleared(BubbleList& bubbles, int32_t, int32_t);
  int32_t _NextLivingPlayer(int32_t index) const;
  void _PlayFeverAtk(int32_t index, int32_t num, int32_t divider);
  void _UpdateFever();
  void _StartCutIn();
  void _FeverLastAtack();
  void _DealFeverDamage(Enemy* enemy);
  void _EndFeverEffect();

  float _remainTime = _maxTime;
  bool _countDown = false;

  std::unique_ptr<PlayerShooting_CircleClear> _playerShootingCircle;
  bool _lastFeverAtk = false;  // the shot is a replayed fever
  bool _feverTapEnable = false;
  int32_t _feverTapCount = 0;
  int32_t _feverPlayerIndex = -1;  // who attacks at the next tap
  std::array<bool, SymbolicConstant::MaxNumPlayer> _isFeverPlayerAnimActive{};
};

}  // namespace GP
