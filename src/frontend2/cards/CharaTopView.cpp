/*
 * Puts four buttons over the team page. Open makes the view, OnCreated lets it take over `shown`,
 * and Init wires the buttons but holds the slide-in back while a state change is pending. OnUpdate
 * then tries again, and closes the view once the game no longer heads for TeamMainState.
 */
#include "frontend2/cards/CharaTopView.h"

#include "app/resource/ResourceManager.h"
#include "app/state/GameStateController.h"
#include "frontend2/KOVA_Manager.h"
#include "screens/cards/CardScreens.h"
#include "server/logic/UserTeamLogic.h"

DESCRIBE(CharaTopView, KOVA_BaseVIew, {"TeamEdit_Button", &CharaTopView::TeamEdit_Button},
         {"Hero_Button", &CharaTopView::Hero_Button}, {"Gouid_Button", &CharaTopView::Gouid_Button},
         {"Sell_Button", &CharaTopView::Sell_Button})

namespace {

engine::Global<engine::Ref<CharaTopView>> shown;

}  // namespace

// One that was put aside goes with the page that lies over it.
void CharaTopView::Open() {
  // A view that is there but inactive is not woken: a second one is made, and its OnCreated
  // destroys the first.
  if (!IsOpen() || !(*shown)->Object()->ActiveInScene())
    KOVA_Manager::Instance()->InstanceView(CV::ResourceManager::GetInstance()->Load("CharaTopView"), false);
}

void CharaTopView::Close() {
  if (IsOpen()) engine::Destroy((*shown)->Object());
}

bool CharaTopView::IsOpen() {
  return bool(*shown);
}

void CharaTopView::OnCreated() {
  // Has to come before the assignment, or Close would destroy this very view.
  Close();
  *shown = this;
}

void CharaTopView::Init() {
  TeamEdit_Button->onClick.Add({this, &CharaTopView::TeamEdit});
  Hero_Button->onClick.Add({this, &CharaTopView::Hero_List});
  Gouid_Button->onClick.Add({this, &CharaTopView::Gouid_List});
  Sell_Button->onClick.Add({this, &CharaTopView::Sell_List});
  m_MoveObject.push_back(TeamEdit_Button->Object()->Parent());
  m_MoveObject.back()->SetActive(false);
  _SlideInOnceRunning();
}

void CharaTopView::OnUpdate() {
  if (!CV::GameStateController::GetInstance()->IsHeadingFor(IGameState::State::TeamMainState))
    Close();
  else
    _SlideInOnceRunning();
}

// The page that is left may still save its team, or tell that it can't.
void CharaTopView::_SlideInOnceRunning() {
  if (m_MoveObject.empty() || CV::GameStateController::GetInstance()->nextState()) return;
  m_MoveObject.front()->SetActive(true);
  // Init leaves the base class's Init out, so it runs here, once the moved object is active.
  KOVA_BaseVIew::Init();
}

void CharaTopView::TeamEdit() {
  // The data is refreshed before the editing state is asked for.
  UserTeamLogic::GetInstance()->RefreshTeamData();
  CV::GameStateController::GetInstance()->RunState(IGameState::State::EditMixTeamState);
}

void CharaTopView::Hero_List() {
  CardScreens::OpenHeroList();
}

void CharaTopView::Gouid_List() {
  CardScreens::OpenTutorList();
}

void CharaTopView::Sell_List() {
  CardScreens::OpenTutorSale();
}
