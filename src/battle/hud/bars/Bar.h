#pragma once

#include <memory>
#include <vector>

#include "render2d/sprites/TexObj.h"

class Ani;

// What the battle's gauges have in common: quads below one object, and a fill that follows a value from 0
// to 1.
class Bar : public engine::Owner {
 public:
  enum class Type {
    None,
    EnemyHPBar,
    EnemyChargeBar,
    PlayerChargeBar,
    BossHPBar,
    PlayerHPBar,
    GPFishingWeigth,
    GPFishingMax,
    GPFeverBar,
    GPFeveringBar,
    TeamHPBar
  };

  virtual ~Bar() = default;
  engine::Ref<engine::SceneObject> myT() const { return _myT; }
  float currentWidth() const { return _currentWidth; }

  // Each ends the change before it.
  void ChangeTo(float val, float overTime);
  void ChangeToInstantly(float val);

  void FadeIn(float time, float afterTime = 0);
  void FadeOut(float time, float afterTime = 0);
  void SetColor(engine::Color32 color32);
  void SetAlpha(float alpha);

  void Destroy();  // from then on nothing changes it

 protected:
  virtual void _ShowWidth() = 0;
  void _ChangeMesh(float newWidth);

  engine::Ref<engine::SceneObject> _myT;
  std::vector<engine::Ref<TexObjParent>> _quads;
  float _widthWhenOne = 0;
  float _widthWhenZero = 0;  // the share of it that stays to be seen

 private:
  float _WidthOf(float val) const;
  void _EndChange();

  float _currentWidth = 0;
  std::shared_ptr<Ani> _changeAni;
};
