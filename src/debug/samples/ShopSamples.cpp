/*
 * Declares named samples that each bring up one shop or gacha screen when their body runs. Three
 * enter the shop's main state with a different MODE, and the others open a view, a draw result or
 * an effect themselves. The samples are constants at namespace scope, so they are built during
 * static initialisation, and the singletons are reached only from inside the bodies.
 */
#include "app/resource/ResourceManager.h"
#include "app/state/GameStateController.h"
#include "debug/DirectToScreen.h"
#include "frontend2/shop/GachaTopView.h"
#include "screens/shop/gacha/DrawOrder.h"
#include "screens/shop/gacha/GachaPerformance.h"

namespace {

using Sample = DirectToScreen::Sample;

void RunShop(const char* mode) {
  CV::GameStateController::GetInstance()->RunState(IGameState::State::ShopMainState, {{"MODE", mode}});
}

const Sample shopHub("ShopMainView", [] { RunShop(""); });
const Sample coinShop("CoinShopView", [] { RunShop("COINSHOP"); });
const Sample machines("GachaView", [] { RunShop("GACHA"); });
const Sample gachaTab("GachaTopView", GachaTopView::Open);

// Every element and every rarity, with a new card of each rarity.
const Sample show("DrawGachaView", [] {
  DrawResults::GetInstance()->Show(
      {.drawedTutorId = {{1005, 1002, 1007, 1010, 1013, 1020, 1021, 1015, 1018, 1012}},
       .newTutorId = {1005, 1002, 1007, 1020}});
});

const Sample preview("GachaPerformance", [] {
  auto show = CV::ResourceManager::GetInstance()->Load("Gacha_Source/GachaPerformance");
  // The effect is made under whichever view is on top when the sample runs.
  auto screen = CV::ViewController::GetInstance()->topView();
  show->Make(screen->Object())->GetComponent<GachaPerformance>()->isSelfInit = true;
});

}  // namespace
