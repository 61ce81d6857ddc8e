// Both ends of the relay's links. An input is a row of messages, each with a byte of its length in front.

#include <vector>

#include "engine/platform/AudioStream.h"
#include "engine/relay/RelayClient.h"
#include "engine/relay/SharedObject.h"
#include "engine/relay/Voice.h"
#include "engine/scene/SceneObject.h"
#include "fuzz/Fuzz.h"
#include "multiplayer/relay/Rooms.h"

namespace {

std::vector<std::string_view> MessagesOf(std::string_view bytes) {
  std::vector<std::string_view> messages;
  while (!bytes.empty()) {
    messages.push_back(bytes.substr(1, static_cast<uint8_t>(bytes[0])));
    bytes.remove_prefix(1 + messages.back().size());
  }
  return messages;
}

// Three peers take turns.
FUZZ(RelayService) {
  using namespace services::relay;
  const auto ignore = [](Rooms::Uid, const Message&) {};
  Rooms rooms(ignore, ignore);
  rooms.allowedObjects = {"S"};
  for (int64_t count = 0; std::string_view message : MessagesOf(bytes)) {
    const Rooms::Uid uid = 1 + count % 3;
    rooms.SetTime(++count * 1000);
    try {
      message.starts_with(static_cast<char>(Asked::Sound)) ? rooms.ReceiveSound(uid, message)
                                                           : rooms.Receive(uid, message);
    } catch (const BadPeer&) {
      rooms.Leave(uid);
    }
  }
  try {
    while (!TakeFrame(bytes).empty()) continue;
  } catch (const BadPeer&) {
  }
}

// No relay is named, so its link gets nowhere, and the messages are handed to it.
FUZZ(RelayClient) {
  using namespace engine;
  [[maybe_unused]] static const auto speaker = [] {
    Ref<SceneObject> object = SceneObject::Create("Speaker");
    object->AddComponent<Relay::SharedObject>()->maker = 1;
    object->AddComponent<AudioStream>();
    return object->AddComponent<Relay::VoiceSpeaker>();
  }();
  Relay::Client client;
  client.Connect({});
  for (std::string_view message : MessagesOf(bytes)) {
    client.JoinRoom("R");
    client.SetRoomProperty("h", true);
    if (!Relay::Voice::Receive(message) || message.size() == 1) client.Receive(message);
  }
}

}  // namespace
