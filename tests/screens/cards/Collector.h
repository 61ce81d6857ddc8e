/*
 * Gives the card tests a player who is logged in and standing in the heroes tab, with short ways
 * to open a screen, touch it and read it. The static helpers look at the client's present state,
 * namely the profile, the top view and the scene, while the others drive the game and then wait
 * for it to settle. A test therefore touches first and reads afterwards. Belongings turns what the
 * player owns into text, so that the state before and after a step or a restart can be compared as
 * a whole.
 */
#pragma once

#include <gtest/gtest.h>

#include "app/TouchController.h"
#include "app/view/ViewController.h"
#include "engine/canvas/CanvasText.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Label.h"
#include "server/logic/LocalPlayer.h"
#include "support/OnScreen.h"
#include "support/Player.h"
#include "support/TestServer.h"

// A player in the heroes tab, who opens the screens of his cards.
class Collector : public Player {
 public:
  Collector(TestServer& server, LoggedIn who, bool draws = false)
      : Player(server, _InHeroesTab(std::move(who), draws)) {}

  static UserInventory& Cards() { return LocalPlayer::Profile().inventory; }
  static int32_t Coins() { return LocalPlayer::Profile().coins(); }
  // Knows the ViewController's views alone. Canvas cards such as CharactorView lie above them and
  // have to be looked for with Find.
  static std::string Screen() { return CV::ViewController::GetInstance()->topView()->Object()->Name(); }

  static engine::Ref<engine::SceneObject> Find(const std::string& pathEnd) { return OnScreen::Find(pathEnd); }
  // A missing object gives a text with its path instead of a crash, so the failed comparison tells
  // what was not there. An object that is found must carry a Label or a CanvasText.
  static std::string Reads(const std::string& pathEnd) {
    engine::Ref<engine::SceneObject> object = Find(pathEnd);
    if (!object) return "nothing at " + pathEnd;
    if (auto label = object->GetComponent<engine::Label>()) return label->Text();
    return object->GetComponent<engine::CanvasText>()->Text();
  }

  // The fixed wait comes first, so that whatever a tap has set off is under way before calm is
  // asked for. If calm doesn't come, the test is marked as failed but goes on.
  void Settles(double seconds = 1.2) {
    Waits(seconds);
    EXPECT_TRUE(WaitsForCalm());
  }
  // Hides Player::Opens, which is still reached by writing player.Player::Opens(screen).
  void Opens(const std::string& screen, const CV::ViewOptions& options = {}) {
    CV::ViewController::GetInstance()->SwitchView(screen, options);
    Settles();
  }
  void OpensFor(const std::string& screen, uint32_t tutor) {
    Opens(screen, {{"Tutor", Cards().GetTutor(tutor)}});
  }
  // The ASSERT leaves this method, not the test that called it. A thenWaits of 0 or less returns
  // right after the tap.
  void Touches(const std::string& pathEnd, double thenWaits = 1.2) {
    engine::Ref<engine::SceneObject> object = Find(pathEnd);
    ASSERT_TRUE(object) << "nothing at " << pathEnd;
    GetDrive().Tap(object->Path());
    if (thenWaits > 0) Settles(thenWaits);
  }

  // All that raising changes, as the game has it now.
  static std::string Belongings() {
    std::string text = std::to_string(Coins()) + " " + std::to_string(LocalPlayer::Profile().HeroExp);
    auto add = [&text](const Card& card) {
      text += "\n" + card.name();
      // A braced list in a loop needs a single type, hence the plain numbers are wrapped in Long
      // like the rest.
      for (Long value : {Long(card.level()), Long(card.exp()), Long(card.reqexp()), card.hp(), card.atk(),
                         card.spd(), card.activeSkillLevel()})
        text += " " + value.ToString();
      for (Long skill : card.passiveSkillIds()) text += " " + skill.ToString();
    };
    for (const auto& hero : Cards().GetAllHeroes()) add(*hero);
    for (const auto& tutor : Cards().GetAllTutors()) {
      add(*tutor);
      text += " /" + std::to_string(tutor->maxLevel()) + " +" + std::to_string(tutor->numDuplicatedCards);
    }
    std::map<int32_t, int32_t> amounts;  // in no matter which order they came
    // An item with none left counts as absent, so an entry that was used up and one that doesn't
    // exist give the same text.
    for (const auto& item : Cards().GetAllItems())
      if (item->amount > 0) amounts[item->id()] = item->amount;
    for (const auto& [id, amount] : amounts)
      text += "\n" + std::to_string(id) + " x" + std::to_string(amount);
    return text;
  }
  // The first text holds what the client has worked out during play, the second what it gets on a
  // new login. A difference means that the two sides disagree about a price or a gain.
  void ExpectsTheSameAfterARestart() {
    std::string before = Belongings();
    StartLoggedIn(IGameState::State::TeamMainState);
    EXPECT_EQ(Belongings(), before);
  }

 private:
  // Runs before the base class is constructed, which needs the finished login. A state or a draws
  // setting that the caller put into it is overwritten.
  static LoggedIn _InHeroesTab(LoggedIn who, bool draws) {
    who.state = IGameState::State::TeamMainState;
    who.phone.draws = draws;
    return who;
  }
};
