#pragma once

#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"
#include "foundation/numbers/Pivot.h"
#include "render2d/RectInfo.h"
#include "ui/layout/PsdUIInfo.h"

// Stands on every object that was built from a layout: the layer it was made of, its sprite, label or button,
// and for folders what belongs to them. The rectangle around all of it is that of the last change.
class PsdUIWidget : public engine::Component, public IUIItem {
 public:
  static const engine::ClassInfo& Class();

  std::shared_ptr<PsdUIRectInfo> info;  // null for a folder
  engine::Ref<engine::SpriteWidget> uiSprite;
  engine::Ref<engine::Label> uiLabel;  // of a button, the first one on it
  engine::Ref<engine::Button> uiButton;

  void Setup(std::shared_ptr<PsdUIRectInfo> newInfo);
  // Where it is on the screen, it stays.
  void AddChild(engine::Ref<PsdUIWidget> child);
  void SetChildren(const std::vector<engine::Ref<PsdUIWidget>>& children);
  void ReCalculate();
  // Moves the object's origin; what belongs to it moves along only where the pivot is one of the screen.
  void CalcPivot(CV::Pivot pivot);

  engine::Ref<engine::SceneObject> myT() const override { return Object(); }
  float width() const override { return _rect.width(); }
  float height() const override { return _rect.height(); }
  float top() const override { return _rect.top(); }
  float bottom() const override { return _rect.bottom(); }
  float left() const override { return _rect.left(); }
  float right() const override { return _rect.right(); }

 private:
  void _CalcWidthHeight();

  std::vector<engine::Ref<PsdUIWidget>> _children;
  RectInfo _rect;
};
