#pragma once

#include <deque>
#include <map>
#include <memory>
#include <string>

#include "engine/platform/SocketIO.h"
#include "foundation/objects/Singleton.h"

// Owns one socket.io connection. One that has failed stays so, until it is cleared and set up again.
class SocketIOWorker : public engine::Owner {
 public:
  virtual ~SocketIOWorker() = default;

  bool isInited() const { return _socket != nullptr; }
  bool isConnecting() const { return _Is(engine::SocketIO::State::Opening); }
  bool isConnected() const { return _Is(engine::SocketIO::State::Open); }
  bool isConnectionFailed() const { return _isConnectionFailed; }

  void _Init(const std::string& url);  // it doesn't connect
  void Connect();
  void Disconnect();
  // False if it wasn't handed over.
  bool SendMessageToService(const std::string& eventName, const engine::SocketIO::Arguments& args = {});
  void Clear();

 protected:
  virtual void _BindEvent(engine::SocketIO& /*socket*/) {}

 private:
  bool _Is(engine::SocketIO::State state) const { return _socket && _socket->GetState() == state; }
  void _OnDisconnect() { _isConnectionFailed = true; }
  void _OnError(const std::string& error);

  std::unique_ptr<engine::SocketIO> _socket;
  bool _isConnectionFailed = false;
};

// Keeps idle workers under keys. All of one key are of one class.
class SocketIOController : public Singleton<SocketIOController> {
 public:
  // Fills the key's queue up to the capacity.
  template <class T>
  void CreateSocketPool(const std::string& key, int32_t capacity) {
    Queue& queue = _socketPoolDict[key];
    while (std::ssize(queue) < capacity) queue.push_back(std::make_shared<T>());
  }
  // The one that is idle longest, or else a new one. Null for a key without a queue.
  template <class T>
  std::shared_ptr<T> AcquireSocketWorker(const std::string& key) {
    const auto pool = _socketPoolDict.find(key);
    if (pool == _socketPoolDict.end()) return nullptr;
    if (pool->second.empty()) return std::make_shared<T>();
    auto worker = std::static_pointer_cast<T>(pool->second.front());
    pool->second.pop_front();
    return worker;
  }
  // Clear it first.
  void ReleaseSocketWorker(const std::string& key, std::shared_ptr<SocketIOWorker> worker);
  void ClearKey(const std::string& key) { _socketPoolDict.erase(key); }

 private:
  using Queue = std::deque<std::shared_ptr<SocketIOWorker>>;
  std::map<std::string, Queue> _socketPoolDict;
};
