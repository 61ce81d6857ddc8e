#include "network/TlsStream.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <openssl/err.h>
#include <openssl/ssl.h>
#include <unistd.h>

#include <stdexcept>

namespace services {

constexpr size_t recordSize = 16384;

TlsStream::TlsStream(int socket, SSL_CTX* context) : _socket(socket), _tls(SSL_new(context)) {
  const int yes = 1;
  setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
  _hasFailed = !_tls || SSL_set_fd(_tls, socket) != 1;
  if (_tls) SSL_set_accept_state(_tls);
}

TlsStream::~TlsStream() {
  SSL_free(_tls);
  close(_socket);
}

bool TlsStream::_GoesOn(int result) {
  if (result > 0) return true;
  const int error = SSL_get_error(_tls, result);
  _waitsForRoom |= error == SSL_ERROR_WANT_WRITE;
  if (error == SSL_ERROR_WANT_READ || error == SSL_ERROR_WANT_WRITE) return false;
  ERR_clear_error();  // or the next stream would find it
  _hasFailed = true;
  return false;
}

bool TlsStream::Read(std::string& bytes, size_t most) {
  _waitsForRoom = false;
  char record[recordSize];
  for (size_t read = 0; !_hasFailed && read < most;) {
    const int count = SSL_read(_tls, record, sizeof record);
    if (!_GoesOn(count)) break;
    bytes.append(record, count);
    read += count;
  }
  return !_hasFailed;
}

void TlsStream::Write(std::string& bytes) {
  size_t sent = 0;
  while (!_hasFailed && sent < bytes.size()) {
    const int count =
        SSL_write(_tls, bytes.data() + sent, static_cast<int>(std::min(bytes.size() - sent, recordSize)));
    if (!_GoesOn(count)) break;
    sent += count;
  }
  bytes.erase(0, sent);
}

// Gives the port, or 0.
static int BindToFreePort(int socket, const std::string& host) {
  sockaddr_in place{};
  place.sin_family = AF_INET;
  socklen_t size = sizeof place;
  auto* anyPlace = reinterpret_cast<sockaddr*>(&place);
  const bool isBound = inet_pton(AF_INET, host.c_str(), &place.sin_addr) == 1 &&
                       place.sin_addr.s_addr != INADDR_ANY && bind(socket, anyPlace, size) == 0 &&
                       getsockname(socket, anyPlace, &size) == 0;
  return isBound ? ntohs(place.sin_port) : 0;
}

void CheckOwnAddress(const std::string& host) {
  const int trial = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
  const int port = BindToFreePort(trial, host);
  close(trial);
  if (port == 0)
    throw std::runtime_error(host + " is no IPv4 address of this machine, so name one of \"hostname -I\"");
}

TlsListener::TlsListener(const std::string& host, const Identity& identity)
    : _socket(socket(AF_INET, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0)),
      _context(SSL_CTX_new(TLS_server_method())) {
  const int port = BindToFreePort(_socket, host);
  if (port == 0 || listen(_socket, SOMAXCONN) != 0) throw std::runtime_error("no port is free");
  _address = host + ":" + std::to_string(port);

  UseIdentity(_context, identity);
  SSL_CTX_set_min_proto_version(_context, TLS1_2_VERSION);
  SSL_CTX_set_num_tickets(_context, 0);
  SSL_CTX_set_mode(_context, SSL_MODE_ENABLE_PARTIAL_WRITE | SSL_MODE_ACCEPT_MOVING_WRITE_BUFFER);
}

TlsListener::~TlsListener() {
  SSL_CTX_free(_context);
  close(_socket);
}

std::unique_ptr<TlsStream> TlsListener::Accept() {
  const int accepted = accept4(_socket, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
  return accepted < 0 ? nullptr : std::make_unique<TlsStream>(accepted, _context);
}

}  // namespace services
