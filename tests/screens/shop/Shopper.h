#pragma once

#include "app/view/ViewController.h"
#include "screens/shop/gacha/GachaPerformance.h"
#include "server/logic/LocalPlayer.h"
#include "support/Adventurer.h"

// A player in the shop and at the machines.
class Shopper : public Adventurer {
 public:
  using Adventurer::Adventurer;
  using Stage = GachaPerformance::State;

  static UserProfile& Owns() { return LocalPlayer::Profile(); }
  static engine::Ref<GachaPerformance> Show() {
    auto shows = engine::Scene::FindComponents<GachaPerformance>();
    return shows.empty() ? nullptr : shows.front();
  }
  static int Cards() {
    int cards = 0;
    for (const auto& tutor : Owns().inventory.GetAllTutors()) cards += 1 + tutor->numDuplicatedCards;
    return cards;
  }

  bool IsAt(const std::string& view) {
    return GetDrive().WaitFor([&] {
      auto top = CV::ViewController::GetInstance()->topView();
      return top && top->Object()->Name() == view && top->IsReady();
    }) && WaitsForCalm();
  }
  bool Reaches(Stage stage) {
    return GetDrive().WaitFor([&] { return Show() && Show()->CurrentState() == stage; }, 20);
  }
  // Taps a text of a dialog, and waits until that has gone.
  void Answers(const std::string& text) {
    Taps(text);
    WaitsForCalm();
    Waits(0.6);
  }
  void GoesBack() { GetDrive().PressKey(engine::Key::Back); }

  // Taps through the whole show. How many new cards he has met.
  int WatchesShow() {
    int newCards = 0;
    Reaches(Stage::Enter);
    for (int taps = 0; Show() && taps < 100; ++taps) {
      Waits(0.5);
      newCards += Show() && Show()->CurrentState() == Stage::WaitNewCardBack;
      GetDrive().Tap(engine::Vector2{320, 500});
    }
    return newCards;
  }
  // From the shut book to the list of what was drawn.
  testing::AssertionResult SkipsShow() {
    if (!Reaches(Stage::Enter)) return testing::AssertionFailure() << "no show begins";
    TapsAnywhere();
    Taps("スキップ");
    TapsAnywhere();
    if (!IsAt("SimpleTutorInventoryView")) return testing::AssertionFailure() << "no result follows";
    return testing::AssertionSuccess();
  }
};
