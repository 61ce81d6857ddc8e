/*
 * Decides whether a point in an object's own coordinates lies in its touch area, and keeps the
 * list of enabled areas that the search for touches goes through. Contains tests the box first,
 * then the diamond or the triangles within it.
 */
#include "engine/widgets/TouchArea.h"

#include "engine/objects/Global.h"
#include "engine/scene/SceneObject.h"
#include "engine/widgets/Widget.h"

namespace engine {

DESCRIBE(TouchArea, Component, {"followsWidget", &TouchArea::_followsWidget}, {"shape", &TouchArea::_shape},
         {"box", &TouchArea::_box}, {"mesh", &TouchArea::_mesh})

namespace {
Global<std::vector<TouchArea*>> areas;
}

Rect TouchArea::Box() const {
  // An area that follows a widget but finds none uses its own box.
  if (_followsWidget)
    if (Ref<Widget> widget = Object()->GetComponent<Widget>()) return widget->LocalRect();
  return _box;
}

void TouchArea::SetBox(Rect box) {
  _box = box;
  _followsWidget = false;
}

void TouchArea::SetMesh(std::shared_ptr<Mesh> mesh) {
  _mesh = std::move(mesh);
  _shape = Shape::Mesh;
  _followsWidget = false;
  if (!_mesh) return;
  // The box must enclose the mesh, because Contains turns down what lies outside the box before it
  // looks at a triangle.
  Bounds bounds = _mesh->GetBounds();
  _box = {bounds.min.x, bounds.min.y, bounds.Size().x, bounds.Size().y};
}

bool TouchArea::Contains(Vector2 point) const {
  Rect box = Box();
  if (!box.Contains(point)) return false;
  if (_shape == Shape::Diamond) {
    Vector2 away = point - box.Center();
    // In a box of 100 by 60, a point 25 and 15 from the center gives 0.25 + 0.25 = 0.5, just on
    // the edge, which counts as inside.
    return std::abs(away.x) / box.width + std::abs(away.y) / box.height <= 0.5f;
  }
  if (_shape == Shape::Box) return true;
  if (!_mesh) return false;
  const std::vector<int>& corners = _mesh->triangles;
  for (size_t i = 0; i + 2 < corners.size(); i += 3) {
    auto corner = [&](size_t number) {
      auto index = static_cast<size_t>(corners[i + number]);
      // A negative index becomes a huge one in the cast, so this one test catches both ends. Such
      // a corner counts as the origin.
      return index < _mesh->vertices.size() ? _mesh->vertices[index].xy() : Vector2();
    };
    auto side = [&](size_t from, size_t to) {
      return Cross(corner(to) - corner(from), point - corner(from));
    };
    float ab = side(0, 1), bc = side(1, 2), ca = side(2, 0);
    // The point is inside if it lies on the same side of all three edges. Both signs are accepted,
    // so the winding of a triangle doesn't matter.
    if ((ab >= 0 && bc >= 0 && ca >= 0) || (ab <= 0 && bc <= 0 && ca <= 0)) return true;
  }
  return false;
}

void TouchArea::OnEnabled() {
  areas->push_back(this);
}
void TouchArea::OnDisabled() {
  std::erase(*areas, this);
}
const std::vector<TouchArea*>& TouchArea::All() {
  return *areas;
}

}  // namespace engine
