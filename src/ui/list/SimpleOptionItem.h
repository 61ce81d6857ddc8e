#pragma once

#include "engine/animation/Tween.h"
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

  // For the list: sets it down, or lets it slide there. Only the last place counts.
  void PutAt(engine::Vector3 place, float seconds = 0);

  static constexpr float SameHeight = 0.01f;  // heights that differ by less are one

  engine::Ref<engine::TouchArea> boxCollider;  // the list keeps it as high as the row
  bool isResizing = false;                     // its size changes, and the list follows it
  bool isFocus = false;                        // the list scrolls to show it meanwhile
  float checkHeight = 0;  // as it was measured last while it waits for its animation to end

 private:
  engine::Ref<engine::Tween> _slide;
};
