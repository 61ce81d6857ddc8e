/*
 * Checks small calculations with numbers, directions, curves and texture coordinates, each against
 * values that can be worked out by hand. Where sines and cosines bring in rounding, the distance
 * to the expected point is checked instead of equality. The last test covers values held by
 * reference, which must mix with plain ones in expressions.
 */
#include <gtest/gtest.h>

#include "foundation/numbers/MathLib.h"

namespace {

using engine::Vector2;
using engine::Vector3;

TEST(MathLib, Numbers) {
  // The flag chooses the direction: true rounds down, false rounds up. The result is then held
  // between 0 and 255.
  EXPECT_EQ(MathLib::ToByte(254.2f, false), 255);
  EXPECT_EQ(MathLib::ToByte(254.8f, true), 254);
  EXPECT_EQ(MathLib::ToByte(-3.5f, false), 0);
  EXPECT_EQ(MathLib::ToByte(300, true), 255);
  // Normalise stops at the ends of the target range, while GetValue goes on beyond them: 4 lies
  // 1.5 times the way from 1 to 3, which gives 10 + 1.5 * 10 = 25.
  EXPECT_EQ(MathLib::Normalise(0, 10, 15, 0, 1), 1);
  EXPECT_EQ(MathLib::Normalise(0, 10, -5, 0, 1), 0);
  EXPECT_EQ(MathLib::GetValue(1, 3, 10, 20, 4), 25);
  EXPECT_EQ(MathLib::GCD(12, 18), 6);
  EXPECT_EQ(MathLib::GCD(7, 0), 7);
  EXPECT_EQ((Float4{1, 2.5f, 0, -1}).ToString(), " (1, 2.5, 0, -1) ");
}

TEST(MathLib, Directions) {
  EXPECT_EQ(MathLib::Relect({1, -1}, {0, 1}), Vector2(1, 1));
  // Angles start at the y axis, so 90 degrees points along x.
  EXPECT_LT(Distance(MathLib::DegToV2(90), {1, 0}), 1e-6f);
  // The offset from the pivot is (1, 2) in x and z. The argument 2 makes it (2, -1) and 4 makes it
  // (-2, 1), quarter turns in opposite directions. The height of the pivot plays no part.
  EXPECT_EQ(MathLib::AARotateY({3, 1, 5}, {2, 9, 3}, 2), Vector3(4, 1, 2));
  EXPECT_EQ(MathLib::AARotateY({3, 1, 5}, {2, 9, 3}, 4), Vector3(0, 1, 4));
  // The lines cross in x and y, and z comes from the first point. Parallel lines give the zero
  // vector.
  EXPECT_EQ(MathLib::LineIntesection({0, 0, 7}, {2, 2, 0}, {0, 2, 0}, {2, 0, 0}), Vector3(1, 1, 7));
  EXPECT_EQ(MathLib::LineIntesection({0, 0, 7}, {2, 2, 0}, {0, 1, 0}, {2, 3, 0}), Vector3());
  EXPECT_EQ(MathLib::ProjectLineOnPlane({1, 2, 3}, {0, 2, 0}), Vector3(1, 0, 3));
  // Half of the way from start to end, (2, 0), is turned by 90 degrees and added to the start: (1,
  // 2).
  Vector2 middle = MathLib::GetQuadraticBezierMiddlePoint(Vector2(1, 0), Vector2(5, 0), 90);
  EXPECT_LT(Distance(middle, {1, 2}), 1e-6f);
  EXPECT_EQ(MathLib::EvalQuadraticBezier({0, 0}, {1, 2}, {2, 0}, 0.5f), Vector3(1, 1));
}

TEST(MathLib, TextureParts) {
  std::vector<Vector2> corners = MathLib::FindUV({0.5f, 0.25f, 0.5f, 0.5f});
  EXPECT_EQ(MathLib::TransformUV(corners), (Float4{0.5f, 0.25f, 0.5f, 0.5f}));
  EXPECT_EQ(MathLib::FromTKUV(MathLib::ToTKUV(corners)), corners);
  std::vector<Vector2> unit = MathLib::FindUV({0, 0, 1, 1});
  // The unit square as the outer part must leave the inner one unchanged.
  EXPECT_EQ(MathLib::FindUVInsideUV(unit, corners), corners);
  // The turn goes around the centre (0.5, 0.5), not around the origin.
  EXPECT_LT(Distance(MathLib::RotateUV(std::vector{Vector2(1, 0.5f)}, 90)[0], {0.5f, 1}), 1e-6f);
}

TEST(MathLib, SharedValuesCountLikePlainOnes) {
  Vector3Ref place(Vector3(1, 2, 3));
  // The sum reads the same object that Set then overwrites, so it must be complete before anything
  // is written.
  place.Set(place + Vector3(1, 1, 1));
  EXPECT_EQ(place - place, Vector3());
  EXPECT_EQ(place.y(), 3);
  engine::Color color = ColorRef(engine::Color32(255, 0, 51));
  EXPECT_FLOAT_EQ(color.b, 0.2f);
}

}  // namespace
