/*
 * Guards one socket, so that a failure shows as a flag and as refused sends, and takes idle
 * workers back into their pool. _Init creates the socket and binds its events, and has to come
 * before Connect. A disconnect or an error sets the flag until the next _Init.
 */
#include "guild/chat/SocketIOController.h"

#include "foundation/system/Debug.h"

void SocketIOWorker::_Init(const std::string& url) {
  _isConnectionFailed = false;
  // A socket that exists is kept with its own address, so its events aren't bound twice; only the
  // failure flag is reset.
  if (_socket) return;
  _socket = std::make_unique<engine::SocketIO>(url);
  _socket->onDisconnect = {this, &SocketIOWorker::_OnDisconnect};
  _socket->onError = {this, &SocketIOWorker::_OnError};
  _BindEvent(*_socket);
}

void SocketIOWorker::Connect() {
  if (isConnected()) return Debug::Log("Not need connect again.");
  _socket->Connect();
}

void SocketIOWorker::Disconnect() {
  if (_socket) _socket->Disconnect();
}

bool SocketIOWorker::SendMessageToService(const std::string& eventName,
                                          const engine::SocketIO::Arguments& args) {
  if (_isConnectionFailed || !_socket) return false;
  _socket->Emit(eventName, args);
  return true;
}

void SocketIOWorker::Clear() {
  if (_socket) _socket->Clear();
  _socket = nullptr;
}

void SocketIOWorker::_OnError(const std::string& error) {
  Debug::Log("A socket.io connection has failed: " + error);
  _isConnectionFailed = true;
}

void SocketIOController::ReleaseSocketWorker(const std::string& key, std::shared_ptr<SocketIOWorker> worker) {
  // Without a queue for the key the worker isn't kept, and this reference to it ends with the
  // call.
  if (auto pool = _socketPoolDict.find(key); pool != _socketPoolDict.end())
    pool->second.push_back(std::move(worker));
}
