/*
 * Turns a list row into the card that its record asks for. ItemCreate picks the card's class by
 * the record's type, _ShowOnly finds or makes that card below the row, and the card's own Setup
 * fills it. Presses come back to _OnShareItemButtonClick, which joins a battle or sends air.
 */
#include "guild/chat_screen/GuildShareItem.h"

#include "data/game/GameConst.h"
#include "foundation/text/Locale.h"
#include "guild/GuildLogic.h"
#include "guild/GuildShortcutExtensions.h"
#include "guild/chat/GuildChatController.h"
#include "guild/chat/GuildShareItemInfo.h"
#include "guild/chat_screen/GuildChatView.h"
#include "guild/chat_screen/GuildPsdShareItemLoader.h"
#include "guild/chat_screen/ShareCards.h"
#include "server/AskServer.h"

using Common::Locale;
using engine::Ref;
using engine::SceneObject;

DESCRIBE(GuildShareItem, SimpleOptionItem)

namespace {

// This knows nothing of the row, which may show another record or be gone by the time the answer
// comes. For the same reason the view is looked up afresh.
void OnAirSent() {
  GuildChatController::GetInstance()->ForceUpdateAirRequestInfo();
  if (const Ref<GuildChatView> view = GuildChatView::Find()) view->UpdateGasCountHint();
}

}  // namespace

// Each copy is named after its part, so Find meets it again and a row makes each part only once; x
// counts only that first time. The part has to be a name that the loader knows, since its result
// is used unchecked.
template <class Card>
Ref<Card> GuildShareItem::_ShowOnly(const char* part, float x) {
  Ref<SceneObject> card = Object()->Find(part);
  if (!card) {
    card = GuildPsdShareItemLoader::GetInstance()->CreateShareItem(part);
    card->AddComponent<Card>();
    card->SetParent(Object(), SceneObject::Keep::Local);
    card->SetLocalPosition({x, 0});
    // A finger on its button can pull the list too.
    if (const auto area = card->GetComponentBelow<engine::TouchArea>())
      area->Object()->AddComponent<engine::DragScroll>();
  }
  for (SceneObject* other : Object()->Children()) other->SetActive(other == card.Get());
  return card->GetComponent<Card>();
}

void GuildShareItem::ItemCreate(const engine::Value& data) {
  // This has to be set before any Setup, because the cards read the record back through the row.
  _infoData = *data.Get<GuildShareItemInfo::Ptr>();
  const GuildShareItemInfo& info = *_infoData;
  const engine::Action<> onClick(this, &GuildShareItem::_OnShareItemButtonClick);
  switch (info.ItemType) {
    case GuildShareItemType::FindWingman:
      return _ShowOnly<GuildFindWingmanItem>("JOIN")->Setup(*this, onClick);
    case GuildShareItemType::Gas:
      return _ShowOnly<GuildFindGasItem>("GAS")->Setup(
          *this, info.UserName,
          Locale::Get("UI_E03_3", "@NUM", info.Gas_CurrCount, "@TOTAL", info.Gas_RequestCount),
          Locale::Get("UI_E03_2"), info.IsClicked, onClick);
    case GuildShareItemType::Cheat_Player:
      return _ShowOnly<GuildChatItem>("CHEAT_PLAYER", -10)
          ->Setup(*this, true, info.UserName, info.Chat_Detail, info.Created_Time);
    case GuildShareItemType::Cheat_Other:
      return _ShowOnly<GuildChatItem>("CHEAT_OTHER")
          ->Setup(*this, false, info.UserName, info.Chat_Detail, info.Created_Time);
    case GuildShareItemType::Count:
      return;
  }
}

void GuildShareItem::SetupMemberLevelUILabel(Ref<engine::Label> label) const {
  // System messages have no member's level to show, so they get a fixed text in the leader's
  // colour.
  if (_infoData->UID != Game::Const::GuildChat::SystemMessageUid)
    return Guild::ShortcutExtensions::ShowLevel(label, _infoData->MemberLevel);
  Guild::ShortcutExtensions::SetColorAsLeader(label);
  label->SetText(Locale::Get("UI_J01_2"));
}

// The button is off at once, and follows the request when that has been answered or won't be.
void GuildShareItem::_OnShareItemButtonClick() {
  if (_infoData->ItemType == GuildShareItemType::FindWingman)
    return GuildFindWingmanItem::JoinBattle(*_infoData);
  // The flag lives in the shared record and keeps the button off when the row is filled again; the
  // call below changes the button that is visible now.
  _infoData->IsClicked = true;
  Object()->GetComponentBelow<GuildFindGasItem>()->SetButtonDisable();
  // The uid is captured by value, as the row's record may have changed before the request runs.
  AskServer([uid = _infoData->UID](
                const engine::Action<>& then) { Guild::GuildLogic::GetInstance()->SendAir(uid, then); },
            &OnAirSent, &OnAirSent);
}
