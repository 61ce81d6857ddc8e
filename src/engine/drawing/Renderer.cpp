#include "engine/drawing/Renderer.h"

#include "engine/drawing/Camera.h"
#include "engine/resources/Loaded.h"
#include "engine/scene/SceneObject.h"

namespace engine {

DESCRIBE(Renderer, Component, {"materials", &Renderer::SharedMaterials, &Renderer::SetSharedMaterials},
         {"material", &Renderer::SharedMaterial, &Renderer::SetSharedMaterial},
         {"sortingOrder", &Renderer::sortingOrder}, {"queue", &Renderer::queue},
         {"values", &Renderer::values})
DESCRIBE(MeshRenderer, Renderer, {"mesh", &MeshRenderer::SharedMesh, &MeshRenderer::SetSharedMesh},
         {"color", &MeshRenderer::color})

const std::shared_ptr<Material>& Renderer::SharedMaterial() const {
  static const std::shared_ptr<Material> none;
  return _materials.empty() ? none : _materials[0];
}

void Renderer::SetSharedMaterial(std::shared_ptr<Material> material) {
  SetSharedMaterials({std::move(material)});
}

void Renderer::SetSharedMaterials(std::vector<std::shared_ptr<Material>> materials) {
  _materials = std::move(materials);
  _ownsMaterial = false;
}

const std::shared_ptr<Material>& Renderer::OwnMaterial() {
  if (!_ownsMaterial) {
    if (_materials.empty()) _materials.resize(1);
    _materials[0] = _materials[0] ? Loaded::Make<Material>(*_materials[0]) : Material::Make(Shader::Sprite());
    _ownsMaterial = true;
  }
  return _materials[0];
}

int Renderer::QueueNumber() const {
  return queue ? *queue : SharedMaterial() ? SharedMaterial()->queue : 3000;
}

int Renderer::DrawingLayer() const {
  return Object()->Layer();
}

void Renderer::Queue(DrawQueue& drawQueue, const Camera& camera) {
  Bounds bounds = GetBounds();
  if (bounds.Empty() || !camera.Sees(bounds)) return;
  float distance = camera.DistanceTo(bounds.Center());
  for (size_t i = 0; i < _materials.size(); ++i)
    if (_materials[i])
      drawQueue.Add(
          DrawOrder::OfMesh(sortingOrder, queue.value_or(_materials[i]->queue), distance, DrawingAge()), this,
          static_cast<int>(i));
}

Painter::Look Renderer::LookOf(int part) const {
  return {_materials[static_cast<size_t>(part)].get(), values.Empty() ? nullptr : &values};
}

const std::shared_ptr<Mesh>& MeshRenderer::SharedMesh() const {
  if (_fill) std::exchange(_fill, {})();
  return _mesh;
}

void MeshRenderer::SetSharedMesh(std::shared_ptr<Mesh> mesh) {
  _mesh = std::move(mesh);
  _ownsMesh = false;
}

void MeshRenderer::SetOwnMesh(std::shared_ptr<Mesh> mesh) {
  _mesh = std::move(mesh);
  _ownsMesh = true;
}

const std::shared_ptr<Mesh>& MeshRenderer::OwnMesh() {
  if (!_ownsMesh) SetOwnMesh(_mesh ? Loaded::Make<Mesh>(*_mesh) : Loaded::Make<Mesh>());
  return SharedMesh();
}

Bounds MeshRenderer::GetBounds() const {
  Bounds bounds;
  if (!SharedMesh()) return bounds;
  Bounds local = _mesh->GetBounds();
  if (local.Empty()) return bounds;
  const Matrix4& toWorld = Object()->ToWorld();
  for (float x : {local.min.x, local.max.x})
    for (float y : {local.min.y, local.max.y})
      for (float z : {local.min.z, local.max.z}) bounds.Include(toWorld.Point({x, y, z}));
  return bounds;
}

void MeshRenderer::Draw(Painter& painter, int part) {
  painter.Add(LookOf(part), *SharedMesh(), Object()->ToWorld(), color);
}

}  // namespace engine
