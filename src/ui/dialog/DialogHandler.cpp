#include "ui/dialog/DialogHandler.h"

#include "app/view/ViewController.h"
#include "ui/DialogController.h"

DialogHandler::DialogHandler(DialogInfo::Ptr info)
    : _info(std::move(info)), _dialog(std::make_shared<PopupDialog>(*_info)) {
  _dialog->dismissAction = {this, &DialogHandler::_HideAction};
  _dialog->leavingAction = {this, &DialogHandler::_OnViewLeaves};
  _view = CV::ViewController::GetInstance()->CreateView("DialogBaseView").As<PopupDialogView>();
  if (!_view) return;
  _view->BuildDialog(_dialog);
  _view->SetRenderEX(_info->tutorial_ex_setting);
  SetDialogSortingOrder(0);
}

void DialogHandler::Hide() {
  _dialog->Dismiss(DialogResult());
}

void DialogHandler::_HideAction(const DialogResult& result) {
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
  if (auto inner = _view->Object()->Find("Dialog_Inner/Dialog_Inner_T"))
    inner->GetComponent<engine::Panel>()->SetSortingOrder(order);
}
