/*
 * Takes a test player through real battles and back to the menus. The shooting is handed to a
 * BattlePlayer, while Wins and Falls force the outcome by writing hit points directly. A run goes
 * from Enters to Wins, Falls or Retreats, and then to ComesBack or ComesHome, which clear the
 * screens in between. Standing turns the account's data into text, which AgreesWithServer compares
 * across a new login.
 */
#include "support/Adventurer.h"

#include <set>
#include <sstream>

#include "app/TouchController.h"
#include "app/state/GameStateController.h"
#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "data/account/UserAccountManager.h"
#include "data/stages/StageController.h"
#include "debug/DirectToFloor.h"
#include "screens/menu/frame/FooterView.h"
#include "server/logic/LocalPlayer.h"
#include "support/BattlePlayer.h"
#include "support/TopDialog.h"

using testing::AssertionResult;

static GP::GPMainLogic* Battle() {
  return GP::GPEnterLogic::RunningBattle();
}

static BattlePlayer Shooter(Drive& drive) {
  return {drive, {.usesSkills = false, .usesFever = false}};
}

// Waits until the menu is left, since a ComesBack right after this could otherwise take the menu
// still showing for the end of the battle.
void Adventurer::Enters(int32_t floorId) {
  DirectToFloor::Enter(floorId);
  GetDrive().WaitFor([] { return !IsBack(); });
}

AssertionResult Adventurer::WaitsForTurn() {
  if (Shooter(GetDrive()).WaitsForMove()) return testing::AssertionSuccess();
  return testing::AssertionFailure() << "no turn comes\n" << TopDialog::Text();
}

// The predicate never ends the play. PlaysUntil calls it on each pass, so enemies that join later
// are weakened too. They keep 1 hit point, not 0, so that a shot still has to finish them.
AssertionResult Adventurer::Wins() {
  return Shooter(GetDrive()).PlaysUntil([] {
    for (GP::Enemy* enemy : Battle()->enemyTeam->enemies())
      if (BattlePlayer::MayMove() && enemy->currentHP() > 1) enemy->ModifyCurrentHP(1);
    return false;
  });
}

// Hit points go to 0 only while he may not move. His turn is awaited first because MayMove is also
// false while the battle is still opening.
AssertionResult Adventurer::Falls() {
  if (AssertionResult isHisTurn = WaitsForTurn(); !isHisTurn) return isHisTurn;
  return Shooter(GetDrive()).PlaysUntil([] {
    for (GP::Player* player : Battle()->playerTeam->players())
      if (!BattlePlayer::MayMove() && player->currentHP() > 0) player->ModifyCurrentHP(0);
    return Battle()->IsEnding();
  });
}

// A failed ASSERT_TRUE returns from this function only, so a test that must stop then has to check
// for the fatal failure itself.
void Adventurer::Retreats() {
  ASSERT_TRUE(WaitsForTurn());
  GetDrive().PressKey(engine::Key::Back);
  Taps(Common::Locale::Get("UI_J04_8"));
  ASSERT_TRUE(Sees("バトルをあきらめますか"));
  Waits(0.5);
  Taps("OK");
}

void Adventurer::ResumesAtTitle() {
  // Either question will do: whether to go on with the battle, or whether to see the result of one
  // that has ended.
  auto isAsked = [] {
    const std::string question = TopDialog::Text();
    return question.find("つづきから遊びますか") != std::string::npos ||
           question.find("終わったバトルの結果を見ますか") != std::string::npos;
  };
  StartGame();
  TapsThroughTitle();
  ASSERT_TRUE(GetDrive().WaitFor(isAsked, 60));
  Taps("OK");
}

// A state counts only when no next one is pending and touches aren't locked, so it is false during
// a change of screens.
static bool RestsIn(IGameState::State state) {
  const auto* states = CV::GameStateController::GetInstance();
  return states->currentState() && states->currentState()->state == state && !states->nextState() &&
         !TouchController::GetInstance()->IsLock();
}

bool Adventurer::IsHome() {
  return RestsIn(IGameState::State::MyPageMainState);
}

bool Adventurer::IsBack() {
  using enum IGameState::State;
  return IsHome() || RestsIn(AdventureMainState) || RestsIn(AdventureState) || RestsIn(KOVAState);
}

AssertionResult Adventurer::ComesHome() {
  // Returns here both on failure and when the battle has already led home.
  if (AssertionResult isBack = ComesBack(); !isBack || IsHome()) return isBack;
  FooterView::Get()->GotoMyPage();
  return AssertionResult(GetDrive().WaitFor(&IsHome));
}

AssertionResult Adventurer::ComesBack() {
  // Each round waits up to a second and then clears at most one obstacle, the dialog before the
  // views. If the victory view has no OK button that can be touched yet, nothing is tapped and the
  // next round looks again.
  for (int second = 0; second < 60; ++second) {
    if (GetDrive().WaitFor(&IsBack, 1)) return testing::AssertionSuccess();
    auto views = CV::ViewController::GetInstance();
    engine::Ref<BaseView> victory = views->GetView("BattleVictoryView");
    if (TopDialog::Text().find("フレンド申請") != std::string::npos)
      GetDrive().PressKey(engine::Key::Back);
    else if (views->GetView("ReceiveRewardView"))
      GetDrive().Tap(engine::Vector2{320, 500});
    else if (auto place = victory ? engine::TouchReceiver::PointOn(*victory->Object()->Find("Btns/BTN_Ok"))
                                  : std::nullopt)
      GetDrive().Tap(*place);
  }
  return testing::AssertionFailure() << "he doesn't come back\n" << TopDialog::Text();
}

std::string Adventurer::Standing() {
  const UserProfile& player = LocalPlayer::Profile();
  // The set sorts the lines, so the order in which the game keeps its cards, items and floors
  // doesn't matter. Identical lines merge into one.
  std::set<std::string> lines;
  // Puts a space after each value, so that 1 and 23 can't read like 12 and 3.
  auto add = [&lines](const auto&... values) {
    std::ostringstream line;
    ((line << values << ' '), ...);
    lines.insert(line.str());
  };
  add("level", player.level(), player.exp(), player.reqexp(), "heroExp", player.HeroExp);
  add("coins", player.coins(), "diamonds", player.diamonds(), "rolls", player.soulRoll());
  add("stamina", player.currentStamina(), player.maxStamina(), "mails", player.newRewardCount());
  add("score", player.pvpCurrentScore, player.eventPvpScore);
  for (const auto& tutor : player.inventory.GetAllTutors())
    add("tutor", tutor->id(), tutor->level(), tutor->numDuplicatedCards);
  for (const auto& item : player.inventory.GetAllItems()) add("item", item->id(), item->amount);
  for (const auto& zone : StageController::GetInstance()->GetZoneList()) {
    add("zone", zone->id, zone->isRewardClaimed, "boss", zone->bossLevel, zone->bossRemainingHp);
    if (auto dungeon = std::dynamic_pointer_cast<DungeonZoneInfo>(zone))
      add("dungeon", dungeon->currentLevel, dungeon->numKeyCollected, dungeon->numChestCollected[1]);
    for (const auto& floor : zone->GetFloors())
      add("floor", floor->id, floor->isCleared, player.gameProgress.IsCleardMainLineFloorWithZoneId(*floor));
  }
  std::string all;
  for (const std::string& line : lines) all += line + "\n";
  return all;
}

AssertionResult Adventurer::AgreesWithServer() {
  // Has to be taken before the login, as both calls of Standing read the same live profile.
  std::string before = Standing();
  UserAccountManager::GetInstance()->LoginAccount(true);
  if (AssertionResult isCalm = WaitsForCalm(); !isCalm) return isCalm;
  // The helper behind EXPECT_EQ hands back a result instead of recording a failure, and shows
  // texts of several lines as a diff.
  return testing::internal::CmpHelperEQ("the game", "a fresh login", before, Standing());
}
