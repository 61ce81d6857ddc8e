#pragma once

#include <map>
#include <string>
#include <vector>

#include "foundation/objects/Singleton.h"

// The features that the server has switched off, and the ids of what it has disabled.
class SystemControl : public Singleton<SystemControl> {
 public:
  // From the entries "name|value" or "name|value|version" of the configuration or the login; one with a
  // version counts for that version of the game only.
  void SetupDefineSymbolTable(const std::vector<std::string>& abTests);

  bool IsDefined(const std::string& name) const { return _definedSymbols.contains(name); }
  std::string GetDefinedValue(const std::string& name) const;  // empty without one

  bool IsGuildChatEnabled() const { return !IsDefined("NO_GUILDCHAT"); }
  bool IsMultiplayEnabled() const { return !IsDefined("NO_MULTIPLAY"); }
  bool IsMultiplayVoiceChatEnabled() const { return !IsDefined("NO_MULTIPLAY_VOICE_CHAT"); }
  bool IsHelpshiftEnabled() const { return !IsDefined("NO_HELPSHIFT"); }
  bool IsTallyhookEnabled() const { return !IsDefined("NO_TALLYHOOK"); }
  bool IsVoiceOverEnabled() const { return !IsDefined("NO_VOICE_OVER"); }
  bool IsFamilyBonusEnabled() const { return !IsDefined("NO_FAMILY_BONUS_SYSTEM"); }

  const std::vector<int32_t>& GetDisabledPassiveSkills() { return _GetIds("DISABLED_PASSIVE_SKILL"); }
  const std::vector<int32_t>& GetDisabledActiveSkills() { return _GetIds("DISABLED_ACTIVE_SKILL"); }
  const std::vector<int32_t>& GetDisabledBossActiveSkills() { return _GetIds("DISABLED_BOSS_SKILL"); }
  const std::vector<int32_t>& GetDisabledBossPassiveSkills() {
    return _GetIds("DISABLED_BOSS_PASSIVE_SKILL");
  }
  const std::vector<int32_t>& GetDisabledGrowthEvents() { return _GetIds("DISABLED_GROWTH_EVENT"); }

 private:
  const std::vector<int32_t>& _GetIds(const std::string& name);

  std::map<std::string, std::string> _definedSymbols;
  std::map<std::string, std::vector<int32_t>> _ids;  // read when they are first asked for
};
