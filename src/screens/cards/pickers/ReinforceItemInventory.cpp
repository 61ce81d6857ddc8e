/*
 * Lets the player gather items by tapping their cells, with buttons to take back the last tap, to
 * start over and to decide. The cells themselves hold the chosen numbers; undo_list remembers in
 * which order they were tapped. Reset empties both and then applies the choice that the options
 * bring, so a page that opens again starts from its caller's state. In the tutorial an overlay of
 * mask and arrow points to an item first, and after the first tap to the decision.
 */
#include "screens/cards/pickers/ReinforceItemInventory.h"

#include "engine/widgets/Panel.h"
#include "foundation/text/Locale.h"
#include "server/logic/LocalPlayer.h"
#include "tutorial/TutorialController.h"

using engine::Ref;
using engine::SceneObject;
using Unit = ItemInventoryViewUnit;

DESCRIBE(ReinforceItemInventory, ItemInventoryView)

namespace {

// Counts the pieces of all cells together, not those of one cell.
constexpr int32_t MostItems = 10;
// Shared with the tutorial, whose second hole has to lie over BTN_DECIDE. Its x of 120 is repeated
// in _TakeOne, so the two must change together.
constexpr float ButtonsY = -405;

constexpr struct {
  const char *name, *text;
  float x;
} MaterialButtons[] = {{"BTN_RESET", "REINFORCE_BTN_RESET", -215},
                       {"BTN_UNDO", "REINFORCE_BTN_UNDO", -50},
                       {"BTN_DECIDE", "REINFORCE_BTN_LABEL_DECIDE", 120}};

}  // namespace

void ReinforceItemInventory::Init() {
  ItemInventoryView::Init();
  footerOptions.showButton = false;
}

void ReinforceItemInventory::_PSDLoading() {
  ItemInventoryView::_PSDLoading();
  _hintLbl->SetText(Common::Locale::Get("UI_F09_PICK_HINT"));
  _layout["FRAME"]->uiSprite->SetPivot(engine::Pivot::Top);
  // With the pivot at the top, the 26 units of extra height are added at the lower edge.
  _layout["FRAME"]->uiSprite->SetHeight(static_cast<int>(_layout.Rect("FRAME").height()) + 26);
  // All three take their rectangle from SALE_REF_OK and are then set side by side by their own x.
  for (const auto& [name, text, x] : MaterialButtons)
    ScreenParts::AddButton(*this, _groups.bot, _layout.Rect("SALE_REF_OK"), name,
                           DialogButton::ButtonType::smallRed, text)
        ->Object()
        ->SetLocalPosition({x, ButtonsY, 0});
  // Mask and arrow get a group of their own, so that _RemoveOverlay can empty it without touching
  // anything else of the page.
  _tutorial_obj = ScreenParts::AddGroup("TutorialObj", Object());
  Ref<engine::Panel> panel = _tutorial_obj->AddComponent<engine::Panel>();
  panel->SetDepth(40);
  panel->SetSortingOrder(16);
}

void ReinforceItemInventory::_UpdateCardList(bool toTop, bool /*fullList*/) {
  _ShowItems(
      LocalPlayer::Profile().inventory.GetItemInventoryDisplayList(UserInventory::DisplayType::Reinforce),
      toTop);
}

void ReinforceItemInventory::Reset(const CV::ViewOptions& options) {
  ItemInventoryView::Reset(options);
  is_tutotial = TutorialController::GetInstance()->IsAnyRunning();
  // ApplyUseNum only touches cells that have an entry, so the numbers of an earlier visit must be
  // gone before it.
  ResetSelectNum();
  ApplyUseNum(options.Get<std::vector<ReinforceItem>>("SelectItems"));
}

void ReinforceItemInventory::ResetSelectNum() {
  undo_list.clear();
  for (const Ref<Unit>& unit : _ShownUnits()) unit->InitSelectUseNum();
}

void ReinforceItemInventory::ApplyUseNum(const std::vector<ReinforceItem>& entries) {
  for (const Ref<Unit>& unit : _ShownUnits()) {
    const UserItem& item = *unit->unitdata.item->item();
    auto entry = std::ranges::find_if(entries, [&](const ReinforceItem& other) {
      // The type is compared as well as the id, since an id alone need not tell items of different
      // types apart.
      return other.item_id == item.itemId() && other.item_type == static_cast<int32_t>(item.itemType());
    });
    if (entry == entries.end()) continue;
    unit->SetSelectUseNum(entry->num);
    undo_list.push_back(unit);
  }
}

ReinforceItemInventory::Units ReinforceItemInventory::_SelectedUnits() const {
  Units units = _ShownUnits();
  std::erase_if(units, [](const Ref<Unit>& unit) { return !unit->IsSelect(); });
  return units;
}

void ReinforceItemInventory::OnClickButton(Ref<SceneObject> button) {
  // Cells are known by their component, the page's own buttons by their names.
  if (Ref<Unit> unit = button->GetComponent<Unit>()) {
    _TakeOne(unit);
  } else if (button->Name() == "BTN_UNDO" && !undo_list.empty()) {
    // Each entry stands for one piece. After taps on A, B and A, undoing takes one from A, then
    // from B, then from A.
    undo_list.back()->SelectUseItem(-1);
    undo_list.pop_back();
  } else if (button->Name() == "BTN_RESET") {
    ResetSelectNum();
  } else if (button->Name() == "BTN_DECIDE") {
    _RemoveOverlay();
    viewOptions().Get<Chosen>("CallBack")(_SelectedUnits());
  }
}

void ReinforceItemInventory::_TakeOne(Ref<Unit> unit) {
  int32_t taken = 0;
  for (const Ref<Unit>& other : _ShownUnits()) taken += other->SelectNum();
  // With 7 pieces of one item and 3 of another the limit is reached, and a further tap on any cell
  // does nothing.
  if (taken >= MostItems) return;
  // Only a tap that really took a piece may be undone later, and only then is the caller told.
  if (unit->SelectUseItem(1)) {
    undo_list.push_back(unit);
    viewOptions().Get<Chosen>("SelectCallBack")(_SelectedUnits());
  }
  // The exchange lets just the first tap move the pointer to the decision; later ones find the
  // step at 1.
  if (is_tutotial && std::exchange(tutorial_step, 1) == 0)
    _PointAt({120, ButtonsY}, {120, 60}, {160, -420, 0});
}

// ---- In the tutorial

void ReinforceItemInventory::OnEnterDidFinish() {
  ItemInventoryView::OnEnterDidFinish();
  // The pointer starts at the item again each time the page is entered.
  tutorial_step = 0;
  if (is_tutotial) _PointAt({-220, 245}, {110, 110}, {-200, 180, 0});
}

void ReinforceItemInventory::OnLeave() {
  ItemInventoryView::OnLeave();
  _RemoveOverlay();
}

void ReinforceItemInventory::_PointAt(engine::Vector2 hole, engine::Vector2 size, engine::Vector3 arrow) {
  // The earlier hole and arrow have to go, or two places would be shown at once.
  _RemoveOverlay();
  AddMask(hole, size, true)->SetParent(_tutorial_obj, SceneObject::Keep::Local);
  _maskcollider->SetParent(_tutorial_obj, SceneObject::Keep::Local);
  AddArrow(true, _tutorial_obj, arrow);
}

// The loop asks for the first child until there is none. It relies on Destroy taking the piece off
// its parent at once; otherwise the same child would come back without end.
void ReinforceItemInventory::_RemoveOverlay() {
  while (Ref<SceneObject> piece = _tutorial_obj->Child(0)) engine::Destroy(piece);
}
