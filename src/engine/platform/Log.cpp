/*
 * Prints lines to the error stream and passes them to listeners. A line from the main thread
 * reaches them at once; one from another thread waits in a locked list until the frame's arrivals
 * step delivers it. What threads share is kept apart from the listeners, which only the main
 * thread touches. Errors, asserts and exceptions also go to the fault watcher, whether or not
 * logging is on.
 */
#include "engine/platform/Log.h"

#include <atomic>
#include <cstdio>
#include <mutex>
#include <thread>
#include <vector>

#include "engine/objects/Global.h"
#include "engine/platform/Faults.h"
#include "engine/platform/StackTrace.h"
#include "engine/scene/Engine.h"

namespace engine::Log {

namespace {

// What other threads touch.
struct Shared {
  std::thread::id mainThread = std::this_thread::get_id();
  std::atomic<bool> enabled = true;
  // Set by the first Subscribe and not cleared by Unsubscribe. Until then other threads' lines
  // aren't kept, so the list can't grow with nobody to hear it.
  std::atomic<bool> heard = false;
  std::atomic<Printed> printed = Printed::All;
  std::mutex lock;
  std::vector<Line> pending;
};
// Never deleted, so that threads still writing while the program ends find it intact.
Shared& GetShared() {
  static auto* shared = new Shared;
  return *shared;
}
// Makes the shared part while the program's statics are set up; otherwise the first thread to
// write would pass for the main thread.
[[maybe_unused]] const Shared& madeOnMainThread = GetShared();

struct State {
  ActionList<const Line&> listeners;
  bool delivering = false;

  ~State() {
    Shared& shared = GetShared();
    shared.enabled = true;
    shared.heard = false;
    std::scoped_lock hold(shared.lock);
    shared.pending.clear();
  }
};
Global<State> state;

FrameStep deliver(Phase::Arrivals, &DeliverPending);

const char* Prefix(Kind kind) {
  switch (kind) {
    case Kind::Error:
      return "error: ";
    case Kind::Assert:
      return "assert: ";
    case Kind::Warning:
      return "warning: ";
    case Kind::Info:
      return "";
    case Kind::Exception:
      return "exception: ";
  }
  return "";
}

// Without the flag, a listener that writes a line would be called again from within itself,
// without end.
void Deliver(const Line& line) {
  if (state->delivering) return;
  state->delivering = true;
  state->listeners(line);
  state->delivering = false;
}

void Write(Line line) {
  Shared& shared = GetShared();
  bool isError = line.kind != Kind::Info && line.kind != Kind::Warning;
  if (shared.printed == Printed::All || (shared.printed == Printed::Errors && isError))
    std::fprintf(stderr, "%s%s\n", Prefix(line.kind), line.text.c_str());
  if (!shared.heard) return;
  if (std::this_thread::get_id() == shared.mainThread) return Deliver(line);
  std::scoped_lock hold(shared.lock);
  shared.pending.push_back(std::move(line));
}

}  // namespace

void Write(Kind kind, std::string_view text) {
  bool isFault = kind != Kind::Info && kind != Kind::Warning;
  // Comes before the check, so that turning the log off hides no fault from the watcher.
  if (isFault) Faults::Report(text);
  if (IsEnabled()) Write({kind, std::string(text), isFault ? StackTrace() : ""});
}
void Info(std::string_view text) {
  Write(Kind::Info, text);
}
void Warning(std::string_view text) {
  Write(Kind::Warning, text);
}
void Error(std::string_view text) {
  Write(Kind::Error, text);
}
// Doesn't go through the general Write, which would take the calls leading here instead of those
// of the error.
void Exception(std::string_view text) {
  Faults::Report(text);
  if (IsEnabled()) Write({Kind::Exception, std::string(text), StackTraceOfLastError()});
}

void Subscribe(const Action<const Line&>& listener) {
  state->listeners.Add(listener);
  GetShared().heard = true;
}
void Unsubscribe(const Action<const Line&>& listener) {
  state->listeners.Remove(listener);
}

void DeliverPending() {
  Shared& shared = GetShared();
  if (!shared.heard) return;
  std::vector<Line> lines;
  {
    std::scoped_lock hold(shared.lock);
    // Swapped out, so that other threads can go on writing while the listeners run.
    lines.swap(shared.pending);
  }
  for (const Line& line : lines) Deliver(line);
}

void SetPrinted(Printed printed) {
  GetShared().printed = printed;
}

// Reaches for the state first, because its destructor is what turns the log on again.
void SetEnabled(bool enabled) {
  *state;
  GetShared().enabled = enabled;
}
bool IsEnabled() {
  return GetShared().enabled;
}

}  // namespace engine::Log
