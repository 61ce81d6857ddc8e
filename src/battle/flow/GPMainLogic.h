#pragma once

#include <memory>

#include "battle/BattleEnums.h"
#include "battle/skills/core/ManagedLock.h"
#include "engine/objects/Action.h"

class BattleProgress;
class Cam2DControl;
class Cam3DControl;
class GPEffectHandler;
class ObstacleHandler;
namespace Common {
struct Message;
}
namespace engine {
class Routine;
}

namespace GP {

class ATBHandler;
class AudioHandler;
class BubbleHandler;
class Character;
class ComboTextAnim;
class EmojiHandler;
class EnemyTeam;
class FloorAttributes;
class GameOverCutIn;
class GPAnimatorController;
class GPEventSystem;
class GPScene;
class GPTimeHandler;
class GPTutorialProxy;
class MainUI;
class PlayerTeam;
class SkillPercentTextAnim;
class TimerTextAnim;
class WaveLogic;
struct GPData;

// One battle. It owns all its parts, which reach each other through it. Their memory lasts as long as it
// does, a moment beyond `Destroy`, but nothing of them runs after that.
//
// GPMainLogic.cpp builds it and takes it down, BattleEnd.cpp has victory, defeat and what can be paid for
// then, BattleSave.cpp stores a turn and goes on from a stored one.
class GPMainLogic : public engine::Owner {
 public:
  enum class Phase : int32_t { WaitStartTurn, WaitPlayerInput, WaitEndTurn, WaitStartWave };

  // With a `progress` that holds a turn, it goes on from there.
  GPMainLogic(std::shared_ptr<GPData> data, std::shared_ptr<BattleProgress> progress,
              std::shared_ptr<Cam2DControl> camera2D, std::shared_ptr<Cam3DControl> camera3D,
              engine::Action<GPEndState> endGameFunc, std::unique_ptr<GPScene> scene);
  virtual ~GPMainLogic();

  virtual void Init();
  void Enable();
  void StartFirstWave();
  std::shared_ptr<GPTutorialProxy> RunTutorial();
  void SetPhase(Phase next) { phase = next; }

  // Values with modifiers, locks and events tell here who has added to them, so that all can be reset.
  void AddSkillComp(SkillComp* comp, engine::Identity key);
  void RemoveSkillComp(SkillComp* comp, engine::Identity key);
  void ClearForAllObjs();

  // The ends. The first three wait for whoever is acting.
  void Victory();
  void GameOver();  // offers the continue
  void QuitGame();
  void Retry();  // the team is down or the turns have run out
  virtual void OpenContinueDialog();
  void ReBattle();
  void ForceQuitGP();
  void AbortGame();  // without an end state
  void PrepareToDestroy();
  void Destroy();
  // No new turn starts.
  bool IsEnding() const { return isEndingGameOrRetry || isEndGameCalled; }

  void SaveTurnData(Character* character, bool isAfterSkillUsed);

  // What a shared battle does in another way. The first three are the steps of every turn; each is followed
  // by a wait for its lock.
  virtual void StartSyncOrSaveTurnData(Character* character, bool isAfterSkillUsed);
  virtual void OnCharacterEndAction(Character* /*character*/) {}
  virtual void OnEndTurn() {}
  virtual void OnMoveRanOut() {}
  virtual void OnFeverStart() {}
  virtual void OnFeverTapsEnd(int32_t /*taps*/) {}
  virtual bool IsShared() const { return isMultiplay; }  // other devices play it too, still
  virtual bool IsLocalPlayerMaster() const { return true; }
  virtual bool IsIndexLocalPlayer(int32_t /*index*/) const { return true; }
  virtual bool IsCharacterLocalPlayer(const Character* /*character*/) const { return true; }

 private:
  SkillCompRegistry _addedSC;  // before the parts, which use it to their end

 public:
  ManagedBool isGamePaused{false};  // a turn that falls due waits
  bool isMultiplay = false;
  bool isRestored = false;    // it goes on from a stored turn
  bool isRestoring = false;   // right now its characters are put back as recorded: no skill may react
  bool isCorrecting = false;  // with it: by the record of a master, who has drawn new waits for new speeds
  bool isEndingGameOrRetry = false;  // nobody acts, is hurt or healed
  bool isEndGameCalled = false;      // it will end as soon as nobody acts
  Phase phase = Phase::WaitStartWave;

  std::shared_ptr<GPData> gpData;
  std::shared_ptr<Cam2DControl> cam2D;
  std::shared_ptr<Cam3DControl> cam3D;
  std::unique_ptr<GPScene> gpScene;

  std::unique_ptr<GPEventSystem> eventSystem;
  std::unique_ptr<MainUI> mainUI;
  std::unique_ptr<GPEffectHandler> effectHandler;
  std::unique_ptr<GPTimeHandler> timeHandler;
  std::unique_ptr<PlayerTeam> playerTeam;
  std::unique_ptr<EnemyTeam> enemyTeam;
  std::unique_ptr<WaveLogic> waveLogic;
  std::unique_ptr<ATBHandler> aTBHandler;
  std::unique_ptr<BubbleHandler> bubbleHandler;
  std::unique_ptr<EmojiHandler> emojiHandler;
  std::unique_ptr<AudioHandler> audioHandler;
  std::unique_ptr<FloorAttributes> floorAttributes;
  std::unique_ptr<GPAnimatorController> playerIconsAnim;
  std::unique_ptr<ComboTextAnim> comboTextAnim;
  std::unique_ptr<SkillPercentTextAnim> skillPercentTextAnim;  // only in the style CircleGP_JP
  std::unique_ptr<TimerTextAnim> timerTextAnim;
  std::unique_ptr<ObstacleHandler> obstacleHandeler;

 protected:
  using OnFailed = engine::Action<std::shared_ptr<Common::Message>>;

  engine::Routine _StartEnterGPAnim(engine::Action<> endAction);

  virtual void _OnGivingUp() {}  // it is lost or left, as soon as nobody acts
  virtual void _OnSyncRetry();
  virtual void _OnAskRetry();
  virtual void _OnCheckDiamond();
  virtual void _OnConfirmCancelRetry();
  virtual void _OnRetrySuccess();
  virtual void _GameOver();
  virtual void _QuitGame();
  virtual void _QuitGameAndCallFailAPI();
  virtual void _Victory();
  virtual void _CallCompleteAPI(engine::Action<> onComplete, OnFailed onFailed, float enemyHPLeft);
  virtual void _CallFailAPI(engine::Action<> onComplete, OnFailed onFailed);
  virtual void _CallRetryAPI(engine::Action<> onComplete, OnFailed onFailed);

  engine::Routine _EndGame(GPEndState state);
  void _PushBattleVictoryView();
  void _PushGrowthBattleFailView();
  void _CloseHud();
  void _StopAsVictor();
  float _EnemyHPLeft() const;
  void _AllowEnd() { _isEndGameAPICalled = true; }
  void _OnReportFailed(const std::shared_ptr<Common::Message>& message);

  bool _isVictoryCalled = false;
  bool _isWaitingEndAPI = false;     // `_EndGame` runs
  bool _isEndGameAPICalled = false;  // it may finish,
  double _canEndGameTime = 0;        // from this time on

 private:
  void _AddFloorRules();
  void _InitCutIns();
  void _StartNewBattle();
  void _Restore();
  void _ResumeTurn();

  bool _CallEnd();
  void _StopPlaying();
  void _OnRetryFailed(const std::shared_ptr<Common::Message>& message);
  void _PayContinue();
  void _SendContinue();

  std::shared_ptr<BattleProgress> _progress;  // the one it was made with
  engine::Action<GPEndState> _endGameFunc;
  std::unique_ptr<GameOverCutIn> _gameOverCutin;
};

}  // namespace GP
