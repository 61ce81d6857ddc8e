/*
 * Builds the days of a login bonus from its running event and the server's list of claimed
 * rewards. A day stores the event's type and a reward id, and looks the reward up again each time
 * it is asked.
 */
#include "data/rewards/UserLoginReward.h"

#include <algorithm>

#include "data/records/RecordList.h"

// Null both when no such event is there and when the first one is of another class.
static std::shared_ptr<LoginRewardEvent> FindEvent(Game::GameEventType type) {
  return std::dynamic_pointer_cast<LoginRewardEvent>(GameEventController::GetInstance()->GetFirstEvent(type));
}

std::shared_ptr<Content> UserLoginReward::reward() const {
  auto event = FindEvent(_loginRewardEventType);
  return event ? event->GetRewardById(_rewardId) : nullptr;
}

VoiceOver UserLoginReward::RewardVoice() {
  static constexpr VoiceOver voices[] = {VoiceOver::VO_Reward_2, VoiceOver::VO_Reward_3,
                                         VoiceOver::VO_Reward_4};
  // One counter for all rewards, so the voices take turns across them and the fourth call repeats
  // the first voice.
  static engine::Global<size_t> rewardCount;
  return voices[(*rewardCount)++ % 3];
}

std::vector<std::shared_ptr<UserLoginReward>> MakeLoginCalendar(Game::GameEventType type,
                                                                const Server::Json::TextList& claimed,
                                                                const std::string& current) {
  std::vector<std::shared_ptr<UserLoginReward>> days;
  auto event = FindEvent(type);
  if (!event) return days;
  std::vector<int32_t> claimedIds;
  EachRecord(claimed, "claimed login rewards",
             [&](std::string_view id) { claimedIds.push_back(MParser::ToInt(id)); });
  // If the text isn't a number, -1 matches no ordinary reward id and no day is marked as current.
  int32_t currentId = ReadNumber<int32_t>(current).value_or(-1);
  for (int32_t i = 0; i < event->RewardCount(); ++i) {
    int32_t id = event->GetRewardIdByIndex(i);
    bool isClaimed = std::find(claimedIds.begin(), claimedIds.end(), id) != claimedIds.end();
    days.push_back(std::make_shared<UserLoginReward>(type, id, isClaimed));
    days.back()->isCurrent = id == currentId;
  }
  return days;
}
