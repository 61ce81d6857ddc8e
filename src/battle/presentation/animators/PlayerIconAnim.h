#pragma once

#include "battle/presentation/animators/AnimWrapper.h"
#include "foundation/events/MyEvent.h"

class GPEffect;
enum class GPEffectType : int32_t;

namespace GP {

class Player;
class PlayerIconAnim;

// What the clips say of a player's card. These values are its look at rest.
struct PlayerIconPose {
  float cutinMaskAlpha = 0;
  float iconLightPos = 0.6f, elementIconLightPos = 0.6f;  // a light crosses it on the way to −0.1
  engine::Vector2 scale{1, 1};
  engine::Vector2 pos;      // of the card, and sideways of its panel
  engine::Vector2 iconPos;  // of the card alone, which rises by 0.2 at most
  engine::Color faceColor, borderColor;
  float faceFlash = 0, borderFlash = 0, greyValue = 0;
  float currentBorderValue = 0;  // 1 shows the bright border, which alone flashes and turns grey
  // The card's echo.
  engine::Vector2 dummyPos, dummyScale{1, 1};
  engine::Color dymmyColor;
  float dummyFlash = 0;
  // The figure that attacks.
  engine::Vector2 spineCutinPos, spineCutinScale{1, 1};
  engine::Color spineCutinColor{1, 1, 1, 0};
};

// Shows a player's pose, and does what the events of the clips ask for.
class PlayerIconAnimatorInterface : public AnimInterfaceParent, public PlayerIconPose {
 public:
  static const engine::ClassInfo& Class();

  void Init(Player* player);
  void ResetPose();

  void StartAnim() { SetEnabled(true); }
  void EndAnim() { SetEnabled(false); }
  void SetDummyActive();
  void SetDummyInActive();
  void PlayPlayerNormalEffect();
  void PlayPlayerNormalEffectB();
  void PlayResurrectEffect();
  void PlaySkillFightEffect();
  void PlayPlayerElementIconEffect();
  void PlayPlayerSkillFireEffect();
  void PlayActiveCutin();
  void PlayCutinAtkAnim();
  void PlayNormShootingEffect();
  void SetSkillIconActive();
  void SetSkillIconInActive();
  void DisableAnim(int layerIndex) override;

  void OnLateUpdate() override;

 private:
  engine::Ref<Player> _player;
  engine::Vector3 _barOriPos;
  float _lastCutinAlpha = 0;
};

// The clips of a player's card, on layer 0, and of its skill button, on layer 1.
class PlayerIconAnim : public AnimWrapper {
 public:
  void Init(Player* player, engine::Ref<engine::SceneObject> parentT);

  void PlayToCurrent() { _PlayOnIcon("PlayerToCurrent"); }
  void PlayToNonCurrent() { _PlayOnIcon("PlayerToNonCurrent"); }
  void PlayTakeDmg() { _PlayOnIcon("PlayerBeHitAnim"); }
  void PlayAtk() { _PlayOnIcon("PlayerAtkAnim"); }
  void PlayFeverAtk() { _PlayOnIcon("PlayerFeverAtkAnim"); }
  void PlayDie() { _PlayOnIcon("PlayerDieAnim"); }
  void PlayResurrect() { _PlayOnIcon("playerResurrectAnim"); }
  void PlaySkillCharge() { _PlayOnIcon("PlayerSkillChargeAnim"); }
  void PlayUseActiveSkill() { _PlayOnIcon("PlayerUseActiveSkillAnim"); }
  void PlayTestingAnim(int32_t num) { _PlayOnIcon("testAnimation" + std::to_string(num)); }
  void PlayShowSkillIcon() { _PlayOnSkillIcon("skillIconShowAnim"); }
  void PlayHideSkillIcon() { _PlayOnSkillIcon("skillIconHideAnim"); }

  // The animator rests when neither layer has anything to play.
  void DisableLayer1();
  void DisableLayer2();
  void EndSkillCharge() { _Rest(); }

  // The flames around a card whose skill is at work.
  void PlayPlayerSkillFireEffect();
  void UnPlayPlayerSkillFireEffect();

  engine::Ref<PlayerIconAnimatorInterface> animatorInterface;
  MyEvent<> endNormShootCallOnceEvent{1};  // runs, and is emptied, when an attack's clip reaches its shot

 private:
  void _PlayOnIcon(std::string_view state);
  void _PlayOnSkillIcon(std::string_view state);

  engine::Ref<Player> _player;
  engine::Ref<GPEffect> _playerSkillFireEffect;
  bool _isLayer1Disabled = true, _isLayer2Disabled = true;
};

}  // namespace GP
