/*
 * Runs each connection to the relay on a thread of its own, so that bytes and pings keep flowing
 * while a frame is slow. The frame's side appends framed bytes to an outgoing buffer and rings an
 * eventfd; the thread wakes from its poll, reads the socket, cuts the stream into messages and
 * writes what waits. Service collects those messages, and Next hands them out one by one. The
 * state that both sides share lies behind the line's lock. Once the thread has stored a cause for
 * its end, further changes are ignored.
 */
#include "engine/relay/RelayLink.h"

#include <poll.h>
#include <sys/eventfd.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <csignal>
#include <cstring>
#include <mutex>
#include <thread>

#include "engine/objects/Global.h"
#include "engine/platform/Http.h"
#include "engine/platform/Settings.h"
#include "engine/platform/TlsSocket.h"
#include "engine/relay/RelayMessages.h"
#include "engine/scene/Time.h"

namespace engine::Relay {
namespace {

using namespace std::chrono_literals;
using MachineTime = std::chrono::steady_clock;

const Setting address("relay-address", "", "HOST:PORT of the relay over which players fight together");

constexpr size_t MessageLimit = 1 << 20, QueueLimit = 8 << 20;
constexpr double PingInterval = 1;  // seconds
constexpr auto LongFrame = 1500ms, Lingering = 3000ms;

}  // namespace

// The thread behind a link. It keeps the link alive while a frame takes long.
class Line {
 public:
  // The address and the authority file are looked up here, on the creating thread; the new one
  // works on its own copies.
  Line() : _thread([this, to = address.Get(), trusted = Http::AuthorityFile()] { _Run(to, trusted); }) {}
  // Aborting skips the lingering of a normal close. The join must come before the bell is closed,
  // since the thread polls it until its last round.
  ~Line() {
    _Change([this] { _isAborted = true; });
    _thread.join();
    close(_bell);
  }

  void Send(const std::string& frame) {
    _Change([&] {
      _outgoing += frame;
      // More than 8 MiB of unsent bytes ends the line instead of letting the buffer grow. The
      // cause is then `Closed`.
      if (_outgoing.size() > QueueLimit) _isAborted = true;
    });
  }
  void Ping() {
    _Change([this] { _Ping(); });
  }
  void Close() {
    _Change([this] { _closedAt = MachineTime::now(); });
  }
  size_t Unsent() {
    std::scoped_lock hold(_lock);
    return _outgoing.size();
  }
  // Gives why it has ended, if it has.
  std::optional<Cause> Fetch(std::deque<std::string>* messages, bool* hasHeard) {
    std::scoped_lock hold(_lock);
    std::ranges::move(_incoming, std::back_inserter(*messages));
    _incoming.clear();
    _incomingBytes = 0;
    *hasHeard = std::exchange(_hasHeard, false);
    return _end;
  }
  bool HasEnded() {
    std::scoped_lock hold(_lock);
    return _end.has_value();
  }

  // From now on the machine's clock has no say.
  bool Wait(double seconds) {
    // The request queues behind everything sent before it. What the relay sent ahead of its answer
    // is already in `_incoming` when `_isSynced` turns true. A closing line asks nothing more and
    // is only waited for until it ends.
    _Change([this] {
      _isStepped = true;
      _isSynced = false;
      if (!_closedAt) _outgoing += Writer(ToRelay::Sync).Framed();
    });
    std::unique_lock hold(_lock);
    return _changed.wait_for(hold, std::chrono::duration<double>(seconds),
                             [this] { return _isSynced || _end; });
  }

 private:
  template <class Change>
  void _Change(Change change) {
    {
      std::scoped_lock hold(_lock);
      if (_end) return;
      change();
    }
    // Rung after the lock is released, so that the woken thread need not wait for it. A ring
    // between the thread's write and its poll is not lost: the counter stays up and the poll
    // returns at once.
    eventfd_write(_bell, 1);
  }

  void _Ping() {
    _outgoing += Writer(ToRelay::Ping).Framed();
    _lastPing = MachineTime::now();
  }

  void _Run(const std::string& to, const std::string& trusted) {
    sigset_t brokenPipe;
    sigemptyset(&brokenPipe);
    sigaddset(&brokenPipe, SIGPIPE);
    // Writing to a connection that the other side has closed raises SIGPIPE, which would end the
    // whole process. The mask holds for this thread alone.
    pthread_sigmask(SIG_BLOCK, &brokenPipe, nullptr);

    const Cause cause = _Serve(to, trusted);
    {
      std::scoped_lock hold(_lock);
      _end = cause;
    }
    _changed.notify_all();
  }

  Cause _Serve(const std::string& to, const std::string& trusted) {
    TlsSocket socket(to, trusted);
    std::string unread;
    while (true) {
      const bool isOpen = socket.Read(&unread, MessageLimit);
      // Messages that came together with the end of the connection are taken before that end is
      // reported.
      if (!_TakeMessages(&unread)) return Cause::BadMessage;
      if (!isOpen) return socket.WasEstablished() ? Cause::Closed : Cause::Unreachable;
      if (!_Write(socket)) return Cause::Closed;

      pollfd watched[] = {{socket.Handle(), socket.Awaited(), 0}, {_bell, POLLIN, 0}};
      // The timeout lets `_Write` check its time limits even when neither the socket nor the bell
      // stirs.
      poll(watched, 2, 250);
      eventfd_t rings = 0;
      // Resets the bell, as otherwise each later poll would return at once. It does not block when
      // nobody has rung.
      eventfd_read(_bell, &rings);
    }
  }

  // False when it is time to end.
  bool _Write(TlsSocket& socket) {
    std::scoped_lock hold(_lock);
    const auto now = MachineTime::now();
    // Steps in when the frame has not pinged for more than 1.5 seconds. The lock is already held
    // here, so this must be `_Ping`; `Ping` would lock it a second time.
    if (!_isStepped && !_closedAt && now - _lastPing > LongFrame) _Ping();
    socket.Write(&_outgoing);
    if (_closedAt && _outgoing.empty()) socket.EndWriting();  // the relay answers by closing
    // A closing line has 3 seconds to get its bytes out and see the relay close. After a `Wait`
    // that limit is gone.
    const bool hasLingered = _closedAt && !_isStepped && now - *_closedAt > Lingering;
    return !_isAborted && !hasLingered;
  }

  bool _TakeMessages(std::string* unread) {
    std::scoped_lock hold(_lock);
    std::string_view rest = *unread;
    for (uint32_t length = 0; rest.size() >= sizeof length; rest.remove_prefix(sizeof length + length)) {
      std::memcpy(&length, rest.data(), sizeof length);
      // A message needs at least its kind byte, which is read below, so a length of zero is
      // refused as well.
      if (length == 0 || length > MessageLimit) return false;
      // Leaves the length in `rest` too, so that the message is parsed anew once complete. Of 12
      // bytes that begin with a length of 5, the first 9 are used up and 3 stay.
      if (rest.size() < sizeof length + length) break;
      const std::string_view message = rest.substr(sizeof length, length);
      const auto kind = static_cast<FromRelay>(message[0]);
      if (kind == FromRelay::Synced) {
        _isSynced = true;
        _changed.notify_all();
        continue;
      }
      _hasHeard = true;
      if (kind == FromRelay::Pong) continue;
      _incoming.emplace_back(message);
      // Counting the string object too makes a flood of tiny messages reach the limit.
      _incomingBytes += sizeof(std::string) + length;
    }
    unread->erase(0, unread->size() - rest.size());
    return _incomingBytes <= QueueLimit;
  }

  const int _bell = eventfd(0, EFD_NONBLOCK | EFD_CLOEXEC);
  std::mutex _lock;
  std::condition_variable _changed;
  std::string _outgoing;
  std::vector<std::string> _incoming;
  size_t _incomingBytes = 0;
  MachineTime::time_point _lastPing = MachineTime::now();
  std::optional<MachineTime::time_point> _closedAt;
  std::optional<Cause> _end;
  bool _hasHeard = false, _isSynced = false, _isStepped = false, _isAborted = false;
  // Declared last, so that the other members exist before the thread starts to use them.
  std::thread _thread;
};

namespace {

// Also those that are still closing.
Global<std::vector<std::shared_ptr<Line>>> lines;

}  // namespace

Link::Link(const Credentials& credentials, For purpose) : _line(std::make_shared<Line>()) {
  // Drops the list's hold on ended lines. One that a Link still holds stays until that Link is
  // gone.
  std::erase_if(*lines, [](const std::shared_ptr<Line>& line) { return line->HasEnded(); });
  lines->push_back(_line);
  Send(Writer(ToRelay::Hello)
           .Text(credentials.appId)
           .Text(credentials.version)
           .Text(credentials.uid)
           .Text(credentials.session)
           .Byte(static_cast<uint8_t>(purpose)));
}

Link::~Link() {
  // Does not wait. The list still holds the line, which can send its rest.
  _line->Close();
}

void Link::Send(const Writer& message) {
  _line->Send(message.Framed());
}

size_t Link::Unsent() const {
  return _line->Unsent();
}

void Link::Service() {
  bool hasHeard = false;
  _failure = _line->Fetch(&_arrived, &hasHeard);
  // Of a long frame only the beginning counts: its ping may still be on the way.
  const double passed = std::min<double>(Time::RealDelta(), PingInterval);
  // Since a frame adds at most 1 second, it takes at least five calls without a word to reach the
  // limit of 5, however long each frame was.
  _silence = hasHeard ? 0 : _silence + passed;
  if (!_failure && _silence >= SilenceLimit) _failure = Cause::Silence;
  _sincePing += passed;
  if (_sincePing < PingInterval) return;
  _sincePing = 0;
  _line->Ping();
}

std::optional<std::string> Link::Next() {
  if (_arrived.empty()) return std::nullopt;
  std::string message = std::move(_arrived.front());
  _arrived.pop_front();
  return message;
}

std::optional<Cause> Link::Failure() const {
  return _arrived.empty() ? _failure : std::nullopt;
}

// Asks the lines one after the other, closing ones included, and stops at the first that runs out
// of time. Each has the full `seconds`, so two lines can take up to twice as long.
bool Wait(double seconds) {
  return !lines.Exists() ||
         std::ranges::all_of(*lines, [=](const std::shared_ptr<Line>& line) { return line->Wait(seconds); });
}

}  // namespace engine::Relay
