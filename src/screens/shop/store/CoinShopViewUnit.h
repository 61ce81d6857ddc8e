#pragma once

#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"
#include "ui/list/SimpleOptionItem.h"

class CoinShopView;
class RewardIcon;
class ScreenLayout;
class ShopItem;

// A row of the coin shop: one offer, and the dialogs in which it is bought.
class CoinShopViewUnit : public SimpleOptionItem {
 public:
  static const engine::ClassInfo& Class();
  // The row of which the list makes its copies, from the folder "MID_UNIT".
  static engine::Ref<CoinShopViewUnit> Make(const ScreenLayout& layout, engine::Ref<CoinShopView> view);

  float GetItemHeight() override { return height; }
  void ItemCreate(const engine::Value& data) override;
  void ClickBtn();
  void ReturnIcon();

  engine::Ref<CoinShopView> view;
  std::shared_ptr<ShopItem> unitData;
  engine::Ref<engine::Label> nameLBL, priceLBL, limitLBL, endTimeLBL;
  engine::Ref<engine::SpriteWidget> currencyIcon;
  engine::Ref<engine::SceneObject> mask, buyGo;
  engine::Ref<RewardIcon> icon;
  engine::Vector3 iconPos;
  float height = 0;

 private:
  void _ShowIcon();
  void _Confirm(const std::string& question) const;
  void _Refuse(const std::string& description, const std::string& reason) const;
  std::string _Description() const;
  std::string _Question(int32_t expRolls, int32_t soulRolls) const;
  std::string _OwnedLine() const;

  bool _isNewUnit = true;
};
