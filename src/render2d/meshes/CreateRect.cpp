/*
 * Makes rectangles as bare meshes or as objects that show them. The Create overloads get a mesh
 * with four corners from _Make, or build one with six vertices, and _Show puts it on a new object.
 * The results are also recorded in the static tmp members, which the next call overwrites.
 */
#include "render2d/meshes/CreateRect.h"

#include "engine/resources/Loaded.h"
#include "render2d/meshes/ModifyMesh.h"
#include "render2d/shading/ShaderLib.h"

using engine::Vector3;

CreateRect::MeshPtr CreateRect::_Make(std::span<const Vector3> vertices, UV uv) {
  auto mesh = engine::Loaded::Make<engine::Mesh>();
  if (uv.empty()) uv = ModifyMesh::standardUV;
  // Reads exactly four corners, so a shorter span, or a shorter uv that isn't empty, would be read
  // past its end.
  mesh->vertices.assign(vertices.begin(), vertices.begin() + 4);
  mesh->uv[0].assign(uv.begin(), uv.begin() + 4);
  mesh->triangles = {0, 1, 2, 0, 2, 3};
  return *tmpMesh = mesh;
}

CreateRect::Object CreateRect::_Show(MeshPtr mesh, MaterialPtr material) {
  *tmpGO = engine::SceneObject::Create("");
  *tmpR = (*tmpGO)->AddComponent<engine::MeshRenderer>();
  (*tmpR)->SetOwnMesh(std::move(mesh));
  (*tmpR)->SetSharedMaterial(std::move(material));
  return *tmpGO;
}

CreateRect::MeshPtr CreateRect::CreateMesh(float w, float h, UV uv) {
  return _Make(std::array{Vector3(-w, -h), Vector3(-w, h), Vector3(w, h), Vector3(w, -h)}, uv);
}

CreateRect::Object CreateRect::Create(float h, MaterialPtr material, UV uv) {
  if (uv.size() != 6) return Create(h, h, std::move(material), uv);
  auto mesh = engine::Loaded::Make<engine::Mesh>();
  // The halves share no vertices, though they meet along the diagonal from upper left to lower
  // right, so each can show its own part of the texture.
  mesh->vertices = {{-h, -h}, {-h, h}, {h, -h}, {h, -h}, {-h, h}, {h, h}};
  mesh->uv[0].assign(uv.begin(), uv.end());
  mesh->triangles = {0, 1, 2, 3, 4, 5};
  return _Show(*tmpMesh = mesh, std::move(material));
}

CreateRect::Object CreateRect::Create(float halfWidth, float halfHeight, MaterialPtr material, UV uv) {
  return _Show(CreateMesh(halfWidth, halfHeight, uv), std::move(material));
}

CreateRect::Object CreateRect::Create(std::span<const Vector3> vertices, MaterialPtr material, UV uv) {
  return _Show(_Make(vertices, uv), std::move(material));
}

CreateRect::Object CreateRect::Create(std::span<const Vector3> vertices,
                                      std::shared_ptr<engine::Texture> texture, UV uv) {
  return _Show(_Make(vertices, uv), engine::Material::Make(*ShaderLib::normalShader, std::move(texture)));
}
