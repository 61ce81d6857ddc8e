#include "app/GameAnalytics.h"

#include "app/SystemControl.h"
#include "data/player/UserProfileController.h"
#include "engine/platform/Device.h"
#include "engine/platform/Settings.h"
#include "foundation/system/TallyhookWrapper.h"

static const engine::Setting developerKey("attribution-key", "", "the key of the attribution service");
static const engine::Setting pushSender("push-sender", "", "the number that push messages come from");

GameAnalytics* GameAnalytics::GetInstance() {
  GameAnalytics* instance = Singleton::GetInstance();
  const auto& player = UserProfileController::GetInstance()->localProfile();
  if (SystemControl::GetInstance()->IsTallyhookEnabled() && !TallyhookWrapper::IsSetUserId() && player)
    TallyhookWrapper::SetCustomeUserId(player->uid);
  return instance;
}

void GameAnalytics::Init() {
  if (!SystemControl::GetInstance()->IsTallyhookEnabled()) return;
  TallyhookWrapper::SetGcmId(pushSender.Get());
  TallyhookWrapper::Init(engine::Device::PackageName(), developerKey.Get(), false);
}
