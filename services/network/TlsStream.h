#pragma once

#include <memory>
#include <string>
#include <vector>

#include "core/Crypto.h"
#include "network/Guests.h"
#include "network/Ports.h"

struct ssl_ctx_st;
struct ssl_st;

namespace services {

// The server's end of a stream of bytes with TLS. No call waits.
class TlsStream {
 public:
  TlsStream(int socket, ssl_ctx_st* context, std::unique_ptr<Guests::Place> place);
  ~TlsStream();
  TlsStream(const TlsStream&) = delete;

  // Appends what has arrived, about `most` bytes at a time, and of a guest 64 records. False once the stream
  // has ended or failed.
  bool Read(std::string& bytes, size_t most);
  // Removes from `bytes` what it could send.
  void Write(std::string& bytes);

  int Socket() const { return _socket; }
  Guests::Place& Place() const { return *_place; }
  bool WaitsForRoom() const { return _waitsForRoom; }

 private:
  bool _HasToWait(int result);

  const int _socket;
  ssl_st* const _tls;
  std::unique_ptr<Guests::Place> _place;
  bool _hasFailed = false, _waitsForRoom = false;
  int _readsLeft = 0;
};

// Where such streams begin.
class TlsListener {
 public:
  TlsListener(Listener listener, const Identity& identity, Guests& guests);
  ~TlsListener();
  TlsListener(const TlsListener&) = delete;

  // Some of those who wait, or none; whoever may not come in is refused. The others follow at the next call:
  // in a crowd, those who give way have to let go of their file descriptors first.
  std::vector<std::unique_ptr<TlsStream>> Accept();
  bool IsStuck() const {
    return _isStuck;
  }  // somebody waits who can't be let in, for want of file descriptors
  int Socket() const { return _listener.socket; }
  const std::string& Address() const { return _listener.address; }

 private:
  const Listener _listener;
  ssl_ctx_st* const _context;
  Guests& _guests;
  bool _isStuck = false;
};

}  // namespace services
