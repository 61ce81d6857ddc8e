#include "ui/DialogController.h"

#include <algorithm>

#include "app/resource/ResourceManager.h"
#include "app/view/ViewController.h"
#include "ui/dialog/DialogOrder.h"

DESCRIBE(DialogController, engine::Component)

void DialogController::Init() {
  auto load = [this](const char* name) {
    _templates.push_back(CV::ResourceManager::GetInstance()->Load(name));
    return _templates.back() ? _templates.back()->Root() : engine::Ref<engine::SceneObject>();
  };
  _resources = {.button = load("DialogBTN"),
                .label = load("DialogLabel"),
                .input = load("DialogInput"),
                .menuButton = load("MenuBTN"),
                .divider = load("DialogDividingLine"),
                .whiteDivider = load("DialogWhiteDividingLine")};
}

DialogHandler::Ptr DialogController::Show(const DialogInfo::Ptr& info) {
  auto controller = GetInstance();
  auto handler = std::make_shared<DialogHandler>(info);
  if (!handler->view()) return handler;
  info->isGoingToHide = false;
  controller->_dialogs.push_back(handler);
  DialogOrder::OpenedOnWidgets(handler->view()->Object());
  CV::ViewController::GetInstance()->PushView(handler->view());
  return handler;
}

DialogHandler::Ptr DialogController::Show(const std::string& message, int fontSize) {
  return Show("LABEL_TITLE_ERR", message, Callback(), fontSize);
}

DialogHandler::Ptr DialogController::Show(const std::string& title, const std::string& message,
                                          Callback callback, int fontSize) {
  return Show(title, message, {Button{"LABEL_OK", ButtonType::BottomOK, std::move(callback)}}, true, {},
              fontSize);
}

DialogHandler::Ptr DialogController::Show(const std::string& title, const std::string& message,
                                          std::vector<Button> buttons, bool closable,
                                          engine::Action<> closeCallback, int fontSize) {
  auto info = DialogInfo::Make();
  info->title = title;
  info->AddLine({DialogLabel::Make(message, fontSize)->SetAlignment(DialogItem::Alignment::Center)});
  for (Button& button : buttons) info->AddBottomButton(button.name, button.type, std::move(button.callback));
  info->isCloseDisabled = !closable;
  info->onDismiss = std::move(closeCallback);
  return Show(info);
}

DialogHandler::Ptr DialogController::_Find(const DialogInfo& info) const {
  auto found = std::find_if(_dialogs.rbegin(), _dialogs.rend(),
                            [&](const auto& handler) { return handler->Info().get() == &info; });
  return found == _dialogs.rend() ? nullptr : *found;
}

void DialogController::Hide(const DialogInfo::Ptr& info) {
  if (DialogHandler::Ptr handler = GetInstance()->_Find(*info)) handler->Hide();
}

void DialogController::OnUpdate() {
  _forgotten.clear();
  for (const DialogHandler::Ptr& handler : std::vector(_dialogs))
    if (handler->Info()->isGoingToHide) handler->Hide();
}

void DialogController::_Forget(const DialogHandler& handler) {
  auto found = std::ranges::find(_dialogs, &handler, &DialogHandler::Ptr::get);
  if (found == _dialogs.end()) return;
  _forgotten.push_back(*found);
  _dialogs.erase(found);
}
