/*
 * Ties the names code and password to the input fields.
 */
#include "frontend2/TakeOverLoginContents.h"

DESCRIBE(TakeOverLoginContents, engine::Component, {"code", &TakeOverLoginContents::TakeOverCode},
         {"password", &TakeOverLoginContents::Password})
