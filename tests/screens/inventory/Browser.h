/*
 * Reads the card cells of the view on top as lists of ids and taps them where they stand on the
 * screen. A list is gathered from the grid anew at each call and keeps the grid's order and
 * repeats, except for the numbers, which are sorted, so it depends on the rows that the grid shows
 * at that moment. The acting methods go through the drive and then let the game settle, so that
 * the next read meets the result.
 */
#pragma once

#include <gmock/gmock.h>

#include "engine/input/Input.h"
#include "screens/cards/Collector.h"
#include "screens/inventory/grids/HeroInventoryView.h"
#include "support/TopDialog.h"

// A collector in front of a card grid. The cell that picks nobody counts as the card 0.
class Browser : public Collector {
 public:
  using Collector::Collector;
  using Cell = engine::Ref<HeroInventoryViewUnit>;

  static std::vector<Cell> Cells() {
    // Stays empty when the top view has no grid, so the lists are then empty too instead of
    // failing.
    std::vector<Cell> cells;
    auto grid = CV::ViewController::GetInstance()->topView()->Object()->GetComponentBelow<SimpleGridPrefab>();
    if (grid)
      for (const auto& row : grid->GetShowItems())
        for (const Cell& cell : row->Object()->GetComponentsBelow<HeroInventoryViewUnit>())
          cells.push_back(cell);
    return cells;
  }
  static CardIds Listed() {
    return _Those([](const Cell&) { return true; });
  }
  // Those that are grey without a number.
  static CardIds Disabled() {
    return _Those([](const Cell& cell) {
      return cell->unitdata.card && !cell->selectingLBL->Active() &&
             cell->cardIcon->elementFrame()->GetColor().r < 1;
    });
  }
  static CardIds Ticked() {
    return _Those([](const Cell& cell) { return cell->offerTick->Active(); });
  }
  // By their numbers, from the first that is shown.
  static CardIds Numbered() {
    // The map sorts by the number, not by the grid: 1002 with number 2 before 1004 with number 1
    // gives 1004, 1002.
    std::map<int, uint32_t> numbered;
    for (const Cell& cell : Cells())
      if (cell->selectingLBL->Active())
        numbered[std::stoi(cell->selectingLBL->GetComponent<engine::Label>()->Text())] = _IdOf(cell);
    CardIds ids;
    for (const auto& [number, id] : numbered) ids.push_back(id);
    return ids;
  }

  static engine::Vector2 PlaceOf(const engine::SceneObject& object) {
    engine::Vector3 place = engine::Scene::Find("UI Root")->LocalPoint(object.Position());
    // The root's middle 0, 0 becomes 320, 568 in the coordinates of the drive.
    return {place.x + 320, place.y + 568};
  }
  // By their places, as the grounds of a popup's buttons share their names.
  void TapsButtons(std::initializer_list<const char*> names) {
    for (const char* name : names) {
      ASSERT_TRUE(Find(name)) << name;
      GetDrive().Tap(PlaceOf(*Find(name)));
      Settles();
    }
  }
  engine::Vector2 PlaceOfCard(uint32_t id) {
    for (const Cell& cell : Cells())
      if (_IdOf(cell) == id) return PlaceOf(*cell->Object());
    ADD_FAILURE() << "no cell shows " << id;
    // The failure doesn't end the test, so the caller still taps, at a default point.
    return {};
  }
  void TapsCards(const CardIds& ids) {
    // An id given twice is tapped twice, and its place is looked up before each tap.
    for (uint32_t id : ids) GetDrive().Tap(PlaceOfCard(id));
    Settles();
  }
  void Presses(const std::string& dialogButton) {
    TopDialog::Press(GetDrive(), dialogButton);
    Settles();
  }
  void PressesTwice(const std::string& dialogButton) {
    GetDrive().SlowServer(0.5);
    TopDialog::Press(GetDrive(), dialogButton);
    // The slowed answer leaves time for this second tap at the same point to fall while the first
    // press is still being dealt with.
    GetDrive().Tap(engine::Input::PointerPosition());
    Settles(2);
  }
  void GoesBack() {
    GetDrive().PressKey(engine::Key::Back);
    Settles(2);
  }
  void OpensSample(const std::string& name) {
    Player::Opens(name);
    Settles();
  }

  // The cards of all teams, as the server gets them.
  static std::string Teams() {
    std::string text;
    for (const auto& team : LocalPlayer::Profile().teams())
      if (!team->IsEmpty()) text += team->Name() + ":" + team->ToJson() + " ";
    for (const auto& team : LocalPlayer::Profile().tutorTeams())
      if (!team->IsEmpty()) text += team->ToJson() + " ";
    return text;
  }
  void ExpectsTheSameAfterARestart() {
    std::string teams = Teams();
    Collector::ExpectsTheSameAfterARestart();
    EXPECT_EQ(Teams(), teams);
  }

  // One more of each tutor, and of each hero so many.
  static std::string Everybody(int heroes = 0) {
    // Everybody(3) starts with 30,3,4003 and goes on from 20,1,1001 up to 20,1,1026.
    std::string rewards = "30," + std::to_string(heroes) + ",4003";
    for (int id = 1001; id <= 1026; ++id) rewards += " 20,1," + std::to_string(id);
    return rewards;
  }

 private:
  static uint32_t _IdOf(const Cell& cell) { return cell->unitdata.card ? cell->unitdata.card->id() : 0; }
  template <class Test>
  static CardIds _Those(Test test) {
    CardIds ids;
    for (const Cell& cell : Cells())
      if (test(cell)) ids.push_back(_IdOf(cell));
    return ids;
  }
};
