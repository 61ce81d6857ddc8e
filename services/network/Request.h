#pragma once

#include "core/Feature.h"
#include "core/Fields.h"

namespace services {

// Compares the names, their order and the forms of the values with what the endpoint expects, and refuses the
// request at the first difference. In the result, those that were left out are empty.
Fields CheckedParameters(const Endpoint& endpoint, const Fields& given);

// Some parameters are repeated in the address, in a fixed order. A retry sends the same body again, with new
// times in the address and its number behind them.
void CheckQuery(const Fields& given, const Fields& query);

}  // namespace services
