/*
 * Holds the record of the running battle in memory, passes the battle's events on to its
 * statistics and has the record written out whenever something worth resuming changes. StartGame
 * makes the record, or DeserializeBattleProgress reads it and OnRestoreEvent takes it up again;
 * the turns, the win and the revivals then change it and go through UpdateOnly, which
 * CanSaveProgress can hold back. After a defeat the record's revival state moves through
 * RetrySent, ContinueOffered and ContinueSent and returns to None once the server has agreed. That
 * state also decides whether leaving the battle erases the stored copy.
 */
#include "battle/entry/GameBattleLogic.h"

#include "app/StoreDataController.h"
#include "app/state/GameStateController.h"
#include "battle/entry/BattleProgress.h"
#include "battle/entry/GameEnterLogic.h"
#include "battle/field/moves/PlayerEatBubbleHandler_JP.h"
#include "battle/flow/DirectToGP.h"
#include "battle/flow/GPMainLogic.h"
#include "battle/flow/turns/WaveLogic.h"
#include "data/game/GameConst.h"
#include "data/game/GameSetting.h"
#include "data/stages/BattleReplies.h"
#include "data/stages/ZoneInfo.h"
#include "foundation/storage/SealedRecord.h"
#include "foundation/system/Watchdog.h"
#include "foundation/text/Locale.h"
#include "foundation/time/ServerTime.h"
#include "growth/run/GrowthController.h"
#include "multiplayer/lobby/MPLobbyLogic.h"
#include "multiplayer/lobby/MPRoom.h"
#include "server/API.h"
#include "server/AskServer.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserStageLogic.h"
#include "tutorial/TutorialController.h"
#include "ui/DialogController.h"

DESCRIBE(GameBattleLogic, engine::Component)

using Common::Locale;
using Revival = BattleProgress::Revival;

void GameBattleLogic::GoToTitle() {
  CV::GameStateController::GetInstance()->RunState(IGameState::State::LaunchState);
}

// Changes the state and writes it in one step. Called before a request goes out, it lets a battle
// resumed later tell that the answer was still awaited.
static void StoreRevival(GameBattleLogic& keeper, Revival revival) {
  if (keeper.battleProgress()) keeper.battleProgress()->revival = revival;
  keeper.UpdateOnly();
}

// Goes along with the retry requests. It is read when the request is sent, and statistic.Retry()
// is called only after the server has agreed, so the retry being asked for isn't counted yet.
int32_t GameBattleLogic::retryCount() const {
  return _battleProgress ? _battleProgress->statistic.totalRetry() : 0;
}

int32_t GameBattleLogic::turnCount() const {
  return _battleProgress ? _battleProgress->statistic.currentTurn() : 0;
}

// ---- The stored record

void GameBattleLogic::StartGame(GP::GPMainLogic* mainLogic) {
  // The entry must already know its floor and zone, because the new record takes both ids from it.
  GameEnterLogic* entry = GameEnterLogic::GetInstance();
  // Set before UpdateOnly, since CanSaveProgress asks the main logic whether the battle is shared.
  // With the main logic of the last battle still in place, the answer would be about that one.
  _mainLogic = mainLogic;
  _battleProgress = std::make_shared<BattleProgress>(entry->currentFloorId(), entry->currentZoneId(),
                                                     Common::ClientTime::UnixTimestampNowMilliseconds());
  UpdateOnly();
}

// Needs a record that DeserializeBattleProgress has read. Unlike StartGame it keeps the ids and
// the statistics and only tells the latter that the battle was interrupted.
void GameBattleLogic::OnRestoreEvent(GP::GPMainLogic* mainLogic) {
  _mainLogic = mainLogic;
  _battleProgress->statistic.OnRestoreEvent();
  UpdateOnly();
}

void GameBattleLogic::UpdateGameTurnData(MPGame::GameTurnMessage message, GP::GPMainLogic* gameLogic) {
  // In a battle that can't be saved the record's wave, gauge and turn message stay as they were;
  // the statistics are still kept, because their methods don't ask CanSaveProgress.
  if (!_battleProgress || !CanSaveProgress()) return;
  const auto* timedStyle = GP::PlayerEatBubbleHandler_JP::Current();
  _battleProgress->currentWave = gameLogic->waveLogic->currentWave;
  // Without a current handler there is no gauge, and 0 is stored rather than the value of an
  // earlier turn.
  _battleProgress->feverGage = timedStyle ? timedStyle->GetFeverGage() : 0;
  _battleProgress->UpdateGameTurnMessage(std::move(message));
  UpdateOnly();
}

// The one place where the battle's progress is written. The save has to come before the flush, or
// the flush would go ahead without the newest state.
void GameBattleLogic::UpdateOnly() {
  if (!CanSaveProgress()) return;
  StoreDataController::GetInstance()->SaveGameplayProgress();
  StoreDataController::GetInstance()->Flush();
}

void GameBattleLogic::StoreWin(int32_t endWave, float enemyHPLeft) {
  if (!_battleProgress) return;
  // From here until the record also has its `victory`, IsUnanswered holds, so a battle left in
  // between keeps its stored copy.
  _battleProgress->isWon = true;
  _battleProgress->endWave = endWave;
  _battleProgress->enemyHPLeft = enemyHPLeft;
  UpdateOnly();
}

void GameBattleLogic::ResetAllGameplayData() {
  GameEnterLogic::GetInstance()->Reset();
  Reset();
  StoreDataController::GetInstance()->ResetBattle();
}

// Three things can be unanswered: a win without its victory, a retry and a continue. A continue
// that is merely offered isn't among them, as nothing has been sent: a lost battle in the state
// ContinueOffered gives false, and LeaveBattle then erases it.
bool GameBattleLogic::IsUnanswered() const {
  if (!_battleProgress || !CanSaveProgress()) return false;
  return (_battleProgress->isWon && !_battleProgress->victory) || IsRetrySent() || IsContinueSent();
}

void GameBattleLogic::LeaveBattle() {
  // Has to be asked before the resets, since the answer is read from the record that Reset drops.
  if (!IsUnanswered()) return ResetAllGameplayData();
  // Only the memory is cleared here. ResetBattle isn't called, so the stored copies survive.
  GameEnterLogic::GetInstance()->Reset();
  Reset();
}

bool GameBattleLogic::CanSaveProgress() const {
  Game::BattleType type = GameEnterLogic::GetInstance()->battleType();
  // Each condition alone is enough to forbid saving. Whether the battle is shared is read from the
  // main logic, not from the entry; while there is no main logic, that condition doesn't forbid
  // it.
  return !*GP::DirectToGP::isDirectToGP && !TutorialController::GetInstance()->IsAnyRunning() &&
         type != Game::BattleType::Growth && type != Game::BattleType::Tutorial &&
         !(_mainLogic && _mainLogic->isMultiplay);
}

std::string GameBattleLogic::SerializeBattleProgress() const {
  // The empty string is also the answer when there is no record, and DeserializeBattleProgress
  // takes it to mean that nothing was stored.
  return _battleProgress && CanSaveProgress() ? SealedRecord::Write(*_battleProgress) : "";
}

bool GameBattleLogic::DeserializeBattleProgress(std::string_view bytes) {
  // Nothing stored is an ordinary case, so it returns before the read and isn't logged as damage.
  if (bytes.empty()) return false;
  // Replaces whatever record was held, with null if the bytes can't be read.
  _battleProgress = SealedRecord::Read<BattleProgress>(bytes);
  if (!_battleProgress)
    Watchdog::LogError("Unable to deserialize battle progress e=damaged or foreign bytes");
  return _battleProgress != nullptr;
}

// ---- The statistics

void GameBattleLogic::LogicUpdate(float dt) {
  if (_battleProgress) _battleProgress->Update(dt);
}

// Like the other calls of this section, it is ignored without a record, so the battle needn't
// check whether one exists. Nothing is written here; the changes reach the device with the next
// UpdateOnly.
void GameBattleLogic::StartWave(int32_t wave) {
  if (_battleProgress) _battleProgress->statistic.StartWave(wave);
}

void GameBattleLogic::StartCharacterTurn(Long characterIndex, Long numOfBubbleBegin) {
  if (_battleProgress) _battleProgress->statistic.StartCharacterTurn(characterIndex, numOfBubbleBegin);
}

void GameBattleLogic::CharacterTurnStatistic(Long attackDamage, Long combo, Long UseSkillId) {
  if (_battleProgress) _battleProgress->statistic.CharacterTurnStatistic(attackDamage, combo, UseSkillId);
}

void GameBattleLogic::CharacterDie(Long characterIndex) {
  if (_battleProgress) _battleProgress->statistic.CharacterDie(characterIndex);
}

// The end is taken from the same millisecond clock as the start that StartGame gave the record, so
// the two can be compared.
void GameBattleLogic::EndGame(Long usedTime, Long remainingTime) {
  if (_battleProgress)
    _battleProgress->statistic.OnEndGameEvent(usedTime, remainingTime,
                                              Common::ClientTime::UnixTimestampNowMilliseconds());
}

// Without a record it gives the JSON of fresh statistics, so the report still has the usual form.
std::string GameBattleLogic::GetStatisticsJson() const {
  return (_battleProgress ? _battleProgress->statistic : GP::GPStatistics()).ToJson();
}

// ---- Going on after a defeat

bool GameBattleLogic::CanRevive() const {
  using enum Game::ZoneType;
  GameEnterLogic* entry = GameEnterLogic::GetInstance();
  Game::ZoneType zone = entry->currentZoneType();
  // What remains are dungeons and the zone types not named here. Revive relies on this when it
  // sends everything that isn't a dungeon as a Pvp retry.
  return entry->battleType() != Game::BattleType::Growth && zone != MainLine && zone != Daily && zone != Hell;
}

// The exact opposite of CanRetreat: while a tutorial runs, a defeat is retried and the player
// can't leave; otherwise he can leave and nothing is retried unasked.
bool GameBattleLogic::CanAutoRetry() const {
  return TutorialController::GetInstance()->IsAnyRunning();
}

bool GameBattleLogic::CanRetreat() const {
  return !TutorialController::GetInstance()->IsAnyRunning();
}

bool GameBattleLogic::IsDamageLostByRetreat() const {
  return GameEnterLogic::GetInstance()->currentZoneType() == Game::ZoneType::Hell;
}

// Only a room's master is asked. He disables the room when he goes on alone.
static std::string ToHisFriends(const char* line) {
  const MPGame::RoomPtr room = MPGame::MPLobbyLogic::GetInstance()->currentRoom();
  // The line break is part of the result, so the callers can append it without a check: with no
  // room, or a disabled one, their text stays unchanged.
  return room && !room->IsDisabledRoom() ? "\n" + Locale::Get(line) : "";
}

static std::string FriendsAfterDefeat() {
  return ToHisFriends("RETREAT_ENDS_FRIENDS_BATTLE");
}

std::string GameBattleLogic::RetryQuestion() const {
  // The same setting that IsEnoughAssetToRevive compares with, so the price in the question is the
  // price that is checked.
  const int32_t price = Game::GameSetting::Diamond::diamondFloorRetry();
  return Locale::Get("GP_RETRY_MSG", "@DIAMOND", price) + ToHisFriends("FRIENDS_AWAIT_ANSWER");
}

std::string GameBattleLogic::RetreatQuestion() const {
  GameEnterLogic* entry = GameEnterLogic::GetInstance();
  const std::string question = Locale::Get("UI_J04_7") + "\n";
  // A guest is told only this. The price, the friends and the damage are left out for him.
  if (entry->isMultiplay() && !entry->isMaster()) return question + Locale::Get("RETREAT_AS_GUEST");
  if (entry->battleType() == Game::BattleType::Growth)
    return question + Locale::Get("RETREAT_IN_GROWTH") + AfterDefeat();
  const std::string damage = IsDamageLostByRetreat() ? "\n" + Locale::Get("RETREAT_LOSES_DAMAGE") : "";
  // The question already ends with a break, so the price begins without one, while the two parts
  // after it bring their own and may be empty.
  return question + PriceAfterRetreat() + FriendsAfterDefeat() + damage;
}

// A dungeon's last door takes its keys only with the victory.
std::string GameBattleLogic::PriceAfterRetreat() const {
  const auto& floor = GameEnterLogic::GetInstance()->GetCurrentFloorInfo();
  const Content stamina(Game::ContentType::Stamina, 0);
  // A floor without another cost counts as one that costs stamina. Only the type of the price is
  // used below, so the amount of 0 doesn't matter.
  const Content& price = floor && floor->alterCostRequired ? *floor->alterCostRequired : stamina;
  if (price.rewardType() == Game::ContentType::DungeonKey) return Locale::Get("RETREAT_LOSES_NO_KEY");
  return Locale::Get("D_BATTLE_TEXT_HAKIKEIKOKU", "@NAME", price.contentTypeText());
}

std::string GameBattleLogic::AfterDefeat() const {
  GameEnterLogic* entry = GameEnterLogic::GetInstance();
  if (entry->battleType() == Game::BattleType::Growth) {
    const auto run = Growth::GrowthController::GetInstance()->GetProgress();
    // A run that can't be found is treated like one that isn't in its last round.
    return "\n" + Locale::Get(run && run->IsInLastRound() ? "DEFEAT_CHANGES_ENDING" : "DEFEAT_LEAVES_RUN");
  }
  // The cast gives null for a zone that isn't a dungeon and for one that isn't found, and then
  // nothing is said about chests.
  const auto dungeon = std::dynamic_pointer_cast<DungeonZoneInfo>(
      UserStageLogic::GetInstance()->GetZoneWithZoneId(entry->currentZoneId()));
  // A fresh PerDifficulty stands for no chests, so one chest at any difficulty is enough. A master
  // with friends in a dungeon who holds one key gets both lines, first the friends', then the
  // chests'.
  const bool hasFound = dungeon && (dungeon->numKeyCollected > 0 ||
                                    dungeon->numChestCollected != DungeonZoneInfo::PerDifficulty{});
  return FriendsAfterDefeat() + (hasFound ? "\n" + Locale::Get("DEFEAT_LEAVES_CHESTS") : "");
}

bool GameBattleLogic::IsEnoughAssetToRevive(std::shared_ptr<Common::Message>& failMessage) const {
  // Cleared first, so that a message left from an earlier call can't be taken for a failure.
  // Having exactly the price is enough.
  failMessage = nullptr;
  if (LocalPlayer::Profile().diamonds() >= Game::GameSetting::Diamond::diamondFloorRetry()) return true;
  failMessage = Common::Message::Get(true);
  failMessage->code = Game::Client::ErrorCode::LACK_DIAMOND;
  failMessage->message = Locale::Get("SHOP_LACK_DIAMOND");
  return false;
}

void GameBattleLogic::Revive(engine::Action<> onComplete, OnFailed onFailed) {
  // Stored before the request goes out. If no answer comes, GoToTitle runs while the stored state
  // still says RetrySent, which is what lets the battle be resumed.
  StoreRevival(*this, Revival::RetrySent);
  GameEnterLogic* entry = GameEnterLogic::GetInstance();
  const auto& retry = entry->currentZoneType() == Game::ZoneType::Dungeon ? API::DungeonRetry : API::PvpRetry;
  auto onReply = _OnRetryReply(false, std::move(onComplete), std::move(onFailed));
  // Captures by reference, so it has to run before Revive returns. The counts are read when it
  // runs.
  auto send = [&] {
    retry(entry->currentFloorId(), entry->currentZoneId(), entry->currentFloorHash(), retryCount(),
          turnCount(), onReply);
  };
  AskServer(send, &GoToTitle);
}

// Doesn't set RetrySent as Revive does: a shared battle isn't written, so no later start could
// make use of it. The Pvp request also goes without the zone's id.
void GameBattleLogic::ReviveMultiplay(engine::Action<> onComplete, OnFailed onFailed) {
  auto onReply = _OnRetryReply(true, std::move(onComplete), std::move(onFailed));
  GameEnterLogic* entry = GameEnterLogic::GetInstance();
  if (entry->currentZoneType() == Game::ZoneType::Dungeon)
    API::DungeonMultiplayRetry(entry->currentFloorId(), entry->currentZoneId(), entry->currentFloorHash(),
                               retryCount(), turnCount(), onReply);
  else
    API::PvpMultiplayRetry(entry->currentFloorId(), entry->currentFloorHash(), retryCount(), turnCount(),
                           onReply);
}

// The stored record goes on saying that it was sent until the revived battle stores its next turn.
API::OnSuccess<Server::Json::GenericJson> GameBattleLogic::_OnRetryReply(bool isMultiplay,
                                                                         engine::Action<> onComplete,
                                                                         OnFailed onFailed) {
  return {this, [this, isMultiplay, onComplete = std::move(onComplete),
                 onFailed = std::move(onFailed)](const Server::Json::GenericJson& reply) {
            if (reply.respond == 1) {
              LocalPlayer::Apply(reply);
              // The record may have been dropped while the answer was on its way.
              if (_battleProgress) {
                _battleProgress->statistic.Retry();
                _battleProgress->revival = Revival::None;
              }
              return onComplete();
            }
            // Without diamonds the battle goes on to the offer of a continue, and its report needs the
            // records.
            constexpr int32_t TooFewDiamonds = 171;
            // Three outcomes follow. With subcode 171 the continue is offered, the records stay
            // and only onFailed is called. With another refusal outside a room the records are
            // erased and only the dialog appears. With another refusal in a room the records are
            // erased, and both onFailed and the dialog follow.
            bool goesOn = reply.errorDetail.subcode == TooFewDiamonds;
            goesOn ? OnRetryFailed() : ResetAllGameplayData();
            if (goesOn || isMultiplay) onFailed(API::GetErrorMessageFromJson(reply));
            if (!goesOn) DialogController::APIError::BlockingDialog(API::GetErrorMessageFromJson(reply));
          }};
}

void GameBattleLogic::Continue(engine::Action<> onComplete, OnFailed onFailed, engine::Action<> offerAgain) {
  StoreRevival(*this, Revival::ContinueSent);
  auto onReply = [this, onComplete = std::move(onComplete),
                  onFailed = std::move(onFailed)](const Server::Json::PvpContinueJson& reply) {
    if (reply.respond != 1) {
      // A refused continue goes back to being offered and the records are kept, so the player can
      // ask again. A refused retry, in contrast, can end the battle.
      StoreRevival(*this, Revival::ContinueOffered);
      return onFailed(API::GetErrorMessageFromJson(reply));
    }
    LocalPlayer::Apply(reply);
    if (_battleProgress) _battleProgress->revival = Revival::None;
    onComplete();
  };
  auto otherwise = [this, offerAgain = std::move(offerAgain)] {
    // The title can resume a battle played alone, whose stored state stays ContinueSent. The offer
    // is repeated here only if the battle is shared and the caller gave a way to do so.
    if (!offerAgain || !_mainLogic || !_mainLogic->isMultiplay) return GoToTitle();
    // Taken back before the offer is shown, so that IsContinueSent no longer holds while the
    // player decides.
    StoreRevival(*this, Revival::ContinueOffered);
    offerAgain();
  };
  AskServer([&] { API::PvpBattleContinue({this, onReply}); }, otherwise);
}

void GameBattleLogic::OnRetryFailed() {
  // A continue that already counts as offered is left alone, which also spares a second write.
  if (!IsContinueOffered()) StoreRevival(*this, Revival::ContinueOffered);
}

bool GameBattleLogic::IsRetrySent() const {
  return _battleProgress && _battleProgress->revival == Revival::RetrySent;
}

bool GameBattleLogic::IsContinueOffered() const {
  // Compares by order, so the place of a new value in Revival decides whether it counts as
  // offered.
  return _battleProgress && _battleProgress->revival >= Revival::ContinueOffered;
}

bool GameBattleLogic::IsContinueSent() const {
  return _battleProgress && _battleProgress->revival == Revival::ContinueSent;
}

// ---- In a room

void GameBattleLogic::SetPlayerDisconnected(const std::string& playerPid) {
  if (_battleProgress) _battleProgress->AddDisconnectedPlayer(playerPid);
}

// Without a record this is an empty string and not an empty JSON value, unlike GetStatisticsJson.
std::string GameBattleLogic::GetDisconnectedPlayerJson() const {
  return _battleProgress ? _battleProgress->GetDiscconectedPlayerUidJson() : "";
}
