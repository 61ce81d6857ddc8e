#pragma once

// The game's start-up hook: runs once, when the first scene has loaded.
struct AutoInitGP {
  static void OnGameStart();
};
