/*
 * Pairs the text names of a profile's fields with its members, several of which differ from their
 * name only by a leading underscore.
 */
#include "data/BaseProfile.h"

#include "engine/Pending.h"

DESCRIBE(BaseProfile, engine::NoBase, {"isLocal", &BaseProfile::isLocal},
         {"nickname", &BaseProfile::nickname}, {"username", &BaseProfile::_username},
         {"uid", &BaseProfile::uid}, {"level", &BaseProfile::_level}, {"exp", &BaseProfile::_exp},
         {"reqexp", &BaseProfile::_reqexp}, {"tier", &BaseProfile::_tier})

void BaseProfile::OnProfileUpdated() {
  if (isLocal) PENDING("the notice of a changed profile");
}
