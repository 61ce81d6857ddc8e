/*
 * Writes lines to standard error under one mutex, shortening long ones, replacing a file that has
 * grown too large and holding each guest to a share of the current file. The limits are read anew
 * for every line once `LimitLog` has named the settings.
 */
#include "core/Log.h"

#include <fcntl.h>
#include <sys/stat.h>
#include <unistd.h>

#include <filesystem>
#include <limits>
#include <map>
#include <mutex>

#include "core/Settings.h"

namespace services {
namespace {

struct LogFile {
  // Without settings, the largest number there is, which no line or file reaches.
  size_t Limit(const char* setting) const {
    return settings ? settings->Number(setting) : std::numeric_limits<size_t>::max();
  }

  std::mutex mutex;
  const Settings* settings = nullptr;
  std::map<std::string, size_t> written;  // by guest, into this file
};

LogFile& TheLog() {
  static LogFile log;
  return log;
}

// False if the file can't give way. A terminal or a pipe needs no new one.
bool BeginNewFile() {
  std::error_code error;
  // The link names the file that standard error is open on. For a pipe it names nothing in the
  // file system, so the renaming below fails.
  const std::filesystem::path file = std::filesystem::read_symlink("/proc/self/fd/2", error);
  if (error) return false;
  // Replaces an earlier ".old", so at most two files are kept. Standard error still points to the
  // renamed file until dup2.
  std::filesystem::rename(file, file.string() + ".old", error);
  if (error) return false;
  const int fresh = open(file.c_str(), O_WRONLY | O_CREAT | O_APPEND | O_CLOEXEC, 0600);
  if (fresh < 0) return false;
  dup2(fresh, STDERR_FILENO);
  close(fresh);
  return true;
}

bool IsFull(size_t limit) {
  struct stat status {};
  // Terminals and pipes have no size to outgrow, so they are never full.
  return fstat(STDERR_FILENO, &status) == 0 && S_ISREG(status.st_mode) &&
         static_cast<size_t>(status.st_size) >= limit;
}

}  // namespace

void Log(std::string line, const std::string& guest) {
  LogFile& log = TheLog();
  const std::lock_guard lock(log.mutex);
  if (const size_t longest = log.Limit("log.longestLine"); line.size() > longest)
    line = line.substr(0, longest) + "…";
  line += '\n';
  if (IsFull(log.Limit("log.size"))) {
    // If a full file can't be replaced, the line is dropped and the file grows no further.
    if (!BeginNewFile()) return;
    log.written.clear();
  }
  if (!guest.empty()) {
    size_t& written = log.written[guest];
    const size_t share = log.Limit("log.guestShare");
    // The line that uses up the share is still written whole, with a note. With a share of 100 and
    // 90 written, a line of 20 makes 110; the guest's next lines are dropped until a new file
    // begins.
    if (written >= share) return;
    written += line.size();
    if (written >= share) line += "that was the share of " + guest + "\n";
  }
  if (write(STDERR_FILENO, line.data(), line.size()) < 0) return;  // there is nobody to tell
}

void LimitLog(const Settings& settings) {
  LogFile& log = TheLog();
  const std::lock_guard lock(log.mutex);
  // Only the address is kept, so the settings must outlive all logging.
  log.settings = &settings;
}

}  // namespace services
