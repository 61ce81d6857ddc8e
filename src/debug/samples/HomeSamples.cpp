/*
 * Names samples for two login bonus screens and the announcement page. The bonus screens are
 * pushed with isFromSetting set, and the web address is read from the profile at opening, not at
 * startup.
 */
#include "app/view/ViewController.h"
#include "data/player/UserProfile.h"
#include "debug/DirectToScreen.h"
#include "screens/menu/home/HeaderWebView.h"
#include "server/logic/LocalPlayer.h"

namespace {

const DirectToScreen::Sample homeSamples[] = {
    {"LoginDailyBonusView",
     [] {
       CV::ViewController::GetInstance()->PushView("LoginDailyBonusView", {{"isFromSetting", true}});
     }},
    {"LoginEventBonusView",
     [] {
       CV::ViewController::GetInstance()->PushView("LoginEventBonusView", {{"isFromSetting", true}});
     }},
    {"HeaderWebView", [] { HeaderWebView::PushView(LocalPlayer::Profile().announcementUrl, true); }},
};

}  // namespace
