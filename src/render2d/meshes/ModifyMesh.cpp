/*
 * Edits vertices, texture coordinates, triangles and colours of a mesh directly. Functions that
 * take a mesh change just that one, while those that take an object fetch its shared or own mesh
 * and then adjust the object's transform to match. Rectangle functions rely on the corner order
 * lower left, upper left, upper right, lower right, so a sprite's mesh has to go through
 * FromBrillMesh first.
 */
#include "render2d/meshes/ModifyMesh.h"

#include "engine/drawing/Renderer.h"
#include "foundation/system/Debug.h"

using engine::Mesh;
using engine::Vector2;
using engine::Vector3;

namespace {

const std::shared_ptr<Mesh>& SharedMeshOf(const ModifyMesh::Object& t) {
  return t->GetComponent<engine::MeshRenderer>()->SharedMesh();
}
Mesh& OwnMeshOf(const ModifyMesh::Object& t) {
  return *t->GetComponent<engine::MeshRenderer>()->OwnMesh();
}

// A vertex at a corner of a rectangle, moved by parts of its width and height.
struct Cut {
  size_t corner;
  float right, up;
};

// Position and texture coordinate of a point move by the same shares, so the picture is cut off
// and not stretched. The old corners are copied first because each cut is measured from them after
// the lists are cleared.
void Trim(Mesh& mesh, std::span<const Cut> cuts, std::vector<int> triangles) {
  auto corners = mesh.vertices;
  auto uv = mesh.uv[0];
  Vector2 size(corners[3].x - corners[0].x, corners[1].y - corners[0].y);
  Vector2 uvSize(uv[3].x - uv[0].x, uv[1].y - uv[0].y);
  mesh.vertices.clear();
  mesh.uv[0].clear();
  for (auto [corner, right, up] : cuts) {
    mesh.vertices.push_back(corners[corner] + Vector3(size * Vector2(right, up)));
    mesh.uv[0].push_back(uv[corner] + uvSize * Vector2(right, up));
  }
  mesh.triangles = std::move(triangles);
}

}  // namespace

Vector3 ModifyMesh::ChangePivotPoint(Mesh& mesh, int anchor) {
  if (anchor < 0 || anchor > 8) return {};
  engine::Bounds bounds = mesh.GetBounds();
  const float x[] = {-bounds.min.x, -bounds.Center().x, -bounds.max.x};
  const float y[] = {-bounds.max.y, -bounds.Center().y, -bounds.min.y};
  // The remainder picks the column and the quotient the row, from the top: 5 is the right column
  // of the middle row. With bounds from (-10, 0) to (30, 20) it moves the mesh by (-30, -10).
  Vector3 way(x[anchor % 3], y[anchor / 3]);
  ChangePivotPoint(mesh, way);
  return way;
}

Vector3 ModifyMesh::ChangePivotPoint_Obstacles(Mesh& mesh, int anchor) {
  if (anchor < 3 || anchor > 5) {
    Debug::LogWarning("This Anchor is not compatible.");
    return {};
  }
  engine::Bounds bounds = mesh.GetBounds();
  size_t rectangles = mesh.vertices.size() / 4;
  // Takes rectangles of equal width without gaps, four vertices each. Five of them from 0 to 500
  // give 50, so the anchors 3, 4 and 5 move the row by -50, -250 and -450.
  float half = bounds.Size().x / static_cast<float>(rectangles) * 0.5f;
  const float x[] = {-bounds.min.x - half, -bounds.Center().x, half - bounds.max.x};
  Vector3 way(x[anchor - 3], -bounds.Center().y);
  ChangePivotPoint(mesh, way);
  return way;
}

void ModifyMesh::ChangePivotPoint(Mesh& mesh, Vector3 offset) {
  for (Vector3& vertex : mesh.vertices) vertex += offset;
}

Vector3 ModifyMesh::GetCenterPoint(const Mesh& mesh) {
  Vector3 sum;
  for (Vector3 vertex : mesh.vertices) sum += vertex;
  // Needs at least one vertex. Where vertices crowd together they pull this point towards them, so
  // it can differ from the middle of the bounds.
  return sum / static_cast<float>(mesh.vertices.size());
}

void ModifyMesh::RotateAround(Mesh& mesh, engine::Quaternion rotation) {
  for (Vector3& vertex : mesh.vertices) vertex = rotation * vertex;
}

void ModifyMesh::FreezeScale(const Object& t) {
  for (Vector3& vertex : SharedMeshOf(t)->vertices) vertex = vertex * t->LocalScale();
  // Reset only after the loop, which reads the scale for each vertex.
  t->SetLocalScale({1, 1, 1});
}

void ModifyMesh::FreezeRotation(const Object& t) {
  if (t->Rotation() == engine::Quaternion()) return;
  RotateAround(*SharedMeshOf(t), t->Rotation());
  t->SetRotation({});
}

void ModifyMesh::FreezeLocalTransform(const Object& t) {
  Mesh& mesh = OwnMeshOf(t);
  Vector3 center = GetCenterPoint(mesh);
  ChangePivotPoint(mesh, -center);
  // The centre is added without rotation or scale, so the two moves cancel out for an object that
  // has neither.
  t->SetPosition(t->Position() + center);
}

void ModifyMesh::FromBrillMesh(const Object& t) {
  Mesh& mesh = OwnMeshOf(t);
  // Copies are needed because the loop overwrites corners it still has to read: corner 3 comes
  // from the old corner 1, which was replaced two steps before.
  auto vertices = mesh.vertices;
  auto uv = mesh.uv[0];
  constexpr size_t From[] = {0, 2, 3, 1};
  for (size_t i = 0; i < 4; ++i) {
    mesh.vertices[i] = vertices[From[i]];
    mesh.uv[0][i] = uv[From[i]];
  }
  mesh.triangles = {0, 1, 2, 0, 2, 3};
}

void ModifyMesh::FlipHorizontal(Mesh& mesh) {
  std::swap(mesh.uv[0][0], mesh.uv[0][3]);
  std::swap(mesh.uv[0][1], mesh.uv[0][2]);
}

void ModifyMesh::TrimBottomRight(Mesh& mesh, float w, float h) {
  const Cut cuts[] = {{0, 0, 0}, {0, w, 0}, {1, 0, 0}, {1, w, -h}, {2, 0, 0}, {2, 0, -h}};
  // Points 0 to 3 bound the left strip and 2 to 5 the top one; point 3 is the inner corner where
  // they meet.
  Trim(mesh, cuts, {0, 2, 1, 1, 2, 3, 2, 4, 3, 3, 4, 5});
}

void ModifyMesh::TrimBottom(Mesh& mesh, float left, float top, float right) {
  const Cut cuts[] = {{0, 0, 0}, {0, left, 0},      {1, 0, 0},      {1, left, -top},
                      {2, 0, 0}, {2, -right, -top}, {3, -right, 0}, {3, 0, 0}};
  Trim(mesh, cuts, {0, 2, 1, 1, 2, 3, 2, 4, 3, 3, 4, 5, 5, 4, 6, 6, 4, 7});
}

void ModifyMesh::CraftMesh(Mesh& mesh, std::span<const Vector3> newVertices) {
  // The old rectangle is read before it is replaced, and newVertices must not point into
  // mesh.vertices.
  Vector2 from = mesh.vertices[0].xy(), size = mesh.vertices[2].xy() - from;
  Vector2 uvFrom = mesh.uv[0][0], uvSize = mesh.uv[0][2] - uvFrom;
  auto last = static_cast<int>(newVertices.size()) - 1;
  mesh.vertices.assign(newVertices.begin(), newVertices.end());
  mesh.uv[0].clear();
  mesh.triangles.clear();
  for (Vector3 vertex : newVertices)
    mesh.uv[0].push_back(uvFrom +
                         uvSize * Vector2((vertex.x - from.x) / size.x, (vertex.y - from.y) / size.y));
  // A fan around the last point, which therefore has to see the whole outline in a straight line.
  // Points 0 to 4 begin with (0, 1, 4), (1, 2, 4), (2, 3, 4).
  for (int k = 0; k < last; ++k) mesh.triangles.insert(mesh.triangles.end(), {k, k + 1, last});
}

std::vector<int>& ModifyMesh::ReverseTriangleFace(std::vector<int>& triangle) {
  // Swapping two corners turns the winding round. Adding to i instead of subtracting from the size
  // keeps an empty list from wrapping below 0.
  for (size_t i = 0; i + 2 < triangle.size(); i += 3) std::swap(triangle[i + 1], triangle[i + 2]);
  return triangle;
}

void ModifyMesh::MultiplyUV(Mesh& mesh, Vector2 v) {
  for (Vector2& uv : mesh.uv[0]) uv = uv * v;
}
void ModifyMesh::AddUV(Mesh& mesh, Vector2 v) {
  for (Vector2& uv : mesh.uv[0]) uv += v;
}

void ModifyMesh::ModifyColor(Mesh& mesh, engine::Color32 color) {
  mesh.colors.assign(mesh.vertices.size(), color);
}
void ModifyMesh::AddColorAttribute(Mesh& mesh) {
  if (mesh.colors.empty()) ModifyColor(mesh, {});
}
void ModifyMesh::ModifyAlpha(Mesh& mesh, uint8_t alpha) {
  // Without colours the loop below would have nothing to change.
  AddColorAttribute(mesh);
  for (engine::Color32& color : mesh.colors) color.a = alpha;
}
