/*
 * Turns the home screen's banner by arrow, dot, drag and waiting, then gives it a shorter list and
 * hides it together with the footer. Each step starts on the page where the one before it ended,
 * so none can be moved or dropped alone. The current page is read from where the marker stands
 * among the dots.
 */
#include <gtest/gtest.h>

#include "app/view/ViewController.h"
#include "data/game/SettingLinks.h"
#include "data/player/UserProfile.h"
#include "screens/menu/frame/BottomBannerView.h"
#include "screens/menu/frame/FooterView.h"
#include "support/Player.h"

namespace {

TEST(BottomBannerView, TurnsByItselfAndByItsArrows) {
  TestServer server;
  Player player(server, {.phone = {.draws = false}});
  auto views = CV::ViewController::GetInstance();
  auto banner = views->GetView("BottomBannerView").As<BottomBannerView>();
  ASSERT_TRUE(banner);

  // The list must already have a banner for front() to copy. Being a reference, it also lets the
  // later resize reach the login data.
  auto& banners = UserProfile::loginData()->bottomBanners;
  while (banners.size() < 3) banners.push_back(banners.front());
  banner->Reset({});
  auto path = [&](const std::string& layer) { return banner->Object()->Path() + "/" + layer; };
  auto isAt = [&](int dot) {
    return engine::Scene::Find(path("GROWTH/PAGE/UI_Z_TitleBanner/MP_PAGES_NUMBER_DOT_00"))
               ->LocalPosition() ==
           engine::Scene::Find(path("GROWTH/PAGE/DOT_" + std::to_string(dot)))->LocalPosition();
  };
  EXPECT_TRUE(isAt(0));
  // Chosen by the side on which it stands, not by its name; empty if neither fits.
  auto arrowAt = [&](bool right) {
    for (const char* name : {"BANNER_VIEW/RIGHT_BTN_ARROW", "BANNER_VIEW/LEFT_BTN_ARROW"})
      if ((engine::Scene::Find(path(name))->LocalPosition().x > 0) == right) return path(name);
    return std::string();
  };
  player.GetDrive().Tap(arrowAt(true));
  player.Waits(1);
  EXPECT_TRUE(isAt(1));
  // With three pages, two steps left from 1 go to 0 and then round to 2.
  for (int press = 0; press < 2; ++press) {
    player.GetDrive().Tap(arrowAt(false));
    player.Waits(1);
  }
  EXPECT_TRUE(isAt(2));
  player.GetDrive().Tap(path("GROWTH/PAGE/DOT_1"));
  player.Waits(1);
  EXPECT_TRUE(isAt(1));
  player.GetDrive().Drag({400, 200}, {200, 200}, 0.15);
  player.Waits(1);
  EXPECT_TRUE(isAt(2));
  // From the last page, 2, a turn goes round to 0; a second turn within this wait would show 1.
  player.Waits(5);
  EXPECT_TRUE(isAt(0)) << "it turns by itself";

  banners.resize(2);  // a later login has others
  views->SwitchView("MyPageMainView");
  player.Waits(3);
  EXPECT_FALSE(engine::Scene::Find(path("GROWTH/PAGE/DOT_2")));
  EXPECT_TRUE(engine::Scene::Find(path("GROWTH/PAGE/DOT_1")));

  const std::initializer_list<BaseView*> parts{banner.Get(), FooterView::Get().Get()};
  auto hide = [&] {
    for (BaseView* part : parts) dynamic_cast<CV::IViewComponent*>(part)->Hide({}, true);
    player.Waits(1);
  };
  // The second hiding must also work on parts that were hidden before they were created again.
  hide();
  views->CreateAllViewComponents();  // as on the way back from a battle
  hide();
  for (BaseView* part : parts)
    EXPECT_FALSE(part->Object()->Active()) << part->Object()->Name() << " would take touches";
}

}  // namespace
