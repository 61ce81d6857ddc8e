#pragma once

#include <httplib.h>

#include <map>
#include <nlohmann/json.hpp>
#include <string>

#include "services/ServerProcess.h"

// Speaks the protocol of the game on its own, so that a mistake of the game or the server shows.
class GameClient {
 public:
  using Json = nlohmann::ordered_json;
  using Parameters = std::vector<std::pair<std::string, std::string>>;

  // `from` is one of this machine's addresses; anything but 127.0.0.1 makes him a guest.
  explicit GameClient(const ServerProcess& server, std::string device = "0123456789abcdef0123456789abcdef",
                      std::string from = "127.0.0.1");

  // One encrypted request, kept so that it can be sent again.
  struct Request {
    std::string path;
    std::string body;
    std::string query;
    std::string expectedHash;
  };
  Request Make(const std::string& path, const Parameters& parameters);
  std::string Encrypt(const std::string& text) const;
  // The decrypted reply; null when the connection failed or the reply can't be read.
  Json Send(const Request& request);

  Request MakeWithAccount(const std::string& path, const Parameters& parameters);

  // A request without the account's parameters, with them in front, and with them behind its own.
  Json Call(const std::string& path, const Parameters& parameters) { return Send(Make(path, parameters)); }
  Json AccountCall(const std::string& path, const Parameters& parameters = {});
  Json LastCall(const std::string& path, const Parameters& parameters = {});

  // Takes the session that a bind or a registration offers.
  void Take(const Json& reply);
  void RegisterAndLogin(const std::string& name);

  httplib::Result Get(const std::string& path, const httplib::Headers& headers = {});
  const std::string& Setting(const std::string& name) const { return _settings.at(name); }

  const std::string from;
  std::string device;
  std::string uid;
  std::string session;

 private:
  Parameters _Account() const { return {{"clientUniqueKey", device}, {"uid", uid}, {"sessionId", session}}; }

  std::map<std::string, std::string> _settings;
  std::unique_ptr<httplib::Client> _http;
  int64_t _clockShift = 0;  // as the last reply told
};

std::string Md5(const std::string& text);  // 32 hexadecimal digits

// Of a reply; -1 for none, and for the sub-code of one that wasn't refused.
inline int Respond(const GameClient::Json& reply) {
  return reply.is_null() ? -1 : reply.at("respond").get<int>();
}
inline int Subcode(const GameClient::Json& reply) {
  return Respond(reply) == 0 ? reply.at("errorDetail").at("subcode").get<int>() : -1;
}
