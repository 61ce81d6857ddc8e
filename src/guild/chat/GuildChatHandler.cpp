/*
 * Runs the chat of one guild: it borrows a socket worker, logs in and turns messages into cards
 * for the screen. Messages wait in _bufferList until GetGuildChatInfo is called; only then do they
 * take effect, such as a changed member level or a quit. Update leads the connection from taking a
 * worker to Login, and OnReceiveBufferMessage marks the login as done. A notification can end the
 * handler, so code that goes on after one must check that it still exists.
 */
#include "guild/chat/GuildChatHandler.h"

#include <ranges>
#include <utility>

#include "data/account/UserAccountManager.h"
#include "data/game/GameConst.h"
#include "data/player/UserProfileController.h"
#include "engine/objects/EnumNames.h"
#include "engine/scene/Time.h"
#include "foundation/text/Locale.h"
#include "guild/GuildController.h"
#include "guild/GuildLogic.h"
#include "guild/chat/GuildChatWorker.h"
#include "guild/chat_screen/GuildChatView.h"

using Guild::GuildController;
using Guild::MemberLevel;
using MessageType = GuildChatInfo::MessageType;
using SystemMsgType = GuildChatController::SystemMsgType;

namespace {

struct SystemLineKind {
  SystemMsgType type;
  const char* textKey;
  // Left at zero, which is no named level, it means that the line changes nobody's level.
  MemberLevel level{};  // that the member has from now on
};
constexpr SystemLineKind SystemLineKinds[] = {
    {SystemMsgType::GuildDetail, "UI_E08_7"},
    {SystemMsgType::GuildEmblem, "UI_E08_8"},
    {SystemMsgType::GuildJoinType, "UI_E08_16"},
    {SystemMsgType::LevelChange_Leader, "UI_E08_9", MemberLevel::Leader},
    {SystemMsgType::LevelChange_ViceLeader, "UI_E08_10", MemberLevel::ViceLeader},
    {SystemMsgType::LevelChange_Elder, "UI_E08_11", MemberLevel::Elder},
    {SystemMsgType::LevelChange_Normal, "UI_E08_12", MemberLevel::Normal},
    {SystemMsgType::MemberJoin, "UI_E08_13", MemberLevel::Normal},
    {SystemMsgType::MemberQuit, "UI_E08_14"},
    {SystemMsgType::GuildCreate, "UI_E08_15"}};

const SystemLineKind* FindKind(const std::string& name) {
  // Lines carry the enum's name, not its number, so the order of the table doesn't matter. An
  // unknown name gives null, which callers take as no text and no change.
  for (const SystemLineKind& kind : SystemLineKinds)
    if (EnumName(kind.type) == name) return &kind;
  return nullptr;
}

const UserProfile& Myself() {
  // Needs a local profile. The controller creates handlers only after OnLogin has found a uid in
  // one.
  return *UserProfileController::GetInstance()->localProfile();
}

// A line's parts are parted by "|".
std::string WithoutSeparators(std::string text) {
  // "a|b" becomes "a｜b". The wide bar contains no '|' byte, so the search can go on from the same
  // place.
  for (size_t at = 0; (at = text.find('|', at)) != std::string::npos;) text.replace(at, 1, "｜");
  return text;
}

// Whoever let him in may have told of it before he came.
bool HasToldOfJoining(const std::deque<GuildChatInfo>& history, const std::string& uid) {
  // Runs from the newest line back, so the latest join or quit of this uid decides. After
  // "MemberJoin|Ann|42" and then "MemberQuit|Ann|42" the answer is false, and a new joining is
  // announced.
  for (const GuildChatInfo& info : history | std::views::reverse) {
    const std::string line = info.type == MessageType::System ? info.message() : "";
    // The bar in front makes the whole uid count: 42 doesn't match a line that ends in "|142".
    if (!line.ends_with("|" + uid)) continue;
    if (line.starts_with(EnumName(SystemMsgType::MemberJoin) + "|")) return true;
    if (line.starts_with(EnumName(SystemMsgType::MemberQuit) + "|")) return false;
  }
  return false;
}

bool IsChatShown() {
  const auto view = GuildChatView::Find();
  return view && view->Running();
}

}  // namespace

// ---- The connection

bool GuildChatHandler::isConnected() const {
  return _socketWorker && _socketWorker->isConnected();
}

void GuildChatHandler::Update() {
  if (_reconnectCountdown > 0) _reconnectCountdown -= engine::Time::Delta();
  if (isPaused) return;
  if (!_socketWorker) {
    if (_reconnectCountdown > 0) return;
    _socketWorker = GuildChatController::GetSocketWorker();
    _isCalledLogin = _isLogined = false;
    if (_socketWorker->InitGuildChat(this)) _socketWorker->Connect();
    // Login has to wait for a later Update, when the worker is connected.
    return;
  }
  // The failure check comes first because it may give the worker away. _isCalledLogin keeps Login
  // from being sent again in every frame until the answer comes.
  if (CheckDisconnected() || _isCalledLogin || !isConnected()) return;
  const auto& account = UserAccountManager::GetInstance()->localAccount();
  // The session is read at this moment, so a handler stopped for a new session logs in with the
  // new one.
  _socketWorker->Login(Myself().uid, account ? account->sessionId : "", _guildId);
  _isCalledLogin = true;
}

bool GuildChatHandler::CheckDisconnected() {
  if (!_socketWorker || !_socketWorker->isConnectionFailed()) return false;
  _Stop();
  // Only a failure starts the countdown. After a plain _Stop, for a pause or a new session, it
  // isn't set, so the handler can take a worker again without this wait.
  _reconnectCountdown = RECONNECT_DURATION;
  return true;
}

void GuildChatHandler::_Stop() {
  // The flag must not stay true without a worker: SendAirRequest and InviteBattle check it alone
  // before they use the worker.
  _isLogined = false;
  if (!_socketWorker) return;
  // The worker is cut loose from this handler before it goes back to the pool, where another
  // handler may get it.
  _socketWorker->ClearGuildChat();
  GuildChatController::ReturnSocketWorker(std::exchange(_socketWorker, nullptr));
}

void GuildChatHandler::Clear() {
  // _Stop alone keeps the cards, so they are still there after a reconnect. Here they go too, with
  // the invitation that waits.
  _Stop();
  _chatInfoList.clear();
  _waitingInvitation.reset();
}

void GuildChatHandler::OnReceiveBufferMessage() {
  _isLogined = true;
  const std::string name = Myself().username(), uid = Myself().uid;
  // Taken out, so that a later reconnect doesn't announce the player again.
  Announcement announcement = std::exchange(_announcement, Announcement::None);
  if (HasToldOfJoining(_bufferList, uid)) announcement = Announcement::None;
  const engine::Ref<GuildChatHandler> self = this;  // whoever is notified may end it
  if (announcement == Announcement::CreateAndJoin) SendSystemMessage(SystemMsgType::GuildCreate, name, uid);
  if (self && announcement != Announcement::None) SendSystemMessage(SystemMsgType::MemberJoin, name, uid);
  // The invitation that waits is for another room than the one that has closed.
  const auto waiting = self ? std::exchange(_waitingInvitation, {}) : std::nullopt;
  // SendBattleNotAvailable also drops _waitingInvitation, which is why it was taken out before.
  // The closing has to go first, since it closes every earlier invitation of this player and would
  // hit the new one as well.
  if (self && _owesClosing) SendBattleNotAvailable();
  if (self && waiting) InviteBattle(waiting->roomKey, waiting->floorData);
  if (self) _Notify();
}

void GuildChatHandler::OnReceiveFromService(const GuildChatInfo& info) {
  // A closed battle changes cards but doesn't count as a received message. After this call no
  // member is used, as the handler may be gone.
  _Notify(info.type != MessageType::BattleNotAvailable);
  if (info.type == MessageType::AirRequest) GuildChatController::GetInstance()->PostReceiveAirRequestEvent();
}

void GuildChatHandler::_Notify(bool received) {
  GuildChatController::GetInstance()->PostReceiveEventEvent(*this, received);
}

std::shared_ptr<Guild::UserGuild> GuildChatHandler::_Guild() const {
  return GuildController::GetInstance()->GetUserGuildWithGuildId(_guildId);
}

// ---- Sending. The player's own lines don't wait for the service.

void GuildChatHandler::SendMessage(const std::string& text) {
  // Without a worker the text is dropped, not kept for later.
  if (!_socketWorker) return;
  const auto guild = _Guild();
  const auto member = guild ? guild->GetGuildMember(Myself().uid) : nullptr;
  const auto level = static_cast<int32_t>(member ? member->memberLevel : MemberLevel::Normal);
  // Three parts: name, level as a number, text. An elder Ann who writes "a|b" sends "Ann|2|a｜b".
  const std::string line = Myself().username() + "|" + std::to_string(level) + "|" + WithoutSeparators(text);
  _socketWorker->SendMessage(line);
  // The same line that was sent goes through the buffer, so an own message becomes a card in the
  // same way as the others'. It must be in there before _Notify, whose listener may ask for the
  // cards at once.
  EnqueueBuffer({MessageType::Normal, Myself().uid, GuildChatWorker::GetCurrentTimestamp(), {line}});
  _Notify();
}

void GuildChatHandler::SendSystemMessage(SystemMsgType type, const std::string& targetName,
                                         const std::string& uid) {
  if (!_socketWorker) return;
  const std::string line = EnumName(type) + "|" + targetName + "|" + uid;
  _socketWorker->SendSystemMessage(line);
  // The sender is the system's uid, and the person concerned stands only in the line.
  // isSelfQuitGuild lets a quit pass _ProcessSystemLine even when the guild has already left the
  // player's list.
  EnqueueBuffer({.type = MessageType::System,
                 .uid = std::string(Game::Const::GuildChat::SystemMessageUid),
                 .timestamp = GuildChatWorker::GetCurrentTimestamp(),
                 .values = {line},
                 .isSelfQuitGuild = type == SystemMsgType::MemberQuit});
  _Notify();
}

void GuildChatHandler::SendAirRequest() {
  // A request that the worker turns down leaves no card.
  if (!_isLogined || !_socketWorker->SendAirRequest()) return;
  EnqueueBuffer({MessageType::AirRequest, Myself().uid, GuildChatWorker::GetCurrentTimestamp()});
  _Notify();
}

void GuildChatHandler::InviteBattle(const std::string& roomKey, const std::string& floorData) {
  if (!_isLogined) {
    // Sent by OnReceiveBufferMessage after the login. A second invitation replaces the first.
    _waitingInvitation = {roomKey, floorData};
    return;
  }
  _socketWorker->InviteBattle(roomKey, floorData);
  _hasInvited = true;
  _Notify();
}

void GuildChatHandler::SendBattleNotAvailable() {
  _waitingInvitation.reset();
  // If an invitation went out and the login was lost since, the closing is owed: _hasInvited true
  // and _isLogined false give true, and OnReceiveBufferMessage calls here again after the next
  // login. Then _isLogined is true, and both flags end as false.
  _owesClosing = _hasInvited && !_isLogined;
  if (!_socketWorker) return;
  // Without a worker this isn't reached, so _hasInvited stays set. It is cleared once the closing
  // goes out while logged in.
  _hasInvited = _owesClosing;
  _socketWorker->SendBattleNotAvailable();
  _Notify();
}

// ---- From messages to cards

const GuildChatHandler::Cards& GuildChatHandler::GetGuildChatInfo() {
  // The worker is tested each time round because a quit line can remove this handler: Clear then
  // takes the worker away, and the loop ends. The message is moved out before it is processed, so
  // changes to the buffer can't touch it.
  while (_socketWorker && !_bufferList.empty()) {
    const GuildChatInfo info = std::move(_bufferList.front());
    _bufferList.pop_front();
    _Process(info);
  }
  return _chatInfoList;
}

void GuildChatHandler::_Process(const GuildChatInfo& info) {
  switch (info.type) {
    case MessageType::Normal:
      _Add(GuildShareItemInfo::FromReceiveMessage(info.uid, info.message(), info.uid == Myself().uid,
                                                  info.timestamp));
      return;
    case MessageType::System:
      return _ProcessSystemLine(info);
    case MessageType::AirRequest:
      return _ProcessAirRequest(info);
    case MessageType::BattleInvite:
      return _ProcessInvitation(info);
    case MessageType::BattleNotAvailable:
      return _CloseInvitations(info);
  }
}

bool GuildChatHandler::_Add(const GuildShareItemInfo::Ptr& card) {
  // The history comes again at each login, so the same card can turn up twice. The result tells
  // callers whether it was new and its effects are due.
  if (!card || card->IsAmong(_chatInfoList)) return false;
  _chatInfoList.push_back(card);
  return true;
}

void GuildChatHandler::_ProcessSystemLine(const GuildChatInfo& info) {
  if (!_Guild() && !info.isSelfQuitGuild) return;
  GuildShareItemInfo::SystemLine line;
  const auto card =
      GuildShareItemInfo::FromReceiveSystemMessage(_guildId, info.uid, info.message(), info.timestamp, &line);
  // Lines from the history are shown but change nothing, as do repeated ones: an old promotion
  // must not undo a newer level.
  if (!_Add(card) || info.isFromBufferMessage) return;
  _ChangeMemberLevel(line);
  // This stays last, because the controller removes the handler here.
  if (line.type == EnumName(SystemMsgType::MemberQuit) && line.targetUid == Myself().uid)
    GuildChatController::GetInstance()->OnUserQuitedGuild(*this);
}

void GuildChatHandler::_ChangeMemberLevel(const GuildShareItemInfo::SystemLine& line) {
  const SystemLineKind* kind = FindKind(line.type);
  const auto guild = _Guild();
  if (!kind || kind->level == MemberLevel{} || !guild || !IsChatShown()) return;
  auto member = guild->GetGuildMember(line.targetUid);
  // A founder joins too, and in a list that wasn't read yet the new one would seem to be alone.
  if (kind->type == SystemMsgType::MemberJoin && (member || guild->GetAllMembers().empty())) return;
  // A level change can also name somebody who isn't in the list. He is added with the uid and name
  // from the line, and the rest gets fixed starting values.
  if (!member) {
    member = std::make_shared<Guild::GuildMember>();
    member->guildId = _guildId;
    member->uid = line.targetUid;
    member->SetUsername(line.targetName);
    member->lastLogin = Common::ServerTime::UnixTimestamp(-1);
    member->SetTier(static_cast<int32_t>(Game::Tier::T8));
    guild->AddMember(member);
  }
  // The member is shared with the guild's list, so the list shows the new level at once.
  member->memberLevel = kind->level;
}

void GuildChatHandler::_ProcessAirRequest(const GuildChatInfo& info) {
  const auto guild = _Guild();
  if (info.IsExpired() || !guild) return;
  const auto member = guild->GetGuildMember(info.uid);
  const auto request = GuildController::GetInstance()->GetAirRequest(info.uid);
  // An unknown sender is accepted only while the member list is empty, when nobody could be found
  // in it.
  if (!member && !guild->GetAllMembers().empty()) return;
  if (!request) return _ReadAirRequestOf(info);
  // The history brings it again at every login, and a card with an older count wouldn't be taken for the
  // same.
  for (const auto& card : _chatInfoList)
    if (card->ItemType == GuildShareItemType::Gas && card->UID == info.uid)
      card->UpdateAirRequest(member.get(), request.get());
  // The event goes out for a new card alone, so a history that comes again stays quiet.
  if (_Add(GuildShareItemInfo::FromAirRequest(info.uid, member.get(), request.get(), info.timestamp)) &&
      IsChatShown())
    GuildChatController::GetInstance()->PostReceiveAirRequestEvent();
}

// It may be younger than the list. Once that is read again, the message counts as one of the history.
void GuildChatHandler::_ReadAirRequestOf(GuildChatInfo info) {
  // Each message asks for the list at most once. The first time the flag turns from false to true
  // and the list is requested; if the request is still missing after that, the message comes back
  // with true and ends here instead of asking forever.
  if (std::exchange(info.isFromBufferMessage, true)) return;
  Guild::GuildLogic::GetInstance()->RequestAirList({this, [this, info] {
                                                      EnqueueBuffer(info);
                                                      _Notify();
                                                    }});
}

void GuildChatHandler::_ProcessInvitation(const GuildChatInfo& info) {
  const auto guild = _Guild();
  // The player's own invitations get no card.
  if (info.IsExpired() || info.uid == Myself().uid || !guild) return;
  const auto member = guild->GetGuildMember(info.uid);
  if (!member && !guild->GetAllMembers().empty()) return;
  _Add(GuildShareItemInfo::FromInvitationOf(member.get(), info));
}

// One that the history only repeats has closed all that came before it, and leaves the newer ones open.
void GuildChatHandler::_CloseInvitations(const GuildChatInfo& info) {
  // A player without an earlier closing starts at 0.
  int32_t& last = _lastClosings[info.uid];
  // With a closing at 100 and an invitation at 120, the history's repeat of the closing has 100 <=
  // 100 and returns, so the invitation stays open. A live closing at 130 goes on and closes it.
  if (info.isFromBufferMessage && info.created() <= last) return;
  last = info.created();
  for (const auto& card : _chatInfoList)
    if (card->ItemType == GuildShareItemType::FindWingman && card->UID == info.uid &&
        card->Created_Time <= last)
      card->IsClicked = true;
}

void GuildChatHandler::ForceUpdateAirRequestInfo() {
  const auto guild = _Guild();
  std::erase_if(_chatInfoList, [&](const GuildShareItemInfo::Ptr& card) {
    if (card->ItemType != GuildShareItemType::Gas) return false;
    const auto member = guild ? guild->GetGuildMember(card->UID) : nullptr;
    const auto request = GuildController::GetInstance()->GetAirRequest(card->UID);
    // The card is updated before the test, even with null pointers, so whoever still holds it sees
    // the change. The card then goes if its member or its request is gone, and without the guild
    // all air cards go.
    card->UpdateAirRequest(member.get(), request.get());
    return !member || !request;
  });
  _Notify();
}

std::string GuildChatHandler::GetSystemMessageLocalization(const std::string& type,
                                                           const std::string& guildId,
                                                           const std::string& targetName,
                                                           const std::string& /*targetUid*/) {
  const SystemLineKind* kind = FindKind(type);
  if (!kind) return "";
  // In the other lines @NAME is the member, while a founding line names the guild.
  if (kind->type != SystemMsgType::GuildCreate)
    return Common::Locale::Get(kind->textKey, "@NAME", targetName);
  const auto guild = GuildController::GetInstance()->GetUserGuildWithGuildId(guildId);
  // The guild may have left the player's list by now; the name is then empty.
  return Common::Locale::Get(kind->textKey, "@NAME", guild ? guild->name : "");
}
