/*
 * Creates an object with an animator, plays states on it and carries the end of a state back to
 * the battle's code. _Build has to run before _Play, which switches the animator on; _Rest
 * switches it off again. The state behaviours look for an interface component on the animator's
 * own object and call it, so the component has to sit on that object and not on a child.
 */
#include "battle/presentation/animators/AnimWrapper.h"

#include "app/resource/ResourceManager.h"
#include "engine/animation/Animator.h"

using engine::Animator;

namespace GP {

DESCRIBE(AnimInterfaceParent, engine::Component)
DESCRIBE(TextAnimatorInterface, engine::Component)

void AnimWrapper::_Build(std::string name, const std::string& controller,
                         engine::Ref<engine::SceneObject> parentT) {
  _animGO = engine::SceneObject::Create(std::move(name), parentT);
  _animator = _animGO->AddComponent<Animator>();
  _animator->SetController(
      CV::ResourceManager::GetInstance()->Load<engine::AnimatorController>("GPAniamtion/" + controller));
  // Rests at once, so that the controller doesn't start to run before the first _Play.
  _Rest();
}

void AnimWrapper::_Play(std::string_view state, int layer) {
  _animator->SetEnabled(true);
  _animator->Play(state, layer, 0);
}

void AnimWrapper::_Rest() {
  _animator->SetEnabled(false);
}

// What the states of the battle's controllers carry.
namespace {

void TellEnd(Animator& animator, int layer) {
  // An object without the interface is passed over, so controllers can be used where nobody
  // listens.
  if (auto listener = animator.Object()->GetComponent<AnimInterfaceParent>()) listener->DisableAnim(layer);
}

// Tells of the state's end a frame late, when its last values have been shown.
class DisableWhenEndAnimState : public engine::StateBehaviour {
 public:
  static const engine::ClassInfo& Class();
  void OnUpdate(Animator& animator, int layer) override {
    // std::exchange returns the old flag: the first update past 1.01 gets false and only sets it,
    // the next one gets true and tells. Further updates in the state tell again, so DisableAnim
    // has to bear repeated calls.
    if (animator.StateTime(layer) > 1.01f && std::exchange(_oneFramePassed, true)) TellEnd(animator, layer);
  }

 private:
  bool _oneFramePassed = false;
};

class DisableWhenStartAnimState : public engine::StateBehaviour {
 public:
  static const engine::ClassInfo& Class();
  // Tells on entry, without waiting for the state's time to run.
  void OnEnter(Animator& animator, int layer) override { TellEnd(animator, layer); }
};

class EndTextAnimatorBehaviour : public engine::StateBehaviour {
 public:
  static const engine::ClassInfo& Class();
  void OnExit(Animator& animator, int /*layer*/) override {
    if (auto text = animator.Object()->GetComponent<TextAnimatorInterface>()) text->EndAnim();
  }
};

DESCRIBE(DisableWhenEndAnimState, engine::StateBehaviour)
DESCRIBE(DisableWhenStartAnimState, engine::StateBehaviour)
DESCRIBE(EndTextAnimatorBehaviour, engine::StateBehaviour)

}  // namespace
}  // namespace GP
