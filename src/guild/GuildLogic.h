#pragma once

#include <memory>
#include <string>
#include <vector>

#include "engine/objects/Action.h"
#include "foundation/objects/Singleton.h"
#include "foundation/text/Message.h"
#include "guild/GuildRecords.h"

namespace Guild {

// Every guild operation of the screens. Each asks the server, brings `GuildController` up to date, tells the
// guild through its chat, and completes. A refusal is shown first; most then read the player's guilds again.
class GuildLogic : public Singleton<GuildLogic> {
 public:
  using Done = engine::Action<>;
  using Id = const std::string&;

  bool HasGuild() const;
  std::shared_ptr<UserGuild> GetGuild(Id guildId) const;  // null unless it is one of the player's
  const std::vector<std::shared_ptr<UserGuild>>& GetUserGuildList() const;

  void RequestRandomGuildList(Done onComplete);  // asks only while no guild is suggested
  void RequestUserGuilds(Done onComplete);
  void SearchGuild(Id guildId, Done onComplete);  // doesn't complete when there is no such guild
  // The caller shows a refusal.
  void CreateGuild(const std::string& name, const std::string& description, JoinType joinType,
                   EmblemType emblemType, int32_t emblemId, const std::string& emblemData, Done onComplete,
                   engine::Action<const Common::Message&> onFailed);
  void JoinGuild(Id guildId, Done onComplete);  // or applies, and says which
  void QuitGuild(Id guildId, Done onComplete);

  void RequestApplicantList(Id guildId, Done onComplete);
  void ApproveApplicants(Id guildId, const std::vector<std::string>& applicantUids, Done onComplete);
  void RejectApplicants(Id guildId, const std::vector<std::string>& applicantUids, Done onComplete);
  // Completes only when the server has accepted it.
  void ChangeGuildSetting(Id guildId, const std::string& description, JoinType joinType, int32_t emblemId,
                          EmblemType emblemType, const std::string& emblemData, Done onComplete);
  void RemoveMember(Id guildId, Id memberUid, Done onComplete);
  void ChangeMemberLevel(Id guildId, Id memberUid, MemberLevel level, Done onComplete);

  void RequestAirList(Done onComplete);
  void SendAir(Id targetId, Done onComplete);                    // without a target, to all who got none yet
  void RequestAir(int32_t luckyDrawMachineId, Done onComplete);  // completes only when it was accepted

  void InviteGuildMemberToBattle();  // to the one that is being entered

  // The count of messages that came while the chat wasn't shown.
  void OnReceivedGuildChatMessage();
  void ResetReceivedGuildChatMessageCount();
};

}  // namespace Guild
