/*
 * Counts the owners of objects by class, and the allocated bytes, when it is made and again when
 * it is asked, and tells what has grown. Fewer objects or bytes than before are no finding.
 */
#include "support/Leftovers.h"

#include "app/TouchController.h"
#include "engine/objects/OwnerCount.h"
#include "engine/scene/Scene.h"
#include "foundation/system/Watchdog.h"
#include "support/AllocatedBytes.h"

namespace {

std::map<std::string, int> CountOwners() {
  std::map<std::string, int> counts;
  int others = static_cast<int>(engine::OwnerCount());
  // Each class is entered and taken off the total in one go. Of 100 owners, 60 and 30 in two
  // classes leave 10 that no object of the scene accounts for.
  for (const engine::Scene::Census& census : engine::Scene::CountObjects())
    others -= counts[std::string(census.className)] = static_cast<int>(census.count);
  counts["a routine, a tween or another owner outside the scene"] = others;
  return counts;
}

// The log keeps a fixed number of lines, and a line may be a whole reply.
size_t BytesBesideTheLog() {
  size_t bytes = AllocatedBytes();
  for (const std::string& line : Watchdog::GetInstance()->lines()) bytes -= line.capacity();
  return bytes;
}

}  // namespace

Leftovers::Leftovers() {
  // Both are used before the counting, so that whatever their first use sets up belongs to the
  // note and isn't taken for a leftover.
  TouchController::GetInstance();
  Watchdog::GetInstance();
  _owners = CountOwners();
  _bytes = BytesBesideTheLog();
}

testing::AssertionResult Leftovers::AreNone(size_t bytes) const {
  std::string found;
  // Up to `bytes` of growth passes. Beyond that the text names the whole growth, not just the
  // excess.
  if (size_t now = BytesBesideTheLog(); now > _bytes + bytes)
    found += "\n  " + std::to_string(now - _bytes) + " bytes";
  for (const auto& [name, count] : CountOwners()) {
    // A class that wasn't there at first counts from 0.
    const int before = _owners.contains(name) ? _owners.at(name) : 0;
    if (count > before) found += "\n  " + std::to_string(count - before) + " × " + name;
  }
  if (auto touch = TouchController::GetInstance(); touch->IsLock())
    found += "\n  the touch lock, held by " + touch->Holders();
  if (found.empty()) return testing::AssertionSuccess();
  return testing::AssertionFailure() << "left behind:" << found;
}
