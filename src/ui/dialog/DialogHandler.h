#pragma once

#include <memory>

#include "ui/dialog/PopupDialogView.h"

// A dialog on the screen. The dialog service makes one of each description that it shows. One without a
// description is made empty, set up here, and then shows itself:
//
//   auto dialog = DialogHandler::Make();
//   dialog->SetDialogTitle("LABEL_HELLO");
//   dialog->Show({}, {DialogButton::Make("LABEL_OK", DialogButton::ButtonType::BottomOK)});
class DialogHandler : public engine::Owner, public std::enable_shared_from_this<DialogHandler> {
 public:
  using Ptr = std::shared_ptr<DialogHandler>;
  using Buttons = std::vector<std::shared_ptr<DialogButton>>;
  using DismissAction = engine::Action<const DialogResult&>;

  static Ptr Make() { return std::make_shared<DialogHandler>(); }
  DialogHandler();
  explicit DialogHandler(DialogInfo::Ptr info);

  // ---- Setting up an empty one, until it is shown
  void SetDialogStyle(DialogStyle type) { _info->style = type; }
  void SetDialogTitle(const std::string& title) { _info->title = title; }
  void SetBackgroundSprite(const std::string& sprite) { _info->sprite = sprite; }
  void SetDialogOffsetY(int offset) { _info->offsetY = offset; }
  void SetDialogWidth(int width) { _info->width = width; }
  void SetDialogMiniHeight(int miniHeight) { _info->minHeight = miniHeight; }
  void SetDialogMaxHeight(int maxHeight) { _info->maxHeight = maxHeight; }
  void SetBackDisabled(bool disabled) { _info->isBackDisabled = disabled; }
  void SetCloseDisabled(bool disabled) { _info->isCloseDisabled = disabled; }
  void SetDismissFinish(engine::Action<> dismissedAction) { _info->dismissCallback = dismissedAction; }
  void SetOnBackFinish(engine::Action<> onBackAction) { _info->onBackCallback = onBackAction; }
  void AddLine(std::vector<DialogItem::Ptr> items) { _info->AddLine(std::move(items)); }
  void AddItem(const DialogItem::Ptr& item);  // on a line of its own, or on the last one, as it says
  void AddSameLineItem(const DialogItem::Ptr& item);

  void Show(DismissAction dismissAction, Buttons dialogButtons);
  void Show(DismissAction dismissAction, engine::Action<> dismissedAction, Buttons dialogButtons);
  // With a text as its title, and nothing else.
  static Ptr ShowMessageDialog(const std::string& content, DismissAction dismissAction,
                               Buttons dialogButtons);
  // For a part of another screen, which keeps the handler and takes the view away again.
  engine::Ref<PopupDialogView> BuildView(DismissAction dismissAction, Buttons dialogButtons);
  engine::Ref<PopupDialogView> BuildView(DismissAction dismissAction, engine::Action<> dismissedAction,
                                         Buttons dialogButtons);

  // Closes it as its corner button does. Afterwards, results are still told, but no view is closed.
  void Hide();
  // In front of the panels with a lower order.
  void SetDialogSortingOrder(int order);

  const DialogInfo::Ptr& Info() const { return _info; }
  engine::Ref<PopupDialogView> view() const { return _view; }

 private:
  void _Build(bool isSubView);
  void _HideAction(const DialogResult& result);
  void _OnViewLeaves();

  DialogInfo::Ptr _info;
  std::shared_ptr<PopupDialog> _dialog;  // null until it is built
  engine::Ref<PopupDialogView> _view;    // none once it leaves
};
