/*
 * Shapes of the server's answers about missions: the lists, one claim, all claims at once and the
 * claim of a hero offer. Each is a GenericJson that carries its own payload in data, so it can
 * also go to UserMissionProgress::UpdateBasic. Mission records stay unparsed here, as TextLists.
 */
#pragma once

#include <optional>
#include <vector>

#include "data/game/ContentReply.h"
#include "data/player/PlayerReplies.h"
#include "engine/objects/ClassInfo.h"
#include "server/TextList.h"

// Missions and their rewards.
namespace Server::Json {

struct MissionListJson : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    TextList missionGroups, missionProgress, missions, bingoGroups, bingoMissions, offerGroups, offerMissions;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct MissionClaimJson : GenericJson {
  struct Data : ContentJson {
    static const engine::ClassInfo& Class();
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct MissionClaimAllJson : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    std::vector<ContentJson> rewards;
    TextList claimedMission, claimedProgress;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

struct OfferHeroMissionClaimJson : GenericJson {
  struct Data {
    static const engine::ClassInfo& Class();
    // Optional, so that a reply without a reward differs from one with a blank reward.
    std::optional<ContentJson> reward;
    TextList offerMissions;
  };
  static const engine::ClassInfo& Class();
  Data data;
};

}  // namespace Server::Json
