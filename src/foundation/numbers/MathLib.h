#pragma once

#include <span>
#include <string>
#include <vector>

#include "engine/math/Math.h"

// Four numbers. As a part of a texture: its origin, width (z) and height (w).
struct Float4 {
  float x = 0, y = 0, z = 0, w = 0;

  std::string ToString() const;
  friend bool operator==(const Float4&, const Float4&) = default;
};

struct Int2 {
  int32_t a = 0, b = 0;

  friend bool operator==(const Int2&, const Int2&) = default;
};

// A vector or colour that several objects hold by std::shared_ptr and change in place.
template <class Value>
class ValueRef {
 public:
  ValueRef() = default;
  explicit ValueRef(const Value& v) : _v(v) {}

  operator const Value&() const { return _v; }
  void Set(const Value& v) { _v = v; }
  float x() const { return _v.x; }
  float y() const { return _v.y; }
  float z() const { return _v.z; }

 private:
  Value _v;
};
using Vector2Ref = ValueRef<engine::Vector2>;
using Vector3Ref = ValueRef<engine::Vector3>;
using ColorRef = ValueRef<engine::Color>;

// Float mathematics for what devices need not agree on. Angles are in degrees.
struct MathLib {
  using Vector2 = engine::Vector2;
  using Vector3 = engine::Vector3;

  // Cut toward zero or rounded up, and held within 0 to 255.
  static uint8_t ToByte(float val, bool roundDown);
  static Vector3 Mul(Vector3 a, Vector3 b) { return a * b; }
  // Where a value lies between two others: 0 to 1.
  static float Normalise(float minValue, float maxValue, float currentValue);
  static float Normalise(float minValue, float maxValue, float currentValue, float lowerCap, float upperCap);
  static bool IsInteger(float a);
  // On the line through two points.
  static float GetValue(float lowerPoint, float higherPoint, float valueRelateToLowerPoint,
                        float valueRelateToHigherPoint, float targetPoint);
  static int32_t GCD(int32_t a, int32_t b);

  static Vector2 RandomV2();          // a direction
  static Vector2 DegToV2(float deg);  // from +y clockwise
  // About the vertical line through `ori`: a quarter turn for 2 and 4, mirrored for 3.
  static Vector3 AARotateY(Vector3 pos, Vector3 ori, int direction);
  static Vector2 RotateAround(Vector2 point, Vector2 pivot, engine::Quaternion angle);
  static Vector3 RotateAround(Vector3 point, Vector3 pivot, engine::Quaternion angle);
  static engine::Matrix4 GetSTMatrix(Vector3 scale, Vector3 translate);
  static Vector3 ProjectLineOnPlane(Vector3 lineVector, Vector3 planeNormal);
  // How a direction goes on after a wall.
  static Vector2 Relect(Vector2 inVelocity, Vector2 normal);
  // Seen along z; zero for parallel lines.
  static Vector3 LineIntesection(Vector3 ps1, Vector3 pe1, Vector3 ps2, Vector3 pe2);

  // The middle point of an arc between two points that leaves by this angle.
  static Vector3 GetQuadraticBezierMiddlePoint(Vector3 startPoint, Vector3 endPoint,
                                               engine::Quaternion angle);
  static Vector2 GetQuadraticBezierMiddlePoint(Vector2 startPoint, Vector2 endPoint, float angle);
  static Vector3 EvalQuadraticBezier(Vector3 p0, Vector3 p1, Vector3 p2, float t);

  // Parts of textures, as rectangles or by their four corners.
  static Vector2 FindUVInsideUV(Vector2 innerUVPoint, const Float4& insideThisUV);
  static std::vector<Vector2> FindUVInsideUV(std::span<const Vector2> innerUVPoint,
                                             const Float4& insideThisUV);
  static std::vector<Vector2> FindUVInsideUV(std::span<const Vector2> innerUVPoint,
                                             std::span<const Vector2> insideThisUV);
  static Float4 TransformUV(std::span<const Vector2> uv);
  static std::vector<Vector2> FindUV(const Float4& a);
  static std::vector<Vector2> ToTKUV(std::span<const Vector2> v2);
  static std::vector<Vector2> FromTKUV(std::span<const Vector2> v2);
  static std::vector<Vector2> RotateUV(std::span<const Vector2> uv, float angle);  // about the middle
};
