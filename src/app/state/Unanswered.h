#pragma once

#include "engine/scene/Routine.h"

namespace CV {
class GameState;
}

// For a state's hook that waits for the server, before it asks. Some refusals end in a dialog and bring no
// answer: once the player has closed it, and the state still waits in the same hook, this is called.
engine::Ref<engine::RunningRoutine> WhenUnanswered(engine::Ref<CV::GameState> state, engine::Action<> goOn);
