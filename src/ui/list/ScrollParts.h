#pragma once

#include "engine/widgets/ScrollView.h"
#include "ui/UIScrollWrapper.h"

// What every scrolling area of the screens is made of, on an object in its middle.
struct ScrollParts {
  void Make(engine::Ref<engine::SceneObject> object);
  // The size of the view, and the height of the content.
  void SetSize(int width, int height, int contentHeight);
  void SetScrollable(bool scrollable);

  engine::Ref<engine::ScrollView> scrollView;
  engine::Ref<engine::Panel> scrollPanel;
  engine::Ref<UIScrollWrapper> scrollWrapper;
  engine::Ref<engine::ScrollBar> scrollBar;
  engine::Ref<engine::DragScroll> dragScrollView;
  engine::Ref<engine::Widget> dragWidget;        // where a finger can pull
  engine::Ref<engine::SceneObject> startPointT;  // the top of the content
  engine::Ref<engine::Widget> startPointW;       // as large as the content
};
