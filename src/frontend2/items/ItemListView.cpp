/*
 * Shows the player's items as a grid of cells, with the details of the chosen one beside a way to
 * use it. _ShowItems builds the whole grid from the profile, once in Init and then in each late
 * update in which _news has something to tell. A tap on a cell runs its action into _Select, and a
 * rebuild ends there too, so cursor, hint and details are set in one place. selectItemData carries
 * the choice from one rebuild to the next.
 */
#include "frontend2/items/ItemListView.h"

#include "data/game/Content.h"
#include "foundation/text/Locale.h"
#include "frontend2/KOVAState.h"
#include "frontend2/parts/SpriteAtlassManager.h"
#include "screens/inventory/items/ItemInventoryView.h"
#include "server/logic/LocalPlayer.h"

using engine::Ref;

DESCRIBE(ItemListIcon, engine::Component, {"icon", &ItemListIcon::itemIcon},
         {"amount", &ItemListIcon::amountText}, {"cursor", &ItemListIcon::cursor},
         {"OnClickIconButton", &ItemListIcon::OnClickIconButton})
DESCRIBE(ItemListView, KOVA_BaseVIew, {"cell", &ItemListView::iconPrefab},
         {"row", &ItemListView::horizontalGroup}, {"rows", &ItemListView::parentTransform},
         {"icon", &ItemListView::selectIcon}, {"name", &ItemListView::itemName},
         {"amount", &ItemListView::amountText}, {"description", &ItemListView::itemDescription},
         {"use", &ItemListView::useButton}, {"detail", &ItemListView::detail}, {"hint", &ItemListView::hint},
         {"OnClickUse", &ItemListView::OnClickUse})

namespace {

void ShowItem(const Content& item, engine::CanvasImage& icon, engine::CanvasText& amount) {
  icon.SetSprite(SpriteAtlassManager::Instance()->GetItemIcon(item.iconId()));
  amount.SetText(Common::Locale::Get("D_GENERAL_TEXT_INVENTRY", "{0}", item.amount()));
}

}  // namespace

void ItemListIcon::Init(std::shared_ptr<Content> itemData, engine::Action<> tapAction) {
  itemInfo = std::move(itemData);
  _tapAction = std::move(tapAction);
  ShowItem(*itemInfo, *itemIcon, *amountText);
}

void ItemListIcon::OnClickIconButton() {
  _tapAction();
}

void ItemListView::Init() {
  StartRoutine(KOVAView::OfferWayHome());
  KOVA_BaseVIew::Init();
  _news.Begin();
  _ShowItems();
}

void ItemListView::OnLateUpdate() {
  if (_news.Take()) _ShowItems();
}

void ItemListView::Exit() {
  KOVA_BaseVIew::Exit();
  engine::Destroy(Object());
}

void ItemListView::OnClickUse() {
  // There is no choice before the first tap, nor after the last piece of the chosen item has gone.
  if (selectItemData) ItemInventoryViewUnit::ItemUseDialog(selectItemData, {}, false);
}

// The chosen item stays chosen while some of it is left.
void ItemListView::_ShowItems() {
  while (parentTransform->ChildCount() > 0) engine::Destroy(parentTransform->Child(0));
  // The cells' objects have just been destroyed, and _Select goes through all of _cells, so none
  // of the old ones may stay.
  _cells.clear();
  std::shared_ptr<Content> chosen;
  Ref<engine::SceneObject> row;
  for (const auto& item :
       LocalPlayer::Profile().inventory.GetItemInventoryDisplayList(UserInventory::DisplayType::All)) {
    // The size is read before the cell is added, so cells 0, 5 and 10 begin a row: 12 items make
    // rows of 5, 5 and 2.
    if (_cells.size() % colmnNum == 0) row = horizontalGroup->Make(parentTransform);
    _cells.push_back(iconPrefab->Make(row)->GetComponent<ItemListIcon>());
    _cells.back()->Init(item, {this, [this, item] { _Select(item); }});
    // Type and id are compared, not pointers, as the new list may hold other objects for the same
    // items. Taking over the new pointer lets _Select find the cell again.
    if (selectItemData && item->rewardType() == selectItemData->rewardType() &&
        item->id() == selectItemData->id())
      chosen = item;
  }
  _Select(std::move(chosen));
}

void ItemListView::_Select(std::shared_ptr<Content> item) {
  selectItemData = std::move(item);
  // Comparing pointers is enough here, because the choice comes from the same list as the cells.
  // Without a choice no cell matches, and all cursors go off.
  for (const Ref<ItemListIcon>& cell : _cells) cell->cursor->SetActive(cell->itemInfo == selectItemData);
  hint->SetActive(!selectItemData);
  detail->SetActive(selectItemData != nullptr);
  // The details keep their old contents, which are hidden by now.
  if (!selectItemData) return;
  ShowItem(*selectItemData, *selectIcon, *amountText);
  itemName->SetText(selectItemData->contentTypeText());
  itemDescription->SetText(selectItemData->contentTypeDescription());
  useButton->Object()->SetActive(selectItemData->rewardType() == Game::ContentType::ItemConsume);
}
