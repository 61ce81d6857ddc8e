/*
 * Keeps WebSocket connections over TLS on one thread of their own, and brings what happens to them
 * back to the frame. Calls of a `SocketIO` become orders posted to that thread, where a `Link`
 * resolves, connects, reads and writes in coroutines. Its packets go into a list under a lock; the
 * frame step empties that list and hands them to `_Hear`, which calls the handlers. The two sides
 * know each other by a number alone, so a packet for a socket that was closed meanwhile finds no
 * one and is dropped.
 */
#include "engine/platform/SocketIO.h"

#include <algorithm>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/connect.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <boost/beast/websocket/stream.hpp>
#include <chrono>
#include <deque>
#include <functional>
#include <future>
#include <memory>
#include <mutex>
#include <stdexcept>
#include <utility>

#include "engine/objects/Global.h"
#include "engine/platform/Http.h"
#include "engine/platform/Settings.h"
#include "engine/platform/TlsSocket.h"
#include "engine/scene/Engine.h"

namespace engine {

namespace {

namespace asio = boost::asio;
namespace websocket = boost::beast::websocket;
using asio::use_awaitable;
using asio::ip::tcp;
using std::chrono::milliseconds;

const Setting connectTimeout("socket-timeout", "20000",
                             "how many milliseconds a socket.io server may take to accept a connection");
// 4 MiB. A longer message makes the read fail, and that ends the connection.
constexpr size_t LongestMessage = size_t{4} << 20;
// The first limits how long one connected link may take over its remaining messages and its
// farewell, the second how long the end of the thread waits for all links together.
constexpr milliseconds ClosingTime(20'000), TimeAtTheEnd(2000);

struct Address {
  std::string authority, host, port, path;
};

Address ReadAddress(const std::string& url) {
  if (!url.starts_with("https://") && !url.starts_with("wss://"))
    throw std::runtime_error("its address asks for no TLS");
  const size_t start = url.find("//") + 2, end = std::min(url.find('/', start), url.size());
  const std::string authority = url.substr(start, end - start);
  Address address{authority, authority, "443", end < url.size() ? url.substr(end) : "/"};
  // In "[::1]" the last colon belongs to the IPv6 address, not to a port. "[::1]:8443" ends
  // otherwise and is divided; the brackets then go from the host, as the resolver takes the bare
  // address.
  if (const size_t colon = authority.rfind(':'); colon != std::string::npos && !authority.ends_with(']')) {
    address.host = authority.substr(0, colon);
    address.port = authority.substr(colon + 1);
  }
  if (address.host.starts_with('[')) address.host = address.host.substr(1, address.host.size() - 2);
  return address;
}

// Its future is ready when the last holder lets go of it.
using Waiter = std::shared_ptr<std::promise<void>>;

// One connection in the hands of the other thread. It lives as long as it has something under way.
class Link : public std::enable_shared_from_this<Link> {
 public:
  using Tell = std::function<void(SocketPacket)>;

  Link(asio::io_context& context, Tell tell)
      : _tell(std::move(tell)), _resolver(context), _stream(context, _tls), _deadline(context) {}

  void Open(const std::string& url, const std::string& authorityFile, milliseconds timeout) {
    // This one limit covers the resolving, the connecting and both handshakes, up to the server's
    // `Connected` packet, which sets the next.
    _AllowSilence(timeout);
    _Spawn(_Run(url, authorityFile));
  }
  void Emit(std::string message) {
    if (_isConnected)
      _Send(std::move(message));
    else
      _early.push_back(std::move(message));
  }
  // Once connected, a writer is started even with nothing to send, as it is the writer that says
  // farewell. Before that, a link with nothing waiting ends at once; one with early events goes on
  // until it is connected, sends them and closes then.
  void Close() {
    _isClosing = true;
    if (_isConnected) {
      _AllowSilence(ClosingTime);
      _StartWriting();
    } else if (_early.empty()) {
      _End({.kind = SocketPacket::Disconnected});
    }
  }
  // The waiter is kept until an acknowledgement or the end of the link. On a closing link no
  // "sync" goes out, so there it waits for the end. A link that has ended keeps none, and so holds
  // nobody up.
  void Sync(Waiter waiter) {
    if (_hasEnded) return;
    _waiters.push_back(std::move(waiter));
    if (!_isClosing) Emit(SocketPacket::WriteEvent("sync", {}, ++_lastSync));
  }

 private:
  // Whatever goes wrong in it ends the connection.
  void _Spawn(asio::awaitable<void> work) {
    // The handler's `shared_ptr` keeps the link alive while the coroutine runs; the thread's own
    // table holds it weakly.
    asio::co_spawn(_deadline.get_executor(), std::move(work),
                   [self = shared_from_this()](const std::exception_ptr& thrown) {
                     try {
                       if (thrown) std::rethrow_exception(thrown);
                     } catch (const std::exception& error) {
                       self->_Fail(error.what());
                     }
                   });
  }

  asio::awaitable<void> _Run(std::string url, std::string authorityFile) {
    const Address address = ReadAddress(url);
    if (!TlsSocket::ExpectServer(_stream.next_layer().native_handle(), address.host, authorityFile))
      throw std::runtime_error("its address names no host");
    const auto places = co_await _resolver.async_resolve(address.host, address.port, use_awaitable);
    // It may have ended while the name was being resolved. Connecting would then open the closed
    // socket again.
    if (_hasEnded) co_return;
    co_await asio::async_connect(_Socket(), places, use_awaitable);
    // Small messages go out at once instead of being gathered by the system.
    _Socket().set_option(tcp::no_delay(true));
    co_await _stream.next_layer().async_handshake(asio::ssl::stream_base::client, use_awaitable);
    // Version 4 of the Engine.IO protocol, with WebSocket from the start instead of long polling.
    const std::string target = address.path + "?EIO=4&transport=websocket";
    co_await _stream.async_handshake(address.authority, target, use_awaitable);
    _stream.read_message_max(LongestMessage);

    // A read appends to the buffer, so it is cleared after each message. Binary messages and those
    // that can't be parsed are passed over.
    for (boost::beast::flat_buffer buffer; !_hasEnded; buffer.clear()) {
      co_await _stream.async_read(buffer, use_awaitable);
      auto packet = SocketPacket::Read({static_cast<const char*>(buffer.data().data()), buffer.size()});
      if (packet && _stream.got_text()) _Receive(std::move(*packet));
    }
  }

  void _Receive(SocketPacket packet) {
    switch (packet.kind) {
      case SocketPacket::Opened:
        // Just noted here: it takes effect with `Connected`, and until then the time limit for
        // opening runs on.
        _pingTime = milliseconds(packet.silenceMilliseconds);
        return _Send(SocketPacket::ConnectMessage);
      case SocketPacket::Ping:
        // A ping renews the limit of an open connection, but must not prolong its opening or its
        // closing. Events don't renew it.
        if (_isConnected && !_isClosing) _AllowSilence(_pingTime);
        return _Send(SocketPacket::PongMessage);
      case SocketPacket::Connected:
        // Has to come before `_tell` and the early messages are sent: a closing link's writer
        // looks at this flag to decide whether it may say farewell.
        _isConnected = true;
        _AllowSilence(_isClosing ? ClosingTime : _pingTime);
        for (std::string& message : std::exchange(_early, {})) _Send(std::move(message));
        return _tell(std::move(packet));
      case SocketPacket::Event:
        return _tell(std::move(packet));
      case SocketPacket::Acknowledgement:
        // Numbers aren't compared: an acknowledgement lets go of the oldest waiter, which relies
        // on the server answering in order.
        if (!_waiters.empty()) _waiters.pop_front();
        return;
      case SocketPacket::Refused:
      case SocketPacket::Disconnected:
        return _End(std::move(packet));
    }
  }

  void _Send(std::string message) {
    _outgoing.push_back(std::move(message));
    _StartWriting();
  }
  void _StartWriting() {
    // A WebSocket stream allows one write at a time. If a writer is at work, it finds the new
    // message in the queue, or the wish to close once the queue is empty.
    if (!_hasEnded && !std::exchange(_isWriting, true)) _Spawn(_Write());
  }
  // The WebSocket's own farewell ends a connection. At the packet for a disconnect, servers drop the events
  // that have come with it.
  asio::awaitable<void> _Write() {
    // The buffer merely points to the message, so it leaves the queue after it is written. Adding
    // to the end of a deque doesn't move it.
    for (; !_outgoing.empty(); _outgoing.pop_front())
      co_await _stream.async_write(asio::buffer(_outgoing.front()), use_awaitable);
    // Before the connection is accepted there is no farewell, or the early events would be lost.
    // After one, `_isWriting` stays true, so that nothing is written behind it.
    if (_isClosing && _isConnected)
      co_await _stream.async_close(websocket::close_code::normal, use_awaitable);
    else
      _isWriting = false;
  }

  void _AllowSilence(milliseconds time) {
    if (_hasEnded) return;
    // A new time cancels the wait before it, whose handler then gets an error code and does
    // nothing.
    _deadline.expires_after(time);
    _deadline.async_wait([self = shared_from_this()](boost::system::error_code cancelled) {
      if (!cancelled) self->_Fail("the server is silent");
    });
  }
  void _Fail(const std::string& why) { _End({.kind = SocketPacket::Refused, .text = why}); }
  // The first cause counts; later ones, such as the read that fails because the socket was closed
  // here, are ignored. The last packet is told before the waiters go, so that it has arrived when
  // `Wait` returns. Cancelling and closing finish what is under way, and with that the last
  // references to the link go.
  void _End(SocketPacket last) {
    if (std::exchange(_hasEnded, true)) return;
    _tell(std::move(last));
    _waiters.clear();
    _deadline.cancel();
    _resolver.cancel();
    boost::system::error_code ignored;
    _Socket().close(ignored);
  }
  tcp::socket& _Socket() { return _stream.next_layer().next_layer(); }

  const Tell _tell;
  // Must stand before `_stream`, which is constructed with it.
  asio::ssl::context _tls{asio::ssl::context::tls_client};
  tcp::resolver _resolver;
  websocket::stream<asio::ssl::stream<tcp::socket>, false> _stream;
  asio::steady_timer _deadline;
  milliseconds _pingTime{0};
  std::vector<std::string> _early;  // emitted before it was connected
  std::deque<std::string> _outgoing;
  std::deque<Waiter> _waiters;
  uint64_t _lastSync = 0;
  // `_isConnected` means that the socket.io server has accepted, not merely that the WebSocket is
  // open.
  bool _isConnected = false, _isWriting = false, _isClosing = false, _hasEnded = false;
};

}  // namespace

// The thread of all connections, and the way from it to the frame.
class SocketThread {
 public:
  SocketThread() : _run(std::async(std::launch::async, [this] { _context.run(); })) {}
  // Without the work guard `run` returns as soon as the last link is done. If that takes more than
  // two seconds, `stop` cuts off the rest.
  ~SocketThread() {
    _ForEachLink([](Link& link) { link.Close(); });
    _work.reset();
    _run.wait_for(TimeAtTheEnd);
    _context.stop();
    _run.wait();
  }

  uint64_t Open(SocketIO& socket) {
    const uint64_t id = ++_lastId;
    _sockets[id] = &socket;
    const milliseconds timeout(std::stoi(connectTimeout.Get()));
    asio::post(_context, [this, id, timeout, url = socket._url, authorityFile = Http::AuthorityFile()] {
      auto link = std::make_shared<Link>(_context, [this, id](SocketPacket packet) {
        std::scoped_lock hold(_lock);
        _arrivals.emplace_back(id, std::move(packet));
      });
      // Links that are gone leave their entries behind; they are cleared away here, whenever
      // another is opened.
      std::erase_if(_links, [](const auto& old) { return old.second.expired(); });
      _links[id] = link;
      link->Open(url, authorityFile, timeout);
    });
    return id;
  }
  void Emit(uint64_t id, std::string message) {
    _ForLink(id, [message = std::move(message)](Link& link) { link.Emit(message); });
  }
  void Close(uint64_t id) {
    // From here on nothing is told to the socket, though its link may still be sending.
    _sockets.erase(id);
    _ForLink(id, [](Link& link) { link.Close(); });
  }
  bool Wait(double seconds) {
    auto waiter = std::make_shared<std::promise<void>>();
    const std::future<void> done = waiter->get_future();
    // Moved, so that this function holds no waiter itself: the future becomes ready once the order
    // has run and the links have let go of their copies. With no links that is right after the
    // order. It becomes ready by a broken promise, so `get` would throw.
    _ForEachLink([waiter = std::move(waiter)](Link& link) { link.Sync(waiter); });
    return done.wait_for(std::chrono::duration<double>(seconds)) == std::future_status::ready;
  }

  void Deliver() {
    std::unique_lock hold(_lock);
    // Taken out in one go, so that handlers run without the lock and the other thread can go on
    // adding.
    const auto arrivals = std::exchange(_arrivals, {});
    hold.unlock();
    for (const auto& [id, packet] : arrivals) {
      try {
        // Looked up anew for each packet, as the handler before may have closed or destroyed this
        // socket.
        if (auto socket = _sockets.find(id); socket != _sockets.end()) socket->second->_Hear(packet);
      } catch (...) {
        ReportError({});
      }
    }
  }

 private:
  void _ForLink(uint64_t id, std::function<void(Link&)> order) {
    asio::post(_context, [this, id, order = std::move(order)] {
      const auto found = _links.find(id);
      if (auto link = found != _links.end() ? found->second.lock() : nullptr) order(*link);
    });
  }
  void _ForEachLink(std::function<void(Link&)> order) {
    asio::post(_context, [this, order = std::move(order)] {
      for (const auto& entry : _links)
        if (auto link = entry.second.lock()) order(*link);
    });
  }

  // Of the main thread.
  uint64_t _lastId = 0;
  // The pointers stay valid because a socket's destructor disconnects it, which removes its entry.
  std::map<uint64_t, SocketIO*> _sockets;

  std::mutex _lock;
  std::vector<std::pair<uint64_t, SocketPacket>> _arrivals;

  // Of its own thread.
  std::map<uint64_t, std::weak_ptr<Link>> _links;
  asio::io_context _context;
  // Keeps `run` from returning while there is no connection.
  asio::executor_work_guard<asio::io_context::executor_type> _work{_context.get_executor()};
  // Stands last, as its thread uses the members above from the moment it starts.
  std::future<void> _run;
};

namespace {

Global<SocketThread> thread;

FrameStep deliver(Phase::Arrivals, [] {
  if (thread.Exists()) thread->Deliver();
});

}  // namespace

void SocketIO::Connect() {
  if (_state != State::Closed) return;
  _link = thread->Open(*this);
  _state = State::Opening;
}

void SocketIO::Disconnect() {
  if (_link && thread.Exists()) thread->Close(_link);
  _link = 0;
  _state = State::Closed;
}

void SocketIO::Clear() {
  Disconnect();
  _handlers.clear();
  onDisconnect = nullptr;
  onError = nullptr;
}

void SocketIO::Emit(const std::string& event, const Arguments& arguments) {
  if (_link) thread->Emit(_link, SocketPacket::WriteEvent(event, arguments));
}

bool SocketIO::Wait(double seconds) {
  return !thread.Exists() || thread->Wait(seconds);
}

// A handler may destroy the socket.
void SocketIO::_Hear(const SocketPacket& packet) {
  if (packet.kind == SocketPacket::Connected) {
    _state = State::Open;
  } else if (packet.kind == SocketPacket::Event) {
    if (auto handler = _handlers.find(packet.text); handler != _handlers.end())
      handler->second(packet.arguments);
  } else {
    // Comes before the handlers, so that they find the socket closed and may connect it again.
    // After a handler's call no member may be touched.
    Disconnect();
    if (packet.kind == SocketPacket::Disconnected)
      onDisconnect();
    else
      onError(packet.text);
  }
}

}  // namespace engine
