/*
 * Describes the PIN field once; the login variant only names its base.
 */
#include "frontend2/account/TwitterContents.h"

DESCRIBE(TwitterContents, engine::Component, {"code", &TwitterContents::CodeInputFIeld})
DESCRIBE(TwitterLoginContents, TwitterContents)
