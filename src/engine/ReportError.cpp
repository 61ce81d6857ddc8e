/*
 * Logs the exception being handled; call it inside a catch block, since `throw;` elsewhere ends
 * the program.
 */
#include <string>

#include "engine/Action.h"
#include "engine/Log.h"

namespace engine {

void ReportError(Identity) {
  try {
    throw;
  } catch (const std::exception& error) {
    Log::Error(error.what());
  } catch (...) {
    Log::Error("an unknown error");
  }
}

}  // namespace engine
