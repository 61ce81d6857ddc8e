/*
 * Holds the longer calculations behind the math types: normalizing, boxes, rotations and matrices.
 * Rotations are unit quaternions, and the formulas for turning vectors and building matrices hold
 * only for unit length. Matrices lie column after column, so each block of four numbers below is a
 * column, not a row. In products of either kind the right factor acts first.
 */
#include "engine/math/Math.h"

namespace engine {

Vector2 Vector2::Normalized() const {
  float length = Length();
  // Too short a vector has no usable direction, and dividing by its length could give infinity or
  // NaN.
  return length > 1e-12f ? *this / length : Vector2();
}

Vector3 Vector3::Normalized() const {
  float length = Length();
  return length > 1e-12f ? *this / length : Vector3();
}

void Bounds::Include(Vector3 p) {
  min = {std::min(min.x, p.x), std::min(min.y, p.y), std::min(min.z, p.z)};
  max = {std::max(max.x, p.x), std::max(max.y, p.y), std::max(max.z, p.z)};
}

void Bounds::Include(const Bounds& other) {
  // The corners of an empty box lie at 1e30 and -1e30 and would stretch this one across
  // everything.
  if (other.Empty()) return;
  Include(other.min);
  Include(other.max);
}

Quaternion Quaternion::AboutAxis(Vector3 axis, float degrees) {
  // A quaternion holds half the angle: 90 degrees about z gives z = sin 45 = 0.7071 and w =
  // 0.7071. The axis may have any length but zero.
  Vector3 unit = axis.Normalized() * Sin(degrees * Radians / 2);
  return {unit.x, unit.y, unit.z, Cos(degrees * Radians / 2)};
}

Quaternion Quaternion::AboutZ(float degrees) {
  return {0, 0, Sin(degrees * Radians / 2), Cos(degrees * Radians / 2)};
}

Quaternion Quaternion::FromAngles(Vector3 degrees) {
  return AboutAxis({0, 1, 0}, degrees.y) * AboutAxis({1, 0, 0}, degrees.x) * AboutZ(degrees.z);
}

Vector3 Quaternion::Angles() const {
  auto positive = [](float degrees) { return degrees < 0 ? degrees + 360 : degrees; };
  // Rounding can push the sine slightly past 1, where asin would give NaN.
  float sine = std::clamp(2 * (w * x - y * z), -1.0f, 1.0f);
  float aboutX = static_cast<float>(std::asin(static_cast<double>(sine))) * Degrees;
  // At 90 degrees up or down about x, the turns about y and z share one axis and cannot be told
  // apart. The whole turn is given to y, and z is 0.
  if (std::abs(sine) > 0.99999f) return {positive(aboutX), positive(2 * Atan2(y, w) * Degrees), 0};
  float aboutY = Atan2(2 * (w * y + x * z), 1 - 2 * (x * x + y * y)) * Degrees;
  float aboutZ = Atan2(2 * (w * z + x * y), 1 - 2 * (x * x + z * z)) * Degrees;
  return {positive(aboutX), positive(aboutY), positive(aboutZ)};
}

Quaternion operator*(Quaternion a, Quaternion b) {
  return {a.w * b.x + a.x * b.w + a.y * b.z - a.z * b.y, a.w * b.y - a.x * b.z + a.y * b.w + a.z * b.x,
          a.w * b.z + a.x * b.y - a.y * b.x + a.z * b.w, a.w * b.w - a.x * b.x - a.y * b.y - a.z * b.z};
}

Vector3 operator*(Quaternion q, Vector3 v) {
  Vector3 axis(q.x, q.y, q.z);
  // Turns the vector without building a matrix, by two cross products. A quaternion that is not of
  // unit length would also distort the vector.
  Vector3 twice = Cross(axis, v) * 2;
  return v + twice * q.w + Cross(axis, twice);
}

Quaternion Slerp(Quaternion a, Quaternion b, float t) {
  float cosine = a.x * b.x + a.y * b.y + a.z * b.z + a.w * b.w;
  // A quaternion and its negative are the same rotation. Flipping one when they point apart makes
  // the blend take the shorter way round.
  if (cosine < 0) {
    b = {-b.x, -b.y, -b.z, -b.w};
    cosine = -cosine;
  }
  float fromA = 1 - t, fromB = t;
  // For nearly equal rotations the sine of the angle nears zero and the division loses its
  // precision. The plain shares 1 - t and t serve instead, and the normalizing below restores unit
  // length.
  if (cosine < 0.9995f) {
    float angle = static_cast<float>(std::acos(static_cast<double>(cosine)));
    fromA = Sin(fromA * angle) / Sin(angle);
    fromB = Sin(fromB * angle) / Sin(angle);
  }
  Quaternion q{a.x * fromA + b.x * fromB, a.y * fromA + b.y * fromB, a.z * fromA + b.z * fromB,
               a.w * fromA + b.w * fromB};
  float length = std::sqrt(q.x * q.x + q.y * q.y + q.z * q.z + q.w * q.w);
  return {q.x / length, q.y / length, q.z / length, q.w / length};
}

Matrix4 Matrix4::Placement(Vector3 position, Quaternion q, Vector3 scale) {
  Matrix4 r;
  // The first three columns are the rotated axes, each times its own scale, and the fourth is the
  // position. A point is therefore scaled first, then rotated, then moved.
  r.m = {(1 - 2 * (q.y * q.y + q.z * q.z)) * scale.x,
         2 * (q.x * q.y + q.w * q.z) * scale.x,
         2 * (q.x * q.z - q.w * q.y) * scale.x,
         0,
         2 * (q.x * q.y - q.w * q.z) * scale.y,
         (1 - 2 * (q.x * q.x + q.z * q.z)) * scale.y,
         2 * (q.y * q.z + q.w * q.x) * scale.y,
         0,
         2 * (q.x * q.z + q.w * q.y) * scale.z,
         2 * (q.y * q.z - q.w * q.x) * scale.z,
         (1 - 2 * (q.x * q.x + q.y * q.y)) * scale.z,
         0,
         position.x,
         position.y,
         position.z,
         1};
  return r;
}

Matrix4 Matrix4::Orthographic(float left, float right, float bottom, float top, float near, float far) {
  Matrix4 r;
  // Maps each range to -1 to 1, with depth growing from near to far. For left 0 and right 800, x =
  // 800 gives 2 - 1 = 1. No pair of limits may be equal.
  r.m = {2 / (right - left),
         0,
         0,
         0,
         0,
         2 / (top - bottom),
         0,
         0,
         0,
         0,
         2 / (far - near),
         0,
         -(right + left) / (right - left),
         -(top + bottom) / (top - bottom),
         -(far + near) / (far - near),
         1};
  return r;
}

Matrix4 Matrix4::Perspective(float verticalDegrees, float aspect, float near, float far) {
  float scale = 1 / Tan(verticalDegrees * Radians / 2);
  Matrix4 r;
  // The 1 in the third column copies z into w, so the later division by w shrinks what is far.
  // Near then lands at depth -1 and far at 1. At 90 degrees the scale is 1, and a point as high as
  // it is deep lies on the upper edge.
  r.m = {scale / aspect,
         0,
         0,
         0,
         0,
         scale,
         0,
         0,
         0,
         0,
         (far + near) / (far - near),
         1,
         0,
         0,
         -2 * far * near / (far - near),
         0};
  return r;
}

Vector3 Matrix4::Direction(Vector3 d) const {
  return {m[0] * d.x + m[4] * d.y + m[8] * d.z, m[1] * d.x + m[5] * d.y + m[9] * d.z,
          m[2] * d.x + m[6] * d.y + m[10] * d.z};
}

Vector4 Matrix4::Transform(Vector4 v) const {
  // With w = 1 the last column moves the vector as a point; with w = 0 it drops out, as for a
  // direction.
  auto row = [&](int i) { return m[i] * v.x + m[i + 4] * v.y + m[i + 8] * v.z + m[i + 12] * v.w; };
  return {row(0), row(1), row(2), row(3)};
}

Matrix4 operator*(const Matrix4& a, const Matrix4& b) {
  Matrix4 r;
  for (int column = 0; column < 4; ++column)
    for (int row = 0; row < 4; ++row) {
      float sum = 0;
      for (int k = 0; k < 4; ++k) sum += a.m[k * 4 + row] * b.m[column * 4 + k];
      r.m[column * 4 + row] = sum;
    }
  return r;
}

Matrix4 Matrix4::Inverse() const {
  // Gauss-Jordan with pivoting, in double: scales of one thousandth are common here.
  double a[4][8] = {};
  for (int row = 0; row < 4; ++row) {
    // Turned into rows here, with the identity to the right. The steps that make the left half the
    // identity make the right half the inverse.
    for (int column = 0; column < 4; ++column) a[row][column] = m[column * 4 + row];
    a[row][4 + row] = 1;
  }
  Matrix4 r;
  for (int column = 0; column < 4; ++column) {
    int pivot = column;
    for (int row = column + 1; row < 4; ++row)
      if (std::abs(a[row][column]) > std::abs(a[pivot][column])) pivot = row;
    // The largest candidate is zero, so the column is empty and there is no inverse. The result
    // must be cleared explicitly because a new matrix is the identity.
    if (a[pivot][column] == 0) {
      r.m.fill(0);
      return r;
    }
    std::swap(a[pivot], a[column]);
    // Copied first, because the loop overwrites this very element and would divide the rest of the
    // row by 1. The factor below is copied for the same reason.
    double divisor = a[column][column];
    for (double& value : a[column]) value /= divisor;
    for (int row = 0; row < 4; ++row) {
      if (row == column) continue;
      double factor = a[row][column];
      for (int i = 0; i < 8; ++i) a[row][i] -= factor * a[column][i];
    }
  }
  for (int row = 0; row < 4; ++row)
    for (int column = 0; column < 4; ++column) r.m[column * 4 + row] = static_cast<float>(a[row][4 + column]);
  return r;
}

}  // namespace engine
