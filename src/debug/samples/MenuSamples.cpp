/*
 * Opens three player info views, which differ only in the name pushed.
 */
#include "app/view/ViewController.h"
#include "debug/DirectToScreen.h"
#include "server/logic/UserInventoryLogic.h"

namespace {

void PushWithPortfolio(const char* view) {
  // The view is pushed from the callback, after the request for the portfolio. The name is
  // captured as a pointer, which holds because the callers pass literals.
  UserPortfolioLogic::GetInstance()->RequestLocalPortfolio(
      [view] { CV::ViewController::GetInstance()->PushView(view); });
}

const DirectToScreen::Sample profileDialog("PlayerInfoView", [] { PushWithPortfolio("PlayerInfoView"); });
const DirectToScreen::Sample portfolioDialog("PlayerInfoView2", [] { PushWithPortfolio("PlayerInfoView2"); });
const DirectToScreen::Sample profileScreen("PlayerInfoView3", [] { PushWithPortfolio("PlayerInfoView3"); });

}  // namespace
