#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <utility>

#include "engine/scene/SceneObject.h"

class GuildShareItem;
struct GuildShareItemInfo;
namespace engine {
class Label;
class SpriteWidget;
}  // namespace engine

// What the cards of the chat have in common. Each stands on a copy that `GuildPsdShareItemLoader` has made,
// and is filled again and again.
class GuildShareCard : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  using Text = const std::string&;

  // How long ago it was sent: minutes, hours or days. False while that is what it told last.
  bool CheckAndGetSinceTime(std::string* timeText);

 protected:
  engine::Ref<engine::Label> _Label(std::string_view name) const;
  engine::Ref<engine::SpriteWidget> _Sprite(std::string_view name) const;
  void _SetButton(const char* name, bool isOn, const char* textKey) const;
  void _Wire(const char* buttonName, engine::Action<> clickCallBack) const;
  void _SetTime(int32_t time);
  void _ShowTime();

 private:
  std::optional<int32_t> _chatTime;
  std::pair<const char*, int32_t> _lastTime;  // its unit's text, and its number
};

// The bubble of a line.
class GuildChatItem : public GuildShareCard {
 public:
  static const engine::ClassInfo& Class();
  void Setup(const GuildShareItem& parentItem, bool isPlayer, Text userName, Text detail, int32_t time);
  void OnUpdate() override { _ShowTime(); }
};

// A request for air.
class GuildFindGasItem : public GuildShareCard {
 public:
  static const engine::ClassInfo& Class();
  void Setup(const GuildShareItem& parentItem, Text userName, Text gasChargeCount, Text hint, bool isClicked,
             engine::Action<> clickCallBack);
  void SetButtonDisable() { _SetButton("BTN_CHARGE", false, "UI_E03_4"); }
  void SetButtonEnable() { _SetButton("BTN_CHARGE", true, "UI_E03_5"); }
};

// An invitation to a battle, in the chat or on the banner.
class GuildFindWingmanItem : public GuildShareCard {
 public:
  static const engine::ClassInfo& Class();
  void Setup(const GuildShareItem& parentItem, engine::Action<> clickCallBack);
  // Without the sender's level and the time.
  void SetupDropDown(const GuildShareItemInfo& info, engine::Action<> clickCallBack);
  void OnUpdate() override { _ShowTime(); }
  // "none" leaves the place empty.
  void SetSuggestSkill_1(Text skillName, bool isGold) { _SetSuggestSkill("1", skillName, isGold); }
  void SetSuggestSkill_2(Text skillName, bool isGold) { _SetSuggestSkill("2", skillName, isGold); }
  void SetButtonDisable() { _SetButton("BTN_JOIN", false, "UI_E01_32"); }
  void SetButtonEnable() { _SetButton("BTN_JOIN", true, "UI_E01_32"); }

  // What its button does, wherever the card stands.
  static void JoinBattle(const GuildShareItemInfo& info);
  // Players meet by the room's code: a dialog says it, and where to enter it.
  static void TellRoomCode(const GuildShareItemInfo& info);

 private:
  void _ShowDifficulty(int32_t difficulty);
  void _SetSuggestSkill(Text slot, Text skillName, bool isGold);
};
