/*
 * Gives components a remembered renderer, shortcuts for placing and scaling their object, and a
 * button that is added on demand.
 */
#include "foundation/objects/CachedBehaviour.h"

#include "battle/presentation/input/GUI_Button.h"
#include "engine/scene/Collider.h"

using engine::Vector3;

DESCRIBE(CachedBehaviour, engine::Component)
DESCRIBE(MyBehaviour, engine::Component)

engine::Ref<engine::Renderer> CachedBehaviour::renderer() const {
  // Looked up again on later calls while none is found.
  if (!_cachedRenderer) _cachedRenderer = Object()->GetComponent<engine::Renderer>();
  return _cachedRenderer;
}

Vector3 CachedBehaviour::GetLocalPositionOf(engine::Ref<engine::SceneObject> targetTransform) const {
  Vector3 place = transform()->Position();
  // A plain difference of positions: the target's rotation and scale are not applied.
  return targetTransform ? place - targetTransform->Position() : place;
}

void CachedBehaviour::Place(engine::Ref<engine::SceneObject> parent) {
  transform()->SetParent(parent);
  // Set after the parent, since local values are relative to it.
  transform()->SetLocalPosition({});
  transform()->SetLocalScale({1, 1, 1});
}

// Reads the whole vector and writes it back, so the other two axes stay.
void CachedBehaviour::_MoveTo(float Vector3::*axis, float value) {
  Vector3 position = transform()->LocalPosition();
  position.*axis = value;
  transform()->SetLocalPosition(position);
}

void CachedBehaviour::_ScaleTo(float Vector3::*axis, float value) {
  Vector3 scale = transform()->LocalScale();
  scale.*axis = value;
  transform()->SetLocalScale(scale);
}

void MyBehaviour::AddButton(float width, float height) {
  // A later call changes nothing, not even the size.
  if (_myButton) return;
  _myButton = Object()->AddComponent<GUI_Button>();
  Object()->AddComponent<engine::BoxCollider>()->SetSize({width, height});
}

void MyBehaviour::OnCreated() {
  _myR = Object()->GetComponent<engine::Renderer>();
}
