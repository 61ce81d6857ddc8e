/*
 * Shows one guild's chat as a list of cards with an input line, filters and a counter of open air
 * requests. Init builds the widgets, and Reset binds them to the guild in the given slot and
 * listens to the chat controller. New messages, filter buttons, focus and coming to the front all
 * lead to SetupItemDatas, which fetches the records, filters them and compares them with
 * _shownCards to choose between adding rows and refilling the list. Since the controller holds
 * listeners into this view, OnLeave has to take them off again.
 */
#include "guild/chat_screen/GuildChatView.h"

#include <algorithm>
#include <utility>

#include "app/sound/SoundManager.h"
#include "app/view/ViewController.h"
#include "data/player/UserProfileController.h"
#include "engine/widgets/InputField.h"
#include "foundation/system/Debug.h"
#include "foundation/text/Locale.h"
#include "guild/GuildController.h"
#include "guild/GuildLogic.h"
#include "guild/chat/GuildChatController.h"
#include "guild/chat/GuildShareItemInfo.h"
#include "guild/chat_screen/GuildShareItem.h"
#include "ui/PsdUITools.h"
#include "ui/SharedComponents.h"
#include "ui/ShortcutExtensions.h"
#include "ui/layout/ScreenLayout.h"
#include "ui/list/SimpleListPrefab.h"

using engine::Color;
using engine::Ref;
using engine::SceneObject;

DESCRIBE(GuildChatView, BaseView)

namespace {

// Each kind has a bit of its own, so _filter can hold any mix of them. Its starting value 7 is 1 +
// 2 + 4, which shows all three.
constexpr int32_t ShowsLines = 1, ShowsAirRequests = 2, ShowsInvitations = 4;
constexpr std::pair<const char*, int32_t> FilterButtons[] = {{"BTN_FILTER_CHEAT", ShowsLines},
                                                             {"BTN_FILTER_CHARGE", ShowsAirRequests},
                                                             {"BTN_FILTER_JOIN", ShowsInvitations}};
constexpr Color Grey(0.5f, 0.5f, 0.5f);
constexpr int LongestLine = 60;

// A request that has all its air is never shown.
int32_t FilterOf(const GuildShareItemInfo& card) {
  if (card.ItemType == GuildShareItemType::FindWingman) return ShowsInvitations;
  // Whatever is neither an invitation nor a request counts as a line, so the player's own lines
  // and those of others share one filter.
  if (card.ItemType != GuildShareItemType::Gas) return ShowsLines;
  // A request with 3 of 5 gives 2. One with 5 of 5 gives 0, which has no bit in common with any
  // filter, so _FilterListData drops it.
  return card.Gas_CurrCount != card.Gas_RequestCount ? ShowsAirRequests : 0;
}

// The text is taken by value because the replacement changes it. SendChat still sends what was
// typed, wide spaces included.
bool IsBlank(std::string text) {
  Common::Locale::ReplaceAll(&text, "\u3000", " ");  // the space of Japanese keyboards
  return TrimSpace(text).empty();
}

}  // namespace

Ref<GuildChatView> GuildChatView::Find() {
  return CV::ViewController::GetInstance()->GetView("GuildChatView").As<GuildChatView>();
}

// ---- Building

void GuildChatView::Init() {
  // The guild's home lies around it, with the footer.
  isOpaqueFullscreen = false;
  engine::Destroy(Object()->GetComponent<engine::TouchArea>());

  ScreenLayout layout("UI_E02");
  layout.Build(Object(), {"CHEAT_PANEL", "CHEAT_PANEL_DISPLAYFILTER", "CHEAT_PANEL_CHARGE_HINT"});
  layout.Label("CHEAT_PANEL_DISPLAYFILTER_TXT_DISPLAY")->SetText("顯示");
  for (const auto& [name, bit] : FilterButtons) {
    const Ref<engine::Button> button = layout[std::string("CHEAT_PANEL_DISPLAYFILTER_") + name]->uiButton;
    for (auto state : {engine::Button::State::Hover, engine::Button::State::Pressed})
      button->SetColor(state, Color::White);
  }

  _chargeHintObj = layout.Layer("CHEAT_PANEL_CHARGE_HINT");
  _txtChargeHintCount = layout.Label("CHEAT_PANEL_CHARGE_HINT_TEXT_COUNT");
  _txtChargeHintCount->SetEffectColor(Color::FromBytes(190, 50, 50));
  const PsdUIRectInfo& place = layout.Rect("CHEAT_PANEL_REF_BTN_CHARGE");
  // The depth is one less than that of the hint's circle, so the counter is drawn over the button.
  const Ref<SceneObject> airButton = CV::SharedComponents::ShareGameObject(
      layout.Layer("CHEAT_PANEL"), place.GetPos(0),
      layout["CHEAT_PANEL_CHARGE_HINT_IMG_CIRCLE"]->uiSprite->Depth() - 1, "BTN_CHARGELISE",
      DialogButton::ButtonType::smallBlue, "UI_E03_1");
  const auto sprite = airButton->GetComponent<engine::SpriteWidget>();
  const auto caption = airButton->GetComponentBelow<engine::Label>();
  sprite->SetKind(engine::SpriteShape::Kind::Sliced);
  // This has to come before the sprite is resized, as it needs the old width. With a place of 200,
  // a sprite of 160 and a caption of 120, the caption becomes 120 + 200 - 160 = 160; afterwards
  // the difference would be 0.
  caption->SetWidth(caption->Width() + static_cast<int>(place.width()) - sprite->Width());
  sprite->SetWidth(static_cast<int>(place.width()));

  _CreateChatInput(layout);
  _CreateList(layout);
}

void GuildChatView::_CreateChatInput(const ScreenLayout& layout) {
  const Ref<SceneObject> box = layout.Layer("CHEAT_PANEL_IMG_INPUT");
  box->SetName("Chat_Input");
  box->AddComponent<engine::TouchArea>();
  _chatInput = box->AddComponent<engine::InputField>();
  _chatInput->label = layout.Label("CHEAT_PANEL_TXT_INPUT");
  _chatInput->SetLimit(LongestLine);
  _chatInput->SetPlaceholder(Common::Locale::Get("UI_E02_1"));
  // Submitting the field is what leads to SendChat; OnClickButton has no case for it.
  _chatInput->onSubmit.Add(engine::Action<>(this, &GuildChatView::SendChat));
}

void GuildChatView::_CreateList(const ScreenLayout& layout) {
  constexpr int Sides = 60;
  // Y grows upwards, so the height is the top minus the bottom. Corners at (-300, 400) and (300,
  // -200) give a list 600 - 60 = 540 wide and 600 high, centred on (0, 100).
  const engine::Vector3 from = layout.Place("CHEAT_PANEL_REF_AREA_TOPLEFT"),
                        to = layout.Place("CHEAT_PANEL_REF_AREA_BUTTOMRIGHT");
  const Ref<SceneObject> row = PsdUITools::CreateUIGameObject("ShareItemPrefab");
  _simpleList =
      SimpleListPrefab::CreatePrefab(static_cast<int>(to.x - from.x) - Sides, static_cast<int>(from.y - to.y),
                                     row->AddComponent<GuildShareItem>(), Cards(), nullptr);
  _simpleList->Object()->SetParent(Object(), SceneObject::Keep::Local);
  _simpleList->Object()->SetLocalPosition((from + to) / 2);
  // The row only served as the pattern for the list's rows, so it goes once CreatePrefab has used
  // it.
  engine::Destroy(row);
}

// ---- Coming and going

void GuildChatView::Reset(const CV::ViewOptions& options) {
  const auto chat = GuildChatController::GetInstance();
  chat->SetReceiveEventListener({this, &GuildChatView::OnReceiveSocketData});
  chat->SetReceiveAirRequestListener({this, &GuildChatView::UpdateGasCountHint});
  _guildIndex = options.Get<int32_t>("index");
  const auto guild = Guild::GuildController::GetInstance()->GetUserGuild(_guildIndex);
  // The exchange stores the new id and returns the old one. A half-typed line survives a return to
  // the same guild, but is cleared for another, so that it can't be sent to the wrong chat.
  // Without a guild in the slot the id is empty.
  const std::string before = std::exchange(_currGuildUid, guild ? guild->id : "");
  if (before != _currGuildUid) _chatInput->SetValue("");
  UpdateGasCountHint();
  SetupItemDatas();
}

void GuildChatView::BecomeFront() {
  // The hint below is first drawn from the requests known by now. Those that arrive later reach it
  // through the listener set in Reset.
  GuildChatController::GetInstance()->ForceUpdateAirRequestInfo();
  UpdateGasCountHint();
  SetupItemDatas();
  Guild::GuildLogic::GetInstance()->ResetReceivedGuildChatMessageCount();
}

void GuildChatView::OnLeave() {
  const auto chat = GuildChatController::GetInstance();
  // The controller is a singleton and outlasts the screen, while both listeners point to this
  // view.
  chat->SetReceiveEventListener(nullptr);
  chat->SetReceiveAirRequestListener(nullptr);
}

engine::Routine GuildChatView::OnTransitionIn() {
  SoundManager::GetInstance()->PlayRandomVO(VoiceOver::VO_Guild_3, VoiceOver::VO_Guild_4, 0, true);
  return _Slide(true);
}

engine::Routine GuildChatView::OnTransitionOut() {
  return _Slide(false);
}

engine::Routine GuildChatView::_Slide(bool in) {
  constexpr float Seconds = 0.3f, Aside = 100;
  // Both effects start before the wait and so run side by side. On the way in the panel goes from
  // x 100 to 0 while it fades from 0 to 1; on the way out both are reversed.
  CV::TransitionShortcutExtensions::FadePanel(Object(), in ? 0 : 1, in ? 1 : 0, Seconds);
  CV::TransitionShortcutExtensions::Move(Object(), {in ? Aside : 0, 0}, {in ? 0 : Aside, 0}, Seconds);
  co_await engine::Seconds(transitionDuration);
}

// ---- The cards

void GuildChatView::OnReceiveSocketData(std::string guildId) {
  // Messages of other guilds need no work here, because Reset reads the records afresh when it
  // turns to their guild.
  if (guildId == _currGuildUid) SetupItemDatas();
}

void GuildChatView::PlayMsgSFX(const std::string& guildId) const {
  if (guildId == _currGuildUid && _simpleList->Running())
    SoundManager::GetInstance()->PlaySoundEffect(SfxId::SE_3010);
}

void GuildChatView::UpdateGasCountHint() {
  const std::string& own = UserProfileController::GetInstance()->localProfile()->uid;
  // Of four requests, one the player's own and one already replied to, 2 are counted. At 0 the
  // whole hint is hidden.
  const auto count =
      std::ranges::count_if(Guild::GuildController::GetInstance()->GetAirRequests(),
                            [&](const auto& request) { return request->uid != own && !request->replied; });
  _chargeHintObj->SetActive(count > 0);
  _txtChargeHintCount->SetText(std::to_string(count));
}

// The vector is this function's own copy, so erasing from it leaves the controller's list alone.
// The records themselves stay shared.
GuildChatView::Cards GuildChatView::_FilterListData(Cards cards) const {
  std::erase_if(cards, [this](const auto& card) { return (FilterOf(*card) & _filter) == 0; });
  return cards;
}

void GuildChatView::SetupItemDatas() {
  // _shownCards stays as it was when this returns early, so the next call, for example from
  // OnFocusIn, still finds everything that is new.
  if (!_simpleList->Running()) return;
  Cards cards = _FilterListData(GuildChatController::GetInstance()->GetGuildChatInfo(_currGuildUid));
  // Where cards have only come at the end, the list keeps the heights that it has measured.
  const auto [lost, added] = std::ranges::mismatch(_shownCards, cards);
  // Cards are compared by pointer. If A B C are shown and A B C D come, the old ones are all
  // matched and only D is added. If B C D come, the first pair already differs and the list is
  // refilled, as it is when nothing was shown before.
  if (lost == _shownCards.end() && !_shownCards.empty()) {
    // The same pointer can hold changed content, such as a request's count, so the rows that stay
    // are drawn again too.
    _simpleList->QuickRefreshList();
    for (auto card = added; card != cards.end(); ++card) _simpleList->AddDataToBot(*card);
  } else {
    _simpleList->RefreshListWithData(cards, true);
  }
  _simpleList->GoToBot(false);
  // This comes last, since the loop above still walks through cards.
  _shownCards = std::move(cards);
}

// ---- What the player does

void GuildChatView::SendChat() {
  const auto chat = GuildChatController::GetInstance();
  // Both checks come before the field is cleared, so a line that can't be sent stays there for
  // another try.
  if (!chat->IsGuildHandlerConnected(_currGuildUid)) return Debug::Log("No connected, can't send message.");
  const std::string text = _chatInput->Value();
  if (IsBlank(text)) return;
  chat->SendMessageToGuild(_currGuildUid, text);
  _chatInput->SetValue("");
  _chatInput->DropFocus();
  PlayMsgSFX(_currGuildUid);
}

void GuildChatView::OnClickButton(Ref<SceneObject> button) {
  if (button->Name() == "BTN_CHARGELISE")
    return Guild::GuildLogic::GetInstance()->RequestAirList({this, &GuildChatView::_OpenAirList});
  for (const auto& [name, bit] : FilterButtons) {
    if (button->Name() != name) continue;
    // The bit is flipped: from 7, the button for air requests gives 5 and hides them, and a second
    // press gives 7 again.
    _filter ^= bit;
    button->GetComponent<engine::Widget>()->SetColor(_filter & bit ? Color::White : Grey);
    SetupItemDatas();
  }
}

void GuildChatView::_OpenAirList() {
  // The answer may come after the player has left the chat, and then no screen may be pushed over
  // the one that is open now.
  if (Running()) CV::ViewController::GetInstance()->PushView("GuildAirListView", {{"index", _guildIndex}});
}
