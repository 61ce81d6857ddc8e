#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

namespace MPGame {
struct MPLobbyParams;
struct RoomParams;
}  // namespace MPGame

// Tools for trying out rooms by hand. The game itself calls none of them.
class TestController {
 public:
  struct Multiplay {
    static std::string& roomHash();
    static std::string& playerName();  // the device's at first
  };

  static void DoTestRoomHash(MPGame::RoomParams& roomParam);
  static void DoTestMultiplaySetup(MPGame::MPLobbyParams& lobbyParam);
  static void DoTestUpdateUserProfileThroughGoogleDrive() {}
};

// Games on one machine pass numbers to each other through a file, a line "key 1 2 3" each.
class TestingMP {
 public:
  using Numbers = std::vector<int32_t>;

  static std::string path();  // below the cache folder
  static std::map<std::string, Numbers>& data();

  static std::string LoadText(const std::string& path);  // and deletes the file
  static void SaveText(const std::vector<std::string>& lines, const std::string& path);

  static void Send(const std::string& key, int32_t val) { Send(key, Numbers{val}); }
  static void Send(const std::string& key, const Numbers& vals);
  static void ReceiveData();  // in place of `data`

  // The entry that names the most of wave and index.
  static bool GetVal(const std::string& key, int32_t wave, int32_t index, Numbers& value);
  static bool GetVal(const std::string& key, int32_t wave, int32_t index, int32_t& value);
  static bool GetVal(const std::string& key, int32_t index, int32_t& value) {
    return GetVal(key, -1, index, value);
  }
  static bool GetVal(const std::string& key, int32_t& value) { return GetVal(key, -1, -1, value); }
};

// Stands in for the descriptions of skills.
struct TestingTranslation {
  static std::string Get(int32_t /*type*/, int32_t id) {
    return "skill " + std::to_string(id) + " description";
  }
};
