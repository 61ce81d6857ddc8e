/*
 * Gives the battle tests a TestBattle that can also act and listen: a fighter that shoots without
 * skills or fever, shortcuts to the events, the turns left and the kept progress, and damage dealt
 * straight to a character. What goes through gp() needs a running battle. The turn log fills only
 * after NoteTurns has registered its listener.
 */
#pragma once

#include <gmock/gmock.h>

#include "battle/entry/BattleProgress.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/ATBHandler.h"
#include "battle/flow/turns/GPTimeHandler.h"
#include "battle/flow/turns/WaveLogic.h"
#include "support/BattlePlayer.h"
#include "support/TestBattle.h"

// A battle with somebody who plays it, and only shoots. It owns what the test listens to.
struct Battle : TestBattle, engine::Owner {
  using TestBattle::TestBattle;

  BattlePlayer fighter() { return {drive(), {.usesSkills = false, .usesFever = false}}; }
  GP::GPEventSystem& events() const { return *gp()->eventSystem; }
  int turnsLeft() const { return gp()->timeHandler->secondLeft(); }
  static BattleProgress& progress() { return *GameBattleLogic::GetInstance()->battleProgress(); }

  // Who starts a turn from now on: "0" to "3" for the players, "E" for an enemy.
  void NoteTurns() {
    // The battle itself is both owner and key of the listener. Player 0 followed by an enemy reads
    // "0E".
    events().startTurnEvent.Add(
        {this, [this](GP::Character* who) { turns += who->isPlayer ? std::to_string(who->index()) : "E"; }},
        this);
  }
  // No attacker takes part. HP falls but the turn stays open, so tests that need the fall noticed
  // end the turn themselves.
  static void Hurt(GP::Character& who, Long dmg) {
    who.CalcAndApplyDmg(nullptr, dmg, GP::TakeDmgType::Status, -1, GP::DmgEffectType::Normal,
                        GP::DmgTextType::Normal);
  }
  testing::AssertionResult NoLockIsHeld() const {
    for (const ManagedLock* lock : {&events().startWaveLock, &events().startTurnLock, &events().endWaveLock,
                                    &events().endTurnLock, &events().endMPTurnLock})
      if (lock->isLocked()) return testing::AssertionFailure() << "lock " << lock - &events().startWaveLock;
    return testing::AssertionSuccess();
  }

  std::string turns;
};
