/*
 * Leads the player through a battle by swapping the input handler and waiting for battle events. A
 * step sets what the finger may do and usually registers a listener through _Once, whose callback
 * reaches the overlay through _Tell. The overlay then calls the next step. The override handler is
 * shared state that stays until the next one is set, so the steps depend on their order.
 */
#include "tutorial/GPTutorialProxy.h"

#include <algorithm>

#include "app/view/ViewController.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/hud/team/PlayerSkillReadyIcon.h"
#include "battle/hud/team/PlayerUI.h"
#include "battle/presentation/cameras/CamControl.h"
#include "engine/drawing/Camera.h"
#include "engine/scene/Collider.h"
#include "engine/widgets/WidgetRoot.h"
#include "render2d/screen/WidaCamControl.h"
#include "tutorial/overlays/BattleOverlays.h"

using engine::Vector2;
using Overlay = TutorialBattleView;

namespace GP {

bool TutorialInputHandler::GetMouseButtonDown() {
  // Every bit but 14 and 15 is set, so colliders on those two layers don't count as hit.
  constexpr uint32_t Layers = ~(1u << 14 | 1u << 15);
  const std::shared_ptr<Cam2DControl> camera = _cam2d.lock();
  // The camera is held weakly: once it is gone, no press gets through.
  if (!camera || !NormalInputHandle::GetMouseButtonDown()) return false;
  engine::Ref<engine::Collider> hit[1];
  engine::Plane::AtPoint(camera->myCam->ScreenToWorld(GetMousePos()).xy(), hit, Layers);
  // A press that hits nothing counts; only one on an object with MENUICON in its name is refused.
  return !hit[0] || hit[0]->Object()->Name().find("MENUICON") == std::string::npos;
}

bool TutorialPlayerInputHandler::GetMouseButtonDown() {
  // Asks NormalInputHandle directly and so passes over the menu test of the base class; the panel
  // test below takes its place.
  if (!NormalInputHandle::GetMouseButtonDown()) return false;
  // GetMousePos gives back _downPos here, so the finger's real place must come from
  // GetTrueMousePos.
  _downPos = GetTrueMousePos();
  const engine::Ref<WidaCamControl> screen = WidaCamControl::instance();
  const Vector2 point = screen->uiRoot->Object()->LocalPoint(screen->myCam->ScreenToWorld(_downPos)).xy();
  const Vector2 away = point - Overlay::GetPlayerCenter(_index), half = Overlay::GetPlayerSize() / 2;
  // Edges count: a panel 100 wide accepts a distance of up to 50 to either side of its centre.
  return std::abs(away.x) <= half.x && std::abs(away.y) <= half.y;
}

GPTutorialProxy::GPTutorialProxy(GPMainLogic* gp) : _gp(gp) {}

template <class Event>
void GPTutorialProxy::_Once(Event& event, engine::Action<> action) {
  auto once = [this, &event, action = std::move(action)](const auto&) {
    // Removed before the action runs, since the action may wait for the same event again and that
    // new listener would be removed with the old. Removal goes by owner, so keep to one listener
    // for each event.
    event.Remove(this);
    action();
  };
  event.Add({this, once}, this);
}

void GPTutorialProxy::_Tell(Lesson lesson) {
  if (auto overlay = CV::ViewController::GetInstance()->GetView("TutorialBattleView").As<Overlay>())
    (overlay.Get()->*lesson)();
}

// A battle that is ending has switched it off for good.
void GPTutorialProxy::_InputOn() const {
  if (_gp && !_gp->isEndGameCalled)
    InputHandler::SetOverrideInputHandle(std::make_shared<TutorialInputHandler>(_gp->cam2D));
}

void GPTutorialProxy::_InputOff() {
  InputHandler::SetOverrideInputHandle(DisabledInputHandle::GetInstance());
}

// ---- Shots

void GPTutorialProxy::RunStepStart() {
  _InputOff();
  _Once(_gp->eventSystem->playerStartTurnEvent, [] { _Tell(&Overlay::BattleTutorial1); });
}

void GPTutorialProxy::RunStepDrag() {
  _InputOn();
  _Tell(&Overlay::SetDragDir);
  // A move may also run out without a shot.
  _Once(_gp->eventSystem->playerStartShootEvent, [] {
    _InputOff();
    _Tell(&Overlay::OnDragStepShoot);
  });
  _Once(_gp->eventSystem->playerStartTurnEvent, [this] {
    // If the move ran out without a shot, that listener is still waiting and would report a later
    // shot as this one.
    _gp->eventSystem->playerStartShootEvent.Remove(this);
    _InputOff();
    _Tell(&Overlay::OnDragStepDone);
  });
}

void GPTutorialProxy::_OnMessageEnd1_2() {
  _InputOn();
  _Once(_gp->eventSystem->playerStartTurnEvent, [] {
    _InputOff();
    _Tell(&Overlay::OnDragStepDone1_2);
  });
}

// ---- The skill

bool GPTutorialProxy::CanTeachSkill() const {
  // The index is 3, so the team needs at least four members; the count is tested before Item is
  // called.
  return _gp->playerTeam->Count() > GetCurrentPlayerIndex() &&
         !_gp->playerTeam->Item(GetCurrentPlayerIndex())->isDead;
}

// Waits for the same event as the taught skill does, so both ways meet again at OnSkillTurnEnd.
void GPTutorialProxy::PassOverSkill() {
  _InputOn();
  _AwaitEnemyTurn();
}

void GPTutorialProxy::RunStepActiveSkill() {
  // Relies on CanTeachSkill having been true: the index isn't tested again.
  Player* player = _gp->playerTeam->Item(GetCurrentPlayerIndex());
  player->ModifyCurrentMP(100000);
  player->ModifyCurrentCD(0);
  player->ui->skillReadyIcon->ShowCanUseActiveSkill(false);
  InputHandler::SetOverrideInputHandle(
      std::make_shared<TutorialPlayerInputHandler>(_gp->cam2D, GetCurrentPlayerIndex()));
  _Once(_gp->eventSystem->playerActiveSkillClickEvent, [this] {
    _InputOn();
    _Tell(&Overlay::OnUseSkill);
    _AwaitEnemyTurn();
  });
}

// ---- The king

void GPTutorialProxy::_AwaitEnemyTurn() {
  _Once(_gp->eventSystem->enemyEndTurnEvent, [] { _Tell(&Overlay::OnSkillTurnEnd); });
}

void GPTutorialProxy::RunStepBoss() {
  _InputOff();
  _Once(_gp->eventSystem->playerDieEvent, [] { _Tell(&Overlay::OnBossTurnEnd); });
}

void GPTutorialProxy::RunStepRevive() {
  // Input stays off until OnReviveTutorialDone.
  _InputOff();
}

// The turn order itself is left alone: resuming it while a turn runs would start a second one.
void GPTutorialProxy::PauseGame(bool pause) {
  if (_gp) pause ? _gp->isGamePaused.SetTrue(this) : _gp->isGamePaused.SetFalse(this);
}

}  // namespace GP
