#include "screens/shop/ShopMainState.h"

#include "data/rewards/LuckyDraw.h"
#include "data/rewards/Shop.h"
#include "screens/menu/frame/FooterView.h"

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

bool ShopMainState::OnEnter() {
  auto mode = stateOptions.Get<std::string>("MODE");
  if (mode == "GACHA") {
    CV::ViewOptions options{{"MachineID", stateOptions["MachineID"]}};
    if (stateOptions.IsKeyExist("BackView")) options.Set("BackView", stateOptions["BackView"]);
    LuckyDraw::LuckyDrawLogic::GetInstance()->RequestLuckyDrawMachineList(
        {this, [options] { Open("GachaView", Tap::Gacha, options); }});
    SelectTab(Tap::Gacha);
  } else if (mode == "COINSHOP") {
    ShopLogic::GetInstance()->RequestItemList({this, [] { Open("CoinShopView", Tap::Shop); }});
  } else {
    Open("ShopMainView", Tap::Shop);
  }
  return false;
}
