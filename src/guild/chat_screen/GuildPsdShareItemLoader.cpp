/*
 * Keeps one hidden template for each kind of chat card and hands out copies of it. Init does all
 * that the copies have in common: buttons, outlines, overflow, pivots and a shift that puts each
 * card's top at its origin. CreateShareItem then only copies, names and activates, so Init has to
 * run first.
 */
#include "guild/chat_screen/GuildPsdShareItemLoader.h"

#include "app/ApplicationControl.h"
#include "engine/widgets/Label.h"
#include "ui/PsdUITools.h"
#include "ui/SharedComponents.h"
#include "ui/ShortcutExtensions.h"
#include "ui/layout/ScreenLayout.h"

using engine::Label;
using engine::Ref;
using engine::SceneObject;
using ButtonType = DialogButton::ButtonType;

namespace {

struct Part {
  const char* name;
  const char* top;  // the layer that gives its origin
};
// The names serve both as layers of the layout and as the keys that CreateShareItem accepts.
constexpr Part Parts[] = {{"JOIN", "JOIN_IMG_BG"},
                          {"GAS", "GAS_IMG_BG"},
                          {"CHEAT_OTHER", "CHEAT_OTHER_REF_ROOT"},
                          {"CHEAT_PLAYER", "CHEAT_PLAYER_REF_ROOT"}};

// Those of another colour than that of white texts.
constexpr std::pair<const char*, const char*> Outlines[] = {
    {"GAS_TXT_REQUEST", "FFFFFF"},         {"JOIN_TXT_FINDINGWINGMAN", "FFFFFF"},
    {"JOIN_LEVEL_TXT_NAME", "303030"},     {"JOIN_TXT_SUGGESTSKILL_1", "303030"},
    {"JOIN_TXT_SUGGESTSKILL_2", "303030"}, {"JOIN_TXT_TIME", "464646"}};

void AddButton(const ScreenLayout& layout, const std::string& part, const std::string& name, ButtonType type,
               const std::string& text) {
  // One above the background, so that the button is drawn over it.
  const int depth = layout[part + "_IMG_BG"]->uiSprite->Depth() + 1;
  const Ref<SceneObject> button = CV::SharedComponents::ShareGameObject(
      layout.Layer(part), layout.Place(part + "_REF_" + name), depth, name, type, text);
  engine::Destroy(button->GetComponentBelow<engine::LocalizedText>());  // the card says what it reads
}

}  // namespace

void GuildPsdShareItemLoader::Init() {
  _guildShareItemPool = PsdUITools::CreateUIGameObject("GuildShareItemPool");
  // Hung below the application's object instead of a screen, the templates don't depend on which
  // screen is open.
  _guildShareItemPool->SetParent(ApplicationControl::GetInstance()->Object());
  ScreenLayout layout("UI_EShare");
  layout.Build(_guildShareItemPool, {"JOIN", "GAS", "CHEAT_OTHER", "CHEAT_PLAYER"});
  AddButton(layout, "GAS", "BTN_CHARGE", ButtonType::smallYellow, "UI_E03_5");
  AddButton(layout, "JOIN", "BTN_JOIN", ButtonType::smallRed, "UI_E01_32");
  for (const auto& [layer, color] : Outlines)
    CV::ShortcutExtensions::AddOutline(layout.Label(layer), CV::ShortcutExtensions::ToColor(color));
  // Nearly all of them show what players wrote or sent.
  for (const Ref<Label>& label : _guildShareItemPool->GetComponentsBelow<Label>()) label->SetMarks(false);
  // The cards read the height of these labels after setting the text, and size the plate or bubble
  // behind them by it.
  for (const char* layer : {"JOIN_LEVEL_TXT_NAME", "CHEAT_OTHER_TXT_DETAIL", "CHEAT_PLAYER_TXT_DETAIL"})
    layout.Label(layer)->SetOverflow(Label::Overflow::GrowHeight);
  // With the pivot at the top, a bubble that gets higher grows downwards and its top edge stays in
  // place. GuildChatItem relies on this to find the lower end.
  for (const char* layer : {"CHEAT_OTHER_IMG_BG", "CHEAT_PLAYER_IMG_BG"})
    layout[layer]->uiSprite->SetPivot(engine::Pivot::Top);
  // The tag grows to the right as the name gets longer.
  for (const char* layer : {"CHEAT_OTHER_IMG_TAG", "CHEAT_PLAYER_IMG_TAG"})
    layout[layer]->uiSprite->SetPivot(engine::Pivot::Left);

  for (const Part& part : Parts) {
    const Ref<SceneObject> object = layout.Layer(part.name);
    // Only y is shifted. With a top at 300, a child at y 280 ends up at -20, just below the
    // origin.
    const engine::Vector3 origin(0, layout.Rect(part.top).top());
    for (SceneObject* child : object->Children()) child->SetLocalPosition(child->LocalPosition() - origin);
    object->SetActive(false);
  }
}

Ref<SceneObject> GuildPsdShareItemLoader::CreateShareItem(const std::string& objName) const {
  for (const Part& part : Parts) {
    // Comparing with the table first keeps the name of some other layer in the pool from yielding
    // a copy.
    if (objName != part.name) continue;
    const Ref<SceneObject> copy = _guildShareItemPool->Find(objName)->Copy();
    copy->SetName(objName);
    copy->SetActive(true);
    return copy;
  }
  return {};
}
