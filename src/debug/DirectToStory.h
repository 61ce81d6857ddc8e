#pragma once

// To any story by its id: `./play --story=110111`. At its end the player is at home again.
struct DirectToStory {
  static void PlayIfAsked();  // once in a run
};
