/*
 * Keeps returned messages in a pool, from which Get hands one out, cleared, or makes a new one
 * when it finds none.
 */
#include "foundation/text/Message.h"

#include "engine/objects/Global.h"
#include "foundation/containers/MArray.h"

namespace Common {

namespace {
engine::Global<CV::MArray<std::shared_ptr<Message>>> messagePool;
}

std::shared_ptr<Message> Message::Get(bool isClient) {
  std::shared_ptr<Message> msg = messagePool->FirstObject();
  messagePool->FastRemoveObjectAtIndex(0);
  if (!msg) msg = std::make_shared<Message>();
  *msg = Message();
  msg->isClient = isClient;
  return msg;
}

void Message::Return(std::shared_ptr<Message> msg) {
  // The same message twice in the pool would reach two holders at once.
  if (msg && !messagePool->ContainObject(msg)) messagePool->Add(std::move(msg));
}

}  // namespace Common
