#pragma once

#include <condition_variable>
#include <cstdint>
#include <mutex>

namespace services {

// A mutex that lets everybody in in the order in which they came, however often somebody comes.
class Turns {
 public:
  void lock() {
    std::unique_lock hold(_mutex);
    const uint64_t number = _next++;
    _changed.wait(hold, [&] { return number == _now; });
  }
  void unlock() {
    {
      const std::lock_guard hold(_mutex);
      ++_now;
    }
    _changed.notify_all();
  }

 private:
  std::mutex _mutex;
  std::condition_variable _changed;
  uint64_t _next = 0, _now = 0;
};

}  // namespace services
