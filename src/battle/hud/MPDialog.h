#pragma once

#include "engine/objects/Action.h"

// The questions of a battle that stop it. While one is open, the battle reads no finger.
struct MPDialog {
  static void OpenDialog();
  static void CloseDialog();

  // The back key cancels.
  static void AskRetry(engine::Action<> cancelAction, engine::Action<> okAction);
  static void ConfirmCancelRetry(engine::Action<> cancelAction, engine::Action<> okAction);
};
