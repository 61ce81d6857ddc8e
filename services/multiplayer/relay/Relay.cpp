/*
 * Carries messages between the sockets and the rooms. `_Poll` reads the sockets, `_TakeMessages`
 * cuts the bytes into messages for a link's inward lane, and `_Release` hands what is due to
 * `_Handle`. Answers go through the outward lane into `unsent`, which `_Flush` writes. `_Pass`
 * marks a link as stirred and `_Settle` works until none is, so whoever stirs links has to settle
 * before he gives up the lock. A greeting takes a detour: its session waits in `_questions` for
 * the second thread, and what the link says meanwhile waits in `unread`.
 */
#include "multiplayer/relay/Relay.h"

#include <poll.h>
#include <sys/epoll.h>

#include <chrono>
#include <csignal>
#include <thread>

#include "core/Log.h"
#include "core/World.h"

namespace services::relay {
namespace {

constexpr int64_t silenceLimit = 5000, tickTime = 50;  // milliseconds
constexpr size_t bytesPerSecond = 1 << 20, queueLimit = 4 << 20;
constexpr size_t readAtOnce = 64 << 10, readOfGuest = 16 << 10;
constexpr size_t strangerLimit = 4 << 10;  // what somebody may say before it is known who he is
constexpr size_t lateSound = 4 << 10;      // what waits behind so much would be heard too late

// In a lane, after the last message.
const std::string endOfLink;

int64_t MachineTime() {
  using namespace std::chrono;
  return duration_cast<milliseconds>(steady_clock::now().time_since_epoch()).count();
}

// The poller gives `link` back with the socket's events. Zero stands for the listener, since links
// count from one.
void Watch(int poller, int operation, int socket, uint64_t link, uint32_t events) {
  epoll_event event{.events = events, .data = {.u64 = link}};
  epoll_ctl(poller, operation, socket, &event);
}

}  // namespace

struct Relay::Link {
  // The order counts: `_Read` takes whatever is below `Checked` for a stranger.
  enum class Stage { Nameless, BeingChecked, Checked, Admitted, Dropped };

  uint64_t id = 0;
  std::string guest = {};             // see `Guests::Place`
  std::unique_ptr<TlsStream> stream;  // none once it is closed
  std::string unread, unsent;
  bool hasPeerEnded = false, waitsForRoom = false;
  Lane inward, outward;
  bool isDead = false;  // it has swallowed something
  size_t Waiting() const { return unsent.size() + outward.Bytes(); }

  Stage stage = Stage::Nameless;
  Uid uid = 0;  // as it claims
  bool isVoice = false, isGenuine = false;
  // Zero until the first reading, so a new link goes before the older ones of its address.
  uint64_t turn = 0;          // in which it was read last
  bool isPassedOver = false;  // what it has said since waits for its turn
  int64_t lastHeard = 0, secondBegan = 0;
  size_t bytesOfSecond = 0;
};

Relay::Relay(const Listener& listener, const Identity& identity, Guests& guests)
    : _listener(listener, identity, guests),
      _poller(epoll_create1(EPOLL_CLOEXEC)),
      _rooms([this](Uid to, const Message& message) { _SendTo(to, false, message); },
             [this](Uid to, const Message& message) { _SendTo(to, true, message); }) {
  Watch(_poller, EPOLL_CTL_ADD, _listener.Socket(), 0, EPOLLIN);
}

Relay::~Relay() = default;

void Relay::Start(World& world) {
  // Writing to a socket that the peer has closed would otherwise end the process.
  signal(SIGPIPE, SIG_IGN);
  _appId = world.settings.Text("config.parleySdkAppId");
  _version = world.settings.Text("relay.version");
  _rooms.roomsOfGuest = world.settings.Number("guest.rooms");
  // `at` throws for somebody who isn't admitted, but the rooms ask this while they handle a
  // message of an admitted link.
  _rooms.guestOf = [this](Uid uid) { return _admitted.at({uid, false})->guest; };
  for (const std::string& path : Split(world.settings.Text("relay.objects"), ',')) {
    _rooms.allowedObjects.insert(path);
  }
  if (!world.settings.Text("relay.clock").empty()) _replacedTime = world.settings.Number("relay.clock");
  world.roomMatesOf = [this](Uid uid) {
    const std::lock_guard lock(_mutex);
    return _rooms.MatesOf(uid);
  };
  world.isRoomMaster = [this](Uid uid) {
    const std::lock_guard lock(_mutex);
    return _rooms.IsMaster(uid);
  };
  // Both threads are detached and keep `this`, the second one `world` as well, so neither object
  // may go before the process does.
  std::thread([this] { _Serve(); }).detach();
  std::thread([this, &world] { _CheckSessions(world); }).detach();
}

void Relay::Obey(const std::string& command, const std::string& value) {
  const std::lock_guard lock(_mutex);
  // What has come in so far still happens under the old clock and the old faults.
  _Poll(false);
  if (command == "clock")
    _now = *(_replacedTime = ToNumber(value));
  else if (command.starts_with("fault "))
    _faults[ToNumber(command.substr(6))] = LinkFault::Read(value);
  else
    throw std::invalid_argument("the relay has no command " + command);
  _Tick();
}

// ---- The two threads

void Relay::_Serve() {
  for (bool isIdle = true;;) {
    pollfd anything{_poller, POLLIN, 0};
    // The poller itself is waited for, without the lock, and `_Poll` then fetches the events
    // without waiting. With no links or a replaced clock there is no tick to wake up for, so the
    // wait has no end.
    poll(&anything, 1, isIdle ? -1 : static_cast<int>(tickTime));
    const std::lock_guard lock(_mutex);
    if (std::exchange(_isListenerResting, false))
      Watch(_poller, EPOLL_CTL_MOD, _listener.Socket(), 0, EPOLLIN);
    _Poll(true);
    if (!_replacedTime && _now - _lastTick >= tickTime) _Tick();
    isIdle = (_links.empty() || _replacedTime) && !_isListenerResting;
  }
}

// The world may be busy with a request that asks the relay, so the relay's lock is not held meanwhile. All
// who wait are checked in one turn, or many newcomers would keep the last one waiting.
void Relay::_CheckSessions(World& world) {
  std::unique_lock lock(_mutex);
  while (true) {
    _hasQuestion.wait(lock, [this] { return !_questions.empty(); });
    const std::vector<Question> questions = std::exchange(_questions, {});
    lock.unlock();
    std::vector<std::string> sessions;
    for (const Question& question : questions) sessions.push_back(question.session);
    // Zero is nobody. If the world throws, the zeros stay and these links are rejected instead of
    // waiting on.
    std::vector<Uid> owners(questions.size());
    try {
      owners = world.OwnersOfSessions(sessions);
    } catch (const std::exception& error) {
      Log(std::string("relay: sessions can't be checked: ") + error.what());
    }
    lock.lock();
    for (size_t i = 0; i < questions.size(); ++i) _Answer(questions[i], owners[i]);
    _Settle();
  }
}

void Relay::_Answer(const Question& question, Uid owner) {
  // The lock was free meanwhile, so the link may be gone or dropped. That is why a question holds
  // an id and no pointer; ids aren't used twice.
  const auto found = _links.find(question.link);
  if (found == _links.end() || found->second->stage != Link::Stage::BeingChecked) return;
  Link& link = *found->second;
  link.isGenuine &= owner != 0 && owner == link.uid;
  link.stage = Link::Stage::Checked;
  // The greeting goes through the lane after all, so a fault holds for it too, and `_Handle`
  // admits the link before it gets the messages that waited in `unread`.
  _Pass(link, link.inward, {static_cast<char>(Asked::Hello)});
  _TakeMessages(link);
}

// ---- From the sockets into the lanes

// `inTurns`, one link of each guest's address is heard at a time: who has many that talk without end keeps
// only them waiting.
void Relay::_Poll(bool inTurns) {
  _now = _replacedTime ? *_replacedTime : MachineTime();
  std::vector<epoll_event> events(_links.size() + 1);  // all of them, and the listener
  const int count = epoll_wait(_poller, events.data(), static_cast<int>(events.size()), 0);
  std::vector<Link*> talking;
  std::map<std::string, Link*> next;  // by address, who was heard longest ago
  for (int i = 0; i < count; ++i) {
    if (events[i].data.u64 == 0) {
      _Accept();
      continue;
    }
    // The id is copied because `epoll_event` is packed on x86-64, where no reference can bind to
    // its field.
    Link* link = talking.emplace_back(_links.at(uint64_t{events[i].data.u64}).get());
    Link*& first = next.try_emplace(link->guest, link).first->second;
    // Of three links with the turns 5, 3 and 9 at one address, the one with 3 is read and moves to
    // the end, so 5 is next. The others stay readable and the poller reports them again.
    if (link->turn < first->turn) first = link;
  }
  for (Link* link : talking) {
    link->isPassedOver = inTurns && !link->guest.empty() && next[link->guest] != link;
    if (link->isPassedOver) continue;
    link->turn = ++_lastTurn;
    _Read(*link);
  }
  _Settle();
}

void Relay::_Accept() {
  if (_links.empty()) _rooms.SetTime(_now);  // nothing has ticked since the last one left
  for (std::unique_ptr<TlsStream>& stream : _listener.Accept()) {
    Link& link = *(_links[++_lastLink] = std::make_unique<Link>());
    link.id = _lastLink;
    link.guest = stream->Place().Guest();
    link.stream = std::move(stream);
    link.lastHeard = link.secondBegan = _now;
    Watch(_poller, EPOLL_CTL_ADD, link.stream->Socket(), link.id, EPOLLIN);
  }
  if (!_listener.IsStuck()) return;
  // The poller would report a waiting newcomer again and again. With no events asked for, the
  // listener is quiet until `_Serve` turns it on in its next round.
  _isListenerResting = true;
  Watch(_poller, EPOLL_CTL_MOD, _listener.Socket(), 0, 0);
}

void Relay::_Read(Link& link) {
  if (!link.stream) return;
  _stirred.insert(link.id);
  const size_t before = link.unread.size();
  link.hasPeerEnded = !link.stream->Read(link.unread, link.guest.empty() ? readAtOnce : readOfGuest);
  link.bytesOfSecond += link.unread.size() - before;
  // Its last words still count, unless nobody knows yet whose they are.
  if (link.stage != Link::Stage::BeingChecked) _TakeMessages(link);
  if (link.stage < Link::Stage::Checked && link.unread.size() > strangerLimit) link.hasPeerEnded = true;
  if (!link.hasPeerEnded) return;
  link.stream.reset();
  if (link.stage < Link::Stage::Checked) _Drop(link);
  // The end goes behind the messages still in the lane, so those are handled first.
  _Pass(link, link.inward, endOfLink);
}

void Relay::_TakeMessages(Link& link) {
  if (_now - link.secondBegan >= 1000) {
    link.secondBegan = _now;
    link.bytesOfSecond = 0;
  }
  std::string_view rest = link.unread;
  try {
    while (link.stage != Link::Stage::BeingChecked) {
      // The message is a view into `unread`, which therefore isn't cut before the loop is done.
      const std::string_view message = TakeFrame(rest);
      if (message.empty()) break;
      if (link.stage == Link::Stage::Nameless) {
        _Greet(link, message);
      } else if (static_cast<Asked>(message[0]) == Asked::Sync) {
        // It passes every fault, and is answered after all that came before it.
        _Release(link);
        AppendFrame(link.unsent, Message(Told::Synced).Bytes());
      } else {
        _Pass(link, link.inward, std::string(message));
      }
    }
    if (link.bytesOfSecond > bytesPerSecond || link.inward.Bytes() > queueLimit) throw BadPeer("it floods");
    // With 100 bytes there and 30 left over, the first 70 go. The 30 wait for more bytes, or for
    // the answer about the session.
    link.unread.erase(0, link.unread.size() - rest.size());
  } catch (const BadPeer& bad) {
    _Expel(link, bad.what());
  }
}

void Relay::_Greet(Link& link, std::string_view hello) {
  MessageReader message(hello);
  if (static_cast<Asked>(message.Byte()) != Asked::Hello) throw BadPeer("it doesn't greet");
  const std::string appId = message.Text(), version = message.Text(), uid = message.Text();
  std::string session = message.Text();
  link.isVoice = message.Byte() != 0;
  message.End();
  link.uid = ToNumber(uid);
  // A mismatch is only noted here; `_LetIn` tells the peer once the session is checked. The uid
  // has to be written just as `to_string` writes it, so "007" fails.
  link.isGenuine = appId == _appId && version == _version && uid == std::to_string(link.uid);
  link.stage = Link::Stage::BeingChecked;
  _questions.push_back({link.id, std::move(session)});
  _hasQuestion.notify_one();
}

void Relay::_Report(const Link& link, const char* trouble) {
  Log("relay: dropped " + std::to_string(link.uid) + ": " + trouble, link.guest);
}

// It doesn't hear of it.
void Relay::_Expel(Link& link, const char* trouble) {
  _Report(link, trouble);
  // The lane is emptied before `_Drop` puts the end into it. `_Flush` discards `unsent` once the
  // stream is gone.
  link.outward = {};
  _Drop(link);
  link.stream.reset();
}

// ---- Through the lanes

LinkFault Relay::_FaultOf(const Link& link) const {
  const auto found = _faults.find(link.uid);
  return found == _faults.end() ? LinkFault() : found->second;
}

void Relay::_Pass(Link& link, Lane& lane, std::string message) {
  const LinkFault fault = _FaultOf(link);
  // It stays set even if the fault is changed later, so after one lost message the following ones
  // are lost too.
  link.isDead |= fault.kind == LinkFault::Swallow;
  // At 10000 with a delay of 200, the message goes into the lane for 10200.
  if (!link.isDead) lane.Put(std::move(message), _now + fault.delay);
  _stirred.insert(link.id);
}

void Relay::_Release(Link& link) {
  const LinkFault::Kind fault = _FaultOf(link).kind;
  if (fault == LinkFault::Stall) return;
  if (fault == LinkFault::Close) {
    _Drop(link);
    link.stream.reset();
  }
  while (const std::optional<std::string> message = link.inward.Take(_now)) {
    try {
      _Handle(link, *message);
    } catch (const BadPeer& bad) {
      _Report(link, bad.what());
      // Unlike `_Expel`, this lets the answers that are already in the outward lane go out before
      // the end.
      _Drop(link);
    }
    // Before the next one: an answer may be a thousand times as long as its question.
    if (link.stage != Link::Stage::Dropped && link.Waiting() > queueLimit) _Expel(link, "it doesn't read");
  }
  while (const std::optional<std::string> message = link.outward.Take(_now)) {
    if (*message != endOfLink) {
      AppendFrame(link.unsent, *message);
    } else if (link.stream) {
      link.stream->Write(link.unsent);
      link.stream.reset();
    }
  }
}

// Until no link has anything left to do. Only then do the sockets get their share, in one write each.
void Relay::_Settle() {
  std::set<uint64_t> settled;
  while (!_stirred.empty()) {
    // Another link's messages can stir a link again after its turn. It is still found here,
    // because links are erased in `_Flush`, after this loop.
    const uint64_t id = _stirred.extract(_stirred.begin()).value();
    Link& link = *_links.at(id);
    _Release(link);
    if (link.stream && link.Waiting() > queueLimit) _Expel(link, "it doesn't read");
    if (link.stream && !link.stream->Place().Holds(link.Waiting() + link.unread.size() + link.inward.Bytes()))
      _Expel(link, "too much waits for its address");
    settled.insert(id);
  }
  for (const uint64_t id : settled) _Flush(*_links.at(id));
}

void Relay::_Flush(Link& link) {
  if (!link.stream) {
    link.unsent.clear();
    // A link that has lost its stream but isn't dropped may still have its end in the inward lane,
    // so it stays.
    if (link.stage == Link::Stage::Dropped) _links.erase(link.id);
    return;
  }
  link.stream->Write(link.unsent);
  const bool waitsForRoom = link.stream->WaitsForRoom();
  // `exchange` stores the new state and gives back the old one, so epoll hears only of a change.
  // Writability is asked for just while something waits, as a socket with room would report it
  // constantly.
  if (std::exchange(link.waitsForRoom, waitsForRoom) == waitsForRoom) return;
  Watch(_poller, EPOLL_CTL_MOD, link.stream->Socket(), link.id, waitsForRoom ? EPOLLIN | EPOLLOUT : EPOLLIN);
}

void Relay::_Tick() {
  _lastTick = _now;
  _rooms.SetTime(_now);
  if (!_faults.empty()) {
    // No socket event wakes a delayed or stalled message, so with faults about, the tick looks at
    // every link.
    for (const auto& [id, link] : _links) _stirred.insert(id);
    _Settle();
  }
  for (const auto& [id, link] : _links) {
    const bool isPassedOver = std::exchange(link->isPassedOver, false);
    // Last heard at 1000, a link goes at 6000. `lastHeard` starts with the arrival, so this also
    // ends those who don't greet. Being passed over excuses a link for one tick. `_Drop` erases
    // nothing from `_links`, so the loop can go on.
    if (!isPassedOver && _now - link->lastHeard >= silenceLimit) _Drop(*link);
  }
  _Settle();
}

// ---- What the messages mean

void Relay::_Handle(Link& link, const std::string& message) {
  if (link.stage == Link::Stage::Dropped) return;
  link.lastHeard = _now;
  if (message == endOfLink) return _Drop(link);
  if (link.stage == Link::Stage::Checked) return _LetIn(link);
  if (static_cast<Asked>(message[0]) == Asked::Ping) return _Send(link, Message(Told::Pong));
  if (link.isVoice) return _rooms.ReceiveSound(link.uid, message);
  _rooms.Receive(link.uid, message);
}

void Relay::_LetIn(Link& link) {
  if (!link.isGenuine) {
    _Send(link, Message(Told::Rejected));
    return _Drop(link);
  }
  const std::pair place(link.uid, link.isVoice);
  // The old link goes before the new one is entered, because `_Drop` erases the entry under this
  // uid and takes the player out of his room. The other way round, the new link would lose its
  // entry.
  if (_admitted.contains(place)) _Drop(*_admitted[place]);
  _admitted[place] = &link;
  link.stage = Link::Stage::Admitted;
  if (link.stream) link.stream->Place().Prove();
  _Send(link, Message(Told::Welcome));
}

void Relay::_Send(Link& link, const Message& message) {
  _Pass(link, link.outward, message.Bytes());
}

void Relay::_SendTo(Uid uid, bool isVoice, const Message& message) {
  const auto found = _admitted.find({uid, isVoice});
  if (found == _admitted.end()) return;
  Link& link = *found->second;
  // With 5000 bytes unsent, sound is left out, while other messages are queued all the same.
  const bool isBehind = link.unsent.size() > lateSound || _FaultOf(link).kind == LinkFault::Stall;
  if (!isVoice || !isBehind) _Send(link, message);
}

// Its place ends at once. It hears of that as of everything: through its lane.
void Relay::_Drop(Link& link) {
  // The stage changes first, so a second call does nothing.
  const Link::Stage stage = std::exchange(link.stage, Link::Stage::Dropped);
  if (stage == Link::Stage::Dropped) return;
  _Pass(link, link.outward, endOfLink);
  if (stage != Link::Stage::Admitted) return;
  // The entry goes before `Leave` tells the room, so nothing of that is sent to this link. The
  // link itself lives on until `_Flush`, and callers may go on using it.
  _admitted.erase({link.uid, link.isVoice});
  if (!link.isVoice) _rooms.Leave(link.uid);
}

}  // namespace services::relay
