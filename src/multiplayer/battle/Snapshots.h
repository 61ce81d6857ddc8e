#pragma once

#include "multiplayer/records/TurnMessages.h"

// How a follower takes over what the master has recorded of the battle.
namespace MPGame::Snapshots {

// The master's characters, but with each own value that travels as the master's does: fractions don't.
GP::SyncDatas WithOwnFractions(GP::SyncDatas ofMaster, const GP::SyncDatas& own);
void Restore(GP::GPMainLogic& battle, const GP::SyncDatas& ofMaster);

// A battle can be shown with it.
bool IsInRange(const GameTurnMessage& start);

}  // namespace MPGame::Snapshots
