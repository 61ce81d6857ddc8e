#include "network/TlsStream.h"

#include <netinet/in.h>
#include <netinet/tcp.h>
#include <openssl/err.h>
#include <openssl/ssl.h>
#include <unistd.h>

namespace services {
namespace {

constexpr size_t recordSize = 16384;
constexpr int readsOfGuest = 128;  // two for each record

// TLS goes on to the next record by itself where one holds nothing to be read: a change of keys, or a crumb
// of a greeting. A guest could send such without end, so his socket seems to be empty after some of them.
long LimitReads(BIO* socket, int operation, const char*, size_t, int, long, int result, size_t*) {
  if (operation != BIO_CB_READ) return result;
  int& readsLeft = *reinterpret_cast<int*>(BIO_get_callback_arg(socket));
  if (readsLeft-- > 0) return result;
  BIO_set_retry_read(socket);
  return -1;
}

}  // namespace

TlsStream::TlsStream(int socket, SSL_CTX* context, std::unique_ptr<Guests::Place> place)
    : _socket(socket), _tls(SSL_new(context)), _place(std::move(place)) {
  const int yes = 1;
  setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
  _hasFailed = !_tls || SSL_set_fd(_tls, socket) != 1;
  if (_hasFailed) return;
  SSL_set_accept_state(_tls);
  if (_place->Guest().empty()) return;
  BIO_set_callback_arg(SSL_get_rbio(_tls), reinterpret_cast<char*>(&_readsLeft));
  BIO_set_callback_ex(SSL_get_rbio(_tls), LimitReads);
}

TlsStream::~TlsStream() {
  SSL_free(_tls);
  _place.reset();
  close(_socket);
}

bool TlsStream::_HasToWait(int result) {
  const int error = SSL_get_error(_tls, result);
  _waitsForRoom |= error == SSL_ERROR_WANT_WRITE;
  if (error == SSL_ERROR_WANT_READ || error == SSL_ERROR_WANT_WRITE) return true;
  ERR_clear_error();  // or the next stream would find it
  return false;
}

bool TlsStream::Read(std::string& bytes, size_t most) {
  _waitsForRoom = false;
  _readsLeft = readsOfGuest;
  char record[recordSize];
  for (size_t read = 0; !_hasFailed && read < most;) {
    const int count = SSL_read(_tls, record, sizeof record);
    if (count <= 0) {
      _hasFailed = !_HasToWait(count);
      break;
    }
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
    if (count <= 0) {
      _HasToWait(count);  // or nobody is there any more; what he has said before can still be read
      break;
    }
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
