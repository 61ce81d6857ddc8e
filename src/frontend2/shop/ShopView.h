#pragma once

#include "engine/canvas/CanvasImage.h"
#include "engine/scene/Template.h"
#include "frontend2/parts/TabButton.h"
#include "frontend2/shop/ShopTop.h"

class ShopItem;

// An offer in the list of `ShopView`.
class ShopIcon : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void Init(ShopTop::ShopType type, const ShopItem& item);

 private:
  engine::Ref<engine::CanvasImage> picture, currency;
  engine::Ref<engine::CanvasText> itemName, priceText, remainText, termText;
  engine::Ref<engine::SceneObject> remainObject, termObject;
};

// The offers of one tab.
class ShopContentView : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  void Init(ShopTop::ShopType shopType, const std::vector<std::shared_ptr<ShopItem>>& items);
  void In() { Object()->SetActive(true); }
  void Exit() { Object()->SetActive(false); }

 private:
  std::shared_ptr<engine::Template> iconPrefab;
  engine::Ref<engine::SceneObject> contentTramsform;
};

// A list of the shop's offers to look at, with a tab for each kind of shop. No screen leads to it.
class ShopView : public KOVA_BaseVIew {
 public:
  static const engine::ClassInfo& Class();

  // Asks the server for the offers, and shows them.
  void Init() override;
  void Init(ShopTop::ShopType type);
  void SetCoinShop();
  void OnClicktab(int tabIndex);
  void Exit() override;

 private:
  std::vector<engine::Ref<TabButton>> tabButtonList;
  std::vector<engine::Ref<ShopContentView>> contentViewList;
  engine::Ref<engine::CanvasText> userCoinText;
  int nowTabIndex = 1;
};
