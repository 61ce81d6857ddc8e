#pragma once

#include "engine/objects/Value.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/TouchArea.h"

// The base of the rows of a list. A row shows one element after the other: `ItemCreate` fills it anew.
class SimpleOptionItem : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  // Measured from its active widgets, unless a class knows better.
  virtual float GetItemHeight();
  virtual int GetItemWidth();
  virtual float GetItemOffsetY();  // of their middle

  virtual void ItemCreate(const engine::Value& /*data*/) {}
  // For lists and grids: an error in `ItemCreate` is logged, and costs no other item.
  static void Fill(engine::Ref<SimpleOptionItem> item, const engine::Value& data);
  // Begins an animation of its size, and tells how many seconds it takes.
  virtual float ItemSizeUpdate(const engine::Value& /*data*/) { return 0; }
  // Gives back what it holds.
  virtual void ItemClearUp() {}

  engine::Ref<engine::TouchArea> boxCollider;  // the list keeps it as high as the row
  bool isFocus = false;                        // the list scrolls to show it while its size changes
  float checkHeight = 0;  // as it was measured last while it waits for its animation to end
};
