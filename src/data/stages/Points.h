#pragma once

#include <cstdint>
#include <string_view>

// A player's sum of points from a record: it may be greater than any other number there. A fraction is left
// out. Throws std::invalid_argument for a text that is no number.
int64_t ReadPoints(std::string_view text);
