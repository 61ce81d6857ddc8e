/*
 * Turns Unix times into numbered game days, and those into weeks and months, so that two times can
 * be compared by period.
 */
#include "core/Calendar.h"

#include <chrono>

namespace services {
namespace {

// Unix second 68400 is four in the morning in Japan: with these 18000 it makes 86400, the start of
// day 1.
constexpr int64_t shift = (9 - 4) * 3600;  // Japan's time zone, less the hours before four
// Day 0, 1 January 1970, was a Thursday.
constexpr int64_t firstMonday = 4;

}  // namespace

int64_t DayOf(int64_t time) {
  return (time + shift) / daySeconds;
}
int64_t StartOf(int64_t day) {
  return day * daySeconds - shift;
}
int64_t FirstDayOfWeek(int64_t day) {
  return day - (day - firstMonday) % 7;
}
int64_t PeriodOf(int64_t time, int64_t interval) {
  const int64_t day = DayOf(time);
  const std::chrono::year_month_day date{std::chrono::sys_days{std::chrono::days{day}}};
  switch (interval) {
    case 1:
      return day;
    case 2:
      return FirstDayOfWeek(day);
    case 3:
      return int{date.year()} * 12 + unsigned{date.month()};
    default:
      return 0;
  }
}

}  // namespace services
