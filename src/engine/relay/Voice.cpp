/*
 * Carries speech between the players of a room over a second link to the relay. The recorder cuts
 * the microphone's samples into packets of 20 ms, encodes them with Opus and sends them with a
 * time. Service fetches what arrives, and Receive passes each packet to the speaker registered
 * under its maker's number, which drops late ones, decodes the others and feeds them to the audio
 * stream. The link, its welcome and the speakers lie in one global state. Sound goes out only
 * after the relay's welcome, and a lost link is tried again after a second while voice is wanted.
 */
#include "engine/relay/Voice.h"

#include <opus/opus.h>

#include <array>

#include "engine/objects/Global.h"
#include "engine/platform/AudioStream.h"
#include "engine/platform/Microphone.h"
#include "engine/relay/RelayLink.h"
#include "engine/relay/RelayMessages.h"
#include "engine/relay/SharedObject.h"
#include "engine/scene/Engine.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Time.h"

namespace engine::Relay {

DESCRIBE(VoiceRecorder, Component)
DESCRIBE(VoiceSpeaker, Component)

namespace {

constexpr int Frequency = Microphone::Frequency;
static_assert(Frequency == StreamBuffer::Frequency);
constexpr int PacketMilliseconds = 20, PacketSamples = Frequency / 1000 * PacketMilliseconds;
constexpr int BitsPerSecond = 24000, Effort = 3;
constexpr int LateMilliseconds = 300, LatePackets = LateMilliseconds / PacketMilliseconds;
// 300 ms are 15 packets, so this is 1200 bytes; the recorder stops sending above twice that, 2400.
constexpr size_t LateBytes = size_t{LatePackets} * 80;
constexpr double RetrySeconds = 1;

struct VoiceState {
  bool isWanted = false, isWelcome = false;
  std::unique_ptr<Link> link;
  double nextTry = 0;
  std::map<int32_t, Ref<VoiceSpeaker>> speakers;  // by their makers
};
Global<VoiceState> voiceState;

int32_t Milliseconds() {
  // Going through 64 bits lets the number wrap after some 24 days. Converting a double beyond the
  // range of 32 bits directly would be undefined.
  return static_cast<int32_t>(static_cast<int64_t>(Time::RealNow() * 1000));
}

void EndLink() {
  voiceState->link.reset();
  voiceState->isWelcome = false;
  voiceState->nextTry = Time::RealNow() + RetrySeconds;
}

void Service() {
  if (!voiceState.Exists() || !voiceState->isWanted) return;
  if (!voiceState->link) {
    // Outside a room Connect makes no link, so this is repeated each frame until the client is in
    // one.
    if (Time::RealNow() >= voiceState->nextTry) Voice::Connect();
    return;
  }
  voiceState->link->Service();
  // A message that makes no sense destroys the link, so the loop must be left at once. Failure is
  // asked for only when no message is left.
  while (const std::optional<std::string> message = voiceState->link->Next())
    if (!Voice::Receive(*message)) return EndLink();
  if (voiceState->link->Failure()) EndLink();
}
FrameStep serveVoice(Phase::Arrivals, &Service, 1);  // after the room's, which makes the speakers

}  // namespace

// ---- The link

void Voice::Connect() {
  voiceState->isWanted = true;
  if (!voiceState->link && Client::Get().IsInRoom())
    voiceState->link = std::make_unique<Link>(Client::Get().GetCredentials(), Link::For::Voice);
}

void Voice::Disconnect() {
  voiceState->isWanted = false;
  EndLink();
}

bool Voice::IsInRoom() {
  return voiceState->isWelcome;
}

bool Voice::Receive(std::string_view bytes) {
  Reader message(bytes);
  const auto kind = static_cast<FromRelay>(message.Byte());
  // The first welcome gives true; a second one makes no sense and ends the link.
  if (kind == FromRelay::Welcome) return !std::exchange(voiceState->isWelcome, true);
  const int32_t maker = message.Number(), spokenAt = message.Number();
  const std::string packet = message.Text();
  if (kind != FromRelay::Sound || !message.IsComplete()) return false;
  // A packet for an unknown maker, or for a speaker that is gone, is dropped without blaming the
  // relay.
  if (auto found = voiceState->speakers.find(maker); found != voiceState->speakers.end() && found->second)
    found->second->Hear(spokenAt, packet);
  return true;
}

// ---- Talking

VoiceRecorder::VoiceRecorder() = default;
// Defined here because the header only declares Microphone, and the unique pointer needs the whole
// type to delete it.
VoiceRecorder::~VoiceRecorder() = default;

void VoiceRecorder::SetTransmitting(bool isTransmitting) {
  if (!isTransmitting || !Running()) {
    _microphone.reset();
    _unsent.clear();
  } else if (!_microphone) {
    _encoder.reset(opus_encoder_create(Frequency, 1, OPUS_APPLICATION_VOIP, nullptr), &opus_encoder_destroy);
    // Without an encoder no microphone is opened. OnUpdate relies on this: where there is a
    // microphone, there is an encoder.
    if (!_encoder) return;
    opus_encoder_ctl(_encoder.get(), OPUS_SET_BITRATE(BitsPerSecond));
    opus_encoder_ctl(_encoder.get(), OPUS_SET_COMPLEXITY(Effort));
    _microphone = std::make_unique<Microphone>();
  }
}

void VoiceRecorder::OnUpdate() {
  if (!_microphone) return;
  _microphone->Read(&_unsent);
  const int packets = static_cast<int>(_unsent.size() / PacketSamples);
  // After a long frame only the newest packets are worth sending: of 40 that wait, the first 25
  // are skipped and 15 are sent.
  for (int i = std::max(0, packets - LatePackets); i < packets; ++i) {
    if (!Voice::IsInRoom() || voiceState->link->Unsent() > LateBytes * 2) break;
    std::array<unsigned char, 400> packet{};
    const int size = opus_encode(_encoder.get(), &_unsent[static_cast<size_t>(i) * PacketSamples],
                                 PacketSamples, packet.data(), packet.size());
    if (size <= 0) continue;
    voiceState->link->Send(
        Writer(ToRelay::Sound)
            .Number(Milliseconds())
            .Text({reinterpret_cast<const char*>(packet.data()), static_cast<size_t>(size)}));
  }
  // Whole packets go whether they were sent or not, so speech does not pile up while the link is
  // down or clogged. A remainder shorter than a packet waits for the next frame.
  _unsent.erase(_unsent.begin(), _unsent.begin() + ptrdiff_t{packets} * PacketSamples);
}

// ---- Hearing

void VoiceSpeaker::OnCreated() {
  std::erase_if(voiceState->speakers, [](const auto& entry) { return !entry.second; });
  const Ref<SharedObject> shared = Object()->GetComponent<SharedObject>();
  // An object made by this device gets no decoder and is not registered, so its own voice is not
  // played back.
  if (!shared || shared->IsMine()) return;
  _decoder.reset(opus_decoder_create(Frequency, 1, nullptr), &opus_decoder_destroy);
  // Only a speaker with a decoder is registered, so Hear can use it unchecked when called through
  // Receive.
  if (_decoder) voiceState->speakers[shared->maker] = this;
}

// The clocks have nothing in common, so the quickest packet sets the measure. That gives way slowly, for a
// way that has become longer for good.
bool VoiceSpeaker::_IsLate(int32_t spokenAt) {
  const int64_t way = int64_t{Milliseconds()} - spokenAt;
  // Ways of 5040, 5020 and 5400 give measures of 5040, 5020 and 5021. The last packet is 379 ms
  // behind and counts as late. The added 1 is the slow giving way, 1 ms a packet.
  _shortestWay = std::min(way, _shortestWay.value_or(way) + 1);
  return way - *_shortestWay > LateMilliseconds;
}

void VoiceSpeaker::Hear(int32_t spokenAt, std::string_view packet) {
  const Ref<AudioStream> output = Object()->GetComponent<AudioStream>();
  // The lateness comes first, so that packets which cannot be played still adjust the measure.
  // Opus would take an empty packet for a lost one and invent sound for it.
  if (_IsLate(spokenAt) || !output || packet.empty()) return;
  std::array<int16_t, PacketSamples> samples{};
  const int count = opus_decode(_decoder.get(), reinterpret_cast<const unsigned char*>(packet.data()),
                                static_cast<int32_t>(packet.size()), samples.data(), PacketSamples, 0);
  // The count is negative for a damaged packet, and for one with more samples than the array
  // holds.
  if (count > 0) output->Feed({samples.data(), static_cast<size_t>(count)});
}

}  // namespace engine::Relay
