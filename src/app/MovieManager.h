#pragma once

#include "app/ApplicationControl.h"
#include "engine/animation/Animator.h"
#include "engine/animation/SkeletonAnimation.h"
#include "engine/drawing/Camera.h"

// Shows movies, which are animations, through a camera of their own beneath the screens. What is loaded plays
// again, whatever a later call names, until `Unload`.
class MovieManager : public LogicComponent<MovieManager> {
 public:
  static const engine::ClassInfo& Class();
  void Init();

  // The state "Start" of a template's animator. The action runs after the time of its longest state.
  void Play(const std::string& item, engine::Action<> onFinish);
  // An animation of a template's skeleton. Without that template the action runs at once.
  void PlaySpine(const std::string& spineName, const std::string& anmName, engine::Action<> onFinish);
  void Stop() { StopAllRoutines(); }  // takes back the action of `Play` only
  void Unload();

 private:
  template <class T>
  engine::Ref<T> _Load(const std::string& path);
  void _Fit();
  void _Show();
  void _OnSpineCompleted() { _onSpineAnmFinish(); }

  engine::Ref<engine::Camera> _camera;
  engine::Ref<engine::Animator> _animObject;
  engine::Ref<engine::SkeletonAnimation> _skelAnim;
  engine::Action<> _onSpineAnmFinish;
};
