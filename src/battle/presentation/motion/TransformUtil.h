#pragma once

#include <span>

#include "engine/scene/SceneObject.h"
#include "foundation/events/Ani.h"

// Moves or scales objects along curves.
struct TransformUtil {
  enum class AniType { Pos, LocalPos, LocalScale };
  using Object = engine::Ref<engine::SceneObject>;

  // Through points, easing into and out of each.
  static void PlayAni(AniType aniType, Object t, std::span<const engine::Vector3> pos,
                      std::span<const float> time, engine::Action<> endAction = {});
  static void PlayAni(AniType aniType, Object t, Ani::KeyFrames keyframesA, Ani::KeyFrames keyframesB,
                      Ani::KeyFrames keyframesC, engine::Action<> endAction = {});
  static void StopAll(Object t);  // their end actions run
};
