#pragma once

#include <deque>
#include <memory>
#include <string>
#include <vector>

#include "app/ApplicationControl.h"
#include "app/resource/DownloadListener.h"
#include "foundation/time/Timestamp.h"

namespace CV {
class BestRequest;
}
namespace engine {
class AudioClip;
class Texture;
}  // namespace engine

// How long a downloaded file is kept, in seconds.
enum class DownloadCacheType : int32_t { NoCache = -1, CacheForever = 0, CacheHour = 3600, CacheDay = 86400 };

// A downloaded file, and the picture or sound that it turned out to be.
class DownloadAssetResult {
 public:
  DownloadAssetResult(std::string url_, std::string data, DownloadCacheType expireDuration);

  const std::string url;
  bool isCache() const { return _expireDuration != DownloadCacheType::NoCache; }
  bool isExpired() const;
  void SetExpireDuration(DownloadCacheType expireDuration) { _expireDuration = expireDuration; }
  void ResetTime();

  // As a texture or an audio clip, the same one each time. Null when it is something else.
  template <class T>
  std::shared_ptr<T> TryGetAsset();

 private:
  std::string _rawData;  // until it is converted
  std::shared_ptr<engine::Texture> _texture;
  std::shared_ptr<engine::AudioClip> _audioClip;
  CV::Timestamp _createTime;
  DownloadCacheType _expireDuration;
};

// Fetches the pictures that the server names: banners, gacha and event pictures. One at a time, up to three
// tries for each.
class DownloadController : public LogicComponent<DownloadController> {
 public:
  static const engine::ClassInfo& Class();

  using Listener = engine::Listener<IDownloadListener>;

  void Download(const std::string& url, Listener completeHandler) {
    Download(url, DownloadCacheType::NoCache, completeHandler);
  }
  void Download(const std::string& url, DownloadCacheType cacheType, Listener completeHandler);
  void Download(const std::vector<std::string>& urls, Listener completeHandler) {
    Download(urls, DownloadCacheType::NoCache, completeHandler);
  }
  void Download(const std::vector<std::string>& urls, DownloadCacheType cacheType, Listener completeHandler) {
    for (const std::string& url : urls) Download(url, cacheType, completeHandler);
  }

  // What is kept. Requests under way end with `ClearCacheForce`, and their handlers hear nothing.
  void SetExpireDuration(const std::string& url, DownloadCacheType cacheType);
  void ResetExpireCounter(const std::string& url);
  void ClearCache(const std::string& url);
  void ClearCache(const std::vector<std::string>& urls) {
    for (const std::string& url : urls) ClearCache(url);
  }
  void ClearExpiredCache();
  void ClearCacheForce();

  void OnUpdate() override;

 private:
  struct AssetRequest {
    std::string url;
    DownloadCacheType cacheType;
    engine::Listeners<IDownloadListener> handlers = {};
    int tries = 0;
    std::shared_ptr<CV::BestRequest> request = nullptr;  // of the present try
  };
  using Request = std::shared_ptr<AssetRequest>;

  std::shared_ptr<DownloadAssetResult> _FindCached(const std::string& url) const;
  void _Send(const Request& request);
  void _OnRequestEnd(const Request& request, const std::string* data);
  static void _Complete(const AssetRequest& request, const std::shared_ptr<DownloadAssetResult>& result);

  std::deque<Request> _loadingRequests;  // that wait
  Request _currentRequest;
  std::vector<std::shared_ptr<DownloadAssetResult>> _completedRequests;  // that are kept
  CV::Timestamp _nextCheckExpireTime;
};
