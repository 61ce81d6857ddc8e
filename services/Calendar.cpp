#include "Calendar.h"

namespace services {
namespace {

constexpr int64_t shift = (9 - 4) * 3600;  // Japan's time zone, less the hours before four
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

}  // namespace services
