/*
 * Translates the game's permission types into Android's names and lets the device check or request
 * them.
 */
#include "app/PermissionController.h"

#include <array>

#include "engine/platform/Device.h"

namespace CV {

DESCRIBE(PermissionController, engine::Component)

namespace {
// Indexed by PermissionType, so the order must match: RecordAudio is 0, WriteExternalStorage 1. A
// new type needs its name at the same place.
constexpr std::array Names{"android.permission.RECORD_AUDIO", "android.permission.WRITE_EXTERNAL_STORAGE"};
}

bool PermissionController::IsPermissionGranted(PermissionType permission) const {
  return engine::Device::IsPermitted(Names[size_t(permission)]);
}

void PermissionController::GrantPermission(PermissionType permission,
                                           engine::Action<bool> onRequestCompleted) {
  engine::Device::AskPermission(Names[size_t(permission)], std::move(onRequestCompleted));
}

}  // namespace CV
