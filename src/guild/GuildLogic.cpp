/*
 * Runs the guild actions of the screens as asynchronous requests to the server. A typical accepted
 * reply is written to GuildController first, then announced in the guild chat, and last the
 * caller's onComplete runs. Refusals go through shared helpers that show the reason and, where
 * local knowledge may be stale, read the player's guilds again before completing. Whatever a reply
 * will overwrite but a chat message still needs, such as a removed member's name, is gathered
 * before the request is sent.
 */
#include "guild/GuildLogic.h"

#include <algorithm>

#include "app/view/BaseView.h"
#include "app/view/ViewController.h"
#include "battle/entry/GameEnterLogic.h"
#include "data/rewards/LuckyDraw.h"
#include "foundation/text/MParser.h"
#include "guild/GuildController.h"
#include "guild/GuildReplies.h"
#include "guild/chat/GuildChatController.h"
#include "guild/screens/GuildMainView.h"
#include "server/API.h"
#include "server/AskServer.h"
#include "server/logic/LocalPlayer.h"
#include "ui/DialogController.h"

namespace Guild {
namespace {

using namespace Server::Json;
using Done = GuildLogic::Done;
using News = GuildChatController::SystemMsgType;

// Subcodes of refusals that are handled apart from the rest. The same code isn't caught
// everywhere: GuildIsFull, for one, is looked for when joining and when approving applicants.
constexpr int32_t NoSuchGuild = 600, AlreadyThere = 602, TooManyGuilds = 605, NotAMember = 607,
                  GuildIsFull = 609;

GuildController& Guilds() {
  return *GuildController::GetInstance();
}
GuildChatController& Chat() {
  return *GuildChatController::GetInstance();
}

// `then` runs however the player closes it.
void Tell(const std::string& title, const std::string& message, Done then) {
  const DialogInfo::Ptr info = DialogInfo::OfMessage(title, message);
  info->AddBottomButton("LABEL_OK", DialogButton::ButtonType::BottomOK);
  info->dismissCallback = std::move(then);
  DialogController::Show(info);
}

void TellReason(const std::string& title, const BaseJson& refusal, Done then) {
  Tell(title, API::GetErrorMessageFromJson(refusal)->message, std::move(then));
}

// One that has dropped out can be joined again, and the list of the others lacks it. The player is told,
// unless he knows that he has left it.
void TakeOwnGuilds(const TextList& guilds, const std::string& left = "") {
  // A copy, since the update below changes the list itself. With A and B before and just B in the
  // reply, A counts as dropped out: the suggestions are cleared, and the player is told of it
  // unless left is A's id.
  const auto before = Guilds().GetUserGuilds();
  Guilds().UpdateLocalGuilds(guilds, false);
  for (const auto& guild : before) {
    if (GuildLogic::GetInstance()->GetGuild(guild->id)) continue;
    // With no suggestions held, the next RequestRandomGuildList asks the server instead of
    // completing at once.
    Guilds().UpdateGuildList({});
    if (guild->id != left) GuildMainView::TellOfRemoval(guild);
  }
  if (const auto hall = GuildMainView::Get()) hall->UpdateGuildIcon();
}

void ReadOwnGuilds(Done onComplete, const std::string& left = "") {
  // The guilds are taken before the members, because UpdateLocalGuildMembers skips members whose
  // guild isn't held yet. The chat handler is updated last, when both are in place. After a
  // refusal nothing is changed, and onComplete goes along with the message.
  API::GuildInfo([onComplete = std::move(onComplete), left](const GenericJson& reply) {
    if (reply.respond != 1) return LocalPlayer::ShowRefusal(reply, onComplete);
    TakeOwnGuilds(reply.guilds, left);
    Guilds().UpdateLocalGuildMembers(reply.guildMembers);
    Chat().UpdateGuildChatHandler();
    onComplete();
  });
}

// What is known of the guilds may be out of date, if the server refuses what the screen has offered.
Done ReadingAgain(Done onComplete, const std::string& left = "") {
  return [onComplete = std::move(onComplete), left] { ReadOwnGuilds(onComplete, left); };
}

void ShowRefusalAndReadAgain(const BaseJson& refusal, Done onComplete) {
  LocalPlayer::ShowRefusal(refusal, ReadingAgain(std::move(onComplete)));
}

void ShowRefusedLeaving(const BaseJson& refusal, const std::string& guildId, Done onComplete) {
  // NotAMember means that the guild is gone for this player already. Its id is then passed on as
  // the one he left, so that reading the guilds again doesn't tell him a second time.
  if (refusal.errorDetail.subcode != NotAMember)
    return ShowRefusalAndReadAgain(refusal, std::move(onComplete));
  Tell("", "SUB_ERR_MSG_607", ReadingAgain(std::move(onComplete), guildId));
}

void TakeChangedGuild(const GuildUpdateJson& reply) {
  // The reply carries a single guild, so it is wrapped into a list of one and merged with
  // updateOnly. Without that flag the player's other guilds would be dropped.
  Guilds().UpdateLocalGuilds({{reply.data.guild}}, true);
  Guilds().UpdateLocalGuildMembers(reply.data.members);
}

// Another officer may have decided meanwhile, or the player is none any more.
Done ListingAgain(const std::string& guildId, Done onComplete) {
  // Two requests in a row: first the player's guilds, then the applicants. The caller completes
  // after the second one, whatever it replied.
  return ReadingAgain([guildId, onComplete = std::move(onComplete)] {
    API::GuildListApplicant(guildId, [onComplete](const GuildApplicantJson& reply) {
      Guilds().UpdateGuildApplicants(reply.data.applications);
      onComplete();
    });
  });
}

API::OnSuccess<GuildApplicantJson> TakeApplicants(Done onComplete, Done afterRefusal) {
  return [onComplete = std::move(onComplete),
          afterRefusal = std::move(afterRefusal)](const GuildApplicantJson& reply) {
    // The two ways to complete are kept apart, so that a caller can have things read again after a
    // refusal without paying for it after a success.
    if (reply.respond != 1) return LocalPlayer::ShowRefusal(reply, afterRefusal);
    Guilds().UpdateGuildApplicants(reply.data.applications);
    onComplete();
  };
}

void TakeAirRequests(const GuildAirListJson& reply) {
  // userData may be missing from the reply. An empty list then stands in for the receipts, and
  // those held before are replaced by none.
  Guilds().UpdateAirRequests(reply.data.airRequests,
                             reply.userData ? reply.userData->airReceiverUid : TextList());
}

// The uid of one who isn't known.
std::string NameOfMember(const std::string& guildId, const std::string& uid) {
  const auto guild = Guilds().GetUserGuildWithGuildId(guildId);
  const auto member = guild ? guild->GetGuildMember(uid) : nullptr;
  return member ? member->username() : uid;
}

}  // namespace

bool GuildLogic::HasGuild() const {
  return Guilds().HasGuild();
}
std::shared_ptr<UserGuild> GuildLogic::GetGuild(Id guildId) const {
  return Guilds().GetUserGuildWithGuildId(guildId);
}
const std::vector<std::shared_ptr<UserGuild>>& GuildLogic::GetUserGuildList() const {
  return Guilds().GetUserGuilds();
}

// ---- Finding, joining and leaving

void GuildLogic::RequestRandomGuildList(Done onComplete) {
  // Suggestions already held are used again. They are emptied when the player joins a guild or
  // drops out of one, which makes the next call ask. A refusal isn't shown here: the list stays
  // empty, so a later call tries again.
  if (!Guilds().GetGuildList().empty()) return onComplete();
  API::GuildList([onComplete = std::move(onComplete)](const GuildListJson& reply) {
    if (reply.respond == 1) Guilds().UpdateGuildList(reply.data.guilds);
    onComplete();
  });
}

void GuildLogic::RequestUserGuilds(Done onComplete) {
  ReadOwnGuilds(std::move(onComplete));
}

void GuildLogic::SearchGuild(Id guildId, Done onComplete) {
  API::GuildSearch(guildId, [onComplete = std::move(onComplete)](const GuildListJson& reply) {
    if (reply.respond == 1) {
      Guilds().UpdateSearchGuildList(reply.data.guilds);
      onComplete();
    } else if (reply.errorDetail.subcode == NoSuchGuild) {
      Tell("UI_E01_3", "UI_E01_33", {});
      // Clears the results of the previous search, which would otherwise stay listed under the new
      // one. Other refusals leave them as they were.
      Guilds().UpdateSearchGuildList({});
    } else {
      LocalPlayer::ShowRefusal(reply, onComplete);
    }
  });
}

void GuildLogic::CreateGuild(const std::string& name, const std::string& description, JoinType joinType,
                             EmblemType emblemType, int32_t emblemId, const std::string& emblemData,
                             Done onComplete, engine::Action<const Common::Message&> onFailed) {
  API::GuildCreate(
      name, description, joinType, emblemType, emblemId, emblemData,
      [onComplete = std::move(onComplete), onFailed = std::move(onFailed)](const GuildCreateJson& reply) {
        // The reason goes to the caller, and neither the player's data nor his guilds are touched.
        if (reply.respond != 1) return onFailed(*API::GetErrorMessageFromJson(reply));
        LocalPlayer::Apply(reply.user);
        TakeOwnGuilds(reply.guilds);
        Guilds().UpdateLocalGuildMembers(reply.data.members);
        // Relies on the new guild being the last: guilds that the player already had keep their
        // places in the merge, and a new one follows them.
        if (Guilds().HasGuild()) Chat().CreateGuildChat(Guilds().GetUserGuilds().back()->id);
        onComplete();
      });
}

void GuildLogic::JoinGuild(Id guildId, Done onComplete) {
  // The id is a reference to the caller's string, and the reply comes after this method has
  // returned. The capture therefore copies it, as the other requests here do.
  API::GuildApply(guildId, [guildId, onComplete = std::move(onComplete)](const GuildApplyJson& reply) {
    if (reply.respond != 1) {
      const int32_t reason = reply.errorDetail.subcode;
      // These four reasons are explained in a message of their own, after which the caller
      // completes without another reading. Any other refusal suggests that the local state is
      // stale, so the guilds are read again.
      if (reason == NoSuchGuild || reason == AlreadyThere || reason == TooManyGuilds || reason == GuildIsFull)
        return TellReason("UI_E01_36", reply, onComplete);
      return ShowRefusalAndReadAgain(reply, onComplete);
    }
    // Accepted without a guild in the reply: the player has applied but isn't a member yet. His
    // guilds, the chat and the suggestions stay as they are.
    if (reply.data.guild.empty()) return Tell("UI_E01_36", "UI_E01_30", onComplete);
    TakeOwnGuilds(reply.guilds);
    Guilds().UpdateLocalGuildMembers(reply.data.members);
    Chat().JoinGuildChat(guildId);
    Guilds().UpdateGuildList({});
    // onComplete travels inside the welcome, so the caller goes on when the player has closed that
    // message, not when the reply arrives.
    const Done welcome = [onComplete] { Tell("UI_E01_36", "UI_E01_29", onComplete); };
    AskServer([](const Done& then) { GetInstance()->RequestAirList(then); }, welcome, welcome);
  });
}

void GuildLogic::QuitGuild(Id guildId, Done onComplete) {
  API::GuildQuit(guildId, [guildId, onComplete = std::move(onComplete)](const GenericJson& reply) {
    if (reply.respond != 1) return ShowRefusedLeaving(reply, guildId, onComplete);
    // Names the guild as left on purpose, so that TakeOwnGuilds clears the suggestions but doesn't
    // report a removal.
    TakeOwnGuilds(reply.guilds, guildId);
    const UserProfile& player = LocalPlayer::Profile();
    Chat().SendSystemMessage(guildId, News::MemberQuit, player.username(), player.uid);
    onComplete();
  });
}

// ---- For officers

void GuildLogic::RequestApplicantList(Id guildId, Done onComplete) {
  Guilds().UpdateGuildApplicants({});  // a refusal leaves none of the last visit
  // Both outcomes lead to onComplete, but a refusal has the player's guilds read again first, as
  // he may have lost the guild or his rank in it.
  API::GuildListApplicant(guildId, TakeApplicants(onComplete, ReadingAgain(onComplete)));
}

void GuildLogic::ApproveApplicants(Id guildId, const std::vector<std::string>& applicantUids,
                                   Done onComplete) {
  // A copy taken before asking, because the reply replaces the list of applicants and their names
  // are needed for the chat. With u1, u2 and u3 listed and u1 and u3 approved, u2 is erased from
  // the copy, and the other two are announced once the server accepts. An approved uid that isn't
  // listed gets no announcement.
  std::vector<std::shared_ptr<GuildApplicant>> approved = Guilds().GetGuildApplicants();
  std::erase_if(approved, [&](const auto& one) { return std::ranges::count(applicantUids, one->uid) == 0; });
  API::GuildApproveApplicant(
      guildId, applicantUids, [guildId, approved, onComplete](const GuildApplicantJson& reply) {
        // A full guild says nothing against the list on the screen, so it is kept. Other refusals
        // have the guilds and the applicants read again.
        if (reply.respond != 1 && reply.errorDetail.subcode == GuildIsFull)
          return TellReason("UI_E05_5", reply, onComplete);
        if (reply.respond != 1) return LocalPlayer::ShowRefusal(reply, ListingAgain(guildId, onComplete));
        Guilds().UpdateGuildApplicants(reply.data.applications);
        for (const auto& member : approved)
          Chat().SendSystemMessage(guildId, News::MemberJoin, member->username(), member->uid);
        onComplete();
      });
}

void GuildLogic::RejectApplicants(Id guildId, const std::vector<std::string>& applicantUids,
                                  Done onComplete) {
  API::GuildRejectApplicant(guildId, applicantUids,
                            TakeApplicants(onComplete, ListingAgain(guildId, onComplete)));
}

void GuildLogic::ChangeGuildSetting(Id guildId, const std::string& description, JoinType joinType,
                                    int32_t emblemId, EmblemType emblemType, const std::string& emblemData,
                                    Done onComplete) {
  // Compared with the guild as it is known now, since the reply overwrites it. Each kind of change
  // is announced once: a new emblem id together with new emblem data makes one GuildEmblem, and a
  // save that changes nothing sends no message. For a guild that isn't held, no change is noted.
  std::vector<News> changes;
  if (const auto guild = GetGuild(guildId)) {
    if (description != guild->description) changes.push_back(News::GuildDetail);
    if (emblemId != guild->emblemId || emblemType != guild->emblemType || emblemData != guild->emblemData)
      changes.push_back(News::GuildEmblem);
    if (joinType != guild->joinType) changes.push_back(News::GuildJoinType);
  }
  API::GuildChangeSetting(
      guildId, description, joinType, emblemId, emblemType, emblemData,
      [guildId, changes, onComplete = std::move(onComplete)](const GuildUpdateJson& reply) {
        if (reply.respond != 1) return ShowRefusalAndReadAgain(reply, {});
        // Merged with updateOnly, as the reply has just this guild. Its members aren't affected by
        // the settings and stay as they are.
        Guilds().UpdateLocalGuilds({{reply.data.guild}}, true);
        for (const News change : changes) Chat().SendSystemMessage(guildId, change, "", "");
        onComplete();
      });
}

void GuildLogic::RemoveMember(Id guildId, Id memberUid, Done onComplete) {
  // Looked up before asking: after TakeChangedGuild the member may be gone from the list, and the
  // chat would show the uid instead of the name.
  const std::string name = NameOfMember(guildId, memberUid);
  API::GuildRemoveMember(
      guildId, {memberUid},
      [guildId, memberUid, name, onComplete = std::move(onComplete)](const GuildUpdateJson& reply) {
        if (reply.respond != 1) return ShowRefusedLeaving(reply, guildId, onComplete);
        TakeChangedGuild(reply);
        Chat().SendSystemMessage(guildId, News::MemberQuit, name, memberUid);
        onComplete();
      });
}

void GuildLogic::ChangeMemberLevel(Id guildId, Id memberUid, MemberLevel level, Done onComplete) {
  API::GuildAlterMember(
      guildId, memberUid, level,
      [guildId, memberUid, level, onComplete = std::move(onComplete)](const GuildUpdateJson& reply) {
        if (reply.respond != 1) return ShowRefusalAndReadAgain(reply, onComplete);
        TakeChangedGuild(reply);
        // The name can be looked up this late because a change of level keeps the member in the
        // guild. If he isn't found after all, his uid is shown.
        Chat().SendSystemMessage(guildId, Chat().GetSysMsgTypeByMemberLevel(level),
                                 NameOfMember(guildId, memberUid), memberUid);
        onComplete();
      });
}

// ---- Air

void GuildLogic::RequestAirList(Done onComplete) {
  API::GuildListAir([onComplete = std::move(onComplete)](const GuildAirListJson& reply) {
    // A refusal isn't shown and leaves the requests held so far, yet the caller completes.
    // JoinGuild can therefore use this on the way to its welcome.
    if (reply.respond == 1) TakeAirRequests(reply);
    onComplete();
  });
}

void GuildLogic::SendAir(Id targetId, Done onComplete) {
  // A given target is sent as it is. Without one, the uids of the requests not yet replied to are
  // joined by commas: with a replied, b and c open, the text is "b,c". GetAirRequests matches the
  // receipts first, so the choice rests on the latest status.
  std::string targets = targetId;
  if (targetId.empty()) {
    for (const auto& request : Guilds().GetAirRequests())
      if (!request->replied) targets += (targets.empty() ? "" : ",") + request->uid;
  }
  // Nobody is waiting for air, so the server isn't asked.
  if (targets.empty()) return onComplete();
  API::GuildSendAir(targets, [onComplete = std::move(onComplete)](const GuildAirListJson& reply) {
    if (reply.respond != 1)
      return LocalPlayer::ShowRefusal(reply, [onComplete] { GetInstance()->RequestAirList(onComplete); });
    LocalPlayer::Apply(reply.user);
    TakeAirRequests(reply);
    onComplete();
  });
}

void GuildLogic::RequestAir(int32_t luckyDrawMachineId, Done onComplete) {
  API::GuildRequestAir(luckyDrawMachineId, [luckyDrawMachineId, onComplete = std::move(onComplete)](
                                               const GuildRequestAirJson& reply) {
    if (reply.respond != 1) return LocalPlayer::ShowRefusal(reply);
    // The machine may be unknown here, in which case no time is noted, but the request is still
    // announced in the chat. The time arrives as text and is turned into a number.
    if (const auto machine =
            LuckyDraw::LuckyDrawMachineController::GetInstance()->GetLuckyDrawMachine(luckyDrawMachineId))
      machine->SetNextAirRequestAvailableTime(MParser::ToInt(reply.data.airRequestExpireTime));
    Chat().SendAirRequest();
    onComplete();
  });
}

// ---- The chat

void GuildLogic::InviteGuildMemberToBattle() {
  Chat().SendBattleInvite(GameEnterLogic::GetInstance()->GetCurrentGameEnterData().get());
}

void GuildLogic::OnReceivedGuildChatMessage() {
  const engine::Ref<BaseView> chat = CV::ViewController::GetInstance()->GetView("GuildChatView");
  // A message that comes while the chat is running isn't counted. A view that exists but isn't
  // running counts as closed.
  if (chat && chat->Running()) return;
  Guilds().SetReceivedNewMessageCount(Guilds().receivedNewMessageCount() + 1);
}

void GuildLogic::ResetReceivedGuildChatMessageCount() {
  // Listeners are notified just when there was something to reset, since the controller ignores an
  // unchanged count.
  Guilds().SetReceivedNewMessageCount(0);
}

}  // namespace Guild
