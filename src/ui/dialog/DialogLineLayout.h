#pragma once

#include <span>

#include "ui/dialog/DialogItem.h"

// Places the items of one line of a dialog: side by side by their alignments, or by their weights where one
// has a weight; those that may grow fill the free space between them.
class DialogLineLayout {
 public:
  struct Line {
    engine::Ref<engine::SceneObject> parent;  // x runs from 0 to `width` in it
    int panelDepth = 0;
    float top = 0;  // downwards
    int width = 0;
    int rowSpace = 0;          // after the line
    int singleItemHeight = 0;  // above 0: the one item of the dialog is centred in this height
  };
  // Returns where the next line begins.
  static float Build(std::span<const DialogItem::Ptr> items, const Line& line);
};
