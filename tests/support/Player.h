#pragma once

#include <memory>
#include <optional>
#include <string>

#include "TemporaryFolder.h"
#include "engine/Settings.h"
#include "engine/canvas/CanvasText.h"
#include "engine/widgets/Label.h"
#include "services/ServerProcess.h"
#include "support/Drive.h"
#include "support/Pictures.h"

// Plays the whole game on a phone of its own: reads what the screen says and touches it.
//
//   Player player(server);
//   player.Taps("同意する");
//   EXPECT_TRUE(player.Sees("ねこ"));
class Player {
 public:
  explicit Player(const ServerProcess& server) : _server(server) { StartGame(); }

  // Also ends the running one, as a kill does, but for what it does at a proper end.
  void StartGame() {
    _drive.reset();
    _drive.emplace(Drive::Options{});
    engine::Setting::ReadFile(_server.GameSettings());
    engine::Engine::Start("Main");
  }
  void ExitGame() { _drive.reset(); }

  bool Sees(const std::string& text, double seconds = 60) {
    return _drive->WaitFor([&] { return _Shows(text); }, seconds);
  }
  bool SeesNoLonger(const std::string& text, double seconds = 60) {
    return _drive->WaitFor([&] { return !_Shows(text); }, seconds);
  }
  // On whatever shows the text, as soon as it can be touched.
  void Taps(const std::string& text) {
    std::optional<engine::Vector2> place;
    bool found = _drive->WaitFor([&] { return (place = _Find(text)).has_value(); }, 60);
    EXPECT_TRUE(found) << "nothing to touch says " << text;
    if (!found) return;
    _drive->Run(0.5);  // people read first, and things stop moving
    if (auto still = _Find(text)) _drive->Tap(*still);
  }
  void TapsAnywhere() { _drive->Tap(engine::Vector2{320, 500}); }
  void Types(const std::string& text) { _drive->Type(text); }
  void Waits(double seconds) { _drive->Run(seconds); }
  engine::Image Picture() { return _drive->Picture(); }
  Drive& GetDrive() { return *_drive; }

 private:
  template <class Text>
  static std::optional<engine::Vector2> _FindIn(const std::string& text) {
    for (const engine::Ref<Text>& label : engine::Scene::FindComponents<Text>()) {
      if (label->Text().find(text) == std::string::npos) continue;
      // The text itself, or the button that it stands on.
      for (const auto& object : {label->Object(), label->Object()->Parent()})
        if (auto place = object ? engine::TouchReceiver::PointOn(*object) : std::nullopt) return place;
    }
    return std::nullopt;
  }
  static bool _Shows(const std::string& text) {
    for (const auto& label : engine::Scene::FindComponents<engine::Label>())
      if (label->FinalAlpha() > 0.5f && label->Text().find(text) != std::string::npos) return true;
    for (const auto& label : engine::Scene::FindComponents<engine::CanvasText>())
      if (label->Text().find(text) != std::string::npos) return true;
    return false;
  }
  // Where a finger reaches it.
  static std::optional<engine::Vector2> _Find(const std::string& text) {
    auto place = _FindIn<engine::Label>(text);
    return place ? place : _FindIn<engine::CanvasText>(text);
  }

  const ServerProcess& _server;
  TemporaryFolder _folder;
  std::optional<Drive> _drive;
};
