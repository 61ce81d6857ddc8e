/*
 * Keeps a chat handler for each guild of the logged-in player and passes frame updates, pauses and
 * messages on to them. OnLogin builds the set, later joins and quits change it, and an empty _uid
 * keeps it empty. The handlers borrow their connections from a shared worker pool and report back
 * here. Such a report may remove a handler, so the loops that send run over a copy of the list.
 */
#include "guild/chat/GuildChatController.h"

#include <utility>

#include "app/SystemControl.h"
#include "battle/entry/GameEnterData.h"
#include "data/account/UserAccountManager.h"
#include "data/player/UserProfileController.h"
#include "data/skills/Skill.h"
#include "data/stages/FloorInfo.h"
#include "guild/GuildController.h"
#include "guild/GuildLogic.h"
#include "guild/chat/GuildChatHandler.h"
#include "guild/chat/GuildChatWorker.h"
#include "guild/chat_screen/GuildChatView.h"
#include "guild/screens/GuildMainView.h"

using Guild::GuildController;
using Announcement = GuildChatHandler::Announcement;

DESCRIBE(GuildChatController, engine::Component)

namespace {

// Its name, its difficulty and two recommended skills.
std::string DescribeFloor(const FloorInfo& floor) {
  auto skills = floor.GetRecommendedSkills();
  std::erase(skills, nullptr);
  // With the nulls gone, this cuts or fills the list to exactly two, so the text has the same
  // number of parts for every floor. One plain skill "Fire" on floor "Cave" of difficulty 5 gives
  // "Cave|5|Fire|False|none|0".
  skills.resize(2);
  std::string data = floor.name + "|" + std::to_string(floor.difficulty);
  for (const auto& skill : skills)
    data += skill ? "|" + skill->name() + (skill->isGoldenSkill() ? "|True" : "|False") : "|none|0";
  return data;
}

}  // namespace

GuildChatController::SystemMsgType GuildChatController::GetSysMsgTypeByMemberLevel(Guild::MemberLevel level) {
  switch (level) {
    case Guild::MemberLevel::Leader:
      return SystemMsgType::LevelChange_Leader;
    case Guild::MemberLevel::ViceLeader:
      return SystemMsgType::LevelChange_ViceLeader;
    case Guild::MemberLevel::Elder:
      return SystemMsgType::LevelChange_Elder;
    default:
      return SystemMsgType::LevelChange_Normal;
  }
}

bool GuildChatController::IsGuildChatEnable() {
  return SystemControl::GetInstance()->IsGuildChatEnabled();
}

// ---- Running and pausing

void GuildChatController::OnLogin() {
  const auto& profile = UserProfileController::GetInstance()->localProfile();
  // With the chat switched off the uid stays empty, which below clears the handlers and makes
  // _AddHandler refuse new ones.
  const std::string uid = profile && IsGuildChatEnable() ? profile->uid : "";
  const auto& account = UserAccountManager::GetInstance()->localAccount();
  // Stored before the early returns, so that the next login compares with this session.
  const std::string earlierSession = std::exchange(_sessionId, account ? account->sessionId : "");
  if (uid == _uid) {
    // The same player keeps handlers and cards. They are stopped just for a new session, because
    // their workers logged in with the old one.
    if (_sessionId != earlierSession)
      for (const auto& handler : _handlers) handler->_Stop();  // it logs in anew
    return;
  }
  _uid = uid;
  // The list is emptied before the first Clear, so no old handler can be found through the
  // controller meanwhile.
  for (const auto& handler : std::exchange(_handlers, {})) handler->Clear();
  if (uid.empty()) return;
  // The pool has to be there before the first Update, in which a handler asks for its worker.
  SocketIOController::GetInstance()->CreateSocketPool<GuildChatWorker>(SOCKET_KEY, NumberOfSocketWorker);
  for (const auto& guild : GuildController::GetInstance()->GetUserGuilds())
    _AddHandler(std::make_shared<GuildChatHandler>(guild->id));
}

void GuildChatController::OnUpdate() {
  // The handlers' reconnect countdowns stand still during the pause too, as they run in Update.
  if (_isPaused) return;
  for (const auto& handler : _handlers) handler->Update();
}

void GuildChatController::OnPaused(bool paused) {
  if (paused)
    StopAllGuildChatHandlers();
  else
    StartAllGuildChatHandlers();
}

void GuildChatController::StopAllGuildChatHandlers() {
  // This also holds back handlers that are added during the pause, whose own isPaused nobody has
  // set.
  _isPaused = true;
  for (const auto& handler : _handlers) {
    // Both steps are needed: _Stop gives the worker back, and the flag keeps Update from taking
    // another.
    handler->isPaused = true;
    handler->_Stop();
  }
}

void GuildChatController::StartAllGuildChatHandlers() {
  _isPaused = false;
  // Nothing connects here. Each handler takes a worker in its next Update, or once its countdown
  // is over.
  for (const auto& handler : _handlers) handler->isPaused = false;
}

// ---- The handlers. There are none while the chat is switched off.

void GuildChatController::CreateGuildChat(const std::string& guildId) {
  _AddHandler(std::make_shared<GuildChatHandler>(guildId, Announcement::CreateAndJoin));
}

void GuildChatController::JoinGuildChat(const std::string& guildId) {
  _AddHandler(std::make_shared<GuildChatHandler>(guildId, Announcement::Join));
}

void GuildChatController::UpdateGuildChatHandler() {
  GuildController* guilds = GuildController::GetInstance();
  for (const auto& guild : guilds->GetUserGuilds())
    if (!GetGuildChatHandler(guild->id)) JoinGuildChat(guild->id);
  // _RemoveHandler erases from _handlers, so the loop needs a copy. The first loop has already
  // given every guild a handler, and these new ones announce the joining.
  for (const auto& handler : std::vector(_handlers))
    if (!guilds->GetUserGuildWithGuildId(handler->guildId())) _RemoveHandler(handler->guildId());
}

// One that is left from an earlier time in this guild goes: its "MemberQuit" would drop the guild again.
void GuildChatController::_AddHandler(std::shared_ptr<GuildChatHandler> handler) {
  if (_uid.empty()) return;
  _RemoveHandler(handler->guildId());
  _handlers.push_back(std::move(handler));
}

void GuildChatController::_RemoveHandler(const std::string& guildId) {
  const auto handler = GetGuildChatHandler(guildId);
  if (!handler) return;
  // Off the list first, so that nobody finds it while Clear gives its worker back. The local
  // pointer keeps it alive until then.
  std::erase(_handlers, handler);
  handler->Clear();
}

std::shared_ptr<GuildChatHandler> GuildChatController::GetGuildChatHandler(const std::string& guildId) const {
  for (const auto& handler : _handlers)
    if (handler->guildId() == guildId) return handler;
  return nullptr;
}

bool GuildChatController::IsGuildHandlerConnected(const std::string& guildId) const {
  const auto handler = GetGuildChatHandler(guildId);
  return handler && handler->isConnected();
}

GuildChatController::Cards GuildChatController::GetGuildChatInfo(const std::string& guildId) const {
  const auto handler = GetGuildChatHandler(guildId);
  // Asking also turns the waiting messages into cards, and may end the handler; the local pointer
  // keeps it valid through the call. The caller gets a copy of the list, but the cards in it are
  // shared.
  return handler ? handler->GetGuildChatInfo() : Cards();
}

std::shared_ptr<GuildChatWorker> GuildChatController::GetSocketWorker() {
  return SocketIOController::GetInstance()->AcquireSocketWorker<GuildChatWorker>(SOCKET_KEY);
}

void GuildChatController::ReturnSocketWorker(std::shared_ptr<GuildChatWorker> worker) {
  SocketIOController::GetInstance()->ReleaseSocketWorker(SOCKET_KEY, std::move(worker));
}

// ---- Sending. The screen hears of each, and may end a handler meanwhile.

void GuildChatController::SendMessageToGuild(const std::string& guildId, const std::string& text) {
  if (const auto handler = GetGuildChatHandler(guildId)) handler->SendMessage(text);
}

void GuildChatController::SendSystemMessage(const std::string& guildId, SystemMsgType type,
                                            const std::string& targetName, const std::string& uid) {
  if (const auto handler = GetGuildChatHandler(guildId)) handler->SendSystemMessage(type, targetName, uid);
  if (const auto view = GuildChatView::Find()) view->PlayMsgSFX(guildId);
}

void GuildChatController::SendAirRequest() {
  for (const auto& handler : std::vector(_handlers)) handler->SendAirRequest();
}

void GuildChatController::SendBattleInvite(const GameEnterData* gameEnterData) {
  // Without a floor there is nothing to describe, so no guild is invited.
  if (!gameEnterData || !gameEnterData->currentFloorInfo) return;
  const std::string floorData = DescribeFloor(*gameEnterData->currentFloorInfo);
  for (const auto& handler : std::vector(_handlers))
    handler->InviteBattle(gameEnterData->roomPassword, floorData);
}

void GuildChatController::SendBattleNotAvailable() {
  for (const auto& handler : std::vector(_handlers)) handler->SendBattleNotAvailable();
}

void GuildChatController::ForceUpdateAirRequestInfo() {
  for (const auto& handler : std::vector(_handlers)) handler->ForceUpdateAirRequestInfo();
}

// ---- Hearing

void GuildChatController::PostReceiveEventEvent(const GuildChatHandler& handler, bool received) {
  // The listener may end the handler, so nothing after this line touches it.
  _onReceiveEventCallback(handler.guildId());
  if (received) Guild::GuildLogic::GetInstance()->OnReceivedGuildChatMessage();
}

void GuildChatController::OnUserQuitedGuild(const GuildChatHandler& handler) {
  // The shared pointer keeps the guild, and with it the id, usable after RemoveLocalGuild and
  // after the handler is gone.
  const auto guild = GuildController::GetInstance()->GetUserGuildWithGuildId(handler.guildId());
  if (!guild) return;
  GuildController::GetInstance()->RemoveLocalGuild(guild->id);
  GuildController::GetInstance()->UpdateGuildList({});  // it can be joined again
  GuildMainView::TellOfRemoval(guild);
  // Last, because the call comes from this handler itself, which gives up its worker and cards
  // here.
  _RemoveHandler(guild->id);
}
