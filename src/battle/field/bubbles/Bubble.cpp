/*
 * Runs a bubble from its making until it rests again. Init builds the objects and tweens once;
 * Show dresses them and, unless it only changes a bubble already out, has _Appear give it an id, a
 * depth slot and a place. From then on _Update sways, turns or drifts it, until Reset stops
 * everything and gives the slot back. Alpha runs apart from this, on two tweens that share
 * _fadeTo.
 */
#include "battle/field/bubbles/Bubble.h"

#include <numbers>

#include "app/sound/SoundManager.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/bubbles/BubbleMoveHandler.h"
#include "battle/field/bubbles/NetBubbleHandler.h"
#include "battle/field/bubbles/TexIDHandler.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/presentation/ZLayer.h"
#include "battle/presentation/effects/GPEffectHandler.h"
#include "battle/presentation/texts/ComboText.h"
#include "data/game/GameEnums.h"
#include "engine/animation/Tween.h"
#include "engine/scene/Collider.h"
#include "engine/scene/Time.h"
#include "foundation/containers/ListCache.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/numbers/BattleRandom.h"
#include "foundation/objects/GPObjs.h"
#include "render2d/sprites/SheetAnimation.h"

using engine::Ref;
using engine::SceneObject;
using engine::Tween;
using engine::Vector2;
using engine::Vector3;

namespace GP {

namespace {

constexpr float FloatAmplitude = 0.07f;
constexpr float DegreesPerSecond = 100;
constexpr float FadeSeconds = 0.3f, AppearDelay = 0.15f, TransparentAlpha = 0.5f;
constexpr double IdleSeconds = 1.5;

struct Widths {
  float sprite, shimmer, highLight;
};
// Highlights are 1.5 times as wide as their sprite, as in 0.21 and 0.315. The sprite's width also
// sets the collider's radius in _Dress.
constexpr Widths SmallWidths{0.21f, 0.3f, 0.315f}, LargeWidths{0.35f, 0.5f, 0.525f};

engine::Global<int32_t> BubbleIdGenerateSeed;

void Hang(const Ref<SceneObject>& object, const Ref<SceneObject>& parent, Vector3 localPos) {
  object->SetParent(parent, SceneObject::Keep::Local);
  object->SetLocalPosition(localPos);
}

using Found = std::array<Ref<engine::Collider>, 50>;

Bubbles BubblesOf(const Found& colliders, int count) {
  BubbleList& bubbles = TmpListCache<Bubble*>::Get();
  for (const auto& collider : std::span(colliders).first(static_cast<size_t>(count)))
    bubbles.push_back(&*collider->Object()->GetComponent<BubbleMono>()->bubble);
  return bubbles;
}

}  // namespace

DESCRIBE(BubbleMono, engine::Component)

Bubbles BubbleMono::InCircle(Vector2 center, float radius) {
  Found found;
  return BubblesOf(found, engine::Plane::InCircle(center, radius, found, SymbolicConstant::BubbleMask));
}

Bubbles BubbleMono::InBox(Vector2 center, Vector2 size, float degrees) {
  Found found;
  return BubblesOf(found, engine::Plane::InBox(center, size, degrees, found, SymbolicConstant::BubbleMask));
}

// Ids

int32_t Bubble::GenBubbleId(bool isUseSpecialBubbleID) {
  constexpr int32_t Ids = 65535;
  int32_t gap = isUseSpecialBubbleID ? 20 : 0;
  // Ids run from 0 to 65534 and then wrap. From a seed of 1 a normal id is 2, while a special one
  // is 1 + 1 + 20 = 22 and leaves the seed at 42, so the next normal id is 43 and the gap lies on
  // both sides.
  int32_t next = (*BubbleIdGenerateSeed % Ids + 1 + gap) % Ids;
  *BubbleIdGenerateSeed = (next + gap) % Ids;
  return next;
}

void Bubble::ResetBubbleIdSeed() {
  *BubbleIdGenerateSeed = 0;
}

int32_t Bubble::GetBubbleIdGenerateSeed() {
  return *BubbleIdGenerateSeed;
}

void Bubble::SetBubbleIdGenerateSeed(int32_t seed, bool checkError) {
  if (checkError && seed != *BubbleIdGenerateSeed)
    GPErrorHandle::Log(GPErrorHandle::Sync, "BubbleIdGenerateSeed(" + std::to_string(*BubbleIdGenerateSeed) +
                                                ") !=seed(" + std::to_string(seed) + ")");
  *BubbleIdGenerateSeed = seed;
}

// Its life

Bubble::Bubble() = default;
Bubble::~Bubble() = default;

// Has to run before anything else, with gp's bubbleHandler already made, as the move handler gets
// its pointer. All parts hang below myT, so moving, scaling or hiding that one object does it to
// the whole bubble.
void Bubble::Init(GPMainLogic* gp) {
  _gp = gp;
  myT = SceneObject::Create("Bubble", GPObjs::myT());
  myT->SetActive(false);

  myTO = TexObj::Create(Tex::main::fireIcon, width);
  myTO->myGO()->SetLayer(SymbolicConstant::BubbleLayer);
  myTO->myGO()->AddComponent<BubbleMono>()->Init(this);
  collider = myTO->myGO()->AddComponent<engine::CircleCollider>();
  collider->SetRadius(GetRadius());
  collider->SetEnabled(false);
  Hang(myTO->myT(), myT, {});

  highLight = TexObj::Create(Tex::main::HL_BLUE, width);
  highLight->myGO()->SetLayer(SymbolicConstant::BubbleLayer);
  highLight->Disable();
  Hang(highLight->myT(), myT, {0, 0, 0.025f});

  _effectTO = TexObjSheetAnimation::Create(
      TexObjSheetAnimation::Frames(Tex::main::Bubble_30_00000, Tex::main::Bubble_30_00029), 15, width);
  Hang(_effectTO->myT(), myTO->myT(), {0, 0, -0.025f});

  // Both ends are read at each step, so one kept tween serves every fade that _FadeTo starts.
  auto fade = [this](double t) { SetAlpha(engine::Lerp(_fadeFrom, _fadeTo, static_cast<float>(t))); };
  _fadeTween = Tween::Between(0, 1, FadeSeconds, {this, fade})->SetEase(engine::Ease::Linear)->Keep();
  _appearTween = Tween::Between(0, 1, FadeSeconds, {this, &Bubble::_UpdateAppear})
                     ->SetEase(engine::Ease::Linear)
                     ->SetDelay(AppearDelay)
                     ->Keep();
  bubbleMoveHandler = std::make_unique<BubbleMoveHandler>(this, gp->bubbleHandler.get());
}

bool Bubble::Show(BubbleType type, BubbleSize size, int32_t newElement, const GP::BubblePlacement& placement,
                  Long2 newPos, bool isOpaque, bool isReset, bool isUseSpecialBubbleID) {
  if (specialBubbleHandler) std::exchange(specialBubbleHandler, nullptr)->Destroy();
  // Normal and special bubbles count their depths from different bases, so a change between the
  // two swaps the slot, while one from Split to Heal keeps it. This must come before bubbleType
  // changes, because the old slot is freed under the old kind.
  if (isReset && (type == BubbleType::Norm) != (bubbleType == BubbleType::Norm)) {
    _gp->bubbleHandler->FreeDepth(bubbleType, depthIndex);
    depthIndex = _gp->bubbleHandler->TakeDepth(type);
  }
  bubbleType = type;
  bubbleSize = size;
  element = type == BubbleType::Heal ? static_cast<int32_t>(Game::Element::Heart) : newElement;
  BubblePlacement = placement;
  if (type == BubbleType::Net) {
    specialBubbleHandler = std::make_unique<NetBubbleHandler>();
    specialBubbleHandler->Init();
  }
  _Dress();
  myT->SetActive(true);
  highLight->Disable();
  _isHighLighted = false;
  if (!isReset) {
    pos = newPos;
    _Appear(isOpaque, isUseSpecialBubbleID);
  }

  // Checked last, so that the bubble is fully set up when it is killed. The effect hangs from
  // GPObjs::myT() and not from the bubble, whose own objects are hidden by Reset.
  if (!_gp->bubbleHandler->excludeBubbleTypeHandler->IsExcludeThisType(type)) return true;
  _PlayEffect(GPEffectType::Vedov_Appear_EDIT, GPObjs::myT(), Position());
  _gp->bubbleHandler->KillBubble(this);
  return false;
}

// What has no sprite or size of its own keeps the last one.
void Bubble::_Dress() {
  switch (bubbleType) {
    case BubbleType::Norm:
      if (element < 1 || element > SymbolicConstant::NumElement) break;
      highLight->SetTexID(TexIDHandler::GetHighLightTexID(element));
      [[fallthrough]];
    case BubbleType::Split:
    case BubbleType::ChangeDirection:
    case BubbleType::Net:
    case BubbleType::Heal:
      myTO->SetTexID(TexIDHandler::GetBubbleTexID(bubbleType, element));
      break;
    case BubbleType::DmgX2:
      myTO->SetTexID(Tex::main::GemDmgX2);
      break;
    case BubbleType::ReduceDmg:
      myTO->SetTexID(Tex::main::GemShield);
      break;
    default:
      break;
  }
  if (bubbleSize != BubbleSize::Any) {
    const Widths& widths = bubbleSize == BubbleSize::Small ? SmallWidths : LargeWidths;
    myTO->SetWidth(widths.sprite);
    _effectTO->SetWidth(widths.shimmer);
    highLight->SetWidth(widths.highLight);
    collider->SetRadius(widths.sprite / 2);
  }
  myTO->Commit();
  _effectTO->Commit();
  highLight->Commit();
}

void Bubble::_Appear(bool isOpaque, bool isUseSpecialBubbleID) {
  id = GenBubbleId(isUseSpecialBubbleID);
  // The order counts: _Depth needs this slot, and the move handler and _Place need floatCenter.
  depthIndex = _gp->bubbleHandler->TakeDepth(bubbleType);
  floatCenter = {pos.x, pos.y, _Depth()};
  bubbleMoveHandler->OnSetPos(floatCenter);
  // A period of 3 to 3.5 seconds and a random start within it keep bubbles from swaying in step. A
  // draw of 20 gives 3 + 20 * 0.01 = 3.2 seconds.
  floatPeriod = 3 + BattleRandom::Local().Range(0.0f, 50.0f) * 0.01f;
  floatElapsed = BattleRandom::Local().Range(0.0f, floatPeriod);
  _Place();

  _PlayEffect(GPEffectType::Vedov_Appear_EDIT, myTO->myT(), {});
  _fadeTo = isOpaque ? 1 : TransparentAlpha;
  _appearTween->Restart();
  // The tween has a delay, so the small and clear starting look is set here at once.
  _UpdateAppear(0);
  _StartMotion();
}

void Bubble::_UpdateAppear(double t) {
  auto part = static_cast<float>(t);
  // The growth is fast at first and then slows: halfway, 0.5 * 1.5 = 0.75 gives a scale of 0.875,
  // while alpha has reached just half of _fadeTo.
  float scale = engine::Lerp(0.5f, 1.0f, part * (2 - part));
  myT->SetLocalScale({scale, scale, 1});
  SetAlpha(_fadeTo * part);
}

void Bubble::_StartMotion() {
  StartFloating();
  StartRotate();
  StartMoving();
  StartIdle();
  _effectTO->Resume();
  // Removing first keeps it to one subscription, since restoring a new bubble comes through here
  // twice, from _Appear and from SetBubble. A second one would double the speed of sway and spin.
  UpdateControl::myEvent->Remove({this, &Bubble::_Update});
  UpdateControl::myEvent->Add({this, &Bubble::_Update});
}

// Tweens and timers stop first, so that none of them disturbs the look set below. Hanging myT back
// under GPObjs::myT() undoes CarryBy. The slot is freed under the kind it was taken for, so
// bubbleType has to be unchanged until then.
void Bubble::Reset() {
  _fadeTween->Pause();
  _appearTween->Pause();
  _effectTO->Pause();
  StopIdle();
  UpdateControl::myEvent->Remove({this, &Bubble::_Update});
  _isFloat = _isRotate = _isMoving = _shouldMoving = false;
  isWaitForCollect = false;
  SetWaitForPlayerFishing(false);

  myT->SetActive(false);
  Hang(myT, GPObjs::myT(), SymbolicConstant::hidedPos);
  myT->SetLocalScale({1, 1, 1});
  _SetAngle(0);
  SetAlpha(1);
  _gp->bubbleHandler->FreeDepth(bubbleType, std::exchange(depthIndex, -1));
  posIndex = -1;
}

// Moving

void Bubble::_Update() {
  float delta = engine::Time::Delta();
  if (_isRotate && bubbleType == BubbleType::ChangeDirection) _SetAngle(_angle + delta * DegreesPerSecond);
  if (_isFloat) {
    floatElapsed += delta;
    // Subtracting keeps the overshoot, so the sway does not jump: with a period of 3.2, 3.21
    // becomes 0.01. This clock also runs while the bubble drifts.
    if (floatElapsed >= floatPeriod) floatElapsed -= floatPeriod;
  }
  if (_isMoving && _shouldMoving)
    bubbleMoveHandler->UpdatePos();
  else if (_isFloat)
    _Place();

  if (_isHighLighted != _IsOfCurrentPlayer()) highLight->myGO()->SetActive(_isHighLighted = !_isHighLighted);
}

void Bubble::SetPos(Vector2 center, float period, float elapsed) {
  floatCenter = {center, _Depth()};
  if (period != 0) {
    floatPeriod = period;
    floatElapsed = elapsed;
  }
  _Place();
  bubbleMoveHandler->OnSetPos(floatCenter);
}

void Bubble::_Place() {
  // The offset along x is 0.07 when a period starts, 0 after a quarter and -0.07 halfway. The
  // centre itself stays put, so errors cannot add up.
  float sway = FloatAmplitude * engine::Cos(2 * std::numbers::pi_v<float> * floatElapsed / floatPeriod);
  myT->SetLocalPosition(floatCenter + Vector3(sway, 0));
}

void Bubble::_SetAngle(float degrees) {
  _angle = std::fmod(degrees, 360.0f);
  myT->SetLocalRotation(engine::Quaternion::AboutZ(_angle));
}

void Bubble::SetMovingScale(bool slow) {
  bubbleMoveHandler->SetScale(slow);
}

Vector3 Bubble::Position() const {
  return myT->Position();
}

float Bubble::_Depth() const {
  // Slots lie 0.1 apart, and highlight and shimmer lie 0.025 to either side of their sprite, so
  // bubbles in neighbouring slots do not mix. Slot 3 is 0.3 below its base.
  return (bubbleType == BubbleType::Norm ? ZLayer2D::bubble : ZLayer2D::specialBubble) -
         0.1f * static_cast<float>(depthIndex);
}

// Snapshots

BubbleBigData Bubble::GetBigData() const {
  BubbleBigData data;
  data.SetupFromBubble(*this);
  return data;
}

BubbleSmallData Bubble::GetSmallData() const {
  BubbleSmallData data;
  data.SetupFromBubble(*this);
  return data;
}

void Bubble::SetBubble(const BubbleSmallData& small) {
  SetPos(small.Center(BubblePlacement), small.PeriodSeconds(), small.ElapsedSeconds());
  _SetAngle(small.Degrees());
  myT->SetActive(true);
}

bool Bubble::SetBubble(const BubbleBigData& big, bool isExist) {
  // BubblePlacement must be right before this call, as the saved centre is worked out from it. A
  // new bubble first gets a fresh id and a zero position, which the saved ones then replace, but
  // the id counter has moved on all the same.
  if (!Show(big.type, big.size, big.element, BubblePlacement, {}, false, isExist, false)) return false;
  id = big.id;
  SetBubble(big);
  _StartMotion();
  return true;
}

// The shot

bool Bubble::IsTool() const {
  return bubbleType == BubbleType::Split || bubbleType == BubbleType::ChangeDirection ||
         bubbleType == BubbleType::Net;
}

void Bubble::HitByPlayerShootingLine(const BubbleList* bubbles) {
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_2002);
  if (specialBubbleHandler) specialBubbleHandler->StartCollect(this, bubbles);
}

void Bubble::EndPlayerCollect() {
  if (specialBubbleHandler) specialBubbleHandler->EndCollect();
}

void Bubble::AddAdditionalBubbles(BubbleList& list) {
  if (specialBubbleHandler) specialBubbleHandler->AddAdditionalBubbles(list);
}

void Bubble::SetWaitForPlayerFishing(bool val) {
  isWaitForFishing = val;
  if (!val) bubbleMoveHandler->ReleaseMovingCircle();
}

void Bubble::DisplayCombo() {
  if (bubbleType != BubbleType::Norm) return;
  _gp->playerTeam->comboTextHandler->DisplayCombo();
  if (_IsOfCurrentPlayer()) _gp->playerTeam->comboTextHandler->DisplayCombo();
}

void Bubble::CarryBy(const Object& carrier) {
  // Sway and drift set a position relative to the parent, so under the carrier they would pull the
  // bubble off its place. Spinning goes on.
  _isFloat = _isMoving = false;
  myT->SetParent(carrier);
}

// Its look

bool Bubble::_IsOfCurrentPlayer() const {
  const Player* player = _gp->playerTeam->currentPlayer.Get();
  return bubbleType == BubbleType::Norm && player && player->element() == element;
}

Ref<GPEffect> Bubble::_PlayEffect(GPEffectType type, const Object& parent, Vector3 localPos) {
  Ref<GPEffect> effect = _gp->effectHandler->Get(type, -1, this, false);
  Hang(effect->myT(), parent, localPos);
  // Small sprites are 0.21 / 0.35 = 0.6 times as wide as large ones, and the effect shrinks with
  // them.
  float scale = bubbleSize == BubbleSize::Small ? 0.6f : 1;
  effect->myT()->SetLocalScale({scale, scale, 1});
  effect->Activate();
  return effect;
}

void Bubble::StartIdle() {
  // Clears a call that is still pending, or two chains of Idle would run side by side.
  StopIdle();
  UpdateControl::CallFuncAfter({this, &Bubble::Idle}, engine::Random::Range(0.5f, 2.0f));
}

void Bubble::Idle() {
  _EndIdleEffect();
  if (_IsOfCurrentPlayer()) _idleEffect = _PlayEffect(GPEffectType::Vedov_Idle_effect_EDIT, myTO->myT(), {});
  // The chain goes on for bubbles of other elements too, so they begin to sparkle soon after the
  // acting player changes to theirs.
  UpdateControl::CallFuncAfter({this, &Bubble::Idle}, IdleSeconds);
}

void Bubble::StopIdle() {
  UpdateControl::RemoveCallFunc({this, &Bubble::Idle});
  _EndIdleEffect();
}

// One that has ended by itself may sparkle on another bubble by now.
void Bubble::_EndIdleEffect() {
  Ref<GPEffect> effect = std::exchange(_idleEffect, nullptr);
  if (effect && effect->myT()->Parent() == myTO->myT()) effect->DeActivate();
}

void Bubble::ToTransparent() {
  _FadeTo(TransparentAlpha);
}

void Bubble::ToOpaque() {
  _FadeTo(1);
}

void Bubble::_FadeTo(float target) {
  _fadeFrom = alpha();
  _fadeTo = target;
  // During the appearance _UpdateAppear picks up the new _fadeTo by itself, and a second tween
  // would fight it over the alpha. Halfway through, ToOpaque thus lifts alpha from 0.25 to about
  // 0.5 at the next step.
  if (!_appearTween->IsPlaying()) _fadeTween->Restart();
}

float Bubble::alpha() const {
  return myTO->alpha();
}

void Bubble::SetAlpha(float value) {
  myTO->SetAlpha(value);
  _effectTO->SetAlpha(value);
}

std::string Bubble::ToString() const {
  return "type: " + std::string(EnumName(bubbleType));
}

}  // namespace GP
