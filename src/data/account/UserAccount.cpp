/*
 * Names the account's fields for storing and pads its uid for display.
 */
#include "data/account/UserAccount.h"

#include <algorithm>

DESCRIBE(UserAccount, engine::NoBase, {"clientUniqueKey", &UserAccount::clientUniqueKey},
         {"sessionId", &UserAccount::sessionId}, {"uid", &UserAccount::uid},
         {"isTutorialFinished", &UserAccount::isTutorialFinished}, {"socialId", &UserAccount::socialId},
         {"socialAccessToken", &UserAccount::socialAccessToken}, {"keyCode", &UserAccount::keyCode},
         {"password", &UserAccount::password}, {"username", &UserAccount::username},
         {"monsterId", &UserAccount::monsterId})

std::string UserAccount::UID() const {
  // "12345" becomes "00012345", while a uid of ten characters stays whole: the `min` keeps the
  // unsigned subtraction from wrapping below zero.
  return std::string(8 - std::min<size_t>(uid.size(), 8), '0') + uid;
}
