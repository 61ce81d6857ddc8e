/*
 * Builds meshes from text or from a few numbers and answers for their extent. Each maker takes a
 * fresh mesh from Loaded, then appends positions and the first set of texture coordinates in step,
 * since a vertex and its coordinates share one index, and last the indices that join them into
 * triangles. Cube is put together from copies of Rectangle, so a change to that one's corner order
 * changes both.
 */
#include "engine/drawing/Mesh.h"

#include <algorithm>
#include <sstream>

#include "engine/resources/Loaded.h"

namespace engine {

std::shared_ptr<Mesh> Mesh::ReadResource(std::string bytes, const std::string& path) {
  auto mesh = Loaded::Make<Mesh>();
  mesh->name = path;
  std::vector<Vector3> points;
  std::vector<Vector2> coordinates;
  std::istringstream lines(std::move(bytes));
  for (std::string line, what; std::getline(lines, line);) {
    std::istringstream words(line);
    words >> what;
    // Positions and coordinates are only gathered here; a face copies those it names, so they have
    // to stand above it in the text.
    if (what == "v") {
      Vector3& point = points.emplace_back();
      if (!(words >> point.x >> point.y >> point.z)) return nullptr;
    } else if (what == "vt") {
      Vector2& place = coordinates.emplace_back();
      if (!(words >> place.x >> place.y)) return nullptr;
    } else if (what == "f") {
      auto first = static_cast<int>(mesh->vertices.size());
      size_t point = 0, place = 0;
      // Each corner becomes a vertex of its own, even where faces share a point. For "3/2", point
      // is 3 and place is 2; for "3" or "3//1", place ends as 0, which stands for no coordinates.
      // The file counts from 1, hence the range tests and the - 1.
      for (std::string corner; words >> corner; place = 0) {
        std::istringstream parts(corner);
        char slash = 0;
        if (!(parts >> point) || point < 1 || point > points.size()) return nullptr;
        if (parts >> slash && parts >> place && (place < 1 || place > coordinates.size())) return nullptr;
        mesh->vertices.push_back(points[point - 1]);
        mesh->uv[0].push_back(place ? coordinates[place - 1] : Vector2());
      }
      // A face becomes a fan around its first corner: four corners from index 4 on give (4, 5, 6)
      // and (4, 6, 7). Fewer than three corners give no triangle.
      for (int i = first + 2; i < static_cast<int>(mesh->vertices.size()); ++i)
        mesh->triangles.insert(mesh->triangles.end(), {first, i - 1, i});
    }
  }
  return mesh;
}

std::shared_ptr<Mesh> Mesh::Rectangle(float width, float height) {
  auto mesh = Loaded::Make<Mesh>();
  float x = width / 2, y = height / 2;
  mesh->vertices = {{-x, -y}, {-x, y}, {x, y}, {x, -y}};
  mesh->uv[0] = {{0, 0}, {0, 1}, {1, 1}, {1, 0}};
  mesh->triangles = {0, 1, 2, 0, 2, 3};
  return mesh;
}

std::shared_ptr<Mesh> Mesh::Cube() {
  auto mesh = Loaded::Make<Mesh>();
  for (Vector3 angles :
       {Vector3(), Vector3(90, 0), Vector3(180, 0), Vector3(270, 0), Vector3(0, 90), Vector3(0, 270)}) {
    auto side = Rectangle(1, 1);
    auto first = static_cast<int>(mesh->vertices.size());
    Quaternion turn = Quaternion::FromAngles(angles);
    // The side is pushed half a unit towards -z before it is turned, so that the turn carries it
    // to its place around the origin. Sides share no vertices: each needs the whole texture for
    // itself.
    for (Vector3 corner : side->vertices) mesh->vertices.push_back(turn * Vector3(corner.xy(), -0.5f));
    mesh->uv[0].insert(mesh->uv[0].end(), side->uv[0].begin(), side->uv[0].end());
    for (int corner : side->triangles) mesh->triangles.push_back(first + corner);
  }
  return mesh;
}

std::shared_ptr<Mesh> Mesh::Sphere() {
  constexpr int Rows = 12, Columns = 24;
  auto mesh = Loaded::Make<Mesh>();
  for (int row = 0; row <= Rows; ++row)
    for (int column = 0; column <= Columns; ++column) {
      // The last column lies where the first does but has 1 in place of 0 as its x coordinate;
      // without it the texture would run backwards across the seam.
      Vector2 place(static_cast<float>(column) / Columns, static_cast<float>(row) / Rows);
      float around = place.x * 360 * Radians, up = (place.y - 0.5f) * 180 * Radians;
      mesh->vertices.push_back(Vector3(Cos(around) * Cos(up), Sin(up), Sin(around) * Cos(up)) * 0.5f);
      mesh->uv[0].push_back(place);
      if (row == Rows || column == Columns) continue;
      // A row holds 25 vertices, so b lies straight above a: row 1, column 2 gives a = 27 and b =
      // 52. The last row and column start no cell.
      int a = row * (Columns + 1) + column, b = a + Columns + 1;
      mesh->triangles.insert(mesh->triangles.end(), {a, b, a + 1, a + 1, b, b + 1});
    }
  return mesh;
}

Bounds Mesh::GetBounds() const {
  // Without vertices the result is the same as Bounds().
  Vector3 min = Bounds().min, max = Bounds().max;
  for (Vector3 vertex : vertices) {
    min = {std::min(min.x, vertex.x), std::min(min.y, vertex.y), std::min(min.z, vertex.z)};
    max = {std::max(max.x, vertex.x), std::max(max.y, vertex.y), std::max(max.z, vertex.z)};
  }
  return {min, max};
}

void Mesh::Clear() {
  vertices.clear();
  for (auto& set : uv) set.clear();
  colors.clear();
  floatColors.clear();
  triangles.clear();
}

}  // namespace engine
