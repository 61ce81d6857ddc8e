#pragma once

#include <cstdint>
#include <string>

#include "foundation/objects/Singleton.h"

class MissionInfo;

// Takes the player to where a mission can be done. Its kind alone decides.
class MissionRedirect : public Singleton<MissionRedirect> {
 public:
  enum class ViewAction : int32_t {
    NONE,
    BredStoryView,
    AdventureMapView,
    LoginBonusView,
    GachaView,
    PlayerInfoView,
    GuildMainView,
    TutorTradeView,
    COUNT
  };
  static ViewAction DestinationOf(int32_t type);

  void RedirectByInfo(const MissionInfo& mission);
  void RedirectByTypeString(int32_t type, const std::string& value);
  void RedirectByType(int32_t type, int32_t extra);  // `extra` is the story that a mission names, or -1
  void Go(ViewAction destination, int32_t extra);
};
