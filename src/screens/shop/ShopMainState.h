#pragma once

#include "app/state/GameState.h"

// The state of the shop. Its option "MODE" chooses the screen: "GACHA" the list of machines, which gets
// "MachineID" and "BackView"; "COINSHOP" the coin shop; anything else the hub.
class ShopMainState : public CV::GameState {
 public:
  static const engine::ClassInfo& Class();

  void Init() override;
  bool OnEnter() override;
};
