#pragma once

#include <memory>

#include "battle/BattleEnums.h"
#include "engine/objects/Action.h"
#include "engine/scene/Component.h"

class BattleProgress;
class Cam2DControl;
class Cam3DControl;
class GameEnterLogic;

namespace GP {

class GPMainLogic;
class GPScene;
class WinConditionCutIn;
struct GPData;

// The way into a battle: loads what it shows, makes it, and clears up after it. It lies on the template
// "GameplayLogic", which stays from battle to battle.
class GPEnterLogic : public engine::Component {
 public:
  static const engine::ClassInfo& Class();
  static engine::Ref<GPEnterLogic> GetInstance();
  // The battle, from its construction to its end; else null. Asking makes no instance.
  static GPMainLogic* RunningBattle();

  // `game` is null in the debug battle; `progress` is a battle to go on with, or none.
  void StartGame(GameEnterLogic* game, std::shared_ptr<BattleProgress> progress,
                 engine::Action<GPEndState> funcCallWhenEndGame);
  // The same with an input that the caller has put together.
  void StartGame(std::shared_ptr<GPData> gpData, GameEnterLogic* game,
                 std::shared_ptr<BattleProgress> progress, engine::Action<GPEndState> funcCallWhenEndGame);
  // Ends the battle, or its start, without a word to whoever started it.
  void AbortGame();
  void FuncCallWhenEndGame(GPEndState state);
  // Shows again what the running battle has to be won by, until a tap. Returns the banner.
  engine::Ref<engine::SceneObject> PlayWinConditionCutin(engine::Action<> endAction);

  bool isEnteredGP = false;  // from the end of loading to the end of the battle
  std::shared_ptr<GPMainLogic> mainLogic;
  engine::Ref<engine::SceneObject> cam3DRig;

 private:
  // Owns the steps of one start: when it is dropped, none of them follows.
  struct Start;

  // Takes a step of the start. If it fails, the player is told and led back.
  void _Try(void (GPEnterLogic::*step)());
  void _Preload();
  void _StartGameAfterLoad();
  void _StartGameAfterDisplayWinCondition();
  void _ClearUp(engine::Action<> then);
  bool _IsMultiplay() const;

  std::shared_ptr<Start> _start;
  std::shared_ptr<WinConditionCutIn> _winConditionCutin;  // of the running battle
  engine::Action<GPEndState> _endAction;
  GameEnterLogic* _game = nullptr;  // a service, which lasts
};

}  // namespace GP
