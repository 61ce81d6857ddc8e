// The common missions: groups of goals, and the steps that count a group's claimed ones.
#include "missions/Missions.h"

#include <algorithm>
#include <set>

#include "missions/Tally.h"

namespace services {
namespace {

constexpr int cannotClaim = 410;
constexpr int64_t commonType = 1;

struct Missions {
  static constexpr const char* storedAs = "missions";

  // Kept by the group's id. The tally and both sets belong to one period and are dropped together
  // when the next one begins.
  struct OfGroup {
    int64_t period = 0;
    Tally tally;
    std::set<int64_t> claimed, claimedSteps;
    STORED(period, tally, claimed, claimedSteps)
  };
  std::map<int64_t, OfGroup> groups;
  STORED(groups)
};

// A group that returns each day or week begins anew. Its start tells which time it is.
int64_t PeriodOf(const Call& call, const Fields& group) {
  return TimeOf(group, "eventStart", call.now);
}

// A mission or a step, as the player has it.
struct Goal {
  const Fields* row;
  bool isStep;
  // For a mission the value is its tally's progress, which stops at the target. For a step it is
  // the number of claimed missions, which may pass the target.
  int64_t value, target;
  bool isClaimed;

  int64_t Id() const { return row->Number("id"); }
  bool IsClaimable() const { return value >= target && !isClaimed; }
};

// The group's missions, then its steps.
std::vector<Goal> GoalsOf(Call& call, const Fields& group) {
  // Read in place of a record that is absent or from an earlier period, so that looking at goals
  // neither creates nor resets anything. Only `CountForMissions` does that.
  static const Missions::OfGroup untouched;
  const auto& groups = call.player().Own<Missions>().groups;
  const auto stored = groups.find(group.Number("id"));
  const bool isCurrent = stored != groups.end() && stored->second.period == PeriodOf(call, group);
  const Missions::OfGroup& own = isCurrent ? stored->second : untouched;

  std::vector<Goal> goals;
  for (const Fields& mission : call.lists.Rows("missions")) {
    if (mission.Text("group") != group.Text("id")) continue;
    goals.push_back({&mission, false, own.tally.Progress(mission), mission.Number("target"),
                     own.claimed.contains(mission.Number("id"))});
  }
  int64_t target = 0;
  for (const Fields& step : call.lists.Rows("missionProgress")) {
    if (step.Text("group") != group.Text("id")) continue;
    // Targets add up in the order of the rows: with a "progressStage" of 5, the group's steps ask
    // for 5, 10 and 15 claimed missions. Another order of rows would give the steps other targets.
    target += group.Number("progressStage");
    goals.push_back(
        {&step, true, std::ssize(own.claimed), target, own.claimedSteps.contains(step.Number("id"))});
  }
  return goals;
}

// Claiming goes by "end", but counting in `CountForMissions` goes by "eventEnd", so the two can
// stop at different times.
bool CanBeClaimedNow(const Call& call, const Fields& group) {
  return IsOpen(group, call.now, "eventStart", "end");
}

std::string ProgressRecord(const Goal& goal) {
  if (goal.isStep) return Record({goal.Id(), goal.row->Text("group"), goal.value, goal.isClaimed});
  return Record({goal.Id(), commonType, goal.value, false, goal.isClaimed});
}

// With the zeros too: the game never drops a record.
void AddCommonProgress(Call& call, Json& reply) {
  reply["missions"] = Json::array();
  reply["missionProgressStage"] = Json::array();
  for (const Fields& group : call.lists.Rows("missionGroups")) {
    for (const Goal& goal : GoalsOf(call, group)) {
      reply[goal.isStep ? "missionProgressStage" : "missions"].push_back(ProgressRecord(goal));
    }
  }
}

void List(Call& call) {
  // Comes before `ListBingo`, after which no done cell is new, and before `data` is bound, as new
  // members of the reply would move it.
  AddProgress(call, call.reply);
  Json& data = call.reply["data"];
  for (const char* table : {"missionGroups", "missionProgress", "missions"}) {
    data[table] = RowRecords(call.lists.Rows(table), call.now);
  }
  ListBingo(call, data);
  ListOffers(call, data);
}

// A login counts for every group, so one that is still in an earlier period is what the game shows.
const Fields& GroupToClaim(Call& call, int64_t id) {
  const Fields* group = call.lists.Find("missionGroups", "id", id);
  if (!group) throw Refusal(cannotClaim, "no such group");
  const auto& groups = call.player().Own<Missions>().groups;
  // A group without a record passes, since nothing was counted for it yet and its goals stand at
  // zero. A record from an earlier period is refused, though the group itself is open.
  if (!CanBeClaimedNow(call, *group) ||
      (groups.contains(id) && groups.at(id).period != PeriodOf(call, *group))) {
    throw Refusal(missionHasEnded, "the group has ended");
  }
  return *group;
}

// Checks nothing itself: the callers must have found the goal claimable. With a target above zero
// that also means that the group has a record of this period, on which `at` relies.
void Claim(Call& call, const Goal& goal, Json& data) {
  Player& player = call.player();
  Missions::OfGroup& own = player.Own<Missions>().groups.at(goal.row->Number("group"));
  (goal.isStep ? own.claimedSteps : own.claimed).insert(goal.Id());
  player.portfolio.Raise(goal.isStep ? "milestoneComplete" : "missionComplete", 1);
  const Reward reward = RewardOf(*goal.row);
  Receive(call, player, reward);
  ListReward(data, player, reward);
}

void ReplyClaim(Call& call) {
  call.ReplyUser();
  // If a reward was itself a deed, `CountDeed` has already written progress, perhaps before later
  // claims of the same request. It is then written again with the boards. Otherwise only the
  // common missions can have changed.
  const bool wasDeed = call.reply.contains("missions");  // a new tutor also counts for the boards
  wasDeed ? AddProgress(call, call.reply) : AddCommonProgress(call, call.reply);
}

void ClaimOne(Call& call, const char* table, const char* parameter) {
  const Fields* row = call.lists.Find(table, "id", call.parameters.Number(parameter));
  if (!row) throw Refusal(cannotClaim, "no such mission");
  const std::vector<Goal> goals = GoalsOf(call, GroupToClaim(call, row->Number("group")));
  // Goals keep pointers to the rows of the lists, so the row's address finds its goal. The goals
  // are made for the row's own group, so that it is among them.
  const Goal& goal = *std::ranges::find(goals, row, &Goal::row);
  if (!goal.IsClaimable()) throw Refusal(cannotClaim, goal.isClaimed ? "claimed before" : "unfinished");
  // Built apart from the reply, whose members may move while `Claim` receives the reward.
  Json data = Json::object();
  Claim(call, goal, data);
  call.reply["data"] = std::move(data);
  ReplyClaim(call);
}

void ClaimMission(Call& call) {
  ClaimOne(call, "missions", "missionId");
}
void ClaimStep(Call& call) {
  ClaimOne(call, "missionProgress", "progressId");
}

void ClaimAll(Call& call) {
  const Fields& group = GroupToClaim(call, call.parameters.Number("groupId"));
  Json data = {
      {"rewards", Json::array()}, {"claimedMission", Json::array()}, {"claimedProgress", Json::array()}};
  for (const bool steps : {false, true}) {  // the missions' claims may complete steps
    // Each pass makes the goals anew, so the second one sees the claims of the first. With steps
    // at every 3 missions, 2 claimed before and 1 claimed now, the first step is claimed in the
    // same request.
    for (Goal goal : GoalsOf(call, group)) {
      // A goal whose reward finds no room is passed over and stays claimable. Room is looked at
      // before each claim, so the rewards already received in this loop are taken into account.
      if (goal.isStep != steps || !goal.IsClaimable() || !HasRoomFor(call.player(), RewardOf(*goal.row)))
        continue;
      Claim(call, goal, data["rewards"].emplace_back());
      // The goal is a copy from before the claim, and its record has to say that it is claimed.
      goal.isClaimed = true;
      data[steps ? "claimedProgress" : "claimedMission"].push_back(ProgressRecord(goal));
    }
  }
  call.reply["data"] = std::move(data);
  ReplyClaim(call);
}

// Counts steps as well as missions. Goals left from an earlier period add nothing, because
// `GoalsOf` reads those groups as untouched.
void AddToUser(Call& call, Json& user) {
  int64_t claimable = 0;
  for (const Fields& group : call.lists.Rows("missionGroups")) {
    if (CanBeClaimedNow(call, group))
      claimable += std::ranges::count_if(GoalsOf(call, group), &Goal::IsClaimable);
  }
  user["notificationList"]["newClaimableMission"] = Field(claimable);
}

using enum Account;

const AddFeature missionsFeature({
    .name = "missions",
    .endpoints =
        {
            {"mission/list", First, "", List},
            {"mission/progress/claim", First, "progressId:int", ClaimStep},
            {"mission/general/claim", First, "missionId:int", ClaimMission},
            {"mission/claim_all", First, "groupId:int", ClaimAll},
        },
    .addToLogin = AddProgress,
    .addToUser = AddToUser,
});

}  // namespace

Reward RewardOf(const Fields& mission) {
  return ReadReward(
      Record({mission.Text("rewardType"), mission.Text("rewardAmount"), mission.Text("rewardValue")}, ','));
}

void AddProgress(Call& call, Json& reply) {
  AddCommonProgress(call, reply);
  // The boards' cells go into the same array as the missions, so this has to follow
  // `AddCommonProgress`, which empties that array first.
  AddBingoProgress(call, reply["missions"]);
}

void CountForMissions(Call& call, Player& player, Deed deed, int64_t value) {
  for (const Fields& group : call.lists.Rows("missionGroups")) {
    Missions::OfGroup& own = player.Own<Missions>().groups[group.Number("id")];
    // A new record has period 0 and is set up here too. The reset comes before the check of
    // "eventEnd", so a deed starts a group's new period even when it isn't counted.
    if (const int64_t period = PeriodOf(call, group); own.period != period) own = {period, {}, {}, {}};
    if (IsOpen(group, call.now, "eventStart", "eventEnd")) own.tally.Count(call, player, deed, value);
  }
}

}  // namespace services
