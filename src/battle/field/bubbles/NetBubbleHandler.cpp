/*
 * Catches bubbles with nets in two steps. First a claim marks bubbles as waiting for collection,
 * so that no other net takes them too; later Net::Open carries them along and an animation pulls
 * them inward. NetBubbleHandler adds the swelling of the net bubble itself, while
 * NetBubbleHandler_Circle remembers the radius of its claim for the opening, so the claim has to
 * come first. BubblesCollectedByNet keeps a claimed catch and turns it into ids and back.
 */
#include "battle/field/bubbles/NetBubbleHandler.h"

#include "battle/field/bubbles/Bubble.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/flow/GPMainLogic.h"
#include "foundation/events/Ani.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/sprites/TexObj.h"

using engine::SceneObject;
using engine::Vector2;
using engine::Vector3;

namespace GP {

void Net::Claim(Vector2 pos, float radius, BubbleList& bubbles) {
  for (Bubble* bubble : BubbleMono::InCircle(pos, radius)) {
    if (bubble->isWaitForCollect || bubble->IsTool()) continue;
    bubble->SetWaitForPlayerCollect(true);
    bubbles.push_back(bubble);
  }
}

void Net::Init() {
  _myT = SceneObject::Create("Net", GPObjs::myT());
  _myT->SetPosition(SymbolicConstant::hidedPos);
  _netTO = TexObj::Create(Tex::main::netBubbleEffect, 1.8975f);
  _netTO->myT()->SetParent(_myT, SceneObject::Keep::Local);
  _anim = std::make_shared<CurveAniV2>();
  // The net is fully open at 0.1333, holds until 0.4 and shrinks to nothing by 0.6667. The pull
  // runs from 0 to 1 over that last stretch, so the bubbles arrive just as the net vanishes.
  _anim->Init({this, &Net::_UpdateAnim}, {{0.0667f, 0.1852f}, {0.1333f, 1}, {0.4f, 1}, {0.6667f, 0}},
              {{0.4f, 0}, {0.6667f, 1}});
  _anim->CreateEnd({this, &Net::_OnAnimEnd});
}

// Bubbles still attached to the net go back to the common parent before the net's object is
// destroyed. Those already attached elsewhere are left alone.
void Net::Destroy() {
  _anim->Pause();
  for (const CollectBubbleInfo& info : std::exchange(_collectedBubbles, {}))
    if (info.bubble->myT && info.bubble->myT->Parent() == _myT) info.bubble->myT->SetParent(GPObjs::myT());
  engine::Destroy(_myT);
}

void Net::Open(Vector3 pos, float radius, Bubbles bubbles, engine::Action<> onClosed) {
  constexpr float Middle = 0.2f;
  _radius = radius;
  _onClosed = std::move(onClosed);
  // The net has to be in place before it carries the bubbles, as their start and target positions
  // are relative to it.
  _myT->SetPosition(pos + Vector3(0, 0, -2));
  _collectedBubbles.clear();
  for (Bubble* bubble : bubbles) {
    bubble->CarryBy(_myT);
    Vector3 from = bubble->myT->LocalPosition();
    // A bubble at (0.6, 0) is pulled to (0.2, 0), keeping its direction and depth. One within 0.2
    // of the middle stays where it is.
    Vector3 to = from.xy().Length() <= Middle ? from : Vector3(from.xy().Normalized() * Middle, from.z);
    _collectedBubbles.push_back({bubble, from, to});
  }
  _anim->Play();
}

void Net::Close() {
  _anim->End();
}

void Net::AddCaught(BubbleList& list) const {
  for (const CollectBubbleInfo& info : _collectedBubbles) list.push_back(info.bubble);
}

void Net::_UpdateAnim(Vector2 scaleAndPull) {
  // The sprite is drawn for netRadius, so a net of twice that radius gets twice the scale. Only
  // the sprite is scaled, not _myT, so the carried bubbles keep their size.
  float scale = scaleAndPull.x * _radius / netRadius;
  _netTO->myT()->SetLocalScale({scale, scale, 1});
  for (const CollectBubbleInfo& info : _collectedBubbles)
    info.bubble->myT->SetLocalPosition(engine::Lerp(info.currentPos, info.targetPos, scaleAndPull.y));
}

// Whoever is told may take the bubbles out first.
void Net::_OnAnimEnd() {
  // The callback is taken out before it is called, so one opening can't report its end twice.
  std::exchange(_onClosed, {})();
  _myT->SetPosition(SymbolicConstant::hidedPos);
}

void NetBubbleHandler::Init() {
  _net.Init();
  _bubbleScaleAnim = std::make_shared<CurveAniV2>();
  // The bubble grows to five times its size by 0.1, then fades out until 0.3333.
  _bubbleScaleAnim->Init({this, &NetBubbleHandler::_UpdateBubbleScaleAnim}, {{0, 1}, {0.1f, 5}, {0.3333f, 5}},
                         {{0.1f, 1}, {0.3333f, 0}});
}

void NetBubbleHandler::Destroy() {
  _bubbleScaleAnim->End();
  _net.Destroy();
}

BubbleList& NetBubbleHandler::GetCanCollectBubbles(Vector2 pos, BubbleList& bubbles) {
  Net::Claim(pos, Net::netRadius, bubbles);
  return bubbles;
}

void NetBubbleHandler::StartCollect(Bubble* netBubble, const BubbleList* bubbles) {
  if (!bubbles) return;
  for (Bubble* bubble : *bubbles) bubble->DisplayCombo();
  // Has to be set before the animation plays, because each of its steps writes to this bubble.
  _netBubble = netBubble;
  _net.Open(netBubble->Position(), Net::netRadius, *bubbles);
  _bubbleScaleAnim->Play();
}

void NetBubbleHandler::EndCollect() {
  _net.Close();
  _bubbleScaleAnim->End();
}

void NetBubbleHandler::_UpdateBubbleScaleAnim(Vector2 scaleAndAlpha) {
  _netBubble->myT->SetLocalScale({scaleAndAlpha.x, scaleAndAlpha.x, 1});
  _netBubble->SetAlpha(scaleAndAlpha.y);
}

void NetBubbleHandler_Circle::Init(GPMainLogic* gp) {
  _gp = gp;
  _net.Init();
}

void NetBubbleHandler_Circle::GetCanCollectBubbles(Vector2 pos, float radius, BubbleList& bubbles) {
  _trueRadius = radius;
  Net::Claim(pos, radius, bubbles);
}

// Unlike Claim, this doesn't leave out tools; only bubbles already claimed are passed over.
void NetBubbleHandler_Circle::SetCanCollectAllBubbles(float radius, BubbleList& bubbles) {
  _trueRadius = radius;
  for (Bubble* bubble : _gp->bubbleHandler->activeBubbles)
    if (!std::exchange(bubble->isWaitForCollect, true)) bubbles.push_back(bubble);
}

void NetBubbleHandler_Circle::StartCollect(Vector3 pos, Bubbles bubbles, engine::Action<> onScaleAnimEnd) {
  _net.Open(pos, _trueRadius, bubbles, std::move(onScaleAnimEnd));
}

void BubblesCollectedByNet::Set(Bubble* bubble) {
  netBubble = bubble;
  // The claim below appends to the list, so the former catch has to go first. Clearing doesn't
  // release the claims on those bubbles.
  collectedBubbles.clear();
  bubble->specialBubbleHandler->GetCanCollectBubbles(bubble->Position().xy(), collectedBubbles);
}

std::vector<int32_t> BubblesCollectedByNet::GetSyncData() const {
  // The first id is the net's, or -1 without one: net 7 with bubbles 3 and 9 gives 7, 3, 9.
  std::vector<int32_t> ids{netBubble ? netBubble->id : -1};
  for (const Bubble* bubble : collectedBubbles) ids.push_back(bubble->id);
  return ids;
}

// Rebuilds the catch in the order of GetSyncData and claims it anew. An id that occurs twice is
// added once, as its bubble is claimed by then.
void BubblesCollectedByNet::SetSyncData(const BubbleHandler& field, std::span<const int32_t> arg) {
  netBubble = nullptr;
  collectedBubbles.clear();
  if (arg.empty()) return;
  netBubble = field.GetBubbleWithID(arg[0]);
  // A net that held a net could hold itself, and its catch would never end.
  for (int32_t id : arg.subspan(1))
    if (Bubble* bubble = field.GetBubbleWithID(id);
        bubble && !bubble->IsTool() && !std::exchange(bubble->isWaitForCollect, true))
      collectedBubbles.push_back(bubble);
}

}  // namespace GP
