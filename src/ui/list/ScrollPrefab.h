#pragma once

#include "ui/layout/PsdUIWidget.h"
#include "ui/list/ScrollParts.h"

// Lets things of a layout scroll, if they don't fit.
class ScrollPrefab : public engine::Component, public ScrollParts {
 public:
  static const engine::ClassInfo& Class();
  using Items = std::vector<engine::Ref<PsdUIWidget>>;

  // In the middle of a place in the world.
  static engine::Ref<ScrollPrefab> CreatePrefab(engine::Ref<engine::SceneObject> parentT, engine::Vector3 pos,
                                                int listWidth, int listHeight, Items uiItem);
  // After the things have changed.
  void ReInit();

 private:
  Items _uiItem;
  std::vector<engine::Vector3> _oriPos;  // where they were at first, in the world
  engine::Ref<engine::SceneObject> _parentT;
  int _listWidth = 1, _listHeight = 1;
};
