/*
 * Plays animator and skeleton movies under a camera that is switched on only for them. Init has to
 * come first, since loading, showing and unloading all use that camera. Play and PlaySpine load
 * only if nothing of their kind is loaded yet, then fit and show the camera. They learn of the end
 * differently: Play by a timed routine, PlaySpine by an event of the skeleton.
 */
#include "app/MovieManager.h"

#include "app/resource/ResourceManager.h"
#include "engine/drawing/Renderer.h"
#include "engine/scene/Template.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "render2d/screen/WidaCamControl.h"

using engine::Ref;

DESCRIBE(MovieManager, engine::Component)

static engine::Routine After(float seconds, engine::Action<> action) {
  co_await engine::Seconds(seconds);
  action();
}

void MovieManager::Init() {
  _camera = engine::Resources::Load<engine::Template>("Movie Camera")
                ->Make(Object())
                ->GetComponent<engine::Camera>();
  _camera->Object()->SetLocalPosition({10000, 10000, 0});
  _camera->Object()->SetActive(false);
  if (auto screens = WidaCamControl::instance())
    screens->screenChangeEvent.Add({this, &MovieManager::_Fit}, this, 0);
}

template <class T>
Ref<T> MovieManager::_Load(const std::string& path) {
  auto movie = CV::ResourceManager::GetInstance()->TryLoad(path, true);
  // A template whose root lacks the wanted component counts as missing, and no object is made from
  // it.
  if (!movie || !movie->Root()->GetComponent<T>()) return {};
  Ref<engine::SceneObject> object = movie->Make(_camera->Object());
  object->SetLocalPosition({});
  return object->GetComponent<T>();
}

// A movie fills the screens' design, whatever the window's shape.
void MovieManager::_Fit() {
  constexpr float HalfHeight = SymbolicConstant::WidaCamHeight / 2.f;
  if (auto screens = WidaCamControl::instance()) {
    _camera->viewport = screens->myCam->viewport;
    _camera->size = HalfHeight * 2 / screens->camWorldHeight;
  }
}

void MovieManager::_Show() {
  // The event covers changes while a movie is shown; this call covers those for which Init found
  // no WidaCamControl to listen to.
  _Fit();
  _camera->Object()->SetActive(true);
}

void MovieManager::Play(const std::string& item, engine::Action<> onFinish) {
  if (!_animObject) _animObject = _Load<engine::Animator>(item);
  _Show();
  _animObject->Play("Start", 0, 0);
  // If "Start" takes 2 seconds and another state 5, the action comes after 5.
  StartRoutine(After(_animObject->Controller()->LongestLength(), std::move(onFinish)));
}

void MovieManager::PlaySpine(const std::string& spineName, const std::string& anmName,
                             engine::Action<> onFinish) {
  if (!_skelAnim) _skelAnim = _Load<engine::SkeletonAnimation>(spineName);
  if (!_skelAnim) return onFinish();
  _Show();
  // Stored before the animation is set, so that its completion finds the action of this call.
  _onSpineAnmFinish = std::move(onFinish);
  _skelAnim->Set(0, anmName, false)->onCompleted.Add({this, &MovieManager::_OnSpineCompleted});
}

// An action of Play that is still waiting isn't taken back here; that takes Stop.
void MovieManager::Unload() {
  if (_animObject) engine::Destroy(_animObject->Object());
  if (_skelAnim) engine::Destroy(_skelAnim->Object());
  _camera->Object()->SetActive(false);
}
