/*
 * Keeps a list of the dialogs opened on widgets and on canvases, and derives from it what covers
 * what. Opening adds an entry with a rising number, by which newer dialogs are told from older
 * ones. Closing removes nothing, so the queries check whether an entry's object still exists and
 * is active or in use. Canvases and masks are put beneath a dialog's panel and lifted again, while
 * sorting orders keep dialogs on widgets above the raised parts of screens.
 */
#include "ui/dialog/DialogOrder.h"

#include <algorithm>
#include <vector>

#include "app/view/BaseView.h"
#include "engine/canvas/Canvas.h"
#include "engine/drawing/Renderer.h"
#include "engine/objects/Global.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Panel.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/header/KOVAHeader.h"

using engine::Canvas;
using engine::Panel;
using engine::Ref;
using engine::SceneObject;

namespace {

// From this sorting order on: the tap effect, the bars around the picture.
constexpr int AboveAllDialogs = 200;

struct Dialog {
  Ref<SceneObject> object;
  bool onCanvas;
  int64_t number;
};
engine::Global<std::vector<Dialog>> dialogs;  // the newest last
engine::Global<int64_t> countOpenedDialogs;
struct RaisedScreen {
  Ref<SceneObject> object;
  int64_t dialogsBefore;
};
engine::Global<RaisedScreen> raisedScreen;

void Open(const Ref<SceneObject>& dialog, bool onCanvas) {
  // A dialog that opens again loses its old place and number, so it is listed once, as the newest.
  // Entries whose object is gone are dropped here too.
  std::erase_if(*dialogs, [&](const Dialog& old) { return !old.object || old.object == dialog; });
  dialogs->push_back({dialog, onCanvas, ++*countOpenedDialogs});
}

// The views of the first front end stay when they close, switched off.
const Dialog* FindTop() {
  // The result points into `dialogs`, so it holds only until the next Open.
  for (auto dialog = dialogs->rbegin(); dialog != dialogs->rend(); ++dialog)
    if (dialog->object && dialog->object->ActiveInScene()) return &*dialog;
  return nullptr;
}

// Screens raise parts of themselves, such as what stands before their figures. A view that is raised as a
// whole finds its own place among the dialogs.
int OrderAboveScreens(const Ref<SceneObject>& dialog) {
  int order = 0;
  // One above the highest raised part: a panel at 3 and a figure at 5 give 6. With nothing raised
  // the order stays 0.
  const auto exceed = [&order](int raised) { order = std::max(order, raised + 1); };
  for (const Ref<BaseView>& view : engine::Scene::FindComponents<BaseView>()) {
    const Ref<Panel> own = view->Object()->GetComponent<Panel>();
    if (!view->IsInUse() || view->Object() == dialog || !own || own->SortingOrder() > 0) continue;
    for (const Ref<Panel>& part : view->Object()->GetComponentsBelow<Panel>())
      if (part->Running() && part->SortingOrder() > 0) exceed(part->SortingOrder());
    for (const Ref<engine::Renderer>& figure : view->Object()->GetComponentsBelow<engine::Renderer>())
      if (figure->Running() && figure->sortingOrder > 0) exceed(figure->sortingOrder);
  }
  return order;
}

void PutAboveScreensAndDialogs(const Ref<SceneObject>& dialog) {
  // The order of other dialogs is matched, not exceeded, which leaves it to the depth who is in
  // front. Parts are raised but not lowered: if the screens ask for 6 and another dialog has 8, a
  // part at 2 goes to 8 and one at 9 stays.
  int order = OrderAboveScreens(dialog);
  for (const Dialog& old : *dialogs)
    if (!old.onCanvas && old.object && old.object != dialog && old.object->ActiveInScene())
      for (const Ref<Panel>& part : old.object->GetComponentsBelow<Panel>())
        order = std::max(order, part->SortingOrder());
  for (const Ref<Panel>& part : dialog->GetComponentsBelow<Panel>(true))
    part->SetSortingOrder(std::max(order, part->SortingOrder()));
}

std::vector<engine::Coverable*> CanvasesAndMasks() {
  std::vector<engine::Coverable*> all;
  for (Canvas* canvas : Canvas::All())
    if (canvas->sortingOrder < AboveAllDialogs) all.push_back(canvas);
  if (auto manager = KOVA_Manager::Instance())
    for (const Ref<Panel>& mask : manager->Masks())
      if (mask) all.push_back(mask.Get());
  return all;
}

}  // namespace

void DialogOrder::OpenedOnWidgets(Ref<SceneObject> dialog) {
  Ref<Panel> panel = dialog->GetComponent<Panel>();
  for (engine::Coverable* open : CanvasesAndMasks()) open->PutBeneath(panel);

  PutAboveScreensAndDialogs(dialog);
  Open(dialog, false);
}
void DialogOrder::HasEntered(Ref<SceneObject> view) {
  // A view that isn't listed as a dialog on widgets is left alone. For the others the order is
  // worked out again, as the screen beneath may have raised parts since.
  const auto isThis = [&view](const Dialog& dialog) { return !dialog.onCanvas && dialog.object == view; };
  if (std::ranges::any_of(*dialogs, isThis)) PutAboveScreensAndDialogs(view);
}
void DialogOrder::OpenedOnCanvas(Ref<SceneObject> dialog) {
  Open(dialog, true);
}

void DialogOrder::OpenedScreen(Ref<SceneObject> screen) {
  // In use rather than active: a dialog that is switched off for the moment still goes above the
  // screen. Those on widgets must have a BaseView.
  for (const Dialog& dialog : *dialogs)
    if (!dialog.onCanvas && dialog.object && dialog.object->GetComponent<BaseView>()->IsInUse())
      screen->GetComponent<Canvas>()->PutBeneath(dialog.object->GetComponent<Panel>());
}

// The count is kept with the screen: raised after 7 dialogs, it is no longer on top while number 8
// is open. A second raised screen replaces the first.
void DialogOrder::Raise(Ref<SceneObject> screen) {
  for (const Dialog& dialog : *dialogs)
    if (dialog.object) screen->GetComponent<Canvas>()->Lift(dialog.object->GetComponent<Panel>());
  *raisedScreen = {screen, *countOpenedDialogs};
}
void DialogOrder::Lower(Ref<SceneObject> screen) {
  // A screen that has been replaced must not clear the entry of the newer one.
  if (raisedScreen->object == screen) raisedScreen->object = {};
}
bool DialogOrder::IsScreenOnTop() {
  const Ref<SceneObject>& screen = raisedScreen->object;
  return screen && screen->ActiveInScene() && !IsOpenSince(raisedScreen->dialogsBefore);
}

// The header belongs to the new screen: it may have the only way back.
void DialogOrder::WillHideScreens(Ref<SceneObject> view) {
  const Ref<KOVAHeader> header = KOVAHeader::instance();
  const engine::Coverable* kept = header ? header->Object()->GetComponent<Canvas>().Get() : nullptr;
  // Moves only what already lies beneath something: when the dialog above it is switched off, it
  // would come out in front of the new screen.
  for (engine::Coverable* open : CanvasesAndMasks())
    if (open != kept && open->Cover()) open->PutBeneath(view->GetComponent<Panel>());
}
void DialogOrder::HasLeft(Ref<SceneObject> view) {
  for (engine::Coverable* open : CanvasesAndMasks()) open->Lift(view->GetComponent<Panel>());
}

Ref<SceneObject> DialogOrder::Top() {
  const Dialog* top = FindTop();
  return top ? top->object : nullptr;
}
bool DialogOrder::IsCanvasOnTop() {
  const Dialog* top = FindTop();
  return top && top->onCanvas;
}

// Rises with each opening, also a repeated one, and doesn't fall when a dialog closes.
int64_t DialogOrder::CountOpened() {
  return *countOpenedDialogs;
}
// Also one that comes up as soon as the screen beneath it has entered.
bool DialogOrder::IsOpenSince(int64_t countOpened) {
  return std::ranges::any_of(*dialogs, [countOpened](const Dialog& dialog) {
    if (dialog.number <= countOpened || !dialog.object) return false;
    return dialog.object->ActiveInScene() ||
           (!dialog.onCanvas && dialog.object->GetComponent<BaseView>()->IsInUse());
  });
}
