#pragma once

#include <cstdint>

namespace services {

// Times are Unix seconds. The game's day begins at four in the morning in Japan, its week on Monday.
constexpr int64_t daySeconds = 86400;

int64_t DayOf(int64_t time);  // days are numbered
int64_t StartOf(int64_t day);
int64_t FirstDayOfWeek(int64_t day);

}  // namespace services
