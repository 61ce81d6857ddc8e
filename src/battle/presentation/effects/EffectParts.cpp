/*
 * Small moving parts for effects: late copies, particles that run dry, tints, a turning picture
 * and a quad that bursts. The components work alone, on their own object or on the renderers given
 * to them. `TextureExplodeEffect` isn't a component: `Init` has to build its pieces first, and
 * `Explode` then puts it on the shared update event until the burst is over.
 */
#include "battle/presentation/effects/EffectParts.h"

#include "engine/math/Random.h"
#include "engine/scene/Time.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/numbers/MathLib.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/meshes/ModifyMesh.h"
#include "render2d/sprites/TexManager.h"

DESCRIBE(MoreHitEffect, engine::Component, {"cureplacer_GO", &MoreHitEffect::cureplacer_GO},
         {"waittime", &MoreHitEffect::waittime}, {"attacktime", &MoreHitEffect::attacktime})
DESCRIBE(RampDownParticle, engine::Component, {"delayTime", &RampDownParticle::delayTime},
         {"delayPlusTime", &RampDownParticle::delayPlusTime},
         {"rampDownTime", &RampDownParticle::rampDownTime})
DESCRIBE(VedovDisappearScript, engine::Component, {"baseColor", &VedovDisappearScript::baseColor},
         {"changeColor1", &VedovDisappearScript::changeColor1},
         {"changeColor2", &VedovDisappearScript::changeColor2}, {"m1", &VedovDisappearScript::m1},
         {"m2", &VedovDisappearScript::m2}, {"AnimateColor", &VedovDisappearScript::AnimateColor},
         {"SetTexOffset", &VedovDisappearScript::SetTexOffset})
DESCRIBE(LessHpCanUse, engine::Component, {"isLeft", &LessHpCanUse::isLeft},
         {"isDestory", &LessHpCanUse::isDestory})

engine::Routine MoreHitEffect::_Spawn() {
  co_await engine::Seconds(waittime);
  // The bound is included, so the default of 1 makes two copies, 0 makes one and a negative number
  // none.
  for (int i = 0; i <= attacktime; ++i) {
    auto hit = cureplacer_GO->Make(Object());
    hit->SetLocalPosition({});
    hit->SetLocalRotation({});
  }
}

void RampDownParticle::OnStarted() {
  ps_ = Object()->GetComponent<engine::ParticleSystem>();
  _oriRate = ps_->rate;
  // Nothing may come out before the delay is over; `OnUpdate` turns this on again.
  ps_->emits = false;
}

void RampDownParticle::OnUpdate() {
  // `delayTime` runs on below zero, down to −`delayPlusTime`. With 1, 2 and 1 for the three times,
  // particles begin after 1 second, keep their full rate until 3 and have run dry at 4.
  if (delayTime + delayPlusTime > 0) delayTime -= engine::Time::Delta();
  ps_->emits = delayTime <= 0;
  if (delayTime + delayPlusTime > 0) return;
  // `rampDownTime` is both the time left and the factor: at 0.5 the rate is half. It is applied to
  // the original rate, since applying it to the present one would make the fall compound.
  ps_->rate = {_oriRate.least * rampDownTime, _oriRate.most * rampDownTime};
  rampDownTime = std::max(0.f, rampDownTime - engine::Time::Delta());
}

// The colours take effect only when this is called, so a change to one of them needs another call.
void VedovDisappearScript::AnimateColor() {
  m1->OwnMaterial()->SetColor("_TintColor", baseColor * changeColor1);
  m2->OwnMaterial()->SetColor("_TintColor", baseColor * changeColor2);
}

void VedovDisappearScript::SetTexOffset(float texOffset) {
  for (const auto& renderer : {m1, m2}) renderer->OwnMaterial()->SetTextureOffset("_MainTex", {texOffset, 0});
}

void LessHpCanUse::OnUpdate() {
  constexpr float DegreesPerSecond = 15;
  auto& uv = Object()->GetComponent<engine::MeshRenderer>()->OwnMesh()->uv[0];
  // Each frame turns the coordinates on from where the last one left them, by a step that depends
  // on the time passed. A full turn takes 24 seconds.
  uv = MathLib::RotateUV(uv, engine::Time::Delta() * (isLeft ? DegreesPerSecond : -DegreesPerSecond));
  if (isDestory) engine::Destroy(Object());
}

namespace GP {

void TextureExplodeEffect::Init(engine::Ref<engine::SceneObject> t) {
  constexpr int Sprite = Tex::main::ObstacleHP1;
  _parentT = engine::SceneObject::Create("TextureExplodeEffect", GPObjs::myT());
  SetPos(t->Position());
  auto shards = ModifyMesh::Split(t, 3, 3, TexManager::GetSharedMat(Sprite, this),
                                  MathLib::TransformUV(TexManager::GetUV(Sprite)), -1);
  // Each piece gets a sector of its own, so the burst spreads all round however the random numbers
  // fall. With nine shards a sector is 40 degrees, and the third piece heads somewhere between 80
  // and 120.
  float sector = 360 / static_cast<float>(shards.size());
  for (const auto& shard : shards) {
    shard->SetParent(_parentT);
    float heading = sector * (static_cast<float>(_pieces.size()) + engine::Random::Value());
    _pieces.push_back({shard, shard->LocalPosition(), MathLib::DegToV2(heading)});
  }
  // The pieces wait out of sight, so `SetPos` has to bring them to their place for a burst. Their
  // own places are local and move along.
  SetPos(SymbolicConstant::hidedPos);
}

void TextureExplodeEffect::Explode() {
  _animTimePassed = 0;
  // Removed first, so that a second call during a burst doesn't leave the update registered twice,
  // which would run the time at double speed.
  UpdateControl::myEvent->Remove({this, &TextureExplodeEffect::_MyUpdate});
  UpdateControl::myEvent->Add({this, &TextureExplodeEffect::_MyUpdate});
  _parentT->SetActive(true);
  for (const Piece& piece : _pieces) piece.t->SetLocalPosition(piece.oriPos);
}

void TextureExplodeEffect::_MyUpdate() {
  _animTimePassed += engine::Time::Delta();
  // Worked out from the start and the whole time passed, so no error adds up and `Explode` can
  // begin again at any moment.
  for (const Piece& piece : _pieces)
    piece.t->SetLocalPosition(piece.oriPos + piece.velocity * _animTimePassed);
  if (_animTimePassed <= 0.3f) return;
  UpdateControl::myEvent->Remove({this, &TextureExplodeEffect::_MyUpdate});
  _parentT->SetActive(false);
}

}  // namespace GP
