#pragma once

#include <random>
#include <string>

#include "engine/platform/Settings.h"
#include "engine/scene/Engine.h"
#include "server/PlainCipher.h"

// A login's reply of about 2 MB.
inline const std::string& LoginReply() {
  static const std::string text = [] {
    std::mt19937 random(1);
    std::string json = R"({"respond":1,"data":{"tutors":[")";
    while (json.size() < 2'000'000) {
      for (int field = 0; field < 20; ++field) json += std::to_string(random() % 5000) + "|";
      json += "ルル\",\"";
    }
    return json + R"("]}})";
  }();
  return text;
}

// Keys that the game knows. The game ends with them.
struct GameKeys : PlainCipher {
  GameKeys() {
    engine::Setting::ReadArgument("--rsa-server-public-key-512=" + publicKey);
    engine::Setting::ReadArgument("--rsa-client-private-key-512=" + privateKey);
  }
  ~GameKeys() { engine::Engine::Stop(); }
};
