/*
 * Keeps logins as rows that begin as offers and become sessions once a device takes them up. The
 * plain id leaves only as the result of `Offer`; the other methods hash what they are given and
 * look for the digest. Row ids grow with time, and both the limit on offers and the end of earlier
 * sessions rest on that order.
 */
#include "core/Sessions.h"

#include "core/Crypto.h"
#include "core/Feature.h"
#include "core/Text.h"

namespace services {
namespace {

constexpr int64_t openOffers = 8;  // of one account

const AddFeature sessionsFeature({
    .name = "sessions",
    // The first databases had these tables, and no steps.
    .steps = {{1, R"(
      CREATE TABLE IF NOT EXISTS accounts (uid INTEGER PRIMARY KEY AUTOINCREMENT, device TEXT UNIQUE,
        keyCode TEXT UNIQUE, password TEXT, twitter TEXT UNIQUE, player TEXT);
      CREATE TABLE IF NOT EXISTS sessions (id INTEGER PRIMARY KEY AUTOINCREMENT, digest TEXT UNIQUE,
        uid INTEGER, device TEXT, used INTEGER DEFAULT 0))"}},
});

}  // namespace

std::string Sessions::Offer(int64_t uid, const std::string& device) {
  std::string sessionId = Hex(Random(16));
  _database.Run("INSERT INTO sessions (digest, uid, device) VALUES (?, ?, ?)",
                {Hex(Sha256(sessionId)), uid, device});
  // Comes after the insert, so that the new offer counts too. The inner query finds the ninth
  // newest open offer, which goes with all older ones. With eight or fewer it finds none, and a
  // comparison with NULL deletes nothing.
  _database.Run(
      "DELETE FROM sessions WHERE uid = ?1 AND NOT used AND id <= "
      "(SELECT id FROM sessions WHERE uid = ?1 AND NOT used ORDER BY id DESC LIMIT 1 OFFSET ?2)",
      {uid, openOffers});
  return sessionId;
}

void Sessions::TakeUp(const std::string& sessionId) {
  // `NOT used` lets an offer be taken up once only; a second login with the same id finds no row
  // and changes nothing.
  const auto offers =
      _database.Run("UPDATE sessions SET used = 1 WHERE digest = ? AND NOT used RETURNING id, uid, device",
                    {Hex(Sha256(sessionId))});
  if (offers.empty()) return;
  const std::string &id = offers[0][0], &uid = offers[0][1], &device = offers[0][2];
  _database.Run("DELETE FROM sessions WHERE uid = ? AND id < ?", {uid, id});
  // The column is unique, so the device has to leave its former account before the next statement
  // gives it to this one.
  _database.Run("UPDATE accounts SET device = NULL WHERE device = ?", {device});
  _database.Run("UPDATE accounts SET device = ? WHERE uid = ?", {device, uid});
}

int64_t Sessions::OwnerOf(const std::string& sessionId) {
  return _database.Number("SELECT uid FROM sessions WHERE digest = ? AND used", {Hex(Sha256(sessionId))});
}

int64_t Sessions::NumberOf(const std::string& sessionId) {
  return _database.Number("SELECT id FROM sessions WHERE digest = ?", {Hex(Sha256(sessionId))});
}

// The numbers travel as one JSON text such as "[3,7]", so one statement serves for any count, and
// "[]" finds nothing. The result needn't have the order of `numbers`.
std::vector<int64_t> Sessions::Lasting(const std::vector<int64_t>& numbers) {
  std::vector<int64_t> lasting;
  for (const Database::Row& row :
       _database.Run("SELECT id FROM sessions WHERE id IN (SELECT value FROM json_each(?))",
                     {"[" + Join(numbers, ',') + "]"}))
    lasting.push_back(ToNumber(row[0]));
  return lasting;
}

}  // namespace services
