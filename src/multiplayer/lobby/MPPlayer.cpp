/*
 * Keeps what is known of one player in a room and raises a room event when a status changes or the
 * local player gets its join time. Setters compare with the present value first, so repeated news
 * raises nothing. Events go through _Raise to MPLobbyLogic, and only once the player has its room.
 */
#include "multiplayer/lobby/MPPlayer.h"

#include "data/player/UserTeam.h"
#include "engine/objects/EnumNames.h"
#include "multiplayer/MPCommon.h"
#include "multiplayer/lobby/MPLobbyLogic.h"

namespace MPGame {

// Setup must stay silent here for another reason as well: _Raise uses shared_from_this, which
// needs a shared_ptr that already owns the player.
MPPlayer::MPPlayer(const MPPlayerParams& playerParams, const RoomPtr& room) {
  Setup(playerParams);
  _roomRef = room;  // only now: its arrival is one event, not one for each status
}

void MPPlayer::Setup(const MPPlayerParams& playerParams) {
  // Comes before SetTeam, which writes uid() on the cards.
  _serverId = {Common::PidToUid(playerParams.pid), playerParams.name, playerParams.session};
  _revision = playerParams.revision;
  _joinRoomTime = playerParams.joinRoomTime;
  _actorId = playerParams.actorId;
  SetTeam(playerParams.team);
  _isInactive = playerParams.isInactive;
  // Has to be set before SetPlayerStatusDetails, which reads it.
  _isMaster = playerParams.isMaster;
  _isLocal = playerParams.isLocal;
  // Takes the given status as it is; SetGameStatus would drop one that isn't a valid next step.
  ForceGameStatus(playerParams.gameStatus);
  SetPlayerStatusDetails(playerParams.playerStatus);
}

void MPPlayer::SetTeam(std::shared_ptr<UserTeam> team) {
  _team = std::move(team);
  // No team ends the loop at once, and empty places are skipped.
  for (int32_t i = 0; _team && i < _team->teamSize(); ++i)
    if (std::shared_ptr<Card> card = _team->GetCardAtIndex(i)) card->cardOwnerUid = uid();
}

void MPPlayer::SetPlayerStatusDetails(PlayerStatus status) {
  // A master counts as ready from the start. Told NotReady while at IsReady, it stays there and
  // raises no event.
  if (_isMaster && status == PlayerStatus::NotReady) status = PlayerStatus::IsReady;
  if (status == _playerStatusDetails) return;
  _playerStatusDetails = status;
  _Raise(RoomEvent::OnPlayerStatusChanged);
}

void MPPlayer::SetGameStatus(PlayerGameStatus status) {
  if (Common::IsValidNextStatus(_playerGameStatus, status)) ForceGameStatus(status);
}

void MPPlayer::ForceGameStatus(PlayerGameStatus status) {
  if (status == _playerGameStatus) return;
  if (Common::IsTestingUser()) Common::Log("[Player] SET [" + name() + "] _playerGame = " + EnumName(status));
  _playerGameStatus = status;
  _Raise(RoomEvent::OnPlayerGameStatusChanged);
}

void MPPlayer::SetJoinRoomTime(double time) {
  // Zero means not yet known, and the first time stays: after 5000, a later 7000 is ignored. No
  // event is raised here, unlike in UpdateJoinRoomTime.
  if (_joinRoomTime != 0) return;
  Common::Log("[Player] SET [" + name() + "] joinRoomTime = " + std::to_string(time));
  _joinRoomTime = time;
}

void MPPlayer::UpdateJoinRoomTime() {
  if (!_isLocal || _joinRoomTime != 0) return;
  _joinRoomTime = Common::GetCurrentMilliseconds();
  _Raise(RoomEvent::OnLobbyJoinedRoom);
}

void MPPlayer::_Raise(RoomEvent event) {
  // Without a room, as during construction, the event is dropped.
  if (RoomPtr room = roomRef())
    MPLobbyLogic::GetInstance()->QueueUpRoomEvent(room, event, shared_from_this());
}

}  // namespace MPGame
