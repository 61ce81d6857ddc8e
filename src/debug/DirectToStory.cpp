/*
 * Plays a story by its id, from the option or, through the sample, when DramaView is opened by
 * name. Both go through Play, whose callback runs the home state after the scenario.
 */
#include "debug/DirectToStory.h"

#include "app/state/GameStateController.h"
#include "debug/DirectToScreen.h"
#include "engine/platform/Settings.h"
#include "foundation/numbers/NumberText.h"
#include "story/DramaController.h"

namespace {

const engine::Setting askedStory("story", "", "the story that is played once the player is at home");
engine::Global<bool> hasPlayed;

void Play(int32_t id) {
  DramaController::GetInstance()->StartScenario(id, [](int32_t, int32_t) {
    CV::GameStateController::GetInstance()->RunState(IGameState::State::MyPageMainState);
  });
}

const DirectToScreen::Sample firstStory("DramaView", [] { Play(110111); });

}  // namespace

void DirectToStory::PlayIfAsked() {
  // Text that isn't a number plays id 0.
  if (!askedStory.Get().empty() && !std::exchange(*hasPlayed, true))
    Play(ReadNumber<int32_t>(askedStory.Get()).value_or(0));
}
