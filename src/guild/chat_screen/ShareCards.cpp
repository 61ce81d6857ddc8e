/*
 * Fills the chat's cards from a record, again and again as rows are reused, so each Setup also has
 * to undo what the last record left. The base class finds widgets by name, wires the button and
 * words the age of a message; lines and invitations ask for that age in OnUpdate, so it keeps up
 * while they are visible. The invitation card has two entries: SetupDropDown works from the record
 * alone, and Setup adds what only a row can supply.
 */
#include "guild/chat_screen/ShareCards.h"

#include <algorithm>
#include <cctype>
#include <utility>

#include "app/state/GameStateController.h"
#include "data/player/UserProfileController.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"
#include "foundation/text/Locale.h"
#include "guild/chat/GuildShareItemInfo.h"
#include "guild/chat_screen/GuildShareItem.h"
#include "ui/DialogController.h"

using engine::Label;
using engine::Ref;
using engine::SceneObject;
using engine::SpriteWidget;

DESCRIBE(GuildShareCard, engine::Component)
DESCRIBE(GuildChatItem, GuildShareCard)
DESCRIBE(GuildFindGasItem, GuildShareCard)
DESCRIBE(GuildFindWingmanItem, GuildShareCard)

// ---- All cards

Ref<Label> GuildShareCard::_Label(std::string_view name) const {
  // Names leave out the card's own prefix: the layout's JOIN_LEVEL_TXT_NAME is LEVEL_TXT_NAME
  // here. The object and its component have to exist, as neither is checked.
  return Object()->Find(name)->GetComponent<Label>();
}

Ref<SpriteWidget> GuildShareCard::_Sprite(std::string_view name) const {
  return Object()->Find(name)->GetComponent<SpriteWidget>();
}

void GuildShareCard::_SetButton(const char* name, bool isOn, const char* textKey) const {
  const Ref<engine::Button> button = Object()->Find(name)->GetComponent<engine::Button>();
  button->fadeSeconds = 0;  // it may have shown another card a moment ago
  button->SetEnabled(isOn);
  button->Object()->GetComponentBelow<Label>(true)->SetText(Common::Locale::Get(textKey));
}

void GuildShareCard::_Wire(const char* buttonName, engine::Action<> clickCallBack) const {
  const Ref<engine::Button> button = Object()->Find(buttonName)->GetComponent<engine::Button>();
  // Without this, every reuse would add one more handler, and a single press would run them all.
  button->onClick.Clear();
  button->onClick.Add(std::move(clickCallBack));
}

void GuildShareCard::_SetTime(int32_t time) {
  _chatTime = time;
  // Forgetting the last age forces the text to be written, even if the new record is just as old
  // as the one before.
  _lastTime = {};
  _ShowTime();
}

void GuildShareCard::_ShowTime() {
  if (std::string text; CheckAndGetSinceTime(&text)) _Label("TXT_TIME")->SetText(std::move(text));
}

bool GuildShareCard::CheckAndGetSinceTime(std::string* timeText) {
  static constexpr std::pair<const char*, int32_t> Units[] = {
      {"LABEL_LAST_LOGIN_DAY", 86400}, {"LABEL_LAST_LOGIN_HOUR", 3600}, {"LABEL_LAST_LOGIN_MINUTE", 60}};
  // A card filled only through SetupDropDown has no time, so its OnUpdate leaves the label alone.
  if (!_chatTime) return false;
  // A time that lies ahead of the server's clock counts as 0 seconds ago.
  const int32_t elapsed = std::max(0, Common::ServerTime::UnixTimestampNow() - CV::Timestamp(*_chatTime));
  // Only days and hours are searched; if neither fits, the result is the end of that range, which
  // is the entry for minutes. 90000 seconds give 1 day, 7300 give 2 hours and 59 give 0 minutes.
  const auto* unit =
      std::find_if(Units, Units + 2, [&](const auto& large) { return elapsed >= large.second; });
  const std::pair now(unit->first, elapsed / unit->second);
  // The new age is stored and compared with the old one in a single step. The texts are compared
  // as pointers, which works because they come from the same static table.
  if (std::exchange(_lastTime, now) == now) return false;
  *timeText = Common::Locale::Get(now.first, "@NUM", now.second);
  return true;
}

// ---- A line

void GuildChatItem::Setup(const GuildShareItem& parentItem, bool /*isPlayer*/, Text userName, Text detail,
                          int32_t time) {
  constexpr int Margin = 28;  // around the text: the bubble's top border
  constexpr int TagWithoutName = 132;
  constexpr float TimeAboveEnd = 17;
  parentItem.SetupMemberLevelUILabel(_Label("TXT_MEMBERLEVEL"));
  const Ref<Label> name = _Label("TXT_PLAYERNAME");
  name->SetText(userName);
  // The name has to be set first, since its printed width is measured here: 80 gives a tag of 132
  // + 80 = 212.
  _Sprite("IMG_TAG")->SetWidth(TagWithoutName + static_cast<int>(name->PrintedSize().x));
  _SetTime(time);

  const Ref<Label> text = _Label("TXT_DETAIL");
  const Ref<SpriteWidget> bubble = _Sprite("IMG_BG");
  text->SetText(detail);
  // The label has grown with its text by now. A height of 60 with a line spacing of 6 gives a
  // bubble of 60 + 56 - 6 = 110.
  const int height = text->Height() + 2 * Margin - text->LineSpacing();
  bubble->SetHeight(height);
  const Ref<SceneObject> clock = Object()->Find("TXT_TIME");
  // The bubble hangs from its top, so its lower end is its y minus its height. With y 0 and height
  // 110 that is -110, and the time stands at -93.
  const float end = bubble->Object()->LocalPosition().y - static_cast<float>(height);
  clock->SetLocalPosition({clock->LocalPosition().x, end + TimeAboveEnd});
}

// ---- A request for air

void GuildFindGasItem::Setup(const GuildShareItem& parentItem, Text userName, Text gasChargeCount, Text hint,
                             bool isClicked, engine::Action<> clickCallBack) {
  parentItem.SetupMemberLevelUILabel(_Label("TXT_MEMBERLEVEL"));
  _Label("TXT_PLAYERNAME")->SetText(userName);
  _Label("CHARGECOUNT_TXT_COUNT")->SetText(gasChargeCount);
  _Label("TXT_REQUEST")->SetText(hint);
  _Wire("BTN_CHARGE", std::move(clickCallBack));
  // The player's own request is tested first: its button is off but keeps the usual caption, while
  // a request that was clicked gets a different one.
  if (parentItem.infoData().UID == UserProfileController::GetInstance()->localProfile()->uid)
    _SetButton("BTN_CHARGE", false, "UI_E03_5");
  else if (isClicked)
    SetButtonDisable();
  else
    SetButtonEnable();
}

// ---- An invitation

void GuildFindWingmanItem::Setup(const GuildShareItem& parentItem, engine::Action<> clickCallBack) {
  // This clears the labels for the level and the time, so both have to be filled after it.
  SetupDropDown(parentItem.infoData(), std::move(clickCallBack));
  parentItem.SetupMemberLevelUILabel(_Label("TXT_MEMBERLEVEL"));
  _SetTime(parentItem.infoData().Created_Time);
}

void GuildFindWingmanItem::SetupDropDown(const GuildShareItemInfo& info, engine::Action<> clickCallBack) {
  constexpr int OneLine = 30, LowPlate = 41, HighPlate = 51;
  _Label("TXT_MEMBERLEVEL")->SetText("");
  _Label("TXT_TIME")->SetText("");
  _Label("TXT_PLAYERNAME")->SetText(info.UserName);
  const Ref<Label> floor = _Label("LEVEL_TXT_NAME");
  floor->SetMaxLines(2);
  floor->SetText(info.Join_LevelName);
  // A name that wraps makes the label higher than one line's 30, and the plate goes from 41 to 51.
  _Sprite("LEVEL_IMG_BG")->SetHeight(floor->Height() > OneLine ? HighPlate : LowPlate);
  _ShowDifficulty(info.Join_LevelRank);
  SetSuggestSkill_1("none", info.Join_SuggetsSkill_IsGold_1);
  SetSuggestSkill_2("none", info.Join_SuggetsSkill_IsGold_2);
  _Wire("BTN_JOIN", std::move(clickCallBack));
  if (info.IsClicked)
    SetButtonDisable();
  else
    SetButtonEnable();
}

// Another game has sent it, and there is room for two digits.
void GuildFindWingmanItem::_ShowDifficulty(int32_t difficulty) {
  constexpr float Y = -81;
  // 150 is shown as 99 and -3 as 0. For 42 both digits appear, with the ones at x 82 and the star
  // at 107; for 7 the tens are hidden, and the other two move left to 69 and 94.
  const int32_t shown = std::clamp(difficulty, 0, 99);
  const bool hasTens = shown > 9;
  const Ref<SpriteWidget> tens = _Sprite("IMG_LEVELRANK2"), ones = _Sprite("IMG_LEVELRANK");
  tens->Object()->SetActive(hasTens);
  tens->SetSprite("STAGE_DIFFICULT_" + std::to_string(shown / 10));
  ones->SetSprite("STAGE_DIFFICULT_" + std::to_string(shown % 10));
  ones->Object()->SetLocalPosition({hasTens ? 82.0f : 69.0f, Y});
  Object()->Find("IMG_LEVELRANKSTAR")->SetLocalPosition({hasTens ? 107.0f : 94.0f, Y});
}

void GuildFindWingmanItem::_SetSuggestSkill(Text slot, Text skillName, bool isGold) {
  const bool isNone = skillName == "none";
  // The number in the plate's name tells plain from gold and not the slot: a gold skill in slot 1
  // gets JOIN_IMG_SUGGESTSKILL_2.
  const char* plate = isGold ? "JOIN_IMG_SUGGESTSKILL_2" : "JOIN_IMG_SUGGESTSKILL_1";
  _Sprite("IMG_SUGGESTSKILL_" + slot)->SetSprite(isNone ? "" : plate);
  _Label("TXT_SUGGESTSKILL_" + slot)->SetText(isNone ? " " : skillName);
}

static std::string RoomKeyOf(const GuildShareItemInfo& info) {
  std::string roomKey = info.Join_RoomKey;
  // The cast to unsigned char is needed because toupper is undefined for negative values, which a
  // plain char can have.
  for (char& sign : roomKey) sign = static_cast<char>(std::toupper(static_cast<unsigned char>(sign)));
  return roomKey;
}

void GuildFindWingmanItem::JoinBattle(const GuildShareItemInfo& info) {
  auto* states = CV::GameStateController::GetInstance();
  const IGameState::State caller =
      states->currentState() ? states->currentState()->state : IGameState::State::Any;
  states->RunState(IGameState::State::AdventureMainState,
                   {{StateOptions::CALLER_STATE, caller}, {"MODE", "MP"}, {"RoomId", RoomKeyOf(info)}});
  TellRoomCode(info);
}

void GuildFindWingmanItem::TellRoomCode(const GuildShareItemInfo& info) {
  const std::string roomKey = RoomKeyOf(info);
  // With an empty key there is no code to tell, so the dialog is left out; JoinBattle has changed
  // the state all the same.
  if (!roomKey.empty())
    DialogController::Show("UI_D09_01", Common::Locale::Get("GUILD_JOIN_BY_CODE", "@CODE", roomKey));
}
