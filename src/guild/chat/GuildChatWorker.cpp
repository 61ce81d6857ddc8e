/*
 * Turns the service's socket events into messages for one handler, and the handler's calls into
 * events. InitGuildChat stores the handler and binds the events, but doesn't connect. A batch of
 * history is queued whole before the handler is told once, while a live message is queued,
 * reported and then offered to the drop-down banner.
 */
#include "guild/chat/GuildChatWorker.h"

#include "data/game/GameSetting.h"
#include "engine/formats/Json.h"
#include "foundation/numbers/NumberText.h"
#include "foundation/time/ServerTime.h"
#include "guild/chat/GuildChatHandler.h"
#include "guild/chat_screen/DropDownMsgBox.h"

namespace {

std::string_view First(const std::vector<std::string>& arguments) {
  return arguments.empty() ? std::string_view() : arguments.front();
}

}  // namespace

bool GuildChatWorker::InitGuildChat(engine::Ref<GuildChatHandler> handler) {
  const std::string& link = Game::GameSetting::Guild::guildChatLink();
  if (link.empty()) return false;
  _handler = handler;
  _Init(link + "/socket.io/");
  return true;
}

void GuildChatWorker::ClearGuildChat() {
  // Let go before Clear, so that an event that still arrives during it finds no handler and is
  // ignored.
  _handler = nullptr;
  Clear();
}

void GuildChatWorker::Login(const std::string& uid, const std::string& sessionId,
                            const std::string& guildId) {
  // An id that isn't a number goes out as 0; the session id stays text.
  SendMessageToService(
      "login", {ReadNumber<int64_t>(uid).value_or(0), sessionId, ReadNumber<int64_t>(guildId).value_or(0)});
}

std::string GuildChatWorker::GetCurrentTimestamp() {
  return std::to_string(Common::ServerTime::UnixTimestampNow().time);
}

void GuildChatWorker::_BindEvent(engine::SocketIO& socket) {
  socket.On("system", {this, &GuildChatWorker::_OnSystem});
  socket.On("buffer", {this, &GuildChatWorker::_OnBuffer});
  socket.On("send message", {this, &GuildChatWorker::_OnMessage});
}

void GuildChatWorker::_OnBuffer(const Arguments& arguments) {
  if (!_handler) return;
  // A list that can't be split counts as empty, and single unreadable entries are skipped. The
  // handler is told of the end in both cases.
  for (const std::string& json : engine::SplitJsonList(First(arguments)).value_or(Arguments())) {
    std::optional<GuildChatInfo> info = GuildChatInfo::FromJson(json);
    if (!info) continue;
    info->isFromBufferMessage = true;
    _handler->EnqueueBuffer(std::move(*info));
  }
  _handler->OnReceiveBufferMessage();
}

void GuildChatWorker::_OnMessage(const Arguments& arguments) {
  const std::optional<GuildChatInfo> info = GuildChatInfo::FromJson(First(arguments));
  if (!info || !_handler) return;
  const std::string guildId = _handler->guildId();  // the message may end the handler
  // Queued first, so that the message already waits when OnReceiveFromService runs.
  _handler->EnqueueBuffer(*info);
  _handler->OnReceiveFromService(*info);
  DropDownMsgBoxController::GetInstance()->ReceiveMsg(*info, guildId);
}

void GuildChatWorker::_OnSystem(const Arguments& arguments) {
  std::optional<GuildChatInfo> info = GuildChatInfo::FromJson(First(arguments));
  if (info && _handler) _handler->EnqueueBuffer(std::move(*info));
}
