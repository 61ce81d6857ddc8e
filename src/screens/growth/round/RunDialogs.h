#pragma once

#include <vector>

#include "app/state/IGameState.h"
#include "ui/dialog/DialogInfo.h"

// The settings menu of a raising run, and the questions behind its lines.
namespace RunDialogs {

struct Line {
  const char* text;
  engine::Action<> action;
};
// Each line closes it, and then acts.
DialogInfo::Ptr MakeMenu(const std::vector<Line>& lines);

// Tells whether the player is sure, once the question has left the screen.
void AskToGiveUp(engine::Action<bool> onClosed, const char* title = "UI_C06_01",
                 const char* message = "UI_C06_06");
// The run stays stored.
void AskToSuspend(IGameState::State destination, engine::Action<> onClosed = {});

}  // namespace RunDialogs
