#pragma once

#include <cstdint>

namespace engine {

// Where time comes from. Tests replace it, so that minutes of play run in moments.
class Clock {
 public:
  virtual ~Clock() = default;
  virtual double Seconds() = 0;            // steady, from any start
  virtual int64_t UnixMilliseconds() = 0;  // the calendar
  virtual int TimeZoneMinutes() = 0;       // east of Greenwich
};

// A clock that a test moves: each frame takes a fixed time.
class ManualClock : public Clock {
 public:
  double Seconds() override { return seconds; }
  int64_t UnixMilliseconds() override { return startMilliseconds + static_cast<int64_t>(seconds * 1000); }
  int TimeZoneMinutes() override { return timeZoneMinutes; }

  double seconds = 0;
  int64_t startMilliseconds = 1'700'000'000'000;
  int timeZoneMinutes = 540;
};

namespace Time {

// Game time: one value throughout a frame, and scaled.
double Now();
float Delta();
float Scale();
void SetScale(float scale);

// Real time: also one value throughout a frame.
double RealNow();
float RealDelta();

uint64_t FrameCount();

int64_t UnixMilliseconds();
int TimeZoneMinutes();

void SetClock(Clock* clock);  // null: the machine's
void Advance();               // to the next frame

}  // namespace Time
}  // namespace engine
