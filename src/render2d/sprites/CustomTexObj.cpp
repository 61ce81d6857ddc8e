/*
 * Makes rectangles in two ways: CustomTexObj is built once from a size, material and coordinates,
 * while CustomPlane rewrites its own mesh in each update.
 */
#include "render2d/sprites/CustomTexObj.h"

#include "render2d/meshes/CreateRect.h"
#include "render2d/meshes/ModifyMesh.h"

using engine::Ref;

DESCRIBE(CustomTexObj, TexObjParent)
DESCRIBE(CustomPlane, engine::Component, {"width", &CustomPlane::width}, {"height", &CustomPlane::height},
         {"color", &CustomPlane::color})

Ref<CustomTexObj> CustomTexObj::Create(float width, float height, MaterialPtr mat, UV uv,
                                       const engine::ClassInfo* animComponentType) {
  // CreateRect wants half sizes: a width of 100 is passed as 50.
  auto object = CreateRect::Create(width / 2, height / 2, std::move(mat), uv);
  if (animComponentType) object->AddComponent(*animComponentType);
  auto quad = object->AddComponent<CustomTexObj>();
  quad->_width = width;
  quad->_height = height;
  quad->myMesh = object->GetComponent<engine::MeshRenderer>()->SharedMesh();
  return quad;
}

Ref<CustomTexObj> CustomTexObj::Create(float width, MaterialPtr mat, UV uv,
                                       const engine::ClassInfo* animComponentType) {
  return Create(width, width, std::move(mat), uv, animComponentType);
}

// Built from the stored size, so a width given to SetWidth shows in the clone's mesh. An animation
// component isn't carried over.
Ref<TexObjParent> CustomTexObj::Clone() const {
  return Create(_width, _height, myR()->SharedMaterial(), myMesh->uv[0]);
}

// Same material object and same coordinates; the size doesn't count. Another kind of TexObjParent
// is never equal.
bool CustomTexObj::Equals(const Ref<TexObjParent>& other) const {
  auto quad = other.As<CustomTexObj>();
  return quad && quad->myR()->SharedMaterial() == myR()->SharedMaterial() &&
         quad->myMesh->uv[0] == myMesh->uv[0];
}

void CustomPlane::OnCreated() {
  // A mesh of its own, since OnUpdate overwrites the vertices. It starts with size 0, and the call
  // below gives it its real shape at once.
  mesh = CreateRect::CreateMesh(0);
  Object()->GetComponent<engine::MeshRenderer>()->SetOwnMesh(mesh);
  OnUpdate();
}

void CustomPlane::OnUpdate() {
  float x = width / 2, y = height / 2;
  // A width of 4 and a height of 2 give corners from (-2, -1) to (2, 1), around the object's
  // origin.
  mesh->vertices = {{-x, -y}, {-x, y}, {x, y}, {x, -y}};
  ModifyMesh::ModifyColor(*mesh, engine::Color32(color));
}
