/*
 * Turns a DialogInfo into the state of an open dialog: its lines become one flat list of items,
 * and options and buttons get the click actions that tie them to the dialog. A click on a button
 * ends in Dismiss, unless the button is set not to, and Dismiss collects the items' values and
 * passes them on.
 */
#include "ui/dialog/PopupDialog.h"

PopupDialog::PopupDialog(const DialogInfo& info)
    : dismissedAction(info.dismissCallback),
      onBackAction(info.onBackCallback),
      style(info.style),
      title(info.title),
      sprite(info.sprite),
      innerSprite(info.hasInnerSprite ? "DIALOG_BG" : ""),
      isBackDisabled(info.isBackDisabled),
      isCloseDisabled(info.isCloseDisabled),
      offsetY(info.offsetY),
      innerWidthPadding(info.innerPaddingLeftRight) {
  innerMinimumHeight = info.minHeight.value_or(innerMinimumHeight);
  innerMaximumHeight = info.maxHeight.value_or(innerMaximumHeight);
  width = info.width.value_or(width);

  for (const auto& line : info.items)
    for (const DialogItem::Ptr& item : line) {
      // The flat list shows by this alone where a line begins: {A, B} and {C} become A vertical, B
      // horizontal, C vertical.
      item->relative =
          item == line.front() ? DialogItem::Relative::Vertical : DialogItem::Relative::Horizontal;
      items.push_back(item);
      if (auto* option = dynamic_cast<DialogOption*>(item.get()))
        option->AddOnClickAction({this, [this, option](const std::string&) { _Select(*option); }});
    }
  for (const auto& button : info.bottomButton) _AddButton(button);
}

void PopupDialog::_AddButton(std::shared_ptr<DialogButton> button) {
  using Type = DialogButton::ButtonType;
  button->weight = 1;
  button->relative = DialogItem::Relative::Horizontal;
  button->padding = {10, 30, 20, 20};
  button->alignment = DialogItem::Alignment::Center;
  button->canResize = false;
  // Runs ahead of the button's ordinary click actions.
  if (!button->dontDismiss)
    button->AddOnClickFirstAction({this, [this](const std::string& name) { Dismiss(DialogResult(name)); }});
  // Has to come before the next check: in a menu no button becomes the countdown button.
  if (style == DialogStyle::Menu) button->type = Type::Menu;
  if (button->type == Type::BottomCountdown) countdownButton = button;
  buttons.push_back(std::move(button));
}

void PopupDialog::_Select(const DialogOption& selected) {
  for (const DialogItem::Ptr& item : items)
    if (auto* option = dynamic_cast<DialogOption*>(item.get());
        option && option->GetGroupName() == selected.GetGroupName())
      option->SetSelected(option == &selected);
}

void PopupDialog::Dismiss(DialogResult result) {
  auto keep = shared_from_this();  // whoever hears of it may let go of the dialog
  // The items write into `result` first, so that the action gets it complete.
  for (const DialogItem::Ptr& item : items) item->DimissResult(result);
  dismissAction(result);
}
