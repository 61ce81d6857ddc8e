// A battle stores the start of every turn, and can go on from the last one that it has stored.

#include "battle/entry/BattleProgress.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/field/bubbles/Bubble.h"
#include "battle/field/bubbles/BubbleHandler.h"
#include "battle/field/moves/PlayerEatBubbleHandler_JP.h"
#include "battle/field/obstacles/ObstacleHandler.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/characters/Enemy.h"
#include "battle/flow/characters/EnemyTeam.h"
#include "battle/flow/characters/Player.h"
#include "battle/flow/characters/PlayerTeam.h"
#include "battle/flow/events/GPEventSystem.h"
#include "battle/flow/turns/GPTimeHandler.h"
#include "battle/flow/turns/TurnRace.h"
#include "battle/flow/turns/WaveLogic.h"
#include "battle/hud/MainUI.h"
#include "battle/presentation/scenes/GPScene.h"
#include "engine/scene/SceneObject.h"
#include "foundation/numbers/RandLib.h"
#include "multiplayer/battle/MPCore.h"

namespace GP {

static bool IsDown(const PlayerTeam& team) {
  return std::ranges::all_of(team.players(), &Player::isDead);
}

void GPMainLogic::StartSyncOrSaveTurnData(Character* character, bool isAfterSkillUsed) {
  SaveTurnData(character, isAfterSkillUsed);
}

void GPMainLogic::SaveTurnData(Character* character, bool isAfterSkillUsed) {
  if (!character || _isWaitingEndAPI) return;  // nobody goes on with a battle that was given up
  // A revived team stands up a moment after its turn has gone on. Until then the stored defeat holds.
  if (IsDown(*playerTeam) && !IsEnding()) return;
  MPGame::GameTurnMessage record = MPGame::MPCore::_CreateGameTurnMessage(
      this, aTBHandler->GetATBIndex(character), isAfterSkillUsed,
      PlayerEatBubbleHandler::GetInstance()->typeToBeGen, aTBHandler->GetATBData(),
      bubbleHandler->GetBubbleBigData(), obstacleHandeler->GetSaveData());
  // Somebody who has made his move while something still holds the turn's end.
  const bool isDone = phase == Phase::WaitEndTurn && character == playerTeam->currentPlayer.Get();
  record.turn.isStart = !isDone;
  GameBattleLogic::GetInstance()->UpdateGameTurnData(std::move(record), this);
}

void GPMainLogic::_Restore() {
  const BattleProgress saved = *_progress;  // the battle writes into its record from its first step on
  const MPGame::GameTurnMessage& turn = saved.gameTurnMessage();

  waveLogic->RestoreCurrentWave(saved.currentWave);
  mainUI->DisplayWaveNum();
  mainUI->DisplayDropBoxNum();
  RandLib::SyncSeed(turn.coreInfo.randomSeed, false);
  Bubble::SetBubbleIdGenerateSeed(turn.coreInfo.bubbleIdGenerateSeed, false);
  timeHandler->RestoreTurnsLeft(saved.turn);
  timeHandler->SyncTimePassed(Long(turn.coreInfo.gameTimeMillisecond) / 1000);
  timeHandler->SyncTimePassedSecond(turn.coreInfo.gamePassedSecond);
  timeHandler->SetSecondUntilNextTurn(0);
  PlayerEatBubbleHandler::GetInstance()->SetExtraBubbleType(static_cast<BubbleType>(turn.turn.syncValue1));
  aTBHandler->SetIsRestore();

  // The wave starts inside this call, with whole blocks and enemies, which then take their saved state.
  gpScene->BattleStartForRestore({this, &GPMainLogic::StartFirstWave});
  for (Player* player : playerTeam->players()) player->myT->SetActive(true);
  turn.characterData.Restore(this, false);
  obstacleHandeler->Restore(turn.additionalGPData.data);
  bubbleHandler->SetBubbleBigData(turn.bubbleDetail.data);
  for (Player* player : playerTeam->players())
    player->ModifyCurrentCD(saved.skillCoolTime.at(static_cast<size_t>(player->index())));
  playerTeam->Item(0)->SetIsUsingActiveSkill_ForCoolTime(saved.isUsingActiveSkill);
  enemyTeam->Item(0)->enemyTurn = saved.enemyTurn;
  aTBHandler->RefreshDotAndIcon();
  if (auto* timedStyle = PlayerEatBubbleHandler_JP::Current()) timedStyle->SetFeverGage(saved.feverGage);

  eventSystem->startedWaveEvent.Add({this, &GPMainLogic::_ResumeTurn}, this);
  GameBattleLogic::GetInstance()->OnRestoreEvent(this);
}

void GPMainLogic::_ResumeTurn() {
  eventSystem->startedWaveEvent.Remove(this);
  if (_progress->victory || _progress->isWon) return aTBHandler->RestoreVictory();
  if (IsDown(*playerTeam)) {
    // A retry ends the turn in which the team has fallen, and the wave if its enemies fell too. A continue
    // gives all turns anew.
    auto countTurn = [this] {
      eventSystem->retrySuccessEvent.Remove(aTBHandler.get());
      if (enemyTeam->CheckIfAllEnemyDie()) return aTBHandler->EndTurn(false, true);
      eventSystem->endTurnEvent.Invoke(enemyTeam->Item(0));
      aTBHandler->PlayATB();
    };
    eventSystem->retrySuccessEvent.Add({this, countTurn}, aTBHandler.get());
    // They fall before the question, as they did.
    if (enemyTeam->KillZeroHPEnemy()) aTBHandler->PauseATB();
    return WhenFree(eventSystem->endTurnLock, {this, &GPMainLogic::Retry});
  }
  if (_progress->turn == 0) return;  // the last turn had ended, and the next is an ordinary one
  if (const bool hasMoved = !_progress->gameTurnMessage().turn.isStart; hasMoved || enemyTeam->IsBeaten()) {
    // A fever is stored as it ends, and its turn is over.
    aTBHandler->PauseATB();
    Character* actor = aTBHandler->race().Upcoming().front();
    if (hasMoved && actor->isPlayer) {
      eventSystem->playerEndTurnEvent.Invoke(static_cast<Player*>(actor));
      GameBattleLogic::GetInstance()->CharacterTurnStatistic(0, 0, 0);
    }
    return actor->StartEndCharacterTurn();
  }
  // What a turn's start brings isn't given again in the extra turn after a skill.
  aTBHandler->StartTurn(_progress->gameTurnMessage().turn.isUsedSkill, true,
                        _progress->useActiveSkill() >= 0);
}

}  // namespace GP
