/*
 * Sets up the world screen around a WorldTop view, which Reset creates and GetNormalBtn later
 * looks into. Init swaps the plain missions button for the sheep; Reset registers for profile
 * changes and starts the sheep's hop, and OnLeave ends both. OnEnter settles the depth and the
 * background, and taps lead to missions or growth items.
 */
#include "screens/menu/home/WorldMainView.h"

#include "app/resource/ResourceManager.h"
#include "app/view/ViewController.h"
#include "data/player/UserProfile.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/TouchArea.h"
#include "frontend2/KOVAState.h"
#include "frontend2/KOVA_Manager.h"
#include "frontend2/adventure/WorldStoryImage.h"
#include "frontend2/adventure/WorldTop.h"
#include "screens/menu/home/SheepMissionBtn.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserMissionLogic.h"
#include "tutorial/TutorialController.h"

using CV::ViewController;
using engine::Ref;

DESCRIBE(WorldMainView, BaseView)

namespace {

constexpr double TransitionSeconds = 0.3;
constexpr int DepthWithoutTitleBar = 7;

void OpenMissionHub() {
  KOVA_Manager::Instance()->ViewDelete();
  ViewController::GetInstance()->SwitchView("MissionMainView", {{"BACK", std::string("WorldMainView")}});
}

}  // namespace

void WorldMainView::Init() {
  headerComponent = footerComponent = titleBarComponent = CV::ViewComponentState::Top;
  bannerComponent = CV::ViewComponentState::Hide;
  titleBarOptions = {.title = "ワールド", .showBackButton = false, .showInfoButton = false};
  backgroundType = Background::BG01;
  // It lies above the footer, and must leave the tabs their touches.
  engine::Destroy(Object()->GetComponent<engine::TouchArea>());
  Ref<engine::SceneObject> place = Object()->Find("BTN_MISSION");
  // InPlaceOf reads the clicks, name and position of the old button, so that one may be destroyed
  // only afterwards. The sheep then answers to BTN_MISSION in OnClickButton.
  _sheepMissionBtn = SheepMissionBtn::InPlaceOf(place->GetComponent<engine::Button>());
  engine::Destroy(place);
}

void WorldMainView::Reset(const CV::ViewOptions&) {
  TutorialController::GetInstance()->CheckFirstLoginSyncProgress();
  CV::MNotificationController::GetInstance()->RegisterObserver(this,
                                                               CV::MNotificationIndex::LocalProfile_Updated);
  _ShowMissions();
  worldTop =
      KOVA_Manager::Instance()->InstanceView(CV::ResourceManager::GetInstance()->Load("WorldTop"), false);
}

void WorldMainView::_ShowMissions() {
  _sheepMissionBtn->SetStatus(LocalPlayer::Profile().newClaimableMissionCount());
  _sheepMissionBtn->SetAnimation(true);
}

void WorldMainView::OnEnter() {
  auto views = ViewController::GetInstance();
  views->SetUIAtlasBG(nullptr, "BG_00");
  const int titleDepth = views->GetTitleDepth();
  // The panel goes one above the title bar, so a title depth of 12 gives 13; a negative depth
  // falls back to 7.
  Object()->GetComponent<engine::Panel>()->SetDepth(titleDepth < 0 ? DepthWithoutTitleBar : titleDepth + 1);
}

void WorldMainView::OnLeave() {
  CV::MNotificationController::GetInstance()->UnregisterObserver(GetIdentity());
  _sheepMissionBtn->SetAnimation(false);
  ViewController::GetInstance()->SetUIAtlasBG(nullptr, "MP_BG_00");
}

engine::Routine WorldMainView::OnTransitionIn() {
  // Nothing moves here and the base's transition is not run; the screen just takes 0.3 seconds.
  co_await engine::Seconds(TransitionSeconds);
}

engine::Routine WorldMainView::OnTransitionOut() {
  co_await engine::Seconds(TransitionSeconds);
}

bool WorldMainView::OnBackButtonEvent() {
  // Back asks for this same screen and not for the one before.
  ViewController::GetInstance()->SwitchView("WorldMainView");
  return false;
}

void WorldMainView::OnClickButton(Ref<engine::SceneObject> button) {
  const std::string& name = button->Name();
  UserMissionLogic* missions = UserMissionLogic::GetInstance();
  // Both mission buttons ask for the list first and open their screen in its callback; BTN_MISSION
  // leads to the hub, whose BACK option names this screen.
  if (name == "BTN_MISSION")
    missions->GetMissionList(&OpenMissionHub);
  else if (name == "BTNR_ITEM")
    ViewController::GetInstance()->PushView("SettingGrowthItemView");
  else if (name == "4_UI_00_00/MISSION_BTN_MISSION_00")
    missions->GetMissionList([] { KOVAState::Open("MissionView"); });
}

Ref<engine::SceneObject> WorldMainView::GetNormalBtn() const {
  // An empty reference comes back outside a tutorial, without a WorldTop, or while that has no
  // stories.
  Ref<WorldTop> top = worldTop.As<WorldTop>();
  if (!TutorialController::GetInstance()->IsAnyRunning() || !top || top->storyList.empty()) return {};
  return top->storyList[WorldTop::Middle]->Object();
}
