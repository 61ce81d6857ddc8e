/*
 * Runs a game server for one test and steers its date and its faults. The errors that a fault may
 * bring are allowed before the server is told to fail or goes down, so that one logged at once is
 * expected already. `_runs` turns false with the server, and from then on a new date is only
 * remembered.
 */
#include "support/TestServer.h"

#include "engine/platform/Settings.h"
#include "engine/scene/Time.h"
#include "support/Errors.h"

namespace {

// What the game logs about a reply that doesn't come, can't be read, or refuses.
constexpr const char* ErrorsOfFaults[] = {
    "Request Error",  "phash not valid",       "API Exception:",    "Respond Exception:",
    "RSA Exception:", "Json Parse Exception:", "Exception Details:"};

void AllowErrorsOfFaults() {
  for (const char* error : ErrorsOfFaults) AllowError(error);
}

int64_t FirstDate() {
  return engine::ManualClock().startMilliseconds / 1000;
}

std::vector<std::string> WithDateAndSeed(std::vector<std::string> options) {
  // Put in front, so the test's own options come after these.
  options.insert(options.begin(), {"--set", "clock=" + std::to_string(FirstDate()), "--set", "seed=1"});
  return options;
}

}  // namespace

TestServer::TestServer(const std::vector<std::string>& options, const std::filesystem::path& data)
    : ServerProcess(data, WithDateAndSeed(options)), _date(FirstDate()) {
  engine::Setting::ReadFile(GameSettings());
}

void TestServer::Set(const std::string& name, const std::string& value) {
  if (name == "fault" && !value.empty()) AllowErrorsOfFaults();
  ServerProcess::Set(name, value);
}

int TestServer::Stop() {
  AllowErrorsOfFaults();
  _runs = false;
  return ServerProcess::Stop();
}

void TestServer::Kill() {
  // A second call, or one after Stop, does nothing.
  if (!_runs) return;
  AllowErrorsOfFaults();
  _runs = false;
  ServerProcess::Kill();
}

void TestServer::SetDate(int64_t date) {
  if (date == _date) return;
  _date = date;
  if (_runs) Set("clock", std::to_string(date));
}
