#pragma once

#include "battle/BattleEnums.h"
#include "battle/skills/core/ManagedLock.h"
#include "foundation/events/MyEvent.h"

namespace GP {

class Character;
class Enemy;
class EnemyStatus;
class Player;
class PlayerStatus;
class EO_CalcEnemyTakeDmg;
class EO_CalcPlayerTakeDmg;
class EO_EnemyTakeDmg;
class EO_PlayerTakeDmg;
struct EO_EndEatBubble;
struct EO_EnemyEatBubble;
struct EO_PlayerEndMove;
struct EO_PlayerStartShoot;

// The public moments of one battle, and the locks with which a part holds up its next step.
class GPEventSystem {
 public:
  explicit GPEventSystem(SkillCompRegistry& addedSC);
  ~GPEventSystem();

  // Subscribes to the events of that moment, as `chara` meets it. Only the key takes it back.
  void AddEvent(const engine::Action<>& action, Character* chara, UpdateFrequency updateFrequency,
                engine::Identity key, EventPriority priority = EventPriority::Default);
  // Takes back all that the key has on those events.
  void RemoveEvent(UpdateFrequency updateFrequency, engine::Identity key);

  GPEvent<EO_CalcPlayerTakeDmg&> playerCalcTakeDmgEvent;
  GPEvent<EO_PlayerTakeDmg&> playerTakeDmgEvent;  // before the HP falls
  GPEvent<Player*> playerDieEvent;
  GPEvent<Player*> playerResurrectEvent;
  GPEvent<Player*> playerActiveSkillClickEvent;               // before the cut-in
  GPEvent<Player*> playerUseActiveSkillEvent;                 // after it
  GPEvent<Character*> playerStartTurnBeforeSpawnBubbleEvent;  // also for enemies
  GPEvent<Player*> playerStartTurnEvent;
  GPEvent<Player*> playerEndTurnEvent;
  GPEvent<Player*> playerHPChangeEvent;
  GPEvent<Player*> playerMPChangeEvent;
  GPEvent<PlayerStatus*> playerAddStatusEvent;
  GPEvent<PlayerStatus*> playerRemoveStatusEvent;

  GPEvent<Player*> playerStartMoveEvent;   // the finger goes down
  GPEvent<Player*> playerEnoughMoveEvent;  // the drag is long enough for a shot
  GPEvent<const EO_PlayerStartShoot&> playerStartShootEvent;
  GPEvent<const EO_PlayerEndMove&> playerEndMoveEvent;
  GPEvent<const EO_EndEatBubble&> playerEndEatBubbleEvent;

  GPEvent<Enemy*> enemyStartTurnEvent;
  GPEvent<Enemy*> enemyEndTurnEvent;
  GPEvent<Enemy*> enemyUseActiveSkillEvent;
  GPEvent<EO_CalcEnemyTakeDmg&> enemyCalcTakeDmgEvent;
  GPEvent<EO_EnemyTakeDmg&> enemyTakeDmgEvent;  // before the HP falls
  GPEvent<Enemy*> enemyHPChangeEvent;
  GPEvent<Enemy*> enemyMPChangeEvent;
  GPEvent<EnemyStatus*> enemyAddStatusEvent;
  GPEvent<EnemyStatus*> enemyRemoveStatusEvent;
  GPEvent<const EO_EnemyEatBubble&> enemyEatBubbleEvent;  // never raised

  GPEvent<> startGameEvent;
  GPEvent<> victoryEvent;
  GPEvent<> retryEvent;
  GPEvent<> retrySuccessEvent;         // before the players rise
  GPEvent<Character*> startTurnEvent;  // not for the extra turn after a skill
  GPEvent<Character*> endTurnEvent;    // not for a turn that a skill ended
  GPEvent<> startWaveEvent;
  GPEvent<> startedWaveEvent;  // its enemies have appeared
  GPEvent<> endWaveEvent;
  GPEvent<> updateTimeEvent;           // every frame
  GPEvent<> updateTimePerSecondEvent;  // every ended turn
  GPEvent<> timeUpEvent;
  GPEvent<> atbStartMove;

  ManagedLock startWaveLock, startTurnLock;
  ManagedLock endWaveLock;  // held by who acts, and during the walk; the battle's end waits for it too
  ManagedLock endTurnLock;  // held during an attack and a death
  ManagedLock endMPTurnLock, multiplayEndTurnLock, askRetryLock;  // held until a room agrees
};

// Runs the step now if the lock is free, else when its last holder leaves. A step that waits already still
// runs once.
void WhenFree(ManagedLock& lock, const engine::Action<>& step);

}  // namespace GP
