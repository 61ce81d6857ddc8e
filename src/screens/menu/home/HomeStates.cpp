/*
 * Enters the home tab and the map tab, two states that set up the same music, background and
 * shared view components. OnEnterDataRequest decides whether a login comes first; OnEnter builds
 * the frame, then opens a screen and moves the footer's highlight. For the map, stateOptions carry
 * the destination.
 */
#include "screens/menu/home/HomeStates.h"

#include "app/GameControl.h"
#include "app/sound/SoundManager.h"
#include "app/state/GameStateController.h"
#include "screens/menu/frame/FooterView.h"
#include "server/AskServer.h"
#include "server/logic/UserMissionLogic.h"
#include "tutorial/TutorialController.h"

using CV::ViewController;

DESCRIBE(FrameState, LoggingInState)
DESCRIBE(MyPageMainState, FrameState)
DESCRIBE(MainMapState, FrameState)

void FrameState::Init() {
  isRootState = true;
  // A view that builds itself has no template to load.
  for (const char* name : {"SettingGrowthItemView", "ListItemButton", "ListItemProfile", "ListViewBackground",
                           "LuckBonusDisplayItem", "SkillIcon", "CardIcon", "TeamIcon", "DialogBaseView",
                           "BredStoryView", "HeroCardView", "TutorCardView", "AdventureRankingView",
                           "AdventureClassRewardView", "AdventureEventRewardView"})
    if (engine::Resources::Has<engine::Template>(name)) AddPreloadResource<engine::Template>(name);
}

void FrameState::BuildFrame() {
  SoundManager::GetInstance()->PlayBackgroundMusic(BgmId::PZ_main_theme_3, true);
  auto views = ViewController::GetInstance();
  views->CreateBackground();
  views->ShowBackground();
  // FooterView::Get() has nothing to give before the components exist, so both OnEnter methods
  // build the frame first.
  views->CreateAllViewComponents();
}

// ---- Home

bool MyPageMainState::OnEnterDataRequest() {
  // A running tutorial goes on without the login.
  if (TutorialController::GetInstance()->IsAnyRunning()) return true;
  LogInAgain();
  return false;
}

bool MyPageMainState::OnEnter() {
  BuildFrame();
  ViewController::GetInstance()->SwitchView(view_name);
  // Only the highlight moves; SelectTap runs no state, so this state isn't entered again.
  FooterView::Get()->SelectTap(FooterView::Tap::MyPage);
  return false;
}

// ---- The map

bool MainMapState::OnEnterDataRequest() {
  if (!GameControl::GetInstance()->IsUserLoginExpired()) return true;
  LogInAgain();
  return false;
}

bool MainMapState::OnEnter() {
  BuildFrame();
  const auto mode = stateOptions.Get<std::string>(StateOptions::MODE);
  if (mode == "MISSION") {
    // The missions open once their list has arrived; if the request fails, the player goes home
    // instead.
    AskServer([](const engine::Action<>& then) { UserMissionLogic::GetInstance()->GetMissionList(then); },
              {this, &MainMapState::_ShowMissions},
              {this, [this] { controller->RunState(IGameState::State::MyPageMainState); }});
    return false;
  }
  auto views = ViewController::GetInstance();
  if (mode == "BRED") {
    _Show("BredStoryView", {{"TARGET", stateOptions["StoryID"]}});
  } else {
    const auto target = stateOptions.Get<std::string>(StateOptions::TARGET_VIEW);
    // The name was copied above, so clearing the option keeps it for this visit and lets a later
    // one without a target fall back to BredStoryView.
    stateOptions.Set(StateOptions::TARGET_VIEW, {});
    // A view that is still there is brought forward as it stands, without new options.
    if (engine::Ref<BaseView> live = views->GetView(target))
      views->BringViewForward(live);
    else
      _Show(target.empty() ? "BredStoryView" : target);
  }
  FooterView::Get()->SelectTap(FooterView::Tap::World);
  return false;
}

void MainMapState::_ShowMissions() {
  _Show("MissionMainView", {{"BACK", std::string("BredStoryView")},
                            {"GROUPTYPE", stateOptions["GROUPTYPE"]},
                            {"GROUPID", stateOptions["GROUPID"]}});
}

void MainMapState::_Show(const std::string& view, const CV::ViewOptions& options) {
  ViewController::GetInstance()->SwitchView(view, options);
}
