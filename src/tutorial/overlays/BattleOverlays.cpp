/*
 * Plays the lessons laid over the first battle, then points at OK on the victory screen. The
 * battle overlay waits for a running battle and takes the tutorial proxy from it; from there the
 * two call each other in turn. A lesson shows words, a mask or an arrow, and the callback at its
 * end sends the proxy on. The result overlay borrows a reward icon and gives it back in `Cleanup`.
 */
#include "tutorial/overlays/BattleOverlays.h"

#include "app/view/ViewController.h"
#include "battle/flow/GPEnterLogic.h"
#include "battle/flow/GPMainLogic.h"
#include "data/game/Content.h"
#include "foundation/system/Watchdog.h"
#include "tutorial/GPTutorialProxy.h"
#include "ui/ShortcutExtensions.h"
#include "ui/icon/RewardIconManager.h"

using engine::Routine;
using engine::Vector2;
using Proxy = GP::GPTutorialProxy;

DESCRIBE(TutorialBattleView, TutorialOverlay)
DESCRIBE(TutorialBattleResultView, TutorialOverlay)

namespace {

constexpr float Dim = 0.5f;
constexpr const char* VictoryView = "BattleVictoryView";

}  // namespace

Routine TutorialBattleView::OnTransitionIn() {
  StartRoutine(_SetProxy());
  co_return;
}

Routine TutorialBattleView::_SetProxy() {
  while (!GP::GPEnterLogic::RunningBattle()) co_await engine::NextFrame();
  // Set before `RunStepStart`, since the lessons use the proxy without a check. The member also
  // keeps it alive for the callbacks, which hold the bare pointer.
  _gpTutorialProxy = GP::GPEnterLogic::RunningBattle()->RunTutorial();
  _gpTutorialProxy->RunStepStart();
}

// ---- Shots

void TutorialBattleView::BattleTutorial1() {
  Watchdog::Log("第一波：吸收珠子教學");
  _Explain("UI_Y01_5", {_gpTutorialProxy.get(), &Proxy::RunStepDrag});
}

// Shows the pull until the first shot.
void TutorialBattleView::SetDragDir() {
  _arrow = AddDragArrow({40, 60}, {60, -170, 0});
}

void TutorialBattleView::OnDragStepDone() {
  Watchdog::Log("通常攻撃の説明");
  ClearPointer();
  _Explain("UI_Y01_6B_2", {_gpTutorialProxy.get(), &Proxy::_OnMessageEnd1_2});
}

// ---- The skill

void TutorialBattleView::OnDragStepDone1_2() {
  Watchdog::Log("第二波：主動技教學");
  if (!_gpTutorialProxy->CanTeachSkill()) return _gpTutorialProxy->PassOverSkill();
  // Panel 2, for example, has its centre at 2 * 160 - 240 = 80, so the mask opens around (80,
  // -378).
  const Vector2 panel = GetPlayerCenter(Proxy::GetCurrentPlayerIndex());
  AddMask(panel, GetPlayerSize(), false);
  StartRoutine(FadeMaskIn(Dim, animationDuration));
  _PlaceGuide(true);
  // Runs when the words are over, so the arrow and the proxy's skill step follow the explanation.
  auto offer = [this, panel] {
    _arrow = AddArrow(false, Object(), {panel.x - ArrowTip.x, panel.y - ArrowTip.y, 0});
    _gpTutorialProxy->RunStepActiveSkill();
  };
  PlayMessage("UI_Y01_6", offer, true, true);
}

void TutorialBattleView::OnUseSkill() {
  ClearPointer();
  StartRoutine(FadeMaskOut(Dim, animationDuration, true));
}

// ---- The king

void TutorialBattleView::OnSkillTurnEnd() {
  Watchdog::Log("第三波：BOSS回擊");
  _gpTutorialProxy->RunStepBoss();
  _gpTutorialProxy->PauseGame(true);
  StartRoutine(BringColorLayerTop());
  _PlaceGuide(false);
  // These words don't fade out and those of `UI_Y01_8` don't fade in, so the two messages join.
  // The game stays paused across both.
  PlayMessage(
      "UI_Y01_7", [this] { StartRoutine(_TutorialBossMp()); }, true, false);
}

Routine TutorialBattleView::_TutorialBossMp() {
  constexpr Vector2 Bar{10, 521};
  StartRoutine(HideColorLayer());
  AddMask(Bar, {400, 45}, false);
  // The tip lands at (10, 511), ten below the centre of the bar.
  _arrow = AddArrow(false, Object(), {Bar.x - ArrowTip.x, Bar.y - ArrowTip.y - 10, 0});
  auto goOn = [this] {
    ClearPointer();
    StartRoutine(_Resume(FadeMaskOut(Dim, animationDuration, true), &Proxy::OnBossTutorialDone));
  };
  PlayMessage("UI_Y01_8", goOn, false, true);
  co_await FadeMaskIn(Dim, animationDuration);
}

void TutorialBattleView::OnBossTurnEnd() {
  Watchdog::Log("第四波：講解角色死亡復活時間。");
  _gpTutorialProxy->RunStepRevive();
  _gpTutorialProxy->PauseGame(true);
  StartRoutine(BringColorLayerTop());
  _PlaceGuide(true);
  PlayMessage(
      "UI_Y01_9", [this] { StartRoutine(_Resume(HideColorLayer(), &Proxy::OnReviveTutorialDone)); }, true,
      true);
}

Routine TutorialBattleView::_Resume(Routine fade, void (Proxy::*then)()) {
  // The order matters: the fade ends, the proxy takes its step while the game still stands, and
  // then the pause is lifted.
  co_await std::move(fade);
  (_gpTutorialProxy.get()->*then)();
  _gpTutorialProxy->PauseGame(false);
}

// ---- The victory

Routine TutorialBattleResultView::OnTransitionIn() {
  StartRoutine(_CheckVictoryView());
  co_return;
}

Routine TutorialBattleResultView::_CheckVictoryView() {
  const Control ok{VictoryView, "Btns/BTN_Ok"};
  // Looked up anew in each frame until the button is there and its parent has full alpha; a clone
  // made sooner would copy a screen still fading in.
  while (!Find(ok) || Find(ok)->Parent()->GetComponent<engine::Widget>()->Alpha() < 1)
    co_await engine::NextFrame();
  _reward = RewardIconManager::GetInstance()->Get();
  _reward->Object()->SetParent(Object(), engine::SceneObject::Keep::Local);
  _reward->Object()->SetLocalPosition({0, 30, 0});
  _reward->SetDepth(200);
  _reward->SetReward(std::make_shared<Content>(Game::ContentType::ExpRoll, 1, "5411"));
  CV::TransitionShortcutExtensions::Fade(_reward->Object(), 0, 1, 0.3f);
  PointAtClone(ok);
}

// The victory screen takes no press before its show is over, and then this overlay stays.
void TutorialBattleResultView::OnClickButton(Thing button) {
  const engine::Ref<BaseView> victory = CV::ViewController::GetInstance()->GetView(VictoryView);
  if (victory) victory->OnClickButton(button);
  if (victory && !victory->_InternalIsInExitingStates()) return;
  Cleanup();
  Close();
}

void TutorialBattleResultView::Cleanup() {
  // A second call ends here, as `_reward` is emptied below and the icon goes back once.
  if (!_reward) return;
  // Back to full alpha at once, so that the next borrower doesn't get an icon caught in mid-fade.
  CV::TransitionShortcutExtensions::FadeTo(_reward->Object(), 1, 0);
  RewardIconManager::GetInstance()->Return(std::exchange(_reward, {}));
}
