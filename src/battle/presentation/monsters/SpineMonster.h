#pragma once

#include <memory>
#include <string_view>

#include "engine/drawing/Renderer.h"
#include "engine/scene/SceneObject.h"

namespace engine {
class SkeletonAnimation;
}

namespace GP {

class Player;

// A figure in a battle: it attacks, is hit, and returns to rest by itself.
class SpineMonster : public engine::Owner {
 public:
  // A player's figure stands still at rest; the others keep breathing.
  explicit SpineMonster(int monsterID, bool isPlayer = false) : _monsterID(monsterID), _isPlayer(isPlayer) {}
  void Init();
  void Destroy();

  // The callback runs once: at the blow, or when the attack ends or is interrupted before it. The attack
  // begins `time` frames of 1/30 s after its start.
  void PlayAttackAni(engine::Action<> callBack = {}, float time = 0);
  void PlayGetHitAni();
  void PauseAtFirstFrame();
  void PauseAtFirstFrame2(bool isPause);
  void Resume();
  void FixPosToBone();  // notes where its head is

  engine::Color color() const;
  void SetColor(engine::Color color);
  void SetFlashValue(float flashValue);  // 1 is white

  engine::Ref<engine::SceneObject> myT, myGO;
  engine::Ref<engine::MeshRenderer> myR;
  engine::Vector3 oriHeadPos;

 private:
  void _PlayOnce(std::string_view animation, float fromSeconds);
  void _OnEvent(std::string_view name);
  void _Strike();
  void _MyUpdate();

  int _monsterID;
  bool _isPlayer, _isInIdleState = true;
  double _nextIdleTime = 0;
  engine::Ref<engine::SkeletonAnimation> _skeletonAni;
  engine::Action<> _atkCallBack;
};

// A player's figure, which rises over the field for a normal attack. The icon's clips move and show it.
class PlayerSpineMonsterEffect : public engine::Owner {
 public:
  void Init(Player* player);
  void Init2(int monsterId);
  void Destroy();

  void SetRelativePos(float x, float y, float scaleX, float scaleY);
  void SetColor(float r, float g, float b, float a);  // hidden while it is clear
  void PlayAtkAnim() { spineMosnter->PlayAttackAni({}, _startFrame); }

  std::unique_ptr<SpineMonster> spineMosnter;

 private:
  engine::Vector3 _oriPos, _oriScale;
  float _startFrame = 0;
};

}  // namespace GP

// Lets the clip of a cut-in start a figure's attack.
class SpineAnimation : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void SetEnemy(engine::Ref<GP::SpineMonster> monster) { _enemy = monster; }
  void SetStartTime(float time) { _startTime = time; }
  void PlayAttackEffect();

 private:
  engine::Ref<GP::SpineMonster> _enemy;
  float _startTime = 0;
};
