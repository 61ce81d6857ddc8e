#pragma once

#include "engine/widgets/Panel.h"
#include "engine/widgets/ScrollView.h"

// Sets the visible part of a scroll view and how far its content reaches: two invisible marks stand at its
// ends.
class UIScrollWrapper : public engine::Component {
 public:
  static const engine::ClassInfo& Class();

  // Those of its own object, and the first drag area below its parent, unless they are set.
  engine::Ref<engine::Panel> panel;
  engine::Ref<engine::ScrollView> scroll;
  engine::Ref<engine::DragScroll> drag;

  void SetPanelDepth(int depth) { panel->SetDepth(depth); }
  // The centre and size of the visible part, and the height of the content.
  void SetPanelSize(float x, float y, float width, float height, float totalHeight);
  void UpdateTotalHeight(float totalHeight);
  // Scrolls to a place below the content's top.
  void SetScrollYOffset(float pos, float offset, bool leftStart);
  // How far the content can be scrolled beyond its ends.
  void SetTopPadding(int padding);
  void SetBottomPadding(int padding);

  void OnCreated() override;

 private:
  engine::Ref<engine::Widget> _MakeMark(const char* name) const;
  // What lies between the ends glides on.
  void _SwingBack(engine::Ref<engine::SceneObject>) {
    if (drag->Enabled()) scroll->LetGo();
  }

  engine::Ref<engine::Widget> _topleft, _botRight;
};
