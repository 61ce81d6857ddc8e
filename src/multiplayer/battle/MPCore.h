#pragma once

#include <map>
#include <optional>
#include <set>
#include <span>

#include "battle/flow/turns/ATBHandler.h"
#include "foundation/objects/Singleton.h"
#include "multiplayer/battle/MPDisconnectCounter.h"
#include "multiplayer/battle/TurnActions.h"
#include "multiplayer/records/LobbyRecords.h"

namespace MPGame {

class MPMainLogic;

// Keeps the battles of a room in step. It stands between the lobby and this device's battle: what the room
// says reaches the battle through it, and what the battle does reaches the room.
//
// MPCore.cpp takes in what the room says and leads into the battle. LockStep.cpp has the steps of a turn,
// InputRelay.cpp what players do, Absence.cpp those who drop out, BattleRecords.cpp the records.
class MPCore : public Singleton<MPCore>,
               public engine::Owner,
               public IMPRoomObserver,
               public IMPSynchroniser,
               public IMPDisconnectListener {
 public:
  void Init();
  void Start();  // before each room
  void Reset();  // after its battle
  bool IsInGameplay() const;

  engine::Ref<MPMainLogic> gameLogic;

  // ---- From the lobby
  void OnRoomPropertiesChanged(const engine::Relay::Properties& changed,
                               const std::string& senderPid) override;
  void OnPlayerPropertiesChanged(const std::string& pid, const engine::Relay::Properties& changed) override;
  void OnEventHandler(uint8_t eventCode, const std::string& content, int32_t senderId) override;
  void OnPlayerStatusChanged(const RoomPtr& room, const PlayerPtr& player) override;
  void OnPlayerGameStatusChanged(const RoomPtr& room, const PlayerPtr& player) override;
  void OnLobbyJoinedRoom(const RoomPtr& room, const PlayerPtr& player) override;

  // ---- Into the battle
  void SyncLobby_GameEnterData();
  void ReceiveLobby_GameEnterData(const std::string& data);

  // ---- The steps. At each the master publishes its record, and a follower tells that it has got there.
  void SyncGame_StartTurn(int32_t index, bool isUsedSkill, GP::BubbleType previewBubble,
                          std::span<const GP::ATBData> atbData, std::span<const GP::BubbleBigData> bubbleData,
                          std::vector<uint8_t> additionalGPSaveData);
  void OnGameLogicStartTurn();
  void ReceiveGame_CharacterTurn(const std::string& data);
  void SyncGame_EndAction();
  void OnGameLogicEndAction();
  void ReceiveGame_EndAction(const std::string& data);
  void SyncGame_EndTurn(int32_t index, int32_t value1);
  void OnGameLogicEndTurn();
  // Makes it the local player's as soon as it may follow the present one, which a retry can hold up.
  engine::Routine Announce(PlayerGameStatus status);

  // ---- The end
  void SyncGame_RetrySuccess();
  void SyncGame_GameOver();
  void SyncGame_Retreat();  // it is over because the master has left it
  void ReceiveGame_RetryStatus(const std::string& data);
  void SyncGame_Victory();
  void ReceiveGame_Victory(const std::string& data);

  // ---- What players do
  void SyncGame_StartFingerMoving(const GP::FingerMovingData& fingerData,
                                  std::span<const GP::BubbleSmallData> bubbleData);
  void SyncGame_FingerMoving(const GP::FingerMovingData& fingerData);
  void SyncGame_EndFingerMoving(const GP::FingerMovingData& fingerData);
  void SyncGame_Shoot(const GP::StartShootData& shootData);
  void SyncGame_UseSkill();
  void SyncGame_RunOut();
  void SyncGame_StartFever();
  void SyncGame_EndFeverTaps(int32_t taps);
  void ReceiveGame_TurnAction(const std::string& data);
  void SyncGame_PlayerEmoji(int32_t playerMonsterIndex, Emoji emoji);
  void SyncGame_PlayerTalking(int32_t playerMonsterIndex, bool isTalking);
  static void OnStartVoice();
  static void OnEndVoice();
  bool HasMasterEndedAction() const { return _endActionData.record.has_value(); }

  // ---- Who drops out
  void AwaitMaster(double seconds);  // after that he is awaited no longer than one who isn't there
  void OnPlayerJoinedRoom(const RoomPtr& room, const PlayerPtr& player) override;
  void OnPlayerLeftRoom(const RoomPtr& room, const PlayerPtr& player) override;
  void OnLocalDisconnected(const RoomPtr& room, const PlayerPtr& player) override;
  void OnLocalReconnected(const RoomPtr& room, const PlayerPtr& player) override;
  void OnLocalConfirmDisconnect(const RoomPtr& room, ErrorCode errorCode) override;
  void OnPlayerIsConfirmDisconnected(const PlayerPtr& player) override;
  void SyncGame_DisconnectPlayer(const RoomPtr& room) override;
  void ReceiveGame_DisconnectPlayer(const std::string& json);
  // All whom the master has given up, also before its battle had loaded, but for those who have seen it won.
  const std::set<std::string>& givenUp() const { return _givenUp; }
  // Those among them of whom the player hasn't read, as there was no battle yet.
  std::vector<PlayerPtr> TakeUnannounced() { return std::exchange(_unannounced, {}); }
  void QuitIncompleteRoom();  // somebody has left as the master started, and its team has a gap
  // Without whom it has no sense any more. None while it lasts, or when this device has lost its link.
  const PlayerPtr& roomEndedBy() const { return _roomEndedBy; }
  void OnQuitGameStopDisconnectCountDown() { _disconnectCounter.Clear(); }

  // ---- Records. A battle that is played alone stores that of each turn.
  static GameTurnMessage _CreateGameTurnMessage(GP::GPMainLogic* gameLogic, int32_t index, bool isUsedSkill,
                                                GP::BubbleType previewBubble,
                                                std::span<const GP::ATBData> atbData,
                                                std::span<const GP::BubbleBigData> bubbleData,
                                                std::vector<uint8_t> additionalGPData);
  static CharacterTurnMessage _CreateCharacterTurnMessage(int32_t index, bool isUsedSkill, bool isStart,
                                                          int32_t value1);
  // With `init` only the random cursors, and no battle is needed.
  static CoreInfoMessage _CreateCoreInfoMessage(GP::GPMainLogic* gamelogic, bool init);
  static GP::SyncDatas _CreateCharacterStatus(GP::GPMainLogic* gameLogic) { return GP::SyncDatas(gameLogic); }
  static ActiveTimeBattleMessage _CreateActiveTimeBattleMessage(std::span<const GP::ATBData> atbData);
  static BubbleDetailMessage _CreateBubbleDetailMessage(std::span<const GP::BubbleBigData> bubbleData);
  static PlayerShootMessage _CreatePlayerShootMessage(const GP::StartShootData& shootData);
  static TurnActionMessage _CreateTurnActionmessage(const GP::StartShootData& shootData);
  static TurnActionMessage _CreateTurnActionmessage(int32_t skillIndex);

  static std::vector<GP::ATBData> _ExtractActiveTimeBattleMessage(const ActiveTimeBattleMessage& message);
  static std::vector<GP::BubbleBigData> _ExtractBubbleDetailMessage(const BubbleDetailMessage& message);
  static GP::StartShootData _ExtractPlayerShootMessage(const PlayerShootMessage& message);

 private:
  // A follower waits at a step once it has both the master's record and a battle that has come that far.
  template <class Record>
  struct Readiness {
    std::optional<Record> record;
    bool isReached = false;
  };

  static RoomPtr _Room();
  static bool _IsMaster();
  static bool _IsRoomScreenOpen();
  static void _Trace(const std::string& line);  // for a testing account

  void _EnqueueRoomPropertyMessage(const char* key, engine::Relay::Value value);
  void _ProcessMessageInMessageCache();
  void _MakeRoomPrivate();
  bool _StartWhenAllAreReady();
  void _CheckStartGameFlow();

  void _CheckGameFlow();
  void _TakeStep(PlayerGameStatus waiting);
  template <class Record>
  void _WaitIfReady(Readiness<Record>& readiness, PlayerGameStatus waiting);
  void _BeginTurn();
  void _SetStartTurnDataToGameLogic(const GameTurnMessage& start);
  void _TellGameOver(int32_t turn);

  void _SendTurnAction(TurnActionMessage action);
  void _SendFinger(Msg code, const std::string& bytes) const;
  void _ReceiveFinger(Msg code, const std::string& content);

  bool _HasBattleEnded() const;
  void _Await(const PlayerPtr& player);
  engine::Routine _CountDownAbsentAfterRoomScreen();
  engine::Routine _CountDownStragglers();
  engine::Routine _CountDownUndecidedMaster(double seconds);
  bool _HasCompany(const MPRoom& room) const;
  void _OnLocalMasterPlayerConfirmDisconnected(const RoomPtr& room);
  void _OnRemoteMasterPlayerConfirmDisconnected(const RoomPtr& room, const PlayerPtr& master);
  void _OnRemotePlayerConfirmDisconnected(const RoomPtr& room, const PlayerPtr& player);
  void _QuitRoomWithout(const PlayerPtr& player);
  void _TakeLastWords();

  int32_t _currentTurn = 0;  // counts the master's start records
  bool _hasEnterData = false;
  bool _gameovered = false;  // the master has said so
  Readiness<GameTurnMessage> _startTurnData;
  Readiness<GP::SyncDatas> _endActionData;
  Readiness<CharacterTurnMessage> _endTurnData;
  TurnActions _actions;
  MPMessageCache _messageCache;  // all that this device has published since the turn began

  MPDisconnectCounter _disconnectCounter;
  std::map<std::string, PlayerPtr> _absent;  // by pid; those who may still come back
  std::set<std::string> _givenUp, _winners;  // the latter have left after the last blow
  std::vector<PlayerPtr> _unannounced;
  PlayerPtr _roomEndedBy;
  engine::Ref<engine::RunningRoutine> _waitsForMaster;
  bool _isReconnecting = false;
};

}  // namespace MPGame
