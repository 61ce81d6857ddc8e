/*
 * Turns a player's stored JSON into records and back, keeping what it doesn't understand.
 */
#include "core/Player.h"

namespace services {
namespace {

// The settings decide which fields exist and give their defaults. Stored values replace these, and
// stored names without a setting are left out.
Fields ReadRecord(const Json& stored, Fields record) {
  for (auto member = stored.begin(); member != stored.end(); ++member) {
    if (record.Has(member.key())) record.Set(member.key(), member->get<std::string>());
  }
  return record;
}

}  // namespace

Player::Player(int64_t playerUid, const std::string& stored, const Settings& settings)
    : uid(playerUid), _stored(Json::parse(stored)) {
  // A missing "user" reads as an empty one, so all its fields get their defaults.
  user = ReadRecord(_stored["user"], settings.Group("user."));
  portfolio = ReadRecord(_stored["portfolio"], settings.Group("portfolio."));
}

std::string Player::StoredText() {
  _stored["user"] = user;
  _stored["portfolio"] = portfolio;
  // Only parts that were loaded are written anew; the others stay in `_stored` as they were read.
  for (const auto& [name, loaded] : _parts) {
    if (loaded.part) _stored[name] = loaded.store();
  }
  return _stored.dump();
}

}  // namespace services
