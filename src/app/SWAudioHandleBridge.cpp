/*
 * Answers questions about the microphone permission through PermissionController.
 */
#include "app/SWAudioHandleBridge.h"

#include "app/PermissionController.h"

using CV::PermissionController;

bool SWAudioHandleBridge::IsRecodingPermissionGranted() {
  return PermissionController::GetInstance()->IsPermissionGranted(
      PermissionController::PermissionType::RecordAudio);
}

void SWAudioHandleBridge::RequestRecordingPermission(engine::Action<bool> onComplete) {
  // If the permission is there already, the callback runs within this call and the player isn't
  // asked; otherwise it is passed on with the request.
  if (IsRecodingPermissionGranted()) return onComplete(true);
  PermissionController::GetInstance()->GrantPermission(PermissionController::PermissionType::RecordAudio,
                                                       std::move(onComplete));
}
