/*
 * Builds a battle scene and plays its entry and its walks between waves. The public methods of
 * GPScene fix the order of steps and leave the visuals to the virtual ones in GPScenes.
 * BattleStart and Walk start the visuals and, beside them, a routine that announces the wave and
 * later runs the end action. Init must come before these, as it creates the objects they animate.
 */
#include "battle/presentation/scenes/GPScene.h"

#include "app/resource/ResourceManager.h"
#include "app/sound/SoundManager.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/turns/WaveLogic.h"
#include "battle/hud/MainUI.h"
#include "battle/presentation/cameras/CamControl.h"
#include "battle/presentation/scenes/SceneParts.h"
#include "engine/animation/Animator.h"
#include "engine/animation/Tween.h"
#include "foundation/objects/GPObjs.h"
#include "foundation/system/Debug.h"
#include "render2d/meshes/CreateRect.h"
#include "render2d/shading/GPMaterialHandler.h"

using engine::Vector3;

namespace GP {
namespace {

constexpr int SceneCount = 8, WalkCount = 3;
constexpr float SkyDrop = 89;  // how far the picture sinks while the battle begins

// The part of its texture that the picture behind the scene shows.
constexpr float SkyRight = 0.44482422f, SkyBottom = 0.14550781f;
constexpr std::array<engine::Vector2, 4> SkyUV{
    {{0, SkyBottom}, {0, 1}, {SkyRight, 1}, {SkyRight, SkyBottom}}};

}  // namespace

std::unique_ptr<GPScene> GPScene::Create(int id) {
  // An unknown id is logged and replaced, so 9 gives Scene1 and the battle still has a place.
  if (id < 1 || id > SceneCount) {
    GPErrorHandle::Log(GPErrorHandle::SceneIDOutOfRange, " id " + std::to_string(id));
    id = 1;
  }
  return std::make_unique<GPScenes>("Scene" + std::to_string(id));
}

void GPScene::Init(GPMainLogic* gp) {
  // Set before _Init, which reads the 3D camera through it.
  _gp = gp;
  _Init();
}

void GPScene::Destroy() {
  // Drops a waiting _AnnounceWave, so it can't announce a wave or run its end action after the
  // objects are gone.
  engine::Routine::StopAllOf(this);
  _Destroy();
}

void GPScene::BattleStart(engine::Action<> endAction) {
  SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_2000);
  _BattleStart();
  engine::Routine::Start(this, _AnnounceWave(std::move(endAction)));
}

void GPScene::BattleStartForRestore(engine::Action<> endAction) {
  _BattleStartForRestore();
  endAction();
}

void GPScene::Walk(engine::Action<> endAction) {
  _Walk();
  engine::Routine::Start(this, _AnnounceWave(std::move(endAction)));
}

// Takes the action by value, so the routine owns it across the waits. It runs 2.5 s after the
// start, whether or not the visuals have finished.
engine::Routine GPScene::_AnnounceWave(engine::Action<> endAction) {
  co_await engine::Seconds(0.4);
  _PlayDisplayWaveEffect();
  co_await engine::Seconds(2.1);
  endAction();
}

void GPScene::_PlayDisplayWaveEffect() {
  // The wave number is read when the effect begins, 0.4 s after the call, so currentWave must be
  // up to date by then.
  _gp->mainUI->DisplayChangeWaveEffect(_gp->waveLogic->currentWave);
}

void GPScenes::Preload() {
  CV::ResourceManager::GetInstance()->Preload("GPScene/" + _sceneName);
}

void GPScenes::_Init() {
  _sceneGO = CV::ResourceManager::GetInstance()->Load("GPScene/" + _sceneName)->Make(GPObjs::myT());
  _sceneGO->SetPosition({0, 310.8f, 175});
  _sceneGO->SetLocalScale({31.2f, 31.2f, 31.2f});
  _sceneGO->SetLocalAngles({13.84399f, 180, 0});
  _sceneAnim = _sceneGO->GetComponentBelow<engine::Animator>();

  auto materials = _sceneGO->GetComponent<MaterialReference>();
  materials->mat->SetShader(engine::Shader::Find("Custom/Sprite/3DScene"));
  if (materials->alphaMat)
    materials->alphaMat->SetShader(engine::Shader::Find("Custom/Sprite/3DSceneWithAlpha"));

  // The picture shares the main material of the scene, so a tint on that material reaches both.
  _bgGO = CreateRect::Create(1.0411428f, 2, materials->mat, SkyUV);
  _bgGO->SetName("BG");
  _bgGO->SetParent(GPObjs::myT());
  _bgGO->SetLocalScale({93, 93, 93});
  // Placed relative to where the 3D camera stands now; no code here makes it follow later.
  _bgGO->SetPosition(_gp->cam3D->myT->Position() + Vector3(0, -40, 250));
}

void GPScenes::_Destroy() {
  engine::Destroy(_sceneGO);
  engine::Destroy(_bgGO);
}

void GPScenes::_BattleStart() {
  // Lifted by 89 and then lowered by the same amount over 2 s, so the picture ends where _Init put
  // it.
  _bgGO->SetLocalPosition(_bgGO->LocalPosition() + Vector3(0, SkyDrop));
  engine::Tween::MoveY(_bgGO, -SkyDrop, 2)->SetRelative();
  _sceneAnim->Play("EnterGameplay", -1, 0);
}

void GPScenes::_BattleStartForRestore() {
  // Passes 1 where _BattleStart passes 0, to show the entry as finished. The picture already
  // stands in its final place.
  _sceneAnim->Play("EnterGameplay", -1, 1);
}

void GPScenes::_Walk() {
  // Runs 1, 2, 3 and then 1 again, since 3 % 3 + 1 is 1.
  _currentAnimNum = _currentAnimNum % WalkCount + 1;
  _sceneAnim->Play("transition" + std::to_string(_currentAnimNum));
}

void GPScenes::Darken(bool isDarken, float overTime) {
  auto tint = _sceneGO->GetComponent<GPScenePrefab>();
  // A scene without a GPScenePrefab keeps its brightness.
  if (tint) isDarken ? tint->Darken(overTime) : tint->Lighten(overTime);
}

}  // namespace GP
