/*
 * Drives the battle turn by turn. While the clock runs, the frame update starts a turn for the
 * race's leader; that pauses the clock, sets up the field, waits for a lock and hands over to the
 * character. Ending the turn waits for another lock, then either gives the same character an extra
 * turn or restarts the clock, advances the race and redraws the bar. Init has to come first, then
 * InitWave and StartWave for each wave. A refresh of the order also writes it to the battle
 * progress, except while a saved order is being kept.
 */
#include "battle/flow/turns/ATBHandler.h"

#include <algorithm>

#include "battle/entry/BattleProgress.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/moves/PlayerEatBubbleHandler.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/data/GPData.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/GPTimeHandler.h"
#include "battle/flow/turns/TurnOrderBar.h"
#include "battle/flow/turns/TurnRace.h"
#include "battle/flow/turns/WaveLogic.h"
#include "battle/hud/team/PlayerSkillReadyIcon.h"
#include "battle/hud/team/PlayerUI.h"
#include "battle/presentation/input/InputHandler.h"
#include "foundation/events/UpdateControl.h"
#include "foundation/system/Debug.h"

namespace GP {

using engine::Action;

// The bar has `Ahead` slots and turn records carry `DISP_TURN_NO` entries, so the two counts can
// only change together.
static_assert(ATBHandler::DISP_TURN_NO == TurnRace::Ahead);

namespace {

// Null when no progress is kept, so turns test it first. Restoring an order or a victory
// dereferences it at once and needs one to exist.
BattleProgress* Progress() {
  return GameBattleLogic::GetInstance()->battleProgress().get();
}

// The player watches for a second, and then what was done in the stored turn is done again.
void Repeat(engine::Identity owner, Action<> deed) {
  // Input stays off until the deed is done, so the player can't make a move of their own in
  // between.
  InputHandler::SetOverrideInputHandle(DisabledInputHandle::GetInstance());
  UpdateControl::CallFuncAfter({owner,
                                [deed = std::move(deed)] {
                                  deed();
                                  InputHandler::ReturnToNormal();
                                }},
                               1);
}

}  // namespace

ATBHandler::ATBHandler() : _race(std::make_unique<TurnRace>()) {}
ATBHandler::~ATBHandler() = default;

void ATBHandler::Init(GPMainLogic* gp) {
  _gp = gp;
  gp->eventSystem->playerResurrectEvent.Add({this, &ATBHandler::PlayChar}, this);
  _bar = std::make_unique<TurnOrderBar>();
  // No turn may start before StartWave lets the clock run.
  isTimePause = true;
}

void ATBHandler::InitWave(int32_t /*numOfWave*/) {
  // Players go in before enemies. Ties in the race go to the earlier entry, and saved times are
  // matched by position, so this order has to stay the same.
  std::vector<Character*> characters(_gp->playerTeam->players().begin(), _gp->playerTeam->players().end());
  characters.insert(characters.end(), _gp->enemyTeam->enemies().begin(), _gp->enemyTeam->enemies().end());
  // Must precede the refresh: while a turn counts as running, `_current` is not replaced by the
  // new leader.
  _LeaveTurn();
  if (!_keepsSavedOrder || !_race->Restore(characters, *Progress())) _race->Start(characters);
  _refreshDotAndIcon(false);
  // Removed before it is added, so that a later wave doesn't leave the update registered twice.
  UpdateControl::myEvent->Remove({this, &ATBHandler::_Update});
  UpdateControl::myEvent->Add({this, &ATBHandler::_Update});
}

void ATBHandler::StartWave() {
  // Both flags fall before PlayATB, which announces the start only if a wave is running. From here
  // on speed changes count and the order is saved again.
  _endWave = _keepsSavedOrder = false;
  PlayATB();
  _gp->bubbleHandler->ToTransparent();
}

void ATBHandler::EndWave() {
  PauseATB();
  _endWave = true;
}

void ATBHandler::Disable() {
  EndWave();
  UpdateControl::myEvent->Remove({this, &ATBHandler::_Update});
}

void ATBHandler::Destroy() {
  EndIdentity();
}

void ATBHandler::PlayATB() {
  isTimePause = false;
  if (!_endWave) _gp->eventSystem->atbStartMove.Invoke();
}

void ATBHandler::_Update() {
  // A turn held up by a game pause has not stopped the clock yet, so `_waitsForUnpause` keeps each
  // frame from starting another one.
  if (isTimePause || _endWave || _waitsForUnpause || _gp->IsEnding()) return;
  if (BattleProgress* progress = Progress(); progress && (progress->victory || progress->isWon)) return;
  StartTurn(false);
}

// ---- The start of a turn

void ATBHandler::StartTurn(bool isAfterSkillUsed, bool isRestore, bool isAutoUseActiveSkill,
                           std::shared_ptr<StartShootData> startShootData) {
  if (BattleProgress* progress = Progress()) progress->turn = _gp->timeHandler->secondLeft();
  if (_gp->IsEnding() || _waitsForUnpause) return;
  isExtraTurnAfterActiveSkill = isAfterSkillUsed;
  if (_gp->isGamePaused) {
    _waitsForUnpause = true;
    // Starts the same turn again with copies of its arguments. The flag has to be cleared first,
    // since StartTurn returns at once while it is set.
    auto goOn = [=, this](bool /*paused*/) {
      _gp->isGamePaused.stateChangeEvent.Remove(this);
      _waitsForUnpause = false;
      StartTurn(isAfterSkillUsed, isRestore, isAutoUseActiveSkill, startShootData);
    };
    return _gp->isGamePaused.stateChangeEvent.Add({this, goOn}, this, 0);
  }

  PauseATB();
  _isInTurn = true;
  _gp->eventSystem->playerStartTurnBeforeSpawnBubbleEvent.Invoke(_current);
  bool isMaster = _gp->IsLocalPlayerMaster();
  // Only the master opens the field and spawns bubbles here; the other devices do both in
  // RemoteStartTurn.
  if (isMaster) _OpenField();
  if (!isRestore) PlayerEatBubbleHandler::GetInstance()->GenExtraBubbleType();
  // A restored turn has its own, unless it was stored when a fever had eaten them all.
  const bool hasBubbles = isRestore && _gp->bubbleHandler->ActiveBubbleCount() > 0;
  if (isMaster && !isAfterSkillUsed && !hasBubbles) _SpawnBubbles();
  _gp->StartSyncOrSaveTurnData(isMaster ? _current : nullptr, isAfterSkillUsed);
  // GPTimeHandler holds this lock while its seconds until the next turn are 1 or more.
  WhenFree(
      _gp->eventSystem->startTurnLock,
      {this, [=, this] { _StartTurnAfterLock(isAfterSkillUsed, isAutoUseActiveSkill, startShootData); }});
}

void ATBHandler::RemoteStartTurn(const std::vector<ATBData>& /*dataList*/, int32_t index, bool isUsedSkill) {
  // Indices below `PlayerSlots` are players and the rest enemies, so `PlayerSlots` itself is enemy
  // 0. An unknown index is logged and leaves `_current` as it was.
  Character* character = index < PlayerSlots ? _gp->playerTeam->GetCharacter(index)
                                             : _gp->enemyTeam->GetCharacter(index - PlayerSlots);
  if (!character) return GPErrorHandle::Log(GPErrorHandle::Sync, "no character " + std::to_string(index));
  _current = character;
  _OpenField();
  if (!isUsedSkill) _SpawnBubbles();
}

void ATBHandler::_OpenField() {
  _gp->SetPhase(_current->isPlayer ? GPMainLogic::Phase::WaitPlayerInput : GPMainLogic::Phase::WaitEndTurn);
  _gp->bubbleHandler->ToOpaque();
}

void ATBHandler::_SpawnBubbles() {
  if (_current->isPlayer) _gp->bubbleHandler->GenBubblesForCharacterRound(_current);
}

void ATBHandler::_StartTurnAfterLock(bool isAfterSkillUsed, bool isAutoUseActiveSkill,
                                     const std::shared_ptr<StartShootData>& startShootData) {
  // An extra turn after a skill is not announced as a new one, though the character's own
  // StartTurn below runs for both.
  if (!isAfterSkillUsed) _gp->eventSystem->startTurnEvent.Invoke(_current);
  if (_current->isPlayer && isAutoUseActiveSkill)
    Repeat(this, {static_cast<Player*>(_current), &Player::UseActiveSkill});
  else if (_current->isPlayer && startShootData)
    Repeat(this,
           [startShootData] { PlayerEatBubbleHandler::GetInstance()->SetStartShootData(*startShootData); });
  _current->StartTurn(isAfterSkillUsed);
}

// ---- The end of a turn

void ATBHandler::EndTurn(bool isEndTurnByActiveSkill, bool isEndWave, bool /*isCalcNextTurnTime*/) {
  GPEventSystem& events = *_gp->eventSystem;
  // While the battle is ending or a retry is open, the turn isn't closed. Closing it is put off
  // until the retry succeeds, unless Continue drops that listener first.
  if (_gp->isEndingGameOrRetry) {
    _refreshDotAndIcon(true);
    // Without the extra turn of a skill: it would find the team still down, and lose the battle again.
    auto endAgain = [this, isEndWave] {
      _gp->eventSystem->retrySuccessEvent.Remove(this);
      EndTurn(false, isEndWave, false);
    };
    events.retrySuccessEvent.Add({this, endAgain}, this);
    if (Progress()) _gp->SaveTurnData(_gp->playerTeam->Item(0), false);
    return;
  }
  _gp->SetPhase(GPMainLogic::Phase::WaitStartTurn);
  _gp->OnEndTurn();
  WhenFree(events.multiplayEndTurnLock,
           {this, [=, this] { _EndTurnAfterMultiplayLock(isEndTurnByActiveSkill, isEndWave); }});
}

void ATBHandler::_EndTurnAfterMultiplayLock(bool isEndTurnByActiveSkill, bool isEndWave) {
  // Comes first because it clears `isStartWaveCalled`, which trueEndTurn reads to tell that no
  // wave is running.
  if (isEndWave) _gp->waveLogic->EndWave();
  // The extra turn skips trueEndTurn: the race doesn't advance, no turn is counted, and `_current`
  // acts again. If the wave is over there is no extra turn.
  if (isEndTurnByActiveSkill) return isEndWave ? _gp->playerTeam->EndActingLook() : StartTurn(true);
  // The clock runs again already, but the next turn starts only from a later frame's update, when
  // trueEndTurn has picked the new `_current`.
  PlayATB();
  _gp->bubbleHandler->ToTransparent();
  if (_current->isPlayer)
    for (Player* player : _gp->playerTeam->players()) player->ui->skillReadyIcon->ActiveSkillCanPress(false);
  trueEndTurn();
}

void ATBHandler::trueEndTurn() {
  // Goes out while `_current` is still the one who acted. GPTimeHandler counts the turn on this
  // event, so `secondLeft` below is already one lower.
  _gp->eventSystem->endTurnEvent.Invoke(_current);
  _LeaveTurn();
  // A player who has fallen in its turn has left the race already, and the next one's turn is still to come.
  _refreshDotAndIcon(!(_current->isPlayer && _current->isDead));

  // The last one is saved as it has ended. Between two waves there is nothing to save: the stored turn stays.
  if (_gp->timeHandler->secondLeft() > 0 || !_gp->waveLogic->isStartWaveCalled) return;
  if (BattleProgress* progress = Progress()) progress->turn = 0;
  _gp->SaveTurnData(_gp->playerTeam->Item(0), false);
}

void ATBHandler::_LeaveTurn() {
  _isInTurn = isExtraTurnAfterActiveSkill = false;
}

void ATBHandler::RestoreVictory() {
  engine::Routine::Start(this, _RestoreVictory());
}

engine::Routine ATBHandler::_RestoreVictory() {
  if (Progress()->enemyHPLeft <= 0) {  // else the boss was only hurt
    // The wave is ended only after the fall has played out.
    co_await _gp->enemyTeam->Item(0)->Die();
    EndTurn(false, true, false);
  }
  _gp->Victory();  // against a boss it may have come before the last wave
}

// ---- The order

void ATBHandler::Continue() {
  // Otherwise the put-off end of the lost turn would still run on the next successful retry.
  _gp->eventSystem->retrySuccessEvent.Remove(this);
  _LeaveTurn();  // that of the defeat is over
  if (!_endWave && _gp->enemyTeam->CheckIfAllEnemyDie()) return EndTurn(false, true);  // both sides fell
  if (_race->PutPlayersFirst()) _refreshDotAndIcon(false);
}

void ATBHandler::PauseChar(Character* character) {
  if (_race->SetDisabled(character, true)) _refreshDotAndIcon(false);
}

void ATBHandler::PlayChar(Character* character) {
  if (_race->SetDisabled(character, false)) _refreshDotAndIcon(false);
}

void ATBHandler::ChangeCharSpd(Character* character) {
  // A restored order has its waits drawn already; following a speed change now would replace them
  // with new ones.
  if (_keepsSavedOrder || (_gp->isRestoring && !_gp->isCorrecting)) return;
  if (_race->FollowSpeed(character)) _refreshDotAndIcon(false);
}

void ATBHandler::RefreshDotAndIcon() {
  _refreshDotAndIcon(false);
}

// With `add` the race first moves past the current turn; without it the same order is shown again.
// If no enemy lives, the icons are hidden and neither the race, `_current` nor the saved order
// changes.
void ATBHandler::_refreshDotAndIcon(bool add) {
  auto isLivingEnemy = [](const TurnRace::Runner& runner) {
    return !runner.character->isPlayer && !runner.character->isDead;
  };
  if (std::ranges::none_of(_race->runners(), isLivingEnemy)) return _bar->Hide();

  if (add) _race->Advance();
  TurnRace::Turns turns = _race->Upcoming();
  // A race with a leader has one for every slot, so testing the first is enough. It is null only
  // when nobody can run.
  if (turns.front()) {
    if (!_isInTurn) _current = turns.front();
    // An enemy's extra turn doesn't ask its script.
    int32_t enemyTurns = !_current->isPlayer && isExtraTurnAfterActiveSkill ? -1 : 0;
    for (size_t slot = 0; slot < turns.size(); ++slot) {
      if (turns[slot]->isPlayer) {
        _bar->ShowPlayer(slot, turns[slot]->index());
      } else {
        auto* enemy = static_cast<Enemy*>(turns[slot]);
        // With `enemyTurn` at 3, the first enemy slot asks about turn 4 and a second slot of the
        // same enemy about 5. In an enemy's extra turn the count starts one lower, at 3.
        _bar->ShowEnemy(slot, enemy->willUseSkill(enemy->enemyTurn + ++enemyTurns));
      }
    }
  }
  if (BattleProgress* progress = Progress(); progress && !_keepsSavedOrder) _race->Save(*progress);
}

void ATBHandler::SetAlpha(float alpha) {
  _bar->SetAlpha(alpha);
}

int32_t ATBHandler::GetATBIndex(const Character* character) const {
  return character->atbIndex();
}

// On false `playerIndex` is left untouched.
bool ATBHandler::TryGetPlayerIndex(int32_t atbIndex, int32_t& playerIndex) const {
  if (atbIndex < 0 || atbIndex >= PlayerSlots) return false;
  playerIndex = atbIndex;
  return true;
}

}  // namespace GP
