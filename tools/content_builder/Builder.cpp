/*
 * Builds only what has changed, by comparing a signature of each step's input with the one
 * recorded by the last run. The constructor loads the old records, Run makes or skips the steps on
 * several threads, and Finish deletes files that no record names any more and saves the new
 * records. Finish must come after the last Run, as it takes a step that hasn't run for one that is
 * gone.
 */
#include "content_builder/Builder.h"

#include <atomic>
#include <fstream>
#include <mutex>
#include <set>
#include <sstream>
#include <thread>

#include "content_builder/SourceText.h"

namespace content {

namespace fs = std::filesystem;

namespace {

constexpr const char* RecordsFile = ".built";

// Writes beside the target and renames at the end, so a run that breaks off leaves no half-written
// file under the real name.
void WriteWhole(const fs::path& file, const std::string& bytes) {
  fs::create_directories(file.parent_path());
  fs::path unfinished = file;
  unfinished += ".new";
  std::ofstream stream(unfinished, std::ios::binary);
  stream.write(bytes.data(), static_cast<std::streamsize>(bytes.size()));
  // Closed before the check, so that an error in writing out the last bytes is seen too.
  stream.close();
  if (!stream) throw SourceError(file, 0, "can't be written");
  fs::rename(unfinished, file);
}

std::vector<std::string> Split(const std::string& text, char separator) {
  std::vector<std::string> parts;
  std::istringstream stream(text);
  for (std::string part; std::getline(stream, part, separator);) parts.push_back(part);
  return parts;
}

}  // namespace

Builder::Builder(fs::path output, std::string version)
    : _output(std::move(output)), _version(std::move(version)) {
  // With no records file, as on a first run, nothing is known and every step is made.
  std::ifstream stream(_output / RecordsFile);
  for (std::string line; std::getline(stream, line);) {
    std::vector<std::string> parts = Split(line, '\t');
    if (parts.size() >= 2) _before[parts[0]] = {parts[1], {parts.begin() + 2, parts.end()}};
  }
}

std::string Builder::_Signature(const Step& step) const {
  std::string all = _version + step.details;
  for (const fs::path& source : step.sources) {
    std::string bytes = ReadWhole(source);
    // The size marks where a file's bytes end, so that moving bytes from one source to the next
    // changes the text.
    all += source.filename().string() + "/" + std::to_string(bytes.size()) + "/" + bytes;
  }
  return std::to_string(std::hash<std::string>()(all));
}

bool Builder::_IsUpToDate(const Record& record, const std::string& signature) const {
  if (record.signature != signature) return false;
  for (const std::string& file : record.files)
    if (!fs::exists(_output / file)) return false;
  return true;
}

std::vector<std::string> Builder::_Write(const std::vector<BuiltFile>& files) const {
  std::vector<std::string> paths;
  for (const BuiltFile& file : files) {
    WriteWhole(_output / file.path, file.bytes);
    paths.push_back(file.path);
  }
  return paths;
}

void Builder::Run(std::vector<Step> steps) {
  std::atomic<size_t> next = 0;
  std::mutex mutex;
  auto work = [&] {
    // The counter hands each step to one worker. `_before` is only read here and needs no lock;
    // what the workers share and change is touched under the mutex.
    for (size_t i; (i = next++) < steps.size();) {
      const Step& step = steps[i];
      try {
        std::string signature = _Signature(step);
        auto known = _before.find(step.Name());
        bool upToDate = known != _before.end() && _IsUpToDate(known->second, signature);
        Record record = upToDate ? known->second : Record{signature, _Write(step.make())};
        std::lock_guard lock(mutex);
        _now[step.Name()] = std::move(record);
        if (!upToDate) _built.push_back(step.Name());
      } catch (const std::exception& error) {
        std::lock_guard lock(mutex);
        _errors.emplace_back(error.what());
      }
    }
  };
  // Declared after the counter and the mutex, so the threads are joined before those go, and
  // before Run returns.
  std::vector<std::jthread> workers;
  unsigned count = std::min<size_t>(std::max(1U, std::thread::hardware_concurrency()), steps.size());
  for (unsigned i = 0; i < count; ++i) workers.emplace_back(work);
}

bool Builder::Finish() {
  std::set<std::string> kept;
  std::string records;
  for (const auto& [name, record] : _now) {
    records += name + "\t" + record.signature;
    for (const std::string& file : record.files) {
      if (!kept.insert(file).second) _errors.push_back(name + ": another source makes " + file + " too");
      records += "\t" + file;
    }
    records += "\n";
  }
  // Needs `kept` complete. A step that failed has no new record, so its old files go and it is
  // made again next time.
  for (const auto& [name, record] : _before)
    for (const std::string& file : record.files) {
      std::error_code ignored;
      if (!kept.contains(file)) fs::remove(_output / file, ignored);
    }
  WriteWhole(_output / RecordsFile, records);
  return _errors.empty();
}

}  // namespace content
