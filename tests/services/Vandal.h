#pragma once

#include <atomic>
#include <deque>
#include <thread>

#include "services/RelayPeer.h"

// Where those come from who keep to no rule.
inline const std::string vandalsAddress = "127.0.0.9";

// A bare connection to one of the server's ports, over which anything can be said.
class Line {
 public:
  // `address` is "HOST:PORT", or the beginning of a link.
  explicit Line(const std::string& address, bool isEncrypted = false,
                const std::string& from = vandalsAddress)
      : _socket(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    signal(SIGPIPE, SIG_IGN);
    const size_t host = address.find("//") == std::string::npos ? 0 : address.find("//") + 2;
    const size_t colon = address.find(':', host);
    const sockaddr_in own = _Place(from, 0);
    const sockaddr_in target =
        _Place(address.substr(host, colon - host), std::stoi(address.substr(colon + 1)));
    const timeval patience{.tv_sec = 60, .tv_usec = 0};
    setsockopt(_socket, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    _isOpen = bind(_socket, reinterpret_cast<const sockaddr*>(&own), sizeof own) == 0 &&
              connect(_socket, reinterpret_cast<const sockaddr*>(&target), sizeof target) == 0;
    if (!isEncrypted || !_isOpen) return;
    static SSL_CTX* const context = SSL_CTX_new(TLS_client_method());
    _tls = SSL_new(context);
    SSL_set_fd(_tls, _socket);
    _isOpen = SSL_connect(_tls) == 1;
  }
  ~Line() {
    SSL_free(_tls);
    close(_socket);
  }
  Line(const Line&) = delete;

  // False once the server has had enough.
  bool Says(const std::string& bytes) {
    if (!_isOpen) return false;
    const auto size = static_cast<int>(bytes.size());
    const ssize_t sent =
        _tls ? SSL_write(_tls, bytes.data(), size) : send(_socket, bytes.data(), size, MSG_NOSIGNAL);
    return _isOpen = sent == size;
  }
  // Beneath TLS.
  void SaysBare(const std::string& bytes) const { send(_socket, bytes.data(), bytes.size(), MSG_NOSIGNAL); }
  // So many of them, and a word that the server doesn't know, as bytes beneath TLS.
  std::string ChangesOfKeys(int count) {
    SSL_set0_wbio(_tls, BIO_new(BIO_s_mem()));
    while (count-- > 0) {
      SSL_key_update(_tls, SSL_KEY_UPDATE_NOT_REQUESTED);
      SSL_do_handshake(_tls);
    }
    SSL_write(_tls, "\1\0\0\0?", 5);
    char* bytes = nullptr;
    const long size = BIO_get_mem_data(SSL_get_wbio(_tls), &bytes);
    return {bytes, static_cast<size_t>(size)};
  }
  // The next piece of what the server says, at most so long. Empty when it has ended the connection.
  std::string Hears(size_t most = 4096) {
    std::string bytes(most, '\0');
    const auto size = static_cast<int>(bytes.size());
    const ssize_t heard = !_isOpen ? 0
                          : _tls   ? SSL_read(_tls, bytes.data(), size)
                                   : recv(_socket, bytes.data(), size, 0);
    bytes.resize(std::max<ssize_t>(heard, 0));
    return bytes;
  }

 private:
  static sockaddr_in _Place(const std::string& host, int port) {
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_port = htons(static_cast<uint16_t>(port));
    inet_pton(AF_INET, host.c_str(), &place.sin_addr);
    return place;
  }

  const int _socket;
  SSL* _tls = nullptr;
  bool _isOpen = false;
};

// Eight players who fill a room with all that it may hold. Whoever enters it is told most of a megabyte.
class Crowd {
 public:
  explicit Crowd(const ServerProcess& server) {
    for (int i = 0; i < 8; ++i) {
      _players.push_back(std::make_unique<GameClient>(server, "crowd" + std::to_string(i), vandalsAddress));
      _players.back()->RegisterAndLogin("ルル");
    }
  }

  // The last of them leaves the room and joins it so many times, in one breath, and then hears all that he
  // gets.
  void ComesAndGoes(int times) {
    using namespace wire;
    const std::string room = "crowd " + std::to_string(++_rooms),
                      large = BytesValue(std::string(60'000, 'x'));
    std::deque<RelayPeer> peers;
    for (const auto& player : _players) {
      RelayPeer& peer = peers.emplace_back(*player);
      peer.Send(peers.size() > 1
                    ? Join(room)
                    : Octet(4) + Text(room) + Octet(8) + Number(0) + List() + List() + List() + List());
      peer.Send(SetPlayer("D", large));
      for (RelayPeer& each : peers) each.Hears();
    }
    for (const char* key : {"a", "b", "c", "d"}) peers[0].Send(SetRoom(key, large));
    for (int i = 0; i < 2; ++i) peers[0].Send(Event(11, large, Others, true));
    for (RelayPeer& each : peers) each.Hears();

    std::string breath;
    while (times-- > 0) breath += Text(Leave) + Text(Join(room));
    peers.back().SendRaw(breath);
    while (peers.back().Next() != Closed) continue;
  }

 private:
  std::vector<std::unique_ptr<GameClient>> _players;
  int _rooms = 0;
};

// The first message of TLS from somebody who knows only these ways to agree on a key, as "X25519:P-256".
inline std::string Greeting(const char* groups) {
  SSL_CTX* const context = SSL_CTX_new(TLS_client_method());
  SSL_CTX_set1_groups_list(context, groups);
  SSL* const tls = SSL_new(context);
  SSL_set_bio(tls, BIO_new(BIO_s_mem()), BIO_new(BIO_s_mem()));
  SSL_connect(tls);
  std::string greeting(BIO_ctrl_pending(SSL_get_wbio(tls)), '\0');
  BIO_read(SSL_get_wbio(tls), greeting.data(), static_cast<int>(greeting.size()));
  SSL_free(tls);
  SSL_CTX_free(context);
  return greeting;
}

// A long greeting in pieces of one byte. It makes no sense.
inline std::string Crumbs() {
  std::string greeting{1, 0, 0x40, 0}, crumbs;
  greeting.resize(4 + 0x4000);
  for (const char byte : greeting) crumbs += std::string{22, 3, 1, 0, 1, byte};
  return crumbs;
}

// Greets a port over and over, on many connections at once, and leaves at each answer.
class Greeter {
 public:
  static constexpr size_t Connections = 140;

  Greeter(const std::string& address, const char* groups, const std::string& from = vandalsAddress)
      : _thread([this, address, from, greeting = Greeting(groups)] {
          std::deque<Line> lines;
          while (!_isOver) {
            lines.emplace_back(address, false, from).Says(greeting);
            if (lines.size() < Connections) continue;
            answers += !lines.front().Hears(1).empty();
            lines.pop_front();
          }
        }) {}
  ~Greeter() {
    _isOver = true;
    _thread.join();
  }

  std::atomic<int> answers = 0;

 private:
  std::atomic<bool> _isOver = false;
  std::thread _thread;
};
