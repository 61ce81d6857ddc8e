/*
 * Describes the lobby's records to the serializer and writes a shared team as text, slot by slot.
 * Both text forms go through JoinSlots and differ only in what they tell of a card.
 */
#include "multiplayer/records/LobbyRecords.h"

#include "battle/entry/GameEnterData.h"

namespace MPGame {

DESCRIBE(MPPlayerServerIdentifier, engine::NoBase, {"uid", &MPPlayerServerIdentifier::uid},
         {"name", &MPPlayerServerIdentifier::name}, {"session", &MPPlayerServerIdentifier::session})
DESCRIBE(MPUserTeam, UserTeam)

static std::string JoinSlots(const UserTeam& team, std::string (*textOf)(const Card&)) {
  std::string text;
  for (int32_t slot = 0; slot < team.teamSize(); ++slot) {
    std::shared_ptr<Card> card = team.GetCardAtIndex(slot);
    // An empty slot still writes "0", so the place in the text remains the slot's number:
    // "u1,12|0|u3,40" has nobody in slot 1.
    text += (slot ? "|" : "") + (card ? textOf(*card) : "0");
  }
  return text;
}

std::string MPUserTeam::ToJson() const {
  return JoinSlots(*this,
                   [](const Card& card) { return card.cardOwnerUid + "," + std::to_string(card.id()); });
}

std::string MPUserTeam::ToDebugString() const {
  // As in ToJson, but with the monster's id too, such as "u1#12#305".
  return JoinSlots(*this, [](const Card& card) {
    return card.cardOwnerUid + "#" + std::to_string(card.id()) + "#" + std::to_string(card.monsterId());
  });
}

MultiplayGameRoomInfo::MultiplayGameRoomInfo(const GameEnterData& gameEnterData)
    : floorInfo(gameEnterData.currentFloorInfo), roomPassword(gameEnterData.roomPassword) {}

}  // namespace MPGame
