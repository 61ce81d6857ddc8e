/*
 * Tests the flags of cards and items against a bit filter, one group at a time: within a group a
 * single shared bit is enough, but every group must agree.
 */
#include "data/cards/FilterOrdering.h"

#include "data/cards/Card.h"
#include "engine/objects/Global.h"

using namespace Game::Filter;

static engine::Global<Game::Order> lastOrder;

Game::Order& Ordering::lastOrderType() {
  return *lastOrder;
}

static constexpr uint64_t groups[] = {TeamGroup,   ProtectionGroup, ElementGroup, RareGroup,
                                      GenderGroup, DatingGroup,     RoleGroup};

uint64_t FilterOrdering::Normalized(uint64_t filter) {
  for (uint64_t group : groups)
    if (!(filter & group)) filter |= group;
  return filter;
}

bool FilterOrdering::Passes(uint64_t flags, uint64_t filter) {
  // Flags without any bit in a group fail there, even when the filter holds that whole group.
  return std::all_of(std::begin(groups), std::end(groups),
                     [=](uint64_t group) { return flags & filter & group; });
}
