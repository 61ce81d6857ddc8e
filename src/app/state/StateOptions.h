/*
 * Adds to the general options the keys under which a state finds its parameters; each key's text
 * equals the name of its constant.
 */
#pragma once

#include "foundation/containers/Options.h"

// What a game state is run with.
class StateOptions : public Options {
 public:
  using Options::Options;

  static constexpr const char* MODE = "MODE";
  static constexpr const char* DELEGATE = "DELEGATE";
  static constexpr const char* TARGET_VIEW = "TARGET_VIEW";
  static constexpr const char* TARGET_STATE = "TARGET_STATE";
  static constexpr const char* CALLER_VIEW = "CALLER_VIEW";
  static constexpr const char* CALLER_STATE = "CALLER_STATE";
};
