/*
 * Plays a battle figure's animations and brings it back to rest. Attacks and hits go through
 * _PlayOnce, which notes when the animation will end; _MyUpdate, called by the shared update
 * event, returns the figure to idle after that time. An attack's callback waits in _atkCallBack
 * until the "hit" event, the end or the next animation releases it. Init fetches the figure and
 * its components, so it must come before any playing. PlayerSpineMonsterEffect wraps one such
 * figure and places it by its SpineMonsterPosition record.
 */
#include "battle/presentation/monsters/SpineMonster.h"

#include <limits>

#include "battle/flow/characters/Player.h"
#include "battle/presentation/ZLayer.h"
#include "battle/presentation/monsters/GPSpineMonsterHandler.h"
#include "battle/presentation/monsters/SpineMonsterPosition.h"
#include "engine/animation/SkeletonAnimation.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/numbers/SymbolicConstant.h"

using engine::Vector3;

namespace GP {
namespace {
constexpr float FramesPerSecond = 30;
constexpr float AtOnce = std::numeric_limits<float>::max();  // a speed that ends every animation
}  // namespace

void SpineMonster::Init() {
  myT = myGO = GPSpineMonsterHandler::GetInstance()->GetMonster(_monsterID);
  myT->SetPosition(SymbolicConstant::gpEnemySpawnPos);
  myT->SetLocalScale(Vector3(1, 1, 1) * 4.548457f);
  myR = myGO->GetComponent<engine::MeshRenderer>();
  _skeletonAni = myGO->GetComponent<engine::SkeletonAnimation>();
  _skeletonAni->onEvent.Add({this, &SpineMonster::_OnEvent});
  UpdateControl::myEvent->Add({this, &SpineMonster::_MyUpdate});
  SetFlashValue(0);
}

void SpineMonster::Destroy() {
  UpdateControl::myEvent->Remove({this, &SpineMonster::_MyUpdate});
  engine::Destroy(myGO);
}

void SpineMonster::PlayAttackAni(engine::Action<> callBack, float time) {
  // Frame 15 becomes 0.5 s into the animation.
  _PlayOnce("attack", time / FramesPerSecond);
  // Stored only after _PlayOnce, which strikes first and would otherwise run the new callback at
  // once instead of at the blow.
  _atkCallBack = std::move(callBack);
}

void SpineMonster::PlayGetHitAni() {
  _PlayOnce("behit", 0);
}

void SpineMonster::_PlayOnce(std::string_view animation, float fromSeconds) {
  // An attack that is cut short still owes its callback, so it is paid before the new animation
  // takes over.
  _Strike();
  if (!_skeletonAni) return;
  // A player's figure rests at the speed AtOnce, at which the new animation would be over
  // immediately.
  Resume();
  auto played = _skeletonAni->Set(0, animation, false);
  played->time = static_cast<double>(fromSeconds);
  _isInIdleState = false;
  _nextIdleTime = UpdateControl::timePassed() + static_cast<double>(played->Length());
}

void SpineMonster::_OnEvent(std::string_view name) {
  if (name == "hit") _Strike();
}

void SpineMonster::_Strike() {
  // Emptied before the call, so the callback runs once even if it starts another animation, which
  // would strike again.
  std::exchange(_atkCallBack, nullptr)();
}

void SpineMonster::_MyUpdate() {
  if (_isInIdleState || UpdateControl::timePassed() < _nextIdleTime || !_skeletonAni) return;
  _isInIdleState = true;
  if (_isPlayer)
    PauseAtFirstFrame();
  else
    PauseAtFirstFrame2(false);
  // Covers an attack that ended without a "hit" event. It comes last, so that a callback which
  // starts a new attack isn't overridden by the idle animation set above.
  std::exchange(_atkCallBack, nullptr)();
}

void SpineMonster::PauseAtFirstFrame() {
  // The speed doubles as the mark of a figure that is already paused.
  if (_skeletonAni->speed == AtOnce) return;
  PauseAtFirstFrame2(true);
  _skeletonAni->speed = AtOnce;
}

void SpineMonster::PauseAtFirstFrame2(bool isPause) {
  _skeletonAni->Set(0, "idle", !isPause);
}

void SpineMonster::Resume() {
  _skeletonAni->speed = 1;
}

void SpineMonster::FixPosToBone() {
  if (auto head = _skeletonAni->PlaceOf("bone26")) oriHeadPos = {*head, myT->Position().z};
}

engine::Color SpineMonster::color() const {
  return _skeletonAni->color;
}

void SpineMonster::SetColor(engine::Color color) {
  if (_skeletonAni) _skeletonAni->color = color;
}

void SpineMonster::SetFlashValue(float flashValue) {
  if (myR) myR->values.SetFloat("_Flash", flashValue);
}

void PlayerSpineMonsterEffect::Init(Player* player) {
  Init2(player->monsterID);
}

void PlayerSpineMonsterEffect::Init2(int monsterId) {
  // Takes the figure of an earlier Init2 out of the scene and off the update event before its
  // wrapper is replaced.
  Destroy();
  spineMosnter = std::make_unique<SpineMonster>(monsterId, true);
  spineMosnter->Init();

  auto placement = SpineMonsterPosition::GetOffset(monsterId);
  constexpr Vector3 BelowScreen{SymbolicConstant::gpCamX, SymbolicConstant::gpCamBottom - 0.4f,
                                ZLayer2D::playerNormAtkCutin};
  _oriPos = BelowScreen + placement->GetPlayerNormAtkOffset();
  _oriScale = placement->GetPlayerNormAtkScale() * 0.0022577872f;
  _startFrame = placement->GetPlayerNormAtkTime();
  // Needs _oriPos and _oriScale, which are the base that the clips' offsets and factors are
  // applied to.
  SetRelativePos(0, 0, 1, 1);
  spineMosnter->myGO->SetActive(false);
}

void PlayerSpineMonsterEffect::Destroy() {
  if (spineMosnter) spineMosnter->Destroy();
}

void PlayerSpineMonsterEffect::SetRelativePos(float x, float y, float scaleX, float scaleY) {
  if (!spineMosnter->myT) return;
  spineMosnter->myT->SetPosition(_oriPos + Vector3(x, y));
  spineMosnter->myT->SetLocalScale({scaleX * _oriScale.x, scaleY * _oriScale.y, 1});
}

void PlayerSpineMonsterEffect::SetColor(float r, float g, float b, float a) {
  if (!spineMosnter->myGO) return;
  // An alpha of 0.001 counts as clear. Init2 leaves the figure hidden, so the first visible colour
  // is what shows it.
  bool isShown = a >= 0.002f;
  spineMosnter->myGO->SetActive(isShown);
  if (isShown) spineMosnter->SetColor({r, g, b, a});
}

}  // namespace GP

DESCRIBE(SpineAnimation, engine::Component, {"PlayAttackEffect", &SpineAnimation::PlayAttackEffect})

void SpineAnimation::PlayAttackEffect() {
  if (_enemy) _enemy->PlayAttackAni({}, _startTime);
}
