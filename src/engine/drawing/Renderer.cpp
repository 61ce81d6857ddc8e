#include "engine/drawing/Renderer.h"

#include <algorithm>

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
  const float distance = camera.DepthOf(bounds.Center());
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

// Around a box that was moved. Along each axis of the world its ends are sums of the smaller and of the
// larger products, so that the eight corners needn't be looked at: every camera asks for this in every frame.
static Bounds Moved(const Bounds& box, const Matrix4& toWorld) {
  using Ends = std::pair<float, float>;
  auto along = [&](size_t axis) -> Ends {
    auto product = [&](size_t column, float a, float b) -> Ends {
      const float factor = toWorld.m[column * 4 + axis];
      return {std::min(factor * a, factor * b), std::max(factor * a, factor * b)};
    };
    const Ends x = product(0, box.min.x, box.max.x), y = product(1, box.min.y, box.max.y),
               z = product(2, box.min.z, box.max.z);
    const float place = toWorld.m[12 + axis];
    return {x.first + y.first + z.first + place, x.second + y.second + z.second + place};
  };
  const Ends x = along(0), y = along(1), z = along(2);
  return {{x.first, y.first, z.first}, {x.second, y.second, z.second}};
}

Bounds MeshRenderer::GetBounds() const {
  if (!SharedMesh()) return {};
  const Bounds local = _mesh->GetBounds();
  return local.Empty() ? Bounds() : Moved(local, Object()->ToWorld());
}

void MeshRenderer::Draw(Painter& painter, int part) {
  painter.Add(LookOf(part), *SharedMesh(), Object()->ToWorld(), color);
}

}  // namespace engine
