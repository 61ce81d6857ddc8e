#pragma once

#include <memory>

#include "engine/drawing/Mesh.h"
#include "engine/scene/Component.h"

namespace engine {

// Where an object takes touches. It keeps them from what lies behind it, with or without anyone to handle
// them.
class TouchArea : public Component {
 public:
  static const ClassInfo& Class();

  enum class Shape : uint8_t { Box, Diamond, Mesh };

  // Around the object's origin. Unless it got a box of its own, it follows the object's widget.
  Rect Box() const;
  void SetBox(Rect box);
  void SetBox(Vector2 center, Vector2 size) {
    SetBox(Rect{center.x - size.x / 2, center.y - size.y / 2, size.x, size.y});
  }
  bool FollowsWidget() const { return _followsWidget; }
  void SetFollowsWidget(bool follows) { _followsWidget = follows; }

  Shape GetShape() const { return _shape; }
  // A diamond has its corners in the middle of the box's sides.
  void SetShape(Shape shape) { _shape = shape; }
  const std::shared_ptr<Mesh>& GetMesh() const { return _mesh; }
  void SetMesh(std::shared_ptr<Mesh> mesh);  // any flat shape of triangles, in place of the box

  bool Contains(Vector2 local) const;

  void OnEnabled() override;
  void OnDisabled() override;
  // Those that run, the oldest first.
  static const std::vector<TouchArea*>& All();

 private:
  bool _followsWidget = true;
  Shape _shape = Shape::Box;
  Rect _box;
  std::shared_ptr<Mesh> _mesh;
};

}  // namespace engine
