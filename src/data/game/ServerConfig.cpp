/*
 * Takes over the server's configuration and checks whether this application is new enough for it.
 * Setup stores the addresses first and stops at a version that is too low; otherwise it goes on to
 * the symbol table, the asset bundles and the banners. GetRandomBanner then draws from those
 * banners by weight.
 */
#include "data/game/ServerConfig.h"

#include "app/SystemControl.h"
#include "app/SystemInformation.h"
#include "app/resource/AssetBundleManager.h"
#include "data/account/AccountReplies.h"
#include "data/records/RecordList.h"
#include "engine/math/Random.h"
#include "engine/platform/Settings.h"
#include "foundation/text/Utils.h"
#include "server/GameServer.h"
#include "ui/DialogController.h"

static const engine::Setting helpPage("help-page", "https://www.orlunde.example/help",
                                      "the help page until the server names one");

std::shared_ptr<ServerConfig::BannerData> ServerConfig::BannerData::FromJson(std::string_view json) {
  auto banner = std::make_shared<BannerData>();
  Record(json, 3)(banner->url, banner->action, banner->rate);
  return banner;
}
void ServerConfig::BannerData::DoAction() const {
  Common::Utils::OpenUrlOrDeepLink(action);
}

// The help page has an address from the start, which Setup replaces with the server's.
ServerConfig::ServerConfig() : help_web_url(helpPage.Get()) {}

bool ServerConfig::Setup(const Server::Json::ConfigJson& json) {
  const auto& data = json.data;
  downloadUrl = data.downloadUrl;
  minimumVersion = data.minVer;
  currentVersion = data.currentVer;
  parleySdkAppId = data.parleySdkAppId;
  help_web_url = data.helpWebUrl;
  commercialTransactionsUrl = data.commercialTransactionsUrl;
  settlementOfFundsUrl = data.settlementOfFundsUrl;
  // A version equal to the minimum passes. On a refusal the addresses above are already replaced,
  // while bundle paths and banners stay as they were.
  _isSetUp = Common::Utils::VersionCompareTo(CV::SystemInformation::version(), minimumVersion) >= 0;
  if (!_isSetUp) {
    DialogController::APIError::AppUpdateDialog();
    return false;
  }
  if (data.abTests) SystemControl::GetInstance()->SetupDefineSymbolTable(*data.abTests);
  auto bundles = AssetBundleManager::GetInstance();
  if (!data.fileHash.empty()) bundles->SetServerAssetInfoHash(data.fileHash);
  if (data.bundlePaths && !data.bundlePaths->empty()) {
    bundlePaths = *data.bundlePaths;
    // The first path comes from the chosen server instead of the reply; the check for an empty
    // list makes this index valid.
    bundlePaths[0] = GameServer::GetInstance()->GetAssetBundlePathFromServerName();
    bundles->SetBundlePaths(bundlePaths);
  }
  _banners = ReadRecords<BannerData>(data.landingBanners, "landingBanners");
  return true;
}

std::shared_ptr<ServerConfig::BannerData> ServerConfig::GetRandomBanner() const {
  int32_t total = 0;
  for (const auto& banner : _banners) total += banner->rate;
  // With rates 1 and 3 the total is 4: a draw of 0 takes the first banner, and 1 to 3 the second.
  int32_t drawn = engine::Random::Range(0, total);
  for (const auto& banner : _banners) {
    if (drawn < banner->rate) return banner;
    drawn -= banner->rate;
  }
  return nullptr;
}
