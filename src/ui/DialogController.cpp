/*
 * Builds dialogs from titles, texts and buttons, puts them on the screen and keeps track of those
 * that are open. The Show overloads fill in defaults and end in the one that takes a finished
 * info, which makes a handler and passes it to _Open. The handler then stays in the list of open
 * dialogs until _Forget moves it to a second list, which the next OnUpdate empties. Init must have
 * loaded the templates before dialogs can be built from them.
 */
#include "ui/DialogController.h"

#include <algorithm>

#include "app/resource/ResourceManager.h"
#include "app/view/ViewController.h"
#include "ui/dialog/DialogOrder.h"

DESCRIBE(DialogController, engine::Component)

void DialogController::Init() {
  auto load = [this](const char* name) {
    // The template is stored beside its root, so that it lives as long as the controller. One that
    // fails to load yields an empty reference.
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

// The handler is returned even when it has no view and _Open therefore did nothing.
DialogHandler::Ptr DialogController::Show(const DialogInfo::Ptr& info) {
  auto controller = GetInstance();
  auto handler = std::make_shared<DialogHandler>(info);
  controller->_Open(handler);
  return handler;
}

void DialogController::_Open(const DialogHandler::Ptr& handler) {
  if (!handler->view()) return;
  // An info can be shown again after it was hidden. A flag left over from then would make the next
  // OnUpdate close the new dialog at once.
  handler->Info()->isGoingToHide = false;
  // Listed before its view is pushed, so that the dialog can already be found and hidden while the
  // view enters.
  _dialogs.push_back(handler);
  DialogOrder::OpenedOnWidgets(handler->view()->Object());
  CV::ViewController::GetInstance()->PushView(handler->view());
}

DialogHandler::Ptr DialogController::Show(Text message, int fontSize) {
  return Show("LABEL_TITLE_ERR", message, fontSize);
}

DialogHandler::Ptr DialogController::Show(Text title, Text message, Callback callback) {
  return Show(title, message, DialogLabel::DEFAULT_FONT_SIZE, std::move(callback));
}

DialogHandler::Ptr DialogController::Show(Text title, Text message, int fontSize, Callback callback) {
  return Show(title, message, fontSize, "LABEL_OK", ButtonType::BottomOK, std::move(callback));
}

DialogHandler::Ptr DialogController::Show(Text title, Text message, Text buttonName, ButtonType buttonType,
                                          Callback callback) {
  return Show(title, message, DialogLabel::DEFAULT_FONT_SIZE, buttonName, buttonType, std::move(callback));
}

DialogHandler::Ptr DialogController::Show(Text title, Text message, int fontSize, Text buttonName,
                                          ButtonType buttonType, Callback callback) {
  auto info = DialogInfo::OfMessage(title, message, fontSize);
  info->AddBottomButton(buttonName, buttonType, std::move(callback));
  return Show(info);
}

DialogHandler::Ptr DialogController::Show(Text title, Text message, Text buttonName1, ButtonType buttonType1,
                                          Callback callback1, Text buttonName2, ButtonType buttonType2,
                                          Callback callback2, bool closable, engine::Action<> closeCallback) {
  return Show(title, message, DialogLabel::DEFAULT_FONT_SIZE, buttonName1, buttonType1, std::move(callback1),
              buttonName2, buttonType2, std::move(callback2), closable, std::move(closeCallback));
}

DialogHandler::Ptr DialogController::Show(Text title, Text message, int fontSize, Text buttonName1,
                                          ButtonType buttonType1, Callback callback1, Text buttonName2,
                                          ButtonType buttonType2, Callback callback2, bool closable,
                                          engine::Action<> closeCallback) {
  auto info = DialogInfo::OfMessage(title, message, fontSize);
  info->AddBottomButton(buttonName1, buttonType1, std::move(callback1));
  info->AddBottomButton(buttonName2, buttonType2, std::move(callback2));
  info->isCloseDisabled = !closable;
  info->dismissCallback = std::move(closeCallback);
  return Show(info);
}

// Compares addresses, not contents, and searches from the newest. If one info was shown twice, the
// later dialog is found.
DialogHandler::Ptr DialogController::_Find(const DialogInfo& info) const {
  auto found = std::find_if(_dialogs.rbegin(), _dialogs.rend(),
                            [&](const auto& handler) { return handler->Info().get() == &info; });
  return found == _dialogs.rend() ? nullptr : *found;
}

void DialogController::Hide(const DialogInfo::Ptr& info) {
  // An info that isn't on the screen is ignored, but the pointer itself must not be null.
  if (DialogHandler::Ptr handler = GetInstance()->_Find(*info)) handler->Hide();
}

void DialogController::OnUpdate() {
  // Handlers that left since the last update are released here, outside their own calls.
  _forgotten.clear();
  // Runs over a copy, because hiding a dialog can lead to _Forget, which erases from the list and
  // would invalidate the loop. The copy also keeps each handler alive meanwhile.
  for (const DialogHandler::Ptr& handler : std::vector(_dialogs))
    if (handler->Info()->isGoingToHide) handler->Hide();
}

void DialogController::_Forget(const DialogHandler& handler) {
  auto found = std::ranges::find(_dialogs, &handler, &DialogHandler::Ptr::get);
  if (found == _dialogs.end()) return;
  // Copied before the erase, as the list may hold the last pointer to a handler that is still
  // running the call that led here. A second call for the same handler finds nothing and returns
  // above.
  _forgotten.push_back(*found);
  _dialogs.erase(found);
}
