#include "engine/scene/Time.h"

#include <chrono>
#include <ctime>

#include "engine/objects/Global.h"
#include "engine/scene/Stopwatch.h"

namespace engine {

namespace {

class MachineClock : public Clock {
 public:
  double Seconds() override {
    return std::chrono::duration<double>(std::chrono::steady_clock::now().time_since_epoch()).count();
  }
  int64_t UnixMilliseconds() override {
    using namespace std::chrono;
    return duration_cast<milliseconds>(system_clock::now().time_since_epoch()).count();
  }
  int TimeZoneMinutes() override {
    std::time_t now = std::time(nullptr);
    std::tm local{};
    localtime_r(&now, &local);
    return static_cast<int>(local.tm_gmtoff / 60);
  }
};
MachineClock machineClock;

struct State {
  Clock* clock = &machineClock;
  double start = machineClock.Seconds();
  double now = 0, realNow = 0;
  float delta = 0, realDelta = 0, scale = 1;
  uint64_t frame = 0;
};
Global<State> state;

// A frame after a long stop (a debugger, a sleeping machine) counts as a short one.
constexpr double LongestFrame = 1.0 / 3;

}  // namespace

namespace Time {

double Now() {
  return state->now;
}
float Delta() {
  return state->delta;
}
float Scale() {
  return state->scale;
}
void SetScale(float scale) {
  state->scale = scale < 0 ? 0 : scale;
}
double RealNow() {
  return state->realNow;
}
float RealDelta() {
  return state->realDelta;
}
uint64_t FrameCount() {
  return state->frame;
}
int64_t UnixMilliseconds() {
  return state->clock->UnixMilliseconds();
}
int TimeZoneMinutes() {
  return state->clock->TimeZoneMinutes();
}

void SetClock(Clock* clock) {
  state->clock = clock ? clock : &machineClock;
  state->start = state->clock->Seconds() - state->realNow;
}

void Advance() {
  double passed = state->clock->Seconds() - state->start - state->realNow;
  state->realNow += passed;
  state->realDelta = static_cast<float>(passed);
  double step = (passed > LongestFrame ? LongestFrame : passed) * static_cast<double>(state->scale);
  state->delta = static_cast<float>(step);
  state->now += step;
  ++state->frame;
}

}  // namespace Time

double StopwatchSeconds() {
  return state->clock->Seconds() - state->start;
}

}  // namespace engine
