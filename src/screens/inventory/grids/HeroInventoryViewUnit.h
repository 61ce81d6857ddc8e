#pragma once

#include "ui/list/SimpleGridPrefab.h"

class Card;
class CardIcon;
class HeroInventoryView;

// What stands at one place of a card grid. Whether it is chosen or grey is asked when a cell shows it.
struct HeroInventoryViewUnitData {
  std::shared_ptr<Card> card;
  int32_t monsterId = -1;  // of a look, in place of a card

  bool isBigX() const { return !card && monsterId < 0; }  // the cell that chooses nobody
};

// A cell of any card grid.
class HeroInventoryViewUnit : public SimpleGridItem {
 public:
  static const engine::ClassInfo& Class();

  void ItemCreate(const engine::Value& data) override;
  int GetItemWidth() override { return cardWidth; }
  float GetItemHeight() override { return static_cast<float>(cardHeight); }
  float GetItemOffsetY() override { return 0; }
  void ItemClearUp() override;

  int cardWidth = 0, cardHeight = 0;
  engine::Ref<HeroInventoryView> inventory;
  engine::Ref<engine::SceneObject> bigX, offerTick, selectingLBL;
  engine::Ref<CardIcon> cardIcon;
  HeroInventoryViewUnitData unitdata;

 private:
  void _OnClick(engine::Ref<engine::SceneObject>);
};

using TutorInventoryViewUnit = HeroInventoryViewUnit;
using SimpleTutorInventoryViewUnit = HeroInventoryViewUnit;
using TeamInventoryViewUnit = HeroInventoryViewUnit;
using TutorInventoryViewUnitData = HeroInventoryViewUnitData;
using SimpleTutorInventoryViewUnitData = HeroInventoryViewUnitData;
using TeamInventoryViewUnitData = HeroInventoryViewUnitData;
