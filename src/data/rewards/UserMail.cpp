/*
 * Reads a mail from its record and leaves the question of claiming to `UserMailLogic`.
 */
#include "data/rewards/UserMail.h"

#include "data/records/Record.h"
#include "server/logic/UserMailLogic.h"

DESCRIBE(UserMail, engine::NoBase, {"id", &UserMail::id}, {"type", &UserMail::type},
         {"title", &UserMail::title}, {"message", &UserMail::message},
         {"createTimestamp", &UserMail::_createTimestamp}, {"expireTimestamp", &UserMail::_expireTimestamp},
         {"reward", &UserMail::reward}, {"isClaimed", &UserMail::isClaimed})

std::shared_ptr<UserMail> UserMail::FromJson(std::string_view json) {
  if (json.empty()) return nullptr;
  auto mail = std::make_shared<UserMail>();
  Record fields(json, 10);
  fields(mail->id, mail->type);
  // The reward's fields sit between the type and the title and are read from the same reader.
  // Seven of the ten fields are read here, so these calls must keep their order.
  mail->reward = Content::FromFields(fields);
  fields(mail->title, mail->message, mail->_createTimestamp, mail->_expireTimestamp, mail->isClaimed);
  return mail;
}

bool UserMail::CanClaimReward() const {
  return UserMailLogic::GetInstance()->CanClaimMailReward(this);
}
