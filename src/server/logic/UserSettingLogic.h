/*
 * Gives access to the settings without holding any: getters and setters go straight to UserPrefs,
 * the Update methods to the systems that use a value. A screen that changes a volume or a sound
 * switch needs both calls, Update to make it heard and Set to keep it. SaveAndSendSettingsToServer
 * then saves the preferences together. Init and UpdateBasic bring both sides in line again by
 * applying what is stored.
 */
#pragma once

#include "data/player/UserPrefs.h"
#include "foundation/objects/Singleton.h"

namespace Server::Json {
struct UserDataJson;
}

// The player's settings on this device. `Update…` applies a value without storing it; `Set…` stores it, and
// tells whether it changed. Volumes go from 0 to 1.
class UserSettingLogic : public Singleton<UserSettingLogic> {
 public:
  void Init();  // applies what is stored

  // A value given only to these methods lasts until the stored ones are applied again.
  void UpdateBgmVolumn(float volume);
  void UpdateSeVolumn(float volume);
  void UpdateVOVolumn(float volume);
  void UpdateVoiceChatVolumn(float volume);
  void UpdateBgmEnable(bool enabled);
  void UpdateSeEnable(bool enabled);
  void UpdateVOEnable(bool enabled);
  void UpdateVoiceChatEnable(bool enabled);
  void UpdateLowFpsModeEnable(bool enabled);

  // The value is stored as given, without a check of its range, and has no effect until the
  // matching Update method runs or the settings are applied anew.
  bool SetBgmVolume(float volume) { return _Store(UserPrefs::bgmVolume, volume); }
  bool SetSeVolume(float volume) { return _Store(UserPrefs::seVolume, volume); }
  bool SetVOVolume(float volume) { return _Store(UserPrefs::voVolume, volume); }
  bool SetVoiceChatVolume(float volume) { return _Store(UserPrefs::voiceChatVolume, volume); }
  bool SetBgmEnabled(bool enabled) { return _Store(UserPrefs::bgmEnabled, enabled); }
  bool SetSeEnabled(bool enabled) { return _Store(UserPrefs::seEnabled, enabled); }
  bool SetVOEnabled(bool enabled) { return _Store(UserPrefs::voEnabled, enabled); }
  bool SetVoiceChatEnabled(bool enabled) { return _Store(UserPrefs::voiceChatEnabled, enabled); }
  // A speed outside 1 to 4 is stored too; GetGrowthDramaFastSpeedUsingValue then answers with its
  // fallback.
  bool SetGrowthDramaFastSpeed(int32_t speed) { return _Store(UserPrefs::growthDramaFastSpeed, speed); }
  bool SetNewbieModeEnabled(bool enabled) { return _Store(UserPrefs::newbieModeEnabled, enabled); }
  bool SetGuildNotiEnabled(bool enabled) { return _Store(UserPrefs::guildNotiEnabled, enabled); }
  bool SetSkillUseConfirmEnabled(bool enabled) { return _Store(UserPrefs::skillUseConfirmEnabled, enabled); }
  // These two are applied at once.
  bool SetFullStaminaNotificationEnabled(bool enabled);
  bool SetLowFpsModeEnabled(bool enabled);

  float GetBgmVolume() const { return UserPrefs::bgmVolume(); }
  float GetSeVolume() const { return UserPrefs::seVolume(); }
  float GetVOVolume() const { return UserPrefs::voVolume(); }
  float GetVoiceChatVolume() const { return UserPrefs::voiceChatVolume(); }
  bool GetBgmEnabled() const { return UserPrefs::bgmEnabled(); }
  bool GetSeEnabled() const { return UserPrefs::seEnabled(); }
  bool GetVOEnabled() const { return UserPrefs::voEnabled(); }
  bool GetVoiceChatEnabled() const { return UserPrefs::voiceChatEnabled(); }
  int32_t GetGrowthDramaFastSpeed() const { return UserPrefs::growthDramaFastSpeed(); }  // 1 to 4
  int32_t GetGrowthDramaFastSpeedUsingValue() const;  // as the story player counts
  bool GetNewbieModeEnabled() const { return UserPrefs::newbieModeEnabled(); }
  bool GetGuildNotiEnabled() const { return UserPrefs::guildNotiEnabled(); }
  bool GetSkillUseConfirmEnabled() const { return UserPrefs::skillUseConfirmEnabled(); }
  bool GetFullStaminaNotificationEnabled() const { return UserPrefs::fullStaminaNotificationEnabled(); }
  bool GetLowFpsModeEnabled() const { return UserPrefs::lowFpsModeEnabled(); }

  // Stores them on this device, and sends nothing, whatever its name says.
  void SaveAndSendSettingsToServer() { UserPrefs::Save(); }
  // Takes over the server's copy, which comes with a login.
  void UpdateBasic(const std::optional<Server::Json::UserDataJson>& userData);

 private:
  // T is deduced from both arguments, so a setter's parameter must have exactly the type of its
  // preference.
  template <class T>
  static bool _Store(const Preference<T>& setting, T value) {
    // Compared before Set, which would make both sides equal. The comparison is exact, for floats
    // too: 0.5 and 0.5001 count as a change.
    bool isChanged = setting() != value;
    setting.Set(value);
    return isChanged;
  }
  void _ApplySettings();
};
