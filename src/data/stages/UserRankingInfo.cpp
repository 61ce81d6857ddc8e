/*
 * Turns one row of a ranking, its fields separated by '|', into a UserRankingInfo. Each From
 * method supplies only the order of the fields before the points; ReadRankingRow checks the row,
 * creates the object and reads the points, which come next in all the layouts. Fields that a
 * layout lacks keep their defaults.
 */
#include "data/stages/UserRankingInfo.h"

#include <algorithm>

#include "data/player/UserProfileController.h"
#include "data/records/Record.h"
#include "data/stages/Points.h"

bool UserRankingInfo::isLocalUser() const {
  const auto& profile = UserProfileController::GetInstance()->localProfile();
  return profile && profile->uid == uid;
}

template <class Read>
static UserRankingInfo::Pointer ReadRankingRow(std::string_view json, int required, Read read) {
  // One bar fewer than fields: "3|Ann|10|500" has three bars and so four fields, enough where 4
  // are required, but null where it is 5.
  if (json.empty() || std::ranges::count(json, '|') + 1 < required) return nullptr;
  auto info = std::make_shared<UserRankingInfo>();
  Record fields(json);
  read(fields, *info);
  info->userPoint = ReadPoints(fields.Next());
  return info;
}

UserRankingInfo::Pointer UserRankingInfo::FromMyRankJson(std::string_view json) {
  return ReadRankingRow(json, 5, [](Record& fields, UserRankingInfo& info) {
    fields(info.userRanking, info.uid, info.userName, info.userBonus);
  });
}
UserRankingInfo::Pointer UserRankingInfo::FromTop100Json(std::string_view json) {
  return ReadRankingRow(json, 4, [](Record& fields, UserRankingInfo& info) {
    fields(info.userRanking, info.userName, info.userBonus);
  });
}
UserRankingInfo::Pointer UserRankingInfo::FromHellTopRankingsJson(std::string_view json) {
  return ReadRankingRow(json, 4, [](Record& fields, UserRankingInfo& info) {
    fields(info.userRanking, info.uid, info.userName);
  });
}
UserRankingInfo::Pointer UserRankingInfo::FromHellGuildMemberRankingsJson(std::string_view json,
                                                                          std::string* guildId) {
  // Emptied before the row is checked, so a null result doesn't leave the id of an earlier row.
  // The pointer itself must not be null.
  guildId->clear();
  return ReadRankingRow(
      json, 4, [=](Record& fields, UserRankingInfo& info) { fields(info.uid, *guildId, info.userName); });
}
UserRankingInfo::Pointer UserRankingInfo::FromHellMyGuildRankingsJson(std::string_view json,
                                                                      std::string* guildId) {
  guildId->clear();
  return ReadRankingRow(json, 5, [=](Record& fields, UserRankingInfo& info) {
    fields(info.userRanking, *guildId, info.uid, info.userName);
  });
}
