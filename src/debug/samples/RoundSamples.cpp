/*
 * Opens two growth popups with made-up contents: a bingo board and a battle's conditions.
 */
#include "app/view/ViewController.h"
#include "debug/DirectToScreen.h"
#include "growth/events/GrowthBingoData.h"
#include "screens/growth/popups/GrowthBattleDetailView.h"

namespace {

// With its first row just claimed.
const DirectToScreen::Sample growthBingo("GrowthBingoView", [] {
  auto board = std::make_shared<GrowthBingoData>();
  board->SetupBingo();
  for (int32_t i = 0; auto& cell : board->bingoItemList)
    cell.element = static_cast<Game::Growth::TrainingType>(2 * i++ % 5);
  // Claims as many cells as row says, from 0 on: with 3, cells 0, 1 and 2.
  for (int32_t i = 0; i < board->row; ++i) board->Claim(i);
  CV::ViewController::GetInstance()->PushView("GrowthBingoView", {{"Board", board}});
});

const DirectToScreen::Sample banner("GrowthBattleDetailView", [] {
  using enum GrowthBattleDetailUnit::ConditionType;
  CV::ViewController::GetInstance()->PushView(
      "GrowthBattleDetailView",
      {{"Condition1", survival}, {"Param1", 3}, {"Condition2", elementCombo}, {"Param2", 10}});
});

}  // namespace
