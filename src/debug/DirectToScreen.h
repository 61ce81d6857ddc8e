#pragma once

#include <optional>
#include <string>

// To a screen by its name, also one that no control leads to: `./play --open=SettingCreditView`.
struct DirectToScreen {
  // The screen of that option, once in a run.
  static void OpenIfAsked();
  // What that option names, where there is no such screen.
  static std::optional<std::string> UnknownScreen();
  // By its sample if it has one. Else a state is run, a view is pushed, and a canvas screen fills the page.
  static void Open(const std::string& name);
  static bool IsScreen(const std::string& name);

  // How to open a screen that needs options, or a reply first. It stands as a constant in samples/:
  //
  //   const DirectToScreen::Sample zone("AdventureRankingView", [] { …PushView(…, {{"ZONE_ID", 1}}); });
  struct Sample {
    Sample(const char* name, void (*open)());
  };
};
