#pragma once

#include <memory>
#include <string>

class DownloadAssetResult;

// Hears how the downloads that it has asked `DownloadController` for end.
class IDownloadListener {
 public:
  // Without a result the download has failed.
  virtual void OnDownloadComplete(const std::string& url,
                                  std::shared_ptr<DownloadAssetResult> assetResult) = 0;

 protected:
  ~IDownloadListener() = default;
};
