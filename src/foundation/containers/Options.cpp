/*
 * Names the option in the error that Get reports before it returns the caller's fallback.
 */
#include "foundation/containers/Options.h"

#include "foundation/system/Debug.h"

void Options::_LogWrongType(const engine::Value& key) {
  const std::string name = key.Or(std::to_string(key.Or<int32_t>(0)));
  Debug::LogError("The option " + name + " is of another type than its reader expects");
}
