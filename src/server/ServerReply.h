#pragma once

#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/formats/Crypto.h"
#include "engine/objects/Action.h"
#include "server/BaseReply.h"

// What becomes of a reply that the server layer lets through.
struct ReplyHandler {
  using Record = std::shared_ptr<const Server::Json::BaseJson>;
  // Reads the whole reply into its record; null, and the reason, where that fails.
  using Reader = Record (*)(std::string_view text, std::string* error);

  Reader read;  // on any thread
  engine::Action<const Server::Json::BaseJson&> take;
};

// What is done with a reply by its type. It is made where the type is described, so the name is enough for a
// request.
namespace Server::Json {
template <class Reply>
struct ReplyType {
  static ReplyHandler::Record Read(std::string_view text, std::string* error);
  static const Reply& Of(const BaseJson& reply);
};
}  // namespace Server::Json

// A reply of the game server as far as it can be read without the game, on any thread.
struct ServerReply {
  // As it came, encrypted for this key.
  static ServerReply Open(const std::string& body, const std::optional<engine::Crypto::RsaKey>& key,
                          ReplyHandler::Reader read);
  static ServerReply Read(std::string json, ReplyHandler::Reader read);

  std::string text;                   // what could be read of it, without session ids
  std::vector<std::string> problems;  // why it can't be used, for the log
  Server::Json::BaseJson envelope;
  ReplyHandler::Record record;  // where the server accepted or refused the request
};
