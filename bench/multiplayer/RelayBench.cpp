/*
 * Measures the relay from both ends: the server's processor time with many rooms in battle, and
 * what three speaking players add to a frame of the game. BusyRoom plays one room through raw
 * peers, in step with a clock that the bench sets on the server. For the voices, three peers send
 * encoded packets to a real client, and frames with and without speech are compared. Both benches
 * run once and report their result as a counter.
 */
#include <benchmark/benchmark.h>
#include <opus/opus.h>

#include <cmath>
#include <deque>

#include "Figure.h"
#include "engine/platform/AudioStream.h"
#include "engine/relay/RelayClient.h"
#include "engine/relay/Voice.h"
#include "multiplayer/voice/VoiceParleyController.h"
#include "services/RelayPeer.h"
#include "support/LongPlay.h"
#include "support/Player.h"

namespace {

using namespace wire;

// Four players, each with his two links. Every message is heard before the next is sent, so the relay can't
// save by taking several at once.
class BusyRoom {
 public:
  // The first player finds no game link yet and creates the room; the others join it. The second
  // link of each is his voice link.
  BusyRoom(const std::string& name, std::span<const std::unique_ptr<GameClient>> players) {
    for (const auto& player : players) {
      _voices.emplace_back(*player, true);
      const std::string entry = _games.empty() ? Create(name) : Join(name);
      _games.emplace_back(*player).Asks(entry);
    }
  }
  // Takes in what joining has left on the links, so that PlaySecond doesn't mistake it for an
  // answer to its own messages.
  void Settle() {
    for (RelayPeer& game : _games) game.Hears();
  }

  // A turn takes four seconds: six statuses of each, the master's three records, a move and its aiming.
  void PlaySecond(int second) {
    // Each of the eight links pings and waits for one answer.
    for (auto* links : {&_games, &_voices}) {
      for (RelayPeer& link : *links) {
        link.Send(Ping);
        _Expect(link);
      }
    }
    // Two statuses in even seconds and one in odd ones: 2 + 1 + 2 + 1 = 6 in a turn.
    for (int step = 0; step < (second % 2 == 0 ? 2 : 1); ++step)
      for (RelayPeer& game : _games) _Tell(game, SetPlayer("F", Octet(2) + Octet(step)));
    // Second 1 of each turn writes "i", the other three write "h".
    _Tell(_games[0], SetRoom(second % 4 == 1 ? "i" : "h", BytesValue(std::string(1500, 'x'))));
    for (int sample = 0; sample < 2; ++sample)
      _Tell(_games[1], Event(12, BytesValue(std::string(200, 'x')), All));
  }

 private:
  // Takes exactly one message, whatever it holds. Each one sent therefore has to bring one to
  // every link that waits, or the count gets out of step.
  static void _Expect(RelayPeer& link) {
    if (link.Next() == Closed) throw std::runtime_error("a link was dropped");
  }
  // The sender hears his own message too, so all four game links are read.
  void _Tell(RelayPeer& sender, const std::string& message) {
    sender.Send(message);
    for (RelayPeer& game : _games) _Expect(game);
  }

  std::deque<RelayPeer> _games, _voices;
};

void RelayLongPlayRoomsInBattle(benchmark::State& state) {
  // The first number is the small size and the second the long one; 100 rooms of four players with
  // two links each make 800 connections.
  const int roomCount = PlaySize(2, 100), seconds = PlaySize(4, 20);
  ServerProcess server({}, {"--set", "own.connections=2000"});
  std::deque<BusyRoom> rooms;
  // The offset 4 * i gives each room accounts of its own.
  for (int i = 0; i < roomCount; ++i)
    rooms.emplace_back("R" + std::to_string(i), RegisterPlayers(server, 4, 4 * i)).Settle();
  for (auto _ : state) {
    const double before = server.ProcessorSeconds();
    for (int second = 0; second < seconds; ++second) {
      // The relay's clock goes on in steps of 50 ms, not in one leap: second 3 runs from 3050 to
      // 4000. The rooms play once it has arrived.
      for (int tick = 1; tick <= 20; ++tick)
        server.Set("relay clock", std::to_string(1000 * second + 50 * tick));
      for (BusyRoom& room : rooms) room.PlaySecond(second);
    }
    // Processor seconds per second of play, scaled to 100 rooms: 0.004 s over 4 seconds with 2
    // rooms is 0.001 * 100 / 2 = 0.05 cores.
    state.counters["cores"] = (server.ProcessorSeconds() - before) / seconds * 100 / roomCount;
  }
}
BENCHMARK(RelayLongPlayRoomsInBattle)->Iterations(1);
const Figure rooms({.what = "the relay with 100 rooms of four in battle",
                    .bench = "RelayLongPlayRoomsInBattle",
                    .counter = "cores",
                    .atMost = 0.1,
                    .unit = "cores"});

// A second of a wavering vowel, in packets of 20 ms.
std::vector<std::string> Speech() {
  // 960 samples at 48,000 a second are 20 ms, so the loop makes 50 packets.
  constexpr int Frequency = 48000, Samples = 960;
  const std::shared_ptr<OpusEncoder> encoder(
      opus_encoder_create(Frequency, 1, OPUS_APPLICATION_VOIP, nullptr), &opus_encoder_destroy);
  opus_encoder_ctl(encoder.get(), OPUS_SET_BITRATE(24000));
  std::vector<std::string> packets;
  for (int at = 0; at < Frequency;) {
    int16_t samples[Samples];
    for (int16_t& sample : samples) {
      // The pitch is about 191 Hz and wavers between some 84 and 298. `at` runs on across the
      // packets, so the wave has no jumps at their borders.
      const double phase = 0.025 * at + 20 * std::sin(0.0007 * at);
      // The three parts add up to at most 1.84 * 6000 = 11,000, which fits into 16 bits.
      sample =
          static_cast<int16_t>(6000 * (std::sin(phase) + std::sin(3 * phase) / 2 + std::sin(7 * phase) / 3));
      ++at;
    }
    // At 24,000 bits a second a packet takes about 60 bytes, so 400 leave ample room.
    unsigned char packet[400];
    packets.emplace_back(reinterpret_cast<char*>(packet),
                         opus_encode(encoder.get(), samples, Samples, packet, sizeof packet));
  }
  return packets;
}

// Of all threads, the sending of the three peers included.
void FrameWithThreeVoices(benchmark::State& state) {
  constexpr int Frames = 300;
  TestServer server;
  Player player(server, {.state = IGameState::State::Any, .phone = {.draws = false}});
  Drive& drive = player.GetDrive();
  // Three accounts for the peers and the last for the game's own client.
  const auto accounts = RegisterPlayers(server, 4);
  std::deque<RelayPeer> games, voices;
  for (int i = 0; i < 3; ++i) {
    voices.emplace_back(*accounts[i], true);
    games.emplace_back(*accounts[i]).Send(i == 0 ? Create("R") : Join("R"));
    games.back().Asks(MakeSpeaker());
  }
  auto& client = engine::Relay::Client::Get();
  // Set before the client joins, since the peers' speakers are already in the room by then.
  client.allowedObjects = {VoiceParley::VoiceParleyController::SpeakerName};
  client.Connect({"orlunde-local", "10.0", accounts[3]->uid, accounts[3]->session});
  // Connecting, joining and the voice link build on one another, and each gets two frames before
  // the next begins.
  drive.Frame(2);
  client.JoinRoom("R");
  drive.Frame(2);
  engine::Relay::Voice::Connect();
  drive.Frame(2);

  const std::vector<std::string> speech = Speech();
  auto milliseconds = [&](bool talks) {
    const std::clock_t before = std::clock();
    for (size_t frame = 0, sent = 0; frame < Frames; ++frame) {
      // Five packets in six frames, as 50 packets of 20 ms fill the 60 frames of a second. Packet
      // 1 waits for frame 2, because 6 <= 5 is false in frame 1. Over 300 frames each voice sends
      // 250 packets, going through the speech five times.
      for (; talks && sent * 6 <= frame * 5; ++sent)
        for (RelayPeer& voice : voices) voice.Send(Sound(20 * sent, speech[sent % speech.size()]));
      // Done with and without speech, so that reading costs both measurements the same and nothing
      // piles up on the links.
      for (RelayPeer& voice : voices) voice.Hears();
      drive.Frame();
    }
    return 1000.0 * static_cast<double>(std::clock() - before) / CLOCKS_PER_SEC / Frames;
  };
  milliseconds(false);  // until the home screen has come to rest
  for (auto _ : state) {
    const double silent = milliseconds(false);
    // The silent frames are taken off, so that only the cost of the voices is left, including that
    // of the peers who send them.
    state.counters["more"] = milliseconds(true) - silent;
  }
  // Makes sure that the voices really sounded; otherwise a low figure could just mean that nothing
  // was played.
  int heard = 0;
  for (const auto& stream :
       VoiceParley::VoiceParleyController::GetInstance()->Object()->GetComponentsBelow<engine::AudioStream>())
    heard += stream->Loudness() > 0.05f;
  if (heard != 3) throw std::runtime_error("not all three are heard");
}
BENCHMARK(FrameWithThreeVoices)->Iterations(1);
// The counter is in milliseconds already, and the table takes it as it stands.
const Figure voices({.what = "what three voices add to a frame",
                     .bench = "FrameWithThreeVoices",
                     .counter = "more",
                     .atMost = 0.5});

}  // namespace
