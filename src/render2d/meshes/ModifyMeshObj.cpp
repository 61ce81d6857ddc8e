/*
 * Lets the corners of a mesh be dragged by handles while its picture stays still. OnCreated
 * measures how texture coordinates relate to positions, CreateHandle makes one sphere per vertex,
 * and each update copies the spheres' places back into the mesh and looks up the matching
 * coordinates.
 */
#include "render2d/meshes/ModifyMeshObj.h"

#include "engine/drawing/Renderer.h"

using engine::Vector2;
using engine::Vector3;

DESCRIBE(ModifyMeshObj, engine::Component, {"handlerSize", &ModifyMeshObj::handlerSize})

void ModifyMeshObj::OnCreated() {
  auto renderer = Object()->GetComponent<engine::MeshRenderer>();
  _mesh = renderer->OwnMesh();
  Vector2 size = _mesh->vertices[2].xy() - _mesh->vertices[0].xy(),
          uvSize = _mesh->uv[0][2] - _mesh->uv[0][0];
  // Measured once, before a corner moves. A width of 100 showing u from 0.25 to 0.75 gives 100 /
  // 0.5 = 200; with the left edge at 0, u = 0 lies at -50.
  _vertexMaxLength = {size.x / uvSize.x, size.y / uvSize.y};
  _vertexPosAtUVMin = _mesh->vertices[0].xy() - _mesh->uv[0][0] * _vertexMaxLength;
}

void ModifyMeshObj::CreateHandle() {
  if (!handleT.empty()) return;
  for (Vector3 vertex : _mesh->vertices) {
    auto handle = engine::SceneObject::Create("Sphere");
    auto renderer = handle->AddComponent<engine::MeshRenderer>();
    renderer->SetOwnMesh(engine::Mesh::Sphere());
    renderer->SetSharedMaterial(engine::Material::Make(engine::Shader::Find("Color")));
    handle->SetLocalScale({0.1f, 0.1f, 0.1f});
    // OnUpdate takes the object's position off again to get back to the vertex.
    handle->SetLocalPosition(Object()->Position() + vertex);
    handle->SetParent(Object());
    handleT.push_back(handle);
  }
}

void ModifyMeshObj::MoveVertex(int index, Vector2 newPos) {
  auto i = static_cast<size_t>(index);
  _mesh->vertices[i] = newPos;
  _mesh->uv[0][i] = GetUV(newPos);
}

Vector2 ModifyMeshObj::GetUV(Vector2 pos) const {
  Vector2 way = pos - _vertexPosAtUVMin;
  // Past the texture's edge the coordinate stops at 0 or 1.
  return {engine::Clamp01(way.x / _vertexMaxLength.x), engine::Clamp01(way.y / _vertexMaxLength.y)};
}

void ModifyMeshObj::OnUpdate() {
  for (size_t i = 0; i < handleT.size(); ++i) {
    // A missing handle keeps its slot, since the index ties handles to vertices.
    if (!handleT[i]) continue;
    handleT[i]->SetLocalScale({handlerSize, handlerSize, handlerSize});
    MoveVertex(static_cast<int>(i), (handleT[i]->Position() - Object()->Position()).xy());
  }
}
