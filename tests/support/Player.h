#pragma once

#include <memory>
#include <optional>
#include <string>

#include "TemporaryFolder.h"
#include "engine/canvas/CanvasField.h"
#include "engine/canvas/CanvasText.h"
#include "engine/platform/Settings.h"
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

  void StartGame() {
    _drive.reset();
    _folder.Use();
    _drive.emplace(Drive::Options{});
    engine::Setting::ReadFile(_server.GameSettings());
    engine::Engine::Start("Main");
  }
  void ExitGame() { _drive.reset(); }

  testing::AssertionResult Sees(const std::string& text, double seconds = 60) {
    if (_drive->WaitFor([&] { return _Shows(text); }, seconds)) return testing::AssertionSuccess();
    return testing::AssertionFailure() << "nothing says " << text << ", only:\n" << _ReadAll();
  }
  bool SeesNoLonger(const std::string& text, double seconds = 60) {
    return _drive->WaitFor([&] { return !_Shows(text); }, seconds);
  }
  // On whatever shows the text, as soon as it can be touched.
  void Taps(const std::string& text) {
    std::optional<engine::Vector2> place;
    bool found = _drive->WaitFor([&] { return (place = _Find(text)).has_value(); }, 60);
    EXPECT_TRUE(found) << "nothing to touch says " << text << ", only:\n" << _ReadAll();
    if (!found) return;
    _drive->Run(0.5);  // people read first, and things stop moving
    if (auto still = _Find(text)) _drive->Tap(*still);
  }
  void TapsAnywhere() {
    _drive->Run(0.5);
    _drive->Tap(engine::Vector2{320, 500});
  }
  void Types(const std::string& text) { _drive->Type(text); }
  // Into the input field whose path ends like this, in place of what stands there.
  void TypesInto(const std::string& pathEnd, const std::string& text) {
    engine::Ref<engine::CanvasField> found;
    _drive->WaitFor([&] {
      for (const auto& field : engine::Scene::FindComponents<engine::CanvasField>())
        if (field->Object()->Path().ends_with(pathEnd)) found = field;
      return bool(found);
    });
    ASSERT_TRUE(found) << pathEnd;
    _drive->Run(1);  // it pops in
    auto place = engine::TouchReceiver::PointOn(*found->Object());
    ASSERT_TRUE(place) << pathEnd << " is covered";
    _drive->Tap(*place);
    while (!found->Value().empty()) _drive->PressKey(engine::Key::Backspace);
    _drive->Type(text);
    EXPECT_EQ(found->Value(), text);
  }
  void Waits(double seconds) { _drive->Run(seconds); }
  engine::Image Picture() { return _drive->Picture(); }
  Drive& GetDrive() { return *_drive; }

  // ---- What each player does

  static constexpr const char *Notice = "タップしてすすむ", *Start = "タップしてはじめる";

  // From the start of the game through the title. Someone who is known here is logged in then.
  void TapsThroughTitle() {
    ASSERT_TRUE(Sees(Notice));
    do {
      Waits(1);
      TapsAnywhere();
    } while (!Sees(Start, 1) && Sees(Notice, 0));  // again, where something was still loading
    ASSERT_TRUE(Sees(Start));
    Waits(1);
    TapsAnywhere();
  }
  void BeginsNewGame(const std::string& name) {
    TapsThroughTitle();
    Taps("同意する");
    Taps("はじめから遊ぶ");
    Taps("なまえ");
    Types(name);
    Taps("OK");
    ASSERT_TRUE(SeesNoLonger("なまえをきめよう"));
    ASSERT_TRUE(Sees(name));
  }

 private:
  template <class Text>
  static std::optional<engine::Vector2> _FindIn(const std::string& text, bool whole) {
    for (const engine::Ref<Text>& label : engine::Scene::FindComponents<Text>()) {
      if (whole ? label->Text() != text : label->Text().find(text) == std::string::npos) continue;
      // The text itself, or the button that it stands on.
      for (const auto& object : {label->Object(), label->Object()->Parent()})
        if (auto place = object ? engine::TouchReceiver::PointOn(*object) : std::nullopt) return place;
    }
    return std::nullopt;
  }
  static bool _Shows(const std::string& text) { return _ReadAll().find(text) != std::string::npos; }
  static std::string _ReadAll() {
    std::string all;
    for (const auto& label : engine::Scene::FindComponents<engine::Label>())
      if (label->FinalAlpha() > 0.5f) all += label->Text() + "\n";
    for (const auto& label : engine::Scene::FindComponents<engine::CanvasText>()) all += label->Text() + "\n";
    return all;
  }
  // Where a finger reaches it.
  static std::optional<engine::Vector2> _Find(const std::string& text) {
    for (bool whole : {true, false}) {
      if (auto place = _FindIn<engine::Label>(text, whole)) return place;
      if (auto place = _FindIn<engine::CanvasText>(text, whole)) return place;
    }
    return std::nullopt;
  }

  const ServerProcess& _server;
  TemporaryFolder _folder;
  std::optional<Drive> _drive;
};
