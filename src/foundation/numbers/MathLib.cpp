/*
 * Maps values between ranges, turns and reflects points, evaluates curves and converts texture
 * rectangles. The functions keep no state of their own; only `RandomV2` depends on a stream
 * outside. The 2D forms of `RotateAround` and of the Bezier middle point go through the 3D ones,
 * and an outer texture part given by corners is first made a rectangle, so the sums stand in one
 * place.
 */
#include "foundation/numbers/MathLib.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/math/Random.h"
#include "foundation/numbers/NumberText.h"

using engine::Quaternion;
using engine::Radians;
using engine::Vector2;
using engine::Vector3;

std::string Float4::ToString() const {
  return " (" + FloatText(x) + ", " + FloatText(y) + ", " + FloatText(z) + ", " + FloatText(w) + ") ";
}

uint8_t MathLib::ToByte(float val, bool roundDown) {
  // Held in range before the cast, since casting a float that a byte can't hold is undefined.
  // Rounding up, 254.2 gives 255.
  return static_cast<uint8_t>(std::clamp(roundDown ? std::trunc(val) : std::ceil(val), 0.0f, 255.0f));
}

// The limits must differ. Values beyond them are not held: 25 between 10 and 20 gives 1.5.
float MathLib::Normalise(float minValue, float maxValue, float currentValue) {
  return (currentValue - minValue) / (maxValue - minValue);
}

float MathLib::Normalise(float minValue, float maxValue, float currentValue, float lowerCap, float upperCap) {
  // The upper cap is applied last, so it wins if the caps cross.
  return std::min(std::max(Normalise(minValue, maxValue, currentValue), lowerCap), upperCap);
}

bool MathLib::IsInteger(float a) {
  return a - std::trunc(a) == 0;
}

float MathLib::GetValue(float lowerPoint, float higherPoint, float valueRelateToLowerPoint,
                        float valueRelateToHigherPoint, float targetPoint) {
  // With 10 giving 0 and 20 giving 100, 15 gives 0 + 100 × 5 / 10 = 50. Targets outside the two
  // points continue the line; the points must differ.
  return valueRelateToLowerPoint + (valueRelateToHigherPoint - valueRelateToLowerPoint) *
                                       (targetPoint - lowerPoint) / (higherPoint - lowerPoint);
}

// Euclid's algorithm: `b` takes the remainder and `a` the old `b`, so 12 and 18 go to 18, 12, then
// 12, 6, then 6, 0. If `b` is zero at the start, `a` comes back unchanged, sign included.
int32_t MathLib::GCD(int32_t a, int32_t b) {
  while (b != 0) a = std::exchange(b, a % b);
  return a;
}

Vector2 MathLib::RandomV2() {
  // Drawn in a statement of its own, because the order in which arguments are evaluated is not
  // fixed and the two draws could change places.
  float x = engine::Random::Value() * 2 - 1;
  return Vector2(x, engine::Random::Value() * 2 - 1).Normalized();
}

Vector2 MathLib::DegToV2(float deg) {
  // Sine stands for x, so 0 gives (0, 1) and 90 gives (1, 0).
  return {engine::Sin(deg * Radians), engine::Cos(deg * Radians)};
}

Vector3 MathLib::AARotateY(Vector3 pos, Vector3 ori, int direction) {
  Vector3 d = pos - ori;
  switch (direction) {
    // An offset of 1 along z becomes +1 along x here, and −1 along x for 4.
    case 2:
      return {ori.x + d.z, pos.y, ori.z - d.x};
    case 3:
      return {ori.x, pos.y, 2 * ori.z - pos.z};
    case 4:
      return {ori.x - d.z, pos.y, ori.z + d.x};
    default:
      return pos;
  }
}

Vector2 MathLib::RotateAround(Vector2 point, Vector2 pivot, Quaternion angle) {
  return RotateAround(Vector3(point), Vector3(pivot), angle).xy();
}

Vector3 MathLib::RotateAround(Vector3 point, Vector3 pivot, Quaternion angle) {
  return pivot + angle * (point - pivot);
}

engine::Matrix4 MathLib::GetSTMatrix(Vector3 scale, Vector3 translate) {
  return engine::Matrix4::Placement(translate, {}, scale);
}

Vector3 MathLib::ProjectLineOnPlane(Vector3 lineVector, Vector3 planeNormal) {
  // Takes away the part along the normal. Dividing by the squared length lets the normal have any
  // length but zero.
  return lineVector - planeNormal * (Dot(lineVector, planeNormal) / planeNormal.SquaredLength());
}

Vector2 MathLib::Relect(Vector2 inVelocity, Vector2 normal) {
  // The normal must have length 1: (1, −1) on the normal (0, 1) gives (1, −1) + 2 × (0, 1) = (1,
  // 1).
  return inVelocity - 2 * Dot(inVelocity, normal) * normal;
}

Vector3 MathLib::LineIntesection(Vector3 ps1, Vector3 pe1, Vector3 ps2, Vector3 pe2) {
  // Each line as a·x + b·y = c, solved by determinants. The lines run on beyond their end points.
  // For (0,0)–(2,2) and (0,2)–(2,0) the determinant is −8 and the result (1, 1).
  float a1 = pe1.y - ps1.y, b1 = ps1.x - pe1.x, c1 = a1 * ps1.x + b1 * ps1.y;
  float a2 = pe2.y - ps2.y, b2 = ps2.x - pe2.x, c2 = a2 * ps2.x + b2 * ps2.y;
  float determinant = a1 * b2 - a2 * b1;
  if (determinant == 0) return {};
  return {(b2 * c1 - b1 * c2) / determinant, (a1 * c2 - a2 * c1) / determinant, ps1.z};
}

Vector3 MathLib::GetQuadraticBezierMiddlePoint(Vector3 startPoint, Vector3 endPoint, Quaternion angle) {
  Vector3 turned = RotateAround((startPoint + endPoint) / 2, startPoint, angle);
  return startPoint + (turned - startPoint).Normalized() * (Distance(startPoint, endPoint) / 2);
}

Vector2 MathLib::GetQuadraticBezierMiddlePoint(Vector2 startPoint, Vector2 endPoint, float angle) {
  return GetQuadraticBezierMiddlePoint(Vector3(startPoint), Vector3(endPoint), Quaternion::AboutZ(angle))
      .xy();
}

Vector3 MathLib::EvalQuadraticBezier(Vector3 p0, Vector3 p1, Vector3 p2, float t) {
  float s = 1 - t;
  // The weights add up to 1. At t = 0.5 they are 0.25, 0.5 and 0.25, so `p1` pulls the curve
  // without lying on it.
  return s * s * p0 + 2 * s * t * p1 + t * t * p2;
}

Vector2 MathLib::FindUVInsideUV(Vector2 innerUVPoint, const Float4& insideThisUV) {
  return {innerUVPoint.x / insideThisUV.z + insideThisUV.x, innerUVPoint.y / insideThisUV.w + insideThisUV.y};
}

std::vector<Vector2> MathLib::FindUVInsideUV(std::span<const Vector2> innerUVPoint,
                                             const Float4& insideThisUV) {
  std::vector<Vector2> points(innerUVPoint.begin(), innerUVPoint.end());
  // Scaled by the outer size, then moved by its origin: (0.5, 0.5) within origin (0.25, 0) and
  // size (0.5, 0.5) is (0.5, 0.25).
  for (Vector2& p : points)
    p = Vector2(insideThisUV.x, insideThisUV.y) + p * Vector2(insideThisUV.z, insideThisUV.w);
  return points;
}

std::vector<Vector2> MathLib::FindUVInsideUV(std::span<const Vector2> innerUVPoint,
                                             std::span<const Vector2> insideThisUV) {
  return FindUVInsideUV(innerUVPoint, TransformUV(insideThisUV));
}

Float4 MathLib::TransformUV(std::span<const Vector2> uv) {
  // Two opposite corners are enough, so at least three must be given, in the order that `FindUV`
  // writes.
  return {uv[0].x, uv[0].y, uv[2].x - uv[0].x, uv[2].y - uv[0].y};
}

std::vector<Vector2> MathLib::FindUV(const Float4& a) {
  return {{a.x, a.y}, {a.x, a.y + a.w}, {a.x + a.z, a.y + a.w}, {a.x + a.z, a.y}};
}

std::vector<Vector2> MathLib::ToTKUV(std::span<const Vector2> v2) {
  return {v2[0], v2[3], v2[1], v2[2]};
}

std::vector<Vector2> MathLib::FromTKUV(std::span<const Vector2> v2) {
  // Undoes the order of `ToTKUV`; change the two together.
  return {v2[0], v2[2], v2[3], v2[1]};
}

std::vector<Vector2> MathLib::RotateUV(std::span<const Vector2> uv, float angle) {
  constexpr Vector2 middle(0.5f, 0.5f);
  float sin = engine::Sin(angle * Radians), cos = engine::Cos(angle * Radians);
  std::vector<Vector2> points(uv.begin(), uv.end());
  for (Vector2& p : points) {
    Vector2 d = p - middle;
    // Turns from +x toward +y: at 90 degrees (1, 0.5) moves to (0.5, 1).
    p = middle + Vector2(d.x * cos - d.y * sin, d.x * sin + d.y * cos);
  }
  return points;
}
