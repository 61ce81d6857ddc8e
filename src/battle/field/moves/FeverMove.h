#pragma once

#include <array>

#include "battle/field/moves/PlayerEatBubbleHandler.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "foundation/objects/Answer.h"

namespace GP {

class PlayerShooting_CircleClear;
struct EO_EndEatBubble;

// How far a fever is.
enum class FeverPhase : uint8_t {
  None,      // the gauge fills
  Offered,   // it is full, and takes a tap in place of the aim for which a move waits
  Clearing,  // the field is emptied, and taps don't count yet
  Tapping,
  Closing,  // the last attack follows, and ends the move
};

// The drag shot with a fever. Eating fills a gauge. Who taps the full one, instead of aiming, clears the
// field, and the team attacks as fast as the player taps.
class FeverMove : public PlayerEatBubbleHandler {
  bool _IsInFever() const { return _fever == FeverPhase::Clearing || _fever == FeverPhase::Tapping; }
  bool _IsInFeverEffect() const { return _fever == FeverPhase::Closing; }

 public:
  static constexpr float feverNeed = 100;
  static constexpr float feverTime = 5;

  FeverMove();
  ~FeverMove() override;
  void Init(GPMainLogic* gp) override;
  void Destroy() override;

  void Start(Player* player, EndAction endAction) override;
  void StartFeverShoot(const StartShootData& overrideShootData) override;
  const StartShootData& GetStartShootData() override;

  void SetFeverGage(float val);
  float GetFeverGage() const { return feverCurrent; }
  // `delay` is the seconds of its opening. False, and nothing happens, unless a move waits for its aim.
  virtual bool EnterFever(float delay);
  bool IsRushButtonOpen() const;
  void OnTapFeverButton();
  void EndFever(int32_t taps);  // its last attack follows
  bool isFeverPlaying() const { return _fever >= FeverPhase::Clearing; }
  // What a player's attack adds up to in a fever with so many taps, before elements and skills.
  static Long FeverAttack(Long atk, int32_t taps);

  const Answer<&FeverMove::_IsInFever> isInFever{this};              // the player taps
  const Answer<&FeverMove::_IsInFeverEffect> isInFeverEffect{this};  // the last attack follows
  float feverCurrent = 0, feverTimeRemain = 0;

 protected:
  void _PrepareShoot() override;
  void _ResetWhenEnd() override;
  void _Update() override;
  void _UpdatePhase() override;
  void _EarnFever(const EO_EndEatBubble& eaten);

 private:
  void _OfferFever();
  void _ShowFeverGage();
  void _OnFieldCleared(BubbleList& bubbles, int32_t, int32_t);
  int32_t _NextLivingPlayer(int32_t index) const;
  void _PlayFeverAtk(int32_t index, int32_t num, int32_t divider);
  void _UpdateFever();
  void _PlayCutIn();
  void _LastAttack();
  void _LandAttack();
  void _DealFeverDamage();

  FeverPhase _fever = FeverPhase::None;
  int32_t _feverTapCount = 0;
  int32_t _feverPlayerIndex = -1;  // who attacks at the next tap
  std::array<bool, SymbolicConstant::MaxNumPlayer> _isFeverPlayerAnimActive{};

  std::unique_ptr<PlayerShooting_CircleClear> _playerShootingCircle;
  bool _lastFeverAtk = false;  // the shot is a replayed fever
};

}  // namespace GP
