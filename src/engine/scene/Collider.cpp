/*
 * Finds the colliders that a ray, a point, a circle or a box meets. Every collider joins a global
 * list when it is made, and the queries walk that list through `Each`, which sorts out by state,
 * layer and surrounding box before the exact tests. `InWorld` works out the world shape when it is
 * asked for and keeps it until the object's place version changes or a setter calls `_Changed`.
 * Rays and points rank their results through `Insert`; circles and boxes take them in list order
 * until the room is full.
 */
#include "engine/scene/Collider.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <optional>

#include "engine/objects/Global.h"
#include "engine/scene/SceneObject.h"

namespace engine {

DESCRIBE(Collider, Component)
DESCRIBE(CircleCollider, Collider, {"offset", &CircleCollider::Offset, &CircleCollider::SetOffset},
         {"radius", &CircleCollider::Radius, &CircleCollider::SetRadius})
DESCRIBE(BoxCollider, Collider, {"offset", &BoxCollider::Offset, &BoxCollider::SetOffset},
         {"size", &BoxCollider::Size, &BoxCollider::SetSize})
DESCRIBE(PolygonCollider, Collider, {"corners", &PolygonCollider::Corners, &PolygonCollider::SetCorners})

struct ColliderList {
  std::vector<Collider*> all;  // the oldest first
  uint64_t lastNumber = 0;

  template <class Visit>
  void Each(uint32_t layers, Vector2 min, Vector2 max, Visit visit) const {
    for (Collider* collider : all) {
      // The mask keeps the shift below 32. Layer 2 with `layers` 4 gives 4 >> 2 & 1 = 1, so it is
      // visited.
      if (!collider->Running() || !(layers >> (collider->Object()->Layer() & 31) & 1)) continue;
      const Collider::Shape& shape = collider->InWorld();
      // Boxes that merely touch count as overlapping; the exact test decides.
      if (shape.hasArea && shape.min.x <= max.x && shape.min.y <= max.y && shape.max.x >= min.x &&
          shape.max.y >= min.y)
        visit(collider, shape);
    }
  }
};

namespace {

Global<ColliderList> colliders;

using Shape = Collider::Shape;
using Corners = std::span<const Vector2>;
constexpr Vector2 Everywhere{std::numeric_limits<float>::infinity(), std::numeric_limits<float>::infinity()};

// Visits the sides until one gives true. It begins with the closing side: four corners give 3-0,
// 0-1, 1-2, 2-3. Without corners the loop doesn't run, so the wrapped `last` is never used.
template <class Visit>
bool AnySide(Corners corners, Visit visit) {
  for (size_t i = 0, last = corners.size() - 1; i < corners.size(); last = i++)
    if (visit(corners[last], corners[i])) return true;
  return false;
}

bool Holds(Corners corners, Vector2 point) {
  bool inside = false;
  AnySide(corners, [&](Vector2 a, Vector2 b) {
    // Counts the sides to the right of the point; an odd number means inside, whichever way the
    // corners run. Comparing with > at both ends counts a shared corner once and rules out a
    // division by zero. In a square from (0, 0) to (2, 2), the point (1, 1) has only the side at x
    // = 2 to its right.
    if ((a.y > point.y) != (b.y > point.y) && point.x < a.x + (b.x - a.x) * (point.y - a.y) / (b.y - a.y))
      inside = !inside;
    return false;
  });
  return inside;
}

bool Holds(const Shape& shape, Vector2 point) {
  if (shape.corners.empty()) return (point - shape.center).SquaredLength() <= shape.radius * shape.radius;
  return Holds(shape.corners, point);
}

float SquaredDistance(Vector2 point, Vector2 a, Vector2 b) {
  Vector2 side = b - a;
  float length = side.SquaredLength();
  // Clamping keeps the nearest point on the side. For the point (3, 1) and the side (0, 0) to (2,
  // 0), 6 / 4 becomes 1, and the squared distance to (2, 0) is 2. A side without length counts as
  // the point `a`.
  float along = length > 0 ? Clamp01(Dot(point - a, side) / length) : 0;
  return (point - a - side * along).SquaredLength();
}

bool TouchesCircle(Corners corners, Vector2 center, float radius) {
  return Holds(corners, center) || AnySide(corners, [&](Vector2 a, Vector2 b) {
           return SquaredDistance(center, a, b) <= radius * radius;
         });
}

bool Cross(Vector2 a, Vector2 b, Vector2 c, Vector2 d) {
  auto side = [](Vector2 from, Vector2 to, Vector2 point) { return engine::Cross(to - from, point - from); };
  // Each segment's ends must lie on different sides of the other's line. A product of 0, from an
  // end that lies on the line, counts too.
  return side(a, b, c) * side(a, b, d) <= 0 && side(c, d, a) * side(c, d, b) <= 0;
}

bool TouchesPolygon(const Shape& shape, Corners corners) {
  if (shape.corners.empty()) return TouchesCircle(corners, shape.center, shape.radius);
  // One corner of each is enough: if no sides cross, one polygon lies wholly inside or wholly
  // outside the other.
  return Holds(shape.corners, corners[0]) || Holds(corners, shape.corners[0]) ||
         AnySide(corners, [&](Vector2 a, Vector2 b) {
           return AnySide(shape.corners, [&](Vector2 c, Vector2 d) { return Cross(a, b, c, d); });
         });
}

// Whether a line or a band passes by the shape's box, as it does by most. What is near an edge gets the exact
// test.
bool PassesBy(const Shape& shape, Vector2 point, Vector2 direction, float halfWidth = 0) {
  Vector2 half = (shape.max - shape.min) / 2;
  // The box's half extent across the direction, plus that of the band. For direction (1, 0), half
  // width 0.5 and a half box of (1, 2) it is 2.5. The direction must have length 1; with a zero
  // direction both sides of the test leave nothing out.
  float reach = halfWidth + half.x * std::abs(direction.y) + half.y * std::abs(direction.x);
  return std::abs(engine::Cross(direction, shape.min + half - point)) > reach * 1.01f + 0.01f;
}

std::optional<Plane::Hit> HitCircle(const Shape& shape, Vector2 origin, Vector2 direction) {
  Vector2 away = origin - shape.center;
  float along = Dot(away, direction);
  float root = along * along - away.SquaredLength() + shape.radius * shape.radius;
  // The origin is outside here, since `CastRay` asks `Holds` first. So `along` >= 0 means that the
  // ray leads away from the centre, and a negative root that it misses.
  if (along >= 0 || root < 0) return {};
  // The nearer of the two crossings. From (-3, 0) along (1, 0) to a circle of radius 1 around (0,
  // 0): `along` is -3, `root` 1 and the distance 2.
  float distance = -along - std::sqrt(root);
  Vector2 point = origin + direction * distance;
  return Plane::Hit{point, (point - shape.center).Normalized(), distance, {}};
}

std::optional<Plane::Hit> HitPolygon(const Shape& shape, Vector2 origin, Vector2 direction) {
  std::optional<Plane::Hit> nearest;
  AnySide(shape.corners, [&](Vector2 a, Vector2 b) {
    Vector2 side = b - a;
    float slope = Cross(direction, side);
    // A parallel side has no single crossing point and would divide by zero.
    if (slope == 0) return false;
    // Solves for the way along the ray and the share of the side. From (0, 0) along (1, 0), the
    // side (2, -1) to (2, 1) gives a distance of 2 and a share of 0.5.
    float distance = Cross(a - origin, side) / slope, along = Cross(a - origin, direction) / slope;
    if (distance < 0 || along < 0 || along > 1 || (nearest && distance >= nearest->distance)) return false;
    Vector2 normal = Vector2(side.y, -side.x).Normalized();
    // The normal is turned against the ray, so the corners may run either way round.
    nearest = {origin + direction * distance, Dot(normal, direction) > 0 ? -normal : normal, distance, {}};
    return false;
  });
  return nearest;
}

// Puts a result in its place by rank and drops what is beyond the end.
template <class Result, class Before>
void Insert(std::span<Result> results, int* count, const Result& result, Before before) {
  auto end = results.begin() + *count;
  // Equals go behind those already there, so the older collider stays first.
  auto place = std::upper_bound(results.begin(), end, result, before);
  if (place == results.end()) return;
  // With room left the list grows by one; when it is full, the shift below overwrites the last.
  // Distances 1 and 4 in a room for two become 1 and 3 when 3 arrives.
  if (static_cast<size_t>(*count) < results.size()) ++*count, ++end;
  std::move_backward(place, end - 1, end);
  *place = result;
}

bool IsNearer(const Ref<Collider>& a, const Ref<Collider>& b) {
  return a->Object()->Position().z < b->Object()->Position().z;
}

}  // namespace

Collider::Collider() : _number(++colliders->lastNumber) {
  colliders->all.push_back(this);
}

Collider::~Collider() {
  if (!colliders.Exists()) return;
  auto& all = colliders->all;
  // The numbers only rise and colliders are added at the end, so the list is sorted by number and
  // can be searched by halves.
  auto place = std::lower_bound(all.begin(), all.end(), _number, [](const Collider* other, uint64_t number) {
    return other->_number < number;
  });
  if (place != all.end() && *place == this) all.erase(place);
}

const Shape& Collider::InWorld() const {
  uint32_t version = Object()->PlaceVersion();
  // 0 stands for "not placed", both at first and after `_Changed`; a place version of 0 would
  // leave an old shape in use.
  if (version == _placedAt) return _shape;
  _placedAt = version;
  // `_Place` appends corners, so the old ones must go first.
  _shape.corners.clear();
  _Place(&_shape);
  // A polygon without corners comes here too; its radius of 0 leaves it without area.
  if (_shape.corners.empty()) {
    Vector2 extent(_shape.radius, _shape.radius);
    _shape.min = _shape.center - extent;
    _shape.max = _shape.center + extent;
    _shape.hasArea = _shape.radius > 0;
  } else {
    _shape.min = _shape.max = _shape.corners[0];
    float area = 0;
    AnySide(_shape.corners, [&](Vector2 a, Vector2 b) {
      // Adds signed triangles from the first corner, not from the world's origin, which keeps the
      // numbers small far out. A unit square gives 0.5 + 0.5, with the sign of its winding.
      area += engine::Cross(a - _shape.corners[0], b - _shape.corners[0]) / 2;
      return false;
    });
    for (Vector2 corner : _shape.corners) {
      _shape.min = {std::min(_shape.min.x, corner.x), std::min(_shape.min.y, corner.y)};
      _shape.max = {std::max(_shape.max.x, corner.x), std::max(_shape.max.y, corner.y)};
    }
    // The limit grows with the box: for a unit square it is 0.000002.
    _shape.hasArea = std::abs(area) > (_shape.max - _shape.min).SquaredLength() * 1e-6f;  // rounding aside
  }
  return _shape;
}

void CircleCollider::SetOffset(Vector2 offset) {
  _offset = offset;
  _Changed();
}
void CircleCollider::SetRadius(float radius) {
  _radius = radius;
  _Changed();
}
void CircleCollider::_Place(Shape* shape) const {
  Vector3 scale = Object()->WorldScale();
  shape->center = Object()->WorldPoint(_offset).xy();
  // A circle stays a circle under uneven scale: radius 0.5 at scale (2, -3) becomes 1.5.
  shape->radius = _radius * std::max(std::abs(scale.x), std::abs(scale.y));
}

void BoxCollider::SetOffset(Vector2 offset) {
  _offset = offset;
  _Changed();
}
void BoxCollider::SetSize(Vector2 size) {
  _size = size;
  _Changed();
}
void BoxCollider::_Place(Shape* shape) const {
  Vector2 half = _size / 2;
  // Corners go round the box, so that its sides don't cross. Each is transformed by itself, which
  // carries the object's rotation over.
  for (Vector2 corner : {Vector2(-1, -1), Vector2(-1, 1), Vector2(1, 1), Vector2(1, -1)})
    shape->corners.push_back(Object()->WorldPoint(_offset + half * corner).xy());
}

void PolygonCollider::SetCorners(std::vector<Vector2> corners) {
  _corners = std::move(corners);
  _Changed();
}
void PolygonCollider::_Place(Shape* shape) const {
  for (Vector2 corner : _corners) shape->corners.push_back(Object()->WorldPoint(corner).xy());
}

int Plane::CastRay(Vector2 origin, Vector2 direction, std::span<Hit> hits, uint32_t layers, float length) {
  // With length 1, distances and `length` are in world units.
  direction = direction.Normalized();
  int count = 0;
  // A ray has no bounds of its own, so `Each` gets infinite ones and `PassesBy` does the rough
  // sorting.
  colliders->Each(layers, -Everywhere, Everywhere, [&](Collider* collider, const Shape& shape) {
    if (PassesBy(shape, origin, direction)) return;
    std::optional<Hit> hit;
    if (Holds(shape, origin))
      hit = {origin, -direction, 0, {}};
    else if (direction != Vector2())
      hit =
          shape.corners.empty() ? HitCircle(shape, origin, direction) : HitPolygon(shape, origin, direction);
    if (!hit || hit->distance > length) return;
    hit->collider = collider;
    Insert(hits, &count, *hit, [](const Hit& a, const Hit& b) {
      // Equal distances, such as 0 for all that hold the origin, are ranked by z.
      return a.distance != b.distance ? a.distance < b.distance : IsNearer(a.collider, b.collider);
    });
  });
  return count;
}

int Plane::AtPoint(Vector2 point, std::span<Ref<Collider>> found, uint32_t layers) {
  int count = 0;
  colliders->Each(layers, point, point, [&](Collider* collider, const Shape& shape) {
    if (Holds(shape, point)) Insert(found, &count, Ref<Collider>(collider), &IsNearer);
  });
  return count;
}

int Plane::InCircle(Vector2 center, float radius, std::span<Ref<Collider>> found, uint32_t layers) {
  size_t count = 0;
  Vector2 extent(radius, radius);
  colliders->Each(layers, center - extent, center + extent, [&](Collider* collider, const Shape& shape) {
    bool touches = shape.corners.empty() ? Distance(shape.center, center) <= shape.radius + radius
                                         : TouchesCircle(shape.corners, center, radius);
    // Unlike in `AtPoint`, nothing is ranked: once the room is full, later colliders are left out.
    if (touches && count < found.size()) found[count++] = collider;
  });
  return static_cast<int>(count);
}

int Plane::InBox(Vector2 center, Vector2 size, float degrees, std::span<Ref<Collider>> found,
                 uint32_t layers) {
  size_t count = 0;
  Vector2 along(Cos(degrees * Radians), Sin(degrees * Radians));
  Vector2 right = along * (size.x / 2), up = Vector2(-along.y, along.x) * (size.y / 2);
  const std::array box{center - right - up, center - right + up, center + right + up, center + right - up};
  // The upright box around the turned one: size (2, 2) at 45 degrees reaches about 1.41 each way.
  Vector2 extent(std::abs(right.x) + std::abs(up.x), std::abs(right.y) + std::abs(up.y));
  colliders->Each(layers, center - extent, center + extent, [&](Collider* collider, const Shape& shape) {
    // Takes the box as an endless band along its first axis; `Each` has already limited the other
    // direction.
    if (count == found.size() || PassesBy(shape, center, along, std::abs(size.y) / 2)) return;
    if (TouchesPolygon(shape, box)) found[count++] = collider;
  });
  return static_cast<int>(count);
}

}  // namespace engine
