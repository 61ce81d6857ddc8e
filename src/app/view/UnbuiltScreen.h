#pragma once

#include <string>

#include "app/state/IGameState.h"

// For a tab, a button or a menu entry whose screen may not be built yet:
//
//   if (UnbuiltScreen::Stops(State::GuildState)) return;
//
// Where it is missing, a dialog tells the player so. Once it is there, the way is open by itself.
struct UnbuiltScreen {
  static bool Stops(IGameState::State state);
  static bool Stops(const std::string& screen);  // the class of a view, or the template of a canvas screen
  static bool IsMissing(const std::string& screen);  // without a word
};
