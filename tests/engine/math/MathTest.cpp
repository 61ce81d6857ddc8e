/*
 * Checks that placements and rotations can be undone, within a tolerance of a thousandth that
 * absorbs float rounding.
 */
#include <gtest/gtest.h>

#include "engine/math/Math.h"

using namespace engine;

namespace {

void ExpectNear(Vector3 a, Vector3 b) {
  EXPECT_LT(Distance(a, b), 1e-3f) << a.x << " " << a.y << " " << a.z;
}

TEST(Math, AnInversePlacementLeadsBack) {
  // The scales multiply to a determinant of only 0.006, which an inverse must not take for zero.
  Matrix4 m = Matrix4::Placement({3, -2, 5}, Quaternion::FromAngles({20, 130, 45}), {2, 0.001f, 3});
  ExpectNear(m.Inverse().Point(m.Point({1, 2, 3})), {1, 2, 3});
}

TEST(Math, AnglesSurviveTheRotation) {
  for (Vector3 angles : {Vector3(0, 0, 90), Vector3(10, 20, 300), Vector3(350, 0, 0)})
    ExpectNear(Quaternion::FromAngles(angles).Angles(), angles);
  ExpectNear(Quaternion::AboutZ(90) * Vector3(1, 0, 0), {0, 1, 0});
}

}  // namespace
