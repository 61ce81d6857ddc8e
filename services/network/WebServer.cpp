/*
 * Serves HTTP, with or without TLS, by one coroutine for each connection, all on the single thread
 * that runs `context`. Admit gives a new socket its place and starts Serve, which repeats ServeOne
 * until a request or an error ends the connection. ServeOne reads a request within limits of size
 * and time, has it answered in a lane on a thread pool and sends the reply. Connections, rota and
 * lane counters have no locks because only that one thread touches them; the answer function runs
 * on the pools and has to bear calls from several threads at once.
 */
#include "network/WebServer.h"

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/detached.hpp>
#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/ssl.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/strand.hpp>
#include <boost/asio/thread_pool.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <boost/beast/core/flat_buffer.hpp>
#include <boost/beast/core/tcp_stream.hpp>
#include <boost/beast/http/parser.hpp>
#include <boost/beast/http/read.hpp>
#include <boost/beast/http/serializer.hpp>
#include <boost/beast/http/span_body.hpp>
#include <boost/beast/http/string_body.hpp>
#include <boost/beast/http/write.hpp>
#include <boost/beast/ssl/ssl_stream.hpp>
#include <charconv>
#include <map>
#include <thread>

#include "core/Log.h"
#include "network/Accept.h"
#include "network/Rota.h"

namespace services {
namespace {

namespace asio = boost::asio;
namespace beast = boost::beast;
namespace http = boost::beast::http;
using asio::use_awaitable;
using asio::ip::tcp;
using boost::system::error_code;
using std::chrono::seconds;

constexpr size_t longestHead = 16 << 10, longestBody = 1 << 20;
constexpr seconds headTime(10), idleTime(30), bodyTime(60), writeTime(60);
constexpr size_t lanesOfHost = 16, lanesForFiles = 3, lanesForPosts = 1, workersForGuests = 24;

// A name or a value of an address.
std::string Decoded(std::string_view text) {
  std::string plain;
  for (size_t i = 0; i < text.size(); ++i) {
    unsigned byte = 0;
    const char* digits = text.data() + i + 1;
    // Both digits have to be there and be hexadecimal, or the "%" stays as it is: "a%20b+c"
    // becomes "a b c", while "100%" and "%4G" don't change.
    const bool isCoded = text[i] == '%' && i + 2 < text.size() &&
                         std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2;
    plain += isCoded ? static_cast<char>(byte) : text[i] == '+' ? ' ' : text[i];
    if (isCoded) i += 2;
  }
  return plain;
}

WebRequest ReadRequest(http::request<http::string_body> message, const std::string& guest) {
  const std::string_view target(message.target().data(), message.target().size());
  const size_t mark = std::min(target.find('?'), target.size());
  WebRequest request{.isPost = message.method() == http::verb::post,
                     .path = Decoded(target.substr(0, mark)),
                     .guest = guest};
  // Splitting comes before decoding, so a coded separator belongs to its name or value: "a%26b=1"
  // is one pair, named "a&b". The calls of min keep substr within the text where "?" or "=" is
  // missing.
  for (const std::string& pair : Split(target.substr(std::min(mark + 1, target.size())), '&')) {
    const size_t sign = std::min(pair.find('='), pair.size());
    request.query.Add(Decoded(std::string_view(pair).substr(0, sign)),
                      Decoded(std::string_view(pair).substr(std::min(sign + 1, pair.size()))));
  }
  request.body = std::move(message.body());
  return request;
}

// Requests of one address, of which each lane answers one at a time.
class Lanes {
 public:
  Lanes(asio::thread_pool& pool, size_t count) {
    while (_lanes.size() < count) _lanes.push_back({asio::make_strand(pool), 0});
  }

  // For a connection of this context.
  asio::awaitable<WebReply> Answer(asio::io_context& context, const WebServer::Answer& answer,
                                   const WebRequest& request) {
    // The lane with the fewest requests, the first of them if several are equal: with 2, 0 and 1
    // waiting, the second.
    Lane& lane = *std::ranges::min_element(_lanes, {}, &Lane::waiting);
    ++lane.waiting;
    WebReply reply;
    // This timer never runs out; cancelling it is the signal that wakes the coroutine. The cancel
    // is posted to the context because a timer mustn't be used from two threads, and because it
    // then can't run before the wait below has begun. Until it comes, the coroutine's frame keeps
    // alive what the worker uses by reference.
    asio::steady_timer isAnswered(context, asio::steady_timer::time_point::max());
    asio::post(lane.strand, [&] {
      try {
        reply = answer(request);
      } catch (const std::exception& error) {
        Log(request.path + " failed: " + error.what(), request.guest);
        reply = {.status = 500};
      }
      asio::post(context, [&] { isAnswered.cancel(); });
    });
    error_code ignored;
    co_await isAnswered.async_wait(asio::redirect_error(use_awaitable, ignored));
    --lane.waiting;
    co_return reply;
  }

 private:
  struct Lane {
    asio::strand<asio::thread_pool::executor_type> strand;
    // Counts the request that is being answered, too.
    size_t waiting;
  };
  std::vector<Lane> _lanes;
};

}  // namespace

struct WebServer::Parts {
  Parts(const Listener& listener, Guests& all) : guests(all), acceptor(context, tcp::v4(), listener.socket) {}

  void Admit(tcp::socket socket);
  template <class Stream>
  asio::awaitable<void> Serve(Stream stream, std::unique_ptr<Guests::Place> place);
  template <class Stream>
  asio::awaitable<bool> ServeOne(Stream& stream, beast::flat_buffer& buffer, Guests::Place& place);
  template <class Stream>
  asio::awaitable<bool> Send(Stream& stream, const WebReply& reply, bool keepsAlive,
                             bool isOnlyHead = false) const;
  // What a guest posts may take long: it has one worker at most, and his files don't wait for it.
  Lanes& LanesOf(const WebRequest& request) {
    // Requests without a guest have threads of their own, so that guests who fill `guestPool`
    // don't hold them up.
    if (request.guest.empty()) return ownLanes;
    // A guest's posts are thus answered one after another, and he occupies at most 4 of the 24
    // threads, 3 of them for files.
    const size_t count = request.isPost ? lanesForPosts : lanesForFiles;
    return lanes.try_emplace({request.guest, request.isPost}, guestPool, count).first->second;
  }

  Guests& guests;
  Answer answer;
  asio::io_context context{1};
  Rota rota{context};
  asio::thread_pool ownPool{lanesOfHost}, guestPool{workersForGuests};
  Lanes ownLanes{ownPool, lanesOfHost};
  // A map, since its elements stay where they are when others are added: a coroutine holds on to
  // its Lanes while it waits for an answer.
  std::map<std::pair<std::string, bool>, Lanes> lanes;  // by guest, and whether he posts
  std::optional<asio::ssl::context> tls;
  tcp::acceptor acceptor;
};

void WebServer::Parts::Admit(tcp::socket socket) {
  auto place = guests.Admit(socket.native_handle());
  // The socket closes itself on return.
  if (!place) return;
  error_code ignored;
  socket.set_option(tcp::no_delay(true), ignored);
  beast::tcp_stream stream(std::move(socket));
  if (!tls) return asio::co_spawn(context, Serve(std::move(stream), std::move(place)), asio::detached);
  // It lies beneath the TLS stream, so the handshake's reads wait for their turn as well.
  InTurn polite(std::move(stream), rota, place->Guest());
  asio::co_spawn(context,
                 Serve(beast::ssl_stream<decltype(polite)>(std::move(polite), *tls), std::move(place)),
                 asio::detached);
}

// Until the client leaves or breaks a rule.
template <class Stream>
asio::awaitable<void> WebServer::Parts::Serve(Stream stream, std::unique_ptr<Guests::Place> place) {
  auto& connection = beast::get_lowest_layer(stream);
  try {
    // One deadline for the handshake and the first head together. Later heads have `idleTime`,
    // which includes the wait for them.
    connection.expires_after(headTime);
    if constexpr (!std::is_same_v<Stream, beast::tcp_stream>)
      co_await stream.async_handshake(asio::ssl::stream_base::server, use_awaitable);
    // Outlives the single request, as a read may already have brought the beginning of the next
    // one.
    beast::flat_buffer buffer(longestHead + longestBody);
    while (co_await ServeOne(stream, buffer, *place)) connection.expires_after(idleTime);
  } catch (const boost::system::system_error&) {  // the connection has ended
  }
  // Given up before the stream is destroyed, and with it the socket for whose descriptor the place
  // was granted.
  place.reset();
}

template <class Stream>
asio::awaitable<bool> WebServer::Parts::ServeOne(Stream& stream, beast::flat_buffer& buffer,
                                                 Guests::Place& place) {
  auto& connection = beast::get_lowest_layer(stream);
  http::request_parser<http::string_body> parser;
  parser.header_limit(longestHead);
  parser.body_limit(longestBody);
  error_code error;
  co_await http::async_read_header(stream, buffer, parser, asio::redirect_error(use_awaitable, error));
  if (error == http::error::header_limit) co_return co_await Send(stream, {.status = 431}, false);
  // Comes with the head already if the announced length is above the limit. These early replies
  // end the connection, because a body left unread would be taken for the next request.
  if (error == http::error::body_limit) co_return co_await Send(stream, {.status = 413}, false);
  if (error) co_return false;
  // A chunked body doesn't say its length beforehand, which the place has to be asked for below.
  if (parser.chunked()) co_return co_await Send(stream, {.status = 411}, false);
  const http::verb method = parser.get().method();
  if (method != http::verb::get && method != http::verb::head && method != http::verb::post)
    co_return co_await Send(stream, {.status = 405}, false);
  place.Prove();

  // What it announces is its guest's before it has come.
  if (!place.Holds(parser.content_length().value_or(0)))
    co_return co_await Send(stream, {.status = 503}, false);
  connection.expires_after(bodyTime);
  co_await http::async_read(stream, buffer, parser, use_awaitable);
  // Asked before release() moves the message out of the parser.
  const bool keepsAlive = parser.keep_alive();
  const WebRequest request = ReadRequest(parser.release(), place.Guest());
  // The time that the server takes for its answer isn't charged to the client.
  connection.expires_never();
  const WebReply reply = co_await LanesOf(request).Answer(context, answer, request);
  // If reading the body throws instead, Serve gives up the whole place.
  place.Holds(0);
  if (reply.delay.count() > 0) {
    asio::steady_timer pause(context, reply.delay);
    co_await pause.async_wait(use_awaitable);
  }
  co_return co_await Send(stream, reply, keepsAlive, method == http::verb::head);
}

// Returns whether the connection goes on.
template <class Stream>
asio::awaitable<bool> WebServer::Parts::Send(Stream& stream, const WebReply& reply, bool keepsAlive,
                                             bool isOnlyHead) const {
  const std::string_view bytes = reply.bytes ? std::string_view(*reply.bytes) : std::string_view();
  http::response<http::span_body<const char>> message(static_cast<http::status>(reply.status), 11);
  message.keep_alive(keepsAlive);
  if (!reply.type.empty()) message.set(http::field::content_type, reply.type);
  // A dropped reply promises at least one byte that never comes, so that the client notices the
  // break even if there was nothing to send.
  message.content_length(reply.isDropped ? std::max<size_t>(1, bytes.size()) : bytes.size());
  // Only a view: the caller's reply has to live until the last byte is written.
  message.body() = {bytes.data(), bytes.size()};
  http::response_serializer<http::span_body<const char>> serializer(message);
  auto& connection = beast::get_lowest_layer(stream);
  if (reply.isDropped || isOnlyHead) {
    connection.expires_after(writeTime);
    co_await http::async_write_header(stream, serializer, use_awaitable);
    co_return keepsAlive && !reply.isDropped;
  }
  while (!serializer.is_done()) {
    // The deadline is renewed for each piece, so a big file may take longer than `writeTime` as
    // long as it gets on.
    connection.expires_after(writeTime);
    co_await http::async_write_some(stream, serializer, use_awaitable);
  }
  co_return keepsAlive;
}

WebServer::WebServer(const Listener& listener, const Identity* identity, Guests& guests)
    : _parts(std::make_unique<Parts>(listener, guests)) {
  // `tls` stays empty then, by which Admit knows to serve in the clear.
  if (!identity) return;
  _parts->tls.emplace(asio::ssl::context::tls_server);
  UseIdentity(_parts->tls->native_handle(), *identity);
}

WebServer::~WebServer() = default;

void WebServer::Start(Answer answer) {
  _parts->answer = std::move(answer);
  const auto admit = [this](tcp::socket socket) { _parts->Admit(std::move(socket)); };
  // Spawned before the thread starts, as run() returns at once when it has nothing to do.
  asio::co_spawn(_parts->context, Accept(_parts->acceptor, admit), asio::detached);
  // The thread goes on using `_parts`, so the server has to live as long as the process.
  std::thread([this] { _parts->context.run(); }).detach();
}

}  // namespace services
