/*
 * Shows up to ten growth items as a grid of cells in a dialog, with a cursor and the name and
 * description of the chosen one. Init builds the cells, Reset fills them with borrowed icons,
 * OnEnter puts the result in the dialog, and OnLeave gives the icons back. Cell, item and icon
 * belong together by index, so the three lists must keep the same order.
 */
#include "screens/menu/settings/SettingGrowthItemView.h"

#include <algorithm>

#include "data/game/AssetManager.h"
#include "growth/GrowthInfoController.h"
#include "server/logic/LocalPlayer.h"
#include "ui/icon/RewardIconManager.h"

using engine::Ref;
using engine::SceneObject;

DESCRIBE(SettingGrowthItemView, FolderDialogView)

namespace {

constexpr size_t Columns = 5, Cells = 10;
constexpr int ItemIconDepth = 100, CursorDepth = 200;
constexpr float IconScale = 0.9f;  // within its cell
constexpr engine::Color NotOwned{0.5f, 0.5f, 0.5f};

}  // namespace

void SettingGrowthItemView::Init() {
  _layout = ScreenLayout("UI_J15");
  _layout.Build(Object(), {"POPUP"});
  _layout["POPUP_CURSOR"]->uiSprite->SetDepth(CursorDepth);
  // Two reference places give the first cell and the one below it, and their vertical distance is
  // the pitch in both directions. Cell 7 is in column 2 and row 1, so it lies two pitches to the
  // right and one down.
  const engine::Vector3 first = _layout.Place("POPUP_REF_ICON");
  const float pitch = first.y - _layout.Place("POPUP_REF_ICON_B").y;
  for (size_t i = 0; i < Cells; ++i) {
    Ref<SceneObject> cell =
        _buttonList.emplace_back(_layout.Layer("POPUP_BTN_EMPTY")->Copy(_layout.Layer("POPUP")));
    const size_t column = i % Columns, row = i / Columns;
    cell->SetName("BTN_Item" + std::to_string(i));
    cell->SetLocalPosition(first + engine::Vector3{float(column), -float(row), 0} * pitch);
    // Reset disables the cells that have no item. White as the disabled colour keeps the button
    // from tinting them.
    cell->GetComponent<engine::Button>()->SetColor(engine::Button::State::Disabled, engine::Color::White);
  }
  // The template may go only now that the last cell has been copied from it.
  engine::Destroy(_layout.Layer("POPUP_BTN_EMPTY"));
  _SetContent(_layout.Layer("POPUP"));
}

void SettingGrowthItemView::Reset(const CV::ViewOptions& /*options*/) {
  _itemInfoList = Growth::GrowthInfoController::GetInstance()->GetAllItems();
  // Items beyond the tenth are dropped, so that every index into this list is also an index into
  // `_buttonList`.
  _itemInfoList.resize(std::min(_itemInfoList.size(), Cells));
  for (size_t i = 0; i < Cells; ++i)
    _buttonList[i]->GetComponent<engine::Button>()->SetEnabled(i < _itemInfoList.size());
  for (size_t i = 0; i < _itemInfoList.size(); ++i) {
    const int32_t id = _itemInfoList[i]->itemId,
                  amount = LocalPlayer::Profile().inventory.GetGrowthItemCount(id);
    Ref<RewardIcon> icon = _icons.emplace_back(RewardIconManager::GetInstance()->Get());
    icon->Object()->SetParent(_content, SceneObject::Keep::Local);
    icon->Object()->SetLocalPosition(_buttonList[i]->LocalPosition());
    icon->SetDepth(ItemIconDepth);
    icon->ShowFakeIcon(AssetManager::Icon::GetIconIdAsString(Game::ContentType::GrowthItem, id), amount,
                       true);
    icon->SetColor(amount > 0 ? engine::Color::White : NotOwned);
    icon->ShowEffect(amount > 0);
  }
  _layout.Layer("POPUP_CURSOR")->SetActive(false);
  // With no items this returns at once, and the cursor stays hidden.
  _SelectItem(0);
}

void SettingGrowthItemView::_SelectItem(size_t index) {
  if (index >= _itemInfoList.size()) return;
  _layout.Layer("POPUP_CURSOR")->SetActive(true);
  _layout.Layer("POPUP_CURSOR")->SetLocalPosition(_buttonList[index]->LocalPosition());
  _layout.Label("POPUP_TXT_NAME")->SetText(_itemInfoList[index]->name());
  _layout.Label("POPUP_TXT_DESCRIPTION")->SetText(_itemInfoList[index]->description());
}

void SettingGrowthItemView::OnClickButton(Ref<SceneObject> button) {
  // For a button that is no cell the search ends at index 10. The item list holds ten at most, so
  // `_SelectItem` ignores it.
  _SelectItem(size_t(std::ranges::find(_buttonList, button) - _buttonList.begin()));
}

void SettingGrowthItemView::OnEnter() {
  auto info = DialogInfo::Make();
  info->title = "UI_J15_1";
  info->style = DialogStyle::EmptyWide;
  info->hasInnerSprite = false;
  info->AddBottomButton("LABEL_OK", DialogButton::ButtonType::BottomOK);
  _ShowInDialog(info);
  for (const Ref<RewardIcon>& icon : _icons) icon->SetScale(IconScale);  // the dialog resets what it measures
}

void SettingGrowthItemView::OnLeave() {
  // The list is emptied first, so a second call finds nothing to return. The colour is set back
  // because an icon of an item not owned would otherwise go back grey.
  for (const Ref<RewardIcon>& icon : std::exchange(_icons, {})) {
    if (icon) icon->SetColor(engine::Color::White);
    RewardIconManager::GetInstance()->Return(icon);
  }
}
