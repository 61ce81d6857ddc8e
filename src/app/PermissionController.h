#pragma once

#include "app/ApplicationControl.h"

namespace CV {

// What the player allows the game to do on the device.
class PermissionController : public LogicComponent<PermissionController> {
 public:
  static const engine::ClassInfo& Class();
  enum class PermissionType { RecordAudio, WriteExternalStorage };

  bool IsPermissionGranted(PermissionType permission) const;
  // Asks the player, who answers later.
  void GrantPermission(PermissionType permission, engine::Action<bool> onRequestCompleted);
};

}  // namespace CV
