/*
 * Ties four names to the code, the copy button and the two passwords.
 */
#include "frontend2/account/TakeOverContents.h"

DESCRIBE(TakeOverContents, engine::Component, {"code", &TakeOverContents::TakeOverCode},
         {"copy", &TakeOverContents::CopyButton}, {"oldPassword", &TakeOverContents::OldPassword},
         {"newPassword", &TakeOverContents::NewPassword})
