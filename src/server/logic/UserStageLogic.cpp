/*
 * Answers what the player may do with zones and floors, and sends the requests that change them.
 * Zones and floors live in StageController, rankings and events in their own controllers, and the
 * player's means in the profile; this class keeps no state. A request checks what it can on the
 * device, and its accepted reply, one with respond equal to 1, is written into those holders
 * before the caller's action runs. The ranking getters read what an earlier request has filled in,
 * so the request has to come first.
 */
#include "server/logic/UserStageLogic.h"

#include <algorithm>

#include "app/state/GameStateController.h"
#include "data/events/BattlePointEvent.h"
#include "data/game/GameConst.h"
#include "data/stages/BattleReplies.h"
#include "data/stages/Ranking.h"
#include "data/stages/StageController.h"
#include "data/stages/StageReplies.h"
#include "foundation/system/Watchdog.h"
#include "foundation/text/Locale.h"
#include "server/API.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserProfileLogic.h"

using namespace Server::Json;
using engine::Action;
using Game::ZoneType;
using LocalPlayer::Profile;
using LocalPlayer::ShowRefusal;
using Lack = Game::Client::ErrorCode;
using Zone = UserStageLogic::Zone;

namespace {

// Subcodes by which RefreshFloorsOfZone tells refused refreshes apart.
constexpr int32_t TooLittleStamina = 174, ZoneIsOver = 801;

StageController* Stages() {
  return StageController::GetInstance();
}

// 0 where the player can pay it.
int32_t WhatLacksFor(const FloorInfo& floor) {
  // A floor may ask for something besides stamina. If the player has that, stamina isn't looked
  // at. If not, enough stamina doesn't help either: it only decides which lack is reported.
  const std::shared_ptr<Content>& cost = floor.alterCostRequired;
  int32_t lack = 0;
  if (cost && cost->rewardType() == Game::ContentType::DungeonKey) {
    // Keys are counted in the dungeon zone and not among the player's contents, so they are
    // settled here, without regard to stamina. A zone that is unknown or no dungeon counts as
    // having no keys.
    auto dungeon = std::dynamic_pointer_cast<DungeonZoneInfo>(Stages()->GetZone(floor.zoneId));
    return dungeon && dungeon->numKeyCollected >= cost->amount() ? 0 : Lack::LACK_DUNGEON_KEY;
  }
  if (cost && UserProfileLogic::GetInstance()->IsUserContentAvailable(cost, &lack, false)) return 0;
  if (Profile().currentStamina() < floor.stamina()) return Lack::LACK_STAMINA;
  // Without another cost, lack is still 0 here, and the floor can be paid. With an unmet cost the
  // result must not be 0, so NOT_AVAILABLE steps in where the check named no reason.
  return cost && lack == 0 ? Lack::NOT_AVAILABLE : lack;
}

void TakeDungeon(int32_t zoneId, const DungeonStartJson& reply) {
  Stages()->UpdateSingleZone(reply.data.zone);
  Stages()->UpdateFloorsOfZone(zoneId, reply.data.dungeonFloors);
}

// Hands an accepted reply to the holder that it fills.
template <class Reply, class Holder>
API::OnSuccess<Reply> Fill(void (Holder::*setup)(int32_t, const Reply&), int32_t zoneId,
                           Action<> onComplete) {
  // The holder follows from the method's type, so one template serves both ranking and event
  // controllers. After a refusal onComplete isn't called; the refusal is shown instead.
  return [=, onComplete = std::move(onComplete)](const Reply& reply) {
    if (reply.respond != 1) return ShowRefusal(reply);
    (Holder::GetInstance()->*setup)(zoneId, reply);
    onComplete();
  };
}

// Whether the week's score raises or lowers the class depends on that class.
void RateScoreAnew() {
  UserProfile& player = Profile();
  // UpdatePvpScore takes the form of a battle reply, so the profile's own numbers are turned back
  // into texts and passed in again.
  BattleCompleteJson::PvpScore score;
  score.userRank = std::to_string(player.pvpRank);
  score.userScore = std::to_string(player.pvpCurrentScore);
  score.raiseScore = std::to_string(player.pvpTargetScore);
  score.dropScore = std::to_string(player.pvpDropScore);
  player.UpdatePvpScore(score, false);
}

std::shared_ptr<BattlePointEventInfo> BattlePointInfo() {
  auto event = GameEventController::GetInstance()->GetFirst<BattlePointEvent>();
  return event ? event->eventInfo : nullptr;
}

}  // namespace

// ---- Zones

Zone UserStageLogic::GetZoneWithZoneId(int32_t zoneId) const {
  return Stages()->GetZone(zoneId);
}

ZoneType UserStageLogic::GetZoneTypeWithZoneId(int32_t zoneId) const {
  Zone zone = GetZoneWithZoneId(zoneId);
  return zone ? zone->type : ZoneType::Normal;
}

Zone UserStageLogic::GetFirstDisplayableZoneWithType(ZoneType zoneType) const {
  // Goes by the order of StageController's list, not by start time, so with two zones on display
  // this may differ from the first of GetAllDisplayableZonesWithType.
  for (const Zone& zone : Stages()->GetZoneList())
    if (zone->type == zoneType && zone->canDisplay()) return zone;
  return nullptr;
}

Zone UserStageLogic::GetNextZoneWithType(ZoneType zoneType) const {
  // The list is sorted by start, so the first match is the one that begins soonest. A hidden zone
  // that has already begun, such as one that is over, is passed by.
  for (const Zone& zone : GetAllZonesWithType(zoneType))
    if (!zone->canDisplay() &&
        zone->interval.eventStartTime.time > Common::ServerTime::UnixTimestampNow().time)
      return zone;
  return nullptr;
}

std::vector<Zone> UserStageLogic::GetAllDisplayableZonesWithType(ZoneType zoneType) const {
  std::vector<Zone> zones = GetAllZonesWithType(zoneType);
  std::erase_if(zones, [](const Zone& zone) { return !zone->canDisplay(); });
  return zones;
}

std::vector<Zone> UserStageLogic::GetAllZonesWithType(ZoneType zoneType) const {
  // A copy of the list, so that removing and sorting leave the controller's own order alone.
  std::vector<Zone> zones = Stages()->GetZoneList();
  std::erase_if(zones, [=](const Zone& zone) { return zone->type != zoneType; });
  // Stable, so zones that start at the same time keep the order of the controller's list.
  std::ranges::stable_sort(zones, {}, [](const Zone& zone) { return zone->interval.eventStartTime.time; });
  return zones;
}

bool UserStageLogic::CanEnterZone(ZoneType zoneType, int32_t* reason) const {
  Zone zone = GetFirstDisplayableZoneWithType(zoneType);
  *reason = zone && zone->isAvailable() ? 0 : -1;
  return *reason == 0;
}

// ---- Floors

bool UserStageLogic::CanEnterFloor(const std::shared_ptr<FloorInfo>& floorInfo, Message* failMessage) const {
  *failMessage = nullptr;
  // A null floor counts as payable: no message is made and the result is true.
  int32_t lack = floorInfo ? WhatLacksFor(*floorInfo) : 0;
  if (lack == 0) return true;
  *failMessage = Common::Message::Get(true);
  (*failMessage)->code = lack;
  (*failMessage)->message = Common::Locale::Get(std::string(Lack::ToLabel(lack)));
  return false;
}

bool UserStageLogic::CanRefreshFloorsOfZone(const Zone& zoneInfo,
                                            Game::FloorRefreshReasonType* reason) const {
  using enum Game::FloorRefreshReasonType;
  // Once the countdown has reached 0, stamina doesn't matter. Before that, having exactly the
  // required amount is enough: 10 of 10 gives EnoughStamina. The zone must not be null here.
  if (zoneInfo->GetRefreshCountDown() == 0)
    *reason = CoolDownFinish;
  else
    *reason = Profile().currentStamina() >= zoneInfo->GetStaminaRequiredToRefresh() ? EnoughStamina
                                                                                    : NotEnoughStamin;
  return *reason != NotEnoughStamin;
}

void UserStageLogic::RefreshFloorsOfZone(const Zone& zoneInfo, int32_t difficulty, Action<> onCompleted) {
  if (!zoneInfo) return;
  // Keeps only the id, so the zone object may be replaced while the request is under way.
  // onCompleted runs only after an accepted refresh, when floors and zones are up to date.
  auto onReply = [zoneId = zoneInfo->id, onCompleted = std::move(onCompleted)](const PvpShuffleJson& reply) {
    if (reply.respond == 1) {
      LocalPlayer::Apply(reply.user);
      Stages()->UpdateFloorsOfZone(zoneId, reply.data);
      Stages()->UpdateZones(reply.data.zones);
      onCompleted();
    } else if (reply.errorDetail.subcode == ZoneIsOver) {
      // The zone has closed meanwhile, so the action that goes with the message leads back to the
      // adventure's main state.
      ShowRefusal(reply, [] {
        CV::GameStateController::GetInstance()->RunState(IGameState::State::AdventureMainState);
      });
    } else if (reply.errorDetail.subcode == TooLittleStamina) {
      ShowRefusal(reply);
    }
  };
  API::PvpShuffle(zoneInfo->id, difficulty, std::move(onReply));
}

// ---- Dungeons

bool UserStageLogic::_IsDungeon(int32_t zoneId, const char* operation) const {
  Zone zone = GetZoneWithZoneId(zoneId);
  // Only a known zone of another type is logged. An unknown id gives false without a log entry.
  if (zone && zone->type != ZoneType::Dungeon)
    Watchdog::LogError("UserStageLogic::" + std::string(operation) +
                       ". invalid zone id = " + std::to_string(zoneId));
  return zone && zone->type == ZoneType::Dungeon;
}

void UserStageLogic::DungeonSelectDifficulty(int32_t zoneId, Game::Difficulty difficulty,
                                             Action<bool> onCompleted) {
  if (!GetZoneWithZoneId(zoneId)) return;
  API::DungeonStart(zoneId, difficulty,
                    [zoneId, onCompleted = std::move(onCompleted)](const DungeonStartJson& reply) {
                      if (reply.respond == 1) TakeDungeon(zoneId, reply);
                      // Runs after a refusal too, with false. No refusal is shown here, so that is
                      // left to the caller. For an unknown zone nothing is sent and the action
                      // isn't called.
                      onCompleted(reply.respond == 1);
                    });
}

void UserStageLogic::DungeonSkipLevel(int32_t zoneId, int32_t floorId, Action<> onCompleted,
                                      Action<Message> onFailed) {
  if (!_IsDungeon(zoneId, "DungeonSkipLevel")) return;
  // The zone can't be null after _IsDungeon. What lacks is passed to onFailed unshown, and no
  // request is sent.
  if (Message lack; !CanEnterFloor(GetZoneWithZoneId(zoneId)->GetFloor(floorId), &lack))
    return onFailed(lack);
  auto onReply = [zoneId, onCompleted = std::move(onCompleted),
                  onFailed = std::move(onFailed)](const DungeonStartJson& reply) {
    if (reply.respond != 1) {
      ShowRefusal(reply);
      return onFailed(nullptr);
    }
    if (reply.user) LocalPlayer::Apply(reply);
    TakeDungeon(zoneId, reply);
    onCompleted();
  };
  API::DungeonPass(floorId, zoneId, std::move(onReply));
}

void UserStageLogic::DungeonEnd(int32_t zoneId, Action<const Contents&> onCompleted, Action<> onFailed) {
  _DungeonEnd(zoneId, false, std::move(onCompleted), std::move(onFailed));
}

void UserStageLogic::DungeonGiveUp(int32_t zoneId, Action<bool> onCompleted) {
  // onCompleted hears true or nothing: a refusal is shown by _DungeonEnd and not passed on.
  _DungeonEnd(zoneId, true, [onCompleted = std::move(onCompleted)](const Contents&) { onCompleted(true); },
              {});
}

void UserStageLogic::_DungeonEnd(int32_t zoneId, bool isGiveUp, Action<const Contents&> onCompleted,
                                 Action<> onFailed) {
  if (!_IsDungeon(zoneId, "_DungeonEnd")) return;
  auto onReply = [zoneId, onCompleted = std::move(onCompleted),
                  onFailed = std::move(onFailed)](const DungeonEndJson& reply) {
    if (reply.respond != 1) {
      ShowRefusal(reply);
      return onFailed();
    }
    TakeDungeon(zoneId, reply);
    // Progress is touched only if the reply tells of completed dungeons.
    if (reply.userData && reply.userData->completedDungeon) Profile().gameProgress.Update(*reply.userData);
    LocalPlayer::Apply(reply.user);
    Contents received;
    for (const RewardBox& box : reply.data.rewardBoxes)
      for (const ContentJson& reward : box.rewards)
        received =
            UserProfileLogic::GetInstance()->UpdateProfileFromContentData(reward, std::move(received), true);
    Profile().UpdateItemInventory(reply.itemInventory);
    Profile().inventory.UpdateTutor(reply.tutorInventory, true);
    onCompleted(received);
  };
  API::DungeonEnd(zoneId, isGiveUp, std::move(onReply));
}

// ---- Rankings

bool UserStageLogic::_IsRankingCheckDue() const {
  const UserProfile& player = Profile();
  // isAny stands for no time set. A set time that has passed makes the check due at once, whatever
  // the zones are.
  bool isNextSet = !player.nextCheckRankingTime.isAny();
  if (isNextSet && player.nextCheckRankingTime <= Common::ServerTime::UnixTimestampNow()) return true;
  Zone zone = GetFirstDisplayableZoneWithType(ZoneType::Normal);
  if (!zone) return false;
  // Without a set time, a changed rank and an open zone make the check due. In either case it is
  // due if the last check was before the current zone began: with a start at 1000 and a last check
  // at 900, even a next check set for 2000 isn't waited for.
  return (!isNextSet && player.isRankUpdated && zone->isAvailable()) ||
         player.lastCheckRankingTime < zone->interval.eventStartTime;
}

bool UserStageLogic::CheckRanking(Action<bool> onComplete) {
  // The action isn't called in this case; the caller learns it from the result alone.
  if (!_IsRankingCheckDue()) return false;
  API::PvpCheckRanking([onComplete = std::move(onComplete)](const GenericJson& reply) {
    LocalPlayer::Apply(reply.user);
    // Must follow Apply, which may bring a new rank: the score is rated against the rank now in
    // the profile.
    RateScoreAnew();
    onComplete(Profile().nextCheckRankingTime.isAny());
  });
  return true;
}

void UserStageLogic::RequestZoneRanking(int32_t zoneId, Action<> onComplete) {
  API::PvpListRank(zoneId, Fill(&ZoneRankingController::SetupRankingInfo, zoneId, std::move(onComplete)));
}

void UserStageLogic::RequestHellRanking(int32_t zoneId, Action<> onComplete) {
  API::HellListRank(zoneId,
                    Fill(&ZoneRankingController::SetupHellRankingInfo, zoneId, std::move(onComplete)));
}

void UserStageLogic::RequestBattlePointEventInfoByZoneId(int32_t zoneId, Action<> onComplete) {
  API::PvpListReward(zoneId,
                     Fill(&GameEventController::SetupBattlePotinEvent, zoneId, std::move(onComplete)));
}

std::shared_ptr<ZoneRanking> UserStageLogic::GetZoneRankingByZoneId(int32_t zoneId) const {
  return ZoneRankingController::GetInstance()->GetRankingInfoByZoneId(zoneId);
}

std::shared_ptr<HellRanking> UserStageLogic::GetHellRankingByZoneId(int32_t zoneId) const {
  return ZoneRankingController::GetInstance()->GetHellRankingInfoByZoneId(zoneId);
}

ZoneRankingController::Rewards UserStageLogic::GetRankingRewardInfoByZoneId(int32_t zoneId) const {
  return ZoneRankingController::GetInstance()->GetRankingRewardsByZoneId(zoneId);
}

BattlePointEventInfo::PointRewards UserStageLogic::GetBattlePointEventPointRewardInfo() const {
  auto info = BattlePointInfo();
  if (!info) return {};
  // The status is renewed before the point rewards are read, so they are given as of now. The
  // ranking rewards below are handed out without this step.
  info->UpdateStatus();
  return info->pointInfos();
}

BattlePointEventInfo::RankRewards UserStageLogic::GetBattlePointEventRankingRewardInfo() const {
  auto info = BattlePointInfo();
  return info ? info->rankingRewardInfos() : BattlePointEventInfo::RankRewards();
}
