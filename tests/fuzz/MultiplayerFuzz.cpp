/*
 * Reads the same bytes as several battle messages, first through a ByteReader and then through the
 * overloads for packed bytes. ReadAs writes an accepted message out and aborts if that cannot be
 * read again; it does not compare the two.
 */
#include <cstdlib>

#include "fuzz/Fuzz.h"
#include "multiplayer/MPCommon.h"
#include "multiplayer/battle/MPCore.h"
#include "multiplayer/records/BattleMessages.h"

using namespace MPGame;

// Whatever is read can be sent on, and is a record then too.
template <class Message>
static void ReadAs(std::string_view bytes) {
  ByteReader reader(bytes);
  if (std::optional<Message> message = Message::FromArray(reader)) {
    ByteWriter writer;
    Message::ToArray(*message, writer);
    ByteReader again(writer.bytes);
    if (!Message::FromArray(again)) std::abort();
  }
}

FUZZ(BattleMessages) {
  ReadAs<GameTurnMessage>(bytes);
  ReadAs<PlayerStartMoveMessage>(bytes);
  ReadAs<TurnActionMessage>(bytes);
  ReadAs<RetryStatusMessage>(bytes);
  ReadAs<StartGameMessage>(bytes);
  ReadAs<PvpResult>(bytes);
  // As they come, packed.
  GameTurnMessage::FromArray(bytes);
  StartGameMessage::FromArray(bytes);
  CharacterData::FromByteArray(bytes);
  // The shoot data is parsed in a step of its own, reached only through a readable action.
  if (auto action = TurnActionMessage::FromArray(bytes))
    MPCore::_ExtractPlayerShootMessage(action->shootData);
}
