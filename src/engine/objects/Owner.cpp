/*
 * Gives each owner a slot in one table and a generation that tells it from earlier users of that
 * slot. An owner ends in two steps: EndIdentity clears alive, so references test as none, and the
 * destructor then raises the generation, so they no longer reach it.
 */
#include "engine/objects/Owner.h"

#include <cstdlib>
#include <cstring>
#include <new>
#include <vector>

#include "engine/objects/OwnerCount.h"
#include "engine/scene/Routine.h"

namespace engine {

namespace {

// Serves as the table until the first Grow copies it to entry 0, so an empty identity can be
// looked up without a check.
detail::Slot emptySlot = {nullptr, 1, 0};  // the empty identity has generation 0 and matches nothing
uint32_t slotCount = 1;
uint32_t slotCapacity = 1;

void Grow() {
  uint32_t capacity = slotCapacity == 1 ? 1024 : slotCapacity * 2;
  auto* grown = static_cast<detail::Slot*>(std::malloc(capacity * sizeof(detail::Slot)));
  if (!grown) throw std::bad_alloc();
  std::memcpy(grown, detail::slots, slotCount * sizeof(detail::Slot));
  if (detail::slots != &emptySlot) std::free(detail::slots);
  detail::slots = grown;
  slotCapacity = capacity;
}

}  // namespace

namespace detail {
Slot* slots = &emptySlot;
}

namespace {
std::vector<uint32_t>& FreeSlots() {
  static auto* free = new std::vector<uint32_t>;  // outlives every static owner
  return *free;
}
}  // namespace

size_t OwnerCount() {
  return slotCount - 1 - FreeSlots().size();
}

Owner::Owner() {
  uint32_t slot;
  if (auto& free = FreeSlots(); !free.empty()) {
    slot = free.back();
    free.pop_back();
  } else {
    if (slotCount == slotCapacity) Grow();
    slot = slotCount++;
    detail::slots[slot].generation = 1;
  }
  detail::Slot& entry = detail::slots[slot];
  entry.owner = this;
  entry.alive = entry.generation;
  _identity = {slot, entry.generation};
}

Owner::~Owner() {
  EndIdentity();
  Routine::StopAllOf(_identity);
  // Looked up only after the routines are stopped, since an owner made meanwhile could move the
  // table.
  detail::Slot& entry = detail::slots[_identity.slot];
  entry.owner = nullptr;
  // A slot whose numbers are used up stays empty for ever.
  if (++entry.generation != 0) FreeSlots().push_back(_identity.slot);
}

void Owner::EndIdentity() {
  detail::slots[_identity.slot].alive = 0;
}

}  // namespace engine
