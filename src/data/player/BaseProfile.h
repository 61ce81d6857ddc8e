#pragma once

#include <string>

#include "engine/objects/ClassInfo.h"
#include "foundation/time/ServerTime.h"

// Who a player is: the base of the local profile and of the records of other players.
class BaseProfile : public engine::Owner {
 public:
  static const engine::ClassInfo& Class();
  virtual ~BaseProfile() = default;

  const std::string& username() const { return _username; }
  int32_t level() const { return _level; }
  int32_t exp() const { return _exp; }
  int32_t reqexp() const { return _reqexp; }
  int32_t tier() const { return _tier; }
  void SetUsername(std::string name) { _Set(_username, std::move(name)); }
  void SetLevel(int32_t level) { _Set(_level, level); }
  void SetExp(int32_t exp) { _Set(_exp, exp); }
  void SetReqexp(int32_t exp) { _Set(_reqexp, exp); }
  void SetTier(int32_t tier) { _Set(_tier, tier); }

  // Tells whoever shows the local player.
  void OnProfileUpdated();

  std::string lastloginString() const { return Common::TimeString::Since(lastLogin); }

  bool isLocal = false;  // the logged-in player
  std::string uid, nickname;
  CV::Timestamp lastLogin;

 protected:
  template <class T>
  void _Set(T& value, T fresh) {
    if (value == fresh) return;
    value = std::move(fresh);
    OnProfileUpdated();
  }

  std::string _username;
  int32_t _level = 0, _exp = 0, _reqexp = 0, _tier = 0;
};
