#pragma once

#include "guild/GuildRecords.h"
#include "guild/screens/GuildPopup.h"

class GuildEmblemItem;
class GuildMemberItemLong;

// One of the player's guilds, the option "guild", with its members and all that the player's level allows.
class GuildDetailView : public GuildPopup {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void BecomeFront() override { _ShowGuild(); }
  void OnClickButton(Thing button) override;

 private:
  engine::Ref<GuildMemberItemLong> _BuildRow();
  engine::Ref<engine::Button> _MakeRowButton(const std::string& layer);
  void _ShowGuild();
  void _Open(const char* view);
  void _CallQuitGuild();
  void _CallChangeLevel(const Guild::GuildMember& member, int32_t step);
  void _CallKickMember(const Guild::GuildMember& member);

  engine::Ref<GuildEmblemItem> _emblemIcon;
  engine::Ref<SimpleListPrefab> _memberListView;
  Thing _btnJudge, _btnSetting;
  std::shared_ptr<Guild::UserGuild> _userGuild;
  bool _toTop = true;  // the list keeps its place when only a dialog was open
};
