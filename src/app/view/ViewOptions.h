/*
 * Gives typed access to four entries of the options, the view and the state of the caller and of
 * the target, each under its own string key.
 */
#pragma once

#include <string>

#include "app/state/IGameState.h"
#include "foundation/containers/Options.h"

namespace CV {

// What a screen is opened with.
class ViewOptions : public Options {
 public:
  using Options::Options;

  // Empty, or `Any`, where they are not given.
  std::string callerView() const { return Get<std::string>("CALLER_VIEW"); }
  std::string targetView() const { return Get<std::string>("TARGET_VIEW"); }
  IGameState::State callerState() const { return Get<IGameState::State>("CALLER_STATE"); }
  IGameState::State targetState() const { return Get<IGameState::State>("TARGET_STATE"); }
  // Each setter has to use the same key and the same type as its getter above: a view goes in and
  // out as a string, a state as IGameState::State, not as a number.
  void SetCallerView(const std::string& view) { Set("CALLER_VIEW", view); }
  void SetTargetView(const std::string& view) { Set("TARGET_VIEW", view); }
  void SetCallerState(IGameState::State state) { Set("CALLER_STATE", state); }
  void SetTargetState(IGameState::State state) { Set("TARGET_STATE", state); }
};

}  // namespace CV
