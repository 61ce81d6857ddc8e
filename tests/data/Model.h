/*
 * Sets up a fixed world for tests of data: the time stands at Now until Pass moves it, and tables
 * are read from a temporary folder. The destructor stops the engine before it takes the clock
 * away, as both clock and folder are members that vanish right afterwards.
 */
#pragma once

#include <gmock/gmock.h>

#include <map>

#include "TemporaryFolder.h"
#include "engine/resources/Resources.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Time.h"
#include "engine/text/Localization.h"
#include "foundation/time/ServerTime.h"

// The data model alone: no window, no server, and only the tables and texts that the test brings.
class ModelTest : public testing::Test {
 public:
  static constexpr int32_t Now = 1'700'000'000;

 protected:
  ModelTest() {
    // Widened first, as the product does not fit into 32 bits.
    clock.startMilliseconds = int64_t{Now} * 1000;
    engine::Time::SetClock(&clock);
    engine::Resources::SetFolder(folder.path);
    Common::ServerTime::UpdateServerTime(Now);
  }
  ~ModelTest() override {
    engine::Engine::Stop();
    engine::Time::SetClock(nullptr);
  }

  void Table(const std::string& name, const std::string& text) { folder.Write(name + ".txt", text); }
  void Texts(std::map<std::string, std::string> texts) {
    engine::Localization::Table table{{"JA"}, {}};
    for (auto& [key, text] : texts) table.texts[key] = {text};
    engine::Localization::SetTable(table);
  }
  void Pass(double seconds) {
    clock.seconds += seconds;
    engine::Engine::RunFrame();
  }

  TemporaryFolder folder;
  engine::ManualClock clock;
};
