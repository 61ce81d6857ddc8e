/*
 * Keeps one obstacle of the field: its kind and look, its hit points, its place and its movement.
 * `Init` and `ChangeType` build mesh, tile and collider from the kind. Hits come in two steps:
 * `CalculateGetHit` changes the logic HP at once, and `DisplayGetHit` later brings the displayed
 * HP, the picture and the effects in line. Movement is a set of curves added to `oriPos` and
 * `oriAngle`, sampled each frame and paused through the battle's events while a shot runs.
 */
#include "battle/field/obstacles/Obstacle.h"

#include "battle/field/obstacles/ObstacleExplode.h"
#include "battle/field/obstacles/ObstaclesData.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/GPTimeHandler.h"
#include "battle/presentation/ZLayer.h"
#include "engine/scene/Collider.h"
#include "engine/scene/Time.h"
#include "foundation/events/Ani.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/meshes/CreateRect.h"
#include "render2d/meshes/ModifyMesh.h"
#include "render2d/shading/ShaderLib.h"
#include "render2d/sprites/TexObj.h"

using engine::Quaternion;
using engine::Vector2;
using engine::Vector3;
using GP::ZLayer2D;
using enum ObstacleType;

DESCRIBE(Obstacle, MMesh)

namespace {

engine::Global<int32_t> idCounter;

// The tile's lit picture follows it in the atlas.
struct StatusLook {
  int32_t tile, icon;
};
const StatusLook& LookOf(ObstacleAddStatusType type) {
  // The rows stand in the order of the enum's values, and `at` throws for a value past the fifth.
  static constexpr std::array<StatusLook, 5> looks{
      {{Tex::main::OBSTACLESTATUSATK, Tex::main::ATKUP},
       {Tex::main::OBSTACLESTATUSHEAL, Tex::main::HEALUP},
       {Tex::main::OBSTACLESTATUSSPEED, Tex::main::SPDUP},
       {Tex::main::ObstacleStatusReduceDmg, Tex::main::DMGREDUCE},
       {Tex::main::ObstacleStatusAddMP, Tex::main::BUBBLEUP}}};
  return looks.at(static_cast<size_t>(type));
}

engine::Curve Movement(const ObstacleData::Keys& keys) {
  // Fewer than two keys describe no movement; the empty curve returned then is what `IsMoving` and
  // `SetPose` test for.
  return keys.size() >= 2 ? engine::Curve(keys, true) : engine::Curve();
}

float DepthOf(int32_t zIndex) {
  return 0.1f * static_cast<float>(zIndex);
}

}  // namespace

// Obstacles that still exist keep their ids, so a reset while some are in use gives the same id
// twice.
void Obstacle::ResetIDCounter() {
  *idCounter = 0;
}

void Obstacle::OnCreated() {
  id = (*idCounter)++;
  Object()->SetLayer(SymbolicConstant::WallLayer);
  _myR = Object()->AddComponent<engine::MeshRenderer>();
  _myC = Object()->AddComponent<engine::PolygonCollider>();
}

void Obstacle::OnDestroyed() {
  // The icon hangs under `GPObjs`, not under the obstacle, and wouldn't go with it.
  engine::Destroy(_addStatusTO ? _addStatusTO->myGO() : nullptr);
}

void Obstacle::Init(GP::GPMainLogic* gp, const ObstacleData& data, int32_t zReverse) {
  // This must precede `ChangeType`, which picks the tile and icon by it.
  addStatusType = data.addStatusType;
  currentHPForDisplay = currentHPForLogic = maxHP = data.maxHP;
  ChangeType(data.type, data.obstacleLength, data.anchor, data.maxHP);
  // The product is made in 64 bits, then narrowed. With a `zReverse` of -1, index 3 becomes -3,
  // and the next line raises z by 0.3 instead of lowering it.
  zIndex = static_cast<int32_t>(int64_t{zReverse} * data.zIndex);
  oriPos = data.position - Vector3(0, 0, DepthOf(zIndex));
  oriAngle = data.angle;
  Object()->SetPosition(oriPos);
  Object()->SetRotation(Quaternion::AboutZ(oriAngle));
  Object()->SetLocalScale(data.scale);
  _Subscribe(gp);

  isAnimBasedOnGPTime = data.isAnimBasedOnGPTime;
  _rotateAnim = Movement(data.rotateAnimKeys);
  _translateXAnim = Movement(data.translateXAnimKeys);
  _translateYAnim = Movement(data.translateYAnimKeys);
  if (IsMoving()) UpdateControl::myEvent->Add({this, &Obstacle::_UpdateMovement});
}

void Obstacle::Init(GP::GPMainLogic* gp, ObstacleType type, int32_t newAnchor) {
  // The 3 picks the tile alone; HP, position and curves stay as they are.
  ChangeType(type, 1, newAnchor, 3);
  _Subscribe(gp);
}

void Obstacle::SetAddStatusType(ObstacleAddStatusType type, engine::Action<> onHitAction) {
  addStatusType = type;
  _onHitAction = std::move(onHitAction);
  ChangeType(obstacleType, obstacleLength, anchor, 3);
}

// Kinds

ObstacleType Obstacle::plainType() const {
  switch (obstacleType) {
    case ChildHP:
      return HP;
    case ChildNT:
      return NotThrough;
    case ChildSQ:
      return Square;
    case ChildDM:
      return Damage;
    case ChildFI:
      return Fire;
    case ChildSL:
      return Slide;
    default:
      return obstacleType;
  }
}

bool Obstacle::IsParent() const {
  // This rests on the enum's order: a kind placed after `ParentHP` counts as a parent, undrawn and
  // without a working collider, unless it is excepted as `Slide` is or `plainType` maps it to an
  // earlier one.
  return plainType() >= ParentHP && plainType() != Slide;
}

Vector2 Obstacle::SlideDirection() const {
  // For a slide `maxHP` holds a direction in steps of 45 degrees clockwise from up: 0 is up, 2 is
  // right. The object's own rotation comes on top.
  return (Object()->Rotation() * Quaternion::AboutZ(-45 * static_cast<float>(maxHP)) * Vector3(0, 1)).xy();
}

// Its look

int32_t Obstacle::_TileOf(int32_t hp) const {
  // 1 and 2 have tiles of their own; whatever else comes in, 0 and negative values included, gets
  // the third.
  int32_t strength = hp == 1 ? 0 : hp == 2 ? 1 : 2;
  switch (plainType()) {
    case Square:
      return Tex::main::squareObstacle;
    case HP:
      return Tex::main::ObstacleHP1 + strength;
    case NotThrough:
      return Tex::main::ObstacleNT1 + strength;
    case Damage:
      return IsHit ? Tex::main::damage_spot_hit : Tex::main::damage_spot;
    case Fire:
      return IsHit ? Tex::main::fire_spot_hit : Tex::main::fire_spot;
    case Slide:
      return Tex::main::arrow0 + (hp & 7);
    case AddStatus:
      return LookOf(addStatusType).tile;
    default:
      return Tex::main::squareObstacle;  // a parent isn't drawn
  }
}

void Obstacle::ChangeType(ObstacleType type, int32_t length, int32_t newAnchor, int32_t hp) {
  obstacleType = type;
  obstacleLength = length;
  anchor = newAnchor;
  // The order counts: `SetTex` writes into the new mesh, and the material and the status look need
  // the `_tex` it sets.
  _BuildMesh();
  SetTex(_TileOf(hp));
  SetColor32(color32());
  SetFlashValue(0);
  _myR->SetEnabled(!IsParent());
  _myR->SetSharedMaterial(TexManager::GetSharedMat(
      _tex, this, *(type == AddStatus ? ShaderLib::lerpTexShader : ShaderLib::flashShader)));

  // The old icon and shine go first, or a second change of type would leave an icon behind and
  // update the shine twice.
  if (_addStatusTO) engine::Destroy(_addStatusTO->myGO());
  UpdateControl::twoSecFlashEvent->Remove({this, &Obstacle::_UpdateShine});
  if (type == AddStatus) _BuildStatusLook();

  auto [min, max] = myMesh->GetBounds();
  _myC->SetCorners({{min.x, min.y}, {min.x, max.y}, {max.x, max.y}, {max.x, min.y}});
  _myC->SetEnabled(!IsParent() && !IsHazard());
}

void Obstacle::_BuildMesh() {
  myMesh = CreateRect::CreateMesh(width / 2);
  // A copy is needed because `myMesh` grows in the loop. A tile adds 4 vertices, so for length 3
  // index 1 of the last tile becomes 1 + 8 = 9.
  const engine::Mesh tile = *myMesh;
  for (int32_t i = 1; i < obstacleLength; ++i) {
    for (Vector3 corner : tile.vertices) myMesh->vertices.push_back(corner + Vector3(float(i) * width, 0));
    for (int index : tile.triangles) myMesh->triangles.push_back(index + 4 * i);
  }
  ModifyMesh::ChangePivotPoint_Obstacles(*myMesh, anchor);
  _myR->SetOwnMesh(myMesh);
}

void Obstacle::_BuildStatusLook() {
  _SetUV(3, _tex + 1);
  UpdateControl::twoSecFlashEvent->Add({this, &Obstacle::_UpdateShine});

  _addStatusTO = TexObj::Create(LookOf(addStatusType).icon, 0.22f);
  _addStatusTO->myT()->SetParent(GPObjs::myT());
  _addStatusTO->Disable();
  _statusIconAppearAnim = std::make_shared<CurveAniV3>();
  // Over 0.7 the icon rises by 0.2; it reaches full size at 0.2 and fades to 0.1 from 0.5 on.
  // `_UpdateStatusIcon` unpacks the curves in this order.
  _statusIconAppearAnim->Init({this, &Obstacle::_UpdateStatusIcon}, {{0, 0}, {0.7f, 0.2f}},
                              {{0.5f, 1}, {0.7f, 0.1f}}, {{0, 0.1f}, {0.2f, 1}, {0.7f, 1}});
  _statusIconAppearAnim->CreateEnd({_addStatusTO, &TexObj::Disable});
  _shakeAnim = std::make_shared<CurveAni>();
  _shakeAnim->Init({this, &Obstacle::_UpdateShake}, {{0, 0}, {0.1f, 0.1f}, {0.2f, 0}});
}

void Obstacle::SetTex(int32_t newTex) {
  _SetUV(0, _tex = newTex);
}

void Obstacle::_SetUV(size_t set, int32_t texID) {
  const TexManager::UV& corners = TexManager::GetUV(texID);
  std::vector<Vector2>& uv = myMesh->uv[set];
  uv.resize(myMesh->vertices.size());
  for (size_t i = 0; i < uv.size(); ++i) uv[i] = corners[i % corners.size()];
}

void Obstacle::UpdateHPTex() {
  // At 0 the old tile stays, as `_TileOf(0)` would show the strongest.
  if (currentHPForDisplay > 0) SetTex(_TileOf(currentHPForDisplay));
}

void Obstacle::StartAnim() {
  if (!_appearAnim) {
    _appearAnim = std::make_shared<CurveAniV2>();
    _appearAnim->Init({this, &Obstacle::_UpdateStartAnim}, {{0, 0}, {0.2f, 0.4f}}, {{0.2f, 0.8f}, {0.4f, 0}});
  }
  _appearAnim->Play();
}

void Obstacle::_UpdateStartAnim(Vector2 alphaAndFlash) {
  SetAlpha(alphaAndFlash.x);
  SetFlashValue(alphaAndFlash.y);
}

// Hits

void Obstacle::CalculateGetHit(Vector2 direction) {
  _hitDirection = direction.Normalized();
  if (!HasHP() || currentHPForLogic < 0) return;
  // Negative HP marks an obstacle that hits don't wear down, so the count must stop at 0 and not
  // slip below.
  currentHPForLogic = std::max(currentHPForLogic - 1, 0);
  // The collider goes before the picture does, so the rest of the calculation passes through a
  // broken obstacle.
  if (IsBroken()) _myC->SetEnabled(false);
}

void Obstacle::DisplayGetHit() {
  if (obstacleType == AddStatus) {
    // The icon shows once until `_StartMove` clears the flag at the next shot; the shake and the
    // action come with each hit.
    if (!std::exchange(_displayedAddStatusEffect, true)) {
      _statusIconAppearAnim->Play();
      _addStatusTO->Enable();
    }
    _shakeAnim->Play();
    _onHitAction();
  } else if (HasHP()) {
    Vector3 pos = Object()->Position() + Vector3(0, 0, -1);
    bool normal = plainType() == HP;
    // If two hits are calculated before the first is shown, the logic HP is already 0 and the
    // obstacle breaks now. Its displayed HP then becomes 0, so the second hit doesn't break it
    // again. Otherwise the effect gets the HP before the hit: from 3 to 2, min(3, 2 + 1) = 3.
    if (currentHPForDisplay >= 1 && IsBroken())
      GP::ObstacleHP1Explode::pool().GetItem()->Explode(pos, normal);
    else
      GP::ObstacleHP2Explode::pool().GetItem()->Explode(
          pos, std::min(currentHPForDisplay, currentHPForLogic + 1), normal);
    _SetHPObstacleAppearance();
  }
}

void Obstacle::_SetHPObstacleAppearance() {
  currentHPForDisplay = currentHPForLogic;
  UpdateHPTex();
  if (IsBroken()) Object()->SetActive(false);
}

void Obstacle::Restore(uint8_t data) {
  if (maxHP < 0) return;
  currentHPForLogic = data;
  _SetHPObstacleAppearance();
}

void Obstacle::SetHit(bool isHit) {
  if (std::exchange(IsHit, isHit) != isHit) SetTex(_TileOf(maxHP));
}

void Obstacle::_UpdateShake(float value) {
  // The curve ends at 0, which brings x and y back to `oriPos`. z is kept, as the obstacle may
  // have been moved to the front.
  Object()->SetPosition({oriPos.xy() + _hitDirection * value, Object()->Position().z});
}

void Obstacle::_UpdateStatusIcon(Vector3 riseAlphaAndScale) {
  auto [rise, iconAlpha, scale] = riseAlphaAndScale;
  _addStatusTO->myT()->SetPosition({oriPos.x, oriPos.y + rise, ZLayer2D::dmgText});
  _addStatusTO->myT()->SetLocalScale({scale, scale, 1});
  _addStatusTO->SetAlpha(iconAlpha);
}

// Its place

void Obstacle::SetIndexForZPos(int32_t index) {
  zIndex = index;
  _SetZ(oriPos.z = ZLayer2D::obstacle - DepthOf(zIndex));
}

void Obstacle::SetPos(Vector3 pos) {
  oriPos = {pos.xy(), ZLayer2D::obstacle + DepthOf(zIndex)};
  Object()->SetPosition(oriPos);
}

void Obstacle::MoveToFront() {
  _SetZ(ZLayer2D::obstacleFront + DepthOf(zIndex));
}

void Obstacle::MoveToBack() {
  _SetZ(ZLayer2D::obstacle + DepthOf(zIndex));
}

void Obstacle::_SetZ(float z) {
  // The difference in world z is added to the local z: at world 5 and local 2, a target of 4 gives
  // local 1.
  Object()->SetLocalPosition(Object()->LocalPosition() + Vector3(0, 0, z - Object()->Position().z));
}

// It stands still from the start of a shot until its bubbles are eaten.
void Obstacle::_Subscribe(GP::GPMainLogic* gp) {
  _gp = gp;
  GP::GPEventSystem& events = *gp->eventSystem;
  auto goOn = [this](const auto&) { _StopMove(); };
  events.playerStartShootEvent.Add({this, [this](const auto&) { _StartMove(); }}, this);
  events.playerEndMoveEvent.Add({this,
                                 [this](const GP::EO_PlayerEndMove& move) {
                                   // A valid move goes on into a shot, so the obstacle must stay
                                   // paused then.
                                   if (!move.isValidMove) _StopMove();
                                 }},
                                this);
  events.playerEndEatBubbleEvent.Add({this, goOn}, this);
  events.playerActiveSkillClickEvent.Add({this, goOn}, this);
}

void Obstacle::_StartMove() {
  // It is the player's move that starts here: the obstacle itself pauses, and its status icon may
  // show again.
  _displayedAddStatusEffect = false;
  SetAnimPause(true);
}

void Obstacle::SetAnimPause(bool isPause) {
  _isAnimPaused = isPause;
}

bool Obstacle::IsMoving() const {
  return !_rotateAnim.keys.empty() || !_translateXAnim.keys.empty() || !_translateYAnim.keys.empty();
}

void Obstacle::_UpdateMovement() {
  // On the battle's clock the pause has no effect. On its own clock a paused obstacle passes the
  // same time again, which `SetPose` ignores.
  SetPose(isAnimBasedOnGPTime ? _gp->timeHandler->passedTime
                              : _animTime + (_isAnimPaused ? 0 : engine::Time::Delta()));
}

void Obstacle::SetPose(float time) {
  if (std::exchange(_animTime, time) == time) return;
  if (!_rotateAnim.keys.empty()) Object()->SetRotation(Quaternion::AboutZ(oriAngle + _rotateAnim.At(time)));
  if (_translateXAnim.keys.empty() && _translateYAnim.keys.empty()) return;
  // An axis without a curve keeps its present value, and one with a curve is set from `oriPos`, so
  // offsets don't add up from frame to frame.
  Vector3 pos = Object()->Position();
  if (!_translateXAnim.keys.empty()) pos.x = oriPos.x + _translateXAnim.At(time);
  if (!_translateYAnim.keys.empty()) pos.y = oriPos.y + _translateYAnim.At(time);
  Object()->SetPosition(pos);
}
