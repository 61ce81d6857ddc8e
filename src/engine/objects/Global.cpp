/*
 * Keeps a list of the globals made so far and resets them from the last to the first.
 */
#include "engine/objects/Global.h"

#include <vector>

namespace engine {

namespace {
std::vector<std::pair<void*, void (*)(void*)>>& Made() {
  static auto* made = new std::vector<std::pair<void*, void (*)(void*)>>;
  return *made;
}
}  // namespace

void detail::NoteGlobal(void* global, void (*reset)(void*)) {
  Made().emplace_back(global, reset);
}

void ResetGlobals() {
  auto& made = Made();
  while (!made.empty()) {
    auto [global, reset] = made.back();
    // Taken off before the reset, so that a global made by a destructor joins the list and is
    // dropped too.
    made.pop_back();
    reset(global);
  }
}

}  // namespace engine
