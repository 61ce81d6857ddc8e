#include "network/TlsStream.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <openssl/err.h>
#include <openssl/ssl.h>
#include <unistd.h>

namespace services {

constexpr size_t recordSize = 16384;

TlsStream::TlsStream(int socket, SSL_CTX* context, std::unique_ptr<Guests::Place> place)
    : _socket(socket), _tls(SSL_new(context)), _place(std::move(place)) {
  const int yes = 1;
  setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
  _hasFailed = !_tls || SSL_set_fd(_tls, socket) != 1;
  if (_tls) SSL_set_accept_state(_tls);
}

TlsStream::~TlsStream() {
  SSL_free(_tls);
  _place.reset();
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

TlsListener::TlsListener(Listener listener, const Identity& identity, Guests& guests)
    : _listener(std::move(listener)), _context(SSL_CTX_new(TLS_server_method())), _guests(guests) {
  UseIdentity(_context, identity);
  SSL_CTX_set_min_proto_version(_context, TLS1_2_VERSION);
  SSL_CTX_set_num_tickets(_context, 0);
  SSL_CTX_set_mode(_context, SSL_MODE_ENABLE_PARTIAL_WRITE | SSL_MODE_ACCEPT_MOVING_WRITE_BUFFER);
}

TlsListener::~TlsListener() {
  SSL_CTX_free(_context);
  close(_listener.socket);
}

std::vector<std::unique_ptr<TlsStream>> TlsListener::Accept() {
  constexpr int atOnce = 32;
  std::vector<std::unique_ptr<TlsStream>> streams;
  _isStuck = false;
  for (int i = 0; i < atOnce; ++i) {
    const int socket = accept4(_listener.socket, nullptr, nullptr, SOCK_NONBLOCK | SOCK_CLOEXEC);
    if (socket < 0) {
      _isStuck = errno != EAGAIN;
      break;
    }
    if (auto place = _guests.Admit(socket))
      streams.push_back(std::make_unique<TlsStream>(socket, _context, std::move(place)));
    else
      close(socket);
  }
  return streams;
}

}  // namespace services
