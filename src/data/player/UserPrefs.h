#pragma once

#include <string>

#include "data/game/GameEnums.h"

// A setting of the player on this device: `UserPrefs::bgmVolume()` reads it, `UserPrefs::bgmVolume.Set(0.5f)`
// stores it at once.
template <class T>
class Preference {
 public:
  constexpr Preference(const char* key, T standard) : _key(key), _standard(standard) {}
  T operator()() const;
  void Set(T value) const;

 private:
  const char* _key;
  T _standard;
};

struct UserPrefs {
  // Volumes go from 0 to 1.
  static constexpr Preference<float> seVolume{"SE_Volume", 1}, bgmVolume{"BGM_Volume", 1},
      voVolume{"VO_Volume", 1}, voiceChatVolume{"VoiceChat_Volume", 1};
  static constexpr Preference<bool> seEnabled{"SE_Toggle", true}, bgmEnabled{"BGM_Toggle", true},
      voEnabled{"VO_Toggle", true}, voiceChatEnabled{"VoiceChat_Toggle", true},
      fullStaminaNotificationEnabled{"StaminaFull", true}, lowFpsModeEnabled{"LowFpsMode_Toggle", false},
      newbieModeEnabled{"NewbieMode_Toggle", true}, guildNotiEnabled{"GuildNoti_Toggle", true},
      skillUseConfirmEnabled{"SkillConfirm_Toggle", true};
  static constexpr Preference<int32_t> growthDramaFastSpeed{"GrowthDramaFastSpeed", 1};

  // What was chosen for a list of cards or items: everything, and `UNKNOWN`, before that.
  static uint64_t GetFilterType(const std::string& key);
  static void SetFilterType(const std::string& key, uint64_t filterType);
  static Game::Order GetOrderType(const std::string& key);
  static void SetOrderType(const std::string& key, Game::Order orderType);
  static void Save();
};
