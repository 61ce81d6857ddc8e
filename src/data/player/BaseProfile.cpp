/*
 * Announces changes of the local profile. The setters come here through _Set, after the new value
 * is stored and only if it differs; profiles of other players stay silent, and so do direct writes
 * to the public fields.
 */
#include "data/player/BaseProfile.h"

#include "foundation/events/MNotificationController.h"

DESCRIBE(BaseProfile, engine::NoBase, {"isLocal", &BaseProfile::isLocal},
         {"nickname", &BaseProfile::nickname}, {"username", &BaseProfile::_username},
         {"uid", &BaseProfile::uid}, {"level", &BaseProfile::_level}, {"exp", &BaseProfile::_exp},
         {"reqexp", &BaseProfile::_reqexp}, {"tier", &BaseProfile::_tier},
         {"lastLogin", &BaseProfile::lastLogin})

void BaseProfile::OnProfileUpdated() {
  if (isLocal)
    CV::MNotificationController::GetInstance()->PostNotification(CV::MNotificationIndex::LocalProfile_Updated,
                                                                 {}, engine::Ref<BaseProfile>(this));
}
