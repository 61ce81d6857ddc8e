// The five steps at which all battles of a room wait for each other. Each device announces that it waits. The
// master moves on when all do, and the others when they see that it has.

#include "battle/field/bubbles/Bubble.h"
#include "battle/flow/turns/GPTimeHandler.h"
#include "engine/scene/Routine.h"
#include "foundation/numbers/BattleRandom.h"
#include "foundation/numbers/RandLib.h"
#include "multiplayer/MPCommon.h"
#include "multiplayer/battle/MPCore.h"
#include "multiplayer/battle/MPMainLogic.h"
#include "multiplayer/battle/Snapshots.h"
#include "multiplayer/lobby/MPLobbyLogic.h"
#include "multiplayer/lobby/MPRoom.h"
#include "multiplayer/records/BattleMessages.h"

namespace MPGame {

using engine::Relay::Bytes;
using enum PlayerGameStatus;

namespace {

// One row of the lock-step table: the status a device announces while it waits, the status it
// takes once it moves on, and the battle callback that runs last when the step is taken.
struct Step {
  PlayerGameStatus waiting, passed;
  void (MPMainLogic::*onReady)();
};
constexpr Step steps[] = {{WaitStartWave, StartWave, &MPMainLogic::OnReadyStartWave},
                          {WaitStartTurn, StartTurn, &MPMainLogic::OnReadyStartTurn},
                          {WaitEndAction, EndAction, &MPMainLogic::OnReadyEndAction},
                          {WaitEndTurn, EndTurn, &MPMainLogic::OnReadyEndTurn},
                          {WaitRetry, Retry, &MPMainLogic::OnReadyRetry}};

// Gives null for a status at which nobody waits, such as StartTurn. _CheckGameFlow relies on that
// to do nothing between two steps, while _TakeStep dereferences the result and so must get a
// waiting status.
const Step* StepOf(PlayerGameStatus waiting) {
  const Step* step = std::ranges::find(steps, waiting, &Step::waiting);
  return step == std::end(steps) ? nullptr : step;
}

// The master is never behind a follower, nor more than one step ahead: if it waits elsewhere, it is the next.
bool HasPassed(PlayerGameStatus ofMaster, const Step& step) {
  // For a follower at WaitEndAction, a master at EndAction has passed, and so has one that already
  // waits at WaitEndTurn. A master still at WaitEndAction has not, and one at StartTurn doesn't
  // count either, since that status has no row.
  return ofMaster == step.passed || (ofMaster != step.waiting && StepOf(ofMaster));
}

void ReportUnreadable(const std::string& record) {
  Common::Log("[CoreR] Skipped: an unreadable " + record);
}

}  // namespace

// Tries once a frame until the change is valid. Room and player are fetched anew each time, so the
// routine simply ends, with nothing announced, once either is gone.
engine::Routine MPCore::Announce(PlayerGameStatus status) {
  while (PlayerPtr local = _Room() ? _Room()->GetLocalPlayer() : nullptr) {
    if (Common::IsValidNextStatus(local->gameStatus(), status)) co_return local->SetGameStatus(status);
    co_await engine::NextFrame();
  }
}

// Runs after status changes and takes at most one step per call. It leaves quietly while the
// battle, the room, the master or the local player is lacking, so it may be called at any moment.
void MPCore::_CheckGameFlow() {
  const RoomPtr room = _Room();
  if (!gameLogic || !room || !room->GetMasterPlayer() || !room->GetLocalPlayer()) return;
  if (_StartWhenAllAreReady()) return;
  const Step* step = StepOf(room->GetLocalPlayer()->gameStatus());
  if (!step) return;
  // The master needs everybody at its own step, whereas a follower looks at the master alone.
  if (room->IsMaster() ? room->IsAllPlayersOnGameStatus(step->waiting)
                       : HasPassed(room->GetMasterPlayer()->gameStatus(), *step))
    _TakeStep(step->waiting);
}

// The new status is set before the record is applied and the callback runs. A check that comes in
// meanwhile then finds a status without a row and can't take the same step twice.
void MPCore::_TakeStep(PlayerGameStatus waiting) {
  const Step& step = *StepOf(waiting);
  _Room()->UpdateLocalPlayerGameStatus(step.passed);
  if (waiting == WaitStartTurn) {
    // The exchange empties the record and its flag together, so a start is applied once and the
    // next turn begins with neither. Without a record, as on the master that publishes it, the
    // turn just begins.
    if (auto start = std::exchange(_startTurnData, {}).record) _SetStartTurnDataToGameLogic(*start);
    _BeginTurn();
  } else if (waiting == WaitEndAction && _endActionData.record) {
    // This record is read but kept until _BeginTurn, because HasMasterEndedAction still answers
    // from it.
    Snapshots::Restore(*gameLogic, *_endActionData.record);
  } else if (waiting == WaitEndTurn && _endTurnData.record) {
    gameLogic->OnRemoteEndCharacterTurn(_endTurnData.record->index, _endTurnData.record->syncValue1);
  }
  (*gameLogic.*step.onReady)();
}

// Called from both sides, by the battle when it arrives and by the receiver when the record does;
// whichever comes second announces. The exchange must stay last in the condition: if the battle
// arrives first, the missing record stops the test before the flag is lost. A repeated record
// later finds the flag down and announces nothing.
template <class Record>
void MPCore::_WaitIfReady(Readiness<Record>& readiness, PlayerGameStatus waiting) {
  if (gameLogic && readiness.record && std::exchange(readiness.isReached, false))
    engine::Routine::Start(gameLogic, Announce(waiting));
}

// ---- The start of a turn

// All have come here, so nobody lacks anything of the last turn.
void MPCore::_BeginTurn() {
  _messageCache.ClearMessages();
  _actions.Clear();
  // The start record isn't cleared here, as _TakeStep has just emptied it and Start does so
  // itself.
  _endActionData = {};
  _endTurnData = {};
}

void MPCore::SyncGame_StartTurn(int32_t index, bool isUsedSkill, GP::BubbleType previewBubble,
                                std::span<const GP::ATBData> atbData,
                                std::span<const GP::BubbleBigData> bubbleData,
                                std::vector<uint8_t> additionalGPSaveData) {
  if (!_IsMaster()) return;
  GameTurnMessage start = _CreateGameTurnMessage(&*gameLogic, index, isUsedSkill, previewBubble, atbData,
                                                 bubbleData, std::move(additionalGPSaveData));
  // After Start the counter is 0, so the first record carries 1. Followers don't count for
  // themselves but adopt this number when they apply the record.
  start.turn.currentTurn = ++_currentTurn;
  GP::BattleRandom::Seed();  // as the followers will
  _Trace("[Core] Send StartTurn, turn = " + std::to_string(_currentTurn));
  _EnqueueRoomPropertyMessage(RoomConst::GAME_TURN, Bytes{GameTurnMessage::ToArray(std::move(start))});
}

void MPCore::OnGameLogicStartTurn() {
  _startTurnData.isReached = true;
  _WaitIfReady(_startTurnData, WaitStartTurn);
}

// Start and end of a turn share one record type and one room key, and isStart tells them apart.
void MPCore::ReceiveGame_CharacterTurn(const std::string& data) {
  if (_gameovered) return;
  std::optional<GameTurnMessage> record = GameTurnMessage::FromArray(data);
  if (!record || (record->turn.isStart && !Snapshots::IsInRange(*record))) return ReportUnreadable("turn");
  const CharacterTurnMessage turn = record->turn;
  _Trace(std::string("[CoreR] Receive: Turn: isStart = ") + (turn.isStart ? "True" : "False") +
         ", turn = " + std::to_string(turn.currentTurn));
  // With _currentTurn at 4, start 5 is taken and a repeated start 4 is ignored, while only an end
  // numbered 4 is accepted. That lets the master publish its records again without harm.
  if (turn.isStart && turn.currentTurn > _currentTurn) {
    _startTurnData.record = std::move(record);
    _WaitIfReady(_startTurnData, WaitStartTurn);
  } else if (!turn.isStart && turn.currentTurn == _currentTurn) {
    _endTurnData.record = turn;
    _WaitIfReady(_endTurnData, WaitEndTurn);
  }
}

// Applies the master's record in a fixed order: clock, characters, the turn itself, then the
// random cursors. The cursors come last so that nothing drawn while the turn is handed over can
// shift them.
void MPCore::_SetStartTurnDataToGameLogic(const GameTurnMessage& start) {
  const CoreInfoMessage& core = start.coreInfo;
  GP::GPTimeHandler& time = *gameLogic->timeHandler;
  // Whose turns ran out sooner or later than the master's would wait at another step for ever.
  if (const int32_t countedMore = time.secondPassed - core.gamePassedSecond) time.AddTime(countedMore);
  // The difference above has to be taken before these calls bring the clock in line. With 45
  // seconds passed here and 42 on the master, 3 are given back; with 40 here, 2 are taken away.
  time.SyncTimePassed(Long(core.gameTimeMillisecond) / 1000);
  time.SyncTimePassedSecond(core.gamePassedSecond);
  Snapshots::Restore(*gameLogic, start.characterData);
  // In a start record syncValue1 holds the preview bubble; in an end record it holds the value
  // given to SyncGame_EndTurn.
  gameLogic->OnMasterStartCharacterTurn(start.turn.index, start.turn.isUsedSkill,
                                        GP::BubbleType{start.turn.syncValue1},
                                        _ExtractActiveTimeBattleMessage(start.activeTimeBattle),
                                        _ExtractBubbleDetailMessage(start.bubbleDetail));
  _currentTurn = start.turn.currentTurn;

  // Bubbles drift by each device's own frames, so that cursor differs without a fault.
  constexpr auto Drift = RandLib::Sequence::BubblePos;
  // Evens out this one cursor before SyncSeed goes through the whole list. The size test covers a
  // list too short to contain it.
  if (const auto drift = static_cast<size_t>(Drift); drift < core.randomSeed.size())
    RandLib::SetSeed(Drift, core.randomSeed[drift]);
  RandLib::SyncSeed(core.randomSeed, true);
  GP::BattleRandom::Seed();  // no record carries its place, and a correction may have skipped a draw
  GP::Bubble::SetBubbleIdGenerateSeed(core.bubbleIdGenerateSeed, true);
}

// ---- Its end

void MPCore::SyncGame_EndAction() {
  if (!_IsMaster()) return;
  _Trace("[Core] Send EndAction");
  _EnqueueRoomPropertyMessage(
      RoomConst::GAME_ENDACTION,
      Bytes{CharacterData::ToByteArray(_CreateCharacterStatus(&*gameLogic).characterData)});
}

void MPCore::OnGameLogicEndAction() {
  _endActionData.isReached = true;
  _WaitIfReady(_endActionData, WaitEndAction);
}

// This record has no turn number to compare, so it counts for the running turn, and _BeginTurn is
// what separates one turn's from the next.
void MPCore::ReceiveGame_EndAction(const std::string& data) {
  _Trace("[CoreR] Receive: EndAction");
  auto characters = CharacterData::FromByteArray(data);
  if (!characters) return ReportUnreadable("end of an action");
  _endActionData.record = GP::SyncDatas();
  _endActionData.record->characterData = std::move(*characters);
  _WaitIfReady(_endActionData, WaitEndAction);
}

void MPCore::SyncGame_EndTurn(int32_t index, int32_t value1) {
  if (!_IsMaster()) return;
  _Trace("[Core] Send EndTurn");
  GameTurnMessage end;
  // The two false values say that no skill was used and that this is not a start. Only the turn
  // part of the message is filled.
  end.turn = _CreateCharacterTurnMessage(index, false, false, value1);
  end.turn.currentTurn = _currentTurn;
  _EnqueueRoomPropertyMessage(RoomConst::GAME_TURN, Bytes{GameTurnMessage::ToArray(std::move(end))});
}

void MPCore::OnGameLogicEndTurn() {
  _endTurnData.isReached = true;
  _WaitIfReady(_endTurnData, WaitEndTurn);
}

// ---- What the master decides

void MPCore::SyncGame_RetrySuccess() {
  _Trace("Send Retry Success");
  _EnqueueRoomPropertyMessage(
      RoomConst::GAME_RETRY_STATUS,
      Bytes{RetryStatusMessage::ToArray({.currentTurn = _currentTurn, .isSuccess = true})});
}

void MPCore::SyncGame_GameOver() {
  _TellGameOver(_currentTurn);
}

void MPCore::SyncGame_Retreat() {
  // The mark takes the place of the turn number, which is how a receiver tells a retreat from a
  // defeat.
  _TellGameOver(RetryStatusMessage::OfRetreat);
}

void MPCore::_TellGameOver(int32_t turn) {
  // The master test comes first, so a follower's flag stays untouched. The exchange lets one end
  // go out per battle, whichever of the two callers is first.
  if (!_IsMaster() || std::exchange(_gameovered, true)) return;
  _Trace("Send GameOver");
  _EnqueueRoomPropertyMessage(RoomConst::GAME_RETRY_STATUS,
                              Bytes{RetryStatusMessage::ToArray({.currentTurn = turn, .isSuccess = false})});
}

void MPCore::ReceiveGame_RetryStatus(const std::string& data) {
  const std::optional<RetryStatusMessage> retry = RetryStatusMessage::FromArray(data);
  if (!retry) return ReportUnreadable("retry");
  if (!retry->isSuccess) {
    _Trace("[CoreR] Receive GameOver");
    // Set even when no battle is loaded yet, so that enter data, turns or a victory arriving later
    // are ignored.
    _gameovered = true;
    if (!gameLogic) return;
    retry->currentTurn == RetryStatusMessage::OfRetreat ? gameLogic->OnMasterRetreat()
                                                        : gameLogic->OnMasterGameOver();
  } else if (retry->currentTurn == _currentTurn && gameLogic && gameLogic->isRetrying()) {
    // Who was away meanwhile can't tell from the master's status that the step is passed.
    if (gameLogic->GetCurrentLocalPlayerGameStatus() == WaitRetry) _TakeStep(WaitRetry);
    // Also reached by a device that has already passed the step through _CheckGameFlow; only the
    // step itself is skipped for it.
    gameLogic->OnMasterRetrySuccess();
  }
}

// Each follower fetches its own result, so the record is empty.
void MPCore::SyncGame_Victory() {
  constexpr float Farewell = 0.2f;
  // The key alone is the message: the dispatch in OnRoomPropertiesChanged asks whether the value
  // is there, not whether it has content. Without a room nothing is published, but the quit below
  // is still scheduled.
  if (_Room()) _EnqueueRoomPropertyMessage(RoomConst::GAME_VICTORY_DATA, Bytes{});
  MPLobbyLogic::GetInstance()->QuitRoomAfterSecond(Farewell);
}

void MPCore::ReceiveGame_Victory(const std::string& /*data*/) {
  // A victory that comes after a game over, or without a battle, doesn't make this device quit the
  // room either.
  if (_gameovered || !gameLogic) return;
  gameLogic->OnMasterVictory();
  MPLobbyLogic::GetInstance()->QuitRoom(true);
}

}  // namespace MPGame
