/*
 * Forks a process for each guest and lets exactly one of them run at a time, by a table of seats
 * in shared memory. Before each frame a guest writes down when it is due, wakes the seat with the
 * earliest time and sleeps on his own semaphore. The parent wakes the first seat, and after that
 * only steps in when a process has ended, since the dead can't pass the turn on. Notes travel as
 * files in the party's folder.
 */
#include "support/Party.h"

#include <semaphore.h>
#include <sys/mman.h>
#include <sys/prctl.h>
#include <sys/wait.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <csignal>
#include <cstdio>
#include <fstream>
#include <thread>

#include "engine/platform/SocketIO.h"
#include "engine/relay/RelayClient.h"
#include "server/logic/LocalPlayer.h"

namespace {

constexpr double FirstFrame = 10;  // by everybody's clock; no login takes that long
constexpr double Patience = 900;   // of a guest who waits for the others
constexpr double Paces[Party::MostPlayers] = {1, 0.8, 4.0 / 3, 2.0 / 3, 5.0 / 6};  // of their frames

// Of this process: what an earlier party did wrong isn't a guest's fault.
class Verdict : public testing::EmptyTestEventListener {
 public:
  // Each process has its own copy after the fork, and the listener is added only there, so both
  // start as false.
  static inline bool hasFailed = false, isFatal = false;

 private:
  void OnTestPartResult(const testing::TestPartResult& result) override {
    hasFailed |= result.failed();
    isFatal |= result.fatally_failed();
  }
};

// _Exit runs no destructors or exit handlers, which this copy of the test process would otherwise
// run a second time. It doesn't flush either, so that comes first.
[[noreturn]] void EndProcess() {
  std::fflush(nullptr);
  std::_Exit(Verdict::hasFailed ? 1 : 0);
}

}  // namespace

// Only the guest whose turn it is reads and writes it.
struct Party::Table {
  struct Seat {
    sem_t turn;
    double nextFrame = 0;
    int meetings = 0;
    bool isTaken = false, isDone = false;
  };

  void PassTurn() {
    Seat* next = nullptr;
    // Equal times go to the lower seat, which keeps the order repeatable. All start at 0, so the
    // guests log in one after another from seat 0, before anyone's frame at 10 s is due.
    for (Seat& seat : seats)
      if (seat.isTaken && (!next || seat.nextFrame < next->nextFrame)) next = &seat;
    if (next) sem_post(&next->turn);
  }
  // sem_wait also returns when a signal interrupts it, which is no turn yet.
  void AwaitTurn(int seat) {
    while (sem_wait(&seats[seat].turn) != 0) continue;
  }
  template <class Condition>
  bool HoldsForAll(Condition holds) const {
    // Empty seats count as agreeing, so nobody waits for a guest who has left.
    return std::ranges::all_of(seats, [&](const Seat& seat) { return !seat.isTaken || holds(seat); });
  }

  std::array<Seat, MostPlayers> seats;
  double relayClock = 0;
};

Party::Party(TestServer& server, Options options) : _server(server), _options(std::move(options)) {
  void* memory = mmap(nullptr, sizeof(Table), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0);
  if (memory == MAP_FAILED) throw std::runtime_error("no memory to share");
  _table = new (memory) Table();
  for (int seat = 0; seat < _options.players; ++seat) {
    // The 1 shares the semaphore between processes. More players than MostPlayers make at() throw
    // here.
    sem_init(&_table->seats.at(seat).turn, 1, 0);
    _table->seats[seat].isTaken = true;
  }
}

Party::~Party() {
  munmap(_table, sizeof(Table));
}

std::string Party::Note(const std::string& name) const {
  std::ifstream file(_folder.path + "/notes/" + name);
  return {std::istreambuf_iterator<char>(file), {}};
}

void Party::Plays(const std::function<void(Guest&)>& script) {
  // Text still in the buffers would be copied by fork and printed again by each guest.
  std::fflush(nullptr);
  std::vector<pid_t> processes;
  for (int seat = 0; seat < _options.players; ++seat) {
    const pid_t process = fork();
    if (process < 0) throw std::runtime_error("no process for a guest");
    if (process == 0) _Host(seat, script);
    processes.push_back(process);
  }
  _AwaitGuests(processes);
}

void Party::_Host(int seat, const std::function<void(Guest&)>& script) {
  // Guests don't outlive the test process, even when it crashes.
  prctl(PR_SET_PDEATHSIG, SIGKILL);
  signal(SIGPIPE, SIG_IGN);                     // a server that has ended is told of with its log
  ::setenv("TMPDIR", _folder.path.c_str(), 1);  // his phone goes with the party, however he ends
  testing::UnitTest::GetInstance()->listeners().Append(new Verdict);
  SCOPED_TRACE("guest " + std::to_string(seat));
  _table->AwaitTurn(seat);
  try {
    Player::LoggedIn who = _options.who;
    who.name = Names[seat];
    if (_options.differs) _options.differs(seat, who);
    Guest me(*this, seat, who);
    script(me);
    // His seat stays taken, which tells _AwaitGuests to end the other games too.
    if (Verdict::isFatal) EndProcess();
    _table->seats[seat].isDone = true;
    me._WaitUntil([this] { return _table->HoldsForAll([](const auto& other) { return other.isDone; }); },
                  "the end of the others' scripts");
    // From here on he keeps the turn: frames that run while his game is taken down must not wake
    // another guest.
    me.GetDrive().beforeFrame = [] {};
  } catch (const std::exception& error) {
    ADD_FAILURE() << error.what();
    EndProcess();
  }
  _table->seats[seat].isTaken = false;
  EndProcess();
}

// A guest ends in his own turn, which goes on when his process and its links are gone. One who hasn't left
// his seat has broken down, and the others would wait for him in vain.
void Party::_AwaitGuests(const std::vector<pid_t>& processes) {
  std::vector<pid_t> running = processes;
  _table->PassTurn();
  while (std::ranges::count(running, 0) < std::ssize(running)) {
    std::this_thread::sleep_for(std::chrono::milliseconds(10));
    for (size_t seat = 0; seat < running.size(); ++seat) {
      int status = 0;
      // With WNOHANG, 0 means that he still runs. In the list, 0 marks one who has been collected.
      if (running[seat] == 0 || waitpid(running[seat], &status, WNOHANG) == 0) continue;
      running[seat] = 0;
      EXPECT_EQ(status, 0) << "guest " << seat << " has failed";
      if (_table->seats[seat].isTaken) {
        for (const pid_t process : running)
          if (process != 0 && kill(process, SIGKILL) == 0) waitpid(process, nullptr, 0);
        return;
      }
      _table->PassTurn();
    }
  }
}

// --- A guest ---

Guest::Guest(Party& party, int seat_, const LoggedIn& who)
    : Adventurer(party._server, who), seat(seat_), players(party._options.players), _party(party) {
  // Seeds of different parties don't overlap: with five seats, seed 1 gives 5 to 9 and seed 2
  // gives 10 to 14.
  engine::Random::Seed(party._options.seed * Party::MostPlayers + seat);
  Drive& drive = GetDrive();
  drive.clock.seconds = FirstFrame;
  drive.beforeFrame = [this, asAnyPlayer = drive.beforeFrame] {
    _AwaitFrame();
    asAnyPlayer();
    if (eachFrame) eachFrame();
  };
  // Waits in here until the others are logged in as well, so that the scripts begin together.
  drive.Frame();
}

void Guest::_AwaitFrame() {
  const double frameSeconds = 1 / _party._options.frameRate;
  Party::Table& table = *_party._table;
  // At 30 frames a second, seat 2 with its pace of 4/3 has a frame of 25 ms, and seat 1 with 0.8
  // one of about 42 ms.
  table.seats[seat].nextFrame = GetDrive().clock.seconds += frameSeconds / Paces[seat] - Drive::FrameSeconds;
  // If he is the earliest himself, this lets his own wait through at once.
  table.PassTurn();
  table.AwaitTurn(seat);
  engine::SocketIO::Wait(Patience);  // for what the others have said meanwhile

  // Guests' frames that lie close together share one message. At 30 frames a second, the next is
  // sent when at least 16.7 ms have passed since the last.
  if (Now() >= table.relayClock + frameSeconds / 2) {
    table.relayClock = Now();
    server().Set("relay clock", std::to_string(std::llround(Now() * 1000)));
  }
  if (!engine::Relay::Wait(Patience)) throw std::runtime_error("the relay doesn't answer");
}

void Guest::_WaitUntil(const std::function<bool()>& holds, const std::string& what) {
  if (!GetDrive().WaitFor(holds, Patience)) throw std::runtime_error("he waits in vain for " + what);
}

void Guest::SetLink(const std::string& fault) {
  server().Set("relay fault " + LocalPlayer::Profile().uid, fault);
}

void Guest::Tells(const std::string& name, const std::string& text) {
  _party._folder.Write("notes/" + name, text);
}

std::string Guest::Hears(const std::string& name) {
  _WaitUntil([&] { return HasHeard(name); }, "the note " + name);
  return _party.Note(name);
}

void Guest::Meets() {
  const int meeting = ++_party._table->seats[seat].meetings;
  // Not "equal", as a guest who wakes earlier may already have come to the next meeting.
  auto hasCome = [meeting](const auto& other) { return other.meetings >= meeting; };
  _WaitUntil([&] { return _party._table->HoldsForAll(hasCome); }, "meeting " + std::to_string(meeting));
}

void Guest::ClosesGame() {
  ExitGame();
  Dies();
}

void Guest::Dies() {
  engine::Relay::Wait(Patience);  // his last words are on their way, however fast the machine is
  _party._table->seats[seat].isTaken = false;
  EndProcess();
}
