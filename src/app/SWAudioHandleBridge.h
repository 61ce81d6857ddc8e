#pragma once

#include "engine/objects/Action.h"

// The microphone for voice chat. Where the sound comes out is the system's business here.
struct SWAudioHandleBridge {
  static bool IsRecodingPermissionGranted();
  static void RequestRecordingPermission(engine::Action<bool> onComplete);
  static bool IsUsingHeadset() { return false; }
  static void SwitchToNormalMode() {}
  static void SwitchToMultiplayMode() {}
};
