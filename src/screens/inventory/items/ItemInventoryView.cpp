/*
 * Shows the player's items in a grid and opens a popup for a tapped cell, from which consumable
 * items can be used. Reset and RefreshCardList gather the items from the profile into _unitData,
 * which the grid hands on to its cells. Reward icons are borrowed from RewardIconManager, so cells
 * give them back in ItemClearUp and the popup does so when dismissed. Closing leads back to a
 * state if the grid runs in ItemInventoryState, and otherwise follows the "BackView" option.
 */
#include "screens/inventory/items/ItemInventoryView.h"

#include "app/state/GameStateController.h"
#include "foundation/text/Locale.h"
#include "screens/inventory/items/ItemInventoryState.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserCardLogic.h"
#include "ui/DialogController.h"
#include "ui/PsdUITools.h"
#include "ui/icon/RewardIconManager.h"

using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using Type = DialogButton::ButtonType;
using ItemUnit = ItemInventoryViewUnit;

DESCRIBE(ItemInventoryViewUnit, SimpleGridItem, {"cardWidth", &ItemUnit::cardWidth},
         {"cardHeight", &ItemUnit::cardHeight}, {"inventory", &ItemUnit::inventory})
DESCRIBE(ItemInventoryView, TutorialBaseView)
DESCRIBE(ItemInventoryState, CV::GameState)

namespace {

// A borrowed icon may have served elsewhere, so position, depth, colour and number are set anew.
// The caller has to return it to the manager.
Ref<RewardIcon> BorrowIcon(const Ref<SceneObject>& parent) {
  Ref<RewardIcon> icon = RewardIconManager::GetInstance()->Get();
  icon->Object()->SetParent(parent, SceneObject::Keep::Local);
  icon->Object()->SetLocalPosition({});
  icon->SetDepth(10);
  icon->SetColor(engine::Color::White);
  icon->SetUseNum("");
  return icon;
}

}  // namespace

// ---- A cell

void ItemUnit::ItemCreate(const engine::Value& data) {
  // A cell can be filled again without being cleared, and then keeps the icon it has.
  if (!cardIcon) cardIcon = BorrowIcon(Object());
  unitdata = *data.Get<ItemInventoryViewUnitData>();
  if (unitdata.item) cardIcon->SetReward(unitdata.item, true);
  cardIcon->SetUseNum(use_num == 0 ? "" : std::to_string(use_num));
}

void ItemUnit::ItemClearUp() {
  InitSelectUseNum();
  unitdata = {};
  // Emptying cardIcon while returning it means that a second call can't return the same icon
  // twice, and that the next ItemCreate borrows a new one.
  if (cardIcon) RewardIconManager::GetInstance()->Return(std::exchange(cardIcon, {}));
}

// Limits the number to what the player owns and tells whether it changed. With an amount of 5 and
// use_num at 3, asking for 9 stores 5 and returns true; asking for 9 again returns false. Negative
// numbers become 0, which shows no number. A cell without an item returns false.
bool ItemUnit::SetSelectUseNum(int32_t num) {
  if (!unitdata.item) return false;
  num = std::clamp(num, 0, unitdata.item->amount());
  cardIcon->SetUseNum(num == 0 ? "" : std::to_string(num));
  return std::exchange(use_num, num) != num;
}

void ItemUnit::ShowDetailPopup() {
  // The callbacks below hold this pointer and not the cell, which may be cleared or given another
  // item while the dialog is open.
  std::shared_ptr<Content> item = unitdata.item;
  if (!item) return;
  Ref<SceneObject> root = ScreenParts::AddGroup("IconRoot", {});
  Ref<RewardIcon> icon = BorrowIcon(root);
  icon->SetReward(item);

  auto info = DialogInfo::Make();
  info->title = item->contentTypeText();
  info->AddLine({std::make_shared<DialogCustomObject>(root)->SetSize(120, 120)->SetAlignment(
      DialogItem::Alignment::Center)});
  info->AddLine(
      {DialogLabel::Make(item->contentTypeDescription())->SetAlignment(DialogItem::Alignment::Center)});
  if (item->rewardType() == Game::ContentType::ItemConsume) {
    // Reads the items again after one has been used, without jumping to the top, so the player
    // keeps their place in the list.
    engine::Action<> refresh{inventory, [view = inventory] { view->RefreshCardList(true, false, false); }};
    info->AddBottomButton(Type::BottomCancel);
    info->AddBottomButton("UI_C00_03", Type::BottomOK,
                          [item, refresh](const std::string&) { ItemUseDialog(item, refresh, true); });
  } else {
    info->AddBottomButton(Type::BottomOK);
  }
  // The icon goes back to the manager before its parent is destroyed; the other way round, the
  // borrowed icon would be destroyed with it.
  info->dismissCallback = [icon, root] {
    RewardIconManager::GetInstance()->Return(icon);
    engine::Destroy(root);
  };
  DialogController::Show(info);
}

// ---- The screen

void ItemInventoryView::Init() {
  ScreenParts::UseMenuFrame(*this);
  // Has to come before the grid: _AddGrid takes the cell size from _layout and places the grid in
  // _groups.mid, and both are set up here.
  _PSDLoading();
  _GridListInitialization();
}

void ItemInventoryView::_PSDLoading() {
  _layout = ScreenLayout("UI_F09");
  _layout.Build(Object());
  _groups.Make(Object());
  _layout.Move("TITLE_BAR", _groups.top, "TitleBar");
  _titleLbl = _layout.Move("TXT_TITLE", _groups.top, "LBL_Title")->GetComponent<engine::Label>();
  _layout.Move("FRAME", _groups.mid, "BgFrame");
  _layout.Move("BOT_BAR", _groups.mid);
  _hintLbl = _layout.Move("TXT_HINT", _groups.mid)->GetComponent<engine::Label>();
  Ref<SceneObject> capacity = _layout.Move("CAPACITY_FRAME", _groups.fadein, "CapacityGo");
  _capacityLBL = _layout.Move("TXT_CAPACITY", capacity, "LBL_Capacity")->GetComponent<engine::Label>();
}

// Makes the pattern cell from the layout's REF_CARD and hands it to the grid. The size is cut to
// whole units, so a width of 120.6 becomes 120.
void ItemInventoryView::_AddGrid(int extraRowGap) {
  Ref<ItemUnit> cell = PsdUITools::CreateUIGameObject("ItemUnit")->AddComponent<ItemUnit>();
  cell->inventory = this;
  cell->cardWidth = static_cast<int>(_layout.Rect("REF_CARD").width());
  cell->cardHeight = static_cast<int>(_layout.Rect("REF_CARD").height());
  _gridList = ScreenParts::AddGrid(*this, _groups.mid, _layout, cell, extraRowGap);
}

// Title and layout keep their earlier values if the options don't give them. The groups are hidden
// here, as OnTransitionIn brings them in.
void ItemInventoryView::Reset(const CV::ViewOptions& options) {
  titleBarOptions = {.title = options.Get<std::string>("Title", titleBarOptions.title)};
  _currentLayout = options.Get("InventoryLayout", _currentLayout);
  _titleLbl->SetText(Common::Locale::Get("UI_F09_23"));
  _groups.Hide();
  RefreshCardList(true, true, false);
}

Routine ItemInventoryView::OnTransitionIn() {
  co_await BaseView::OnTransitionIn();
  co_await _groups.In();
}

Routine ItemInventoryView::OnTransitionOut() {
  co_await _groups.Out();
  co_await BaseView::OnTransitionOut();
}

void ItemInventoryView::OnLeave() {
  UserCardLogic::GetInstance()->ExitInventoryView();
}

// With updateList the items are gathered again; without it the grid is only refreshed from the
// entries it has, fully when going to the top and quickly otherwise. The capacity comes last
// because it counts _unitData, which the update may have changed.
void ItemInventoryView::RefreshCardList(bool updateList, bool toTop, bool fullList) {
  if (updateList)
    _UpdateCardList(toTop, fullList);
  else if (toTop)
    _gridList->RefreshList(true);
  else
    _gridList->QuickRefreshList();
  _UpdateCapacityLBL();
}

void ItemInventoryView::_UpdateCardList(bool toTop, bool /*fullList*/) {
  _ShowItems(LocalPlayer::Profile().inventory.GetItemInventoryDisplayList(UserInventory::DisplayType::All),
             toTop);
}

void ItemInventoryView::_ShowItems(const ItemUnit::Items& items, bool toTop) {
  _unitData.clear();
  for (const auto& item : items) _unitData.push_back({item});
  _gridList->RefreshListWithData(_unitData, toTop);
}

// Covers only the rows the grid is showing now, so items scrolled out of sight have no cell here.
std::vector<Ref<ItemUnit>> ItemInventoryView::_ShownUnits() const {
  std::vector<Ref<ItemUnit>> units;
  for (const auto& row : _gridList->GetShowItems())
    for (const Ref<ItemUnit>& unit : row->Object()->GetComponentsBelow<ItemUnit>()) units.push_back(unit);
  return units;
}

// Counts entries, not amounts: three kinds of item with five of each give 3.
void ItemInventoryView::_UpdateCapacityLBL() {
  _capacityLBL->SetText(std::to_string(_unitData.size()));
}

void ItemInventoryView::_ReturnCardIcon() {
  for (const Ref<ItemUnit>& unit : _gridList->Object()->GetComponentsBelow<ItemUnit>(true))
    unit->ItemClearUp();
}

// Buttons that don't belong to a cell are ignored.
void ItemInventoryView::OnClickButton(Ref<SceneObject> button) {
  if (Ref<ItemUnit> unit = button->GetComponent<ItemUnit>()) unit->ShowDetailPopup();
}

bool ItemInventoryView::OnBackButtonEvent() {
  _CloseInventory();
  return true;
}

// The state is checked first, so within ItemInventoryState "BackView" has no effect. Elsewhere
// "POP" removes just this view, and any other value is taken as the name of the view to switch to.
void ItemInventoryView::_CloseInventory() {
  auto states = CV::GameStateController::GetInstance();
  std::string backView = viewOptions().Get<std::string>("BackView");
  if (auto state = std::dynamic_pointer_cast<ItemInventoryState>(states->currentState()))
    states->RunState(state->previousState());
  else if (backView == "POP")
    CV::ViewController::GetInstance()->PopView(this);
  else
    CV::ViewController::GetInstance()->SwitchView(backView);
}

bool ItemInventoryState::OnEnter() {
  // Noted on entry, because _CloseInventory runs this state again when the grid is closed.
  _previousState = controller->rootState();
  CV::ViewController::GetInstance()->SwitchView(
      "ItemInventoryView", {{"Title", Common::Locale::Get("UI_F09_24")},
                            {"InventoryLayout", ItemInventoryView::InventoryLayout::ViewOnly}});
  return false;
}
