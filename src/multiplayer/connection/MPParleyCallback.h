/*
 * Stands between the relay's client and the connection layer. SetCallback ties it to both, and
 * from then on each override logs its event and passes it on within the same call. It keeps no
 * state of its own beyond the reference to the layer.
 */
#pragma once

#include "engine/relay/RelayClient.h"
#include "engine/scene/Component.h"

namespace MPGame::Connection {

class MPConnectionLayer;

// Takes the callbacks of the relay's client, logs them for a testing account, and hands them to the layer or
// straight to its current state.
class MPParleyCallback : public engine::Component, public engine::Relay::Callbacks {
 public:
  using Cause = engine::Relay::Cause;
  using Player = engine::Relay::Player;
  using Properties = engine::Relay::Properties;

  static const engine::ClassInfo& Class();
  void SetCallback(engine::Ref<MPConnectionLayer> layer);

  void OnConnected() override;
  void OnReady() override;
  void OnFailedToConnect(Cause cause) override;
  void OnConnectionFailed(Cause cause) override;
  void OnDisconnected() override;
  void OnRoomCreated() override;
  void OnCreateRefused(int32_t code, const std::string& message) override;
  void OnJoinRefused(int32_t code, const std::string& message) override;
  void OnRandomJoinRefused(int32_t code, const std::string& message) override;
  void OnRoomJoined() override;
  void OnRoomLeft() override;
  void OnRoomChanged(const Properties& changed, const Player& sender) override;
  void OnPlayerChanged(const Player& player, const Properties& changed) override;
  void OnPlayerJoined(const Player& player) override;
  void OnPlayerLeft(const Player& player) override;
  void OnEldestChanged(const Player& player) override;

 private:
  // Its body is in the .cpp file, so only code there can use it. It does nothing while the layer
  // has no current state.
  template <class Method, class... Args>
  void _TellState(Method method, const Args&... args);

  // Empty until SetCallback, and used by every handler.
  engine::Ref<MPConnectionLayer> _connectionLayer;
};

}  // namespace MPGame::Connection
