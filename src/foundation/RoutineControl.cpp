/*
 * Makes the RoutineControl component reachable from everywhere; the one created last is the
 * instance.
 */
#include "foundation/RoutineControl.h"

#include "engine/Global.h"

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
