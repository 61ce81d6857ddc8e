/*
 * Translates an UpdateFrequency into subscriptions on the events of a battle, and lets a step wait
 * for a lock. RuleOf gives the moment, the side and the filter of a frequency; AddEvent settles
 * the side for the given character and wraps the action in a Listener, which checks the filter
 * whenever the event is raised. AddEvent and RemoveEvent both find their events through EachEvent,
 * so a new moment has to be entered there to work for either.
 */
#include "battle/flow/events/GPEventSystem.h"

#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/events/EventObjs.h"
#include "battle/flow/turns/ATBHandler.h"

namespace GP {

namespace {

constexpr int Capacity = 20;

// The events come in pairs, one for the players and one for the enemies, or alone.
enum class Moment {
  // For frequencies that are known but tied to no event: RemoveEvent passes over them without the
  // message it logs for unlisted ones.
  None,
  Frame,
  TurnCounted,
  BeforeBubbles,
  TurnStart,
  TurnEnd,
  HPChange,
  MPChange,
  Hit,
  Fall,
  Eaten,
  Status,
  Skill
};
// Own and Other are relative to the character that subscribes. AddEvent turns them into Players or
// Enemies before it looks for events.
enum class Side { Players, Enemies, Both, Own, Other };
// What has to hold for the action to be called.
enum Filter : unsigned { Always = 0, Self = 1, Attacker = 2, Norm = 4 };

struct Rule {
  UpdateFrequency frequency;
  Moment moment;
  Side side;
  // Bits of Filter. Self | Norm is 5 and asks for both conditions; Always is 0 and asks for none.
  unsigned filter;
};

const Rule* RuleOf(UpdateFrequency frequency) {
  using enum UpdateFrequency;
  // The table is static because listeners keep pointers to its rows. Self compares the character
  // with the one the event is about, Attacker with the one who struck. SelfNormAtked therefore
  // listens to hits on the other side: for a player, to the enemies' hit event, with that player
  // as attacker.
  static constexpr Rule rules[] = {
      {Never, Moment::None, Side::Both, Always},
      {Everytime, Moment::None, Side::Both, Always},
      {TimeChange, Moment::Frame, Side::Both, Always},
      {TimePerSecondChange, Moment::TurnCounted, Side::Both, Always},
      {SelfStartTurnBeforeSpawnBubbleEvent, Moment::BeforeBubbles, Side::Both, Self},
      {SelfStartNormTurn, Moment::TurnStart, Side::Own, Self | Norm},
      {SelfEndNormTurn, Moment::TurnEnd, Side::Own, Self | Norm},
      {SelfStartTurn, Moment::TurnStart, Side::Own, Self},
      {SelfEndTurn, Moment::TurnEnd, Side::Own, Self},
      {SelfHPChange, Moment::HPChange, Side::Own, Self},
      {SelfMPChange, Moment::MPChange, Side::Own, Self},
      {SelfTakeDmg, Moment::Hit, Side::Own, Self},
      {SelfNormAtked, Moment::Hit, Side::Other, Attacker | Norm},
      {PlayerDie, Moment::Fall, Side::Players, Always},
      {SelfTakeNormDmg, Moment::Hit, Side::Own, Self | Norm},
      {PlayerStartNormTurn, Moment::TurnStart, Side::Players, Norm},
      {PlayerStartTurn, Moment::TurnStart, Side::Players, Always},
      {PlayerEndEatGem, Moment::Eaten, Side::Players, Always},
      {PlayerSelfEndEatGem, Moment::Eaten, Side::Players, Self},
      {PlayerEndTurn, Moment::TurnEnd, Side::Players, Always},
      {PlayerAddStatus, Moment::Status, Side::Players, Always},
      {EnemyStartNormTurn, Moment::TurnStart, Side::Enemies, Norm},
      {EnemyStartTurn, Moment::TurnStart, Side::Enemies, Always},
      {EnemyEndTurn, Moment::TurnEnd, Side::Enemies, Always},
      {EnemyAddStatus, Moment::Status, Side::Enemies, Always},
      {StartTurn, Moment::TurnStart, Side::Both, Always},
      {StartNormTurn, Moment::TurnStart, Side::Both, Norm},
      {EndNormTurn, Moment::TurnEnd, Side::Both, Norm},
      {EndTurn, Moment::TurnEnd, Side::Both, Always},
      {SelfActiveSkillUsed, Moment::Skill, Side::Own, Self},
  };
  const Rule* found = std::ranges::find(rules, frequency, &Rule::frequency);
  return found == std::end(rules) ? nullptr : found;
}

// Calls `visit` with each event of a moment on the chosen sides.
template <class Visit>
void EachEvent(GPEventSystem& hub, Moment moment, bool players, bool enemies, Visit visit) {
  // The two flags matter only for moments that have a pair of events. A single event is visited
  // whatever they say, and where it serves both sides, as before the bubbles, the listener's
  // filter has to tell the characters apart. The events differ in type, so `visit` must be
  // generic.
  auto pair = [&](auto& ofPlayers, auto& ofEnemies) {
    if (players) visit(ofPlayers);
    if (enemies) visit(ofEnemies);
  };
  switch (moment) {
    case Moment::None:
      return;
    case Moment::Frame:
      return visit(hub.updateTimeEvent);
    case Moment::TurnCounted:
      return visit(hub.updateTimePerSecondEvent);
    case Moment::BeforeBubbles:
      return visit(hub.playerStartTurnBeforeSpawnBubbleEvent);
    case Moment::TurnStart:
      return pair(hub.playerStartTurnEvent, hub.enemyStartTurnEvent);
    case Moment::TurnEnd:
      return pair(hub.playerEndTurnEvent, hub.enemyEndTurnEvent);
    case Moment::HPChange:
      return pair(hub.playerHPChangeEvent, hub.enemyHPChangeEvent);
    case Moment::MPChange:
      return pair(hub.playerMPChangeEvent, hub.enemyMPChangeEvent);
    case Moment::Hit:
      return pair(hub.playerTakeDmgEvent, hub.enemyTakeDmgEvent);
    case Moment::Fall:
      return visit(hub.playerDieEvent);
    case Moment::Eaten:
      return visit(hub.playerEndEatBubbleEvent);
    case Moment::Status:
      return pair(hub.playerAddStatusEvent, hub.enemyAddStatusEvent);
    case Moment::Skill:
      return pair(hub.playerUseActiveSkillEvent, hub.enemyUseActiveSkillEvent);
  }
}

// Stands between an event and an action that only wants some of its occasions.
struct Listener {
  engine::Action<> action;
  engine::Identity chara;
  // Points into the static table of RuleOf, so it stays valid as long as the listener does.
  const Rule* rule;

  bool Wants(Filter filter) const { return rule->filter & filter; }
  bool Concerns(engine::Identity who) const { return !Wants(Self) || who == chara; }

  // The argument of the event picks the overload. This one and the two for statuses check nothing,
  // because the rules that lead to them have the filter Always.
  void operator()() const { action(); }
  void operator()(const PlayerStatus*) const { action(); }
  void operator()(const EnemyStatus*) const { action(); }
  void operator()(const EO_EndEatBubble& eaten) const {
    if (Concerns(eaten.player)) action();
  }
  void operator()(const Character* who) const {
    // For turns, Norm means that no skill was behind it: at the end the character's own flag
    // tells, at the start the handler's. The flag is read even if the rule does not ask for Norm,
    // so `who` must not be null, and outside TurnEnd its battle and handler have to exist.
    bool bySkill = rule->moment == Moment::TurnEnd ? who->usedActiveSkill
                                                   : who->gp->aTBHandler->isExtraTurnAfterActiveSkill;
    if (Concerns(who) && !(Wants(Norm) && bySkill)) action();
  }
  void operator()(const EO_CharTakeDmg& hit) const {
    if (Wants(Attacker) && hit.attacker.GetIdentity() != chara) return;
    // For hits, Norm refers to the type of the attack, not to the turn. Rules with Attacker do not
    // set Self, so the defender does not matter to them.
    if (Concerns(hit.defender) && (!Wants(Norm) || hit.atkType == TakeDmgType::Norm)) action();
  }
};

}  // namespace

// The events share one registry and one capacity. Members are initialised in the order of their
// declaration, so a new event belongs at the same place in this list as in the class.
GPEventSystem::GPEventSystem(SkillCompRegistry& addedSC)
    : playerCalcTakeDmgEvent(addedSC, Capacity),
      playerTakeDmgEvent(addedSC, Capacity),
      playerDieEvent(addedSC, Capacity),
      playerResurrectEvent(addedSC, Capacity),
      playerActiveSkillClickEvent(addedSC, Capacity),
      playerUseActiveSkillEvent(addedSC, Capacity),
      playerStartTurnBeforeSpawnBubbleEvent(addedSC, Capacity),
      playerStartTurnEvent(addedSC, Capacity),
      playerEndTurnEvent(addedSC, Capacity),
      playerHPChangeEvent(addedSC, Capacity),
      playerMPChangeEvent(addedSC, Capacity),
      playerAddStatusEvent(addedSC, Capacity),
      playerRemoveStatusEvent(addedSC, Capacity),
      playerStartMoveEvent(addedSC, Capacity),
      playerEnoughMoveEvent(addedSC, Capacity),
      playerStartShootEvent(addedSC, Capacity),
      playerEndMoveEvent(addedSC, Capacity),
      playerEndEatBubbleEvent(addedSC, Capacity),
      enemyStartTurnEvent(addedSC, Capacity),
      enemyEndTurnEvent(addedSC, Capacity),
      enemyUseActiveSkillEvent(addedSC, Capacity),
      enemyCalcTakeDmgEvent(addedSC, Capacity),
      enemyTakeDmgEvent(addedSC, Capacity),
      enemyHPChangeEvent(addedSC, Capacity),
      enemyMPChangeEvent(addedSC, Capacity),
      enemyAddStatusEvent(addedSC, Capacity),
      enemyRemoveStatusEvent(addedSC, Capacity),
      enemyEatBubbleEvent(addedSC, Capacity),
      startGameEvent(addedSC, Capacity),
      victoryEvent(addedSC, Capacity),
      retryEvent(addedSC, Capacity),
      retrySuccessEvent(addedSC, Capacity),
      startTurnEvent(addedSC, Capacity),
      endTurnEvent(addedSC, Capacity),
      startWaveEvent(addedSC, Capacity),
      startedWaveEvent(addedSC, Capacity),
      endWaveEvent(addedSC, Capacity),
      updateTimeEvent(addedSC, Capacity),
      updateTimePerSecondEvent(addedSC, Capacity),
      timeUpEvent(addedSC, Capacity),
      atbStartMove(addedSC, Capacity) {}

GPEventSystem::~GPEventSystem() = default;

void GPEventSystem::AddEvent(const engine::Action<>& action, Character* chara,
                             UpdateFrequency updateFrequency, engine::Identity key, EventPriority priority) {
  const Rule* rule = RuleOf(updateFrequency);
  if (!rule) return;
  Side side = rule->side;
  if (side == Side::Own || side == Side::Other) {
    if (!chara) return GPErrorHandle::Log(GPErrorHandle::InvalidParam, "AddEvent needs a character");
    // Both comparisons in one: a player with Own or an enemy with Other gives Players, the two
    // remaining cases give Enemies.
    side = chara->isPlayer == (side == Side::Own) ? Side::Players : Side::Enemies;
  }
  EachEvent(*this, rule->moment, side != Side::Enemies, side != Side::Players, [&](auto& event) {
    // The event stores the wrapper, not the action itself, which is why the key is needed to
    // remove it. The wrapper gets the action's owner. With Side::Both and a pair of events, the
    // action is added to each of the two.
    event.Add({action.GetOwner(), Listener{action, chara, rule}}, key, priority);
  });
}

void GPEventSystem::RemoveEvent(UpdateFrequency updateFrequency, engine::Identity key) {
  const Rule* rule = RuleOf(updateFrequency);
  if (!rule)
    return GPErrorHandle::Log(GPErrorHandle::Misc, "RemoveEvent for " + std::to_string(int(updateFrequency)) +
                                                       " has not been implemented");
  // No character is known here, so Own and Other search both sides. Frequencies of the same moment
  // share events: removing SelfTakeDmg also takes away a SelfNormAtked that was added with the
  // same key.
  EachEvent(*this, rule->moment, rule->side != Side::Enemies, rule->side != Side::Players,
            [key](auto& event) { event.Remove(key); });
}

void WhenFree(ManagedLock& lock, const engine::Action<>& step) {
  // With a free lock the step has already run when this returns, so the caller must have its own
  // state in order before the call.
  if (!lock.isLocked()) return step();
  // Removing first keeps a step that is asked for twice from waiting twice. The earlier entry is
  // looked up by step and owner, so both have to be the same in each call.
  lock.stateChangeCallOnceEvent.Remove(step, step.GetOwner());
  lock.stateChangeCallOnceEvent.Add(step, step.GetOwner(), 0);
}

}  // namespace GP
