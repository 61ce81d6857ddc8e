#include "ui/layout/LayoutPreview.h"

#include <sstream>

#include "engine/Log.h"
#include "engine/Settings.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/WidgetRoot.h"
#include "foundation/Locale.h"
#include "ui/layout/PsdUIBuilder.h"

DESCRIBE(LayoutPreview, engine::Component)

namespace {

const engine::Setting layoutName("layout", "UI_B01", "what --scene=Layout shows");
constexpr std::string_view AtlasFolder = "UI/";

// What a layer's line says of it beyond its place: a picture's atlas, a text's key.
std::string Remark(const std::string& line) {
  std::istringstream fields(line.substr(0, line.find('~')));
  std::string field;
  int place = 0;
  while (std::getline(fields, field, ','))
    if (++place == 7) return field;
  return "";
}

}  // namespace

void LayoutPreview::OnStarted() {
  Common::Locale::Setup("JA");
  std::string name = layoutName.Get(), atlas;
  std::map<std::string, std::string> texts;  // by layer
  std::istringstream lines(PsdUIInfoGroup::GetConfigString(name));
  for (std::string line; std::getline(lines, line);) {
    std::string remark = Remark(line);
    if (line.find("~a") != std::string::npos)
      texts[line.substr(0, line.find(','))] = remark;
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
