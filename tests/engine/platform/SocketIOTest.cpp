/*
 * Runs the engine's Socket.IO client against a separate server process over TLS, with certificates
 * made on the spot. Serve starts the server and makes its certificate the client's authority,
 * Connect opens a socket whose callbacks collect what they hear, and the tests then run frames.
 * The connection works on between frames, but states and events change for the game only within
 * one. The server prints what it receives, which lets a test wait for it by reading a line.
 */
#include <gmock/gmock.h>

#include <cstdlib>
#include <optional>
#include <utility>

#include "TemporaryFolder.h"
#include "engine/formats/Json.h"
#include "engine/platform/Settings.h"
#include "engine/platform/SocketIO.h"
#include "peers/Peer.h"
#include "support/Drive.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// The engine's client, and a server that others wrote.
class SocketIOTest : public testing::Test {
 protected:
  struct Serving {
    std::string name = "IP:127.0.0.1";  // in its certificate
    // Milliseconds, long enough that no ping falls into a test that doesn't ask for it.
    int pingInterval = 600'000, pingTimeout = 600'000;
    bool refuses = false;
  };

  // A certificate that is its own authority.
  std::string Certify(const std::string& file, const std::string& name) const {
    // Needs the openssl program. The client checks the alternative name, not the common name, and
    // the key is put beside the certificate with .key added.
    const std::string path = folder.path + "/" + file;
    const std::string command =
        "openssl req -x509 -newkey ec -pkeyopt ec_paramgen_curve:P-256 -nodes -days 2 -subj /CN=" + file +
        " -addext subjectAltName=" + name + " -out " + path + " -keyout " + path + ".key 2>/dev/null";
    EXPECT_EQ(std::system(command.c_str()), 0);
    return path;
  }
  void Serve(const Serving& serving) {
    const std::string certificate = Certify("server", serving.name);
    // Set before a connection is made, because the certificate is signed by nobody else.
    Setting::ReadArgument("--certificate-authority=" + certificate);
    server.emplace("server.js", std::vector<std::string>{
                                    certificate, certificate + ".key", std::to_string(serving.pingInterval),
                                    std::to_string(serving.pingTimeout), serving.refuses ? "refuses" : ""});
    // The server reports its port in its first line, so reading it also waits until the server is
    // up.
    port = server->ReadLine();
  }
  void Connect(const std::string& origin = "https://127.0.0.1") {
    // Replaces an earlier socket, so a test can connect repeatedly to the current port.
    socket.emplace(origin + ":" + port + "/socket.io/");
    socket->onDisconnect = [this] { ends.emplace_back("disconnect"); };
    socket->onError = [this](const std::string& error) { ends.push_back("error: " + error); };
    socket->On("echo", [this](const std::vector<std::string>& arguments) { echoes.push_back(arguments); });
    socket->Connect();
  }
  void ExpectFailure(const std::string& part) {
    drive.Frame(2);
    // Exactly one error and no disconnect may have come. Emptying the list lets the next failure
    // be checked by itself.
    EXPECT_THAT(std::exchange(ends, {}), ElementsAre(testing::AllOf(HasSubstr("error: "), HasSubstr(part))));
    EXPECT_EQ(socket->GetState(), SocketIO::State::Closed);
  }

  TemporaryFolder folder;
  std::optional<Peer> server;
  std::string port;
  Drive drive{Drive::Options{.draws = false}};
  std::optional<SocketIO> socket;
  std::vector<std::string> ends;
  std::vector<std::vector<std::string>> echoes;
};

TEST_F(SocketIOTest, EventsGoBothWaysAndComeWithTheFrame) {
  Serve({});
  Connect();
  socket->Emit("note", {int64_t{-12}, "「\"ねこ\"」\\\n🐈"});  // before it is open
  socket->Emit("echo", {"「\"ねこ\"」", int64_t{7}});
  socket->Emit("echo");
  ASSERT_TRUE(SocketIO::Wait(300));
  EXPECT_EQ(server->ReadLine(), R"([-12,"「\"ねこ\"」\\\n🐈"])");
  // The server has already answered, but no frame has run, so the state and the echoes are still
  // the old ones.
  EXPECT_EQ(socket->GetState(), SocketIO::State::Opening);
  EXPECT_THAT(echoes, IsEmpty());
  drive.Frame();
  EXPECT_EQ(socket->GetState(), SocketIO::State::Open);
  // Arguments arrive as JSON text: a string keeps its quotes and a number is its digits. An event
  // without arguments gives an empty list.
  EXPECT_THAT(echoes, ElementsAre(ElementsAre(R"("「\"ねこ\"」")", "7"), IsEmpty()));

  std::vector<std::string> history;
  socket->On("buffer", [&](const auto& arguments) { history = SplitJsonList(arguments.at(0)).value(); });
  socket->Emit("history", {int64_t{3000}});
  drive.Frame();
  ASSERT_EQ(history.size(), 3000);
  EXPECT_EQ(history.back(), R"({"message":"2999ばんめの\"ことば\""})");

  // Makes the server end the connection, which counts as a disconnect and not as an error.
  socket->Emit("leave me");
  drive.Frame(2);
  EXPECT_THAT(ends, ElementsAre("disconnect"));
}

TEST_F(SocketIOTest, WhatWasEmittedStillGoesOutAndNothingComesAfterClear) {
  Serve({});
  // Once with an open connection and once before it is open, when the events are still queued.
  for (bool isOpen : {true, false}) {
    Connect();
    if (isOpen) drive.Frame();
    socket->Emit("echo");
    if (isOpen) SocketIO::Wait(300);  // the echo waits for the frame
    socket->Emit("note", {"さようなら"});
    // Drops the echo that has arrived but not been delivered, while the note emitted before still
    // goes out ahead of the disconnect.
    socket->Clear();
    EXPECT_EQ(server->ReadLine(), R"(["さようなら"])");
    EXPECT_EQ(server->ReadLine(), "disconnect");
    // A handler added after Clear must not hear echoes from before it.
    socket->On("echo", [](const auto&) { ADD_FAILURE(); });
    drive.Frame(2);
  }
  EXPECT_THAT(echoes, IsEmpty());
  EXPECT_THAT(ends, IsEmpty());
}

TEST_F(SocketIOTest, PingsAreAnsweredThroughALongFrame) {
  Serve({.pingInterval = 10});
  Connect();
  // No frame has run yet, so the answers can't depend on frames. Otherwise a long loading time
  // would lose the connection.
  for (int i = 0; i < 5; ++i) EXPECT_EQ(server->ReadLine(), "pong");
  drive.Frame();
  EXPECT_EQ(socket->GetState(), SocketIO::State::Open);
}

TEST_F(SocketIOTest, ASilentServerIsGivenUp) {
  Serve({.pingInterval = 10, .pingTimeout = 1500});
  Connect();
  // The first pong proves that the connection stands and the ping times are known.
  server->ReadLine();
  // A stopped process keeps its connections open and merely falls silent, so just the missing
  // pings can reveal it.
  server->Signal(SIGSTOP);
  ExpectFailure("");  // without pings

  Setting::ReadArgument("--socket-timeout=50");
  // The system still accepts connections for the stopped server, but nobody answers the greeting.
  // The timeout has to end the attempt.
  Connect();
  ExpectFailure("silent");
}

TEST_F(SocketIOTest, AKilledServerEndsTheConnectionAndRefusesTheNext) {
  Serve({});
  Connect();
  drive.Frame();
  server.reset();
  ExpectFailure("");
  // The same socket can be used again after a failure and keeps its callbacks.
  socket->Connect();
  ExpectFailure("refused");
}

TEST_F(SocketIOTest, AConnectThatTheServerRefusesFails) {
  Serve({.refuses = true});
  Connect();
  ExpectFailure("not today");
}

TEST_F(SocketIOTest, OnlyTlsWithTheRightNameAndAuthorityIsTrusted) {
  Serve({.name = "DNS:localhost"});
  Connect("https://localhost");
  drive.Frame();
  EXPECT_EQ(socket->GetState(), SocketIO::State::Open);
  // The authority is right, but the certificate names localhost and not this address.
  Connect("https://127.0.0.1");
  ExpectFailure("certificate verify failed");
  Connect("http://localhost");
  ExpectFailure("TLS");
  // Now the name is right, but the authority is another one with the same kind of certificate.
  Setting::ReadArgument("--certificate-authority=" + Certify("stranger", "DNS:localhost"));
  Connect("https://localhost");
  ExpectFailure("certificate verify failed");

  // Restores a matching authority, with a certificate for the address alone, so the name localhost
  // must fail.
  Serve({});
  Connect("https://localhost");
  ExpectFailure("certificate verify failed");
}

TEST(SocketPacket, WhatIsDamagedOrForOthersIsNone) {
  // 42 begins an event, whose list must start with its name as a string. The others are cut short,
  // belong to another namespace, carry binary parts or open a connection without proper ping
  // times.
  for (const char* message : {"", "4", "42", "42[]", "42[1]", "42{}", R"(42["a")", R"(42/other,["a"])",
                              R"(451-["a",{}])", "0{}", R"(0{"pingInterval":"1","pingTimeout":1})"})
    EXPECT_FALSE(SocketPacket::Read(message)) << message;
  // The brackets match, 5001 on either side, so it is the depth that has it refused.
  EXPECT_FALSE(SocketPacket::Read(R"(42["a",)" + std::string(5000, '[') + std::string(5001, ']')));
  // The main namespace may be written out and an acknowledgement number may follow; neither hides
  // the event name.
  EXPECT_EQ(SocketPacket::Read(R"(42/,17["a",null])").value().text, "a");
}

}  // namespace
