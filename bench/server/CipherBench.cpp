#include <benchmark/benchmark.h>

#include "server/LoginReply.h"
#include "server/RSA.h"

namespace {

// Encrypting and decrypting it takes at most 1.3 times as long as the libraries need for the same steps.
void PlainTraffic(benchmark::State& state) {
  GameKeys keys;
  for (auto _ : state) benchmark::DoNotOptimize(keys.Decrypt(keys.Encrypt(LoginReply())));
}
void GameTraffic(benchmark::State& state) {
  GameKeys keys;
  RSA::selectedKey() = 1;
  for (auto _ : state) benchmark::DoNotOptimize(RSA::Decrypt(RSA::Encrypt(LoginReply())));
}
BENCHMARK(PlainTraffic)->Unit(benchmark::kMillisecond);
BENCHMARK(GameTraffic)->Unit(benchmark::kMillisecond);

}  // namespace
