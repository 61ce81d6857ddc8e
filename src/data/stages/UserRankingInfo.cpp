#include "data/stages/UserRankingInfo.h"

#include <algorithm>

#include "data/player/UserProfileController.h"
#include "data/records/Record.h"

bool UserRankingInfo::isLocalUser() const {
  const auto& profile = UserProfileController::GetInstance()->localProfile();
  return profile && profile->uid == uid;
}

template <class Read>
static UserRankingInfo::Pointer FromJson(std::string_view json, int required, Read read) {
  if (json.empty() || std::ranges::count(json, '|') + 1 < required) return nullptr;
  auto info = std::make_shared<UserRankingInfo>();
  Record fields(json);
  read(fields, *info);
  Long points;
  fields(points);
  info->userPoint = int64_t(points);
  return info;
}

UserRankingInfo::Pointer UserRankingInfo::FromMyRankJson(std::string_view json) {
  return FromJson(json, 5, [](Record& fields, UserRankingInfo& info) {
    fields(info.userRanking, info.uid, info.userName, info.userBonus);
  });
}
UserRankingInfo::Pointer UserRankingInfo::FromTop100Json(std::string_view json) {
  return FromJson(json, 4, [](Record& fields, UserRankingInfo& info) {
    fields(info.userRanking, info.userName, info.userBonus);
  });
}
UserRankingInfo::Pointer UserRankingInfo::FromHellTopRankingsJson(std::string_view json) {
  return FromJson(json, 4, [](Record& fields, UserRankingInfo& info) {
    fields(info.userRanking, info.uid, info.userName);
  });
}
UserRankingInfo::Pointer UserRankingInfo::FromHellGuildMemberRankingsJson(std::string_view json,
                                                                          std::string* guildId) {
  return FromJson(json, 4,
                  [=](Record& fields, UserRankingInfo& info) { fields(info.uid, *guildId, info.userName); });
}
UserRankingInfo::Pointer UserRankingInfo::FromHellMyGuildRankingsJson(std::string_view json,
                                                                      std::string* guildId) {
  return FromJson(json, 5, [=](Record& fields, UserRankingInfo& info) {
    fields(info.userRanking, *guildId, info.uid, info.userName);
  });
}
