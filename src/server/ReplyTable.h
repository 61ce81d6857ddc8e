#pragma once

#include "engine/formats/Json.h"
#include "server/ServerReply.h"

// How replies are described, in the source that defines them: `REPLY(MyJson, BaseJson, field, …)`, and
// `RECORD(…)` for what lies inside them.
namespace Server::Json {

template <class Reply>
ReplyHandler::Record ReplyType<Reply>::Read(std::string_view text, std::string* error) {
  auto reply = std::make_shared<Reply>();
  return engine::ReadJson(text, reply.get(), error) ? reply : nullptr;
}

template <class Reply>
const Reply& ReplyType<Reply>::Of(const BaseJson& reply) {
  return static_cast<const Reply&>(reply);
}

}  // namespace Server::Json

#define REPLY(C, ...)    \
  RECORD(C, __VA_ARGS__) \
  template struct ReplyType<C>;

// Calls one macro for each name of a list.
#define EXPAND(...) EXPAND3(EXPAND3(EXPAND3(EXPAND3(__VA_ARGS__))))
#define EXPAND3(...) EXPAND2(EXPAND2(EXPAND2(EXPAND2(__VA_ARGS__))))
#define EXPAND2(...) EXPAND1(EXPAND1(EXPAND1(EXPAND1(__VA_ARGS__))))
#define EXPAND1(...) __VA_ARGS__
#define AGAIN ()
#define FIELDS(C, field, ...) {#field, &C::field}, __VA_OPT__(NEXT_FIELDS AGAIN(C, __VA_ARGS__))
#define NEXT_FIELDS() FIELDS

// The table of a record: its base, then its own members.
#define RECORD(C, Base, ...)                                                         \
  const engine::ClassInfo& C::Class() {                                              \
    static const engine::ClassInfo info =                                            \
        engine::Describe<C, Base>(#C, {__VA_OPT__(EXPAND(FIELDS(C, __VA_ARGS__)))}); \
    return info;                                                                     \
  }
