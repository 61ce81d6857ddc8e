/*
 * Converts between seconds since 1970 and calendar fields, and formats moments for display.
 * DateTime knows no time zone; UnixTime adds the device's offset before it splits a moment into
 * fields, and takes it off again on the way back. The Conv methods go through FromUnixTime, so
 * they show local time.
 */
#include "foundation/time/DateTime.h"

#include <chrono>

#include "engine/scene/Time.h"
#include "foundation/numbers/NumberText.h"

DateTime DateTime::FromSeconds(int64_t seconds) {
  using namespace std::chrono;
  sys_seconds time{std::chrono::seconds(seconds)};
  // floor rounds down before 1970 too, which keeps the time of day from going negative: -1 gives
  // 1969/12/31 23:59:59.
  sys_days midnight = floor<days>(time);
  year_month_day date(midnight);
  hh_mm_ss clock(time - midnight);
  return {static_cast<int>(date.year()),
          static_cast<int32_t>(static_cast<unsigned>(date.month())),
          static_cast<int32_t>(static_cast<unsigned>(date.day())),
          static_cast<int32_t>(clock.hours().count()),
          static_cast<int32_t>(clock.minutes().count()),
          static_cast<int32_t>(clock.seconds().count())};
}

int64_t DateTime::ToSeconds() const {
  using namespace std::chrono;
  sys_days date = std::chrono::year(year) / month / day;
  // The time of day is added unchecked, so hour 24 gives midnight of the next day.
  return date.time_since_epoch().count() * 86400 + hour * 3600 + minute * 60 + second;
}

int64_t UnixTime::Now() {
  return NowMS() / 1000;
}

int64_t UnixTime::NowMS() {
  return engine::Time::UnixMilliseconds();
}

int64_t UnixTime::FromDateTime(const DateTime& dateTime) {
  // With a zone of +540 minutes, 09:00 on the device's clock is 00:00 UTC.
  return dateTime.ToSeconds() - engine::Time::TimeZoneMinutes() * 60;
}

DateTime UnixTime::FromUnixTime(int64_t unixTime) {
  return DateTime::FromSeconds(unixTime + engine::Time::TimeZoneMinutes() * 60);
}

std::string UnixTime::ConvHHMM(int64_t unixTime) {
  DateTime time = FromUnixTime(unixTime);
  return ZeroPadded(time.hour, 2) + ":" + ZeroPadded(time.minute, 2);
}

std::string UnixTime::ConvHHMMSS(int64_t unixTime) {
  return ConvHHMM(unixTime) + ":" + ZeroPadded(FromUnixTime(unixTime).second, 2);
}

std::string UnixTime::ConvYYYYMMDD_HHMMSS(int64_t unixTime) {
  DateTime time = FromUnixTime(unixTime);
  return ZeroPadded(time.year, 4) + "/" + ZeroPadded(time.month, 2) + "/" + ZeroPadded(time.day, 2) + " " +
         ConvHHMMSS(unixTime);
}

std::string UnixTime::ConvYYYYMMDD(int64_t unixTime) {
  DateTime time = FromUnixTime(unixTime);
  return ZeroPadded(time.year, 4) + "年" + ZeroPadded(time.month, 2) + "月" + ZeroPadded(time.day, 2) + "日";
}
