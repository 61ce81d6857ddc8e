/*
 * Replaces a renderer's materials with copies that use the given shader, and leaves the originals
 * untouched.
 */
#include "render2d/shading/RendererLib.h"

#include <map>

#include "engine/resources/Loaded.h"

void RendererLib::ChangeShader(const engine::Ref<engine::Renderer>& r,
                               const std::shared_ptr<engine::Shader>& shader) {
  std::map<std::shared_ptr<engine::Material>, std::shared_ptr<engine::Material>> copies;
  auto materials = r->SharedMaterials();
  for (auto& material : materials) {
    // Slots that shared a material share its copy: A, B, A becomes A', B', A'.
    auto& copy = copies[material];
    if (!copy) {
      copy = engine::Loaded::Make<engine::Material>(*material);
      copy->SetShader(shader);
    }
    material = copy;
  }
  r->SetSharedMaterials(std::move(materials));
}
