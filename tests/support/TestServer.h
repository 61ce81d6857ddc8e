#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "services/ServerProcess.h"

// A game server that the game of this test finds. Declare it before the drive. Its dice are seeded, and its
// date is the test's. A fault that the test orders brings the errors that the game then logs.
class TestServer : public ServerProcess {
 public:
  explicit TestServer(const std::vector<std::string>& options = {}, const std::filesystem::path& data = {});

  void Set(const std::string& name, const std::string& value);
  int Stop();
  void Kill();

  // In Unix seconds. It stands unless it is set; a `Player` moves it with his own clock.
  int64_t Date() const { return _date; }
  void SetDate(int64_t date);

 private:
  int64_t _date;
  bool _runs = true;
};
