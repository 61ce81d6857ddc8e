/*
 * Carries bytes over TLS on a non-blocking IPv4 socket for a caller that polls. The constructor
 * resolves the host and starts the connection; the handshake then advances inside Read, so Read
 * has to be called even before any data is expected, and Write and EndWriting do nothing until it
 * is done. A failure at any step is remembered in one flag, after which nothing more is read or
 * sent. Read resets the wish to write and Write may set it again, so a round is Read, Write, then
 * Awaited.
 */
#include "engine/platform/TlsSocket.h"

#include <netdb.h>
#include <netinet/tcp.h>
#include <openssl/err.h>
#include <openssl/ssl.h>
#include <poll.h>
#include <unistd.h>

#include <algorithm>

namespace engine {
namespace {

constexpr size_t RecordSize = 16384;

// A socket that has begun to connect, or -1.
int BeginToConnect(const std::string& host, const std::string& port) {
  addrinfo wanted{};
  wanted.ai_family = AF_INET;
  wanted.ai_socktype = SOCK_STREAM;
  addrinfo* found = nullptr;
  if (getaddrinfo(host.c_str(), port.c_str(), &wanted, &found) != 0) return -1;
  int handle = socket(found->ai_family, SOCK_STREAM | SOCK_NONBLOCK | SOCK_CLOEXEC, 0);
  // EINPROGRESS is the normal answer of a non-blocking connect. A server that turns out to be
  // unreachable shows up later, as a failed SSL_connect in Read.
  if (handle >= 0 && connect(handle, found->ai_addr, found->ai_addrlen) != 0 && errno != EINPROGRESS) {
    close(handle);
    handle = -1;
  }
  freeaddrinfo(found);
  const int yes = 1;
  if (handle >= 0) setsockopt(handle, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
  return handle;
}

SSL* NewTls(const std::string& host, const std::string& authorityFile) {
  SSL_CTX* context = SSL_CTX_new(TLS_client_method());
  if (!context) return nullptr;
  // Write takes its bytes from a string that may grow and move between two attempts. Without the
  // moving buffer mode, OpenSSL would reject the second attempt as a bad retry.
  SSL_CTX_set_mode(context, SSL_MODE_ENABLE_PARTIAL_WRITE | SSL_MODE_ACCEPT_MOVING_WRITE_BUFFER);
  SSL* tls = SSL_new(context);
  // The SSL object holds its own reference to the context, so this one can go at once.
  SSL_CTX_free(context);
  if (tls && TlsSocket::ExpectServer(tls, host, authorityFile)) return tls;
  SSL_free(tls);
  return nullptr;
}

}  // namespace

bool TlsSocket::ExpectServer(ssl_st* tls, const std::string& host, const std::string& authorityFile) {
  SSL_set_min_proto_version(tls, TLS1_2_VERSION);
  SSL_set_verify(tls, SSL_VERIFY_PEER, nullptr);
  if (authorityFile.empty())
    SSL_CTX_set_default_verify_dir(SSL_get_SSL_CTX(tls));
  else
    SSL_CTX_load_verify_file(SSL_get_SSL_CTX(tls), authorityFile.c_str());
  // Succeeds only if the host reads as an IP address. Such a host is compared with the addresses
  // in the certificate and sends no server name, which TLS reserves for names.
  if (X509_VERIFY_PARAM_set1_ip_asc(SSL_get0_param(tls), host.c_str())) return true;
  return !host.empty() && SSL_set1_host(tls, host.c_str()) && SSL_set_tlsext_host_name(tls, host.c_str());
}

TlsSocket::TlsSocket(const std::string& address, const std::string& authorityFile) {
  const size_t colon = address.rfind(':');
  const std::string host = address.substr(0, colon);
  if (colon != std::string::npos && !host.empty()) _socket = BeginToConnect(host, address.substr(colon + 1));
  if (_socket >= 0) _tls = NewTls(host, authorityFile);
  _hasFailed = !_tls || SSL_set_fd(_tls, _socket) != 1;
}

TlsSocket::~TlsSocket() {
  // SSL_set_fd leaves the socket to its owner, so freeing the TLS state does not close it.
  SSL_free(_tls);
  if (_socket >= 0) close(_socket);
}

bool TlsSocket::_GoesOn(int result) {
  if (result > 0) return true;
  const int error = SSL_get_error(_tls, result);
  _wantsToWrite |= error == SSL_ERROR_WANT_WRITE;
  // An orderly end by the server counts as a failure here too, which is how Read comes to return
  // false for both.
  _hasFailed |= error != SSL_ERROR_WANT_READ && error != SSL_ERROR_WANT_WRITE;
  return false;
}

bool TlsSocket::Read(std::string* bytes, size_t most) {
  ERR_clear_error();
  _wantsToWrite = false;
  if (!_hasFailed && !_isEstablished) _isEstablished = _GoesOn(SSL_connect(_tls));
  char record[RecordSize];
  // The limit is tested between reads, so the last one can pass it: with `most` at 1, up to 16384
  // bytes may be appended.
  for (size_t read = 0; _isEstablished && !_hasFailed && read < most;) {
    const int count = SSL_read(_tls, record, sizeof record);
    if (!_GoesOn(count)) break;
    bytes->append(record, static_cast<size_t>(count));
    read += static_cast<size_t>(count);
  }
  return !_hasFailed;
}

// What could not be sent stays at the front of `bytes` and is tried again in the next call. Until
// then the caller may append, but must not change that front.
void TlsSocket::Write(std::string* bytes) {
  size_t sent = 0;
  while (_isEstablished && !_hasFailed && sent < bytes->size()) {
    const size_t size = std::min(bytes->size() - sent, RecordSize);
    const int count = SSL_write(_tls, bytes->data() + sent, static_cast<int>(size));
    if (!_GoesOn(count)) break;
    sent += static_cast<size_t>(count);
  }
  bytes->erase(0, sent);
}

void TlsSocket::EndWriting() {
  if (_isEstablished && !_hasFailed && !_hasEndedWriting) _hasEndedWriting = SSL_shutdown(_tls) >= 0;
}

short TlsSocket::Awaited() const {
  // POLLOUT is asked for only when TLS wants it, since an idle socket is nearly always writable
  // and poll would return at once.
  return _wantsToWrite ? POLLIN | POLLOUT : POLLIN;
}

}  // namespace engine
