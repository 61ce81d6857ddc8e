// The way into a room, and asking others to come.

#include "app/LaunchAnotherAppController.h"
#include "app/SystemInformation.h"
#include "battle/entry/GameEnterLogic.h"
#include "data/account/UserAccountManager.h"
#include "data/game/ServerConfig.h"
#include "data/stages/FloorInfo.h"
#include "foundation/text/Utils.h"
#include "guild/GuildLogic.h"
#include "multiplayer/MPCommon.h"
#include "multiplayer/battle/MPCore.h"
#include "multiplayer/lobby/MPLobbyLogic.h"
#include "multiplayer/lobby/MPRoom.h"
#include "multiplayer/records/LobbyRecords.h"
#include "server/logic/LocalPlayer.h"

using MPGame::ErrorCode;
using MPGame::MPLobbyLogic;

namespace {

// The uid goes in twice, as it is and converted to a pid. Without a local account the session is
// made from an empty id.
MPGame::MPLobbyParams CreateMPLobbyParams(bool isMaster) {
  const UserProfile& profile = LocalPlayer::Profile();
  const std::shared_ptr<UserAccount>& account = UserAccountManager::GetInstance()->localAccount();
  const std::string uid = profile.uid;
  return {
      .player = {.revision = CV::SystemInformation::buildVersion(),
                 .name = profile.username(),
                 .session = MPGame::Common::SessionIdToMultiplaySessionId(account ? account->sessionId : ""),
                 .uid = uid,
                 .pid = MPGame::Common::UidToPid(uid),
                 .team = profile.currentTeam(),
                 .isMaster = isMaster},
      .misc = {.appId = ServerConfig::GetInstance()->parleySdkAppId}};
}

}  // namespace

// Shared by the master, who brings a generated code, and by guests, who bring the one they were
// given. The code is stored first and read back as the room's password, so the entry and the room
// agree on it. The core is started before the lobby is initialized.
MPGame::RoomParams GameEnterLogic::_PrepareRoom(bool isMaster, std::string code) {
  SetIsMultiplay(true);
  SetBattleType(Game::BattleType::PVE);  // a raising battle may have been refused before
  SetRoomPassword(std::move(code));
  MPGame::MPCore::GetInstance()->Start();
  MPLobbyLogic::GetInstance()->Initialize(CreateMPLobbyParams(isMaster));
  MPGame::RoomParams room;
  room.roomPassword = roomPassword();
  return room;
}

void GameEnterLogic::CreateRoom(const engine::Action<>& onCompleted, const OnNoRoom& onFailed) {
  // Both callbacks are stored before the lobby is called, since its answer arrives through the
  // OnLobby methods and OnDisconnected below.
  _onCompleted = onCompleted;
  _onFailed = onFailed;
  MPGame::RoomParams room = _PrepareRoom(true, Common::Utils::GenerateCode(ServerConfig::roomEnterIDLimit));
  MPLobbyLogic* lobby = MPLobbyLogic::GetInstance();
  room.floorId = currentFloorId();
  if (const auto floor = GetCurrentFloorInfo()) room.floorName = floor->name;
  room.isEventFloor = currentZoneType() == Game::ZoneType::Event;
  // _PrepareRoom has just initialized the lobby with these params, so it must run before they are
  // read.
  room.masterName = lobby->lobbyParams().player.name;
  room.masterTeam = lobby->lobbyParams().player.team;
  lobby->CreateRoom(this, room);
}

void GameEnterLogic::JoinRoomWithCode(std::string code, const engine::Action<>& onCompleted,
                                      const OnNoRoom& onFailed) {
  _onCompleted = onCompleted;
  _onFailed = onFailed;
  // A code is joined through the lobby's random join, with the code as the password in the params.
  MPLobbyLogic::GetInstance()->JoinRandomRoom(this, _PrepareRoom(false, std::move(code)));
}

void GameEnterLogic::OnLobbyJoinedRoom(const MPGame::RoomPtr&) {
  _onCompleted();
}

void GameEnterLogic::OnLobbyJoinRandomRoomFailed(ErrorCode errorCode) {
  // The room is quit before the caller hears of the failure, so a new attempt made from the
  // callback doesn't come ahead of the quitting.
  MPLobbyLogic::GetInstance()->QuitRoom(true);
  _onFailed(errorCode);
}

void GameEnterLogic::OnLobbyJoinRoomFailed(ErrorCode errorCode) {
  _onFailed(errorCode);
}

void GameEnterLogic::OnDisconnected() {
  // A lost connection is passed on as an ordinary error code, so callers have one failure path to
  // handle.
  _onFailed(ErrorCode::CannotConnectToServer);
}

bool GameEnterLogic::CanStartMultiplayGame() const {
  const MPGame::RoomPtr room = MPLobbyLogic::GetInstance()->currentRoom();
  // The lowest status must be exactly IsReady, so one player who lags behind blocks the start. A
  // master who is alone can't start either, and the team put together from the seats must be full.
  return room && room->IsMaster() && room->playerCount() > 1 &&
         room->GetLowestStatusOfPlayers() == MPGame::PlayerStatus::IsReady && CreateMultiplayTeam()->IsFull();
}

// Deals the slots out to the seats in turn: slot % seats picks the player, slot / seats the card
// of his team. With two seats, slots 0 to 3 take the first card of each player, then the second
// card of each. A player alone fills only slot 0, and without a room the team stays empty. A
// missing player or team leaves its slot unset.
std::shared_ptr<UserTeam> GameEnterLogic::CreateMultiplayTeam() const {
  auto team = std::make_shared<MPGame::MPUserTeam>(MPGame::Const::FIGHTERS);
  const MPGame::RoomPtr room = MPLobbyLogic::GetInstance()->currentRoom();
  const auto seats = static_cast<int32_t>(room ? room->GetLobbyPlayerListWithPid().size() : 0);
  for (int32_t slot = 0; slot < (seats > 1 ? team->teamSize() : seats); ++slot) {
    const MPGame::PlayerPtr player = room->GetPlayerByPid(room->GetLobbyPlayerListWithPid()[slot % seats]);
    if (player && player->team()) team->SetCardAtIndex(player->team()->GetCardAtIndex(slot / seats), slot);
  }
  return team;
}

// Names an owner for each fighter slot by going round the player list: with three players, slots 0
// to 4 belong to players 0, 1, 2, 0 and 1. Without a room or players the list is empty.
std::vector<MPGame::MPPlayerServerIdentifier> GameEnterLogic::CreateMultiplayPlayerIdentifier() const {
  std::vector<MPGame::MPPlayerServerIdentifier> identifiers;
  const MPGame::RoomPtr room = MPLobbyLogic::GetInstance()->currentRoom();
  for (int32_t slot = 0; room && room->playerCount() > 0 && slot < MPGame::Const::FIGHTERS; ++slot)
    identifiers.push_back(room->GetPlayerList()[slot % room->playerCount()]->identifier());
  return identifiers;
}

std::shared_ptr<UserTeam> GameEnterLogic::SetMultiplayTeam() {
  // The mixed team replaces the one set for this entry. Helpers are cleared, as the other seats
  // supply the rest of the fighters.
  SetUserTeam(CreateMultiplayTeam());
  SetHelperTutor(nullptr);
  SetHelperUser(nullptr);
  return GetUserTeam();
}

void GameEnterLogic::InviteMultiplayPlayer(Game::MultiplayInviteType type) {
  using App = LaunchAnotherAppController::TargetApp;
  using Type = Game::MultiplayInviteType;
  // Guild invitations stay inside the game; the other types open another app, and any type without
  // an app of its own gets the system's share dialog.
  if (type == Type::Guild) return Guild::GuildLogic::GetInstance()->InviteGuildMemberToBattle();
  const App app = type == Type::Line       ? App::LineSendText
                  : type == Type::Whatsapp ? App::WhatsappSendText
                                           : App::NativeShareDialogText;
  LaunchAnotherAppController::GetInstance()->MultiplayInviteFriend(_Data(), app);
}
