#pragma once

#include <memory>
#include <string>

#include "engine/objects/Action.h"

namespace MPGame {
class MPPlayer;
}

// The questions and notices of a battle that stop it. While one is open, the battle reads no finger.
struct MPDialog {
  using Player = std::shared_ptr<MPGame::MPPlayer>;

  static void OpenDialog();
  static void CloseDialog();

  // The back key cancels.
  static void AskRetry(engine::Action<> cancelAction, engine::Action<> okAction);
  static void ConfirmCancelRetry(engine::Action<> cancelAction, engine::Action<> okAction);
  static void UpdateQuestion();  // either of them no longer speaks of friends who have gone

  // Another player is gone; this one has lost the room, which is told only once at a time. The callback runs
  // however the notice is closed.
  static void RealDisconnect(const Player& player, engine::Action<Player> callback);
  static void SelfRealDisconnect(const Player& player, engine::Action<Player> callback);
  static std::string EndWithout(const MPGame::MPPlayer& master);  // the text of that notice
  static bool IsAnyDisconnectShown();
  static void CloseDisconnectDialogs();  // at the battle's end: it takes no touches afterwards

  // These have no buttons.
  static void OpenWaitRetryDialog();
  static void CloseWaitRetryDialog();
  static void OpenWaitingForPlayersDialog();  // not over a notice
  static void CloseWaitingForPlayersDialog(engine::Action<> callback = {});
  static void OpenLoadingDialog(engine::Identity key, engine::Action<> callback = {});
  static void CloseLoadingDialog(engine::Identity key, engine::Action<> callback = {});
};
