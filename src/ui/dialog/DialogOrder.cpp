#include "ui/dialog/DialogOrder.h"

#include <vector>

#include "engine/objects/Global.h"
#include "engine/widgets/Panel.h"

using engine::Ref;
using engine::SceneObject;

namespace {

struct Dialog {
  Ref<SceneObject> object;
  bool onCanvas;
};
engine::Global<std::vector<Dialog>> dialogs;  // the newest last

void Open(const Dialog& dialog) {
  std::erase_if(*dialogs, [&](const Dialog& old) { return old.object == dialog.object; });
  dialogs->push_back(dialog);
  DialogOrder::Update();
}

// The views of the first front end stay when they close, switched off.
const Dialog* FindTop() {
  for (auto dialog = dialogs->rbegin(); dialog != dialogs->rend(); ++dialog)
    if (dialog->object && dialog->object->ActiveInScene()) return &*dialog;
  return nullptr;
}

}  // namespace

void DialogOrder::OpenedOnWidgets(Ref<SceneObject> dialog) {
  Open({dialog, false});
}
void DialogOrder::OpenedOnCanvas(Ref<SceneObject> dialog) {
  Open({dialog, true});
}

void DialogOrder::Update() {
  std::erase_if(*dialogs, [](const Dialog& dialog) { return !dialog.object; });
  bool covered = false;
  for (auto dialog = dialogs->rbegin(); dialog != dialogs->rend(); ++dialog) {
    covered |= dialog->onCanvas;
    if (dialog->onCanvas) continue;
    for (const Ref<engine::Panel>& panel : dialog->object->GetComponentsBelow<engine::Panel>(true))
      panel->SetRaised(!covered);
  }
}

Ref<SceneObject> DialogOrder::Top() {
  const Dialog* top = FindTop();
  return top ? top->object : nullptr;
}
bool DialogOrder::IsCanvasOnTop() {
  const Dialog* top = FindTop();
  return top && top->onCanvas;
}
