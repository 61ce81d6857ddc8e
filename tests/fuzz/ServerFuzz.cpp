/*
 * Reads fuzz bytes as a login reply and hands an accepted record to the success handler.
 */
#include "fuzz/Fuzz.h"
#include "server/API.h"

namespace {

FUZZ(Reply) {
  auto handler = API::ValidateOnSuccess<Server::Json::LoginJson>({}, {});
  ServerReply::Open(std::string(bytes), {}, handler.read);
  ServerReply reply = ServerReply::Read(std::string(bytes), handler.read);
  if (reply.record) handler.take(*reply.record);
}

}  // namespace
