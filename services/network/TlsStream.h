#pragma once

#include <memory>
#include <string>

#include "core/Crypto.h"

struct ssl_ctx_st;
struct ssl_st;

namespace services {

// The server's end of a stream of bytes with TLS. No call waits.
class TlsStream {
 public:
  TlsStream(int socket, ssl_ctx_st* context);
  ~TlsStream();
  TlsStream(const TlsStream&) = delete;

  // Appends what has arrived, about `most` bytes at a time. False once the stream has ended or failed.
  bool Read(std::string& bytes, size_t most);
  // Removes from `bytes` what it could send.
  void Write(std::string& bytes);

  int Socket() const { return _socket; }
  bool WaitsForRoom() const { return _waitsForRoom; }

 private:
  bool _GoesOn(int result);

  const int _socket;
  ssl_st* const _tls;
  bool _hasFailed = false, _waitsForRoom = false;
};

// Throws unless it is one IPv4 address at which this machine can listen.
void CheckOwnAddress(const std::string& host);

// A free port at the host's address, where such streams begin.
class TlsListener {
 public:
  TlsListener(const std::string& host, const Identity& identity);
  ~TlsListener();
  TlsListener(const TlsListener&) = delete;

  std::unique_ptr<TlsStream> Accept();  // none when nobody waits
  int Socket() const { return _socket; }
  const std::string& Address() const { return _address; }  // "HOST:PORT"

 private:
  const int _socket;
  ssl_ctx_st* const _context;
  std::string _address;
};

}  // namespace services
