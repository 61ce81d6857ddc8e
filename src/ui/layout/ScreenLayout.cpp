/*
 * Reads a layout's config for its atlas and text keys, has the layer infos loaded with that atlas,
 * and later builds them as objects below a parent. Build and the lookups rest on what the named
 * constructor stores, and a layer's widget can be found only once Build has filled _widgets.
 */
#include "ui/layout/ScreenLayout.h"

#include <stdexcept>

#include "foundation/text/Locale.h"
#include "foundation/text/MParser.h"
#include "ui/PsdUITools.h"
#include "ui/ShortcutExtensions.h"

namespace {

constexpr std::string_view AtlasFolder = "UI/";
constexpr engine::Color Ink = engine::Color::FromBytes(0x3B, 0x2F, 0x4A);

}  // namespace

ScreenLayout::ScreenLayout(std::string name) : _name(std::move(name)) {
  std::string atlas;
  for (const std::string& line : MParser::ToStringArray(PsdUIInfoGroup::GetConfigString(_name), '\n')) {
    std::vector<std::string> fields = MParser::ToStringArray(line.substr(0, line.find('~')), ',');
    std::string layer = MParser::ToString(fields, 0);
    std::string remark = MParser::ToString(fields, 6);  // a picture's atlas, a text's key
    // A line with "~a" is a text. Its layer name is cut at the last "@TEXT", so "Title@TEXT" is
    // kept as "Title". Of several atlas remarks, the last one counts.
    if (line.find("~a") != std::string::npos)
      _texts.emplace_back(layer.substr(0, layer.rfind("@TEXT")), remark);
    else if (remark.starts_with(AtlasFolder))
      atlas = remark.substr(AtlasFolder.size());
  }
  _info = PsdUIInfoLoader::LoadUIInfoGroup(_name, atlas);
  _info->ParseWidgetType();
}

void ScreenLayout::Build(Object parent, const std::vector<std::string>& folders) {
  // The folders have to be marked in _info before BuildAll gets it; the loop below looks each one
  // up and throws if it wasn't built.
  _info->AddIsGOFolderName(CV::Pivot::ChildrenCenter, folders);
  _widgets = PsdUIBuilder::BuildAll(*_info, parent);
  for (const std::string& folder : folders) PsdUITools::MoveOriginToZero(Layer(folder));
  for (const auto& [layer, key] : _texts) {
    PsdUIBuilder::Widget widget = _widgets.Item(_name + "/" + layer);
    // A text whose layer wasn't built, for instance after Drop, is passed over.
    if (!widget) continue;
    engine::Ref<engine::Label> label = widget->uiLabel;
    label->SetText(key.empty() ? "" : Common::Locale::Get(key));
    if (label->GetColor() != engine::Color::White) continue;
    CV::ShortcutExtensions::AddOutline(label, Ink);
  }
}

PsdUIBuilder::Widget ScreenLayout::operator[](const std::string& layer) const {
  PsdUIBuilder::Widget widget = _widgets.Item(_name + "/" + layer);
  if (!widget) widget = _widgets.Item(layer);
  if (!widget) throw std::invalid_argument(_name + " has no layer " + layer);
  return widget;
}

ScreenLayout::Object ScreenLayout::Move(const std::string& layer, Object parent,
                                        const std::string& newName) const {
  Object object = Layer(layer);
  object->SetParent(parent);
  if (!newName.empty()) object->SetName(newName);
  return object;
}
