/*
 * Reports the end of a battle to the server and turns the reply into the result for the victory
 * screens and into news for the player's profile and zones. Each report takes its ids and floor
 * hash from the entry record, and its reply handler builds the result before it touches the rest.
 * Battles of one player are sent through AskServer, those of a room straight through the API. The
 * handlers also read the entry record, so the order in which they build the result, call back and
 * drop the records matters.
 */
#include "battle/entry/GameResultLogic.h"

#include <algorithm>

#include "app/StoreDataController.h"
#include "app/state/GameStateController.h"
#include "battle/entry/BattleProgress.h"
#include "battle/entry/GameBattleLogic.h"
#include "battle/entry/GameEnterLogic.h"
#include "data/records/RecordList.h"
#include "data/stages/StageController.h"
#include "growth/GrowthInfoController.h"
#include "multiplayer/records/BattleMessages.h"
#include "server/API.h"
#include "server/AskServer.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserProfileLogic.h"
#include "tutorial/TutorialController.h"
#include "ui/DialogController.h"

using namespace Server::Json;
using engine::Action;
using Game::ZoneType;
using LocalPlayer::Profile;

namespace {

// The reference points into the record that GameEnterLogic holds, and its Reset lets go of that
// record. Ask again after a reset instead of keeping the reference.
const GameEnterData& Entry() {
  return *GameEnterLogic::GetInstance()->GetCurrentGameEnterData();
}

void DropRecords() {
  GameBattleLogic::GetInstance()->ResetAllGameplayData();
}

void LeaveStory() {
  DropRecords();
  CV::GameStateController::GetInstance()->RunState(IGameState::State::AdventureMainState);
}

// The server says that there is no such battle any more, which the player can accept.
bool IsBattleGone(const Common::Message& refusal) {
  constexpr int32_t reasons[] = {802, 803, 805, 806, 807, 808};
  return std::ranges::find(reasons, refusal.subCode) != std::end(reasons);
}

// A battle in a Hell zone can end with the boss still alive. It is then reported as an update with
// the HP that is left, not as a completion.
bool IsBossLeft(float enemyHPLeft) {
  return Entry().currentZoneType() == ZoneType::Hell && enemyHPLeft > 0;
}

// As the zone counts it, without the floor's factor.
int32_t BossRemainingHp(float enemyHPLeft) {
  // With a factor of 1.5, 30000 HP in battle are reported as 20000. A factor of 0 or less leaves
  // the HP undivided. The cap of 2e9 stays below the int32_t maximum of 2147483647, because
  // casting a larger float would be undefined.
  float factor = Entry().currentFloorInfo ? Entry().currentFloorInfo->difficultyFactors[0] : 1;
  return static_cast<int32_t>(std::min(factor > 0 ? enemyHPLeft / factor : enemyHPLeft, 2e9f));
}

void TakeBelongings(const BattleCompleteJson& reply) {
  LocalPlayer::Apply(reply);
  Profile().inventory.UpdateTutor(reply.tutorInventory, true);
  Profile().inventory.UpdateItem(reply.itemInventory);
  if (reply.userData) Profile().gameProgress.Update(*reply.userData);
}

// A list that the reply lacks leaves the stored one as it is. The floor lists name no zone
// themselves here, so they all go to the zone the caller passes, which is the one just played.
void TakeStages(const BattleCompleteJson::Data& data, int32_t zoneId) {
  StageController* stages = StageController::GetInstance();
  if (!data.zone.empty()) stages->UpdateSingleZone(data.zone);
  if (data.floors) stages->UpdateFloorsOfZone(zoneId, data.floors);
  if (data.dungeonFloors) stages->UpdateFloorsOfZone(zoneId, data.dungeonFloors);
  if (data.previousDungeonFloors) stages->UpdatePreviousFloorsOfZone(zoneId, data.previousDungeonFloors);
  if (data.zones) stages->UpdateZones(data.zones);
  if (data.mainlineFloors) stages->UpdateFloorsOfZone(zoneId, data.mainlineFloors);
  if (data.worlds) Growth::GrowthInfoController::GetInstance()->UpdateWorld(data.worlds);
}

// The boxes of all waves count as one, the best of them.
void ReadBoxes(const BattleRewardBoxes& boxes, GameResultData& result) {
  GameResultData::Rewards rewards;
  int32_t bestBox = 0;
  // Waves with the icons "1", "" and "3" give a box of kind 3 that holds the rewards of the first
  // and the third wave. A wave without an icon is skipped together with its rewards.
  for (const BattleRewardBox& box : boxes.waves) {
    if (box.icon.empty()) continue;
    bestBox = std::max(bestBox, MParser::ToInt(box.icon));
    for (const BattleReward& reward : box.rewards)
      rewards.push_back(std::make_shared<Content>(Game::ContentType(MParser::ToInt(reward.assetType)),
                                                  MParser::ToInt(reward.value), reward.id));
  }
  // Without a uid or a single reward nobody is added, and the result stays without players.
  if (!boxes.uid.empty() && !rewards.empty()) result.AddPlayer(boxes.uid, bestBox, std::move(rewards));
}

void ReadGains(const BattleRewardBoxes& boxes, const std::vector<std::string>& levels,
               GameResultData& result) {
  result.Coin = MParser::ToInt(boxes.coin);
  result.Exp = MParser::ToInt(boxes.exp);
  result.HeroExp = MParser::ToInt(boxes.heroExp);
  result.IsLevelUp = levels.size() > 1;
  // The list starts out as {0}. Left in, that entry would make the first record below look like a
  // later one, and the experience already held wouldn't be subtracted.
  result.ExpToNextLevel.clear();
  for (const std::string& record : levels) {
    int32_t level = 0, held = 0, need = 0;
    // The third field is passed over. The records "5,80,0,100" and "6,10,0,120" set AfterLevel to
    // 6 and ExpToNextLevel to {20, 120}: only the first level was partly filled before the battle,
    // so only there is the held amount taken off.
    Record(record, ',')(level, held).Skip(1)(need);
    result.AfterLevel = level;
    result.ExpToNextLevel.push_back(result.ExpToNextLevel.empty() ? std::max(need, 0) - std::max(held, 0)
                                                                  : need);
  }
}

}  // namespace

// ---- Victory

void GameResultLogic::CompleteGameplay(int32_t endWave, Action<> onComplete, OnFailed onFailed,
                                       float enemyHPLeft) {
  auto keeper = GameBattleLogic::GetInstance();
  // The win is stored before anything is sent, so that it can be reported again if no answer
  // comes.
  keeper->StoreWin(endWave, enemyHPLeft);
  // Read once and copied into the reply handler, so that report and reply follow the same path
  // even if the tutorial has moved on in between.
  bool isTutorial = TutorialController::GetInstance()->IsAnyRunning();
  // Without a floor, or in a Growth battle outside a tutorial, there is nothing to report here:
  // the caller goes on at once and no new result is made.
  if (!Entry().currentFloorInfo || (!isTutorial && Entry().battleType == Game::BattleType::Growth))
    return onComplete();

  auto onReply = [this, isTutorial, onComplete = std::move(onComplete),
                  onFailed = std::move(onFailed)](const BattleCompleteJson& reply) {
    // On success the records stay, since onComplete may still need them; dropping them is left to
    // the caller, as _ReportStoredWin does.
    if (reply.respond == 1) {
      _TakeVictory(reply);
      return onComplete();
    }
    DropRecords();
    API::Message refusal = API::GetErrorMessageFromJson(reply);
    // Only a battle that is gone reaches onFailed. In a tutorial the step is retried, and any
    // other refusal ends in a blocking dialog, so in both cases neither callback runs.
    if (isTutorial) return TutorialController::GetInstance()->RetryStepAfter(refusal);
    if (IsBattleGone(*refusal)) return onFailed(refusal);
    DialogController::APIError::BlockingDialog(refusal);
  };
  const GameEnterData& entry = Entry();
  std::string statistics = keeper->GetStatisticsJson();
  ZoneType zone = entry.currentZoneType();
  // The cases are tried in this order: a tutorial wins over the zone, and a living boss over a
  // completion. A Hell battle with 0 HP left falls through to PvpComplete, as does every zone that
  // is neither main line nor dungeon.
  auto report = [&] {
    if (isTutorial) return void(API::TutorialComplete(entry.floorHash, endWave, statistics, onReply));
    if (IsBossLeft(enemyHPLeft))
      return void(API::PvpHellUpdate(entry.currentFloorId, entry.currentZoneId, entry.floorHash, statistics,
                                     BossRemainingHp(enemyHPLeft), onReply));
    const auto& complete = zone == ZoneType::MainLine  ? API::MainLineComplete
                           : zone == ZoneType::Dungeon ? API::DungeonComplete
                                                       : API::PvpComplete;
    complete(entry.currentFloorId, entry.currentZoneId, entry.floorHash, endWave, statistics, onReply);
  };
  AskServer(report, &GameBattleLogic::GoToTitle);
}

void GameResultLogic::CompleteStoryFloor(Action<> onComplete) {
  auto onReply = [this, onComplete = std::move(onComplete)](const BattleCompleteJson& reply) {
    if (reply.respond == 1) {
      _TakeVictory(reply);
      return onComplete();
    }
    API::Message refusal = API::GetErrorMessageFromJson(reply);
    // In a tutorial the story floor can't be left, so even a battle that is gone offers the
    // request again. Elsewhere only that refusal leads out, by way of LeaveStory.
    if (TutorialController::GetInstance()->IsAnyRunning() || !IsBattleGone(*refusal))
      return DialogController::APIError::RetryDialog(API::GetCurrentRequest(), refusal, 0);
    LocalPlayer::ShowRefusal(reply, &LeaveStory);
  };
  const GameEnterData& entry = Entry();
  // No battle was fought, so the report carries fresh statistics and 0 as its last wave.
  GP::GPStatistics nothing(entry.currentFloorId, entry.currentZoneId, static_cast<double>(UnixTime::NowMS()));
  auto report = [&] {
    API::MainLineComplete(entry.currentFloorId, entry.currentZoneId, entry.floorHash, 0, nothing.ToJson(),
                          onReply);
  };
  AskServer(report, &LeaveStory);
}

// The battle is won whatever else the reply holds, so a part that can't be read doesn't stop it.
void GameResultLogic::_TakeVictory(const BattleCompleteJson& reply) {
  ZoneType zone = Entry().currentZoneType();  // the new list may lack the zone
  // The result comes first, while the entry record still leads to the floor that was played. Each
  // later step has its own Attempt, so that a failure in the profile doesn't keep the zones from
  // being updated.
  CreateGameResultData(Entry().currentFloorInfo, reply);
  Attempt("player", [&] { TakeBelongings(reply); });
  Attempt("zones", [&] { TakeStages(reply.data, Entry().currentZoneId); });
  if (zone != ZoneType::MainLine && reply.data.pvpScore && !reply.data.pvpScore->userScore.empty())
    Attempt("pvpScore", [&] { Profile().UpdatePvpScore(reply.data.pvpScore, zone == ZoneType::Event); });
}

// ---- Defeat

void GameResultLogic::FailGameplay(Action<> onComplete, OnFailed onFailed) {
  const GameEnterData& entry = Entry();
  if (!entry.currentFloorInfo || entry.battleType == Game::BattleType::Growth) return onComplete();
  // The server closes the battle even if its answer never comes, and nobody may pay for going on with it.
  StoreDataController::GetInstance()->ResetBattle();

  // onComplete is copied into the reply handler and not moved, because the fallback given to
  // AskServer below needs it too.
  auto report = [&, onReply = _OnDefeatReported(onComplete, std::move(onFailed))] {
    const auto& fail = entry.currentZoneType() == ZoneType::Dungeon ? API::DungeonFail : API::PvpFail;
    if (entry.currentZoneType() == ZoneType::MainLine)
      API::MainLineFail(entry.currentFloorId, entry.floorHash, onReply);
    else
      fail(entry.currentFloorId, entry.currentZoneId, entry.floorHash, onReply);
  };
  // This way out makes no result. As after a reply, the caller is called first and the records go
  // afterwards.
  AskServer(report, [onComplete] {
    onComplete();
    DropRecords();
  });
}

void GameResultLogic::GiveUpInterruptedBattle(const Action<>& then) {
  Action<> finish = [this, then] {
    // Whatever the report produced is thrown away, so no result of the abandoned battle is left
    // when the caller goes on.
    resultData = nullptr;
    then();
  };
  // An own shared_ptr keeps the progress alive during the call below, which takes it by reference,
  // even if the records are dropped meanwhile.
  const std::shared_ptr<BattleProgress> battle = GameBattleLogic::GetInstance()->battleProgress();
  // A win whose victory isn't set yet is reported as a win. Anything else, even a battle that was
  // still open, counts as a defeat.
  if (battle && battle->isWon && !battle->victory) return _ReportStoredWin(*battle, finish);
  FailGameplay(finish, [finish](const API::Message&) { finish(); });
  DropRecords();
}

// Until the server has answered, the records stay, and the title offers the battle again.
void GameResultLogic::_ReportStoredWin(const BattleProgress& battle, const Action<>& then) {
  // CompleteGameplay keeps the records after a success, so they are dropped here, before the
  // caller goes on.
  Action<> finish = [then] {
    DropRecords();
    then();
  };
  // Reached only when the battle is gone on the server. The player sees the refusal, and the same
  // finish then leads on.
  auto onFailed = [finish](const API::Message& refusal) {
    DialogController::APIError::ErrorDialog(refusal, finish);
  };
  CompleteGameplay(battle.endWave, finish, onFailed, battle.enemyHPLeft);
}

Action<const PvpFailJson&> GameResultLogic::_OnDefeatReported(Action<> onComplete, OnFailed onFailed) {
  // Floor and zone id are copied when the handler is made, not read when the reply comes:
  // GiveUpInterruptedBattle drops the records without waiting for the answer.
  return [this, floor = Entry().currentFloorInfo, zoneId = Entry().currentZoneId,
          onComplete = std::move(onComplete), onFailed = std::move(onFailed)](const PvpFailJson& reply) {
    if (reply.respond != 1) {
      DropRecords();
      return onFailed(API::GetErrorMessageFromJson(reply));
    }
    CreateFailGameResultData(floor);
    // The result already exists at this point, so a reply that can't be read in full still lets
    // the caller go on.
    Attempt("reply to a defeat", [&] {
      LocalPlayer::Apply(reply);
      StageController* stages = StageController::GetInstance();
      if (!reply.data.zone.empty()) stages->UpdateSingleZone(reply.data.zone);
      if (reply.data.dungeonFloors) stages->UpdateFloorsOfZone(zoneId, reply.data.dungeonFloors);
    });
    onComplete();  // may still ask which battle it was
    DropRecords();
  };
}

// ---- In a room

void GameResultLogic::CompleteMultiplayGameplay(int32_t endWave, const std::string& disconnectedPlayerUid,
                                                Action<> onComplete, OnFailed onFailed, float enemyHPLeft) {
  auto onReply = [this, onComplete = std::move(onComplete),
                  onFailed = std::move(onFailed)](const BattleCompleteJson& reply) {
    if (reply.respond == 1) {
      // In contrast to CompleteGameplay, this handler drops the records itself, but only after
      // onComplete, which may still read them.
      _TakeVictory(reply);
      onComplete();
      return DropRecords();
    }
    DropRecords();
    API::Message refusal = API::GetErrorMessageFromJson(reply);
    bool isGone = IsBattleGone(*refusal);
    // The caller hears of every refusal here, not just of a battle that is gone; any other kind
    // also brings up the blocking dialog.
    onFailed(refusal);
    if (!isGone) DialogController::APIError::BlockingDialog(API::GetErrorMessageFromJson(reply));
  };
  const GameEnterData& entry = Entry();
  std::string statistics = GameBattleLogic::GetInstance()->GetStatisticsJson();
  if (IsBossLeft(enemyHPLeft)) {
    API::PvpMultiplayHellUpdate(entry.currentFloorId, entry.currentZoneId, entry.floorHash, endWave,
                                entry.playerInfo(), disconnectedPlayerUid, statistics,
                                BossRemainingHp(enemyHPLeft), onReply);
  } else {
    const auto& complete = entry.currentZoneType() == ZoneType::Dungeon ? API::DungeonMultiplayComplete
                                                                        : API::PvpMultiplayComplete;
    complete(entry.currentFloorId, entry.currentZoneId, entry.floorHash, endWave, entry.playerInfo(),
             disconnectedPlayerUid, statistics, onReply);
  }
}

void GameResultLogic::FailMultiplayGameplay(Action<> onComplete, OnFailed onFailed) {
  auto onReply = _OnDefeatReported(std::move(onComplete), std::move(onFailed));
  const GameEnterData& entry = Entry();
  // Every zone but a dungeon goes to PvpMultiplayFail, which is given no zone id.
  if (entry.currentZoneType() == ZoneType::Dungeon)
    API::DungeonMultiplayFail(entry.currentFloorId, entry.currentZoneId, entry.floorHash, onReply);
  else
    API::PvpMultiplayFail(entry.currentFloorId, entry.floorHash, onReply);
}

void GameResultLogic::UpdateMultiplayReward(int32_t endWave, Action<> onComplete) {
  const GameEnterData& entry = Entry();
  const auto& update =
      entry.currentZoneType() == ZoneType::Dungeon ? API::DungeonMultiplayUpdate : API::PvpMultiplayUpdate;
  update(entry.currentFloorId, entry.currentZoneId, entry.floorHash, endWave,
         [this, onComplete = std::move(onComplete)](const BattleCompleteJson& reply) {
           // Cleared first, so that after a refusal, or a reply whose boxes name no player, the
           // screens don't find an older result.
           resultData = nullptr;
           if (reply.respond != 1) return LocalPlayer::ShowRefusal(reply, onComplete);
           if (!reply.data.rewardBoxes.uid.empty()) CreateGameResultData(Entry().currentFloorInfo, reply);
           Attempt("player", [&] { TakeBelongings(reply); });
           onComplete();
         });
}

void GameResultLogic::SetSerializedVictroyResult(std::string bytes) {
  // Empty bytes clear the stored ones but leave resultData alone. Bytes that can't be read, or
  // that lack a total score, leave it alone too.
  _serializedVictoryResult = std::move(bytes);
  if (_serializedVictoryResult.empty()) return;
  auto shared = MPGame::PvpResult::FromByteArray(_serializedVictoryResult);
  if (shared && !shared->totalScore.empty())
    CreateGameResultData(Entry().currentFloorInfo, shared->totalScore, shared->rewardBoxes);
}

// ---- The result

GameResultData& GameResultLogic::CreateGameResultData() {
  // A new object is made each time instead of clearing the old one, so whoever still holds the
  // previous result keeps it unchanged.
  resultData = std::make_shared<GameResultData>();
  return *resultData;
}

void GameResultLogic::CreateGameResultData(std::shared_ptr<FloorInfo> floorInfo,
                                           const BattleCompleteJson& reply) {
  const BattleCompleteJson::Data& data = reply.data;
  // Assigning a freshly built value sets every other field to its default, while the reference
  // goes on naming the object in resultData. What is filled in below therefore reaches the
  // screens.
  GameResultData& result = CreateGameResultData() = {true, std::move(floorInfo)};
  Attempt("rewards", [&] {
    ReadBoxes(data.rewardBoxes, result);
    result.clearZoneReward = Content::FromJson(data.zoneCompleteReward, ',');
    if (data.firstCompleteReward && !data.firstCompleteReward->empty())
      result.firstClearReward = Content::FromJson(data.firstCompleteReward->front());
    // Without userExp the coins and both kinds of experience stay 0 as well, even if the boxes
    // carry them.
    if (data.userExp) ReadGains(data.rewardBoxes, *data.userExp, result);
  });
  Attempt("score", [&] {
    result.isNewRecord = MParser::ToBool(data.isNewRecord);
    result.SetScore(data.totalScore);
  });
}

void GameResultLogic::CreateGameResultData(std::shared_ptr<FloorInfo> floorInfo,
                                           const std::string& totalScore,
                                           const std::vector<RewardBox>& rewardBoxes) {
  GameResultData& result = CreateGameResultData() = {true, std::move(floorInfo)};
  for (const RewardBox& box : rewardBoxes) {
    GameResultData::Rewards rewards;
    // One record may yield several contents, of which only the first is shown; a record that
    // yields none is left out.
    for (const ContentJson& record : box.rewards) {
      auto contents = UserProfileLogic::GetInstance()->UpdateProfileFromContentData(record, {}, true);
      if (!contents.empty()) rewards.push_back(contents.front());
    }
    // Unlike in ReadBoxes, a player without rewards is added too, so everyone in the shared list
    // keeps a place. A type that isn't a number becomes 0.
    result.AddPlayer(box.uid, ReadNumber<int32_t>(box.type).value_or(0), std::move(rewards));
  }
  Attempt("score", [&] { result.SetScore(totalScore); });
}

void GameResultLogic::CreateFailGameResultData(std::shared_ptr<FloorInfo> floorInfo) {
  // A defeat holds just the floor: scores and gains are 0 and there are no players, so asking for
  // a player's reward gives an empty list.
  CreateGameResultData() = {false, std::move(floorInfo)};
}
