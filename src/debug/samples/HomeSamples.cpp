#include "app/view/ViewController.h"
#include "debug/DirectToScreen.h"

namespace {

const DirectToScreen::Sample dailyCalendar("LoginDailyBonusView", [] {
  CV::ViewController::GetInstance()->PushView("LoginDailyBonusView", {{"isFromSetting", true}});
});

}  // namespace
