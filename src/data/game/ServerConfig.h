#pragma once

#include <memory>

#include "foundation/objects/Singleton.h"

namespace Server::Json {
struct ConfigJson;
}

// What the server tells before the login: versions, addresses, pages and the banners of the title.
class ServerConfig : public Singleton<ServerConfig> {
 public:
  struct BannerData {
    std::string url, action;
    int32_t rate = 0;  // its weight in the draw
    static std::shared_ptr<BannerData> FromJson(std::string_view json);
    void DoAction() const;
  };
  // Limits on what the player types, and the lengths of codes.
  static constexpr int32_t playerNameLimit = 10, transferIDLimit = 16, transferPWDMin = 6,
                           transferPWDMax = 12, roomEnterIDLimit = 6;

  ServerConfig();
  // False where the application is too old; the player then sees the way to a new one.
  bool Setup(const Server::Json::ConfigJson& json);
  // Whether the last one was for this application.
  bool IsSetUp() const { return _isSetUp; }
  std::shared_ptr<BannerData> GetRandomBanner() const;  // null without one

  std::string downloadUrl, minimumVersion, currentVersion, parleySdkAppId;
  std::string help_web_url, commercialTransactionsUrl, settlementOfFundsUrl;
  std::vector<std::string> bundlePaths;

 private:
  bool _isSetUp = false;
  std::vector<std::shared_ptr<BannerData>> _banners;
};
