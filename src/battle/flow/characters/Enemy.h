#pragma once

#include <map>
#include <memory>
#include <vector>

#include "battle/flow/characters/Character.h"
#include "battle/skills/core/MaxLong.h"

namespace engine {
class Routine;
class Tween;
}  // namespace engine
namespace Gorsefin {
class EnemyAction;
struct EnemyActionCache;
}  // namespace Gorsefin

namespace GP {

class EnemyActiveSkills;
class EnemyAI;
class EnemyIconAnim;
class EnemyPassiveSkills;
class EnemyStatuses;
class EO_EnemyTakeDmg;
class Player;
class SpineMonster;
struct GPEnemyData;

// An enemy of the current wave. In each of its turns its script chooses a normal attack or one of its skills.
class Enemy : public Character {
 public:
  using ActionCache = std::map<int32_t, Gorsefin::EnemyActionCache>;

  Enemy(GPMainLogic* gp_, GPEnemyData* data);
  ~Enemy() override;

  void Init() override;
  void Enable();
  void Disable() override;
  void Destroy() override;

  int32_t wave() const;

  // The turn.
  void StartTurn(bool isAfterSkillUsed) override;
  bool willUseSkill(int32_t turn);  // the script then keeps to its answer
  const ActionCache& GetEnemyActionCache() const;
  void SetEnemyActionCache(ActionCache cache);
  // One value for each target. A fallen enemy, and one in an ending battle, doesn't call `endAction`.
  void Attack(std::vector<Player*> targets, std::vector<Long> atkVal, TakeDmgType enemyAtkType,
              int32_t overrideElement, engine::Action<> endAction, bool playAnim);

  // Damage and healing.
  EO_EnemyTakeDmg& CalcDmg(Character* attacker, Long atkValue, TakeDmgType atkType, int32_t overrideElement,
                           DmgEffectType effectType, DmgTextType textType);
  // Without `callDie` it falls only at the turn's end.
  void TakeDmg(EO_EnemyTakeDmg& record, bool callDie, bool instantDeath);
  void CalcAndApplyDmg(Character* attacker, Long atkValue, TakeDmgType atkType, int32_t overrideElement,
                       DmgEffectType effectType, DmgTextType textType) override;
  // Fells it, whatever the damage.
  void CalcAndApplyDmgTutorial(Character* attacker, Long atkValue, TakeDmgType atkType,
                               int32_t overrideElement, DmgEffectType effectType,
                               DmgTextType textType) override;
  void PlayMiss() override;
  void Heal(Long healVal) override;
  void ModifyCurrentHP(Long newValue) override;
  void ModifyCurrentMP(Long MPVal) override;
  void ModifyMPWithEffect(Long modifyVal) override;
  engine::Routine Die();

  // For the fever it stands in front of the field.
  void MoveToFront();
  void MoveToBack();

  void SaveSyncData(CharacterSyncData& data) override;
  void RestoreSyncData(const CharacterSyncData& data, bool isCheckError) override;

  std::unique_ptr<EnemyStatuses> statuses;
  std::shared_ptr<EnemyActiveSkills> activeSkills;
  std::shared_ptr<EnemyPassiveSkills> passiveSkills;
  std::unique_ptr<EnemyAI> ai;
  MaxLong _numEatBubbleBeforeAtk{1};  // skills add to it; the turn doesn't ask
  int32_t enemyTurn = 0;              // how often its script was asked

  std::unique_ptr<SpineMonster> spineMonster;
  EnemyIconAnim* enemyIconAnim = nullptr;  // of the battle's `playerIconsAnim`
  engine::Vector3 atkPos3D;                // where hits land

 private:
  void _AddShadow();
  int32_t _AskScript(int32_t turn);
  void _NormalAttack();
  void _UseActiveSkill();
  void _EndProcessTurn();
  engine::Routine _EndTurnLogic();
  void _ShakeCamera();
  engine::Vector3 _TextPosition(float spread) const;

  std::unique_ptr<Gorsefin::EnemyAction> _enemyAction;
  int32_t _enemyActionNo = 0;  // of this turn: 0 a normal attack, n its n-th skill
  engine::Vector3 _caminiPos;
  engine::Ref<engine::Tween> _hitCamShake;
};

}  // namespace GP
