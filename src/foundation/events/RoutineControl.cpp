/*
 * Keeps the component created last in a global reference, from which other code fetches it as
 * host.
 */
#include "foundation/events/RoutineControl.h"

#include "engine/objects/Global.h"

DESCRIBE(RoutineControl, engine::Component)

namespace {
engine::Global<engine::Ref<RoutineControl>> host;
}

engine::Ref<RoutineControl> RoutineControl::instance() {
  return *host;
}

void RoutineControl::OnCreated() {
  *host = this;
}
