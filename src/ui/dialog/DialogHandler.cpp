/*
 * Carries a dialog from its description to the screen and its result back to the caller. The
 * setters fill _info; Show adds the callbacks, builds the dialog with its view and hands the
 * handler to DialogController. When the dialog is dismissed, _HideAction tells the result and pops
 * the view; when the view leaves, _OnViewLeaves lets go of it.
 */
#include "ui/dialog/DialogHandler.h"

#include "app/view/ViewController.h"
#include "ui/DialogController.h"

DialogHandler::DialogHandler() : _info(DialogInfo::Make()) {
  _info->hasInnerSprite = false;
  _info->innerPaddingLeftRight = 20;
  _info->isCloseDisabled = true;
}

// The description is complete, so the view is built at once. Opening is left to the maker, since
// shared_from_this cannot be used within a constructor.
DialogHandler::DialogHandler(DialogInfo::Ptr info) : _info(std::move(info)) {
  _Build(false);
}

void DialogHandler::AddItem(const DialogItem::Ptr& item) {
  // The first item starts a line whatever it says, because there is no last line to join yet.
  if (item->relative == DialogItem::Relative::Vertical || _info->items.empty())
    AddLine({item});
  else
    _info->items.back().push_back(item);
}

void DialogHandler::AddSameLineItem(const DialogItem::Ptr& item) {
  item->relative = DialogItem::Relative::Horizontal;
  AddItem(item);
}

void DialogHandler::Show(DismissAction dismissAction, Buttons dialogButtons) {
  // Both must be in the description before _Build makes the dialog from it.
  _info->resultCallback = std::move(dismissAction);
  _info->bottomButton = std::move(dialogButtons);
  _Build(false);
  DialogController::GetInstance()->_Open(shared_from_this());
}

void DialogHandler::Show(DismissAction dismissAction, engine::Action<> dismissedAction,
                         Buttons dialogButtons) {
  SetDismissFinish(std::move(dismissedAction));
  Show(std::move(dismissAction), std::move(dialogButtons));
}

DialogHandler::Ptr DialogHandler::ShowMessageDialog(const std::string& content, DismissAction dismissAction,
                                                    Buttons dialogButtons) {
  Ptr dialog = Make();
  dialog->SetDialogTitle(content);
  dialog->Show(std::move(dismissAction), std::move(dialogButtons));
  return dialog;
}

void DialogHandler::_Build(bool isSubView) {
  _dialog = std::make_shared<PopupDialog>(*_info);
  _dialog->dismissAction = {this, &DialogHandler::_HideAction};
  _dialog->leavingAction = {this, &DialogHandler::_OnViewLeaves};
  _view =
      CV::ViewController::GetInstance()->CreateView("DialogBaseView", {}, isSubView).As<PopupDialogView>();
  // Without a view _dialog still exists, so Hide can still tell a result.
  if (!_view) return;
  _view->BuildDialog(_dialog);
  _view->SetRenderEX(_info->tutorial_ex_setting);
  SetDialogSortingOrder(0);
}

engine::Ref<PopupDialogView> DialogHandler::BuildView(DismissAction dismissAction, Buttons dialogButtons) {
  _info->resultCallback = std::move(dismissAction);
  _info->bottomButton = std::move(dialogButtons);
  // Unlike Show, this does not pass the handler to DialogController. The view returned is none if
  // it could not be made.
  _Build(true);
  return _view;
}

engine::Ref<PopupDialogView> DialogHandler::BuildView(DismissAction dismissAction,
                                                      engine::Action<> dismissedAction,
                                                      Buttons dialogButtons) {
  SetDismissFinish(std::move(dismissedAction));
  return BuildView(std::move(dismissAction), std::move(dialogButtons));
}

void DialogHandler::Hide() {
  if (_dialog) _dialog->Dismiss(DialogResult());
}

void DialogHandler::_HideAction(const DialogResult& result) {
  // The callback comes first and may itself make the view leave, so _view is tested only
  // afterwards.
  _info->resultCallback(result);
  if (_view) CV::ViewController::GetInstance()->PopView(_view);
}

// The view may soon show another dialog.
void DialogHandler::_OnViewLeaves() {
  _view = {};
  DialogController::GetInstance()->_Forget(*this);
}

void DialogHandler::SetDialogSortingOrder(int order) {
  if (!_view) return;
  _view->Object()->GetComponent<engine::Panel>()->SetSortingOrder(order);
  // The inner part has a panel of its own, which must get the same order to stay with the outer
  // one.
  if (auto inner = _view->Object()->Find("Dialog_Inner/Dialog_Inner_T"))
    inner->GetComponent<engine::Panel>()->SetSortingOrder(order);
}
