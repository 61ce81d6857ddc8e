/*
 * Lays out a dialog's screen from a `PopupDialog` description and follows it until it has gone.
 * `BuildDialog` works from the top edge down, keeping a running height to which the content, the
 * buttons and the paddings add. As the total is known only at the end, the parts are first placed
 * below the top edge and then shifted to the origin in the middle. These shifts add to the present
 * positions, so `Reset` has to put the parts back to y 0 before another dialog is built. `_dialog`
 * is held from the building until `OnExitDidFinish`, and the back button, the close button and the
 * countdown all work through it.
 */
#include "ui/dialog/PopupDialogView.h"

#include <algorithm>

#include "app/view/ViewController.h"
#include "engine/platform/Window.h"
#include "engine/scene/Time.h"
#include "engine/text/Localization.h"
#include "render2d/screen/UIColorLayer.h"
#include "ui/PsdUITools.h"
#include "ui/ShortcutExtensions.h"
#include "ui/dialog/DialogLineLayout.h"

using CV::TransitionShortcutExtensions;
using engine::Ref;
using engine::Routine;
using engine::SceneObject;
using engine::Vector3;

DESCRIBE(PopupDialogTitle, engine::Component, {"label", &PopupDialogTitle::titlesmallL},
         {"plate", &PopupDialogTitle::titleBgSprite}, {"effect", &PopupDialogTitle::bgEffectSs})
DESCRIBE(PopupDialogView, BaseView, {"background", &PopupDialogView::dialogBgSprite},
         {"close", &PopupDialogView::dialogCloseBtn}, {"contentBackground", &PopupDialogView::dialogContentS},
         {"content", &PopupDialogView::dialogContentP}, {"contentFrame", &PopupDialogView::dialogContentW},
         {"drag", &PopupDialogView::dialogContentD}, {"bar", &PopupDialogView::dialogContentB},
         {"buttons", &PopupDialogView::dialogButtonsT}, {"menu", &PopupDialogView::dialogMenuGo},
         {"mask", &PopupDialogView::dialogMaskGo}, {"title", &PopupDialogView::dialogTitle})

namespace {

constexpr int ScrollBarWidth = 19;
constexpr int AboveUsualQueues = 3100;
constexpr const char* MaintenanceTitle = "ERROR_4";

void SetY(const Ref<SceneObject>& object, float y) {
  Vector3 place = object->LocalPosition();
  object->SetLocalPosition({place.x, y, place.z});
}

// The loop ends only if `Destroy` takes the child from its parent at once; with a delayed removal
// `ChildCount` would not fall.
void DestroyChildren(const Ref<SceneObject>& object) {
  while (object->ChildCount() > 0) engine::Destroy(object->Child(0));
}

}  // namespace

// ---- title

void PopupDialogTitle::OnStarted() {
  if (bgEffectSs) CV::TS_Transistion::BorderEffect(bgEffectSs);
}

void PopupDialogTitle::SetTitle(const std::string& title) {
  // Taken once, before the label is first shrunk to a text; 0 means that it hasn't been taken yet.
  if (_defaultWidth == 0) _defaultWidth = titlesmallL->Width();
  // Back to the full width first, or a long title would be measured within the narrow width that a
  // short one left behind.
  titlesmallL->SetWidth(_defaultWidth);
  titlesmallL->SetMarks(engine::Localization::Has(title));  // else it may be a name that a player wrote
  titlesmallL->SetText(engine::Localization::Get(title));
  titlesmallL->SetWidth(static_cast<int>(titlesmallL->PrintedSize().x));
  if (!titleBgSprite) return;
  titleBgSprite->SetEnabled(!title.empty());
  const engine::Sprite* plate = titleBgSprite->GetSprite();
  // The plate is wider than the text by its sprite's side borders: a text of 200 with borders of
  // 30 and 30 gets a plate of 260.
  float borders = plate ? plate->border.left + plate->border.right : 0;
  titleBgSprite->SetWidth(titlesmallL->Width() + static_cast<int>(borders));
}

// ---- building

void PopupDialogView::Reset(const CV::ViewOptions&) {
  isOpaqueFullscreen = false;
  // `_SetHeight` and `_MoveUp` add to the y that they find, so without this a reused view would
  // drift further with each dialog. The x of the template stays.
  for (SceneObject* child : Object()->Children()) {
    if (child == dialogMaskGo.Get() || child == dialogMenuGo.Get()) continue;
    child->SetLocalPosition({child->LocalPosition().x, 0, 0});
  }
  // `BuildDialog` empties the content and the button row but not the menu, so the menu buttons of
  // the last dialog must go here.
  DestroyChildren(dialogMenuGo);
  Ref<engine::Widget> mask = dialogMaskGo->GetComponent<engine::Widget>();
  mask->SetSize(10 * engine::Window::Width(), 10 * engine::Window::Height());
  mask->SetColor(UIColorLayer::overlayDefaultColor);
}

void PopupDialogView::BuildDialog(std::shared_ptr<PopupDialog> dialog) {
  _dialog = std::move(dialog);
  // The first step of a countdown comes a full second after the building, whatever was left over
  // from the dialog before.
  _second = 0;
  DestroyChildren(dialogContentP->Object());
  DestroyChildren(dialogButtonsT);
  if (!_dialog->sprite.empty()) dialogBgSprite->SetSprite(_dialog->sprite);
  // Set before `_DrawInnerItems`, which reads whether this background is enabled to decide if the
  // paddings count. An empty name turns it off, while an empty `sprite` above keeps the dialog's
  // present one.
  dialogContentS->SetEnabled(!_dialog->innerSprite.empty());
  dialogContentS->SetSprite(_dialog->innerSprite);
  dialogTitle->SetTitle(_dialog->title);

  float total = static_cast<float>(_dialog->topPadding);
  total += _DrawInnerItems(total);
  bool isMenu = _dialog->style == DialogStyle::Menu;
  if (!isMenu) total += _BuildButtons(total);
  total += static_cast<float>(_dialog->bottomPadding);
  _SetHeight(total);
  float offset = static_cast<float>(_dialog->offsetY);
  // `_BuildMenuButtons` returns the dialog and its menu together; half of what the menu adds lifts
  // the dialog, so that both are centred as one. A dialog of 400 with a menu of 200 gives (600 -
  // 400) / 2 = 100.
  if (isMenu) offset += static_cast<float>(static_cast<int>(_BuildMenuButtons(total) - total) / 2);
  _MoveUp(offset);

  if (_dialog->countdownButton) _dialog->countdownButton->ShowCountdown();
  if (dialogCloseBtn) {
    // The flag has this meaning for every dialog of the game: those that leave it alone have no such button.
    dialogCloseBtn->Object()->SetActive(_dialog->isCloseDisabled);
    // Cleared first, or a view used for a second dialog would run `_OnClose` twice for one press.
    dialogCloseBtn->onClick.Clear();
    dialogCloseBtn->onClick.Add({this, &PopupDialogView::_OnClose});
  }
}

// Stacks the items in rows, then fits the visible area to them and lets the rest scroll. Returns
// the height of the area, which the caller adds to its total.
float PopupDialogView::_DrawInnerItems(float top) {
  const PopupDialog& dialog = *_dialog;
  int usable = dialog.innerUsableWidth();
  dialogContentS->Object()->SetLocalPosition({0, -top, 0});

  DialogLineLayout::Line line;
  line.parent = dialogContentP->Object();
  line.panelDepth = dialogContentP->panel->Depth();
  line.top = static_cast<float>(dialog.innerTopPadding);
  line.width = usable;
  line.rowSpace = dialog.rowSpace;
  line.singleItemHeight = dialog.items.size() == 1 ? dialog.innerMinimumHeight : 0;
  // An item and the `Horizontal` ones right after it share a row: A, B (horizontal), C give the
  // rows A B and C. The mark of a row's first item isn't looked at.
  for (size_t i = 0; i < dialog.items.size();) {
    size_t end = i + 1;
    while (end < dialog.items.size() && dialog.items[end]->relative == DialogItem::Relative::Horizontal)
      ++end;
    std::span<const DialogItem::Ptr> items(dialog.items.data() + i, end - i);
    // This is written into the item itself, so it keeps the dialog's alignment in a later build
    // too.
    for (const auto& item : items)
      if (item->alignment == DialogItem::Alignment::Parent) item->alignment = dialog.alignment;
    line.top = DialogLineLayout::Build(items, line);
    i = end;
  }

  // As high as needed to see everything, within the limits.
  bool hasBackground = dialogContentS->Enabled();
  int paddings = dialog.innerTopPadding + dialog.innerBottomPadding;
  // Chosen so that content within the limits just fits its panel. With a bottom at 300, paddings
  // of 20 and 20, a background and a softness of 5, this is 30: the height becomes 330, the
  // background 290 and the panel 300, so nothing scrolls. A maximum of 250 leaves a panel of 220,
  // and the content scrolls.
  int hidden = (hasBackground ? paddings : 0) - 2 * dialog.innerYSoftness;
  float contentBottom = line.top + static_cast<float>(dialog.innerBottomPadding);
  auto least = static_cast<float>(dialog.innerMinimumHeight);
  // The maximum is applied last, so it wins over a larger minimum.
  float height = std::min(static_cast<float>(dialog.innerMaximumHeight),
                          std::max(least, contentBottom + static_cast<float>(hidden)));
  int shownHeight = static_cast<int>(height) - (hasBackground ? paddings : 0);
  dialogContentW->SetHeight(static_cast<int>(height));
  dialogContentS->SetSize(dialog.usableWidth() - (hasBackground ? dialog.innerLeftRightPadding : 0),
                          shownHeight);

  auto panelHeight = static_cast<float>(shownHeight + 2 * dialog.innerYSoftness);
  dialogContentP->SetPanelSize(static_cast<float>(usable / 2), -panelHeight / 2, static_cast<float>(usable),
                               panelHeight, std::max(least, contentBottom));
  // A single low item was placed in the middle of the whole area; it shall stand in the middle of the
  // background.
  auto innerTop = static_cast<float>(dialog.innerTopPadding);
  bool isLow = dialog.items.size() == 1 && dialog.items[0]->GetObjectHeight() < dialog.innerMinimumHeight;
  // For a minimum of 200, a top padding of 20 and a background 160 high, the lift is (200 + 20 -
  // 160) / 2 = 30.
  float lift = isLow ? (least + innerTop - static_cast<float>(shownHeight)) / 2 : 0;
  dialogContentP->SetScrollYOffset(lift, innerTop, true);

  bool scrolls = contentBottom > panelHeight;
  dialogContentD->SetEnabled(scrolls);
  dialogContentB->Object()->SetActive(scrolls);
  dialogContentB->Object()->SetLocalPosition({static_cast<float>(dialog.usableWidth() / 2), 0, 0});
  dialogContentB->track->SetSize(ScrollBarWidth, static_cast<int>(height) - paddings);
  return height;
}

float PopupDialogView::_BuildButtons(float top) {
  // Moved left by half the width, because the row is laid out from its left end. The y counts from
  // the dialog's top edge until `_SetHeight` corrects it.
  dialogButtonsT->SetLocalPosition({static_cast<float>(-(_dialog->usableWidth() / 2)), -top, 0});
  std::vector<DialogItem::Ptr> buttons(_dialog->buttons.begin(), _dialog->buttons.end());
  DialogLineLayout::Line line;
  line.parent = dialogButtonsT;
  line.panelDepth = dialogContentP->panel->Depth();
  line.width = _dialog->usableWidth();
  line.rowSpace = _dialog->rowSpace;
  return DialogLineLayout::Build(buttons, line);
}

// Below each other, under the dialog. Returns the height of all.
float PopupDialogView::_BuildMenuButtons(float total) {
  auto count = static_cast<float>(_dialog->buttons.size());
  // -1 marks a gap that isn't chosen yet. The first button that yields an object sets it for the
  // whole menu.
  float gap = -1, sum = 0;
  for (const auto& button : _dialog->buttons) {
    Ref<SceneObject> object = button->Instantiate();
    if (!object) continue;
    object->SetParent(dialogMenuGo, SceneObject::Keep::Local);
    object->SetLocalScale({1, 1, 1});
    int height = button->GetObjectHeight();
    if (gap < 0) {
      // With a view of 1000, a dialog of 400 and three buttons of 100, each has 600 / 3 - 100 =
      // 100 to spare, which is then cut to the allowed padding. Too little room gives 0, and the
      // menu may pass the limit.
      float free = (static_cast<float>(_dialog->maxViewHeight) - total) / count - static_cast<float>(height);
      gap = std::clamp(free, 0.0f, static_cast<float>(_dialog->maxMenuButtonPadding));
    }
    // The position is a button's middle, so half its height goes before it and half after: with a
    // gap of 40 and a height of 100, the first two lie at -90 and -230.
    sum += gap + static_cast<float>(height / 2);
    object->SetLocalPosition({0, -sum, 0});
    sum += static_cast<float>(height / 2);
  }
  // The menu starts at the lower edge of the lifted dialog: for 400 and 200 that is 300 - 400 =
  // -100. `offsetY` is added here because `_MoveUp` leaves the menu out.
  dialogMenuGo->SetLocalPosition({0, (sum + total) / 2 - total + static_cast<float>(_dialog->offsetY), 0});
  return sum + total;
}

// Turns distances from the top edge into places around the middle: in a dialog of 400, content at
// -20 comes to 180. It must run once for each build, after the parts are placed.
void PopupDialogView::_SetHeight(float total) {
  float half = total / 2;
  dialogBgSprite->SetSize(_dialog->width, static_cast<int>(total));
  if (dialogCloseBtn) {
    Ref<SceneObject> close = dialogCloseBtn->Object();
    auto height = static_cast<float>(PsdUITools::GetUnKnownObjectHeight(close, true));
    // A button 60 high, still at y 0 in a dialog of 400, comes to 200 - 30 + 30 = 200, level with
    // the top edge.
    SetY(close, half + close->LocalPosition().y - height / 2 + 30);
  }
  SetY(dialogTitle->Object(), half - static_cast<float>(_dialog->titleTopOffset));
  for (const Ref<SceneObject>& part : {dialogContentS->Object(), dialogButtonsT})
    SetY(part, half + part->LocalPosition().y);
}

void PopupDialogView::_MoveUp(float by) {
  if (by == 0) return;
  for (SceneObject* child : Object()->Children())
    if (child != dialogMaskGo.Get() && child != dialogMenuGo.Get())
      SetY(child, child->LocalPosition().y + by);
}

void PopupDialogView::SetRenderEX(bool above) {
  Object()->GetComponent<engine::Panel>()->SetOwnQueueNumber(above ? std::optional(AboveUsualQueues)
                                                                   : std::nullopt);
}

// ---- its life

void PopupDialogView::OnUpdate() {
  _second += engine::Time::Delta();
  if (_second < 1) return;
  // Subtracting keeps the remainder, so the countdown doesn't fall behind by a part of a frame at
  // each step. After a long frame, the following updates catch up one step at a time.
  _second -= 1;
  // Only a dialog with this one title counts down here; other countdown buttons keep the number
  // first shown.
  if (!_dialog || !_dialog->countdownButton || _dialog->title != MaintenanceTitle) return;
  DialogButton& button = *_dialog->countdownButton;
  if (button.countdown <= 0) return;
  --button.countdown;
  button.ShowCountdown();
}

bool PopupDialogView::OnBackButtonEvent() {
  // The screen beneath must not go back instead.
  if (_dialog->isBackDisabled || _InternalIsInExitingStates()) return true;
  _dialog->onBackAction();
  CV::ViewController::GetInstance()->PopView(this);
  return true;
}

Routine PopupDialogView::OnTransitionIn() {
  TransitionShortcutExtensions::Fade(dialogMaskGo, 0, UIColorLayer::overlayDefaultColor.a, 0.15f);
  Object()->SetLocalScale({0.5f, 0.5f, 1});
  TransitionShortcutExtensions::FadePanel(Object(), 0.01f, 1, 0.15f);
  // Only the scaling is awaited, as it lasts twice as long as the fades. `OutBack` goes a little
  // beyond full size before it settles.
  co_await engine::Tween::Scale(Object(), {1, 1, 1}, 0.3f)->SetEase(engine::Ease::OutBack);
}

Routine PopupDialogView::OnTransitionOut() {
  // A panel that is already invisible just waits. The fades of this view stop at 0.01, above this
  // limit, so they don't lead here.
  if (Object()->GetComponent<engine::Panel>()->Alpha() <= 0.001f) {
    co_await engine::Seconds(0.6);
    co_return;
  }
  TransitionShortcutExtensions::Fade(dialogMaskGo, UIColorLayer::overlayDefaultColor.a, 0, 0.15f);
  TransitionShortcutExtensions::FadePanel(Object(), 1, 0.01f, 0.15f, 0.15f);
  co_await engine::Tween::Scale(Object(), {0.5f, 0.5f, 1}, 0.3f)->SetEase(engine::Ease::InBack);
}

void PopupDialogView::OnExit() {
  BaseView::OnExit();
  _dialog->leavingAction();
}

void PopupDialogView::OnExitDidFinish() {
  // `_dialog` is emptied before the action runs, so the action may already build another dialog in
  // this view, and a second call does nothing. The exchanged pointer keeps the old dialog alive
  // meanwhile.
  if (_dialog) std::exchange(_dialog, nullptr)->dismissedAction();
}

// One that a full screen covers goes with the screens around it, without a way out of its own.
void PopupDialogView::Cleanup() {
  BaseView::Cleanup();
  // After an ordinary exit `_dialog` is already empty, which keeps its actions from running again.
  if (!_dialog) return;
  OnExit();
  OnExitDidFinish();
}
