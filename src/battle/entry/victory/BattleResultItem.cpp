/*
 * Looks up the row's widgets by name when it starts; afterwards callers switch the box between
 * closed and open and set what a tap does.
 */
#include "battle/entry/victory/BattleResultItem.h"

#include "ui/icon/CardIcon.h"

DESCRIBE(BattleResultItem, engine::Component)

void BattleResultItem::OnStarted() {
  username = Object()->Find("TXT_NAME")->GetComponent<engine::Label>();
  username->SetMarks(false);
  player = Object()->Find("1P")->GetComponent<engine::Label>();
  closeTreasure = Object()->Find("BTN_TREASURE_CLOSE")->GetComponent<engine::Button>();
  // White leaves the picture's colours as they are, so a disabled box doesn't look greyed out.
  closeTreasure->SetColor(engine::Button::State::Disabled, {1, 1, 1, 1});
  openTreasure = Object()->Find("IMG_TREASURE_OPEN")->GetComponent<engine::SpriteWidget>();
  if (auto icon = Object()->Find("CardIcon")) cardIcon = icon->GetComponent<CardIcon>();
}

void BattleResultItem::ShowReward(bool show, bool isOpen) {
  openTreasure->Object()->SetActive(show && isOpen);
  closeTreasure->Object()->SetActive(show && !isOpen);
}

void BattleResultItem::EnableCloseBtn(bool enable) {
  closeTreasure->SetEnabled(enable);
}

void BattleResultItem::SetCallback(engine::Action<> action) {
  // Without clearing, a row set up again would run its earlier actions too.
  closeTreasure->onClick.Clear();
  closeTreasure->onClick.Add([action = std::move(action)](engine::Ref<engine::SceneObject>) { action(); });
}
