#pragma once

// What only a shared battle shows. Alone, there is nobody to hear of it.
namespace GP {

class GPMainLogic;

// The stamps that players send each other.
class EmojiHandler {
 public:
  void Init(GPMainLogic* gp);
  void Destroy() {}
};

// The button that lets a player talk to the others.
class AudioHandler {
 public:
  void Init(GPMainLogic* gp);
  void Destroy() {}
};

}  // namespace GP
