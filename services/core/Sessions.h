#pragma once

#include "core/Database.h"

namespace services {

// Who is logged in. A bind or a registration offers a session to a device, and a login takes it up. Only
// digests of the ids are stored.
class Sessions {
 public:
  explicit Sessions(Database& database) : _database(database) {}

  std::string Offer(int64_t uid, const std::string& device);
  // Ends the account's earlier sessions, and makes the account the device's own. Other ids change nothing.
  void TakeUp(const std::string& sessionId);
  int64_t OwnerOf(const std::string& sessionId);  // 0 unless it has been taken up

  // For connections that outlast a request: a number that is no secret and is never used again, and those of
  // such numbers whose sessions haven't ended.
  int64_t NumberOf(const std::string& sessionId);
  std::vector<int64_t> Lasting(const std::vector<int64_t>& numbers);

 private:
  Database& _database;
};

}  // namespace services
