#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

// Files of the program itself. They are readable by their owner alone, and a failure is told in the log.
namespace engine::Storage {

// Where data stays until the player removes it, and where the system may clear it. They exist on return and
// have no "/" at their end. The settings "data-folder" and "cache-folder" move them.
std::string DataFolder();
std::string CacheFolder();

// Keeps the data folder for this program until it ends, and tries whether it can be written.
enum class Claim { Ours, Taken, NotWritable };
Claim ClaimDataFolder();

constexpr size_t LargestFile = size_t{1} << 30;

// The whole file; none if it is missing, unreadable or larger than `limit`.
std::optional<std::string> Read(const std::string& path, size_t limit = LargestFile);
// Replaces the whole file, and makes its folder. Whenever the program is killed, the old content or the new
// one is there, never a part.
bool Write(const std::string& path, std::string_view bytes);
bool Has(const std::string& path);
std::optional<int64_t> Size(const std::string& path);  // none without such a file
// True if there is no such file afterwards.
bool Remove(const std::string& path);
// Renames a damaged file to "….damaged", so that a new one can take its place.
bool SetAside(const std::string& path);
// The names of the files in a folder, sorted.
std::vector<std::string> List(const std::string& folder);

// Hears of every file that was replaced, on the thread that did it; null for none. A test kills the program
// there, between one save and the next.
void SetWatcher(void (*watcher)(const std::string& path));

// The same replacement, written piece by piece. Without `Finish` nothing changes. Any thread may use one.
class Replacement {
 public:
  explicit Replacement(std::string path);
  ~Replacement();
  Replacement(const Replacement&) = delete;
  Replacement& operator=(const Replacement&) = delete;

  bool Write(std::string_view bytes);
  bool Finish();

 private:
  bool _Fail(const char* what);
  void _Close();

  std::string _path, _temporary;
  int _file = -1;
};

}  // namespace engine::Storage
