/*
 * Builds meshes vertex by vertex and wraps them into scene objects. Each Create method fills a
 * mesh and hands it on to _Show, which adds a renderer that owns it. The Freeze methods work on
 * such an object later: _Freeze measures it, resets its scale and rotation and returns its mesh,
 * which the caller then fills again at the measured size. The touch areas need no mesh.
 */
#include "render2d/meshes/CreateMesh.h"

#include <algorithm>

#include "engine/resources/Loaded.h"
#include "engine/widgets/TouchArea.h"
#include "engine/widgets/Widget.h"
#include "foundation/system/Debug.h"
#include "render2d/meshes/ModifyMesh.h"
#include "render2d/shading/ShaderLib.h"

using engine::Mesh;
using engine::Vector2;
using engine::Vector3;

namespace {

// Columns at −a, −b, b and a.
void FillBar(Mesh* mesh, float a, float b, float height) {
  // Each outer part takes a quarter of the texture's width and the middle takes half, whatever a
  // and b are.
  const float x[] = {-a, -a, -b, -b, b, b, a, a}, u[] = {0, 0, 0.25f, 0.25f, 0.75f, 0.75f, 1, 1};
  constexpr bool Up[] = {false, true, true, false, true, false, true, false};
  mesh->Clear();
  for (int i = 0; i < 8; ++i) {
    mesh->vertices.emplace_back(x[i], Up[i] ? height : -height);
    mesh->uv[0].emplace_back(u[i], Up[i] ? 1.f : 0.f);
  }
  mesh->triangles = {0, 1, 2, 0, 2, 3, 3, 2, 4, 3, 4, 5, 5, 4, 6, 5, 6, 7};
}

std::shared_ptr<Mesh> Polygon(std::span<const Vector3> vertices, CreateMesh::UV uv) {
  auto mesh = engine::Loaded::Make<Mesh>();
  mesh->vertices.assign(vertices.begin(), vertices.end());
  mesh->uv[0].assign(uv.begin(), uv.end());
  // Pads missing coordinates and cuts off surplus ones, so that there is one for each vertex.
  mesh->uv[0].resize(vertices.size());
  // A fan around vertex 0, which is why the shape must be convex: five vertices give 0 1 2, 0 2 3
  // and 0 3 4. Fewer than three give no triangle.
  for (int i = 2; i < static_cast<int>(vertices.size()); ++i)
    mesh->triangles.insert(mesh->triangles.end(), {0, i - 1, i});
  return mesh;
}

}  // namespace

CreateMesh::Object CreateMesh::_Show(std::shared_ptr<Mesh> mesh, MaterialPtr material) {
  Object object = engine::SceneObject::Create("");
  auto renderer = object->AddComponent<engine::MeshRenderer>();
  renderer->SetOwnMesh(std::move(mesh));
  renderer->SetSharedMaterial(std::move(material));
  return object;
}

CreateMesh::Object CreateMesh::CreateRects(float totalWidth, float totalHeight, int widthPortion,
                                           int heightPortion, MaterialPtr mat, UV innerUV) {
  auto mesh = engine::Loaded::Make<Mesh>();
  for (int i = 0; i <= heightPortion; ++i)
    for (int j = 0; j <= widthPortion; ++j) {
      // Both portions must be at least 1, as zero would divide 0 by 0 here.
      Vector2 part(static_cast<float>(j) / static_cast<float>(widthPortion),
                   static_cast<float>(i) / static_cast<float>(heightPortion));
      mesh->vertices.emplace_back((part.x - 0.5f) * totalWidth, (part.y - 0.5f) * totalHeight);
      // The corners go clockwise from the lower left, so 0 to 3 spans the width and 3 to 2 the
      // height. Corner 1 isn't read.
      mesh->uv[0].emplace_back(innerUV[0].x + (innerUV[3].x - innerUV[0].x) * part.x,
                               innerUV[0].y + (innerUV[2].y - innerUV[3].y) * part.y);
    }
  for (int r = 0; r < heightPortion; ++r)
    for (int k = 0; k < widthPortion; ++k) {
      // The cell's lower left vertex is a, and b is the one above it. In a grid two cells wide,
      // cell 1 of row 0 has a = 1 and b = 4, which gives the triangles 1 4 2 and 2 4 5.
      int a = r * (widthPortion + 1) + k, b = a + widthPortion + 1;
      mesh->triangles.insert(mesh->triangles.end(), {a, b, a + 1, a + 1, b, b + 1});
    }
  return _Show(mesh, std::move(mat));
}

CreateMesh::Object CreateMesh::CreateCustom(std::span<const Vector3> vertices, std::span<const int> triangles,
                                            MaterialPtr mat, UV uv) {
  auto mesh = Polygon(vertices, uv);
  // Replaces the fan that Polygon made.
  mesh->triangles.assign(triangles.begin(), triangles.end());
  return _Show(mesh, std::move(mat));
}

CreateMesh::Object CreateMesh::CreatePoly(std::span<const Vector3> vertices, MaterialPtr mat, UV uv) {
  return _Show(Polygon(vertices, uv), std::move(mat));
}

CreateMesh::Object CreateMesh::CreatePoly(std::span<const Vector3> vertices, TexturePtr texture, UV uv) {
  return CreatePoly(vertices, engine::Material::Make(*ShaderLib::normalShader, std::move(texture)), uv);
}

CreateMesh::Object CreateMesh::CreateMask(const Float4& outer, const Float4& inner, float m, float alpha) {
  // Where the edge begins to fade; never outside.
  Float4 edge{std::max(inner.x - m, outer.x), std::min(inner.y + m, outer.y), std::min(inner.z + m, outer.z),
              std::max(inner.w - m, outer.w)};
  auto mesh = engine::Loaded::Make<Mesh>();
  for (const Float4& r : {outer, edge, inner})
    mesh->vertices.insert(mesh->vertices.end(), {{r.x, r.w}, {r.x, r.y}, {r.z, r.y}, {r.z, r.w}});
  // The outer and edge corners share one alpha and the inner four are clear, so only the ring
  // between edge and inner fades. The window itself has no triangles.
  mesh->floatColors.assign(8, {0, 0, 0, alpha});
  mesh->floatColors.resize(12, {0, 0, 0, 0});
  mesh->triangles = {0, 1, 5, 0, 5, 4, 5, 1, 2, 5, 2, 6,  6,  2, 7,  7,  2, 3, 0, 4, 7,  0, 7,  3,
                     4, 5, 9, 4, 9, 8, 9, 5, 6, 9, 6, 10, 10, 6, 11, 11, 6, 7, 4, 8, 11, 4, 11, 7};
  return _Show(mesh, engine::Material::Make(*ShaderLib::vertexColorShader));
}

CreateMesh::Object CreateMesh::CreateHPBarRect(float halfWidth, float halfHeight, TexturePtr texture) {
  auto mesh = engine::Loaded::Make<Mesh>();
  FillBar(mesh.get(), halfWidth, halfWidth / 4, halfHeight);
  return _Show(mesh, engine::Material::Make(*ShaderLib::normalShader, std::move(texture)));
}

Mesh& CreateMesh::_Freeze(const Object& t, Vector2* halfSize) {
  auto renderer = t->GetComponent<engine::MeshRenderer>();
  *halfSize = renderer->GetBounds().Size().xy() / 2;
  t->SetLocalScale({1, 1, 1});
  t->SetRotation({});
  return *renderer->OwnMesh();
}

float CreateMesh::FreezeHPBarTransform(const Object& t) {
  // Read before _Freeze sets the scale to 1. The ends keep their width: a bar made with half width
  // 10 and scaled by 2, unrotated, has half.x = 20 and k = 0.75, so the middle reaches 15, each
  // end is 5 wide and 30 is returned. At a scale of 0.5 the middle vanishes.
  float k = 1 - 0.5f / t->LocalScale().x;
  Vector2 half;
  Mesh& mesh = _Freeze(t, &half);
  FillBar(&mesh, half.x, k * half.x, half.y);
  return 2 * k * half.x;
}

void CreateMesh::FreezeRectTransform(const Object& t) {
  Vector2 half;
  Mesh& mesh = _Freeze(t, &half);
  mesh.Clear();
  mesh.vertices = {{-half.x, -half.y}, {-half.x, half.y}, {half.x, half.y}, {half.x, -half.y}};
  mesh.uv[0].assign(ModifyMesh::standardUV.begin(), ModifyMesh::standardUV.end());
  mesh.triangles = {0, 1, 2, 0, 2, 3};
}

void CreateMesh::AddRhombusCollider(const Object& obj) {
  auto widget = obj->GetComponent<engine::Widget>();
  Vector3 size;
  if (widget) size = {static_cast<float>(widget->Width()), static_cast<float>(widget->Height())};
  AddRhombusCollider(obj, {}, size);
}

void CreateMesh::AddRhombusCollider(const Object& obj, Vector3 center, Vector3 size) {
  if (obj->GetComponent<engine::TouchArea>())
    return Debug::Log("Collider already exists in this widget!!!", obj);
  auto area = obj->AddComponent<engine::TouchArea>();
  area->SetBox(center.xy(), size.xy());
  area->SetShape(engine::TouchArea::Shape::Diamond);
}
