/*
 * Fills the rows of two lists, the members of a guild and its applicants. ItemCreate unpacks the
 * shared pointer it is handed and passes the record on to Setup, which writes the labels. A
 * member's row keeps whether it is open in that shared record, not in itself, so Setup can restore
 * it when the row is filled again.
 */
#include "guild/screens/GuildMemberItems.h"

#include "foundation/text/Locale.h"
#include "guild/GuildShortcutExtensions.h"
#include "guild/emblems/GuildIconManager.h"

using Common::Locale;
using Guild::MemberLevel;
using MemberRow = GuildMemberItemLong;

DESCRIBE(GuildMemberItemLong, SimpleOptionItem, {"txtUid", &MemberRow::txtUid},
         {"txtLastLogin", &MemberRow::txtLastLogin}, {"txtMemberLevel", &MemberRow::txtMemberLevel},
         {"txtName", &MemberRow::txtName}, {"txtCharge", &MemberRow::txtCharge},
         {"rankIcon", &MemberRow::rankIcon}, {"btnLong", &MemberRow::btnLong},
         {"btnShort", &MemberRow::btnShort}, {"btnKick", &MemberRow::btnKick},
         {"btnUpgrade", &MemberRow::btnUpgrade}, {"btnDowngrade", &MemberRow::btnDowngrade})
DESCRIBE(GuildMemberItemShort, SimpleOptionItem, {"txtUid", &GuildMemberItemShort::txtUid},
         {"txtLastLogin", &GuildMemberItemShort::txtLastLogin}, {"txtName", &GuildMemberItemShort::txtName})

void GuildMemberItemLong::ItemCreate(const engine::Value& data) {
  Setup(*data.Get<std::shared_ptr<GuildMemberItemData>>());
}

void GuildMemberItemLong::Setup(std::shared_ptr<GuildMemberItemData> info) {
  _info = std::move(info);
  const Guild::GuildMember& member = *_info->member;
  txtUid->SetText(Locale::Get("UI_E04_10", "@UID", member.uid));
  txtLastLogin->SetText(member.lastloginString());
  txtName->SetText(member.username());
  txtCharge->SetText(std::to_string(member.chargeCount));
  Guild::ShortcutExtensions::ShowLevel(txtMemberLevel, member.memberLevel);
  GuildIconManager::GetInstance()->ApplyRankIcon(rankIcon, member.tier());

  const MemberLevel own = _info->user->memberLevel;
  // Lower levels can be opened, equal ones only among vice leaders. This includes a vice leader's
  // own row, where both levels are the same.
  const bool opens =
      own > member.memberLevel || (own == MemberLevel::ViceLeader && own == member.memberLevel);
  btnLong->SetEnabled(opens);
  btnShort->SetEnabled(opens);
  _SetLong(_info->openLong);
}

void GuildMemberItemLong::OnClick() {
  // The row switches first, so it already has its new shape when the list updates its size.
  _SetLong(!_info->openLong);
  _info->parent->UpdateItemSize(_info->index, false);
}

// For a vice leader's own row this gives no kick, as both pointers are the same record, no
// upgrade, as other < own fails, but a downgrade, as he is above Normal. The kick test compares
// pointers, not uids, so the user must be the very object that the player's own row holds.
void GuildMemberItemLong::_SetLong(bool isLong) const {
  const MemberLevel own = _info->user->memberLevel, other = _info->member->memberLevel;
  const bool changesLevels = isLong && own >= MemberLevel::ViceLeader;
  _info->openLong = isLong;
  btnLong->Object()->SetActive(isLong);
  btnShort->Object()->SetActive(!isLong);
  btnKick->SetActive(isLong && _info->member != _info->user);
  btnUpgrade->SetActive(changesLevels && other < own);
  btnDowngrade->SetActive(changesLevels && other > MemberLevel::Normal);
}

void GuildMemberItemShort::ItemCreate(const engine::Value& data) {
  Setup(*data.Get<std::shared_ptr<Guild::GuildApplicant>>());
}

void GuildMemberItemShort::Setup(std::shared_ptr<Guild::GuildApplicant> info) {
  _member = std::move(info);
  txtUid->SetText(Locale::Get("UI_E04_10", "@UID", _member->uid));
  txtLastLogin->SetText(SinceTime(_member->lastLogin));
  txtName->SetText(_member->username());
}

std::string GuildMemberItemShort::SinceTime(CV::Timestamp sinceTime) {
  return Common::TimeString::Since(sinceTime);
}
