#pragma once

#include "engine/objects/Action.h"

// Only asks whether voice chat may use the microphone: where sound comes out is the system's business here.
// The game's sounds are in app/sound/, the voices of a room in multiplayer/voice/.
struct SWAudioHandleBridge {
  static bool IsRecodingPermissionGranted();
  static void RequestRecordingPermission(engine::Action<bool> onComplete);
  static bool IsUsingHeadset() { return false; }
  static void SwitchToNormalMode() {}
  static void SwitchToMultiplayMode() {}
};
