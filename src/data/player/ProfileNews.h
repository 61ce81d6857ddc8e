#pragma once

#include <utility>

#include "foundation/events/MNotificationController.h"

// Tells a screen that shows what the player owns when to do so anew: once a frame, however often the profile
// has changed in it. Presents are received above any screen.
class ProfileNews final : public engine::Owner, public CV::IMNotificationObserver {
 public:
  void Begin() {
    CV::MNotificationController::GetInstance()->RegisterObserver(
        this, CV::MNotificationIndex::LocalProfile_Updated);
  }
  void End() { CV::MNotificationController::GetInstance()->UnregisterObserver(GetIdentity()); }

  // To be asked late in the frame: the items come after the player's record.
  bool Take() { return std::exchange(_hasCome, false); }

  void HandleNotification(CV::MNotificationIndex, engine::Identity, const engine::Value&) override {
    _hasCome = true;
  }

 private:
  bool _hasCome = false;
};
