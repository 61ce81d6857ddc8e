#pragma once

#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <string>

// A fresh folder, removed at its end. Meanwhile the game keeps its data in it, over restarts too.
class TemporaryFolder {
 public:
  TemporaryFolder() {
    std::string name = std::filesystem::temp_directory_path() / "orlunde-test-XXXXXX";
    path = ::mkdtemp(name.data());
    Use();
  }
  // Again, where there is more than one.
  void Use() const {
    ::setenv("ORLUNDE_DATA_FOLDER", (path + "/data").c_str(), 1);
    ::setenv("ORLUNDE_CACHE_FOLDER", (path + "/cache").c_str(), 1);
  }
  ~TemporaryFolder() {
    ::unsetenv("ORLUNDE_DATA_FOLDER");
    ::unsetenv("ORLUNDE_CACHE_FOLDER");
    std::filesystem::remove_all(path);
  }
  TemporaryFolder(const TemporaryFolder&) = delete;
  TemporaryFolder& operator=(const TemporaryFolder&) = delete;

  void Write(const std::string& name, const std::string& text) const {
    std::filesystem::path file = std::filesystem::path(path) / name;
    std::filesystem::create_directories(file.parent_path());
    std::ofstream(file, std::ios::binary) << text;
  }

  std::string path;
};
