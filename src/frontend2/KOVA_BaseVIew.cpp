/*
 * Slides the listed parts of a screen in from x 1000 to x 0 within 0.8 seconds, keeping their y
 * and z.
 */
#include "frontend2/KOVA_BaseVIew.h"

#include <utility>

#include "engine/animation/Tween.h"
#include "engine/scene/SceneObject.h"

DESCRIBE(KOVA_BaseVIew, engine::Component, {"m_MoveObject", &KOVA_BaseVIew::m_MoveObject},
         {"m_EasyType", &KOVA_BaseVIew::m_EasyType})

void KOVA_BaseVIew::Init() {
  constexpr float fromX = 1000;
  constexpr double seconds = 0.8;
  // Empties the list first, so another Init moves nothing.
  for (const auto& object : std::exchange(m_MoveObject, {})) {
    engine::Vector3 place = object->LocalPosition();
    object->SetLocalPosition({fromX, place.y, place.z});
    engine::Tween::MoveX(object, 0, seconds)->SetEase(m_EasyType);
  }
}
