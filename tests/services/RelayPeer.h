/*
 * Speaks the relay's binary protocol over TLS from the client's side, for tests that need one or
 * more links. The functions in wire build message bodies as byte strings, and RelayPeer puts a
 * length before each, sends it and reads the replies while blocking. A link opens with a hello,
 * which has to be the first message; the constructor that takes a player also waits for the
 * relay's consent. Hears collects what has arrived by asking for an answer that marks the end.
 */
#pragma once

#include <arpa/inet.h>
#include <linux/sockios.h>
#include <netinet/tcp.h>
#include <openssl/ssl.h>
#include <sys/ioctl.h>

#include "services/GameClient.h"

// The relay's fields, written here once more.
namespace wire {

inline std::string Octet(int byte) {
  // The braces make a string of exactly one character, which also holds for the value 0.
  return {static_cast<char>(byte)};
}
inline std::string Number(size_t number) {
  // Four bytes, the lowest first: 60000 becomes 60 EA 00 00 in hex. Anything above 32 bits is cut
  // off.
  return Octet(number & 255) + Octet(number >> 8 & 255) + Octet(number >> 16 & 255) +
         Octet(number >> 24 & 255);
}
inline std::string Text(const std::string& text) {
  // The length counts bytes, not characters, so "ねこ" in UTF-8 has a length of 6.
  return Number(text.size()) + text;
}
inline std::string List(const std::vector<std::string>& entries = {}) {
  // The entries have to be encoded already, as they are joined without separators. An empty list
  // is four zero bytes.
  std::string bytes = Number(entries.size());
  for (const std::string& entry : entries) bytes += entry;
  return bytes;
}
inline std::string TextValue(const std::string& text) {
  // The first octet tells the type of the value, 5 for text and 6 for bytes; the rest has the same
  // form for both.
  return Octet(5) + Text(text);
}
inline std::string BytesValue(const std::string& bytes) {
  return Octet(6) + Text(bytes);
}

// A room for four with the code "e", whose key "i" is open, and which is kept for a minute.
inline std::string Create(const std::string& name, const std::string& code = "") {
  // Nothing on the wire names a field, so their order alone gives them meaning: name, places,
  // milliseconds, then the four lists.
  return Octet(4) + Text(name) + Octet(4) + Number(60000) + List({Text("e") + TextValue(code)}) +
         List({Text("e")}) + List({Text("i")}) + List();
}
inline std::string Join(const std::string& name, const std::string& ownTable = List()) {
  return Octet(5) + Text(name) + ownTable;
}
inline std::string SetRoom(const std::string& key, const std::string& value) {
  return Octet(8) + Text(key) + value;
}
inline std::string SetPlayer(const std::string& key, const std::string& value) {
  return Octet(9) + Text(key) + value;
}
// The values 0, 1 and 2 go out as an octet in Event, so the order of the names is part of the
// protocol.
enum Receivers { Others, All, Named };
inline std::string Event(int code, const std::string& value, Receivers to = Others, bool isCached = false,
                         const std::string& actors = List()) {
  return Octet(11) + Octet(code) + value + Octet(to) + Octet(isCached) + actors;
}
inline std::string MakeSpeaker(const std::string& path = "VoiceParleySpeaker") {
  return Octet(12) + Number(1) + Text(path);
}
inline std::string Sound(size_t milliseconds, const std::string& packet) {
  return Octet(14) + Number(milliseconds) + Text(packet);
}
inline const std::string Ping = Octet(2), Leave = Octet(7), Closed = "(closed)";

}  // namespace wire

// One link to the relay that waits for whatever it asks.
class RelayPeer {
 public:
  struct Hello {
    std::string appId = "orlunde-local", version = "10.0", uid = {}, session = {};
    bool isVoice = false;
    std::string from = "127.0.0.1";
  };

  RelayPeer(const std::string& address, const Hello& hello)
      : _socket(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
    // Writing to a link that the relay has closed would otherwise end the whole test process. The
    // setting holds for the process, not just for this peer.
    signal(SIGPIPE, SIG_IGN);
    const size_t colon = address.find(':');
    sockaddr_in place{};
    place.sin_family = AF_INET;
    place.sin_port = htons(static_cast<uint16_t>(std::stoi(address.substr(colon + 1))));
    inet_pton(AF_INET, address.substr(0, colon).c_str(), &place.sin_addr);
    const int yes = 1;
    const timeval patience{.tv_sec = 120, .tv_usec = 0};
    setsockopt(_socket, IPPROTO_TCP, TCP_NODELAY, &yes, sizeof yes);
    // A read fails after two minutes of silence, and Next then returns Closed instead of blocking
    // forever.
    setsockopt(_socket, SOL_SOCKET, SO_RCVTIMEO, &patience, sizeof patience);
    sockaddr_in own{.sin_family = AF_INET, .sin_port = 0, .sin_addr = {}, .sin_zero = {}};
    inet_pton(AF_INET, hello.from.c_str(), &own.sin_addr);
    // Binding before the connection makes the relay see the address in from; port 0 lets the
    // system pick a free one.
    const bool isBound = bind(_socket, reinterpret_cast<const sockaddr*>(&own), sizeof own) == 0;
    static SSL_CTX* const context = SSL_CTX_new(TLS_client_method());
    _tls = SSL_new(context);
    SSL_set_fd(_tls, _socket);
    if (!isBound || connect(_socket, reinterpret_cast<sockaddr*>(&place), sizeof place) != 0 ||
        SSL_connect(_tls) != 1) {
      // The destructor doesn't run when this constructor throws, so both are released here.
      SSL_free(_tls);
      close(_socket);
      throw std::runtime_error("no link to the relay");
    }
    using wire::Text;
    Send(wire::Octet(1) + Text(hello.appId) + Text(hello.version) + Text(hello.uid) + Text(hello.session) +
         wire::Octet(hello.isVoice));
  }
  // It has been let in.
  explicit RelayPeer(const GameClient& player, bool isVoice = false)
      : RelayPeer(player.Setting("relay-address"),
                  {.uid = player.uid, .session = player.session, .isVoice = isVoice, .from = player.from}) {
    // By now the other constructor has finished, so a throw from here does run the destructor.
    if (Next() != wire::Octet(1)) throw std::runtime_error("the relay doesn't let him in");
  }
  ~RelayPeer() {
    SSL_free(_tls);
    // SSL_free leaves a descriptor given by SSL_set_fd open, so it is closed separately.
    close(_socket);
  }
  // A copy would free the session and close the socket a second time.
  RelayPeer(const RelayPeer&) = delete;

  void SendRaw(const std::string& bytes) { SSL_write(_tls, bytes.data(), static_cast<int>(bytes.size())); }
  void Send(const std::string& message) { SendRaw(wire::Text(message)); }
  // At the relay's machine, whether it has read it or not.
  void WaitsUntilAllHasArrived() const {
    // SIOCOUTQ tells how many sent bytes the other side hasn't acknowledged yet. Starting at 1
    // makes it ask at least once.
    for (int left = 1; left > 0;) ioctl(_socket, SIOCOUTQ, &left);
  }
  std::string Next() {
    uint32_t size = 0;
    // The length is read straight into the integer, lowest byte first as Number writes it, which
    // fits a little-endian machine.
    if (!_Read(reinterpret_cast<char*>(&size), sizeof size)) return wire::Closed;
    std::string message(size, '\0');
    return _Read(message.data(), size) ? message : wire::Closed;
  }
  // All that is due.
  std::vector<std::string> Hears() {
    // The relay answers this octet with the same one, and whatever comes before the answer is
    // returned. If the link ends first, Closed is the last entry, so callers can see it.
    Send(wire::Octet(3));
    std::vector<std::string> messages;
    while (messages.empty() || messages.back() != wire::Closed) {
      std::string message = Next();
      if (message == wire::Octet(3)) break;
      messages.push_back(std::move(message));
    }
    return messages;
  }
  std::vector<std::string> Asks(const std::string& message) {
    Send(message);
    return Hears();
  }

 private:
  bool _Read(char* bytes, size_t size) {
    // TLS may hand over fewer bytes than asked for, so the loop goes on behind what has come. A
    // size of 0 succeeds at once, and an empty message is therefore not taken for a closed link.
    for (size_t count = 0; size > 0; bytes += count, size -= count)
      if (SSL_read_ex(_tls, bytes, size, &count) != 1) return false;
    return true;
  }

  const int _socket;
  SSL* _tls = nullptr;
};

// Logged-in players, each with a device of his own.
inline std::vector<std::unique_ptr<GameClient>> RegisterPlayers(const ServerProcess& server, int count,
                                                                int firstDevice = 0) {
  std::vector<std::unique_ptr<GameClient>> players;
  for (int i = 0; i < count; ++i) {
    // 28 letters and four digits make a name of 32 characters, such as one ending in 1002 for the
    // third player. A second call for the same server needs another firstDevice, or the names
    // repeat.
    players.push_back(
        std::make_unique<GameClient>(server, std::string(28, 'a') + std::to_string(1000 + firstDevice + i)));
    players.back()->RegisterAndLogin("ねこ");
  }
  return players;
}
