/*
 * Small value types and free functions, nearly all usable in constant expressions, with the longer
 * calculations defined elsewhere. Arithmetic works component by component and returns new values;
 * equality is exact, without tolerance. Rotations and matrices carry vectors from one space to
 * another, with Quaternion as the compact form and Matrix4 also able to scale, move and project.
 * Little is checked: divisions by zero and shares outside 0 to 1 go through as they are, except
 * where a function says otherwise.
 */
#pragma once

#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>

// Vectors, colours, rectangles, rotations and matrices of the whole program.
namespace engine {

// A point, a direction or a size in the plane. Multiplying two of them scales each axis by its own
// factor; for the geometric products there are Dot and Cross.
struct Vector2 {
  float x = 0, y = 0;

  constexpr Vector2() = default;
  constexpr Vector2(float x_, float y_) : x(x_), y(y_) {}

  friend constexpr bool operator==(Vector2, Vector2) = default;
  constexpr Vector2 operator-() const { return {-x, -y}; }
  constexpr Vector2& operator+=(Vector2 b) { return *this = {x + b.x, y + b.y}; }
  constexpr Vector2& operator-=(Vector2 b) { return *this = {x - b.x, y - b.y}; }
  constexpr Vector2& operator*=(float s) { return *this = {x * s, y * s}; }
  friend constexpr Vector2 operator+(Vector2 a, Vector2 b) { return {a.x + b.x, a.y + b.y}; }
  friend constexpr Vector2 operator-(Vector2 a, Vector2 b) { return {a.x - b.x, a.y - b.y}; }
  friend constexpr Vector2 operator*(Vector2 a, float s) { return {a.x * s, a.y * s}; }
  friend constexpr Vector2 operator*(float s, Vector2 a) { return a * s; }
  friend constexpr Vector2 operator*(Vector2 a, Vector2 b) { return {a.x * b.x, a.y * b.y}; }
  friend constexpr Vector2 operator/(Vector2 a, float s) { return {a.x / s, a.y / s}; }

  // Spares the square root, which is enough for comparing lengths as long as the other side is
  // squared too.
  constexpr float SquaredLength() const { return x * x + y * y; }
  float Length() const { return std::sqrt(SquaredLength()); }
  Vector2 Normalized() const;  // the zero vector stays zero
};

constexpr float Dot(Vector2 a, Vector2 b) {
  return a.x * b.x + a.y * b.y;
}
// The signed area of the parallelogram between the two: positive when b lies counterclockwise from
// a with y upward. {1, 0} and {0, 1} give 1, and swapped they give -1.
constexpr float Cross(Vector2 a, Vector2 b) {
  return a.x * b.y - a.y * b.x;
}
inline float Distance(Vector2 a, Vector2 b) {
  return (a - b).Length();
}

struct Vector3 {
  float x = 0, y = 0, z = 0;

  constexpr Vector3() = default;
  constexpr Vector3(float x_, float y_, float z_ = 0) : x(x_), y(y_), z(z_) {}
  // Lets a Vector2 stand wherever a Vector3 is wanted, at z = 0. The way back drops z and so must
  // be asked for with xy().
  constexpr Vector3(Vector2 v, float z_ = 0) : x(v.x), y(v.y), z(z_) {}

  constexpr Vector2 xy() const { return {x, y}; }

  friend constexpr bool operator==(Vector3, Vector3) = default;
  constexpr Vector3 operator-() const { return {-x, -y, -z}; }
  constexpr Vector3& operator+=(Vector3 b) { return *this = {x + b.x, y + b.y, z + b.z}; }
  constexpr Vector3& operator-=(Vector3 b) { return *this = {x - b.x, y - b.y, z - b.z}; }
  constexpr Vector3& operator*=(float s) { return *this = {x * s, y * s, z * s}; }
  friend constexpr Vector3 operator+(Vector3 a, Vector3 b) { return {a.x + b.x, a.y + b.y, a.z + b.z}; }
  friend constexpr Vector3 operator-(Vector3 a, Vector3 b) { return {a.x - b.x, a.y - b.y, a.z - b.z}; }
  friend constexpr Vector3 operator*(Vector3 a, float s) { return {a.x * s, a.y * s, a.z * s}; }
  friend constexpr Vector3 operator*(float s, Vector3 a) { return a * s; }
  friend constexpr Vector3 operator*(Vector3 a, Vector3 b) { return {a.x * b.x, a.y * b.y, a.z * b.z}; }
  friend constexpr Vector3 operator/(Vector3 a, float s) { return {a.x / s, a.y / s, a.z / s}; }

  constexpr float SquaredLength() const { return x * x + y * y + z * z; }
  float Length() const { return std::sqrt(SquaredLength()); }
  Vector3 Normalized() const;  // the zero vector stays zero
};

constexpr float Dot(Vector3 a, Vector3 b) {
  return a.x * b.x + a.y * b.y + a.z * b.z;
}
// At right angles to both, with the sign depending on the order: x cross y gives z, y cross x
// gives -z. Parallel vectors give zero.
constexpr Vector3 Cross(Vector3 a, Vector3 b) {
  return {a.y * b.z - a.z * b.y, a.z * b.x - a.x * b.z, a.x * b.y - a.y * b.x};
}
inline float Distance(Vector3 a, Vector3 b) {
  return (a - b).Length();
}

// Has no constructors, so components that are left out become 0. A point meant for
// Matrix4::Transform must therefore name w = 1, or it is not moved.
struct Vector4 {
  float x = 0, y = 0, z = 0, w = 0;

  friend constexpr bool operator==(Vector4, Vector4) = default;
  friend constexpr Vector4 operator+(Vector4 a, Vector4 b) {
    return {a.x + b.x, a.y + b.y, a.z + b.z, a.w + b.w};
  }
  friend constexpr Vector4 operator-(Vector4 a, Vector4 b) {
    return {a.x - b.x, a.y - b.y, a.z - b.z, a.w - b.w};
  }
  friend constexpr Vector4 operator*(Vector4 a, float s) { return {a.x * s, a.y * s, a.z * s, a.w * s}; }
};

// Red, green, blue and alpha, 0 to 1. Values above 1 brighten.
struct Color {
  float r = 1, g = 1, b = 1, a = 1;

  constexpr Color() = default;
  constexpr Color(float r_, float g_, float b_, float a_ = 1) : r(r_), g(g_), b(b_), a(a_) {}

  // The numbers are not clamped: 255 becomes 1, 51 becomes 0.2, and 510 would become 2.
  static constexpr Color FromBytes(int r, int g, int b, int a = 255) {
    return {static_cast<float>(r) / 255, static_cast<float>(g) / 255, static_cast<float>(b) / 255,
            static_cast<float>(a) / 255};
  }
  constexpr Color WithAlpha(float alpha) const { return {r, g, b, alpha}; }

  friend constexpr bool operator==(Color, Color) = default;
  // Alpha takes part in the arithmetic like the other three: two opaque colours add up to an alpha
  // of 2. Nothing is clamped until the colour becomes a Color32.
  friend constexpr Color operator+(Color x, Color y) { return {x.r + y.r, x.g + y.g, x.b + y.b, x.a + y.a}; }
  friend constexpr Color operator-(Color x, Color y) { return {x.r - y.r, x.g - y.g, x.b - y.b, x.a - y.a}; }
  friend constexpr Color operator*(Color x, Color y) { return {x.r * y.r, x.g * y.g, x.b * y.b, x.a * y.a}; }
  friend constexpr Color operator*(Color x, float s) { return {x.r * s, x.g * s, x.b * s, x.a * s}; }

  // Only declared here, because Color is still incomplete inside its own body. The inline
  // definitions below can be included in many places and remain one object each.
  static const Color White, Black, Clear, Red, Green, Blue;
};
inline constexpr Color Color::White{1, 1, 1}, Color::Black{0, 0, 0}, Color::Clear{0, 0, 0, 0},
    Color::Red{1, 0, 0}, Color::Green{0, 1, 0}, Color::Blue{0, 0, 1};

// A colour in four bytes, as pictures hold it.
struct Color32 {
  uint8_t r = 255, g = 255, b = 255, a = 255;

  constexpr Color32() = default;
  // Numbers outside 0 to 255 wrap around, so 256 becomes 0. The constructor from Color clamps
  // before it gets here.
  constexpr Color32(int r_, int g_, int b_, int a_ = 255)
      : r(static_cast<uint8_t>(r_)),
        g(static_cast<uint8_t>(g_)),
        b(static_cast<uint8_t>(b_)),
        a(static_cast<uint8_t>(a_)) {}
  // Explicit because it loses precision and what lies above 1. The way back to Color loses nothing
  // and is implicit.
  explicit constexpr Color32(Color c) : Color32(_Byte(c.r), _Byte(c.g), _Byte(c.b), _Byte(c.a)) {}
  constexpr operator Color() const { return Color::FromBytes(r, g, b, a); }

  friend constexpr bool operator==(Color32, Color32) = default;

 private:
  static constexpr int _Byte(float value) {
    // Clamps and rounds to the nearest: 0.5 gives 127.5 + 0.5 = 128. A NaN fails both tests and
    // becomes 0. A byte turned into a Color and back stays the same.
    return value >= 1 ? 255 : value > 0 ? static_cast<int>(value * 255 + 0.5f) : 0;
  }
};

// An axis-aligned rectangle; y grows upward.
struct Rect {
  float x = 0, y = 0, width = 0, height = 0;

  constexpr float Left() const { return x; }
  constexpr float Right() const { return x + width; }
  constexpr float Bottom() const { return y; }
  constexpr float Top() const { return y + height; }
  constexpr Vector2 Size() const { return {width, height}; }
  constexpr Vector2 Center() const { return {x + width / 2, y + height / 2}; }
  constexpr bool Contains(Vector2 p) const {
    // The left and bottom edges belong to the rectangle, the right and top ones do not. With x = 0
    // and width 10, 0 is inside and 10 is not, so a point on the border of two neighbours lies in
    // just one of them.
    return p.x >= x && p.x < x + width && p.y >= y && p.y < y + height;
  }
  constexpr bool Overlaps(const Rect& o) const {
    // Rectangles that merely share an edge do not overlap.
    return x < o.x + o.width && o.x < x + width && y < o.y + o.height && o.y < y + height;
  }

  friend constexpr bool operator==(const Rect&, const Rect&) = default;
};

// A box in space by its two corners; an empty one has min above max.
struct Bounds {
  // Begins inside out, so that the first point included becomes both corners. This holds for
  // coordinates within 1e30 either way.
  Vector3 min{1e30f, 1e30f, 1e30f}, max{-1e30f, -1e30f, -1e30f};

  // One axis is enough, since Include sets all three together. A box around a single point has min
  // equal to max and is not empty, though its size is zero.
  constexpr bool Empty() const { return min.x > max.x; }
  constexpr Vector3 Center() const { return (min + max) * 0.5f; }
  constexpr Vector3 Size() const { return Empty() ? Vector3() : max - min; }
  void Include(Vector3 p);
  void Include(const Bounds& other);

  friend constexpr bool operator==(const Bounds&, const Bounds&) = default;
};

// A rotation. Angles are in degrees and applied about z, then x, then y.
struct Quaternion {
  // Starts as no rotation at all.
  float x = 0, y = 0, z = 0, w = 1;

  static Quaternion FromAngles(Vector3 degrees);
  static Quaternion AboutZ(float degrees);
  static Quaternion AboutAxis(Vector3 axis, float degrees);
  // The angles describe the same rotation but need not be those it was made from, since x comes
  // from an arcsine: 120 about x returns as about 60, 180, 180. Keep the angles themselves where
  // they must survive.
  Vector3 Angles() const;  // each 0 to 360
  // Flipping the axis undoes the turn only for unit length; no division makes up for any other.
  Quaternion Inverse() const { return {-x, -y, -z, w}; }

  friend constexpr bool operator==(Quaternion, Quaternion) = default;
  friend Quaternion operator*(Quaternion a, Quaternion b);
  friend Vector3 operator*(Quaternion q, Vector3 v);
};
// From a at 0 to b at 1 at an even angular speed, the shorter way round. The share is not clamped,
// and the result has unit length.
Quaternion Slerp(Quaternion a, Quaternion b, float t);

// Column-major, for column vectors: (a * b) applies b first.
struct Matrix4 {
  // Row r of column c is m[c * 4 + r], so the translation lies in m[12] to m[14]. A new matrix is
  // the identity.
  std::array<float, 16> m{1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1, 0, 0, 0, 0, 1};

  static Matrix4 Placement(Vector3 position, Quaternion rotation, Vector3 scale);
  static Matrix4 Orthographic(float left, float right, float bottom, float top, float near, float far);
  static Matrix4 Perspective(float verticalDegrees, float aspect, float near, float far);

  // Leaves out the fourth row and any division by w. With a perspective matrix, use Transform and
  // divide by the resulting w instead.
  Vector3 Point(Vector3 p) const {  // an affine matrix
    return {m[0] * p.x + m[4] * p.y + m[8] * p.z + m[12], m[1] * p.x + m[5] * p.y + m[9] * p.z + m[13],
            m[2] * p.x + m[6] * p.y + m[10] * p.z + m[14]};
  }
  // Scaling still applies, so a unit vector may come back with another length.
  Vector3 Direction(Vector3 d) const;  // without the translation
  Vector4 Transform(Vector4 v) const;
  Matrix4 Inverse() const;  // of a matrix without inverse: all zero

  friend bool operator==(const Matrix4&, const Matrix4&) = default;
  friend Matrix4 operator*(const Matrix4& a, const Matrix4& b);
};

// A factor: radians times Degrees are degrees, and degrees times Radians are radians, as in 90 *
// 0.017453292 = 1.5708.
constexpr float Degrees = 57.29578f;     // one radian
constexpr float Radians = 0.017453292f;  // one degree

// A NaN fails both comparisons and passes through unchanged.
constexpr float Clamp01(float t) {
  return t < 0 ? 0 : t > 1 ? 1 : t;
}
// Shares beyond 0 to 1 run on past the ends: from 10 to 20, 1.5 gives 25. Clamp the share first
// where that is unwanted.
constexpr float Lerp(float a, float b, float t) {
  return a + (b - a) * t;
}
// For types that can be added, subtracted and multiplied by a float, such as vectors and Color.
// Rotations need Slerp.
template <class T>
constexpr T Lerp(const T& a, const T& b, float t) {
  return a + (b - a) * t;
}

// The same on every processor: computed in double and rounded.
inline float Sin(float radians) {
  return static_cast<float>(std::sin(static_cast<double>(radians)));
}
inline float Cos(float radians) {
  return static_cast<float>(std::cos(static_cast<double>(radians)));
}
inline float Tan(float radians) {
  return static_cast<float>(std::tan(static_cast<double>(radians)));
}
// Takes y first and uses both signs to find the quadrant, so the result covers the full circle
// from -pi to pi: (1, -1) gives 135 degrees in radians, about 2.356.
inline float Atan2(float y, float x) {
  return static_cast<float>(std::atan2(static_cast<double>(y), static_cast<double>(x)));
}
inline float Pow(float base, float exponent) {
  return static_cast<float>(std::pow(static_cast<double>(base), static_cast<double>(exponent)));
}

}  // namespace engine
