#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "engine/formats/SocketPacket.h"
#include "engine/objects/Action.h"

namespace engine {

// A connection to the root namespace of a socket.io server, by WebSocket over TLS. Another thread keeps it
// alive, however long a frame takes; what happens to it is told with the frame's arrivals. It never connects
// by itself, neither at first nor again.
class SocketIO {
 public:
  enum class State { Closed, Opening, Open };
  using Arguments = std::vector<SocketPacket::Argument>;
  using Handler = Action<const std::vector<std::string>&>;  // gets each argument as a JSON text

  // As "https://example.org:8443/socket.io/", with the server's path. It is trusted as `Http` would trust it.
  explicit SocketIO(std::string url) : _url(std::move(url)) {}
  ~SocketIO() { Disconnect(); }
  SocketIO(const SocketIO&) = delete;
  SocketIO& operator=(const SocketIO&) = delete;

  State GetState() const { return _state; }
  void Connect();  // unless it is open or opening
  // What was emitted still goes out, and nothing more is told.
  void Disconnect();
  // Disconnects, and forgets all handlers.
  void Clear();

  // While it is opening, events wait. While it is closed, they are lost.
  void Emit(const std::string& event, const Arguments& arguments = {});
  void On(const std::string& event, Handler handler) { _handlers[event] = std::move(handler); }

  // One of them ends every connection that isn't ended by `Disconnect`.
  Action<> onDisconnect;               // the server has said so
  Action<const std::string&> onError;  // refused, not trusted, lost, or silent for too long

  // So that a test's clock doesn't run on meanwhile: emits "sync" on every connection, and waits until each
  // has ended or the server has acknowledged it, and with it all that went before. False if that takes
  // longer.
  static bool Wait(double seconds);

 private:
  friend class SocketThread;
  void _Hear(const SocketPacket& packet);

  const std::string _url;
  State _state = State::Closed;
  uint64_t _link = 0;  // none while it is closed
  std::map<std::string, Handler> _handlers;
};

}  // namespace engine
