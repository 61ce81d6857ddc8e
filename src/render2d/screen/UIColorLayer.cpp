/*
 * Builds a coloured rectangle and keeps its material's render queue just below that of whatever it
 * has to lie behind. Create makes the object, and OnCreated takes the material and mesh that later
 * calls change. Fade drives SetColor through a tween that all layers share, while OnLateUpdate
 * sets the queue again in each frame.
 */
#include "render2d/screen/UIColorLayer.h"

#include "foundation/numbers/SymbolicConstant.h"
#include "render2d/meshes/CreateRect.h"

DESCRIBE(UIColorLayer, engine::Component, {"widgetInFrontOfMe", &UIColorLayer::widgetInFrontOfMe},
         {"panelInFrontOfMe", &UIColorLayer::panelInFrontOfMe},
         {"explicitRenderQueue", &UIColorLayer::explicitRenderQueue})

engine::Ref<UIColorLayer> UIColorLayer::Create(engine::Color inColor) {
  constexpr float Margin = 10;
  // CreateRect takes half sizes, so the rectangle reaches 10 units beyond the design on each side.
  auto object = CreateRect::Create(SymbolicConstant::WidaCamWidth / 2 + Margin,
                                   SymbolicConstant::WidaCamHeight / 2 + Margin,
                                   engine::Material::Make(engine::Shader::Find("Custom/Sprite/VertexColor")));
  object->SetLayer(SymbolicConstant::UI2DLayer);
  object->SetName("ColorLayer");
  auto layer = object->AddComponent<UIColorLayer>();
  // This writes into the mesh that OnCreated fetched, so the component has to be added first.
  layer->SetColor(inColor);
  return layer;
}

engine::Ref<UIColorLayer> UIColorLayer::CreateBehind(engine::Ref<engine::SceneObject> panel) {
  engine::Ref<UIColorLayer> layer = Create();
  layer->Object()->SetParent(panel);
  layer->panelInFrontOfMe = panel->GetComponent<engine::Panel>();
  return layer;
}

void UIColorLayer::OnCreated() {
  auto renderer = Object()->GetComponent<engine::MeshRenderer>();
  _mat = renderer->OwnMaterial();
  _mesh = renderer->OwnMesh();
  if (!_mesh->floatColors.empty()) _color = _mesh->floatColors[0];
}

void UIColorLayer::SetColor(engine::Color color) {
  _color = color;
  // One colour per vertex: the list must be as long as the vertices.
  _mesh->floatColors.assign(_mesh->vertices.size(), color);
}

void UIColorLayer::Fade(engine::Color target, double duration, engine::Action<> callBack) {
  if (*tween) (*tween)->Complete();  // whose callback may hide it
  Object()->SetActive(true);
  *tween = engine::Tween::Between(_color, target, duration, {this, &UIColorLayer::SetColor})
               ->OnComplete(std::move(callBack));
}

void UIColorLayer::OnLateUpdate() {
  if (widgetInFrontOfMe) {
    // A widget at queue 3000 puts the layer at 2999. While the widget has no queue number the last
    // one stays, and the panel isn't asked instead.
    if (auto queue = widgetInFrontOfMe->QueueNumber()) _mat->queue = *queue - 1;
  } else if (panelInFrontOfMe) {
    _mat->queue = panelInFrontOfMe->QueueNumber() - 1;
    Object()->GetComponent<engine::Renderer>()->sortingOrder = panelInFrontOfMe->SortingOrder();
  } else if (explicitRenderQueue != 0) {
    _mat->queue = explicitRenderQueue;
  }
}
