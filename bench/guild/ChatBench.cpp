/*
 * Measures the guild chat on both sides: what idle connections, a newly opened chat and a new line
 * cost the game, and what relaying costs the service. Member joins a player to a chat on a test
 * server, numbers the lines he writes and runs frames up to the vertices. The benches of the game
 * put messages into the handler directly, while the relay bench sends them through real sockets
 * and reads the server's processor time.
 */
#include <benchmark/benchmark.h>

#include <algorithm>
#include <ctime>
#include <deque>

#include "Figure.h"
#include "app/view/ViewController.h"
#include "data/account/UserAccountManager.h"
#include "data/game/GameSetting.h"
#include "engine/drawing/Camera.h"
#include "engine/platform/SocketIO.h"
#include "foundation/system/Debug.h"
#include "guild/Chatting.h"

using namespace Chatting;
using engine::SocketIO;

namespace {

// NextLine counts before it writes, so the lines are numbered from 1 and `lines` is always how
// many were made. The loops and checks below rely on that.
struct Member {
  Member() { Joins(player); }
  GuildChatInfo NextLine() {
    ++lines;
    return Message(
        GuildChatInfo::MessageType::Normal, "900001",
        {"ミント|4|きょうの" + std::to_string(lines) + "ばんめのお話は、二行になるくらいの長さです。"});
  }
  // Up to the vertices, and without the wait for the service that a test's frame has.
  void Frame() {
    // The clock has to be moved here, because RunFrame is called directly and not through the
    // drive.
    player.GetDrive().clock.seconds += Drive::FrameSeconds;
    engine::Engine::RunFrame();
    engine::Camera::RenderAll();
  }

  // The player is made on the server, so the server comes first and is destroyed last.
  TestServer server;
  Player player{server, {.phone = {.draws = false}}};
  int lines = 0;
};

// What frames at home take more with the chat than without, its thread included. Short runs take turns, and
// the quickest of each kind counts.
void IdleConnections(benchmark::State& state) {
  constexpr int Frames = 20;
  Member member;
  // Two guilds besides the one that Member joins give three connections.
  for (const char* guild : {"103", "105"}) Joins(member.player, guild);
  const auto chat = GuildChatController::GetInstance();
  // Indexed by whether the chat is connected; the start value is above any real time.
  double least[2] = {1e9, 1e9};
  for (auto _ : state) {
    for (const bool isConnected : {false, true}) {
      // Pausing takes the connections down and resuming brings them back. The frames that follow
      // give them time for it, outside the measured stretch.
      chat->OnPaused(!isConnected);
      member.player.GetDrive().Frame(5);
      EXPECT_EQ(Handler()->isLogined(), isConnected);
      // std::clock adds up all threads of the process, so the chat's own thread counts. 4 ms for
      // the 20 frames make 200 µs a frame.
      const std::clock_t start = std::clock();
      for (int i = 0; i < Frames; ++i) engine::Engine::RunFrame();
      least[isConnected] =
          std::min(least[isConnected], 1e6 * double(std::clock() - start) / CLOCKS_PER_SEC / Frames);
    }
  }
  // Noise can make the difference negative, which is then reported as 0.
  state.counters["more"] = std::max(0.0, least[true] - least[false]);
}
BENCHMARK(IdleConnections)->Iterations(Debug::isDebugBuild ? 2 : 30);

// A screen that is made anew, and messages that aren't cards yet.
void OpenChat(benchmark::State& state) {
  Member member;
  OpensChat(member.player);
  const auto views = CV::ViewController::GetInstance();
  for (auto _ : state) {
    state.PauseTiming();
    // All that happens while the timing pauses restores the first state: the view is closed, the
    // chat joined again and the cache emptied, so that nothing of the last view is used again. The
    // messages are queued last, after the waiting, so no frame has handled them yet.
    views->PopView(GuildChatView::Find());
    GuildChatController::GetInstance()->JoinGuildChat(Teahouse);
    member.player.Waits(1);
    views->ClearCache(CV::ViewController::ClearLevel::All);
    for (int i = 0; i < 100; ++i) Handler()->EnqueueBuffer(member.NextLine());
    state.ResumeTiming();
    views->PushView("GuildChatView", {{"index", 0}});
    for (int i = 0; i < 2; ++i) member.Frame();
  }
}
BENCHMARK(OpenChat)->Unit(benchmark::kMillisecond)->Iterations(5);

void NewLineAmong500(benchmark::State& state) {
  Member member;
  while (member.lines < 500) Handler()->EnqueueBuffer(member.NextLine());
  // The 500 lines are already there when the chat opens, so that cost stays outside the loop.
  OpensChat(member.player);
  for (auto _ : state) {
    Arrives(member.NextLine());
    member.Frame();
  }
}
BENCHMARK(NewLineAmong500)->Unit(benchmark::kMillisecond)->Iterations(20);

// Thirty connections of one member stand for a full guild.
void RelayToThirty(benchmark::State& state) {
  constexpr int Connections = 30, LinesASecond = 500;
  Member member;
  member.server.Set("chat.pause", "0");
  // Stops the game's own chat, so that its connection takes no part in the relaying.
  GuildChatController::GetInstance()->StopAllGuildChatHandlers();
  const auto& account = UserAccountManager::GetInstance()->localAccount();
  // A deque, because its elements stay in place as it grows, so the references to sockets stay
  // valid.
  std::deque<SocketIO> sockets;
  int64_t heard = 0;
  for (int i = 0; i < Connections; ++i) {
    SocketIO& socket = sockets.emplace_back(Game::GameSetting::Guild::guildChatLink() + "/socket.io/");
    // Set before connecting, so that no message can arrive unheard.
    socket.On("send message", [&heard](const auto&) { ++heard; });
    socket.Connect();
    socket.Emit("login", {std::stoll(account->uid), account->sessionId, std::stoll(Teahouse)});
  }
  member.player.GetDrive().Frame();

  // Read after the logins were sent, so that connecting isn't charged to the lines.
  const double before = member.server.ProcessorSeconds();
  for (auto _ : state)
    sockets[member.lines % Connections].Emit("send message", {member.NextLine().message()});
  // Gives the last lines time to be relayed before the processor time is read.
  member.player.GetDrive().Frame(2);
  // Processor seconds per line, times the lines of a second: 0.5 s for 1,000 lines would be 0.0005
  // * 500 = 0.25 cores.
  state.counters["cores"] = (member.server.ProcessorSeconds() - before) / member.lines * LinesASecond;
  // Every connection hears every line, the sender's own included: 1,000 lines make 30,000.
  EXPECT_EQ(heard, member.lines * Connections);
}
BENCHMARK(RelayToThirty)->Iterations(Debug::isDebugBuild ? 50 : 1000);

const Figure figures[] = {
    Figure({.what = "three idle chat connections in a frame",
            .bench = "IdleConnections",
            .counter = "more",
            .atMost = 20,
            .unit = "µs"}),
    Figure({.what = "opening a chat with 100 messages", .bench = "OpenChat", .atMost = 25}),
    Figure({.what = "a new line among 500 cards", .bench = "NewLineAmong500", .atMost = 8}),
    Figure({.what = "the chat service, relaying 500 lines a second to 30 members",
            .bench = "RelayToThirty",
            .counter = "cores",
            .atMost = 0.5,
            .unit = "cores"}),
};

}  // namespace
