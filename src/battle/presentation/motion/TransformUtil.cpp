/*
 * Animates the position or scale of an object with movers taken from a shared pool. PlayAni turns
 * points into one curve per axis, binds them to the matching setter and starts them. When the
 * curves end, the mover goes back to the pool and the caller's end action runs. StopAll ends the
 * running movers of one object early.
 */
#include "battle/presentation/motion/TransformUtil.h"

#include "engine/objects/Global.h"
#include "foundation/containers/Pool.h"

using engine::SceneObject;
using engine::Vector3;

namespace {

struct PosAni : PoolObj<>, engine::Owner {
  // It is free before the end action runs, which may stop or move the same object again.
  void EndFunc() {
    isFree = true;
    myT = nullptr;
    // The action is taken out before it runs, so if it starts an animation that reuses this mover,
    // the new end action isn't overwritten.
    std::exchange(endAction, nullptr)();
  }

  TransformUtil::Object myT;
  engine::Action<> endAction;
  std::shared_ptr<CurveAniV3> ani = std::make_shared<CurveAniV3>();
};

struct PosAnis : Pool<PosAni> {
  PosAnis() : Pool(40) {}
};
engine::Global<PosAnis> posAni;

engine::Action<Vector3> GetAniFunc(TransformUtil::AniType aniType, TransformUtil::Object t) {
  using enum TransformUtil::AniType;
  return {t, aniType == LocalPos     ? &SceneObject::SetLocalPosition
             : aniType == LocalScale ? &SceneObject::SetLocalScale
                                     : &SceneObject::SetPosition};
}

}  // namespace

// Needs at least as many times as points, as the index into time is not checked.
void TransformUtil::PlayAni(AniType aniType, Object t, std::span<const Vector3> pos,
                            std::span<const float> time, engine::Action<> endAction) {
  auto keysOf = [&](float Vector3::*axis) {
    Ani::KeyFrames keys;
    for (size_t i = 0; i < pos.size(); ++i) keys.push_back({time[i], pos[i].*axis});
    return keys;
  };
  PlayAni(aniType, t, keysOf(&Vector3::x), keysOf(&Vector3::y), keysOf(&Vector3::z), std::move(endAction));
}

void TransformUtil::PlayAni(AniType aniType, Object t, Ani::KeyFrames keyframesA, Ani::KeyFrames keyframesB,
                            Ani::KeyFrames keyframesC, engine::Action<> endAction) {
  // The end of a battle stops animations without telling them.
  for (int i = 0; i < posAni->Count(); ++i)
    if (!(*posAni)[i].ani->isPlaying()) (*posAni)[i].isFree = true;

  PosAni* mover = posAni->GetItem();
  mover->myT = t;
  // A mover reclaimed by the sweep above still holds its old end action, which is dropped here
  // without running.
  mover->endAction = std::move(endAction);
  mover->ani
      ->Init(GetAniFunc(aniType, t), std::move(keyframesA), std::move(keyframesB), std::move(keyframesC))
      ->CreateEnd({mover, &PosAni::EndFunc})
      ->Play();
}

void TransformUtil::StopAll(Object t) {
  // The movers are gathered before any is ended, because end actions may start or stop animations.
  // The second isFree test skips those that an earlier end action has already finished.
  std::vector<PosAni*> movers;
  for (int i = 0; i < posAni->Count(); ++i)
    if (PosAni& mover = (*posAni)[i]; !mover.isFree && mover.myT == t) movers.push_back(&mover);
  for (PosAni* mover : movers)
    if (!mover->isFree) mover->ani->End();
}
