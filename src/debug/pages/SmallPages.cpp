/*
 * Builds six small console pages and carries out their actions. The log page reads and sets the
 * switches where they live, in Watchdog and engine::Log, so it has no copy that could fall out of
 * step. The multiplayer page joins four texts from two sources, the game's lobby and the relay
 * client, and either of them may have no room. The trial page writes a log line, or sends a
 * profile change and handles the reply when it comes.
 */
#include "debug/pages/SmallPages.h"

#include <type_traits>
#include <variant>

#include "data/player/PlayerReplies.h"
#include "data/player/UserProfileController.h"
#include "debug/testing/TestController.h"
#include "engine/relay/RelayClient.h"
#include "foundation/system/Debug.h"
#include "foundation/system/Watchdog.h"
#include "multiplayer/lobby/MPConst.h"
#include "multiplayer/lobby/MPLobbyLogic.h"
#include "multiplayer/lobby/MPPlayer.h"
#include "multiplayer/lobby/MPRoom.h"
#include "server/API.h"
#include "ui/DialogController.h"

namespace Relay = engine::Relay;

namespace {

constexpr const char* NotConnected = "Not Connected";

// Tells two kinds of absence apart: no room at all, and a room in which the local player isn't
// found.
std::string LocalPlayerText(const MPGame::RoomPtr& room) {
  if (!room) return NotConnected;
  const MPGame::PlayerPtr player = room->GetLocalPlayer();
  if (!player) return "No local player";
  return FormatText("Pid: {0}\nName: {1}\nStatus: {2}\nGameStatus: {3}\n",
                    {player->pid(), player->name(), EnumName(player->playerStatusDetails()),
                     EnumName(player->gameStatus())});
}

// The numbers in brackets count the list from 0, so two players show as [0] and [1]; they are
// places in the list, not pids.
std::string RoomText(const MPGame::RoomPtr& room) {
  if (!room) return NotConnected;
  std::string text = FormatText("Pid: {0}\npassword: {1}\nplayers: \n", {room->roomPid(), room->password()});
  for (int number = 0; const MPGame::PlayerPtr& player : room->GetPlayerList())
    text += FormatText("[{0}] {1}, {2}, {3} \n",
                       {std::to_string(number++), player->name(), EnumName(player->playerStatusDetails()),
                        EnumName(player->gameStatus())});
  return text;
}

// Gives the properties on one line: a number 3 under "a" and 16 bytes under "b" come out as {a=3,
// b=16 bytes}, and an empty set as {}.
std::string TextOf(const Relay::Properties& properties) {
  // The visitor is compiled for every type the variant can hold, so the branches must be "if
  // constexpr": std::to_string on a string wouldn't compile. A type that no branch takes ends as
  // "none". The return type is written out because the branches return both strings and a literal.
  auto textOf = []<class T>(const T& value) -> std::string {
    if constexpr (std::is_same_v<T, std::string>) return value;
    // Bytes are shown by their count alone, as their content needn't be readable text.
    if constexpr (std::is_same_v<T, Relay::Bytes>) return std::to_string(value.data.size()) + " bytes";
    if constexpr (std::is_arithmetic_v<T>) return std::to_string(value);
    return "none";
  };
  std::string text;
  // The separator depends on whether anything has been written yet, so none stands before the
  // first pair.
  for (const auto& [key, value] : properties)
    text += (text.empty() ? "" : ", ") + key + "=" + std::visit(textOf, value);
  return "{" + text + "}";
}

// The master id is not read from the room but taken from the first player listed, so it depends on
// the order of that list. A room without players shows 0.
std::string RelayRoomText(const Relay::Room* room) {
  if (!room) return NotConnected;
  const int32_t eldest = room->players.empty() ? 0 : room->players.front().actor;
  return FormatText("name: {0}\nmaster id: {1}\nproperties: {2}\n",
                    {room->name, std::to_string(eldest), TextOf(room->properties)});
}

std::string RelayPlayersText(const Relay::Room* room) {
  if (!room) return NotConnected;
  std::string text;
  // Copied on purpose: the session is erased from the copy, while the room is const and its own
  // player keeps it.
  for (Relay::Player player : room->players) {
    player.properties.erase(MPGame::PlayerConst::SESSION);  // it stands for him at the server
    text +=
        FormatText("#{0} {1} {2}\n", {std::to_string(player.actor), player.name, TextOf(player.properties)});
  }
  return text;
}

}  // namespace

// ---- Log

engine::ConsolePage DebugOptionsLog::Page() {
  using Self = DebugOptionsLog;
  // View and LogEnabled are given a getter and a setter because their values live elsewhere;
  // LogType2 is bound as a plain field of the page.
  return {"LogTab",
          Current(),
          {
              {"View", &Self::View, &Self::SetView, {"View", "Common", 0}},
              {"LogType2", &Self::LogType2, {"Log Type 2", "Common", 1}},
              {"LogEnabled", &Self::LogEnabled, &Self::SetLogEnabled, {"Log Enabled", "Common", 1}},
              {"ReportWatchdog", &Self::ReportWatchdog, {"Report", "Common", 2}},
              {"ReportTexture", &Self::ReportTexture, {"Report Texture", "Common", 4}},
              {"ReportResources", &Self::ReportResources, {"Report Resources", "Common", 5}},
          }};
}

bool DebugOptionsLog::View() const {
  return Watchdog::LogView();
}

void DebugOptionsLog::SetView(bool isOn) {
  // LogView() hands out a reference, so this assignment changes the Watchdog's own flag, the one
  // that View() reads.
  Watchdog::LogView() = isOn;
}

bool DebugOptionsLog::LogEnabled() const {
  return engine::Log::IsEnabled();
}

void DebugOptionsLog::SetLogEnabled(bool isOn) {
  engine::Log::SetEnabled(isOn);
}

void DebugOptionsLog::ReportWatchdog() {
  Watchdog::SendCachedLog(false);
}

void DebugOptionsLog::ReportTexture() {
  Watchdog::SendTextureProfileLog();
}

void DebugOptionsLog::ReportResources() {
  Watchdog::SendResourcesLog();
}

// ---- Playing together

engine::ConsolePage DebugOptionsMulti::Page() {
  using Self = DebugOptionsMulti;
  // The report has a getter and no setter, so it can only be read; the room ID has both and can be
  // edited.
  return {"MultiTab",
          Current(),
          {
              {"LogMultiplay", &Self::LogMultiplay, {"Log", "Log", 1}},
              {"MultiRoomId", &Self::MultiRoomId, &Self::SetMultiRoomId, {"RoomID", "Multi", 2}},
          }};
}

// Each source is asked once, so its two sections describe the same room. The sources can disagree:
// with a room at the relay but none in the lobby, the first two sections say "Not Connected" and
// the last two are filled.
std::string DebugOptionsMulti::LogMultiplay() const {
  const MPGame::RoomPtr room = MPGame::MPLobbyLogic::GetInstance()->currentRoom();
  const Relay::Room* atRelay = Relay::Client::Get().CurrentRoom();
  return FormatText(
      "Local Player: \n{0}\nRoom: \n{1}\nParley Room: \n{2}\nParley Player: \n{3}\n",
      {LocalPlayerText(room), RoomText(room), RelayRoomText(atRelay), RelayPlayersText(atRelay)});
}

std::string DebugOptionsMulti::MultiRoomId() const {
  return TestController::Multiplay::roomHash();
}

// Writes through the reference into TestController, which holds the value; MultiRoomId() reads it
// back from the same place.
void DebugOptionsMulti::SetMultiRoomId(const std::string& code) {
  TestController::Multiplay::roomHash() = code;
}

// ---- Trials

engine::ConsolePage DebugOptionsSuccess::Page() {
  using Self = DebugOptionsSuccess;
  return {"SuccessTab",
          Current(),
          {
              {"ConsoleTest", &Self::ConsoleTest, {"Test", "TestCategory", 0}},
              {"SelfIntroductionTest", &Self::SelfIntroductionTest, {"Self-Introduce", "MyPage", 0}},
          }};
}

void DebugOptionsSuccess::ConsoleTest() {
  Debug::Log("The debug console works");
}

// Really changes the logged-in player's introduction at the server, to "Hi Hi". Without a profile
// no request goes out.
void DebugOptionsSuccess::SelfIntroductionTest() {
  if (!UserProfileController::GetInstance()->localProfile()) return;
  API::UserChangeSelfIntroduction("Hi Hi", [](const Server::Json::GenericJson& reply) {
    // Only a respond of 1 counts as success; any other value opens the error dialog and leaves the
    // profile alone. The profile is fetched again here, since it may be gone by the time the reply
    // arrives.
    if (reply.respond != 1)
      DialogController::APIError::ErrorDialog(reply, DialogController::APIError::Request());
    else if (const auto& profile = UserProfileController::GetInstance()->localProfile())
      profile->UpdateBasicProfile(reply, true);
    // Stands outside the if, so it is logged after success and failure alike.
    Debug::Log("<color=purple>" + engine::FullName(typeid(reply)) + "</color>");
  });
}

// ---- The others

engine::ConsolePage DebugOptionsChat::Page() {
  using Self = DebugOptionsChat;
  return {"ChatTab",
          Current(),
          {
              {"ConnectToServer", &Self::ConnectToServer, {"Connect To Server", "Common", 0}},
          }};
}

engine::ConsolePage DebugOptionsFacebook::Page() {
  return {"FacebookTab", Current(), {}};
}

engine::ConsolePage DebugOptionsGame::Page() {
  return {"GameTab", Current(), {}};
}
