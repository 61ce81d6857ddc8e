#pragma once

#include "engine/scene/SceneObject.h"
#include "render2d/RectInfo.h"

// Hides what lies behind a rectangle, except in the cells of a grid.
class ScrollHandler {
 public:
  struct Cells {
    int numHorizontalItem, numVerticalItem;
    float startX, startY;  // the top left corner of the first one
    float horizontalSpaceBetweenItems, verticalSpaceBetweenItems, itemWidth, itemHeight;
  };

  // Without a rectangle, all of the screen.
  engine::Ref<engine::SceneObject> Create(const IUIInfo* rectInfo, const Cells& cells);
  void Update(const IUIInfo* rectInfo, const Cells& cells);
  engine::Ref<engine::SceneObject> go() const { return _go; }

 private:
  engine::Ref<engine::SceneObject> _go;
};
