#pragma once

#include <limits>
#include <span>
#include <vector>

#include "engine/math/Math.h"
#include "engine/scene/Component.h"

namespace engine {

// A shape in the plane that queries find: exact, without a margin. A shape without area is never found.
class Collider : public Component {
 public:
  static const ClassInfo& Class();

  Collider();
  ~Collider() override;

  // The shape in the world now: a circle, or else a polygon.
  struct Shape {
    Vector2 center;
    float radius = 0;
    std::vector<Vector2> corners;  // empty for a circle
    Vector2 min, max;              // the box around it
    bool hasArea = false;
  };
  const Shape& InWorld() const;

 protected:
  // Sets the circle or the corners; the rest follows from them.
  virtual void _Place(Shape* shape) const = 0;
  void _Changed() { _placedAt = 0; }

 private:
  friend struct ColliderList;
  uint64_t _number;  // in the order in which they were made
  mutable Shape _shape;
  mutable uint32_t _placedAt = 0;  // the object's place version
};

class CircleCollider final : public Collider {
 public:
  static const ClassInfo& Class();
  Vector2 Offset() const { return _offset; }
  void SetOffset(Vector2 offset);
  float Radius() const { return _radius; }  // grows with the larger scale
  void SetRadius(float radius);

 private:
  void _Place(Shape* shape) const override;
  Vector2 _offset;
  float _radius = 0.5f;
};

class BoxCollider final : public Collider {
 public:
  static const ClassInfo& Class();
  Vector2 Offset() const { return _offset; }
  void SetOffset(Vector2 offset);
  Vector2 Size() const { return _size; }
  void SetSize(Vector2 size);

 private:
  void _Place(Shape* shape) const override;
  Vector2 _offset, _size{1, 1};
};

// Any polygon whose sides don't cross.
class PolygonCollider final : public Collider {
 public:
  static const ClassInfo& Class();
  const std::vector<Vector2>& Corners() const { return _corners; }
  void SetCorners(std::vector<Vector2> corners);

 private:
  void _Place(Shape* shape) const override;
  std::vector<Vector2> _corners;
};

// Queries among the running colliders whose object's layer has its bit in `layers`. They see everything as it
// is at that moment. Each gives at most as many results as the list has room for, and returns their number.
namespace Plane {

constexpr uint32_t AllLayers = ~0u;

struct Hit {
  Vector2 point, normal;
  float distance = 0;
  Ref<Collider> collider;
};

// Nearest first, one for each collider. One that holds the origin is hit there, with a normal against the
// ray. A ray without a direction finds what `AtPoint` finds.
int CastRay(Vector2 origin, Vector2 direction, std::span<Hit> hits, uint32_t layers = AllLayers,
            float length = std::numeric_limits<float>::infinity());

// What holds the point; the smallest z first.
int AtPoint(Vector2 point, std::span<Ref<Collider>> found, uint32_t layers = AllLayers);
// What has a point in common with the circle or the box; the oldest collider first.
int InCircle(Vector2 center, float radius, std::span<Ref<Collider>> found, uint32_t layers = AllLayers);
int InBox(Vector2 center, Vector2 size, float degrees, std::span<Ref<Collider>> found,
          uint32_t layers = AllLayers);

}  // namespace Plane
}  // namespace engine
