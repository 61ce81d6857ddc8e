/*
 * Routes entry into the shop by its mode. For the machines and the coin shop it asks the server
 * first and opens the view from the reply; any other mode, or a request without an answer, ends at
 * the front view. All routes go through one helper, which switches the view and then sets the
 * footer tab to match.
 */
#include "screens/shop/ShopMainState.h"

#include "data/rewards/LuckyDraw.h"
#include "data/rewards/Shop.h"
#include "screens/menu/frame/FooterView.h"
#include "server/AskServer.h"

using Tap = FooterView::Tap;

DESCRIBE(ShopMainState, CV::GameState)

namespace {

void SelectTab(Tap tab) {
  if (auto footer = FooterView::Get()) footer->SelectTap(tab);
}

void Open(const char* view, Tap tab, const CV::ViewOptions& options = {}) {
  CV::ViewController::GetInstance()->SwitchView(view, options);
  SelectTab(tab);
}

}  // namespace

void ShopMainState::Init() {
  isRootState = true;
  AddPreloadResource<engine::Template>("ShopMainView");
}

// Without an answer the shop opens at its front.
bool ShopMainState::OnEnter() {
  const engine::Action<> openFront{this, [] { Open("ShopMainView", Tap::Shop); }};
  auto mode = stateOptions.Get<std::string>("MODE");
  if (mode == "GACHA") {
    CV::ViewOptions options{{"MachineID", stateOptions["MachineID"]}};
    if (stateOptions.IsKeyExist("BackView")) options.Set("BackView", stateOptions["BackView"]);
    // Holds its own copy of the options, since it runs only with the reply.
    const engine::Action<> openMachines{this, [options] { Open("GachaView", Tap::Gacha, options); }};
    AskServer(
        [](const engine::Action<>& then) {
          LuckyDraw::LuckyDrawLogic::GetInstance()->RequestMachinesToShow(then);
        },
        openMachines, openFront);
    // Selected without waiting for the reply; if none comes, openFront moves the tab back to Shop.
    SelectTab(Tap::Gacha);
  } else if (mode == "COINSHOP") {
    const engine::Action<> openShop{this, [] { Open("CoinShopView", Tap::Shop); }};
    AskServer([](const engine::Action<>& then) { ShopLogic::GetInstance()->RequestItemList(then); }, openShop,
              openFront);
  } else {
    openFront();
  }
  return false;
}
