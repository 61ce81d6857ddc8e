/*
 * Evaluates curves and gradients at chosen times and compares them with values worked out by hand,
 * then sends both through their one-line text form and back. The text is read either through the
 * type description or by the object itself, and both ways fill the same keys.
 */
#include <gtest/gtest.h>

#include "engine/math/Curve.h"
#include "engine/objects/Type.h"

using namespace engine;

namespace {

TEST(CurveTest, IsAHermiteSegmentBetweenKeysAndClampedOutside) {
  // Keys given as time and value alone have level slopes. At 1.5, u = (1.5 - 1) / (3 - 1) = 0.25,
  // so the result is 11.5625.
  Curve curve({{1, 10}, {3, 20}});
  EXPECT_FLOAT_EQ(curve.At(0), 10);
  EXPECT_FLOAT_EQ(curve.At(1.5f), 10 + 10 * (3 * 0.0625f - 2 * 0.015625f));  // 3u² − 2u³
  EXPECT_FLOAT_EQ(curve.At(9), 20);
  // Slopes are per second, whatever the segment's length.
  EXPECT_FLOAT_EQ(Curve::Line(0, 0, 4, 2).At(1), 0.5f);
  EXPECT_FLOAT_EQ(Curve().At(1), 0);
  // Two keys at one time make a step.
  Curve step({{0, 1}, {1, 1}, {1, 5}, {2, 5}});
  EXPECT_FLOAT_EQ(step.At(0.999f), 1);
  EXPECT_FLOAT_EQ(step.At(1), 5);
}

TEST(CurveTest, LoopsWhatLiesBetweenItsKeys) {
  Curve curve = Curve::Line(1, 0, 3, 2);
  curve.loops = true;
  // Time 0 lies before the first key and is clamped, not wrapped. After the last key the period is
  // 2, so 8 becomes 1 + 7 mod 2 = 2, halfway up the line.
  EXPECT_FLOAT_EQ(curve.At(0), 0);
  EXPECT_FLOAT_EQ(curve.At(3.5f), 0.5f);
  EXPECT_FLOAT_EQ(curve.At(8), 1);
}

TEST(CurveTest, IsWrittenInOneLine) {
  Curve curve;
  // A key is time, value, slope in and slope out, the slopes being optional. Words such as loop
  // stand last.
  ASSERT_TRUE(ReadText(TypeOf<Curve>(), &curve, "0 0, 0.5 1, 1 0 -2 0.5, loop"));
  ASSERT_EQ(curve.keys.size(), 3u);
  EXPECT_TRUE(curve.loops);
  EXPECT_EQ(curve.keys[2].in, -2);
  Curve again;
  EXPECT_TRUE(again.FromText(curve.ToText()));
  EXPECT_EQ(again.ToText(), curve.ToText());
  Curve straight;
  ASSERT_TRUE(straight.FromText("0 0, 1 1, 3 5, straight"));
  EXPECT_FLOAT_EQ(straight.At(0.25f), 0.25f);
  EXPECT_FLOAT_EQ(straight.At(1.5f), 2);
  for (const char* wrong : {"0", "0 0, , 1 1", "1 0, 0 0", "0 0, loop, 1 1", "0 a", "0 0 0 0 0"})
    EXPECT_FALSE(again.FromText(wrong)) << wrong;
  // A refused text leaves the curve as it was, here with the three keys of the round trip.
  EXPECT_EQ(again.keys.size(), 3u);
}

TEST(GradientTest, IsStraightBetweenItsKeys) {
  Gradient gradient;
  // Eight digits put alpha last: the second key has red 1 and alpha 0, while six digits mean
  // opaque. Halfway, both red and alpha are therefore 0.5.
  ASSERT_TRUE(ReadText(TypeOf<Gradient>(), &gradient, "0 #000000, 1 #FF800000"));
  EXPECT_FLOAT_EQ(gradient.At(0.5f).r, 0.5f);
  EXPECT_FLOAT_EQ(gradient.At(0.5f).a, 0.5f);
  EXPECT_EQ(gradient.At(2).r, 1);
  Gradient again;
  ASSERT_TRUE(again.FromText(gradient.ToText()));
  EXPECT_EQ(again.keys[1].color, gradient.keys[1].color);
}

}  // namespace
