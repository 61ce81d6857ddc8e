/*
 * Describes the code field once; the login variant only names its base.
 */
#include "frontend2/TwitterContents.h"

DESCRIBE(TwitterContents, engine::Component, {"code", &TwitterContents::CodeInputFIeld})
DESCRIBE(TwitterLoginContents, TwitterContents)
