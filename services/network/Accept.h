#pragma once

#include <boost/asio/ip/tcp.hpp>
#include <boost/asio/redirect_error.hpp>
#include <boost/asio/steady_timer.hpp>
#include <boost/asio/use_awaitable.hpp>

namespace services {

// Hands over whoever knocks, without end. All who wait come in together: one at a time, between the steps of
// all other connections, a newcomer to a busy server would wait for seconds.
template <class Take>
boost::asio::awaitable<void> Accept(boost::asio::ip::tcp::acceptor& acceptor, Take take) {
  using namespace boost::asio;
  constexpr int atOnce = 64;
  constexpr std::chrono::milliseconds pauseAfterAnError(100);
  acceptor.non_blocking(true);
  while (true) {
    boost::system::error_code error;
    co_await acceptor.async_wait(acceptor.wait_read, redirect_error(use_awaitable, error));
    for (int i = 0; i < atOnce && !error; ++i) {
      ip::tcp::socket socket(acceptor.get_executor());
      acceptor.accept(socket, error);
      if (!error) take(std::move(socket));
    }
    if (!error || error == error::would_block) continue;
    steady_timer pause(acceptor.get_executor(), pauseAfterAnError);
    co_await pause.async_wait(use_awaitable);
  }
}

}  // namespace services
