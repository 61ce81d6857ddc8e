#include "battle/hud/room/EmojiHandler.h"

#include "battle/flow/GPMainLogic.h"
#include "engine/platform/Pending.h"

namespace GP {

void EmojiHandler::Init(GPMainLogic* gp) {
  if (gp->isMultiplay) PENDING("the stamps of a shared battle");
}

void EmojiHandler::ReceiveEmoji(EmojiType, const Player*, bool) {
  PENDING("showing a stamp");
}

EmojiType EmojiHandler::ConvertEmoji(MPGame::Emoji) {
  PENDING("the codes of stamps");
  return EmojiType::HAPPY;
}

}  // namespace GP
