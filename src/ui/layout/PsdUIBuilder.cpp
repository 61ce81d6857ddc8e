/*
 * Makes scene objects out of the layers of a layout. CreateWidget picks a function by the layer's
 * type, and the result passes through Attach, which ties the object to its layer and enters it in
 * the open group. Objects are first made below one build root. BuildAll then shifts their depths,
 * moves them below the wanted parent and sorts them into folders, in that order, while
 * CreateWidgetGroups puts some layers below one new object. StartBuild and EndBuild bracket the
 * collecting; the group and the build root are global, so builds share them.
 */
#include "ui/layout/PsdUIBuilder.h"

#include <algorithm>

#include "app/ApplicationControl.h"
#include "engine/objects/Global.h"
#include "engine/widgets/WidgetTree.h"
#include "foundation/numbers/SymbolicConstant.h"
#include "foundation/system/Debug.h"
#include "ui/PsdUITools.h"
#include "ui/ShortcutExtensions.h"
#include "ui/layout/WIDAFactory.h"

using engine::Label;
using engine::Ref;
using engine::SceneObject;

namespace {

using Info = std::shared_ptr<PsdUIRectInfo>;
using PsdWidget = PsdUIBuilder::Widget;

engine::Global<Ref<SceneObject>> uiWidgetRoot;
engine::Global<std::shared_ptr<PSDUIGroup>> psdUIGroup;  // the open one

// Everything is made here, where a unit of the layout is one of the world, and moves to its screen
// afterwards.
Ref<SceneObject> BuildRoot() {
  if (!*uiWidgetRoot) {
    *uiWidgetRoot = SceneObject::Create("PsdUIBuilder", ApplicationControl::GetInstance()->Object());
    (*uiWidgetRoot)->SetLayer(SymbolicConstant::UI2DLayer);
  }
  return *uiWidgetRoot;
}

// The record is set up before Add, which reads the layer's names from it. Without an open group
// the widget is just attached.
PsdWidget Attach(const Ref<SceneObject>& object, const Info& info) {
  object->SetName(info->objectName());
  PsdWidget widget = object->AddComponent<PsdUIWidget>();
  widget->Setup(info);
  if (*psdUIGroup) (*psdUIGroup)->Add(widget);
  return widget;
}

Ref<Label> MakeLabel(const PsdUITextInfo& info, const char* text) {
  Ref<Label> label = WIDAFactory::CreateText(text, info.fontSize, info.ySpacing, info.width(), info.height(),
                                             info.alignment, info.overFlowMethod, BuildRoot());
  label->SetBold(info.bold);
  label->SetItalic(info.italic);
  label->SetPivot(info.pivot);
  label->SetColor(info.color32);
  label->Object()->SetLocalPosition({info.x, info.y});
  return label;
}

Ref<engine::SpriteWidget> MakeSprite(const PsdUISpriteInfo& info) {
  return WIDAFactory::CreateSprite(UIAtlasCache::GetAtlas(info.atlasName, info.loadTexName), info.loadTexName,
                                   info.width(), info.height(), info.x, info.y, BuildRoot());
}

PsdWidget CreateText(const std::shared_ptr<PsdUITextInfo>& info) {
  Ref<Label> label = MakeLabel(*info, "Ay");
  PsdWidget widget = Attach(label->Object(), info);
  // A single line stands in the middle of its layer.
  int pivot = static_cast<int>(info->pivot);
  // Pivots 0 to 2 become 3 to 5, so 1 turns into 4; paragraphs and higher pivots keep theirs.
  if (!info->isParagraphText() && pivot < 3) label->SetPivot(static_cast<engine::Pivot>(pivot + 3));
  return widget;
}

PsdWidget CreateSprite(const std::shared_ptr<PsdUISpriteInfo>& info) {
  Ref<engine::SpriteWidget> sprite;
  if (auto sliced = std::dynamic_pointer_cast<PsdUISlicedSpriteInfo>(info))
    sprite = WIDAFactory::CreateSlicedSprite(UIAtlasCache::GetAtlas(info->atlasName, info->loadTexName),
                                             info->loadTexName,
                                             {sliced->leftBorderWidth, sliced->rightBorderWidth,
                                              sliced->topBorderWidth, sliced->bottomBorderWidth},
                                             info->width(), info->height(), info->x, info->y, BuildRoot());
  else
    sprite = MakeSprite(*info);
  sprite->SetPivot(info->pivot);
  return Attach(sprite->Object(), info);
}

PsdWidget CreateButton(const std::shared_ptr<PsdUIObjectInfo>& info) {
  using enum PsdUIObjectInfo::ButtonComponent;
  using State = engine::Button::State;
  // A layer marked as the normal state is preferred, then whatever sprite the button has. Without
  // one there is nothing to press, and callers get an empty widget.
  auto normal = std::dynamic_pointer_cast<PsdUISpriteInfo>(info->GetButtonRectInfo(NORMAL));
  if (!normal) normal = info->GetInfo<PsdUISpriteInfo>();
  if (!normal) return {};
  auto text = std::dynamic_pointer_cast<PsdUITextInfo>(info->GetButtonRectInfo(TEXT));
  if (!text) text = info->GetInfo<PsdUITextInfo>();

  Ref<engine::Button> button = WIDAFactory::CreateButton(
      UIAtlasCache::GetAtlas(normal->atlasName, normal->loadTexName), normal->loadTexName, normal->width(),
      normal->height(), normal->x, normal->y, BuildRoot(), info->type == UIInfoType::RhombusButton);
  button->Target()->SetPivot(normal->pivot);
  // Remembers the layers used as states, so that the loop over the decorations below doesn't draw
  // them a second time.
  std::vector<Info> states{normal};
  for (auto [component, state] :
       {std::pair(HOVER, State::Hover), {PRESSED, State::Pressed}, {DISABLED, State::Disabled}})
    if (Info layer = info->GetButtonRectInfo(component)) {
      button->SetSprite(state, layer->texName);
      states.push_back(layer);
    }
  CV::ShortcutExtensions::SetDefaultColor(button);
  CV::ShortcutExtensions::SetOnClickSFX(button->Object(), SfxId::SE_0000);

  // The text and the decorations hang below the button and get no PsdUIWidget of their own, so the
  // open group receives the button alone.
  if (text) {
    Ref<Label> label = MakeLabel(*text, "ZOOM");
    label->Object()->SetName("Label");
    label->Object()->SetParent(button->Object());
  }
  for (const auto& decoration : info->GetInfos<PsdUISpriteInfo>()) {
    if (std::ranges::find(states, decoration) != states.end()) continue;
    Ref<engine::SpriteWidget> sprite = MakeSprite(*decoration);
    sprite->SetPivot(decoration->pivot);
    sprite->Object()->SetName("Sprite");
    sprite->Object()->SetParent(button->Object());
  }
  return Attach(button->Object(), info);
}

// --- Folders ---

// At least one: a text of separators alone stays as it is.
std::vector<std::string> PiecesBetween(std::string_view text, const std::string& separator) {
  std::vector<std::string> pieces;
  const std::string_view whole = text;
  while (!text.empty()) {
    // Both limits keep to the end of the text. "A_B" cut at "_" gives "A" and "B"; two separators
    // in a row add no empty piece.
    size_t end = std::min(text.find(separator), text.size());
    if (end > 0) pieces.emplace_back(text.substr(0, end));
    text.remove_prefix(std::min(end + separator.size(), text.size()));
  }
  if (pieces.empty()) pieces.emplace_back(whole);
  return pieces;
}

// Without the names of the folders around it.
std::string ShortName(const std::string& folder, std::vector<ParentFolder> folders) {
  // Longest first matters. With folders "A", "A_B" and "A_B_C", the last loses "A_B_" and becomes
  // "C". Shortest first, "A_" would leave "B_C", in which "A_B_" is no longer found.
  std::ranges::stable_sort(folders, std::greater(),
                           [](const ParentFolder& other) { return other.name.size(); });
  std::string name = folder;
  for (const ParentFolder& other : folders)
    if (!other.name.empty() && folder.starts_with(other.name))
      name = PiecesBetween(name, other.name + "_").front();
  return name;
}

// Expects outer folders before inner ones in the group's list. The table is keyed by full names,
// while the objects carry the short ones.
void BuildFolders(const PsdUIInfoGroup& group, const std::vector<PsdWidget>& layers,
                  const Ref<SceneObject>& parent, PsdUIBuilder::Widgets* widgets) {
  const std::vector<ParentFolder>& folders = group.parentFolder();
  for (const ParentFolder& folder : folders) {
    Ref<SceneObject> object = PsdUITools::CreateUIGameObject(ShortName(folder.name, folders));
    widgets->Item(folder.name, object->AddComponent<PsdUIWidget>());
  }
  // An inner folder goes below each folder around it in turn and ends at the nearest: "A_B_C"
  // below "A" first, then below "A_B".
  for (size_t i = 0; i < folders.size(); ++i)
    for (size_t k = i + 1; k < folders.size(); ++k)
      if (folders[k].name.starts_with(folders[i].name) && folders[k].name != folders[i].name)
        widgets->Item(folders[i].name)->AddChild(widgets->Item(folders[k].name));
  for (const ParentFolder& folder : folders)
    if (Ref<SceneObject> object = widgets->Item(folder.name)->Object(); !object->Parent())
      object->SetParent(parent);

  for (const PsdWidget& layer : layers) {
    const std::string& name = layer->info->texName;
    // Searched from the back, so an inner folder is found before the one around it. A layer in no
    // folder stays where BuildAll put it.
    auto folder = std::find_if(folders.rbegin(), folders.rend(), [&name](const ParentFolder& candidate) {
      return !candidate.name.empty() && name.starts_with(candidate.name);
    });
    if (folder == folders.rend()) continue;
    widgets->Item(folder->name)->AddChild(layer);
    layer->Object()->SetName(PiecesBetween(name, folder->name + "_").back());
  }
  for (const ParentFolder& folder : folders) widgets->Item(folder.name)->CalcPivot(folder.pivot);
}

}  // namespace

void PsdUIBuilder::_SetParent(Object parentT, const std::vector<PsdWidget>& widgets) {
  std::vector<const IUIInfo*> infos;
  for (const PsdWidget& widget : widgets) {
    if (widget->Object()->Parent() == parentT) widget->Object()->SetParent({});  // it doesn't move along
    infos.push_back(widget->info.get());
  }
  RectInfo around = IUIItemUtil::GetRectInfo(infos);
  parentT->SetPosition({around.x(), around.y()});
  for (const PsdWidget& widget : widgets) widget->Object()->SetParent(parentT);
}

// The casts are unchecked, so a record's type has to fit its class. Types not listed give an empty
// widget, which callers skip.
PsdWidget PsdUIBuilder::CreateWidget(const Info& info) {
  switch (info->type) {
    case UIInfoType::Text:
      return CreateText(std::static_pointer_cast<PsdUITextInfo>(info));
    case UIInfoType::Sprite:
    case UIInfoType::SplicedSprite:
      return CreateSprite(std::static_pointer_cast<PsdUISpriteInfo>(info));
    case UIInfoType::SimpleButton:
    case UIInfoType::RhombusButton:
      return CreateButton(std::static_pointer_cast<PsdUIObjectInfo>(info));
    default:
      return {};
  }
}

PsdUIBuilder::Widgets PsdUIBuilder::BuildAll(const PsdUIInfoGroup& info, Object parent) {
  Widgets widgets;
  std::vector<PsdWidget> layers;
  for (const Info& layer : info.GetAllInfos()) {
    if (layer->isCustomWidgetComponent) continue;
    if (PsdWidget widget = CreateWidget(layer)) {
      layers.push_back(widget);
      widgets.Item(layer->objectName(), widget);
    }
  }

  Ref<SceneObject> root = BuildRoot();
  // Both depths are read before anything moves. Pictures shift by the first and texts by the sum:
  // with 10 next in the parent and 5 next in the root, a picture at 3 goes to 13 and a text at 1
  // to 16, above the highest picture at 14.
  int below = engine::WidgetTree::NextDepth(*parent), made = engine::WidgetTree::NextDepth(*root);
  for (const Ref<engine::Widget>& widget : root->GetComponentsBelow<engine::Widget>(true))
    widget->SetDepth(widget->Depth() + below + (widget.As<Label>() ? made : 0));
  while (root->ChildCount() > 0) root->Child(root->ChildCount() - 1)->SetParent(parent);
  // Folders wait until here because the loop over the depths reaches a widget only while it is
  // below the build root.
  BuildFolders(info, layers, parent, &widgets);
  return widgets;
}

// Unlike BuildAll, it shifts no depths and doesn't pass over layers with a custom component.
// Widgets already in the list are grouped as well.
PsdWidget PsdUIBuilder::CreateWidgetGroups(const PsdUIInfoGroup& info, const std::string& folderName,
                                           std::vector<PsdWidget>* widgets) {
  for (const Info& layer : info.GetUIInfosStartsWith(folderName))
    if (PsdWidget widget = CreateWidget(layer)) widgets->push_back(widget);
  PsdWidget group = PsdUITools::CreateUIGameObject(folderName)->AddComponent<PsdUIWidget>();
  _SetParent(group->Object(), *widgets);
  return group;
}

// --- Collecting ---

void PSDUIGroup::Add(PsdWidget widget) {
  if (psdName.empty()) psdName = widget->info->uiGroupName;
  widgetDict.Item(widget->info->texName, widget);
}

// A second start is logged and puts a new group in place of the open one, which then lives on only
// with whoever holds its pointer.
std::shared_ptr<PSDUIGroup> PsdUIBuilder::StartBuild() {
  if (*psdUIGroup)
    GPErrorHandle::Log(GPErrorHandle::DoubleCalledFunc,
                       "PsdUIBuilder.StartBuild() called again before EndBuild()");
  return *psdUIGroup = std::make_shared<PSDUIGroup>();
}

// Ends the collecting; the pointer that StartBuild returned keeps the group alive.
void PsdUIBuilder::EndBuild() {
  if (!*psdUIGroup)
    GPErrorHandle::Log(GPErrorHandle::DoubleCalledFunc,
                       "PsdUIBuilder.EndBuild() called again before StartBuild()");
  *psdUIGroup = nullptr;
}
