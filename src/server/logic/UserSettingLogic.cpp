/*
 * Carries the stored settings to the systems that act on them: sound, voice chat, low frame rate
 * mode and notifications. The preferences are the one source of values. UpdateBasic first writes
 * what a login brought into them and then runs _ApplySettings, which reads them back and applies
 * them, just as Init does.
 */
#include "server/logic/UserSettingLogic.h"

#include "app/NotificationController.h"
#include "app/sound/SoundManager.h"
#include "data/player/PlayerReplies.h"
#include "foundation/text/MParser.h"
#include "multiplayer/voice/VoiceParleyController.h"

void UserSettingLogic::Init() {
  _ApplySettings();
}

void UserSettingLogic::_ApplySettings() {
  UpdateBgmVolumn(GetBgmVolume());
  UpdateSeVolumn(GetSeVolume());
  UpdateVOVolumn(GetVOVolume());
  UpdateBgmEnable(GetBgmEnabled());
  UpdateSeEnable(GetSeEnabled());
  UpdateVOEnable(GetVOEnabled());
  UpdateVoiceChatVolumn(GetVoiceChatVolume());
  UpdateVoiceChatEnable(GetVoiceChatEnabled());
  UpdateLowFpsModeEnable(GetLowFpsModeEnabled());
}

void UserSettingLogic::UpdateBgmVolumn(float volume) {
  SoundManager::GetInstance()->SetBgmVolume(volume);
}
void UserSettingLogic::UpdateSeVolumn(float volume) {
  SoundManager::GetInstance()->SetSfxVolume(volume);
}
void UserSettingLogic::UpdateVOVolumn(float volume) {
  SoundManager::GetInstance()->SetVOVolumne(volume);
}
void UserSettingLogic::UpdateBgmEnable(bool enabled) {
  // The sound manager takes a mute flag, so this switch and the two below are turned round:
  // enabled true becomes mute false.
  SoundManager::GetInstance()->SetMuteBackgroundMusic(!enabled);
}
void UserSettingLogic::UpdateSeEnable(bool enabled) {
  SoundManager::GetInstance()->SetMuteSoundEffect(!enabled);
}
void UserSettingLogic::UpdateVOEnable(bool enabled) {
  SoundManager::GetInstance()->SetMuteVoiceOver(!enabled);
}
void UserSettingLogic::UpdateVoiceChatVolumn(float volume) {
  // Without a voice controller the value is passed over. The stored setting is untouched and takes
  // effect when the settings are next applied while there is a controller.
  if (auto voice = VoiceParley::VoiceParleyController::GetInstance()) voice->SetAllPlayerVolumn(volume);
}
void UserSettingLogic::UpdateVoiceChatEnable(bool enabled) {
  if (auto voice = VoiceParley::VoiceParleyController::GetInstance())
    voice->SetAllPlayerSettingMute(!enabled);
}
void UserSettingLogic::UpdateLowFpsModeEnable(bool enabled) {
  ApplicationControl::GetInstance()->SetLowFspMode(enabled);
}

bool UserSettingLogic::SetFullStaminaNotificationEnabled(bool enabled) {
  bool isChanged = _Store(UserPrefs::fullStaminaNotificationEnabled, enabled);
  // Runs after the new value is stored, and only if it differs, so setting the same value again
  // leaves the schedule alone.
  if (isChanged) NotificationController::GetInstance()->ResetNotificationSchedule();
  return isChanged;
}
bool UserSettingLogic::SetLowFpsModeEnabled(bool enabled) {
  bool isChanged = _Store(UserPrefs::lowFpsModeEnabled, enabled);
  if (isChanged) UpdateLowFpsModeEnable(enabled);
  return isChanged;
}

int32_t UserSettingLogic::GetGrowthDramaFastSpeedUsingValue() const {
  constexpr int32_t values[] = {2, 4, 16, 17, 18};
  int32_t speed = GetGrowthDramaFastSpeed();
  // Entry 0 serves every speed out of range: 1 gives 4 and 4 gives 18, while 0, 5 or -1 give 2.
  return values[speed >= 1 && speed <= 4 ? speed : 0];
}

void UserSettingLogic::UpdateBasic(const std::optional<Server::Json::UserDataJson>& userData) {
  if (!userData || !userData->preference) return;
  const Server::Json::UserDataJson::Preference& theirs = *userData->preference;
  using Logic = UserSettingLogic;
  // The server counts volumes in thousandths.
  const std::pair<const std::string&, bool (Logic::*)(float)> volumes[] = {
      {theirs.bgmVolume, &Logic::SetBgmVolume},
      {theirs.seVolume, &Logic::SetSeVolume},
      {theirs.voVolume, &Logic::SetVOVolume},
      {theirs.voiceChatVolume, &Logic::SetVoiceChatVolume}};
  const std::pair<const std::string&, bool (Logic::*)(bool)> switches[] = {
      {theirs.bgmEnabled, &Logic::SetBgmEnabled},
      {theirs.seEnabled, &Logic::SetSeEnabled},
      {theirs.voEnabled, &Logic::SetVOEnabled},
      {theirs.voiceChatEnabled, &Logic::SetVoiceChatEnabled},
      {theirs.notification, &Logic::SetFullStaminaNotificationEnabled}};
  // An empty text leaves the stored value as it is. The cast comes before the division, since in
  // whole numbers 500 / 1000 would be 0 instead of 0.5.
  for (const auto& [text, set] : volumes)
    if (!text.empty()) (this->*set)(static_cast<float>(MParser::ToInt(text)) / 1000);
  for (const auto& [text, set] : switches)
    if (!text.empty()) (this->*set)(MParser::ToBool(text));
  if (!theirs.growthDramaFastForward.empty())
    SetGrowthDramaFastSpeed(MParser::ToInt(theirs.growthDramaFastForward));
  // The volume and sound setters only store, so without this call the login's values would not be
  // heard yet.
  _ApplySettings();
}
