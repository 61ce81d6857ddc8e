/*
 * Draws the signs of where a move begins: a ring with a knob, an arrow with a chain and a gem, and
 * the circle that captures bubbles. `Init` has to come first, as it builds the pictures that the
 * other methods place, tint and hide. The circle is more than a picture, since its position and
 * radius decide which bubbles it marks and returns.
 */
#include "battle/field/moves/StartMoveHint.h"

#include <numbers>

#include "battle/field/bubbles/Bubble.h"
#include "battle/presentation/ZLayer.h"
#include "battle/presentation/layout/GPUIBuilder.h"
#include "data/game/GameConst.h"
#include "engine/scene/Time.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/meshes/ModifyMesh.h"
#include "render2d/sprites/TexObj.h"

using engine::Quaternion;
using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;

namespace GP {

void StartMoveHint::Init() {
  _outterTO = TexObj::Create(Tex::main::startHintOutter, 0.6397236f);
  _outterTO->myT()->SetParent(GPObjs::myT());
  _innerTO = TexObj::Create(Tex::main::startHintInner, 0.3225053f);
  _innerTO->myT()->SetParent(_outterTO->myT());
  Hide();
}

void StartMoveHint::Display(Vector3 pos) {
  _outterTO->Enable();
  _outterTO->myT()->SetPosition(pos);
  SetSize(0, {});
}

void StartMoveHint::SetSize(float normValue, Vector2 direction) {
  // `direction` is meant to have length 1: half a pull to the right puts the knob at x = 0.13.
  _innerTO->myT()->SetLocalPosition({direction * (normValue * 0.26f), -0.1f});
}

void StartMoveHint::Hide() {
  _outterTO->Disable();
}

void PlayerStartMoveArrowHead2::Init() {
  _arrowHeadTO =
      GpUiHandler::uiBuilder().CreateTex("LOWERUI_PLAYER1_BLUECHAIN", Tex::main::new_arrow_head, 0);
  // The head hangs beside the chain's object, not under it, so the two can have different angles.
  // `SetPos` must therefore move both.
  _arrowHeadTO->myT()->SetParent(GPObjs::myT());
  ModifyMesh::ChangePivotPoint(*_arrowHeadTO->myMesh, Vector3(0, 0.45f * _arrowHeadTO->height()));
  _previewGemTO = TexObj::Create(Tex::main::CDARK, 0.23262677f);
  _previewGemTO->myT()->SetParent(_arrowHeadTO->myT(), SceneObject::Keep::Local);
  _previewGemTO->myT()->SetLocalPosition({0, 0.144f, 0.1f});

  _myT = SceneObject::Create("Arrow", GPObjs::myT());
  _line.Init();
  _line.myT->SetParent(_myT, SceneObject::Keep::Local);
  // Hiding sets the chain's length, so `_line` must be built by now.
  Hide();
}

void PlayerStartMoveArrowHead2::SetAlpha(float alpha) {
  _arrowHeadTO->SetAlpha(alpha);
  _previewGemTO->SetAlpha(alpha);
}

void PlayerStartMoveArrowHead2::SetGem(std::optional<int32_t> texID) {
  _previewGemTO->myGO()->SetActive(texID.has_value());
  if (texID) _previewGemTO->ReInit(*texID);
}

void PlayerStartMoveArrowHead2::SetPos(Vector3 pos) {
  _myT->SetPosition(pos);
  _arrowHeadTO->myT()->SetPosition(pos + Vector3(0, 0, -0.4f));
  _arrowHeadTO->Enable();
}

void PlayerStartMoveArrowHead2::SetLength(float lineAngle, float arrowHeadAngle, float length) {
  // The chain is white up to 0.375, then loses green and blue: 0.5625 gives 0.5, and 0.75 gives 0,
  // full red.
  float pale = engine::Clamp01(2 - length / 0.375f);
  _line.chainTO->SetColor32(engine::Color32(engine::Color(1, pale, pale)));
  _line.SetLength(length * 1.2f);
  // This reads the length that `SetLength` has just set, so it must come after it. A longer chain
  // starts further back.
  _line.myT->SetLocalPosition({0.1f - _line.length, 0, -0.2f});
  _myT->SetLocalRotation(Quaternion::AboutZ(lineAngle));
  // The picture points up, so an angle of 90 needs no turn.
  _arrowHeadTO->myT()->SetLocalRotation(Quaternion::AboutZ(arrowHeadAngle - 90));
}

void PlayerStartMoveArrowHead2::Hide() {
  _arrowHeadTO->Disable();
  HideTail();
}

void StartMoveHint_Circle::Init(bool isSkill, float circleRadius) {
  _isSkill = isSkill;
  _radius = circleRadius;
  _outterTO = TexObj::Create(isSkill ? Tex::main::circleHintRed : Tex::main::circleHintGreen, 2 * _radius);
  _outterTO->myT()->SetParent(GPObjs::myT());
  autoMove = GameConfig::GamePlayType() == GameConfig::CircleGP_JP;
  Hide();
}

void StartMoveHint_Circle::Display() {
  _outterTO->Enable();
  SetPos(SymbolicConstant::bubbleAreaX, SymbolicConstant::bubbleAreaY);
  // The picture is enlarged by 15% while `_radius` stays: a radius of 0.64 looks like 0.736 but
  // still catches at 0.64.
  SetSize(1.15f);
}

void StartMoveHint_Circle::Hide() {
  _outterTO->Disable();
}

void StartMoveHint_Circle::SetSize(float normValue) {
  _outterTO->myT()->SetLocalScale({normValue, normValue, normValue});
}

Vector3 StartMoveHint_Circle::GetPos() const {
  return _outterTO->myT()->Position();
}

void StartMoveHint_Circle::SetPos(float x, float y) {
  _outterTO->myT()->SetPosition({x, y, ZLayer2D::startPointHint});
}

// Half a turn a second, the two circles against each other, on an orbit that widens and narrows.
void StartMoveHint_Circle::UpdatePos() {
  if (!autoMove) return;
  double now = engine::Time::Now();
  // The distance grows from 0.3 to 1 in 7 seconds and shrinks again in the next 7. Both circles
  // share it, and their opposite angles bring them together once a second: at 1 second both are at
  // the bottom, at 2 both at the top.
  double distance = 1 - std::abs(std::fmod(now * 0.1, 1.4) - 0.7);
  double angle = now * (_isSkill ? std::numbers::pi : -std::numbers::pi);
  SetPos(SymbolicConstant::bubbleAreaX + static_cast<float>(distance * std::sin(angle)),
         SymbolicConstant::bubbleAreaY + static_cast<float>(distance * std::cos(angle)));
}

const BubbleList& StartMoveHint_Circle::GetCanCollectBubbles() {
  // The list is reused, so what a caller got before changes with this call.
  _bubbles.clear();
  for (Bubble* bubble : BubbleMono::InCircle(GetPos().xy(), _radius)) {
    if (bubble->isWaitForFishing || bubble->isWaitForCollect || bubble->IsTool()) continue;
    // The mark makes the next call pass over this bubble, so asking twice in a row doesn't give
    // the same answer.
    bubble->SetWaitForPlayerFishing(true);
    _bubbles.push_back(bubble);
  }
  return _bubbles;
}

}  // namespace GP
