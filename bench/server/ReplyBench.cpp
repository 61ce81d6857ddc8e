/*
 * Finds the longest frame of the game while a login's large reply comes in. A local HTTP server
 * decrypts the request, signs the prepared reply and sends it encrypted in Base64. The benchmark
 * runs the engine's frames until the callback has seen tutors, and reports the longest as the
 * iteration's time.
 */
#include <benchmark/benchmark.h>

#include <chrono>

#include "Figure.h"
#include "data/account/AccountReplies.h"
#include "engine/formats/Json.h"
#include "foundation/formats/Encryption.h"
#include "server/API.h"
#include "server/LoginReply.h"
#include "support/HttpServer.h"

namespace {

// The two fields of the request from which the reply's hash is made.
struct Proof {
  static const engine::ClassInfo& Class();
  std::string serverTimestamp, pstring;
};
DESCRIBE(Proof, engine::NoBase, {"serverTimestamp", &Proof::serverTimestamp}, {"pstring", &Proof::pstring})

// The longest frame while it arrives stays below 16 ms.
void FrameInWhichALargeReplyArrives(benchmark::State& state) {
  HttpServer server;
  GameKeys keys;
  server.Post("/api/user/login", [&](const httplib::Request&, httplib::Response& reply,
                                     const httplib::ContentReader& read) {
    std::string body;
    HttpServer::TakeBody(read, &body);
    Proof proof;
    engine::ReadJson(keys.Decrypt(body), &proof);
    std::string text = LoginReply();
    // Position 1 is just behind the opening brace, so the text becomes {"phash":"...","respond":1
    // and so on. The hash depends on the request, so it can't be prepared ahead.
    text.insert(1, R"("phash":")" + Encryption::MD5(proof.serverTimestamp + proof.pstring) + "\",");
    reply.set_content(engine::Crypto::ToBase64(keys.Encrypt(text)), "text/plain");
  });
  server.Start();
  engine::Setting::ReadArgument("--api-server=" + server.address);
  for (auto _ : state) {
    bool isThere = false;
    API::UserLogin(
        false, [&isThere](const Server::Json::LoginJson& reply) { isThere = !reply.data.tutors->empty(); });
    double longest = 0;
    while (!isThere) {
      engine::Http::Wait(1);
      // The clock starts after the wait for the network, so only the frame's own work counts.
      auto start = std::chrono::steady_clock::now();
      engine::Engine::RunFrame();
      longest =
          std::max(longest, std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    }
    state.SetIterationTime(longest);
  }
}
BENCHMARK(FrameInWhichALargeReplyArrives)->UseManualTime()->Iterations(10)->Unit(benchmark::kMillisecond);

const Figure figures[] = {
    Figure({.what = "the frame in which a large login arrives",
            .bench = "FrameInWhichALargeReplyArrives",
            .atMost = 16}),
};

}  // namespace
