/*
 * Turns moments into texts and tells which phase an event is in. Dates are shown in the moment's
 * own time zone, while remaining times are measured against ServerTime. EventInterval fills in
 * missing times when it is built from given ones, and its checks then compare them with the
 * server's present. An unset time compares as true, so it sets no bound.
 */
#include "foundation/time/Timestamp.h"

#include "foundation/numbers/NumberText.h"
#include "foundation/text/Locale.h"
#include "foundation/time/ServerTime.h"

using Common::Locale;
using Common::ServerTime;

namespace CV {

DESCRIBE(Timestamp, engine::NoBase, {"time", &Timestamp::time}, {"timeZone", &Timestamp::timeZone})
DESCRIBE(EventInterval, engine::NoBase, {"displayTime", &EventInterval::displayTime},
         {"eventStartTime", &EventInterval::eventStartTime}, {"eventEndTime", &EventInterval::eventEndTime},
         {"endTime", &EventInterval::endTime})

namespace {

constexpr int32_t Minute = 60, Hour = 3600, Day = 86400;

// Writes the largest unit that fits, and the next one unless it is 0: 90061 gives 1 day and 1
// hour, 86460 just 1 day.
std::string DurationText(int32_t seconds) {
  struct {
    int32_t length;
    const char *key, *placeholder;
  } units[] = {
      {Day, "TIME_DD", "@DD"}, {Hour, "TIME_HH", "@HH"}, {Minute, "TIME_MM", "@MM"}, {1, "TIME_SS", "@SS"}};
  // Seconds stay out of the loop, as no smaller unit follows them; below a minute the last line
  // writes them, 0 included.
  for (size_t i = 0; i + 1 < std::size(units); ++i) {
    const auto &unit = units[i], &next = units[i + 1];
    if (seconds < unit.length) continue;
    std::string text = Locale::Get(unit.key, unit.placeholder, seconds / unit.length);
    int32_t rest = seconds % unit.length / next.length;
    return rest > 0 ? text + Locale::Get(next.key, next.placeholder, rest) : text;
  }
  return Locale::Get("TIME_SS", "@SS", seconds);
}

}  // namespace

DateTime Timestamp::ToUserDateTime() const {
  // Added in 64 bits, because a time near the end of int32_t would overflow.
  return DateTime::FromSeconds(time + int64_t{timeZone} * Hour);
}

int32_t Timestamp::GetRemainTime() const {
  return *this - ServerTime::UnixTimestampNow();
}

std::string Timestamp::ToStringDate() const {
  DateTime date = ToUserDateTime();
  return Locale::Get("TIME_DATE", "@YY", date.year, "@MM", date.month, "@DD", date.day);
}

std::string Timestamp::ToStringLite() const {
  DateTime date = ToUserDateTime();
  return Locale::Get("TIME_LITE", "@MM", date.month, "@DD", date.day, "@HH", ZeroPadded(date.hour, 2), "@mm",
                     ZeroPadded(date.minute, 2));
}

std::string Timestamp::ToStringFull() const {
  DateTime date = ToUserDateTime();
  return Locale::Get("TIME_FULL", "@YY", date.year, "@MM", date.month, "@DD", date.day, "@HH",
                     ZeroPadded(date.hour, 2), "@mm", ZeroPadded(date.minute, 2));
}

std::string Timestamp::ToTimeString() const {
  return DurationText(time);
}

std::string Timestamp::ToRemainTimeString() const {
  // Asked first, since an unset moment would otherwise count as long past and give an empty text.
  if (isAny()) return "--";
  int32_t left = GetRemainTime();
  return left < 0 ? "" : DurationText(left);
}

std::string Timestamp::ToRemainTimeStringNumerical() const {
  int32_t left = GetRemainTime();
  // Hours are not split off: 3725 seconds give "62:05".
  return ZeroPadded(left / Minute, 2) + ":" + ZeroPadded(left % Minute, 2);
}

std::string Timestamp::ToRemainDayString() const {
  return std::to_string(GetRemainTime() / Day);
}

EventInterval::EventInterval(Timestamp startTime, Timestamp endTime_)
    : EventInterval(startTime, startTime, endTime_, endTime_) {}

// An unset display time takes the event's start, and an unset event end takes endTime. If the
// replacement is unset as well, that side stays without a bound.
EventInterval::EventInterval(Timestamp displayTime_, Timestamp eventStartTime_, Timestamp eventEndTime_,
                             Timestamp endTime_)
    : displayTime(displayTime_.isAny() ? eventStartTime_ : displayTime_),
      eventStartTime(eventStartTime_),
      eventEndTime(eventEndTime_.isAny() ? endTime_ : eventEndTime_),
      endTime(endTime_) {}

bool EventInterval::IsStarted() const {
  return ServerTime::UnixTimestampNow() > displayTime;
}
bool EventInterval::IsClosed() const {
  // Needs its own test, as the comparison with an unset end is true and would close an event that
  // has none.
  return !eventEndTime.isAny() && ServerTime::UnixTimestampNow() >= eventEndTime;
}
bool EventInterval::CanDisplay() const {
  return ServerTime::WithinInterval(displayTime, endTime);
}
bool EventInterval::IsAvailable() const {
  return ServerTime::WithinInterval(eventStartTime, eventEndTime);
}
bool EventInterval::CanClaimReward() const {
  return ServerTime::WithinInterval(eventStartTime, endTime);
}

std::string EventInterval::GetEventStartDisplayTimeString() const {
  return eventStartTime.isAny() ? "--" : eventStartTime.ToStringLite();
}
std::string EventInterval::GetEventEndDisplayTimeString() const {
  // One second less moves an end at 12:00:00 to 11:59, the last minute that still belongs to the
  // event.
  return eventEndTime.isAny() ? "--" : (eventEndTime - 1).ToStringLite();
}
std::string EventInterval::GetClaimEndDisplayTimeString() const {
  return endTime.isAny() ? "--" : (endTime - 1).ToStringLite();
}

}  // namespace CV
