#pragma once

#include <memory>
#include <string>
#include <vector>

#include "ui/dialog/DialogInfo.h"

// What a dialog on the screen consists of: its items, buttons and measures.
class PopupDialog : public engine::Owner, public std::enable_shared_from_this<PopupDialog> {
 public:
  explicit PopupDialog(const DialogInfo& info);

  // Asks the items for their values, then tells who waits for the result.
  void Dismiss(DialogResult result);

  std::vector<DialogItem::Ptr> items;  // line after line
  std::vector<std::shared_ptr<DialogButton>> buttons;
  std::shared_ptr<DialogButton> countdownButton;  // the last one that has a countdown

  engine::Action<const DialogResult&> dismissAction;
  engine::Action<> leavingAction;    // when the view begins to leave
  engine::Action<> dismissedAction;  // when it has left
  engine::Action<> onBackAction;

  DialogStyle style;
  std::string title;
  std::string sprite, innerSprite;                                // backgrounds; each may be none
  DialogItem::Alignment alignment = DialogItem::Alignment::Left;  // of items that have none of their own
  bool isBackDisabled, isCloseDisabled;

  // Measures, in units of the design screen.
  int offsetY;  // of the whole dialog
  int titleTopOffset = 0;
  int width = 576, widthPadding = 40;  // what content and buttons leave free at the sides
  int topPadding = 52, bottomPadding = 0;
  int rowSpace = 10;
  int innerMinimumHeight = 200, innerMaximumHeight = 600;  // of the content; higher ones scroll
  int innerTopPadding = 20, innerBottomPadding = 6, innerWidthPadding;
  int innerLeftRightPadding = 90;  // of the content's background
  int innerYSoftness = -15;        // of the scrolling panel, above and below
  int maxMenuButtonPadding = 50, maxViewHeight = 1550;

  int usableWidth() const { return width - widthPadding; }
  int innerUsableWidth() const { return usableWidth() - innerWidthPadding; }

 private:
  void _AddButton(std::shared_ptr<DialogButton> button);
  void _Select(const DialogOption& selected);
};
