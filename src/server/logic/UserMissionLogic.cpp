/*
 * Loads the missions, gathers the groups that can be shown, and claims rewards. The groups come
 * from the mission controller and the events, the state of each mission from the progress in the
 * profile, and GetAvailableMissionGroups() brings the two together. Claims that go to the server
 * share OnClaim(): it handles refusals, lets the claim's own step store the reply, refreshes the
 * groups and then runs the caller's action.
 */
#include "server/logic/UserMissionLogic.h"

#include "app/GameControl.h"
#include "data/events/BingoEvent.h"
#include "data/events/OfferHeroEvent.h"
#include "data/missions/BingoNews.h"
#include "data/missions/MissionReplies.h"
#include "data/missions/UserMission.h"
#include "server/API.h"
#include "server/logic/LocalPlayer.h"
#include "server/logic/UserProfileLogic.h"

using namespace Server::Json;
using LocalPlayer::Profile;
using Contents = UserMissionLogic::Contents;

namespace {

// There is no check for null: the profile needs its `missionProgress` before missions are loaded
// or claimed.
UserMissionProgress& Progress() {
  return *Profile().missionProgress;
}

void MarkClaimed(Game::MissionGroupType groupType, int32_t missionId, bool isProgressMission) {
  // A mission that the progress doesn't know is passed over.
  if (auto mission = Progress().GetMission(groupType, missionId, isProgressMission)) mission->SetClaimed();
}

// `apply` takes an accepted reply, and gives what was received.
template <class Reply, class Apply>
API::OnSuccess<Reply> OnClaim(Apply apply, UserMissionLogic::OnClaimed onComplete) {
  // The handler outlives the method that made it, so it owns copies. For the same reason `apply`
  // has to capture values, not references to that method's arguments.
  return [apply, onComplete = std::move(onComplete)](const Reply& reply) {
    if (reply.respond != 1)
      return GameControl::GetInstance()->DoAPIErrorDailyUpdateFlow(reply.errorDetail.subcode);
    Contents received = apply(reply);
    // Between the two on purpose: `apply` has written the progress, and the action should find
    // groups that already reflect it. Refreshed any earlier, they would keep their statuses from
    // before the claim.
    UserMissionLogic::GetInstance()->UpdateMissionGroupStatus();
    onComplete(received);
  };
}

}  // namespace

void UserMissionLogic::GetMissionList(engine::Action<> onComplete) {
  API::MissionList([onComplete = std::move(onComplete)](const MissionListJson& reply) {
    MissionController::GetInstance()->SetupMissionInfo(reply);
    GameEventController::GetInstance()->SetupLargeEvents(reply);
    Progress().UpdateBasic(reply);
    onComplete();
  });
}

MissionController::Groups UserMissionLogic::GetAvailableMissionGroups() const {
  // A copy of the list, so adding and erasing below don't touch the controller's own. The groups
  // in it are shared, which is why UpdateMissionGroupStatus() can drop the result and still have
  // its effect.
  MissionController::Groups groups = MissionController::GetInstance()->missionGroups();
  auto addGroupsOf = [&groups](const auto& event) {
    // Null when no such event is on.
    if (event) groups.insert(groups.end(), event->missionGroups().begin(), event->missionGroups().end());
  };
  addGroupsOf(GameEventController::GetInstance()->GetFirst<BingoEvent>());
  addGroupsOf(GameEventController::GetInstance()->GetFirst<OfferHeroEvent>());
  // Comes before the refresh, so groups that aren't available keep the statuses they had.
  std::erase_if(groups, [](const auto& group) { return !group->isAvailable(); });
  for (const auto& group : groups) group->UpdateMissionStatuses(&Profile());
  return groups;
}

void UserMissionLogic::OnProgressTold() {
  ++_timesTold;
  UpdateMissionGroupStatus();
}

bool UserMissionLogic::IsShowBingoView() const {
  return Progress().hasNewCompletedBingoMission;
}

void UserMissionLogic::SetShowedBingoView() {
  Progress().hasNewCompletedBingoMission = false;
}

std::shared_ptr<BingoMissionInfoGroup> UserMissionLogic::GetShowBingoMissionGroup() const {
  std::shared_ptr<BingoMissionInfoGroup> first;
  // This call also refreshes the boards before their new cells are counted.
  for (const auto& group : GetAvailableMissionGroups()) {
    auto board = std::dynamic_pointer_cast<BingoMissionInfoGroup>(group);
    if (!board || board->newCompletedMissionCount() == 0) continue;
    // A board that requires no other group wins at once. One that does is kept as a fallback: if A
    // requires a group, B doesn't, and both have new cells, the result is B, even when A comes
    // first.
    if (!board->requiredGroup()) return board;
    if (!first) first = board;
  }
  return first;
}

bool UserMissionLogic::CanClaimMissionReward(GroupType /*groupType*/, const MissionInfo& missionInfo,
                                             Game::MissionClaimReasonType* fail) const {
  using Reason = Game::MissionClaimReasonType;
  // A mission without a reward gives nothing, so neither check applies and it can be claimed.
  auto gives = [&](Game::ContentType type) {
    return missionInfo.reward && missionInfo.reward->rewardType() == type;
  };
  *fail = Reason::None;
  if (gives(Game::ContentType::Stamina) && !UserProfileLogic::GetInstance()->CanClaimStamina())
    *fail = Reason::StaminaFull;
  if (gives(Game::ContentType::Ticket) && !UserProfileLogic::GetInstance()->CanClaimTicket())
    *fail = Reason::TicketFull;
  return *fail == Reason::None;
}

void UserMissionLogic::ClaimMission(GroupType groupType, const MissionInfo& missionInfo,
                                    OnClaimed onComplete) {
  // Nothing is sent for a cell, so the action runs before this returns, with an empty list.
  if (groupType == GroupType::BingoEvent) {
    MarkClaimed(groupType, missionInfo.id, false);
    BingoNews::Tell(missionInfo.id);
    return onComplete({});
  }
  // The id and the flag are copied, because `missionInfo` may be gone when the reply arrives.
  auto apply = [groupType, id = missionInfo.id,
                isStep = missionInfo.isProgressMission](const MissionClaimJson& reply) {
    Contents received = UserProfileLogic::GetInstance()->UpdateProfile(reply);
    MarkClaimed(groupType, id, isStep);
    Progress().UpdateBasic(reply);
    return received;
  };
  API::MissionClaim(missionInfo.id, missionInfo.isProgressMission,
                    OnClaim<MissionClaimJson>(apply, std::move(onComplete)));
}

void UserMissionLogic::ClaimMission(GroupType groupType, const MissionInfo& missionInfo, uint32_t heroId,
                                    OnClaimed onComplete) {
  // For these two kinds nothing is sent and the action doesn't run.
  if (groupType == GroupType::Common || groupType == GroupType::BingoEvent) return;
  auto apply = [](const OfferHeroMissionClaimJson& reply) {
    LocalPlayer::Apply(reply.user);
    Profile().inventory.UpdateHero(reply.heroInventory);
    if (auto offers = GameEventController::GetInstance()->GetFirst<OfferHeroEvent>())
      offers->UpdateSettings({}, reply.data.offerMissions);
    // Spelled out because a lambda's returns must agree on one type, and `{}` has none.
    if (!reply.data.reward) return Contents();
    return UserProfileLogic::GetInstance()->UpdateProfileFromContentData(*reply.data.reward, {}, false);
  };
  API::MissionClaim(missionInfo.id, heroId, OnClaim<OfferHeroMissionClaimJson>(apply, std::move(onComplete)));
}

void UserMissionLogic::ClaimMissionTabAll(GroupType groupType, int32_t mission_group_id,
                                          OnClaimed onComplete) {
  // Cells have no joint claim. The action still runs, with nothing received.
  if (groupType == GroupType::BingoEvent) return onComplete({});
  auto apply = [](const MissionClaimAllJson& reply) {
    Contents received = UserProfileLogic::GetInstance()->UpdateProfile(reply);
    // Missions and progress missions come in separate lists, and the flag tells which is meant.
    // Both are marked before OnClaim() refreshes the groups.
    Progress().GetMissionAllClime(reply.data.claimedMission, false);
    Progress().GetMissionAllClime(reply.data.claimedProgress, true);
    Progress().UpdateBasic(reply);
    return received;
  };
  API::MissionClaimAll(mission_group_id, false, OnClaim<MissionClaimAllJson>(apply, std::move(onComplete)));
}
