/*
 * Shows the loot of a dungeon as a view-only inventory with a single OK button. Open packs the
 * rewards and the zone ID into the view options, Reset unpacks them, and the list is drawn from
 * that copy. The button fades in after the inventory and out before it, and a tap on it takes the
 * zone ID along to the main adventure state.
 */
#include "screens/adventure/dungeon/DungeonRewardView.h"

#include "app/state/GameStateController.h"
#include "data/game/Content.h"
#include "foundation/text/Locale.h"
#include "ui/ShortcutExtensions.h"

using Animate = CV::TransitionShortcutExtensions;

DESCRIBE(DungeonRewardView, ItemInventoryView)

void DungeonRewardView::Open(int32_t zoneId, const Rewards& rewards) {
  CV::ViewController::GetInstance()->SwitchView("DungeonRewardView",
                                                {{"Title", Common::Locale::Get("UI_D07_S32")},
                                                 {"InventoryLayout", InventoryLayout::ViewOnly},
                                                 {"BackView", "AdventureMapView"},
                                                 {"REWARD", rewards},
                                                 {"ZONE_ID", zoneId}});
}

void DungeonRewardView::Init() {
  ItemInventoryView::Init();
  _okBtn = CV::SharedComponents::ShareGameObject(Object(), _layout.Rect("FRAME"), "BTN_ENTER",
                                                 DialogButton::ButtonType::BottomOK, "LABEL_OK", false);
  _okBtn->SetLocalPosition({15, -415, 0});
  // One step above the hint, so that the label can't cover the button.
  _okBtn->GetComponent<engine::Widget>()->SetDepth(_hintLbl->Depth() + 1);
  _hintLbl->SetText(Common::Locale::Get("UI_D07_S34"));
}

void DungeonRewardView::Reset(const CV::ViewOptions& options) {
  // Stored ahead of the base Reset, so that _UpdateCardList finds the new rewards should it be
  // called from there.
  _rewardList = options.Get<Rewards>("REWARD");
  _zoneId = options.Get<int32_t>("ZONE_ID", -1);
  // Keeps the button unseen while the inventory comes in; OnTransitionIn fades it up afterwards.
  _okBtn->GetComponent<engine::Widget>()->SetAlpha(0);
  ItemInventoryView::Reset(options);
  _titleLbl->SetText(titleBarOptions.title);
}

engine::Routine DungeonRewardView::OnTransitionIn() {
  co_await ItemInventoryView::OnTransitionIn();
  co_await Animate::FadeTo(_okBtn, 1, 0.3f);
}

engine::Routine DungeonRewardView::OnTransitionOut() {
  co_await Animate::FadeTo(_okBtn, 0, 0.3f);
  co_await ItemInventoryView::OnTransitionOut();
}

void DungeonRewardView::OnClickButton(engine::Ref<engine::SceneObject> button) {
  if (button == _okBtn)
    CV::GameStateController::GetInstance()->RunState(IGameState::State::AdventureMainState,
                                                     {{"ZONE_ID", _zoneId}});
}
