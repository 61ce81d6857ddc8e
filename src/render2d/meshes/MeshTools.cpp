/*
 * Maps between positions, texture pixels and texture coordinates, and fits meshes to a square
 * region of a larger texture. Both region components work out the region as shares of the whole
 * texture, then rewrite coordinates on the shared mesh of their object, so the change shows
 * wherever that mesh is used. Giving a bullet its picture and releasing a mesh are separate small
 * jobs.
 */
#include "render2d/meshes/MeshTools.h"

#include <cmath>
#include <numbers>

#include "app/resource/ResourceManager.h"
#include "engine/scene/SceneObject.h"

using engine::Vector2;
using engine::Vector3;

Vector2 MeshUtil::GetUVOfAVertex(std::span<const Vector3> vertices, std::span<const Vector2> uv,
                                 Vector3 targetVertex) {
  // Width is measured from corner 1 to 2 and height from 0 to 1, so neither may be 0. With a width
  // of 200 and u from 0.25 to 0.75, x = 50 gives 0.25 + 0.5 * 50 / 200 = 0.375.
  return {uv[0].x + (uv[2].x - uv[1].x) * targetVertex.x / (vertices[2].x - vertices[1].x),
          uv[0].y + (uv[1].y - uv[0].y) * targetVertex.y / (vertices[1].y - vertices[0].y)};
}

Vector3 MeshUtil::RotateAroundIn2D(Vector3 point, Vector3 pivot, float angle) {
  double radians = static_cast<double>(angle) * std::numbers::pi / 180;
  auto cosine = static_cast<float>(std::cos(radians)), sine = static_cast<float>(std::sin(radians));
  Vector3 way = point - pivot;
  return {pivot.x + way.x * cosine - way.y * sine, pivot.y + way.x * sine + way.y * cosine, point.z};
}

namespace GP {

DESCRIBE(TextureRegion, engine::Component, {"wholeTexWidth", &TextureRegion::wholeTexWidth},
         {"texWidth", &TextureRegion::texWidth}, {"texX", &TextureRegion::texX},
         {"texY", &TextureRegion::texY})
DESCRIBE(ChangeUV, TextureRegion)
DESCRIBE(ChangeUV2, TextureRegion)
DESCRIBE(BulletMeshHandler, engine::Component, {"myR", &BulletMeshHandler::myR})
DESCRIBE(AutoDestroyMesh, engine::Component)

TextureRegion::MyRect TextureRegion::_CalculateUVRect(float texWidth, float uvTexWidth, float x, float y) {
  float side = uvTexWidth / texWidth;
  // For a texture of 1024, a region of 256 and its middle at (512, 128), this gives the corner
  // (0.375, 0) and a side of 0.25.
  return {(x - uvTexWidth / 2) / texWidth, (y - uvTexWidth / 2) / texWidth, side, side};
}

Vector2 TextureRegion::_Calculate2(const MyRect& targetUVRect, Vector2 oriUVPos) {
  return Vector2(targetUVRect.x, targetUVRect.y) + oriUVPos * targetUVRect.Size();
}

Vector2 TextureRegion::_Calculate(const MyRect& oriUVRect, Vector2 oriUVPos) {
  return {(oriUVPos.x - oriUVRect.x) / oriUVRect.width, (oriUVPos.y - oriUVRect.y) / oriUVRect.height};
}

engine::Mesh& TextureRegion::_Mesh() const {
  return *Object()->GetComponent<engine::MeshRenderer>()->SharedMesh();
}

void ChangeUV::OnCreated() {
  engine::Mesh& mesh = _Mesh();
  // Filled second coordinates mark a shared mesh as done; another pass would squeeze the region
  // into itself.
  if (!mesh.uv[1].empty()) return;
  mesh.uv[1] = mesh.uv[0];
  for (Vector2& uv : mesh.uv[0]) uv = _Calculate2(_Region(), uv);
}

void ChangeUV2::OnCreated() {
  engine::Mesh& mesh = _Mesh();
  mesh.uv[1] = mesh.uv[0];
  for (Vector2& uv : mesh.uv[1]) uv = _Calculate(_Region(), uv);
}

void BulletMeshHandler::UpdateAppearance(int monsterID) {
  auto resources = CV::ResourceManager::GetInstance();
  auto picture = resources->TryLoad<engine::Texture>("GPTextures/Bullets/front/" + std::to_string(monsterID));
  if (!picture) picture = resources->Load<engine::Texture>("GPTextures/defaultTexture");
  myR->OwnMaterial()->SetTexture(picture);
  myR->OwnMaterial()->SetTexture("_AlphaTex", picture);
}

void AutoDestroyMesh::OnDestroyed() {
  // This drops only the renderer's hold: the mesh lives on while another shared pointer has it.
  if (auto renderer = Object()->GetComponent<engine::MeshRenderer>()) renderer->SetSharedMesh(nullptr);
}

}  // namespace GP
