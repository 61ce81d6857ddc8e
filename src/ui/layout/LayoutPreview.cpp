/*
 * Builds one layout by itself for looking at. The widgets are made first, empty labels then get a
 * text so that they can be seen, and last the whole view goes below a new UI root with its own
 * camera.
 */
#include "ui/layout/LayoutPreview.h"

#include "engine/platform/Log.h"
#include "engine/platform/Settings.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/WidgetRoot.h"
#include "foundation/text/Locale.h"
#include "ui/layout/ScreenLayout.h"

DESCRIBE(LayoutPreview, engine::Component)

namespace {

const engine::Setting layoutName("layout", "UI_B01", "what --scene=Layout shows");

}  // namespace

void LayoutPreview::OnStarted() {
  Common::Locale::Setup("JA");
  std::string name = layoutName.Get();
  engine::Ref<engine::SceneObject> view = engine::SceneObject::Create(name);
  view->SetLayer(SymbolicConstant::UI2DLayer);
  view->AddComponent<engine::Panel>();
  ScreenLayout(name).Build(view);
  for (const auto& widget :
       view->GetComponentsBelow<PsdUIWidget>()) {  // what code fills says its layer's name
    if (!widget->info || !widget->uiLabel || !widget->uiLabel->Text().empty()) continue;
    const std::string& layer = widget->info->texName;
    // For "UI_B01_TXT_NAME" this gives "NAME"; without an underscore rfind yields npos, npos + 1
    // wraps to 0, and the whole name is kept.
    widget->uiLabel->SetText(layer.substr(layer.rfind('_') + 1));
  }
  engine::Ref<engine::WidgetRoot> root = engine::WidgetRoot::Make("UI Root", SymbolicConstant::UI2DLayer);
  root->GetCamera()->background = engine::Color(0.55f, 0.5f, 0.62f);
  view->SetParent(root->Object(), engine::SceneObject::Keep::Local);
}
