#pragma once

#include <condition_variable>

#include "core/Turns.h"
#include "multiplayer/relay/Lane.h"
#include "multiplayer/relay/Rooms.h"
#include "network/TlsStream.h"

namespace services {
class World;
}

namespace services::relay {

// The service through which the games of a room talk. One thread serves all links and waits for none of them;
// a second one asks the world whose a session is.
class Relay {
 public:
  Relay(const Listener& listener, const Identity& identity, Guests& guests);
  ~Relay();

  const std::string& Address() const { return _listener.Address(); }
  void Start(World& world);  // serves until the process ends

  // For tests: "clock" with milliseconds, or "fault UID" with a `LinkFault`. What is due then has happened
  // when it returns.
  void Obey(const std::string& command, const std::string& value);

 private:
  using Uid = Rooms::Uid;
  struct Link;
  struct Question {
    uint64_t link;
    std::string session;
  };

  void _Serve();
  void _CheckSessions(World& world);
  void _Answer(const Question& question, Uid owner);
  void _Poll(bool inTurns);
  void _Accept();
  void _Read(Link& link);
  void _TakeMessages(Link& link);
  static void _Report(const Link& link, const char* trouble);
  void _Expel(Link& link, const char* trouble);
  void _Greet(Link& link, std::string_view hello);
  void _Pass(Link& link, Lane& lane, std::string message);
  void _Settle();
  void _Release(Link& link);
  void _Handle(Link& link, const std::string& message);
  void _LetIn(Link& link);
  void _Send(Link& link, const Message& message);
  void _SendTo(Uid uid, bool isVoice, const Message& message);
  void _Drop(Link& link);
  void _Flush(Link& link);
  void _Tick();
  LinkFault _FaultOf(const Link& link) const;

  TlsListener _listener;
  const int _poller;
  bool _isListenerResting = false;
  std::string _appId, _version;

  Turns _mutex;  // over all that follows; one thread may always have something to do
  Rooms _rooms;
  std::map<uint64_t, std::unique_ptr<Link>> _links;  // the oldest first
  std::map<std::pair<Uid, bool>, Link*> _admitted;   // by uid, and whether it is for the voice
  std::set<uint64_t> _stirred;                       // links with something to do
  uint64_t _lastLink = 0, _lastTurn = 0;
  std::vector<Question> _questions;
  std::condition_variable_any _hasQuestion;
  std::map<Uid, LinkFault> _faults;
  std::optional<int64_t> _replacedTime;
  int64_t _now = 0, _lastTick = 0;  // milliseconds
};

}  // namespace services::relay
