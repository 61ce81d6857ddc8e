#pragma once

#include <cstdint>
#include <string>

#include "engine/objects/ClassInfo.h"
#include "foundation/time/DateTime.h"

namespace CV {

// A moment in Unix seconds, and the player's time zone for showing it. 0 is unset and matches every moment:
// each comparison with it is true.
struct Timestamp {
  int32_t time = 0;
  int32_t timeZone = 0;  // hours east of Greenwich

  static const engine::ClassInfo& Class();
  static const Timestamp zero;

  constexpr Timestamp() = default;
  constexpr explicit Timestamp(int32_t time_, int32_t timeZone_ = 0) : time(time_), timeZone(timeZone_) {}

  static constexpr Timestamp Create(int32_t time_, int32_t timeZone_) { return Timestamp(time_, timeZone_); }

  constexpr bool isAny() const { return time == 0; }

  friend constexpr bool operator<(Timestamp a, Timestamp b) { return _Any(a, b) || a.time < b.time; }
  friend constexpr bool operator>(Timestamp a, Timestamp b) { return _Any(a, b) || a.time > b.time; }
  friend constexpr bool operator<=(Timestamp a, Timestamp b) { return _Any(a, b) || a.time <= b.time; }
  friend constexpr bool operator>=(Timestamp a, Timestamp b) { return _Any(a, b) || a.time >= b.time; }
  // An unset moment stays unset.
  friend constexpr Timestamp operator+(Timestamp a, int32_t seconds) {
    return a.isAny() ? a : Timestamp(_Add(a.time, seconds), a.timeZone);
  }
  friend constexpr Timestamp operator-(Timestamp a, int32_t seconds) {
    return a.isAny() ? a : Timestamp(_Subtract(a.time, seconds), a.timeZone);
  }
  friend constexpr int32_t operator-(Timestamp a, Timestamp b) { return _Subtract(a.time, b.time); }

  DateTime ToUserDateTime() const;
  int32_t GetRemainTime() const;  // in seconds; negative when it has passed

  std::string ToStringDate() const;
  std::string ToStringLite() const;  // without the year
  std::string ToStringFull() const;
  // Of its seconds as a duration, and of the time until it: the two largest units.
  std::string ToTimeString() const;
  std::string ToRemainTimeString() const;           // "--" for an unset moment, empty for a past one
  std::string ToRemainTimeStringNumerical() const;  // "62:05", minutes and seconds
  std::string ToRemainDayString() const;

 private:
  static constexpr bool _Any(Timestamp a, Timestamp b) { return a.isAny() || b.isAny(); }
  // Server times may lie at the end of what fits.
  static constexpr int32_t _Add(int32_t a, int32_t b) {
    return static_cast<int32_t>(static_cast<uint32_t>(a) + static_cast<uint32_t>(b));
  }
  static constexpr int32_t _Subtract(int32_t a, int32_t b) {
    return static_cast<int32_t>(static_cast<uint32_t>(a) - static_cast<uint32_t>(b));
  }
};
inline constexpr Timestamp Timestamp::zero{};

// The times of an event. Each may be unset.
struct EventInterval {
  Timestamp displayTime, eventStartTime, eventEndTime, endTime;  // rewards can be claimed up to the last

  static const engine::ClassInfo& Class();

  EventInterval() = default;
  EventInterval(Timestamp startTime, Timestamp endTime_);
  // Where they are unset, the event is shown from its start on, and lasts as long as its rewards.
  EventInterval(Timestamp displayTime_, Timestamp eventStartTime_, Timestamp eventEndTime_,
                Timestamp endTime_);

  bool IsStarted() const;  // it may be shown
  bool IsNoLimit() const { return eventStartTime.isAny() && endTime.isAny(); }
  bool IsNoEndTime() const { return endTime.isAny(); }
  bool IsClosed() const;
  bool CanDisplay() const;
  bool IsAvailable() const;
  bool CanClaimReward() const;

  // Ends are shown as the last minute before them.
  std::string GetEventStartDisplayTimeString() const;
  std::string GetEventEndDisplayTimeString() const;
  std::string GetClaimEndDisplayTimeString() const;
  std::string GetRemainTimeString() const { return eventEndTime.ToRemainTimeString(); }
};

}  // namespace CV
