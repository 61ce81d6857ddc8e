#pragma once

#include <memory>
#include <vector>

#include "battle/field/bubbles/BubbleData.h"
#include "battle/flow/characters/Character.h"

struct CatcherData;
class DialogHandler;
enum class GPEffectType : int32_t;
namespace engine {
class Routine;
class SceneObject;
}  // namespace engine

namespace GP {

class Enemy;
class EO_PlayerTakeDmg;
class PlayerActSkills;
class PlayerAtkIDHandler;
class PlayerIcon;
class PlayerIconAnim;
class PlayerPassiveSkills;
class PlayerSpineMonsterEffect;
class PlayerStatus;
class PlayerStatuses;
class PlayerUI;
struct GPPlayerData;

// A character of the player's team.
//
// Player.cpp has its life: set-up, damage, healing, fall and rise. PlayerTurn.cpp turns eaten bubbles into
// MP, healing and an attack. PlayerSkill.cpp has the active skill from the tap to its end.
class Player : public Character {
 public:
  Player(GPMainLogic* gp_, GPPlayerData* data);
  ~Player() override;

  void Init() override;
  void SetAnimGO(PlayerIconAnim* anim) { playerIconAnim = anim; }
  void SetIsLocalPlayerStatus();  // grey when another device plays it
  void Enable();
  void Disable() override;
  void Destroy() override;

  int32_t arrayIndex() const;  // in the team, without the gaps of empty slots
  int32_t maxResurrectTime() const;
  const CatcherData* GetCatcher() const;  // null without one

  // The turn.
  void StartTurn(bool isAfterSkillUsed) override;
  void ProcessMP(Bubbles bubbles);
  bool IsBlockPlayerAction() const { return isDead; }
  // One hit for each value. A fallen player, and one in an ending battle, doesn't call `endAction`.
  void Attack(Enemy* target, std::vector<Long> atkValue, TakeDmgType atkType, int32_t overrideElement,
              engine::Action<> endAction);
  void PlayAtkEffect();
  void PlayAtkEffect(int32_t num, int32_t divider);  // a rush, with a sound for every `divider`-th shot

  // The active skill.
  bool CanUseActiveSkill() const { return _currentCDRemain <= 0; }
  bool IsUseSkillThisRound() const { return _usedSkillIDThisRound != 0; }
  void ModifyCurrentCD(Long newValue);
  void ButtonClicked();
  void ShowSkillUsePopup();
  void HideSkillUsePopup();
  void UseActiveSkill();
  // Only the first player's counts: the next turn follows a skill, so no cool-down falls.
  bool isUsingActiveSkill_ForCoolTime() const { return _isUsingActiveSkill; }
  void SetIsUsingActiveSkill_ForCoolTime(bool value);

  // Damage and healing.
  EO_PlayerTakeDmg& CalcDmg(Character* attacker, Long atkValue, TakeDmgType atkType, int32_t overrideElement,
                            DmgEffectType effectType, DmgTextType textType);
  void TakeDmg(EO_PlayerTakeDmg& record, bool playEffect);
  void CalcAndApplyDmg(Character* attacker, Long atkValue, TakeDmgType atkType, int32_t overrideElement,
                       DmgEffectType effectType, DmgTextType textType) override;
  // The same, but 1 HP is left.
  void CalcDamageSpot(Character* attacker, Long atkValue, TakeDmgType atkType, int32_t overrideElement,
                      DmgEffectType effectType, DmgTextType textType);
  void AddBurn(Player* target);
  void PlayMiss() override;
  void Heal(Long healVal) override;
  void ModifyCurrentHP(Long newValue) override;
  void ModifyCurrentMP(Long MPVal) override;
  void ModifyMPWithEffect(Long modifyVal) override;
  void hpBarChangeTo(float value);

  void Die(bool isRestore);
  void Resurrect();
  void Heal2();  // all HP, and the skill is ready

  void SaveSyncData(CharacterSyncData& data) override;
  void RestoreSyncData(const CharacterSyncData& data, bool isCheckError) override;

  ManagedLong maxResurrectTimeManager;
  std::unique_ptr<PlayerStatuses> statuses;
  std::shared_ptr<PlayerPassiveSkills> passiveSkills;
  std::shared_ptr<PlayerActSkills> activeSkills;  // the first is the one it uses
  bool isUsingActiveSkill = false;

  engine::Ref<engine::SceneObject> myT;
  engine::Color oriColor{1, 1, 1, 1};  // tints its face and its panel
  std::unique_ptr<PlayerIcon> playerIcon;
  std::unique_ptr<PlayerUI> ui;
  std::unique_ptr<PlayerSpineMonsterEffect> spineMonsterEffect;
  PlayerIconAnim* playerIconAnim = nullptr;  // one of the battle's `playerIconsAnim`

 private:
  void _ProcessTurn(Bubbles bubbles, bool isAllClear);
  void _StartAttack(int32_t multiplier, int32_t divider);
  engine::Routine _Attack(engine::Ref<Enemy> target, std::vector<Long> atkValue, TakeDmgType atkType,
                          int32_t overrideElement, engine::Action<> endAction);
  void Attack2(Enemy* target, Long value, TakeDmgType atkType, int32_t overrideElement,
               engine::Action<> endAction, bool callDie);
  void _Shoot(float flightTime, GPEffectType hitEffect);
  engine::Routine _Rush(int32_t num, int32_t divider);
  void _EndProcessTurn();
  engine::Routine _EndTurnLogic();
  void _HoldEndTurn(double seconds);
  void _UnlockEndTurn();

  bool _IsSkillOffered() const;
  bool _MayUseSkill() const;
  void _SetPopupOpen(bool open);
  void _UseActiveSkillAfterCutin();
  void _EndUseActiveSkill();
  void _ShowSkillReady(bool isRestore);

  void _OnStatusChanged(PlayerStatus* status);
  void _ShowAlive();
  void _ShowDead();
  engine::Vector3 _TextPosition(float depth) const;
  void _hpBarChangeToInstantly(float value);

  std::unique_ptr<PlayerAtkIDHandler> _playerAtkIDHandler;
  std::shared_ptr<DialogHandler> _skillUseDialogHandler;
  Long _dmgDealThisRound;
  double _nextCanPlayDmgEnemyEffectTime = 0;
  int32_t _numComboThisRound = 0, _usedSkillIDThisRound = 0;
  int32_t _dieTimePassed = 0;
  bool _isUsingActiveSkill = false, _isPopupSkillUse = false;
};

}  // namespace GP
