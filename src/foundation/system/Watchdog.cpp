/*
 * Collects log lines in memory and runs named timers. Engine lines arrive through the subscription
 * made in `Init`, the game's own through `Log` and `LogError`; both pass `_ReceiveDebugLog`, which
 * formats them, and `_AddLog`, which limits them. The start timer stamps each line, so formatting
 * a line also reads the timers.
 */
#include "foundation/system/Watchdog.h"

#include <cmath>
#include <cstdio>

#include "engine/platform/Faults.h"
#include "engine/scene/Stopwatch.h"
#include "engine/scene/Time.h"
#include "foundation/system/Debug.h"

using engine::Log::Kind;
using engine::Log::Line;

namespace {

constexpr const char* StartGameTimer = "SW_WATCHDOG_TIMER_START_GAME";
// Counts entries, not rows of text: an error with its stack trace is one.
constexpr size_t MaxLine = 1000;
constexpr std::string_view WarningColor = "yellow", ErrorColor = "#ff6699ff";
// A chat server that can't be reached would fill the log.
constexpr std::string_view HandshakeFailure = "Handshake request failed with error";
constexpr double ShowHandshakeFailureEvery = 30;  // seconds

engine::Global<bool> logView;

std::string Colored(std::string_view color, std::string_view text) {
  return FormatText("<color={0}>{1}</color>", {color, text});
}

std::string Styled(std::string_view message, Watchdog::Tag tag) {
  switch (tag) {
    case Watchdog::Tag::Multiplay:
    case Watchdog::Tag::API:
      return Colored("#FFFF00", message);
    case Watchdog::Tag::State:
      return "<b>" + Colored("#00FF00", message) + "</b>";
    case Watchdog::Tag::View:
      return "<b>" + Colored("#FFFF00", message) + "</b>";
    default:
      return std::string(message);
  }
}

std::string Formatted(const Line& line) {
  char seconds[32];
  // The timer gives milliseconds: 1500 is written as "1.500", and a warning begins "[W](1.500)".
  std::snprintf(seconds, sizeof seconds, "%.3f", Watchdog::ReadTimer(StartGameTimer) / 1000);
  auto text = [&](std::string_view letter) {
    return FormatText("[{0}]({1}) {2}", {letter, seconds, line.text});
  };
  switch (line.kind) {
    case Kind::Error:
      return Colored(ErrorColor, text("E") + "\n" + line.stackTrace);
    case Kind::Exception:
      return Colored(ErrorColor, text("X") + "\n" + line.stackTrace);
    case Kind::Warning:
      return Colored(WarningColor, text("W"));
    default:
      return text("L");
  }
}

// Stays nearly constant while both clocks run evenly, and jumps when the calendar is set.
double CalendarAhead() {
  return static_cast<double>(engine::Time::UnixMilliseconds()) - engine::StopwatchSeconds() * 1000;
}
struct TimerCalendar {
  // The second member copies the first, so the order matters: their difference starts at exactly
  // 0.
  double ahead = CalendarAhead(), aheadAtFirst = ahead;
};
engine::Global<TimerCalendar> timerCalendar;

// By the calendar, so that whoever sets the clock moves it. That counts whole milliseconds; the fraction is
// the stop watch's.
double Milliseconds() {
  // Differences up to 1 ms come from the calendar's whole milliseconds and are ignored, or
  // readings would jitter. Setting the clock 5000 ms ahead adds 5000 to what running timers read;
  // setting it back takes time off.
  if (const double ahead = CalendarAhead(); std::abs(ahead - timerCalendar->ahead) > 1)
    timerCalendar->ahead = ahead;
  return engine::StopwatchSeconds() * 1000 + (timerCalendar->ahead - timerCalendar->aheadAtFirst);
}

}  // namespace

void Watchdog::Init() {
  engine::Log::Subscribe({this, &Watchdog::_ReceiveDebugLog});
  // A line that came earlier has already started this timer; this starts it anew.
  SetTimer(StartGameTimer);
  Log("Application Start");
}

void Watchdog::Log(std::string_view message, Tag group) {
  GetInstance()->_ReceiveDebugLog({Kind::Info, Styled(message, group), ""});
}

void Watchdog::LogError(std::string_view message, Tag group) {
  // The fault report gets the bare message, without the colour tags of the kept line.
  engine::Faults::Report(message);
  GetInstance()->_ReceiveDebugLog({Kind::Error, Styled(message, group), ""});
}

void Watchdog::LogDev(std::string_view, Tag) {}

void Watchdog::SetTimer(const std::string& name) {
  GetInstance()->_timers[name] = Milliseconds();
}

double Watchdog::ReadTimer(const std::string& name) {
  // An unknown name is stored with the present time and reads about 0; a known one keeps its
  // start.
  return Milliseconds() - GetInstance()->_timers.try_emplace(name, Milliseconds()).first->second;
}

void Watchdog::LogTimer(const std::string& name) {
  char time[32];
  std::snprintf(time, sizeof time, "%.15g", ReadTimer(name));
  Log("WT [" + name + "] time: " + time);
}

bool& Watchdog::LogView() {
  return *logView;
}

void Watchdog::_ReceiveDebugLog(const Line& line) {
  _AddLog(Formatted(line));
}

void Watchdog::_AddLog(std::string line) {
  if (_logCache.size() == MaxLine) _logCache.pop_front();
  if (line.find(HandshakeFailure) != std::string::npos) {
    double now = engine::Time::Now();
    // The time moves on only when a line is kept: after one kept at 100 seconds, one at 110 is
    // dropped and one at 130 is kept.
    if (now - _lastSocktLogTime < ShowHandshakeFailureEvery) return;
    _lastSocktLogTime = now;
  }
  _logCache.push_back(std::move(line));
}
