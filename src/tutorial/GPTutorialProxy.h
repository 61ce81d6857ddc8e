#pragma once

#include "battle/presentation/input/InputHandler.h"
#include "engine/objects/Action.h"

class Cam2DControl;
class TutorialBattleView;

namespace GP {

class GPMainLogic;

// The player's finger, but for the menu.
class TutorialInputHandler : public NormalInputHandle {
 public:
  explicit TutorialInputHandler(const std::shared_ptr<Cam2DControl>& cam2d) : _cam2d(cam2d) {}
  bool GetMouseButtonDown() override;

 private:
  std::weak_ptr<Cam2DControl> _cam2d;
};

// Nothing but a tap on the panel of one player.
class TutorialPlayerInputHandler : public TutorialInputHandler {
 public:
  TutorialPlayerInputHandler(const std::shared_ptr<Cam2DControl>& cam2d, int32_t index)
      : TutorialInputHandler(cam2d), _index(index) {}

  engine::Vector2 GetMousePos() override { return _downPos; }
  bool GetMouseButton() override { return false; }
  bool GetMouseButtonDown() override;
  engine::Vector2 GetTrueMousePos() { return NormalInputHandle::GetMousePos(); }

 private:
  int32_t _index;
  engine::Vector2 _downPos;
};

// The battle overlay's hand on the battle: it chooses what the finger may do, and starts the overlay's next
// lesson when the player has done what one asks.
class GPTutorialProxy : public engine::Owner {
 public:
  explicit GPTutorialProxy(GPMainLogic* gp);

  // In their order.
  void RunStepStart();
  void RunStepDrag();
  void _OnMessageEnd1_2();
  void RunStepActiveSkill();
  void RunStepBoss();
  void OnBossTutorialDone() { _InputOn(); }
  void RunStepRevive();
  void OnReviveTutorialDone() { _InputOn(); }

  static int32_t GetCurrentPlayerIndex() { return 3; }  // the support card
  bool CanTeachSkill() const;                           // that player is there, and alive
  void PassOverSkill();
  void PauseGame(bool pause);  // no turn starts meanwhile

 private:
  using Lesson = void (TutorialBattleView::*)();

  template <class Event>
  void _Once(Event& event, engine::Action<> action);
  static void _Tell(Lesson lesson);
  void _InputOn() const;
  static void _InputOff();
  void _AwaitEnemyTurn();

  engine::Ref<GPMainLogic> _gp;
};

}  // namespace GP
