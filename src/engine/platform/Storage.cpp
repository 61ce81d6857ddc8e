/*
 * Reads, replaces and lists files by POSIX calls, and finds the folders for them. Writing goes
 * through `Replacement`: the bytes go to a locked, hidden file beside the target, and `Finish`
 * brings them to the disk and renames that file over the target. `Write` does this in one step,
 * and `ClaimDataFolder` uses it for its trial. `List` leaves out names that begin with a dot, and
 * so the temporary files.
 */
#include "engine/platform/Storage.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <algorithm>
#include <atomic>
#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>

#include "engine/platform/Log.h"
#include "engine/platform/Settings.h"

namespace engine::Storage {

namespace files = std::filesystem;

namespace {

const Setting dataFolder("data-folder", "",
                         "where the game keeps its data; empty: the desktop's usual place");
const Setting cacheFolder("cache-folder", "",
                          "where the game keeps copies; empty: the desktop's usual place");

// Atomic, as it may be set on one thread while another finishes a file.
std::atomic<void (*)(const std::string&)> watcher = nullptr;

constexpr mode_t OwnerOnly = S_IRUSR | S_IWUSR;

// With just "/a" there, "/a/b/c" fails with `ENOENT`, so "/a/b" is made first and "/a/b/c" tried
// again. `EEXIST` also covers another program that was quicker. An empty path, the parent of a
// bare file name, is the current folder.
bool MakeFolder(const std::string& folder) {
  if (folder.empty() || ::mkdir(folder.c_str(), S_IRWXU) == 0 || errno == EEXIST) return true;
  return errno == ENOENT && MakeFolder(files::path(folder).parent_path()) &&
         (::mkdir(folder.c_str(), S_IRWXU) == 0 || errno == EEXIST);
}

std::string FolderFrom(const Setting& setting, const char* variable, const char* belowHome) {
  std::string folder = setting.Get();
  if (folder.empty()) {
    const char* base = std::getenv(variable);
    const char* home = std::getenv("HOME");
    // Desktops ignore relative paths here.
    folder = base && *base == '/' ? base : std::string(home ? home : ".") + belowHome;
    // Added to the desktop's place alone; a folder from the settings is taken as it stands.
    folder += "/orlunde";
  }
  while (folder.size() > 1 && folder.back() == '/') folder.pop_back();
  if (!MakeFolder(folder)) Log::Error("can't make the folder " + folder + ": " + std::strerror(errno));
  return folder;
}

// A rename changes the folder, so the folder too must be synced for the new name to survive a
// power cut.
bool SyncFolder(const std::string& folder) {
  int file = ::open(folder.empty() ? "." : folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  if (file < 0) return false;
  bool synced = ::fsync(file) == 0;
  ::close(file);
  return synced;
}

// Opens an empty file that no other writer has, whatever a killed one left behind under that name.
int OpenTemporary(const std::string& name) {
  // There is no `O_TRUNC`, as another writer may be at work in this file; it is emptied below,
  // once the lock is held.
  int file = ::open(name.c_str(), O_WRONLY | O_CREAT | O_NOFOLLOW | O_CLOEXEC, OwnerOnly);
  if (file < 0) return -1;
  struct stat opened {
  }, named{};
  // Between the opening and the lock, the writer before may have renamed or removed the file. The
  // lock counts if the name still leads to the same inode.
  bool isOurs = ::flock(file, LOCK_EX | LOCK_NB) == 0 && ::fstat(file, &opened) == 0 &&
                ::stat(name.c_str(), &named) == 0 && opened.st_ino == named.st_ino;
  if (isOurs && ::fchmod(file, OwnerOnly) == 0 && ::ftruncate(file, 0) == 0) return file;
  ::close(file);
  // Tells the constructor of `Replacement` to try the next name.
  errno = EWOULDBLOCK;
  return -1;
}

}  // namespace

std::string DataFolder() {
  return FolderFrom(dataFolder, "XDG_DATA_HOME", "/.local/share");
}
std::string CacheFolder() {
  return FolderFrom(cacheFolder, "XDG_CACHE_HOME", "/.cache");
}

Claim ClaimDataFolder() {
  const std::string folder = DataFolder(), trial = folder + "/trial";
  int kept = ::open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);  // stays open: it holds the lock
  // If locking fails for another reason, the trial below decides.
  if (kept >= 0 && ::flock(kept, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK) return Claim::Taken;
  constexpr size_t TrialBytes = 64 << 10;
  return Write(trial, std::string(TrialBytes, ' ')) && Remove(trial) ? Claim::Ours : Claim::NotWritable;
}

std::optional<std::string> Read(const std::string& path, size_t limit) {
  // With `O_NONBLOCK` a named pipe can't hold up the opening; the test for a regular file then
  // turns it down.
  int file = ::open(path.c_str(), O_RDONLY | O_CLOEXEC | O_NONBLOCK);
  if (file < 0) {
    if (errno != ENOENT) Log::Error("can't read " + path + ": " + std::strerror(errno));
    return {};
  }
  std::string bytes;
  struct stat status {};
  bool readable = ::fstat(file, &status) == 0 && S_ISREG(status.st_mode);
  // The extra byte shows the end, or a file that is too large. With a limit of 10, a file of 25
  // bytes fills 11, and 11 > 10 fails; one of 5 gets 6, and the second read returns 0.
  if (readable) bytes.resize(std::min(static_cast<size_t>(status.st_size), limit) + 1);
  size_t size = 0;
  while (readable) {
    if (size == bytes.size()) bytes.resize(std::min(size * 2, limit + 1));  // it has grown since
    ssize_t count = ::read(file, bytes.data() + size, bytes.size() - size);
    if (count == 0) break;
    if (count < 0 && errno == EINTR) continue;
    size += count > 0 ? static_cast<size_t>(count) : 0;
    readable = count > 0 && size <= limit;
  }
  ::close(file);
  if (!readable) {
    Log::Error("can't read " + path + ": too large or no readable file");
    return {};
  }
  bytes.resize(size);
  return bytes;
}

bool Write(const std::string& path, std::string_view bytes) {
  Replacement file(path);
  return file.Write(bytes) && file.Finish();
}

bool Has(const std::string& path) {
  std::error_code error;
  return files::is_regular_file(path, error);
}

std::optional<int64_t> Size(const std::string& path) {
  std::error_code error;
  auto size = static_cast<int64_t>(files::file_size(path, error));
  return error ? std::nullopt : std::optional(size);
}

bool Remove(const std::string& path) {
  if (::unlink(path.c_str()) == 0 || errno == ENOENT) return true;
  Log::Error("can't remove " + path + ": " + std::strerror(errno));
  return false;
}

bool SetAside(const std::string& path) {
  Log::Error("damaged, and set aside: " + path);
  std::string aside = path + ".damaged";
  // The first is "x.damaged", the next "x.damaged2", so earlier ones aren't overwritten.
  for (int number = 2; Has(aside); ++number) aside = path + ".damaged" + std::to_string(number);
  return ::rename(path.c_str(), aside.c_str()) == 0;
}

std::vector<std::string> List(const std::string& folder) {
  std::vector<std::string> names;
  std::error_code error;
  for (files::directory_iterator entry(folder, error), end; !error && entry != end; entry.increment(error)) {
    std::string name = entry->path().filename();
    std::error_code unknown;
    if (name[0] != '.' && entry->is_regular_file(unknown)) names.push_back(std::move(name));
  }
  std::sort(names.begin(), names.end());
  return names;
}

void SetWatcher(void (*newWatcher)(const std::string& path)) {
  watcher = newWatcher;
}

Replacement::Replacement(std::string path) : _path(std::move(path)) {
  files::path place(_path);
  MakeFolder(place.parent_path());
  // A few may write the same file at once; the last to finish wins.
  for (int i = 0; i < 16 && _file < 0 && (i == 0 || errno == EWOULDBLOCK); ++i) {
    // "/d/save" is written as "/d/.save.new0", up to "new15" while others hold the names before.
    // It lies in the same folder because a rename can't cross file systems.
    _temporary = place.parent_path() / ("." + place.filename().string() + ".new" + std::to_string(i));
    _file = OpenTemporary(_temporary);
  }
  if (_file < 0) _Fail("open");
}

Replacement::~Replacement() {
  // After `Finish` there is no open file, and the name, which another writer may have taken by
  // now, is left alone.
  if (_file >= 0) ::unlink(_temporary.c_str());
  _Close();
}

bool Replacement::Write(std::string_view bytes) {
  while (_file >= 0 && !bytes.empty()) {
    ssize_t count = ::write(_file, bytes.data(), bytes.size());
    if (count < 0 && errno != EINTR) return _Fail("write");
    // The system may take fewer bytes than offered; the loop goes on with the rest.
    if (count > 0) bytes.remove_prefix(static_cast<size_t>(count));
  }
  return _file >= 0;
}

bool Replacement::Finish() {
  if (_file < 0) return false;
  // Before the rename, or a power cut could leave the new name with content that never reached the
  // disk.
  if (::fsync(_file) != 0) return _Fail("write");
  if (::rename(_temporary.c_str(), _path.c_str()) != 0) return _Fail("replace");
  _Close();
  if (!SyncFolder(files::path(_path).parent_path())) return _Fail("write");
  if (auto* hears = watcher.load()) hears(_path);
  return true;
}

bool Replacement::_Fail(const char* what) {
  // Comes first, as removing and closing the file may change `errno`.
  Log::Error(std::string("can't ") + what + " " + _path + ": " + std::strerror(errno));
  if (_file >= 0) ::unlink(_temporary.c_str());
  _Close();
  return false;
}

void Replacement::_Close() {
  if (_file >= 0) ::close(_file);
  _file = -1;
}

}  // namespace engine::Storage
