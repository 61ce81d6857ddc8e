#include "ui/layout/LayoutPreview.h"

#include <map>

#include "engine/platform/Log.h"
#include "engine/platform/Settings.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/WidgetRoot.h"
#include "foundation/text/Locale.h"
#include "foundation/text/MParser.h"
#include "ui/layout/PsdUIBuilder.h"

DESCRIBE(LayoutPreview, engine::Component)

namespace {

const engine::Setting layoutName("layout", "UI_B01", "what --scene=Layout shows");
constexpr std::string_view AtlasFolder = "UI/";

}  // namespace

void LayoutPreview::OnStarted() {
  Common::Locale::Setup("JA");
  std::string name = layoutName.Get(), atlas;
  std::map<std::string, std::string> texts;  // by layer
  for (const std::string& line : MParser::ToStringArray(PsdUIInfoGroup::GetConfigString(name), '\n')) {
    std::vector<std::string> fields = MParser::ToStringArray(line.substr(0, line.find('~')), ',');
    std::string remark = MParser::ToString(fields, 6);  // a picture's atlas, a text's key
    if (line.find("~a") != std::string::npos)
      texts[MParser::ToString(fields, 0)] = remark;
    else if (remark.starts_with(AtlasFolder))
      atlas = remark.substr(AtlasFolder.size());
  }

  auto group = PsdUIInfoLoader::LoadUIInfoGroup(name, atlas);
  group->ParseWidgetType();
  engine::Ref<engine::SceneObject> view = engine::SceneObject::Create(name);
  view->SetLayer(SymbolicConstant::UI2DLayer);
  view->AddComponent<engine::Panel>();
  PsdUIBuilder::Widgets widgets = PsdUIBuilder::BuildAll(*group, view);
  for (const auto& [layer, key] : texts)
    if (PsdUIBuilder::Widget widget = widgets.Item(name + "/" + layer))
      widget->uiLabel->SetText(key.empty() ? layer.substr(layer.rfind('_') + 1) : Common::Locale::Get(key));
  engine::Ref<engine::WidgetRoot> root = engine::WidgetRoot::Make("UI Root", SymbolicConstant::UI2DLayer);
  root->GetCamera()->background = engine::Color(0.55f, 0.5f, 0.62f);
  view->SetParent(root->Object(), engine::SceneObject::Keep::Local);
}
