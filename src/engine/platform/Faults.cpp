/*
 * Hands faults to one watcher function, and turns things that aren't there into a warning told
 * once for each kind and name.
 */
#include "engine/platform/Faults.h"

#include <atomic>
#include <string>
#include <unordered_set>

#include "engine/objects/Global.h"
#include "engine/platform/Log.h"

namespace engine::Faults {

namespace {
std::atomic<void (*)(std::string_view)> watching;
Global<std::unordered_set<std::string>> told;
}  // namespace

void Missing(std::string_view kind, std::string_view name) {
  auto [text, isNew] = told->insert("no such " + std::string(kind) + ": " + std::string(name));
  if (!isNew) return;
  // The log doesn't report warnings as faults, so the watcher is told here.
  Report(*text);
  Log::Warning(*text);
}

void Report(std::string_view text) {
  // One load, so that a change on another thread can't slip a null in between the check and the
  // call.
  if (auto* watcher = watching.load()) watcher(text);
}

void SetWatcher(void (*watcher)(std::string_view text)) {
  watching = watcher;
}

}  // namespace engine::Faults
