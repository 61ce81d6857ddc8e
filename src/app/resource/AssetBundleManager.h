#pragma once

#include <algorithm>
#include <cstdint>
#include <deque>
#include <string>
#include <unordered_map>
#include <vector>

#include "app/ApplicationControl.h"
#include "app/resource/AssetBundleListener.h"
#include "engine/scene/Routine.h"

class DialogHandler;
namespace engine {
class AssetContainer;
}

// The bundles of resources that are downloaded from the content server and kept on the device. The server's
// manifest says which there are, and in which version.
class AssetBundleManager : public LogicComponent<AssetBundleManager> {
 public:
  static const engine::ClassInfo& Class();
  void Init();

  // From the server's configuration: the checksum of the manifest, and the addresses of the bundles, of which
  // the next one is tried when one fails.
  void SetServerAssetInfoHash(std::string hash);
  void SetBundlePaths(std::vector<std::string> urls);

  // Takes the manifest from the device while its checksum is right, else from the server. The player is asked
  // to try again as often as that fails, and the action runs once it is there. Another checksum asks for
  // another manifest.
  void LoadAssetInfo(engine::Action<> onComplete = {});
  bool IsLoadedAssetInfo() const { return _isLoadedAssetInfo; }
  // Forgets the manifest until it is loaded again.
  void ClearAssetInfoCache();
  void RemoveAllBundles();

  // Bundles have plain names, the paths of their resources; their files and the manifest have digests of
  // them.
  bool IsAssetBundleExist(const std::string& assetBundleName) const;  // here and up to date
  bool IsDownloadNeeded(const std::string& assetBundleName) const;    // there is one, but not here
  bool IsResourcesPathNAssetBundleNameEqual(const std::string& path, const std::string& hashedName) const {
    return _GetEncryptedBundleName(path) == hashedName;
  }
  void ClearEncrytpedBundleNameCache() { _encryptedBundleNames.clear(); }

  int32_t GetNumberOfBundlesToDownload() const;
  int64_t GetSizeOfBundlesToDownload() const;                  // in bytes
  static std::string ConvertSizeForAppearance(int64_t bytes);  // in megabytes: "1.50"

  void AddListener(engine::Listener<AssetBundleListener> listener) { _listeners.AddOnce(listener); }
  void RemoveListener(engine::Listener<AssetBundleListener> listener) { _listeners.Remove(listener); }

  // Several downloads run side by side. The listeners hear of each that is done; after a failure the player
  // is asked before it goes on.
  struct Downloads {
    int32_t count = 0;
    int64_t totalSize = 0;
  };
  Downloads DownloadAllBundles();  // all that are missing; the listeners hear their digests
  void DownloadAssetBundle(const std::string& assetBundleName);
  bool IsDownloading() const { return _runningDownloads > 0 || !_pendingDownloads.empty(); }

  // Null where the bundle or the asset is missing; with `download` the bundle is then fetched.
  std::shared_ptr<void> LoadAssetBundle(const std::string& assetBundleName, const std::string& assetName,
                                        bool download, const ResourceType* type);
  // The same over several frames. The listeners hear how it ended, and `callback` that a download has ended.
  void AsyncLoadAssetBundle(const std::string& assetBundleName, const std::string& assetName, bool download,
                            const ResourceType* type, engine::Action<> callback = {});
  // From any address; null where that fails.
  void AsyncLoadAssetBundle(const std::string& assetBundleURL,
                            engine::Action<std::shared_ptr<engine::AssetContainer>> callback);

  // Shows the loading overlay for that long, then runs the action.
  engine::Routine sleep(int32_t second, engine::Action<> callback);

 private:
  // A line of the manifest, and what the device has of it.
  struct AssetInfo {
    std::string name = {}, version = {}, check = {};
    int64_t size = 0;
    std::string localVersion = {};  // empty when it isn't installed
  };
  struct AssetBundleRequest {
    std::string bundleName, hashedName;
    // What is loaded once the bundle is here; without a type, nothing.
    std::string assetName = {};
    const ResourceType* type = nullptr;
    engine::Action<> callback = {};
    std::string version = {};  // that is being downloaded
  };

  enum class Outcome { Stored, NotReceived, NotAsListed, NotStored };

  const std::string& _GetEncryptedBundleName(const std::string& name) const;
  std::string _PathOf(const std::string& file) const { return _folder + "/" + file; }
  const AssetInfo* _Find(const std::string& hashedName) const;
  bool _IsExistAndUpdated(const AssetInfo& info) const;

  void _RequestAssetInfo();
  void _OnAssetInfoFail();
  void _FinishAssetInfo();
  bool _TakeManifest(const std::string& text);
  void _ReadLocalAssetInfo();
  void _UpdateLocalAssetInfo(const AssetBundleRequest& request);

  const std::string& _BaseUrl() const { return _urls[std::min(_usingBundlePathIndex, _urls.size() - 1)]; }
  bool _AreDownloadsHeld() const;
  void _ContinueDownloads();
  void _Download(AssetBundleRequest request);
  void _OnDownloadEnd(const AssetBundleRequest& request, Outcome outcome, const std::string& bytes);
  void _DoubtManifest();
  void _AskToGoOn(const AssetBundleRequest& request, Outcome outcome);

  using Bundle = std::shared_ptr<engine::AssetContainer>;
  Bundle _Open(const std::string& hashedName) const;
  void _LoadFrom(const Bundle& bundle, const AssetBundleRequest& request);
  static engine::Routine _LoadLater(engine::Ref<AssetBundleManager> self, AssetBundleRequest request);

  void _TellDownloaded(const AssetBundleRequest& request);
  void _TellFailed(const AssetBundleRequest& request);

  std::string _folder;
  std::vector<AssetInfo> _assetInfo;  // in the manifest's order
  std::unordered_map<std::string, size_t> _places;
  mutable std::unordered_map<std::string, std::string> _encryptedBundleNames;
  std::string _serverAssetInfoHash;
  std::vector<std::string> _urls;
  size_t _usingBundlePathIndex = 0;
  bool _isLoadedAssetInfo = false, _isLoadingAssetInfo = false;
  std::vector<engine::Action<>> _waitingForAssetInfo;

  engine::Listeners<AssetBundleListener> _listeners;
  std::deque<AssetBundleRequest> _pendingDownloads;
  size_t _runningDownloads = 0;  // of the queue
  // Whether the player wants to try again. The queue waits while a question is open.
  std::shared_ptr<DialogHandler> _manifestQuestion, _downloadQuestion;
};
