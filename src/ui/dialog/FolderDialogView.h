#pragma once

#include "app/view/BaseView.h"
#include "ui/dialog/DialogInfo.h"

// The base of pushed screens that show nothing themselves: they lend a folder of their layout to a dialog,
// and leave when that has closed.
class FolderDialogView : public BaseView {
 public:
  static const engine::ClassInfo& Class();

  void OnLoad() override;

 protected:
  // For `Init`. The folder is hidden until its dialog opens.
  void _SetContent(engine::Ref<engine::SceneObject> folder);
  // For `OnEnter`. The folder, where there is one, becomes the dialog's last line, or the given one.
  void _ShowInDialog(const DialogInfo::Ptr& info, std::optional<size_t> line = {});
  virtual void _OnDialogClosed();  // the screen leaves

  engine::Ref<engine::SceneObject> _content;

 private:
  void _OnDismissed();
};
