#pragma once

#include "guild/screens/GuildForm.h"
#include "guild/screens/GuildPopup.h"

// The two windows of a guild's officers. Each takes the option "userGuild".

// Those who want to join, to be accepted or refused one by one.
class GuildApplyMemberListView : public GuildPopup {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnClickButton(Thing button) override;

 private:
  void _UpdateMemberList(bool toTop) const;

  engine::Ref<SimpleListPrefab> _memberListView;
  std::string _guildId;
};

// Everything of a guild that can be changed, which its name can't. It stays open until the server accepts it.
class GuildSettingView : public GuildPopup, public GuildForm {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  void Reset(const CV::ViewOptions& options) override;
  void OnClickButton(Thing button) override;

 private:
  void _OnChanged();

  std::shared_ptr<Guild::UserGuild> _userGuild;
};
