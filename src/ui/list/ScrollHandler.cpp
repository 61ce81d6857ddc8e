#include "ui/list/ScrollHandler.h"

#include "engine/drawing/Renderer.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "render2d/meshes/CreateMesh.h"

using engine::Mesh;

namespace {

void AddQuad(Mesh& mesh, float left, float right, float low, float high) {
  auto first = static_cast<int>(mesh.vertices.size());
  mesh.vertices.insert(mesh.vertices.end(),
                       {{left, low, 1}, {left, high, 1}, {right, high, 1}, {right, low, 1}});
  for (int corner : {0, 1, 2, 0, 2, 3}) mesh.triangles.push_back(first + corner);
}

Mesh CalcVertices(const IUIInfo* info, const ScrollHandler::Cells& cells) {
  const RectInfo screen(1704, -1704, -326.4f, 326.4f);
  const IUIInfo& around = info ? *info : screen;
  Mesh mesh;
  // The bands above, between and below the rows, then what lies beside the cells of each row.
  float above = around.top();
  auto topOf = [&cells](int row) {
    return cells.startY - static_cast<float>(row) * (cells.itemHeight + cells.verticalSpaceBetweenItems);
  };
  for (int row = 0; row < cells.numVerticalItem; ++row) {
    AddQuad(mesh, around.left(), around.right(), topOf(row), above);
    above = topOf(row) - cells.itemHeight;
  }
  AddQuad(mesh, around.left(), around.right(), around.bottom(), above);
  for (int row = 0; row < cells.numVerticalItem; ++row) {
    float top = topOf(row), bottom = top - cells.itemHeight, before = around.left();
    for (int column = 0; column < cells.numHorizontalItem; ++column) {
      float left =
          cells.startX + static_cast<float>(column) * (cells.itemWidth + cells.horizontalSpaceBetweenItems);
      AddQuad(mesh, before, left, bottom, top);
      before = left + cells.itemWidth;
    }
    AddQuad(mesh, before, around.right(), bottom, top);
  }
  return mesh;
}

}  // namespace

engine::Ref<engine::SceneObject> ScrollHandler::Create(const IUIInfo* rectInfo, const Cells& cells) {
  Mesh mesh = CalcVertices(rectInfo, cells);
  _go = CreateMesh::CreateCustom(mesh.vertices, mesh.triangles,
                                 engine::Material::Make(engine::Shader::Find("Custom/Sprite/DepthMask")));
  _go->SetLayer(SymbolicConstant::UI2DLayer);
  return _go;
}

void ScrollHandler::Update(const IUIInfo* rectInfo, const Cells& cells) {
  if (!_go) return;
  Mesh mesh = CalcVertices(rectInfo, cells);
  Mesh& shown = *_go->GetComponent<engine::MeshRenderer>()->OwnMesh();
  shown.vertices = std::move(mesh.vertices);
  shown.triangles = std::move(mesh.triangles);
}
