/*
 * Ties the members of the common reply records to the descriptions behind `Class()`.
 */
#include "server/BaseReply.h"

#include "server/ReplyTable.h"

namespace Server::Json {

RECORD(ErrorDetailJson, engine::NoBase, subcode, errorMessage, wait, displayMessage)
REPLY(BaseJson, engine::NoBase, respond, result, serverTime, errorDetail, m_web_addr, phash)

}  // namespace Server::Json
