#pragma once

#include <memory>
#include <optional>

#include "engine/scene/Component.h"

struct OpusDecoder;
struct OpusEncoder;

namespace engine {
class Microphone;
}

// Talk among the players of a room, as Opus on a link of its own. Each device makes one object over the
// relay, with a recorder that only its maker switches on, and a speaker through which the others hear him.
namespace engine::Relay {

struct Voice {
  // With the credentials of the relay's client. A lost link is made again while that is in its room.
  static void Connect();
  static void Disconnect();
  static bool IsInRoom();

  // Takes a message of the relay. False if it makes no sense, which ends the link.
  static bool Receive(std::string_view message);
};

class VoiceRecorder : public Component {
 public:
  static const ClassInfo& Class();
  VoiceRecorder();
  ~VoiceRecorder() override;

  void SetTransmitting(bool isTransmitting);  // the microphone is open only meanwhile

  void OnUpdate() override;
  void OnDisabled() override { SetTransmitting(false); }

 private:
  std::unique_ptr<Microphone> _microphone;
  std::shared_ptr<OpusEncoder> _encoder;
  std::vector<int16_t> _unsent;
};

// Feeds the `AudioStream` of its object.
class VoiceSpeaker : public Component {
 public:
  static const ClassInfo& Class();

  void Hear(int32_t spokenAt, std::string_view packet);  // by the speaker's clock, in milliseconds

  void OnCreated() override;

 private:
  bool _IsLate(int32_t spokenAt);

  std::shared_ptr<OpusDecoder> _decoder;
  std::optional<int64_t> _shortestWay;  // from his clock to this one
};

}  // namespace engine::Relay
