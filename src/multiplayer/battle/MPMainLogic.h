#pragma once

#include <deque>

#include "battle/field/bubbles/BubbleData.h"
#include "battle/flow/GPMainLogic.h"
#include "foundation/events/MyEvent.h"
#include "multiplayer/lobby/MPObservers.h"

namespace GP {
struct ATBData;
struct FingerMovingData;
struct StartShootData;
}  // namespace GP

namespace MPGame {

enum class Emoji : uint8_t;

// A battle that the players of a room share. Every device runs all of it, but holds its locks until `MPCore`
// says that the room agrees. A master who has lost the room goes on alone, in single mode.
//
// MPMainLogic.cpp has its start, its steps and who plays what, SharedMoves.cpp the moves of this and of other
// devices, SharedEnd.cpp the retry and the ends.
class MPMainLogic : public GP::GPMainLogic {
 public:
  MPMainLogic(std::shared_ptr<GP::GPData> data, std::shared_ptr<BattleProgress> progress,
              std::shared_ptr<Cam2DControl> camera2D, std::shared_ptr<Cam3DControl> camera3D,
              engine::Action<GP::GPEndState> endGameFunc, std::unique_ptr<GP::GPScene> scene);

  void Init() override;
  void StartMultiplayGame();
  bool isGameStarted() const { return _stage >= Stage::Playing; }
  bool isGameEnded() const { return _stage == Stage::Over; }
  bool IsWon() const;  // from the last blow on
  bool isRetrying() const { return _stage == Stage::Retrying; }
  bool AwaitsMaster() const {
    return !_isMaster && (isRetrying() || (_isVictoryCalled && _isWaitingEndAPI && !isGameEnded()));
  }

  // ---- The steps
  void StartSyncOrSaveTurnData(GP::Character* character, bool isAfterSkillUsed) override;
  void OnCharacterEndAction(GP::Character* character) override;
  void OnEndTurn() override;
  void OnReadyStartWave();
  void OnReadyStartTurn();
  void OnReadyEndAction();
  void OnReadyEndTurn();
  void OnReadyRetry();
  void OnMasterStartCharacterTurn(int32_t atbIndex, bool isUsedSkill, GP::BubbleType previewBubble,
                                  const std::vector<GP::ATBData>& atbData,
                                  const std::vector<GP::BubbleBigData>& bubbleData);
  void OnRemoteEndCharacterTurn(int32_t index, int32_t timeUntilNextTurn);
  static PlayerGameStatus GetCurrentLocalPlayerGameStatus();
  void UnlockAllFlowLock();

  // ---- Who plays what. The characters of a player who is given up pass to the master.
  bool IsShared() const override { return _isShared; }
  bool IsLocalPlayerMaster() const override { return _isMaster; }
  bool IsIndexLocalPlayer(int32_t index) const override;
  bool IsCharacterLocalPlayer(const GP::Character* character) const override;
  std::string OwnerPid(int32_t index) const;  // empty without that character, or without a room
  std::string ActivePid() const { return OwnerPid(_activeCharacterIndex); }

  // ---- Who drops out
  void OnPlayerAway(const MPPlayer& player);
  void OnPlayerDisconnected(const PlayerPtr& player);
  void OnRoomLost(const PlayerPtr& endedBy);  // none: this device has lost its link
  void OnLocalDisconnected(bool isFail);      // tells the player; with `isFail` the battle ends after that
  void SwitchToSingleMode();

  // ---- Moves. Those of another device wait until the move is open here.
  void OnMoveRanOut() override;
  void OnFeverStart() override;
  void OnFeverTapsEnd(int32_t taps) override;
  void OnRemoteTouchDown(const GP::FingerMovingData& fingerData, std::vector<GP::BubbleSmallData> bubbleData);
  void OnRemoteTouchMove(const GP::FingerMovingData& fingerData);
  void OnRemoteTouchUp(const GP::FingerMovingData& fingerData);
  void OnRemoteShoot(GP::StartShootData startShootData);
  void OnRemoteUseSkill();
  void OnRemoteRunOut();
  void OnRemoteStartFever();
  void OnRemoteEndFeverTaps(int32_t taps);

  // ---- Stamps and talk
  void PlayerUseEmoji(const GP::Character* player, Emoji emoji);
  void PlayerStartTalking(const GP::Character* player);
  void PlayerEndTalking(const GP::Character* player);
  void OnRemotePlayerEmoji(int32_t playerIndex, Emoji emojiIndex);
  void OnRemoteStartTalking(int32_t playerIndex);
  void OnRemoteEndTalking(int32_t playerIndex);

  // ---- What the master has decided
  void OnMasterRetrySuccess() { _OnRetrySuccess(); }
  void OnMasterGameOver() { _GameOver(); }
  void OnMasterRetreat();
  void OnMasterVictory();

  void OpenContinueDialog() override;

  KeyObj key{"MPMainLogic"};  // of its locks and subscriptions

 private:
  // How far it has come. It only goes on, but for a retry, which leads back to `Playing`.
  enum class Stage : uint8_t {
    Entering,  // the entry's animation plays
    Awaiting,  // the others have to come as far
    Playing,   // in step with the room
    Retrying,  // the team is down, and the master decides
    GivingUp,  // lost or left: it waits for nobody any more
    Over       // the room doesn't matter any more
  };
  struct RemoteInput {
    enum class Kind { Aim, Action, EndOfFever } kind;
    engine::Action<> play;
  };

  bool _IsLeaving() const { return _stage >= Stage::GivingUp; }
  bool _IsInStep() const { return _isShared && !_IsLeaving(); }
  std::string _FirstOwnerPid(int32_t index) const;
  void _OnLoadGameFinish();
  void _StartWave();
  void _SyncGameStatusToOther(PlayerGameStatus gameStatus);
  void _PassStep(std::initializer_list<ManagedLock*> next, ManagedLock& passed);
  void _OnPressDisconnectDialog(const PlayerPtr& player);

  void _ListenToMoves();
  bool _IsOwnMove() const;
  bool _EndOwnGesture();
  void _OnPlayerTouchDown();
  void _OnPlayerTouchUp();
  void _UpdateFingerMoveDuration();
  void _Queue(RemoteInput::Kind kind, engine::Action<> play);
  void _PlayRemoteInput();
  bool _WaitsInVain() const;
  void _DropRemoteAim();

  void _OnGivingUp() override;
  void _OnSyncRetry() override;
  void _OnAskRetry() override;
  void _OnRetrySuccess() override;
  void _GameOver() override;
  void _QuitGame() override;
  void _QuitGameAndCallFailAPI() override;
  void _Victory() override;
  void _CallCompleteAPI(engine::Action<> onComplete, OnFailed onFailed, float enemyHPLeft) override;
  void _CallFailAPI(engine::Action<> onComplete, OnFailed onFailed) override;
  void _CallRetryAPI(engine::Action<> onComplete, OnFailed onFailed) override;
  void _CallUpdateAPI();
  void _AskForVictory(const engine::Action<>& ask);  // until there is an answer, or the player leaves
  OnFailed _ThenQuitRoom(OnFailed onFailed);

  const bool _isMaster;
  Stage _stage = Stage::Entering;
  bool _isShared = true;  // until the master goes on alone
  PlayerGameStatus _gameStatusBeforeRetry = PlayerGameStatus::Idle;
  int32_t _activeATBIndex = 0, _activeCharacterIndex = 0;

  bool _isPlayerMoving = false;  // the finger is down, and the others know
  float _sendFingerMoveTimeDiff = 0;
  std::deque<RemoteInput> _remoteInput;
  bool _isReplaying = false;
};

}  // namespace MPGame
