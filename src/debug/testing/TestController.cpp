/*
 * Helps to try out multiplayer rooms with settings made by hand and numbers passed between running
 * games. TestController puts a chosen password, a name and a random player id into the lobby's
 * parameters. TestingMP sends numbers by adding a line to a text file; ReceiveData takes the whole
 * file, parses it into a map, and GetVal searches that map. Reading removes the file, so a message
 * is received once.
 */
#include "debug/testing/TestController.h"

#include <algorithm>
#include <charconv>
#include <string_view>
#include <utility>

#include "engine/math/Random.h"
#include "engine/objects/Global.h"
#include "engine/platform/Device.h"
#include "engine/platform/Storage.h"
#include "foundation/system/Debug.h"
#include "multiplayer/lobby/MPLobbyLogic.h"
#include "multiplayer/records/LobbyRecords.h"

namespace {

struct Trial {
  std::string roomHash, playerName = engine::Device::Describe().model;
};
engine::Global<Trial> trial;
engine::Global<std::map<std::string, TestingMP::Numbers>> received;

// Without the empty ones.
std::vector<std::string> PartsOf(std::string_view text, std::string_view separators) {
  std::vector<std::string> parts;
  // Each round takes the text up to the next separator and goes on behind it. With blanks as
  // separators, "key 1  2" gives "key", "1" and "2"; the empty piece between the two blanks is
  // dropped.
  for (size_t begin = 0, end = 0; begin < text.size(); begin = end + 1) {
    end = std::min(text.find_first_of(separators, begin), text.size());
    if (end > begin) parts.emplace_back(text.substr(begin, end - begin));
  }
  return parts;
}

}  // namespace

std::string& TestController::Multiplay::roomHash() {
  return trial->roomHash;
}
std::string& TestController::Multiplay::playerName() {
  return trial->playerName;
}

void TestController::DoTestRoomHash(MPGame::RoomParams& roomParam) {
  // An empty hash means no wish, and the room keeps the password it had.
  if (!trial->roomHash.empty()) roomParam.roomPassword = trial->roomHash;
}

void TestController::DoTestMultiplaySetup(MPGame::MPLobbyParams& lobbyParam) {
  if (!trial->playerName.empty()) lobbyParam.player.name = trial->playerName;
  // Drawn at each call, so games on the same device, which start with the same name, can still be
  // told apart.
  lobbyParam.player.pid = std::to_string(engine::Random::Range(1000, 99999999));
}

std::string TestingMP::path() {
  return engine::Storage::CacheFolder() + "/D:/tmpText.txt";
}
std::map<std::string, TestingMP::Numbers>& TestingMP::data() {
  return *received;
}

// A missing file counts as an empty text.
std::string TestingMP::LoadText(const std::string& path) {
  std::string text = engine::Storage::Read(path).value_or("");
  engine::Storage::Remove(path);
  return text;
}

void TestingMP::SaveText(const std::vector<std::string>& lines, const std::string& path) {
  std::string text;
  for (const std::string& line : lines) text += line + "\n";
  engine::Storage::Write(path, text);
}

void TestingMP::Send(const std::string& key, const Numbers& vals) {
  // Loading removes the file, so the lines not yet received are written back with the new one: "a
  // 1" followed by sending b with 2 and 3 leaves "a 1" and "b 2 3".
  std::vector<std::string> lines = PartsOf(LoadText(path()), "\n");
  lines.push_back(key);
  for (int32_t val : vals) lines.back() += " " + std::to_string(val);
  SaveText(lines, path());
}

void TestingMP::ReceiveData() {
  const std::vector<std::string> lines = PartsOf(LoadText(path()), "\n");
  data().clear();
  // From the last line to the first, because try_emplace keeps the entry that came first. So the
  // newest numbers for a key win, and the older line is only logged as a duplicate.
  for (auto line = lines.rbegin(); line != lines.rend(); ++line) {
    // A line that begins with a slash is a comment.
    if (line->starts_with('/')) continue;
    const std::vector<std::string> parts = PartsOf(*line, " /,\t\r");
    Numbers numbers;
    for (size_t i = 1; i < parts.size(); ++i) {
      const char* end = parts[i].data() + parts[i].size();
      int32_t number = 0;
      const auto [stop, error] = std::from_chars(parts[i].data(), end, number);
      // Only parts that are a number to their last character count. "12a" and numbers too large
      // for 32 bits are left out, and the rest of the line still counts.
      if (error == std::errc() && stop == end) numbers.push_back(number);
    }
    // A line without numbers is skipped. This check also covers a line of separators alone, for
    // which parts[0] wouldn't exist.
    if (!numbers.empty() && !data().try_emplace(parts[0], std::move(numbers)).second)
      Debug::LogError("have duplicated key in GPConfig file");
  }
}

bool TestingMP::GetVal(const std::string& key, int32_t wave, int32_t index, Numbers& value) {
  const std::string before = std::to_string(wave), after = std::to_string(index);
  // From the most specific name to the plainest: "hp" with wave 2 and index 1 tries "2hp1", "2hp",
  // "hp1" and "hp". The overloads that pass -1 try names such as "-1hp" first and normally end at
  // the plain ones.
  for (const std::string& name : {before + key + after, before + key, key + after, key})
    if (auto found = data().find(name); found != data().end()) {
      value = found->second;
      return true;
    }
  return false;
}

bool TestingMP::GetVal(const std::string& key, int32_t wave, int32_t index, int32_t& value) {
  Numbers numbers;
  if (!GetVal(key, wave, index, numbers)) return false;
  // Relies on ReceiveData storing no empty lists. When nothing is found, `value` keeps what it
  // had.
  value = numbers.front();
  return true;
}
