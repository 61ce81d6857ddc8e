/*
 * Lists the shop's offers on tabs. The Init without arguments only sends the request; its callback
 * runs the other Init, which shows the player's coins, wires the tabs, deals the offers out to
 * them and opens the first. Each ShopContentView then makes one ShopIcon for each offer it is
 * given. Buttons and views are matched by index.
 */
#include "frontend2/shop/ShopView.h"

#include "data/rewards/Shop.h"
#include "foundation/text/Locale.h"
#include "frontend2/parts/SpriteAtlassManager.h"
#include "server/logic/LocalPlayer.h"

DESCRIBE(ShopIcon, engine::Component, {"picture", &ShopIcon::picture}, {"currency", &ShopIcon::currency},
         {"name", &ShopIcon::itemName}, {"price", &ShopIcon::priceText}, {"remain", &ShopIcon::remainObject},
         {"remainText", &ShopIcon::remainText}, {"term", &ShopIcon::termObject},
         {"termText", &ShopIcon::termText})
DESCRIBE(ShopContentView, engine::Component, {"item", &ShopContentView::iconPrefab},
         {"content", &ShopContentView::contentTramsform})
DESCRIBE(ShopView, KOVA_BaseVIew, {"buttons", &ShopView::tabButtonList},
         {"views", &ShopView::contentViewList}, {"coins", &ShopView::userCoinText})

void ShopIcon::Init(ShopTop::ShopType, const ShopItem& item) {
  auto icons = SpriteAtlassManager::Instance();
  const Content& sold = *item.itemToBuy;
  // A card's portrait is looked up by its values, anything else by its icon id.
  picture->SetSprite(sold.card() ? icons->GetCharaIcon(sold.values()) : icons->GetItemIcon(sold.iconId()));
  // The currency uses a sprite of its own, named by the icon id with an "S" after it.
  currency->SetSprite(icons->GetItemIcon(item.currency->iconId() + "S"));
  itemName->SetText(sold.contentTypeText());
  priceText->SetText(std::to_string(item.coins()));
  remainObject->SetActive(item.isLimited());
  if (item.remainCount > 0) remainText->SetText(std::to_string(item.remainCount));
  termObject->SetActive(item.hasEndTime());
  termText->SetText(Common::Locale::Get("UI_I12_6", "@TIME", item.GetDisplayEndTimeToData()));
}

// Adds to the content without clearing it, so a second call would list the offers twice.
void ShopContentView::Init(ShopTop::ShopType shopType, const std::vector<std::shared_ptr<ShopItem>>& items) {
  for (const auto& item : items)
    iconPrefab->Make(contentTramsform)->GetComponent<ShopIcon>()->Init(shopType, *item);
}

void ShopView::Init() {
  KOVA_BaseVIew::Init();
  ShopLogic::GetInstance()->RequestItemList({this, [this] { Init(ShopTop::ShopType::Coin); }});
}

void ShopView::Init(ShopTop::ShopType) {
  userCoinText->SetText(std::to_string(LocalPlayer::Profile().coins()));
  // The lambda keeps its own copy of the number, so the first button stays 0 and the second 1
  // while tab counts on.
  for (int tab = 0; const auto& button : tabButtonList)
    button->SetAction({this, [this, index = tab++] { OnClicktab(index); }});
  SetCoinShop();
  // nowTabIndex starts at 1, so this call for 0 gets past the check for a repeated tap and sets
  // every button and view.
  OnClicktab(0);
}

void ShopView::SetCoinShop() {
  for (size_t tab = 0; tab < contentViewList.size(); ++tab) {
    // A fresh list is taken for each tab, because the filter below strips it down to that tab's
    // offers.
    auto items = ShopLogic::GetInstance()->GetAvailableShopItems();
    // Types count from 1 and tabs from 0: tab 0 keeps type 1, tab 1 keeps type 2. Offers without
    // goods or currency are dropped as well, since ShopIcon::Init dereferences both.
    std::erase_if(items, [tab](const auto& item) {
      return static_cast<size_t>(item->type) != tab + 1 || !item->itemToBuy || !item->currency;
    });
    tabButtonList[tab]->SetActive(!items.empty());
    contentViewList[tab]->Init(ShopTop::ShopType::Coin, items);
  }
}

void ShopView::OnClicktab(int tabIndex) {
  if (std::exchange(nowTabIndex, tabIndex) == tabIndex) return;
  for (size_t tab = 0; tab < contentViewList.size(); ++tab) {
    bool isOpen = static_cast<int>(tab) == tabIndex;
    // The open tab's button is the one that cannot be pressed.
    tabButtonList[tab]->SetInteractable(!isOpen);
    isOpen ? contentViewList[tab]->In() : contentViewList[tab]->Exit();
  }
}

void ShopView::Exit() {
  engine::Destroy(Object());
}
