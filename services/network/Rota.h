#pragma once

#include <boost/asio/co_spawn.hpp>
#include <boost/asio/io_context.hpp>
#include <boost/asio/post.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>
#include <deque>
#include <map>
#include <string>
#include <utility>

namespace services {

// Lets one of those who wait go on, of each address in turn, so that nobody who wants much keeps the others
// waiting. Between two of them, everything else has its turn.
class Rota {
 public:
  explicit Rota(boost::asio::io_context& context) : _context(context) {}

  boost::asio::awaitable<void> TurnOf(const std::string& guest) {
    boost::asio::steady_timer turn(_context, boost::asio::steady_timer::time_point::max());
    _waiting[guest].push_back(&turn);
    if (!std::exchange(_isMoving, true)) _MoveOn();
    boost::system::error_code hasCome;
    co_await turn.async_wait(boost::asio::redirect_error(boost::asio::use_awaitable, hasCome));
  }

 private:
  void _MoveOn() {
    boost::asio::post(_context, [this] {
      _isMoving = !_waiting.empty();
      if (!_isMoving) return;
      auto next = _waiting.upper_bound(_last);
      if (next == _waiting.end()) next = _waiting.begin();
      _last = next->first;
      next->second.front()->cancel();
      next->second.pop_front();
      if (next->second.empty()) _waiting.erase(next);
      _MoveOn();
    });
  }

  boost::asio::io_context& _context;
  std::map<std::string, std::deque<boost::asio::steady_timer*>> _waiting;  // by address
  std::string _last;
  bool _isMoving = false;
};

// A socket beneath TLS. What it has read is looked at when it's the turn of its address: a greeting costs the
// server more than the guest.
template <class Socket>
class InTurn : public Socket {
 public:
  InTurn(Socket socket, Rota& rota, std::string guest)
      : Socket(std::move(socket)), _rota(rota), _guest(std::move(guest)) {}

  template <class Buffers, class Handler>
  void async_read_some(const Buffers& buffers, Handler handler) {
    Socket::async_read_some(buffers, [this, handler = std::move(handler)](auto error, size_t size) mutable {
      if (size == 0) return handler(error, size);
      boost::asio::co_spawn(
          this->get_executor(), _rota.TurnOf(_guest),
          [handler = std::move(handler), error, size](auto&&) mutable { handler(error, size); });
    });
  }

 private:
  Rota& _rota;
  std::string _guest;
};

}  // namespace services
