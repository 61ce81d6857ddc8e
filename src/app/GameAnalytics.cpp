/*
 * Reports who plays and some of what the player does to the attribution service through
 * TallyhookWrapper. Init starts the wrapper if the server's switch allows it, and GetInstance adds
 * the player's id on the first call that finds a profile. The LogEvent methods turn their
 * arguments into text under fixed keys and pass them on at once.
 */
#include "app/GameAnalytics.h"

#include "app/SystemControl.h"
#include "data/player/UserProfileController.h"
#include "data/rewards/LuckyDraw.h"
#include "engine/objects/EnumNames.h"
#include "engine/platform/Device.h"
#include "engine/platform/Settings.h"
#include "foundation/system/TallyhookWrapper.h"

using std::to_string;

static const engine::Setting developerKey("attribution-key", "", "the key of the attribution service");
static const engine::Setting pushSender("push-sender", "", "the number that push messages come from");

// Hides the Singleton's method of the same name, so each access by way of this class gets the
// check. Before login there is no profile and the id stays unset; a later call makes up for it,
// and IsSetUserId keeps it from being set twice.
GameAnalytics* GameAnalytics::GetInstance() {
  GameAnalytics* instance = Singleton::GetInstance();
  const auto& player = UserProfileController::GetInstance()->localProfile();
  if (SystemControl::GetInstance()->IsTallyhookEnabled() && !TallyhookWrapper::IsSetUserId() && player)
    TallyhookWrapper::SetCustomeUserId(player->uid);
  return instance;
}

// The push sender is handed over before the wrapper starts, so that it is already there when Init
// runs.
void GameAnalytics::Init() {
  if (!SystemControl::GetInstance()->IsTallyhookEnabled()) return;
  TallyhookWrapper::SetGcmId(pushSender.Get());
  TallyhookWrapper::Init(engine::Device::PackageName(), developerKey.Get(), false);
}

// Enum values are sent by name, so renaming an enumerator changes what the service receives.
// Whether the battle is multiplayer isn't reported.
void GameAnalytics::LogEventPvpEnter(bool /*isMultiplay*/, int32_t floorId, int32_t zoneId,
                                     Game::BattleType battleType, Game::ZoneType zoneType) const {
  TallyhookWrapper::TrackRichEvent("af_pvp_enter", {{"af_zone_type", EnumName(zoneType)},
                                                    {"af_battle_type", EnumName(battleType)},
                                                    {"af_zone_id", to_string(zoneId)},
                                                    {"af_floor_id", to_string(floorId)}});
}

// Without an item, itemType is ignored and the text "null" is sent, so the key is there in either
// case.
void GameAnalytics::LogEventTutorLevelUp(uint32_t tutorId, int32_t newTutorLevel, int32_t newMaxTutorLevel,
                                         bool useItem, Game::ItemType itemType) const {
  TallyhookWrapper::TrackRichEvent("af_tutor_level_up",
                                   {{"af_tutor_id", to_string(tutorId)},
                                    {"af_level", to_string(newTutorLevel)},
                                    {"af_max_level", to_string(newMaxTutorLevel)},
                                    {"af_item_type", useItem ? EnumName(itemType) : "null"}});
}

// One call is one event, however many draws it covers: ten at once are sent as a single event with
// quantity 10.
void GameAnalytics::LogEventLuckyDraw(int32_t machineId, LuckyDraw::MachineType machineType,
                                      int32_t drawCount) const {
  TallyhookWrapper::TrackRichEvent("af_lucky_draw", {{"af_content_id", to_string(machineId)},
                                                     {"af_quantity", to_string(drawCount)},
                                                     {"af_content_type", EnumName(machineType)}});
}

// The step goes out as the first parameter and the last step as the second, which lets progress be
// read from a single event.
void GameAnalytics::LogEventTutorial(int32_t tutorialStep, int32_t lastStep) const {
  TallyhookWrapper::TrackRichEvent(
      "af_tutorial_step", {{"af_param_1", to_string(tutorialStep)}, {"af_param_2", to_string(lastStep)}});
}
