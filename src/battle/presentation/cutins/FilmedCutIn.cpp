/*
 * Films a figure on a distant stage and shows the picture on a plane in a frame over the field.
 * The first Cast builds stage, frame and camera; each Cast then replaces the figures, which are
 * addressed by their position in the given list. Start chooses one of them, restarts both clips
 * and switches the camera on, and Stop switches all three objects off. A set `stage` is the sign
 * that everything is built, so Start needs a Cast before it, while Stop may come at any time.
 */
#include "battle/presentation/cutins/FilmedCutIn.h"

#include "app/resource/ResourceManager.h"
#include "battle/presentation/ZLayer.h"
#include "battle/presentation/monsters/SpineMonster.h"
#include "battle/presentation/monsters/SpineMonsterPosition.h"
#include "engine/animation/Animator.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "render2d/sprites/CustomTexObj.h"

using engine::Ref;
using engine::SceneObject;

namespace GP {
namespace {
constexpr int FilmWidth = 640;  // in pixels
}

Ref<SceneObject> FilmedCutIn::MakeLasting(const std::string& path, engine::Vector3 position) {
  auto object = CV::ResourceManager::GetInstance()->Load(path)->Make();
  object->KeepAcrossScenes();
  object->SetPosition(position);
  object->SetActive(false);
  return object;
}

void FilmedCutIn::Replay(Ref<SceneObject> object, std::string_view state) {
  object->SetActive(false);
  object->SetActive(true);
  object->GetComponent<engine::Animator>()->Play(state, 0, 0);
}

FilmedCutIn::FilmedCutIn(Look look) : _look(look) {}
FilmedCutIn::~FilmedCutIn() = default;

void FilmedCutIn::Preload() const {
  CV::ResourceManager::GetInstance()->Preload(
      {ResourceInfo::Create(_look.stage), ResourceInfo::Create(_look.frame)});
}

void FilmedCutIn::_Build() {
  frame = MakeLasting(_look.frame, {SymbolicConstant::gpCamX, 0.3f, ZLayer2D::activeSkillCutin});
  auto plane = frame->Find("renderTex")->GetComponent<CustomPlane>();
  // The film takes the plane's proportions so that it isn't stretched: a plane of 16 by 9 gives
  // 640 by 360 pixels.
  _camera.Init(_look.worldHeight, FilmWidth,
               static_cast<int>(std::lround(plane->height * FilmWidth / plane->width)));
  _camera.camGO->SetActive(false);
  _renderTexR = plane->Object()->GetComponent<engine::Renderer>();
  _renderTexR->OwnMaterial()->SetTexture(_camera.renderTex);
  // Placed relative to the camera, so the camera has to be set up first. With a floor of 29.6 the
  // stage stands 29.6 below the camera's position.
  stage = MakeLasting(_look.stage, _camera.camPos + engine::Vector3(0, -_look.floor, 50));
}

void FilmedCutIn::Cast(const std::vector<int>& monsterID) {
  if (!stage) _Build();
  Dismiss();
  // An id of 0 gets an actor too; leaving it out would shift the later ones away from their slots.
  for (int id : monsterID) {
    Actor actor{std::make_unique<SpineMonster>(id), SpineMonsterPosition::GetOffset(id)};
    actor.figure->Init();
    Ref<SceneObject> figure = actor.figure->myT;
    figure->SetParent(stage->Find("monster/Parent"), SceneObject::Keep::Local);
    figure->SetLocalPosition({});
    // Only width and height follow the placement. An active scale of 1.2 with a figureScale of
    // 0.001 gives 0.0012, 0.0012 and 0.001.
    figure->SetLocalScale(engine::Vector3(actor.placement->GetActiveScale().xy(), 1) * _look.figureScale);
    figure->SetActive(false);
    _actors.push_back(std::move(actor));
  }
}

void FilmedCutIn::Dismiss() {
  Stop();
  // The list is emptied as the loop takes it over, so a second Dismiss finds nothing to destroy.
  for (const Actor& actor : std::exchange(_actors, {})) actor.figure->Destroy();
}

// The actor keeps ownership, so the result is good only until the next Cast or Dismiss. An index
// outside the cast throws.
Ref<SpineMonster> FilmedCutIn::Figure(int index) const {
  return _actors.at(static_cast<size_t>(index)).figure.get();
}

const SpineMonsterPosition& FilmedCutIn::PlacementOf(int index) const {
  return *_actors.at(static_cast<size_t>(index)).placement;
}

void FilmedCutIn::Start(int index) {
  Ref<SpineMonster> star = Figure(index);
  for (const Actor& actor : _actors) actor.figure->myGO->SetActive(star == actor.figure.get());
  // Moves the figures' common parent; the figures themselves stay at its origin, where Cast put
  // them.
  stage->Find("monster")->SetLocalPosition(PlacementOf(index).GetActiveOffset());
  auto attack = stage->GetComponent<SpineAnimation>();
  attack->SetEnemy(star);
  attack->SetStartTime(PlacementOf(index).GetActiveTime());

  for (const auto& object : {stage, frame}) Replay(object, object->Name());
  _camera.camGO->SetActive(true);
  engine::Routine::Start(this, _HideOldFilm());
}

// The texture still holds the last picture of the former film until the camera has drawn again, so
// the plane stays hidden for one frame.
engine::Routine FilmedCutIn::_HideOldFilm() {
  _renderTexR->SetEnabled(false);
  co_await engine::NextFrame();
  _renderTexR->SetEnabled(true);
}

void FilmedCutIn::Stop() {
  if (!stage) return;
  for (const auto& object : {_camera.camGO, stage, frame}) object->SetActive(false);
}

}  // namespace GP
