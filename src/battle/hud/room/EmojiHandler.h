#pragma once

#include <cstdint>

namespace MPGame {
enum class Emoji : uint8_t;
}

namespace GP {

class GPMainLogic;
class Player;

enum class EmojiType : int32_t { LOVE, HAPPY, SPEECHLESS, SWEAT, SURPRISE, SIGH, AUDIO };

// The stamps that the players of a shared battle send each other.
class EmojiHandler {
 public:
  void Init(GPMainLogic* gp);
  void Destroy() {}

  void ReceiveEmoji(EmojiType type, const Player* player, bool isAutoHide);
  static EmojiType ConvertEmoji(MPGame::Emoji code);
};

}  // namespace GP
