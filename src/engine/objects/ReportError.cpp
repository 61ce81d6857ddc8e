/*
 * Logs the exception being handled. Call it inside a catch block, because a bare throw elsewhere
 * ends the program.
 */
#include "engine/platform/Log.h"
#include "engine/scene/Scene.h"

namespace engine {

void ReportError(Identity owner) {
  std::string where = Scene::Describe(owner);
  if (!where.empty()) where += ": ";
  try {
    throw;
  } catch (const std::exception& error) {
    Log::Exception(where + error.what());
  } catch (...) {
    Log::Exception(where + "an unknown error");
  }
}

}  // namespace engine
