#pragma once

#include <memory>

#include "battle/field/obstacles/ObstacleTypes.h"
#include "engine/math/Curve.h"
#include "render2d/meshes/MMesh.h"

class CurveAni;
class CurveAniV2;
class CurveAniV3;
class TexObj;
struct ObstacleData;
namespace engine {
class MeshRenderer;
class PolygonCollider;
}  // namespace engine
namespace GP {
class GPMainLogic;
}

// One block of the field, a row of tiles. A shot counts its hits when it is computed and shows them when the
// line gets there, so it has its hit points twice.
class Obstacle : public MMesh {
 public:
  static const engine::ClassInfo& Class();
  static constexpr float width = 0.25f;  // of a tile

  static void ResetIDCounter();

  void Init(GP::GPMainLogic* gp, const ObstacleData& data, int32_t zReverse);  // of a layout
  void Init(GP::GPMainLogic* gp, ObstacleType type, int32_t anchor);           // of a skill
  void ChangeType(ObstacleType type, int32_t length, int32_t anchor, int32_t maxHP);
  void SetAddStatusType(ObstacleAddStatusType type, engine::Action<> onHitAction);

  // What it is, whether or not it belongs to a group. A parent is none of these.
  ObstacleType plainType() const;
  bool IsParent() const;
  bool HasHP() const { return plainType() == ObstacleType::HP || plainType() == ObstacleType::NotThrough; }
  bool IsHazard() const { return plainType() == ObstacleType::Damage || plainType() == ObstacleType::Fire; }
  bool StopsPiercing() const {
    return plainType() == ObstacleType::Square || plainType() == ObstacleType::NotThrough;
  }
  bool IsBroken() const { return HasHP() && currentHPForLogic == 0; }
  engine::Vector2 SlideDirection() const;

  void CalculateGetHit(engine::Vector2 direction);
  void DisplayGetHit();
  void SetHit(bool isHit);  // of a hazard: it lights up while a line crosses it
  void Restore(uint8_t data);

  void SetIndexForZPos(int32_t zIndex);
  void SetPos(engine::Vector3 pos);
  void MoveToFront();
  void MoveToBack();

  void StartAnim();  // it appears
  void SetAnimPause(bool isPause);
  bool IsMoving() const;
  float pose() const { return _animTime; }  // how far its movement has come, in seconds
  void SetPose(float time);
  void SetTex(int32_t tex);
  int32_t tex() const { return _tex; }
  void UpdateHPTex();

  void OnCreated() override;
  void OnDestroyed() override;

  int32_t id = 0;
  ObstacleType obstacleType = ObstacleType::Square;
  int32_t obstacleLength = 1, anchor = 4, zIndex = 0;
  engine::Vector3 oriPos;  // where it rests; its movement adds to these
  float oriAngle = 0;
  int32_t maxHP = -1;  // also the damage of a hazard and the direction of a slide
  int32_t currentHPForLogic = -1, currentHPForDisplay = -1;  // below 0 it never breaks
  ObstacleAddStatusType addStatusType = ObstacleAddStatusType::Atk;
  engine::Identity skillKey;  // none for those of a layout
  bool IsHit = false;
  bool isAnimBasedOnGPTime = false;  // it moves once a turn

 private:
  int32_t _TileOf(int32_t hp) const;
  void _BuildMesh();
  void _BuildStatusLook();
  void _SetUV(size_t set, int32_t tex);
  void _SetZ(float z);
  void _Subscribe(GP::GPMainLogic* gp);
  void _StartMove();
  void _StopMove() { SetAnimPause(false); }
  void _UpdateMovement();
  void _SetHPObstacleAppearance();
  void _UpdateStartAnim(engine::Vector2 alphaAndFlash);
  void _UpdateShine(float value) { SetCustomShaderVal(value); }
  void _UpdateShake(float value);
  void _UpdateStatusIcon(engine::Vector3 riseAlphaAndScale);

  GP::GPMainLogic* _gp = nullptr;
  engine::Ref<engine::MeshRenderer> _myR;
  engine::Ref<engine::PolygonCollider> _myC;
  int32_t _tex = 0;
  std::shared_ptr<CurveAniV2> _appearAnim;

  engine::Curve _rotateAnim, _translateXAnim, _translateYAnim;  // without keys where it doesn't move so
  float _animTime = 0;
  bool _isAnimPaused = false;

  // Of a block that gives a status.
  engine::Action<> _onHitAction;
  engine::Vector2 _hitDirection;
  engine::Ref<TexObj> _addStatusTO;
  bool _displayedAddStatusEffect = false;  // in this shot
  std::shared_ptr<CurveAniV3> _statusIconAppearAnim;
  std::shared_ptr<CurveAni> _shakeAnim;
};
