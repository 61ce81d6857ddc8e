/*
 * Runs the chat's connections on one thread, which alone touches the map of connections and their
 * state, so there are no locks. `Admit` puts each new socket into a `Connection`, whose coroutine
 * `_Run` does the handshakes and then reads packets until the socket fails. `_Receive` hands
 * events to the hearer, who answers with `Emit` and `Disconnect` on the same thread. However a
 * connection ends, the end of its coroutine takes it out of the map and tells the hearer.
 */
#include "chat/SocketServer.h"

#include <algorithm>
#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/http/empty_body.hpp>
#include <boost/beast/http/read.hpp>
#include <boost/beast/websocket/ssl.hpp>
#include <boost/beast/websocket/stream.hpp>
#include <deque>
#include <future>
#include <map>
#include <stdexcept>
#include <thread>
#include <utility>

#include "network/Accept.h"
#include "network/Rota.h"

namespace services {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
using asio::use_awaitable;
using asio::ip::tcp;
using boost::system::error_code;
using std::chrono::milliseconds;

constexpr size_t longestMessage = 8 << 10;
constexpr size_t longestQueue = 4 << 20;  // in bytes: who reads no faster is dropped
// The time for TLS, the upgrade and the client's "40" together, and again for the last messages of
// a connection that is being closed.
constexpr milliseconds greetingTime(20'000);

using Message = std::shared_ptr<const std::string>;  // a guild's members share one

bool IsSocketTarget(std::string_view target) {
  constexpr std::string_view path = "/socket.io/?";
  if (!target.starts_with(path)) return false;
  const std::vector<std::string> query = Split(target.substr(path.size()), '&');
  // Whole items are compared, in any order, so "EIO=40" doesn't count.
  return std::ranges::count(query, "EIO=4") > 0 && std::ranges::count(query, "transport=websocket") > 0;
}

}  // namespace

// Called by the stream above it.
template <class Handler>
void async_teardown(beast::role_type role, InTurn<tcp::socket>& socket, Handler&& handler) {
  // The cast picks Beast's own teardown for a plain TCP socket.
  beast::websocket::async_teardown(role, static_cast<tcp::socket&>(socket), std::forward<Handler>(handler));
}

// The order of the fields matters: the rota and the acceptor are built from `context`, and the
// connections, which use all of these, are destroyed first.
struct SocketServer::Parts {
  Parts(const Listener& listener, const Settings& allSettings, Guests& all)
      : settings(allSettings),
        guests(all),
        address("https://" + listener.address),
        acceptor(context, tcp::v4(), listener.socket) {}
  void Admit(tcp::socket socket);

  const Settings& settings;
  Guests& guests;
  const std::string address;
  std::string fault;
  Hearer hearer;
  asio::io_context context{1};
  Rota rota{context};
  asio::ssl::context tls{asio::ssl::context::tls_server};
  tcp::acceptor acceptor;
  Id lastId = 0;
  std::map<Id, std::shared_ptr<Connection>> connections;  // until each has stopped reading
};

class SocketServer::Connection : public std::enable_shared_from_this<Connection> {
 public:
  // Fields are initialized as they are declared, `_stream` before `_place`. So `place` is still
  // there when the stream asks it for the guest; afterwards it has been moved away and only
  // `_place` can be asked.
  Connection(Parts& server, Id id, tcp::socket socket, std::unique_ptr<Guests::Place> place)
      : _server(server),
        _id(id),
        _stream(InTurn(std::move(socket), server.rota, place->Guest()), server.tls),
        _timer(server.context),
        _place(std::move(place)),
        _guest(_place->Guest()) {}

  void Start() {
    _After(greetingTime, &Connection::Cut);
    // Holding `self` keeps the connection alive as long as its coroutine runs. A return and an
    // exception both end here. By the time of `onClosed` the id is out of the map, and `Emit` to
    // it would throw.
    asio::co_spawn(_server.context, _Run(), [self = shared_from_this()](const std::exception_ptr&) {
      self->Cut();
      self->_server.connections.erase(self->_id);
      self->_server.hearer.onClosed(self->_id);
    });
  }

  void Send(Message message) {
    // After `Cut` there is no `_place`, and this return keeps the code below from using it.
    if (_isLeaving || _IsStalled()) return;
    _queuedBytes += message->size();
    if (_queuedBytes > longestQueue || !_place->Holds(_queuedBytes)) return Cut();
    _queue.push_back(std::move(message));
    // Only one write may run on a stream at a time. The first message starts it, and those that
    // come meanwhile are taken up by `_Write` itself.
    if (_queue.size() == 1) _Write();
  }
  void Prove() const {
    if (_place) _place->Prove();
  }
  void Disconnect() {
    // This has to come before `_isLeaving`, or `Send` would drop it. Once the queue is empty
    // `_Write` closes the stream; the timer cuts whoever doesn't read that far.
    _Send("41");
    _isLeaving = true;
    _After(greetingTime, &Connection::Cut);
  }
  void Cut() {
    _isLeaving = true;
    _timer.cancel();
    _place.reset();
    error_code ignored;
    // Closing the socket makes the pending read fail, which ends `_Run`. The map stays as it is
    // here, so callers may cut while they go through it. A second cut does no harm.
    beast::get_lowest_layer(_stream).close(ignored);
  }

 private:
  asio::awaitable<void> _Run() {
    beast::get_lowest_layer(_stream).set_option(tcp::no_delay(true));
    co_await _stream.next_layer().async_handshake(asio::ssl::stream_base::server, use_awaitable);
    beast::flat_buffer buffer;
    beast::http::request<beast::http::empty_body> request;
    co_await beast::http::async_read(_stream.next_layer(), buffer, request, use_awaitable);
    if (!IsSocketTarget(request.target())) co_return;
    co_await _stream.async_accept(request, use_awaitable);
    _stream.read_message_max(longestMessage);
    _stream.auto_fragment(false);
    _Open();

    while (true) {
      buffer.clear();
      co_await _stream.async_read(buffer, use_awaitable);
      const auto packet = Packet::Read({static_cast<const char*>(buffer.data().data()), buffer.size()});
      // Only events wait for the guest's turn; pongs are taken at once. The connection may have
      // been cut during the wait, so its state is checked after it.
      if (packet && packet->kind == Packet::Event) co_await _server.rota.TurnOf(_guest);
      if (packet && _stream.got_text() && !_isLeaving && !_IsStalled()) _Receive(*packet);
    }
  }

  void _Open() {
    _pingInterval = milliseconds(_server.settings.Number("chat.pingInterval"));
    _pingTimeout = milliseconds(_server.settings.Number("chat.pingTimeout"));
    _Send(R"(0{"sid":")" + std::to_string(_id) + R"(","upgrades":[],"pingInterval":)" +
          std::to_string(_pingInterval.count()) + R"(,"pingTimeout":)" +
          std::to_string(_pingTimeout.count()) + R"(,"maxPayload":)" + std::to_string(longestMessage) + "}");
  }

  void _Receive(const Packet& packet) {
    // Other namespaces get an answer only when they try to connect: "40/a," gives
    // `44/a,{"message":"Invalid namespace"}`.
    if (packet.space != "/") {
      if (packet.kind == Packet::Connect) _Send("44" + packet.space + R"(,{"message":"Invalid namespace"})");
      return;
    }
    if (packet.kind == Packet::Disconnect) return Cut();
    // A second "40" changes nothing. Before the first one, pongs and events are ignored and the
    // timer of `Start` keeps running.
    if (packet.kind == Packet::Connect && !std::exchange(_isConnected, true)) {
      _Send(R"(40{"sid":")" + std::to_string(_id) + R"("})");
      _After(_pingInterval, &Connection::_Ping);
    }
    if (!_isConnected) return;
    if (packet.kind == Packet::Pong) _After(_pingInterval, &Connection::_Ping);
    if (packet.kind != Packet::Event) return;
    // The hearer runs to his end before the acknowledgement. If he throws, the coroutine ends and
    // with it the connection; if he disconnects the client, `Send` drops the acknowledgement.
    _server.hearer.onEvent(_id, packet);
    if (!packet.id.empty()) _Send("43" + packet.id + "[]");
  }

  void _Ping() {
    _Send("2");
    _After(_pingTimeout, &Connection::Cut);
  }

  // In place of what was to come.
  void _After(milliseconds time, void (Connection::*step)()) {
    _timer.expires_after(time);
    // A new time cancels the old wait, but not a handler that is already due. Its number tells: if
    // wait 5 was to cut and a pong has begun wait 6, the handler of 5 does nothing.
    _timer.async_wait([self = weak_from_this(), step, number = ++_waits](error_code cancelled) {
      const auto connection = self.lock();
      if (!cancelled && connection && connection->_waits == number) (*connection.*step)();
    });
  }

  void _Send(std::string message) { Send(std::make_shared<std::string>(std::move(message))); }
  void _Write() {
    // The message stays at the front until it is written, as the buffer only points to its bytes.
    _stream.async_write(asio::buffer(*_queue.front()), [self = shared_from_this()](error_code error, size_t) {
      if (error) return self->Cut();
      self->_queuedBytes -= self->_queue.front()->size();
      self->_queue.pop_front();
      if (!self->_queue.empty())
        self->_Write();
      else if (self->_isLeaving)
        self->_stream.async_close(beast::websocket::close_code::normal, [self](error_code) {});
    });
  }
  bool _IsStalled() const { return _server.fault == "stall"; }

  Parts& _server;
  const Id _id;
  beast::websocket::stream<asio::ssl::stream<InTurn<tcp::socket>>, false> _stream;
  asio::steady_timer _timer;
  std::unique_ptr<Guests::Place> _place;  // none once it is cut
  const std::string _guest;               // see `Guests::Place`
  uint64_t _waits = 0;
  milliseconds _pingInterval{0}, _pingTimeout{0};
  std::deque<Message> _queue;  // the first one is being written
  size_t _queuedBytes = 0;
  bool _isConnected = false, _isLeaving = false;
};

void SocketServer::Parts::Admit(tcp::socket socket) {
  auto place = guests.Admit(socket.native_handle());
  // On return the socket is destroyed and thereby closed.
  if (!place || fault == "drop") return;
  const Id id = ++lastId;
  connections[id] = std::make_shared<Connection>(*this, id, std::move(socket), std::move(place));
  connections[id]->Start();
}

SocketServer::SocketServer(const Listener& listener, const Identity& identity, const Settings& settings,
                           Guests& guests)
    : _parts(std::make_unique<Parts>(listener, settings, guests)) {
  UseIdentity(_parts->tls.native_handle(), identity);
}

SocketServer::~SocketServer() = default;

std::string SocketServer::Address() const {
  return _parts->address;
}

void SocketServer::Start(Hearer hearer) {
  // The hearer is set before the thread starts, so it needs no lock.
  _parts->hearer = std::move(hearer);
  const auto admit = [this](tcp::socket socket) { _parts->Admit(std::move(socket)); };
  asio::co_spawn(_parts->context, Accept(_parts->acceptor, admit), asio::detached);
  std::thread([this] { _parts->context.run(); }).detach();
}

void SocketServer::Emit(const std::vector<Id>& connections, const std::string& event,
                        const std::string& argument) {
  const auto message = std::make_shared<std::string>("42[\"" + event + "\"," + argument + "]");
  for (const Id id : connections) {
    // An id must still be in the map, else `at` throws.
    _parts->connections.at(id)->Prove();  // only who has logged in is told anything
    _parts->connections.at(id)->Send(message);
  }
}

void SocketServer::Disconnect(Id connection) {
  _parts->connections.at(connection)->Disconnect();
}

void SocketServer::SetFault(const std::string& fault) {
  if (!fault.empty() && fault != "drop" && fault != "stall")
    throw std::runtime_error("there is no such fault");
  std::promise<void> done;
  // The faults are changed on the server's thread, and the caller waits for it. So this can't be
  // called from that thread, and before `Start` it would wait until someone starts it.
  asio::post(_parts->context, [&] {
    if (fault == "drop" || _parts->fault == "stall")
      for (const auto& [id, connection] : _parts->connections) connection->Cut();
    _parts->fault = fault;
    done.set_value();
  });
  done.get_future().wait();
}

}  // namespace services
