#pragma once

#include <memory>
#include <string>
#include <string_view>

// A row of a ranking.
struct UserRankingInfo {
  std::string uid;  // empty in the list of the first hundred
  std::string userName;
  int32_t userRanking = 0;
  float userBonus = 0;  // of the player's team, in percent
  int64_t userPoint = 0;

  bool isLocalUser() const;

  // The rankings send their rows in different layouts. Null for an empty one.
  using Pointer = std::shared_ptr<UserRankingInfo>;
  static Pointer FromMyRankJson(std::string_view json);
  static Pointer FromTop100Json(std::string_view json);
  static Pointer FromHellTopRankingsJson(std::string_view json);
  static Pointer FromHellGuildMemberRankingsJson(std::string_view json, std::string* guildId);
  static Pointer FromHellMyGuildRankingsJson(std::string_view json, std::string* guildId);
};
