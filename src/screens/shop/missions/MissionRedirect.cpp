/*
 * Turns the type number of a mission into a destination and opens the state or view for it. The
 * calls narrow down step by step: RedirectByInfo unpacks the mission, RedirectByTypeString parses
 * its value, RedirectByType looks up the destination in a table, and Go carries it out. A type
 * outside the table is logged and the player stays where he is.
 */
#include "screens/shop/missions/MissionRedirect.h"

#include <algorithm>

#include "app/state/GameStateController.h"
#include "app/view/ViewController.h"
#include "data/missions/MissionInfo.h"
#include "foundation/system/Watchdog.h"
#include "foundation/text/MParser.h"
#include "screens/inventory/hubs/HubStates.h"

using GameState = IGameState::State;
using ViewAction = MissionRedirect::ViewAction;

namespace {

constexpr int32_t StoryMission = 11;

// A type belongs in one list: the search runs from the top and the first list that holds it wins.
const struct {
  ViewAction destination;
  std::vector<int32_t> types;
} Destinations[] = {
    {ViewAction::BredStoryView, {1, 7, 10, 11, 22, 24, 28, 29, 30, 31, 36, 37, 38}},
    {ViewAction::AdventureMapView, {2,  3,  4,  6,  13, 14, 15, 16, 18, 19, 20, 21, 39, 40, 41,
                                    42, 43, 44, 47, 48, 49, 50, 51, 52, 53, 54, 55, 56, 57}},
    {ViewAction::LoginBonusView, {5}},
    {ViewAction::GachaView, {9, 17, 23}},
    {ViewAction::PlayerInfoView, {26, 27}},
    {ViewAction::GuildMainView, {12, 25}},
    {ViewAction::TutorTradeView, {8, 32, 33, 45, 46}}};

}  // namespace

// Type 23 gives GachaView, for example, while 34 is in no list and gives NONE.
ViewAction MissionRedirect::DestinationOf(int32_t type) {
  for (const auto& [destination, types] : Destinations)
    if (std::ranges::count(types, type) > 0) return destination;
  return ViewAction::NONE;
}

void MissionRedirect::RedirectByInfo(const MissionInfo& mission) {
  RedirectByTypeString(mission.type, mission.valueString);
}

void MissionRedirect::RedirectByTypeString(int32_t type, const std::string& value) {
  // The text is parsed for a StoryMission alone; other types pass -1, whatever their value holds.
  RedirectByType(type, type == StoryMission ? MParser::ToInt(value) : -1);
}

void MissionRedirect::RedirectByType(int32_t type, int32_t extra) {
  ViewAction destination = DestinationOf(type);
  if (destination == ViewAction::NONE) return Watchdog::Log("Type " + std::to_string(type) + " not found");
  Go(destination, extra);
}

void MissionRedirect::Go(ViewAction destination, int32_t /*extra*/) {
  auto states = CV::GameStateController::GetInstance();
  auto views = CV::ViewController::GetInstance();
  switch (destination) {
    case ViewAction::BredStoryView:
    // Both destinations open the same state, with the same option.
    case ViewAction::AdventureMapView:
      states->RunState(GameState::AdventureMainState, {{"IS_EVENT", false}});
      break;
    case ViewAction::LoginBonusView:
      views->PushView("LoginDailyBonusView", {{"isFromSetting", true}});
      break;
    case ViewAction::GachaView:
      states->RunState(GameState::ShopMainState, {{"MODE", "GACHA"}, {"MachineID", -1}});
      break;
    case ViewAction::PlayerInfoView:
      // The settings are pushed on top of the current state, so this asks first whether the state
      // may change, and does nothing if not.
      if (states->CanChangeState(GameState::Any)) views->PushView("SettingMenuView", {{"PROFILE", true}});
      break;
    case ViewAction::GuildMainView:
      states->RunState(GameState::GuildState);
      break;
    case ViewAction::TutorTradeView:
      states->RunState(
          GameState::TeamMainState,
          {{"IS_TRADE", true}, {TeamMainState::DIRECT_VIEW, TeamMainState::DIRECT_VIEW_TUTOR_VIEW}});
      break;
    default:
      break;
  }
}
