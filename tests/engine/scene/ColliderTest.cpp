/*
 * Places colliders in the plane, asks rays, points, circles and boxes what they meet, and compares
 * the names found as one string. That string checks both which colliders were found and in which
 * order. Expected values come from plain geometry, often just on either side of touching.
 */
#include <gtest/gtest.h>

#include "engine/scene/Collider.h"
#include "engine/scene/Engine.h"
#include "engine/scene/SceneObject.h"

using namespace engine;

namespace {

class ColliderTest : public testing::Test {
 protected:
  ~ColliderTest() override { Engine::Stop(); }

  // Sets place and layer before the collider is added, and returns the collider so that a test can
  // go on to shape it.
  template <class T>
  Ref<T> Add(const char* name, Vector3 place, int layer = 0) {
    auto object = SceneObject::Create(name);
    object->SetLocalPosition(place);
    object->SetLayer(layer);
    return object->AddComponent<T>();
  }
  std::string Names(int count) {
    std::string names;
    for (int i = 0; i < count; ++i) names += found[i]->Object()->Name();
    return names;
  }
  std::string Cast(Vector2 origin, Vector2 direction, uint32_t layers = Plane::AllLayers) {
    std::string names;
    int count = Plane::CastRay(origin, direction, hits, layers);
    for (int i = 0; i < count; ++i) names += hits[i].collider->Object()->Name();
    return names;
  }

  // Room for four results, filled again by each query that is given it. Checks on hits therefore
  // belong to the latest cast.
  Ref<Collider> found[4];
  Plane::Hit hits[4];
};

void ExpectNear(Vector2 a, Vector2 b) {
  EXPECT_NEAR(a.x, b.x, 1e-5);
  EXPECT_NEAR(a.y, b.y, 1e-5);
}

TEST_F(ColliderTest, RaysHitTheNearestFirst) {
  Add<CircleCollider>("c", {10, 0})->SetRadius(2);
  auto box = Add<BoxCollider>("b", {5, 0});
  box->SetSize({2, 2});
  box->Object()->SetLocalAngles({0, 0, 45});
  Add<PolygonCollider>("p", {20, 0})->SetCorners({{0, -1}, {0, 1}, {2, 1}, {2, -1}});
  // The direction has length 3, yet the distance of the polygon below is 20: distances are in
  // units of the plane, not multiples of the direction.
  EXPECT_EQ(Cast({0, 0}, {3, 0}), "bcp");
  // Turned by 45 degrees, the box of side 2 points a corner at the ray, half a diagonal or about
  // 1.41 before its centre.
  ExpectNear(hits[0].point, {5 - std::sqrt(2.f), 0});
  ExpectNear(hits[1].point, {8, 0});
  ExpectNear(hits[1].normal, {-1, 0});
  ExpectNear(hits[2].normal, {-1, 0});
  EXPECT_EQ(hits[2].distance, 20);
  EXPECT_EQ(Cast({0, 0.5f}, {1, 0}), "bcp");
  ExpectNear(hits[0].normal, Vector2(-1, 1).Normalized());
  // At this height the ray passes over the box, which ends at about 1.41, and over the polygon,
  // which ends at 1. Only the circle of radius 2 is left.
  EXPECT_EQ(Cast({0, 1.5f}, {1, 0}), "c");
  EXPECT_EQ(Cast({0, 0}, {-1, 0}), "");
  // The last argument limits the length: the box at about 3.59 is within 7, the circle at 8 is
  // not.
  EXPECT_EQ(Plane::CastRay({0, 0}, {1, 0}, hits, Plane::AllLayers, 7), 1);
  EXPECT_EQ(Plane::CastRay({0, 0}, {1, 0}, std::span(hits, 2)), 2);
  EXPECT_EQ(hits[0].collider, box);
}

TEST_F(ColliderTest, ARayFromInsideHitsAtItsOrigin) {
  Add<BoxCollider>("b", {0, 0})->SetSize({4, 4});
  Add<CircleCollider>("c", {5, 0});
  EXPECT_EQ(Cast({1, 0}, {1, 0}), "bc");
  EXPECT_EQ(hits[0].point, Vector2(1, 0));
  // There is no surface where the ray begins inside, so the normal simply points against the ray.
  EXPECT_EQ(hits[0].normal, Vector2(-1, 0));
  // Without a direction the ray is only a point, and the circle further on is not reached.
  EXPECT_EQ(Cast({1, 0}, {0, 0}), "b");
}

TEST_F(ColliderTest, QueriesSeeTheMoment) {
  auto circle = Add<CircleCollider>("c", {0, 0}, 14);
  auto seen = [&] { return Plane::AtPoint({0.4f, 0}, found, 1u << 14); };
  EXPECT_EQ(seen(), 1);
  circle->Object()->SetLayer(15);
  EXPECT_EQ(seen(), 0);
  circle->Object()->SetLayer(14);
  circle->SetEnabled(false);
  EXPECT_EQ(seen(), 0);
  circle->SetEnabled(true);
  circle->SetRadius(0.3f);
  EXPECT_EQ(seen(), 0);
  // The radius of 0.3 becomes 0.6 along x and covers the point at 0.4 again.
  circle->Object()->SetLocalScale({2, 1, 1});
  EXPECT_EQ(seen(), 1);
  circle->Object()->SetActive(false);
  EXPECT_EQ(seen(), 0);
  circle->Object()->SetActive(true);
  // No frame runs before the next query, so a destroyed object has to vanish from queries at once.
  Destroy(circle->Object());
  EXPECT_EQ(seen(), 0);
}

TEST_F(ColliderTest, AtAPointTheSmallestZComesFirst) {
  Add<BoxCollider>("a", {0, 0, 3});
  Add<BoxCollider>("b", {0, 0, -1});
  Add<CircleCollider>("c", {0, 0, 1});
  EXPECT_EQ(Names(Plane::AtPoint({0, 0}, found)), "bca");
  EXPECT_EQ(Names(Plane::AtPoint({0, 0}, std::span(found, 1))), "b");
  // All distances are equal here, so z decides as it does at a point.
  EXPECT_EQ(Cast({0, 0}, {0, 0}), "bca");
}

TEST_F(ColliderTest, OverlapsAreExact) {
  Add<CircleCollider>("c", {0, 0})->SetRadius(1);
  Add<BoxCollider>("b", {10, 0})->SetSize({2, 2});
  Add<PolygonCollider>("p", {20, 0})
      ->SetCorners({{-2, -2}, {0, 0}, {2, -2}, {2, 2}, {-2, 2}});  // with a notch
  // Touching counts: radii of 1 and 1 meet at distance 2 but not at 2.001. Near the box's corner
  // at (11, 1), the centre (11.8, 1.8) is 1.13 away and misses, (11.7, 1.7) is 0.99 away and hits.
  // From (20, -1) the sides of the notch are 0.71 away, between the radii 0.5 and 0.8.
  const struct {
    Vector2 center;
    float radius;
    const char* found;
  } circles[] = {{{2, 0}, 1, "c"},       {{2.001f, 0}, 1, ""},    {{12, 0}, 1, "b"},
                 {{11.8f, 1.8f}, 1, ""}, {{11.7f, 1.7f}, 1, "b"}, {{10, 0}, 0.1f, "b"},
                 {{20, -1}, 0.5f, ""},   {{20, -1}, 0.8f, "p"},   {{10, 0}, 30, "cbp"}};
  for (const auto& c : circles)
    EXPECT_EQ(Names(Plane::InCircle(c.center, c.radius, found)), c.found) << c.center.x << " " << c.center.y;
  // The box at 2.1 ends at 1.1, short of the circle; turned by 45 degrees its corner reaches 0.69.
  // The box at (20, -1.5) lies wholly within the notch, so a test against the polygon's outer
  // bounds alone would wrongly find it.
  const struct {
    Vector2 center, size;
    float degrees;
    const char* found;
  } boxes[] = {{{2, 0}, {2, 2}, 0, "c"},       {{2.1f, 0}, {2, 2}, 0, ""},   {{2.1f, 0}, {2, 2}, 45, "c"},
               {{5, 0}, {30, 0.1f}, 0, "cbp"}, {{5, 5}, {30, 0.1f}, 90, ""}, {{10, 0}, {0.1f, 0.1f}, 0, "b"},
               {{20, -1.5f}, {1, 1}, 0, ""},   {{10, 0}, {9, 9}, 0, "b"}};
  for (const auto& b : boxes)
    EXPECT_EQ(Names(Plane::InBox(b.center, b.size, b.degrees, found)), b.found)
        << b.center.x << " " << b.degrees;
}

TEST_F(ColliderTest, WithoutAreaNothingIsFound) {
  Add<PolygonCollider>("p", {0, 0})->SetCorners({{0, 0}, {0, 0}, {0, 0}, {0, 0}});
  Add<PolygonCollider>("q", {0, 0});
  // Three corners on one line enclose nothing, though the line itself crosses the queries below.
  Add<PolygonCollider>("r", {0, 0})->SetCorners({{-1, -1}, {0.3f, 0.3f}, {1, 1}});
  Add<BoxCollider>("b", {0, 0})->SetSize({0, 5});
  EXPECT_EQ(Cast({-1, 0}, {1, 0}), "");
  EXPECT_EQ(Plane::InCircle({0, 0}, 1, found), 0);
  EXPECT_EQ(Plane::InBox({0, 0}, {1, 1}, 0, found), 0);
}

}  // namespace
