/*
 * Holds what renderers have in common, their materials and their entry into the draw queue, and
 * the renderer of meshes. Queue asks for the bounds, leaves out what the camera can't see and adds
 * one entry for each material; the entry's part number is the material's index, which Draw passes
 * on to LookOf. Materials and meshes are shared until an Own method replaces them by a copy, and
 * setting a shared one ends that ownership.
 */
#include "engine/drawing/Renderer.h"

#include <algorithm>
#include <array>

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
  // The result is a reference, so an absent material needs an object that outlives the call.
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
    // Only the first material is copied; the others stay shared. Without one, a new sprite
    // material takes its place.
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
  // Empty places are skipped but still counted, so that the part remains an index into
  // `_materials`. The renderer's own queue number holds for all of its parts.
  for (size_t i = 0; i < _materials.size(); ++i)
    if (_materials[i])
      drawQueue.Add(
          DrawOrder::OfMesh(sortingOrder, queue.value_or(_materials[i]->queue), distance, DrawingAge()), this,
          static_cast<int>(i));
}

Painter::Look Renderer::LookOf(int part) const {
  // These are pointers to what the renderer holds, good only while it keeps its material and lives
  // itself.
  return {_materials[static_cast<size_t>(part)].get(), values.Empty() ? nullptr : &values};
}

const std::shared_ptr<Mesh>& MeshRenderer::SharedMesh() const {
  // The action is taken out before it runs, so it can ask for the mesh itself without being
  // started again.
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
  // The copy is in place before SharedMesh runs a waiting action, so one that fills this
  // renderer's own mesh doesn't touch the shared one.
  if (!_ownsMesh) SetOwnMesh(_mesh ? Loaded::Make<Mesh>(*_mesh) : Loaded::Make<Mesh>());
  return SharedMesh();
}

// Around a box that was moved. Along each axis of the world its ends are sums of the smaller and of the
// larger products, so that the eight corners needn't be looked at: every camera asks for this in every frame.
static Bounds Moved(const Bounds& box, const Matrix4& toWorld) {
  const std::array least{box.min.x, box.min.y, box.min.z}, most{box.max.x, box.max.y, box.max.z};
  std::array<float, 4> low{}, high{};
  for (size_t column = 0; column < 3; ++column)
    for (size_t axis = 0; axis < 4; ++axis) {
      // A negative factor swaps the ends: -2 on a side from 1 to 3 gives -2 and -6, so -6 goes to
      // the low sum and -2 to the high one.
      const float factor = toWorld.m[column * 4 + axis];
      const float a = factor * least[column], b = factor * most[column];
      low[axis] += std::min(a, b);
      high[axis] += std::max(a, b);
    }
  const Vector3 place(toWorld.m[12], toWorld.m[13], toWorld.m[14]);
  return {Vector3(low[0], low[1], low[2]) + place, Vector3(high[0], high[1], high[2]) + place};
}

Bounds MeshRenderer::GetBounds() const {
  // Called first for the waiting action too; only then is `_mesh` up to date to be read directly.
  if (!SharedMesh()) return {};
  const Bounds local = _mesh->GetBounds();
  return local.Empty() ? Bounds() : Moved(local, Object()->ToWorld());
}

void MeshRenderer::Draw(Painter& painter, int part) {
  painter.Add(LookOf(part), *SharedMesh(), Object()->ToWorld(), color);
}

}  // namespace engine
