#pragma once

#include <optional>

#include "core/Call.h"

namespace services {

// A player asks the mates of all guilds for air, which brings the free draw of a machine nearer.
struct AirRequest {
  int64_t uid = 0, machineId = 0;
  int64_t start = 0, end = 0;
};

// None unless it is open now. Some residents have one every day, from its beginning.
std::optional<AirRequest> OpenAirRequest(Call& call, int64_t uid);

}  // namespace services
