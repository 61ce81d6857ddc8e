#include "data/events/OfferHeroEvent.h"

#include "data/records/RecordList.h"

std::shared_ptr<OfferHeroMissionInfo> OfferHeroMissionInfo::FromJson(std::string_view json) {
  if (json.empty()) return nullptr;
  auto offer = std::make_shared<OfferHeroMissionInfo>();
  Record(json, 9)(offer->id, offer->groupId, offer->title, offer->description, offer->_difficulty,
                  offer->_cdDuration, offer->_cdEndTimestamp, offer->isOneTimeLimit, offer->buyRemainings,
                  offer->conditions, offer->rewards);
  auto endsList = [](const auto& condition) { return !condition || condition->title.empty(); };
  offer->conditions.erase(std::ranges::find_if(offer->conditions, endsList), offer->conditions.end());
  std::erase(offer->rewards, nullptr);
  if (!offer->rewards.empty()) offer->reward = offer->rewards.front();
  return offer;
}

void OfferHeroMissionInfo::UpdateBasic(std::string_view json) {
  auto fresh = FromJson(json);
  if (!fresh) return;
  fresh->id = id;
  fresh->groupId = groupId;
  fresh->group = group;
  *this = *fresh;
}

bool OfferHeroMissionInfo::isCd() const {
  return !_cdEndTimestamp.isAny() && _cdEndTimestamp > Common::ServerTime::UnixTimestampNow();
}

float OfferHeroMissionInfo::cdRemainPercent() const {
  if (!isCd() || _cdDuration.time <= 0) return 0;
  return static_cast<float>(_cdEndTimestamp.GetRemainTime()) / static_cast<float>(_cdDuration.time);
}

std::shared_ptr<OfferHeroMissionInfoGroup> OfferHeroMissionInfoGroup::FromJson(std::string_view json) {
  if (json.empty()) return nullptr;
  auto group = std::make_shared<OfferHeroMissionInfoGroup>();
  CV::Timestamp display, start, end;
  Record(json, 5)(group->id, group->title, display, start, end);
  group->eventInterval = {display, start, end, end};
  group->type = Game::MissionGroupType::OfferHeroEvent;
  return group;
}

void OfferHeroEvent::UpdateSettings(const Server::Json::TextList& groups,
                                    const Server::Json::TextList& missions) {
  if (groups) _missionGroups = ReadRecords<OfferHeroMissionInfoGroup>(groups, "offerGroups");
  for (const auto& group : _missionGroups) group->RemoveAllOffers();
  for (const auto& offer : ReadRecords<OfferHeroMissionInfo>(missions, "offerMissions"))
    if (auto group = GetMissionInfoGroupById(offer->groupId)) group->AddMissionInfo(offer);
}
