#pragma once

#include <algorithm>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "foundation/text/Message.h"
#include "server/GameServer.h"

class UserTeam;
class UserTutorTeam;

namespace API {

using Request = CV::BestRequest::Ptr;
using Message = std::shared_ptr<Common::Message>;
template <class Reply>
using OnSuccess = engine::Action<const Reply&>;
using OnFailed = engine::Action<const Message&>;

Message GetErrorMessageFromJson(const Server::Json::BaseJson& json);

// Reads replies as records of one type. Those with `respond` 0 or 1 go to `onSuccess`, others to `onFailed`.
template <class Reply>
ReplyHandler ValidateOnSuccess(OnSuccess<Reply> onSuccess, OnFailed onFailed) {
  using Type = Server::Json::ReplyType<Reply>;
  return {&Type::Read, [onSuccess = std::move(onSuccess),
                        onFailed = std::move(onFailed)](const Server::Json::BaseJson& reply) {
            if (reply.respond == 0 || reply.respond == 1)
              onSuccess(Type::Of(reply));
            else if (onFailed)
              onFailed(GetErrorMessageFromJson(reply));
          }};
}

// How parameters travel: numbers in decimal, flags as 1 or 0, lists joined with ",", pairs with "|", teams as
// the ids of their cards.
inline std::string ToParameter(const std::string& text) {
  return text;
}
std::string ToParameter(const UserTeam& team);
std::string ToParameter(const std::vector<std::shared_ptr<UserTeam>>& teams);
std::string ToParameter(const std::vector<std::shared_ptr<UserTutorTeam>>& teams);
template <class T>
  requires std::is_arithmetic_v<T> || std::is_enum_v<T>
std::string ToParameter(T number) {
  return std::to_string(static_cast<int64_t>(number));
}
template <class T>
std::string ToParameter(const std::vector<T>& list) {
  std::string text;
  for (const T& item : list) text += (&item == list.data() ? "" : ",") + ToParameter(item);
  return text;
}
template <class Key, class Item>
std::string ToParameter(const std::map<Key, Item>& table) {
  std::string text;
  for (const auto& [key, item] : table)
    text += (text.empty() ? "" : "|") + ToParameter(key) + "," + ToParameter(item);
  return text;
}

enum Mark {
  AccountFirst = 0,  // the account's parameters come before the endpoint's own
  AccountLast = 1,
  NoAccount = 2,
  AutoRetry = 4  // a refusal is an error that the server layer shows
};

// Takes "2:" off the front of a name: it stands for the second argument. Otherwise its own place counts.
constexpr size_t TakeArgumentNumber(std::string_view& name, size_t place) {
  if (name.size() < 3 || name[1] != ':') return place;
  place = static_cast<size_t>(name[0] - '1');
  name.remove_prefix(2);
  return place;
}

// The next name of a text such as "floorId zoneId".
constexpr std::string_view TakeName(std::string_view& names) {
  const std::string_view name = names.substr(0, names.find(' '));
  names.remove_prefix(std::min(names.size(), name.size() + 1));
  return name;
}

// Whether no argument has two names; and, in a text with numbers, each has one.
constexpr bool AreArgumentsNamed(std::string_view names, size_t arguments) {
  const bool isNumbered = names.find(':') != std::string_view::npos;
  uint64_t named = 0;
  for (size_t place = 0; !names.empty(); ++place) {
    std::string_view name = TakeName(names);
    const size_t argument = TakeArgumentNumber(name, place);
    if (argument >= arguments && isNumbered) return false;
    if (argument >= arguments) continue;
    if (named >> argument & 1) return false;
    named |= uint64_t{1} << argument;
  }
  return !isNumbered || named + 1 == uint64_t{1} << arguments;
}

struct EndpointInfo {
  const char* path;
  // The names under which the arguments are sent, in this order. "2:zoneId" is the second argument, where
  // that isn't its place. One with "?" stays out when it is 0 or empty; with "!" the whole call is refused
  // then. A name without an argument keeps the place of one that every request gets.
  const char* parameters = "";
  int marks = AccountFirst;
  const char* refusal = "";  // what the log says of that

  Request Send(const std::vector<std::string>& arguments, ReplyHandler handler,
               engine::Action<> onFailed = {}, Request request = {}) const;
};

// One operation of the game server. Calling it with its arguments sends the request and returns it.
template <class Reply, class... Arguments>
struct Endpoint : EndpointInfo {
  consteval Endpoint(const char* path_, const char* parameters_ = "", int marks_ = AccountFirst,
                     const char* refusal_ = "")
      : EndpointInfo{path_, parameters_, marks_, refusal_} {
    if (!AreArgumentsNamed(parameters_, sizeof...(Arguments))) throw "an argument has no name, or two";
  }

  Request operator()(const Arguments&... arguments, OnSuccess<Reply> onSuccess = {},
                     OnFailed onFailed = {}) const {
    return Send({ToParameter(arguments)...},
                ValidateOnSuccess<Reply>(std::move(onSuccess), std::move(onFailed)));
  }
};

}  // namespace API
