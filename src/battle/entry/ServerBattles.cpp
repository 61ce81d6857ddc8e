/*
 * Keeps the pair of digests from the latest record that wasn't empty, and checks a battle's digest
 * against them.
 */
#include "battle/entry/ServerBattles.h"

#include "data/records/Record.h"
#include "engine/objects/Global.h"

namespace ServerBattles {

static engine::Global<std::pair<std::string, std::string>> reportable;

void Take(std::string_view record) {
  if (record.empty()) return;
  *reportable = {};
  Record(record, 2)(reportable->first, reportable->second);
}

bool HaveReplaced(const std::string& digest) {
  const auto& [open, won] = *reportable;
  // With both digests empty nothing is known, so no battle counts as replaced.
  return !digest.empty() && !(open + won).empty() && digest != open && digest != won;
}

}  // namespace ServerBattles
