#pragma once

#include "battle/skills/statuses/StatusOutcomes.h"

namespace engine {
class SceneObject;
}

// A boss's shield is three outcomes around one condition, which says that it still stands: the cut of the
// damage, the icon that tells how to break it, and its picture. An enemy's turn puts it up again.
namespace GP {

// Keeps the icon on every enemy while the shield stands. Its record has the condition, for all three.
class SO_AddShieldStatus : public WholeListGiver {
 public:
  // The number and the element, which may be none, have read their arguments as parts of the condition. Kind,
  // size and `isBound` choose the sprites, unless an override other than -1 does.
  SO_AddShieldStatus(int32_t statusID, Value textNum, Value textElement, BubbleType bubbleType,
                     BubbleSize bubbleSize, bool isBound, int32_t overrideMainTexID,
                     int32_t overrideAdditionalTexID, int32_t overrideLowerLeftTex);

  void SaveSyncData(SyncData& data) override;
  void RestoreSyncData(SyncData& data) override;

 private:
  void _Enable() override;
  virtual bool _IsBroken() { return !IsSkillConditionMet(); }
  void _AddStatus();
  void _Dress(StatusIconInfo& icon) const;
  std::pair<int32_t, int32_t> _ChooseSprites() const;

  Value _textNum, _textElement;
  BubbleType _bubbleType;
  BubbleSize _bubbleSize;
  bool _isBound;
  int32_t _overrideMainTexID, _overrideAdditionalTexID, _overrideLowerLeftTex;
};

// The same for a condition which says that it is broken.
class SO_AddShieldStatus2 : public SO_AddShieldStatus {
 public:
  SO_AddShieldStatus2(int32_t statusID, Value textNum, Value textElement, BubbleType bubbleType,
                      BubbleSize bubbleSize, bool isBound)
      : SO_AddShieldStatus(statusID, std::move(textNum), std::move(textElement), bubbleType, bubbleSize,
                           isBound, -1, -1, -1) {}

 private:
  bool _IsBroken() override { return IsSkillConditionMet(); }
};

// The picture. It sparks at hits while the condition's answer is `isInverse`.
class SO_EnemyShieldEffect : public SkillOutcome {
 public:
  explicit SO_EnemyShieldEffect(bool isInverse) : _isInverse(isInverse) {}

  void Preload(bool isPlayer) override;
  void RestoreSyncData(SyncData& data) override;

 private:
  void _Init() override;
  void _Enable() override;
  void _Destroy() override;
  void _HideIfBroken();

  bool _isInverse;
  bool _isHidden = false;
};

// Another kind of shield: a status and a picture for as long as a guarding gem lies on the field. The status
// reads on behind the two arguments of the gems' spawner.
class SO_ReduceDmgGem : public StatusGiver {
 public:
  using StatusGiver::StatusGiver;
  void SetParam(SkillArgsData& args) override;
  void Preload(bool isPlayer) override;

 private:
  void _Init() override;
  void _Enable() override;
  void _Destroy() override;
  void _CheckHasGem();
  void _ShowShield(bool isShown);

  engine::Ref<engine::SceneObject> _effectGO;
};

}  // namespace GP
