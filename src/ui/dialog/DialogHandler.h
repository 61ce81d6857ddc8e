#pragma once

#include <memory>

#include "ui/dialog/PopupDialogView.h"

// A dialog on the screen.
class DialogHandler : public engine::Owner {
 public:
  using Ptr = std::shared_ptr<DialogHandler>;

  explicit DialogHandler(DialogInfo::Ptr info);

  // Closes it as its corner button does. Afterwards, results are still told, but no view is closed.
  void Hide();
  // In front of the panels with a lower order.
  void SetDialogSortingOrder(int order);

  const DialogInfo::Ptr& Info() const { return _info; }
  engine::Ref<PopupDialogView> view() const { return _view; }

 private:
  void _HideAction(const DialogResult& result);
  void _OnViewLeaves();

  DialogInfo::Ptr _info;
  std::shared_ptr<PopupDialog> _dialog;
  engine::Ref<PopupDialogView> _view;  // none once it leaves
};
