#pragma once

#include <array>
#include <cstdint>

// What all devices of a room agree on.
namespace MPGame {

struct Const {
  static constexpr const char* SERVER_VERSION = "10.0";
  static constexpr int32_t MAXTEAMSIZE = 4;  // the players that a room admits
  static constexpr int32_t FIGHTERS = 3;     // the characters of its battle; a fourth player watches
  static constexpr int32_t PLAYERTTL = 0, ROOMTTL = 60000;  // milliseconds, as are the durations
  static constexpr float SENDFINGERINTERVAL = 0.5f;         // seconds
  static constexpr int32_t MASTER_RECONNECT_DURATION = 30000, RECONNECT_DURATION = 20000;
};

// The properties of a room. Only the action is not the master's alone.
struct RoomConst {
  static constexpr const char *MASTER_PID = "a", *MASTER_NAME = "b", *MASTER_TEAM = "c", *IS_EVENT_ZONE = "d",
                              *ROOM_HASH = "e";
  static constexpr const char *GAME_ENTER_DATA = "f", *GAME_WAVE = "g", *GAME_TURN = "h", *GAME_ACTION = "i",
                              *GAME_ENDACTION = "j", *GAME_DISCONNECT_PLAYER = "k", *GAME_VICTORY_DATA = "l",
                              *GAME_IS_GAMEOVER = "m", *GAME_RETRY_STATUS = "o";
  static constexpr const char* FLOOR_NAME = "p";
};

// The properties of a player. The two statuses travel as `uint8_t`.
struct PlayerConst {
  static constexpr const char *NAME = "A", *JOINROOMTIME = "B", *SESSION = "C", *TEAM = "D", *STATUS = "E",
                              *GAMESTATUS = "F", *REVISION = "REVISION";
  static constexpr std::array<const char*, 5> GetAllPlayerPropertiesKeyArray() {
    return {NAME, SESSION, STATUS, TEAM, GAMESTATUS};
  }
};

// The codes of the game's events. Lower ones are the connection layer's.
enum class Msg : uint8_t {
  First = 10,
  Game_SyncStartMovingData,
  Game_SyncMovingData,
  Game_SyncEndMovingData,
  Game_SyncPlayerEmoji,
  Game_SyncPlayerTalking
};

// How far a player is on the way into the battle.
enum class PlayerStatus : uint8_t {
  NotReady,
  IsReady,
  LoadingGame,
  WaitingFloorData,
  GettingFloorData,
  WaitingToStart,
  Started,
  NotSet
};

// At which step of a turn a player's battle is.
enum class PlayerGameStatus : uint8_t {
  Idle,
  WaitStartWave,
  StartWave,
  WaitStartTurn,
  StartTurn,
  WaitEndAction,
  EndAction,
  WaitEndTurn,
  EndTurn,
  WaitRetry,
  Retry
};

// Why a player is in no room.
enum class ErrorCode : int32_t {
  CannotConnectToServer,
  RoomIsFull,
  RoomDoesNotExist,
  Disconnected,
  BeKicked
};

// Who gets an event.
enum class RoomTarget : int32_t { Others, All, RoomMaster, Restricted };

}  // namespace MPGame
