/*
 * Hides a folder of the screen, lends it to a dialog as one of its lines and takes it back on
 * dismissal, after which the screen pops itself. _SetContent has to come before _ShowInDialog for
 * the folder to be shown.
 */
#include "ui/dialog/FolderDialogView.h"

#include "app/view/ViewController.h"
#include "ui/DialogController.h"
#include "ui/PsdUITools.h"

DESCRIBE(FolderDialogView, BaseView)

void FolderDialogView::OnLoad() {
  isOpaqueFullscreen = false;
  autoCreateCollider = false;  // the dialog keeps touches off, and needs them even with this screen in front
  cachePriority = CV::ViewCachePriority::DontCache;  // a switch of screens may take the folder along
}

void FolderDialogView::_SetContent(engine::Ref<engine::SceneObject> folder) {
  _content = folder;
  PsdUITools::SetChildrenAlignToCenter(_content);
  _content->SetActive(false);
}

void FolderDialogView::_ShowInDialog(const DialogInfo::Ptr& info, std::optional<size_t> line) {
  if (_content) {
    _content->SetActive(true);
    info->AddLine(
        {std::make_shared<DialogCustomObject>(_content)->SetAlignment(DialogItem::Alignment::Center)});
  }
  // Moves the last line to `line`, which must be the index of an existing one: 1 turns A, B, C, F
  // into A, F, B, C.
  if (line)
    std::rotate(info->items.begin() + std::ptrdiff_t(*line), info->items.end() - 1, info->items.end());
  info->dismissCallback = {this, &FolderDialogView::_OnDismissed};
  DialogController::Show(info);
}

void FolderDialogView::_OnDismissed() {
  if (_content) {
    _content->SetActive(false);
    _content->SetParent(Object(), engine::SceneObject::Keep::Local);
  }
  _OnDialogClosed();
}

void FolderDialogView::_OnDialogClosed() {
  CV::ViewController::GetInstance()->PopView(this);
}
