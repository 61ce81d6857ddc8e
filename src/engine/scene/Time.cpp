/*
 * Holds the times of the current frame. Advance reads the clock once and stores the results, so
 * the getters for game and real time give the same values until its next call. The calendar, the
 * time zone and the stopwatch ask the clock directly and can change within a frame.
 */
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

struct TimeState {
  Clock* clock = &machineClock;
  // The clock's reading at which real time is 0.
  double start = machineClock.Seconds();
  double now = 0, realNow = 0;
  float delta = 0, realDelta = 0, scale = 1;
  uint64_t frame = 0;
};
Global<TimeState> timeState;

// A frame after a long stop (a debugger, a sleeping machine) counts as a short one.
constexpr double LongestFrame = 1.0 / 3;

}  // namespace

namespace Time {

double Now() {
  return timeState->now;
}
float Delta() {
  return timeState->delta;
}
float Scale() {
  return timeState->scale;
}
void SetScale(float scale) {
  // A negative scale becomes 0, which stops game time.
  timeState->scale = scale < 0 ? 0 : scale;
}
double RealNow() {
  return timeState->realNow;
}
float RealDelta() {
  return timeState->realDelta;
}
uint64_t FrameCount() {
  return timeState->frame;
}
int64_t UnixMilliseconds() {
  return timeState->clock->UnixMilliseconds();
}
int TimeZoneMinutes() {
  return timeState->clock->TimeZoneMinutes();
}

void SetClock(Clock* clock) {
  timeState->clock = clock ? clock : &machineClock;
  // Real time goes on from where it was. If it stands at 12 and the new clock shows 500, start
  // becomes 488, and the next frame counts from 12.
  timeState->start = timeState->clock->Seconds() - timeState->realNow;
}

void Advance() {
  double passed = timeState->clock->Seconds() - timeState->start - timeState->realNow;
  timeState->realNow += passed;
  timeState->realDelta = static_cast<float>(passed);
  // Only game time is capped. After 2 seconds at scale 0.5, real time moves by 2 and game time by
  // 1/3 × 0.5, about 0.17.
  double step = (passed > LongestFrame ? LongestFrame : passed) * static_cast<double>(timeState->scale);
  timeState->delta = static_cast<float>(step);
  timeState->now += step;
  ++timeState->frame;
}

}  // namespace Time

double StopwatchSeconds() {
  // Counted from the same start as RealNow, but read afresh.
  return timeState->clock->Seconds() - timeState->start;
}

}  // namespace engine
