#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "foundation/objects/Singleton.h"
#include "server/BestRequest.h"
#include "server/ServerReply.h"

// The one place where requests to the game server are built and where its replies are decrypted, checked and
// sorted: accepted ones reach their caller, all others open the dialog that belongs to them.
class GameServer : public Singleton<GameServer> {
 public:
  enum class Server : int32_t { DEVELOPMENT = 0, DEVELOPMENT2 = 1, STAGING = 2, Production = 3, Offline = 4 };
  enum class AssetBundleServer : int32_t {
    DEVELOPMENT = 0,
    DEVELOPMENT2 = 1,
    S3 = 2,
    CLOUD_FRONT = 3,
    local = 4
  };
  using Parameters = CV::MHashtable<std::string>;

  void Init();

  // The request whose reply or failure was handled last.
  const CV::BestRequest::Ptr& GetCurrentRequest() const { return _currentRequest; }

  Server serverName() const { return _serverName; }
  void SetServerName(Server server);
  std::string GetServerPathFromName(Server server) const;
  const std::string& configServerPath() const { return _configServerPath; }
  const std::string& gameServerPath() const { return _configServerPath; }

  AssetBundleServer AssetBundleServerName() const { return _assetBundleServerName; }
  void SetAssetBundleServerName(AssetBundleServer server);
  std::string GetAssetBundlePathFromServerName(AssetBundleServer server) const;
  const std::string& GetAssetBundlePathFromServerName() const { return _configAssetBundleServerPath; }
  const std::string& configAssetBundleServerPath() const { return _configAssetBundleServerPath; }

  void InitServerSetting();
  bool isOfflineMode() const { return false; }
  const std::string& versionKey() const { return _versionKey; }
  void SetVersionKey(std::string key) { _versionKey = std::move(key); }

  // The account's parameters.
  void AddCommonParams(Parameters* parameters) const;
  // An encrypted request to an endpoint, which the caller sends. `onFailed` hears of a failed connection in
  // place of the player.
  CV::BestRequest::Ptr APIRequest(const std::string& api, Parameters parameters, ReplyHandler onSuccess,
                                  engine::Action<> onFailed = {}, CV::BestRequest::Ptr request = {});
  // Plain requests, which the caller sends: for texts and for files. `onFailed` gets no text.
  CV::BestRequest::Ptr PlainHTTPRequest(const std::string& url, const Parameters& parameters,
                                        engine::Action<const std::string&> onSuccess,
                                        engine::Action<const std::string&> onFailed);
  CV::BestRequest::Ptr PlainHTTPDownload(const std::string& url, const Parameters& parameters,
                                         engine::Action<const std::string&> onSuccess,
                                         engine::Action<const std::string&> onFailed) {
    return PlainHTTPRequest(url, parameters, std::move(onSuccess), std::move(onFailed));
  }

 private:
  void _APIRespondCheck(const CV::BestRequest::Ptr& request, const ServerReply& reply,
                        const std::string& pstring, const ReplyHandler& onSuccess);
  static void _Answer(CV::BestRequest& request, const engine::Action<>& handle);  // its sender hears of it
  void _APIFailHandler(const CV::BestRequest::Ptr& request, CV::BestRequest::RequestStates state);
  static bool _ValidPHash(std::string_view phash, const std::string& serverTime, const std::string& pstring);

  CV::BestRequest::Ptr _currentRequest;
  std::string _configServerPath, _configAssetBundleServerPath, _versionKey;
  Server _serverName = Server::Production;
  AssetBundleServer _assetBundleServerName = AssetBundleServer::CLOUD_FRONT;
};
