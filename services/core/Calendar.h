#pragma once

#include <cstdint>

namespace services {

// Times are Unix seconds. The game's day begins at four in the morning in Japan, its week on Monday.
constexpr int64_t daySeconds = 86400;

int64_t DayOf(int64_t time);  // days are numbered
int64_t StartOf(int64_t day);
int64_t FirstDayOfWeek(int64_t day);
// Another number in each day, week or month, for the intervals 1 to 3; otherwise always 0.
int64_t PeriodOf(int64_t time, int64_t interval);

}  // namespace services
