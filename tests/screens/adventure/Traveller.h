/*
 * Plays the way from the world tab to a battle and back as taps on labels, object paths and canvas
 * points, and waits for calm in between so that the next tap meets a finished screen. WinsStage
 * strings the later steps together: stage, support card, team, story, battle, return. Page()
 * condenses what is on screen into one line, which tests compare with the constants below or with
 * strings of their own. The class adds no state, so whatever it reports comes from the live scene.
 */
#pragma once

#include <gmock/gmock.h>

#include "app/state/GameStateController.h"
#include "data/stages/FloorInfo.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/adventure/StageIcon.h"
#include "frontend2/adventure/WorldStoryImage.h"
#include "frontend2/adventure/WorldTop.h"
#include "frontend2/header/KOVAHeader.h"
#include "screens/menu/frame/FooterView.h"
#include "support/Adventurer.h"
#include "support/TopDialog.h"

// A player on the way from the world tab to a battle.
class Traveller : public Adventurer {
 public:
  using Adventurer::Adventurer;

  // Calm is awaited twice with a second between, so that what starts only after the first calm,
  // such as a dialog, is waited for too.
  void Settles() {
    Waits(0.1);
    EXPECT_TRUE(WaitsForCalm());
    Waits(1);
    EXPECT_TRUE(WaitsForCalm());
  }
  void TapsAndSettles(const std::string& text) {
    Taps(text);
    Settles();
  }
  void PressesAndSettles(const std::string& path) {
    GetDrive().Tap(path);
    Settles();
  }
  void GoesBack(bool byKey = true) {
    byKey ? GetDrive().PressKey(engine::Key::Back) : GetDrive().Tap(BackButton);
    Settles();
  }

  void OpensWorldTab() { PressesAndSettles("BTNR_ADVENTURE"); }
  void OpensWorld() {
    GetDrive().Tap(engine::Vector2{320, 730});
    Settles();
  }
  void PicksSupportCard() { PressesAndSettles("listItem - 0/BTN_FRAME"); }
  void SetsOut() {
    GetDrive().Tap("PARTY/BTN_DECISION");
    SkipsStory();
  }
  // Until the story that begins now, if one does, has been skipped.
  void SkipsStory() {
    Waits(1);
    if (CV::ViewController::GetInstance()->GetView("DramaView")) Waits(1.5);
  }
  // A failed ASSERT leaves just this method, so the calling test goes on from wherever the player
  // got stuck.
  void WinsStage(const std::string& name) {
    TapsAndSettles(name);
    PicksSupportCard();
    SetsOut();
    ASSERT_TRUE(Wins());
    ASSERT_TRUE(ComesBack());
    SkipsStory();
    Settles();
  }

  static bool Reaches(const std::string& path) {
    engine::Ref<engine::SceneObject> object = engine::Scene::Find(path);
    return object && engine::TouchReceiver::PointOn(*object);
  }
  // The views of widgets from the bottom up, the canvas screens, and those parts of the frame that are shown:
  // "KOVAView MainStageSelectView | header back footer".
  static std::string Page() {
    std::string page;
    for (const auto& view : CV::ViewController::GetInstance()->currentScene()->viewStack())
      page += view->Object()->Name() + " ";
    for (const auto& screen : KOVA_Manager::Instance()->Object()->GetComponentsBelow<KOVA_BaseVIew>())
      page += screen->Object()->Name() + " ";
    page += "|";
    if (auto header = KOVA_Manager::Instance()->Object()->GetComponentBelow<KOVAHeader>())
      page += header->Object()->Find("Band/Back")->ActiveInScene() ? " header back" : " header";
    if (FooterView::Get()->IsShown() && FooterView::Get()->GetCurrentStatus().showButton) page += " footer";
    return page;
  }
  // Of the stage selection, from the top.
  static std::vector<int32_t> Stages() {
    std::vector<int32_t> ids;
    for (const auto& icon : KOVA_Manager::Instance()->Object()->GetComponentsBelow<StageIcon>())
      ids.push_back(icon->data->id);
    return ids;
  }
  static engine::Ref<WorldTop> Top() {
    return KOVA_Manager::Instance()->Object()->GetComponentBelow<WorldTop>();
  }

  // Compared character by character: one blank after each name, then the bar, then the parts of
  // the frame in the order of Page().
  static constexpr const char* Hub = "WorldMainView WorldTop | header footer";
  static constexpr const char* Selection = "KOVAView MainStageSelectView | header back footer";
  static constexpr const char* Picker = "KOVAView HelperListView | header back footer";
  static constexpr const char* Team = "AdventureTeamView | header back";
  static constexpr const char* Daily = "DailyStageView | header back footer";

 private:
  // y counts from the bottom, so this is 992, or 144 units below the top edge.
  static constexpr engine::Vector2 BackButton{56, 1136 - 144};
};
