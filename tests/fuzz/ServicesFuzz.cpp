/*
 * Passes fuzz bytes to the parsers for service requests and chat packets; a Refusal is an expected
 * outcome and is swallowed.
 */
#include "battle/Statistics.h"
#include "chat/Packet.h"
#include "core/Refusal.h"
#include "fuzz/Fuzz.h"
#include "network/FlatObject.h"
#include "network/Request.h"

namespace {

using namespace services;

FUZZ(Request) {
  // One endpoint lists parameters of seven forms, so that a single target can reach the check of
  // each.
  const Endpoint everyForm{"fuzz", Account::First,
                           "a?:id b?:int c?:flag d?:ids e?:pairs f?:teams battleStat?:report", nullptr};
  Statistics::Read(bytes);
  const std::optional<FlatObject> request = FlatObject::Read(bytes);
  if (!request) return;
  try {
    Statistics::Read(CheckedParameters(everyForm, request->texts).Text("battleStat"));
    CheckQuery(request->texts, request->texts);
  } catch (const Refusal&) {
  }
}

FUZZ(ChatService) {
  for (const std::string& message : Split(bytes, '\n'))
    if (const std::optional<Packet> packet = Packet::Read(message)) Remark::Read(*packet);
}

}  // namespace
