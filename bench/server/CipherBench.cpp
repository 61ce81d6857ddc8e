/*
 * Compares the game's encryption and decryption with PlainCipher's on the same large login text.
 * Each benchmark makes its own GameKeys, whose constructor hands the new key pair to the game's
 * settings, and the figures set the game's time against the plain one.
 */
#include <benchmark/benchmark.h>

#include "Figure.h"
#include "server/LoginReply.h"
#include "server/RSA.h"

namespace {

// Encrypting and decrypting it takes at most 1.3 times as long as the libraries need for the same steps.
void PlainEncrypt(benchmark::State& state) {
  GameKeys keys;
  for (auto _ : state) benchmark::DoNotOptimize(keys.Encrypt(LoginReply()));
}
void GameEncrypt(benchmark::State& state) {
  // Not used by name below, but it must live through the loop: it supplies the keys, and its
  // destructor stops the engine.
  GameKeys keys;
  RSA::selectedKey() = 1;
  for (auto _ : state) benchmark::DoNotOptimize(RSA::Encrypt(LoginReply()));
}
void PlainDecrypt(benchmark::State& state) {
  GameKeys keys;
  const std::string encrypted = keys.Encrypt(LoginReply());
  for (auto _ : state) benchmark::DoNotOptimize(keys.Decrypt(encrypted));
}
void GameDecrypt(benchmark::State& state) {
  GameKeys keys;
  RSA::selectedKey() = 1;
  // PlainCipher writes the input for the game's decryption, so both must keep to the same layout
  // of bytes.
  const std::string encrypted = keys.Encrypt(LoginReply());
  for (auto _ : state) benchmark::DoNotOptimize(RSA::Decrypt(encrypted));
}
BENCHMARK(PlainEncrypt)->Unit(benchmark::kMillisecond);
BENCHMARK(GameEncrypt)->Unit(benchmark::kMillisecond);
BENCHMARK(PlainDecrypt)->Unit(benchmark::kMillisecond);
BENCHMARK(GameDecrypt)->Unit(benchmark::kMillisecond);

const Figure figures[] = {
    Figure({.what = "encrypting a large login against OpenSSL and zlib",
            .bench = "GameEncrypt",
            .against = "PlainEncrypt",
            .atMost = 1.3}),
    Figure({.what = "decrypting it against the same",
            .bench = "GameDecrypt",
            .against = "PlainDecrypt",
            .atMost = 1.3}),
};

}  // namespace
