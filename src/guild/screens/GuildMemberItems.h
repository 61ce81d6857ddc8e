#pragma once

#include "engine/widgets/Button.h"
#include "engine/widgets/Label.h"
#include "engine/widgets/SpriteWidget.h"
#include "guild/GuildRecords.h"
#include "ui/list/SimpleListPrefab.h"

struct GuildMemberItemData {
  engine::Ref<SimpleListPrefab> parent;
  std::shared_ptr<Guild::GuildMember> member, user;  // of the row, and the player
  int32_t index = 0;
  bool openLong = false;
};

// A member of a guild. If the player may do something to that one, a tap opens the row, with the buttons for
// it.
class GuildMemberItemLong : public SimpleOptionItem {
 public:
  static const engine::ClassInfo& Class();

  void ItemCreate(const engine::Value& data) override;
  void Setup(std::shared_ptr<GuildMemberItemData> info);
  void OnClick();
  const std::shared_ptr<Guild::GuildMember>& memberInfo() const { return _info->member; }

  engine::Ref<engine::Label> txtUid, txtLastLogin, txtMemberLevel, txtName, txtCharge;
  engine::Ref<engine::SpriteWidget> rankIcon;
  engine::Ref<engine::Button> btnLong, btnShort;  // its two backgrounds
  engine::Ref<engine::SceneObject> btnKick, btnUpgrade, btnDowngrade;

 private:
  void _SetLong(bool isLong) const;

  std::shared_ptr<GuildMemberItemData> _info;
};

// An applicant.
class GuildMemberItemShort : public SimpleOptionItem {
 public:
  static const engine::ClassInfo& Class();

  void ItemCreate(const engine::Value& data) override;
  void Setup(std::shared_ptr<Guild::GuildApplicant> info);
  const std::shared_ptr<Guild::GuildApplicant>& memberInfo() const { return _member; }
  static std::string SinceTime(CV::Timestamp sinceTime);

  engine::Ref<engine::Label> txtUid, txtLastLogin, txtName;

 private:
  std::shared_ptr<Guild::GuildApplicant> _member;
};
