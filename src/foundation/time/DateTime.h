#pragma once

#include <cstdint>
#include <string>

// A date and time of day, as a calendar and a clock show it.
struct DateTime {
  int32_t year = 1970, month = 1, day = 1, hour = 0, minute = 0, second = 0;

  // From seconds since the beginning of 1970 in the same place, and back.
  static DateTime FromSeconds(int64_t seconds);
  int64_t ToSeconds() const;

  friend auto operator<=>(const DateTime&, const DateTime&) = default;
};

// The device's clock in its own time zone, for what is no rule of the game.
struct UnixTime {
  static int64_t Now();  // in seconds
  static int64_t NowMS();
  // For a time of this device's clock.
  static int64_t FromDateTime(const DateTime& dateTime);
  static int64_t FromDateTimeMS(const DateTime& dateTime) { return FromDateTime(dateTime) * 1000; }
  static DateTime FromUnixTime(int64_t unixTime);

  static std::string ConvHHMM(int64_t unixTime);             // 09:05
  static std::string ConvHHMMSS(int64_t unixTime);           // 09:05:00
  static std::string ConvYYYYMMDD_HHMMSS(int64_t unixTime);  // 2024/01/31 09:05:00
  static std::string ConvYYYYMMDD(int64_t unixTime);         // 2024年01月31日
};
