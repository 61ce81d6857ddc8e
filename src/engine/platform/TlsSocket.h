#pragma once

#include <string>

struct ssl_st;

namespace engine {

// A stream of bytes to a server whose certificate is checked, for a thread that polls. Only making it may
// wait, for a host's name.
class TlsSocket {
 public:
  // "HOST:PORT". The authorities of the system are trusted, and that of the file.
  TlsSocket(const std::string& address, const std::string& authorityFile);
  ~TlsSocket();
  TlsSocket(const TlsSocket&) = delete;

  // Makes any connection of the engine check its server in that way. The host is a name or an address.
  static bool ExpectServer(ssl_st* tls, const std::string& host, const std::string& authorityFile);

  // Appends what has arrived, about `most` bytes at a time. False once the stream has ended or failed.
  bool Read(std::string* bytes, size_t most);
  // Removes from `bytes` what it could send.
  void Write(std::string* bytes);
  void EndWriting();
  bool WasEstablished() const { return _isEstablished; }

  // What to poll for before the next call.
  int Handle() const { return _socket; }
  short Awaited() const;

 private:
  bool _GoesOn(int result);

  int _socket = -1;
  ssl_st* _tls = nullptr;
  bool _isEstablished = false, _hasFailed = false, _wantsToWrite = false, _hasEndedWriting = false;
};

}  // namespace engine
