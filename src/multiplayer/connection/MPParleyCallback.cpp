/*
 * Turns each callback of the relay's client into a trace line and one further call. News of the
 * connection goes to the layer's current state, while joins, refused random joins, changed
 * properties and other players' coming and going go to the layer's own methods. SetCallback has to
 * run first, since every handler goes through the layer it stores. The trace comes before the
 * call, so the log keeps the order of arrival even if the call sets off more callbacks.
 */
#include "multiplayer/connection/MPParleyCallback.h"

#include "multiplayer/MPCommon.h"
#include "multiplayer/connection/MPConnectionLayer.h"
#include "multiplayer/connection/MPConnectionStates.h"

namespace MPGame::Connection {

DESCRIBE(MPParleyCallback, engine::Component)

namespace {

using State = IMPConnectionCallback;

// The details are put together by the caller before the account is checked, so they should stay
// cheap.
void Trace(const char* callback, const std::string& details = "") {
  if (Common::IsTestingUser()) Common::Log(std::string("[Parley] ") + callback + " " + details);
}

// Code 5 with the message "full" gives "5 : full".
std::string TextOf(int32_t code, const std::string& message) {
  return std::to_string(code) + " : " + message;
}

// Without their values, among which is a session id.
std::string KeysOf(const engine::Relay::Properties& properties) {
  // Every key brings its own leading space, so the result can be put right behind a name: "Ann"
  // with the keys a and g gives "Ann a g". No properties give an empty text.
  std::string keys;
  for (const auto& [key, value] : properties) keys += " " + key;
  return keys;
}

}  // namespace

// The layer is stored before the client learns of this object, so that the first callback already
// finds it.
void MPParleyCallback::SetCallback(engine::Ref<MPConnectionLayer> layer) {
  _connectionLayer = layer;
  engine::Relay::Client::Get().callbacks = this;
}

// The local variable holds the state through the call, in which it may be replaced. Without a
// current state the callback is dropped. The method pointers are those of the interface, and the
// virtual call picks the state's override.
template <class Method, class... Args>
void MPParleyCallback::_TellState(Method method, const Args&... args) {
  if (const auto state = _connectionLayer->currentState()) ((*state).*method)(args...);
}

void MPParleyCallback::OnConnected() {
  Trace("OnConnectedToParley");
  _TellState(&State::OnConnectedToParley);
}

// The log uses the names of the state's methods, not those of the handlers, so OnReady shows up as
// OnConnectedToMaster.
void MPParleyCallback::OnReady() {
  Trace("OnConnectedToMaster");
  _TellState(&State::OnConnectedToMaster);
}

void MPParleyCallback::OnFailedToConnect(Cause cause) {
  Trace("OnFailedToConnectToParley", EnumName(cause));
  _TellState(&State::OnFailedToConnectToParley, cause);
}

void MPParleyCallback::OnConnectionFailed(Cause cause) {
  Trace("OnConnectionFail", EnumName(cause));
  _TellState(&State::OnConnectionFail, cause);
}

void MPParleyCallback::OnDisconnected() {
  Trace("OnDisconnectedFromParley");
  _TellState(&State::OnDisconnectedFromParley);
}

void MPParleyCallback::OnRoomCreated() {
  Trace("OnCreatedRoom");
  _TellState(&State::OnCreatedRoom);
}

void MPParleyCallback::OnCreateRefused(int32_t code, const std::string& message) {
  Trace("OnCreateRoomFailed", TextOf(code, message));
  _TellState(&State::OnCreateRoomFailed, code, message);
}

void MPParleyCallback::OnJoinRefused(int32_t code, const std::string& message) {
  Trace("OnJoinRoomFailed", TextOf(code, message));
  _TellState(&State::OnJoinRoomFailed, code, message);
}

void MPParleyCallback::OnRandomJoinRefused(int32_t code, const std::string& message) {
  Trace("OnRandomJoinFailed", TextOf(code, message));
  _connectionLayer->MPOnRandomJoinFailed(code, message);
}

void MPParleyCallback::OnRoomJoined() {
  // Reads the room's name, so the client must have its current room by the time it calls this.
  Trace("OnJoinedRoom", engine::Relay::Client::Get().CurrentRoom()->name);
  _connectionLayer->MPOnJoinedRoom();
}

void MPParleyCallback::OnRoomLeft() {
  Trace("OnLeftRoom");
  _TellState(&State::OnLeftRoom);
}

void MPParleyCallback::OnRoomChanged(const Properties& changed, const Player& sender) {
  Trace("OnCustomRoomPropertiesChanged", sender.name + KeysOf(changed));
  _connectionLayer->MPOnCustomRoomPropertiesChanged(changed, sender);
}

void MPParleyCallback::OnPlayerChanged(const Player& player, const Properties& changed) {
  Trace("OnPlayerPropertiesChanged", player.name + KeysOf(changed));
  _connectionLayer->MPOnPlayerPropertiesChanged(player, changed);
}

void MPParleyCallback::OnPlayerJoined(const Player& player) {
  Trace("OnPlayerConnected", player.name);
  _connectionLayer->MPOnPlayerConnected(player);
}

void MPParleyCallback::OnPlayerLeft(const Player& player) {
  Trace("OnPlayerDisconnected", player.name);
  _connectionLayer->MPOnPlayerDisconnected(player);
}

// The room's master stays who it is.
void MPParleyCallback::OnEldestChanged(const Player& player) {
  Trace("OnMasterClientSwitched", player.name);
  _TellState(&State::OnMasterClientSwitched, player);
}

}  // namespace MPGame::Connection
