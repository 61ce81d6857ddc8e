#pragma once

#include "app/ApplicationControl.h"
#include "engine/scene/Template.h"
#include "support/Drive.h"

// The game's first scene, with everything that screens need, but without the game: no service has started,
// and no state runs.
class ScreenDrive : public Drive {
 public:
  explicit ScreenDrive(Options options = Options()) : Drive(options) {
    auto scene = engine::Resources::Load<engine::Template>("Main");
    scene->Root()->GetComponentBelow<ApplicationControl>()->startsGame = false;
    engine::Engine::Start("Main");
  }
};
