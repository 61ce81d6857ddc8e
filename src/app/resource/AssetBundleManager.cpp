/*
 * Keeps the device's asset bundles in line with the server's manifest and loads assets out of
 * them. Bundles are filed under the MD5 of their lower-case name, and a second list records which
 * version of each was stored. Plain downloads pass through a queue that _ContinueDownloads feeds
 * into a few slots, and each end of a download calls it again. A failure there puts the request
 * back and holds the queue until the player answers. Requests for a single asset carry a type,
 * skip the queue and report to the listeners.
 */
#include "app/resource/AssetBundleManager.h"

#include <algorithm>
#include <cstdio>

#include "app/LoadingController.h"
#include "battle/flow/DirectToGP.h"
#include "engine/platform/Device.h"
#include "engine/platform/Log.h"
#include "engine/platform/Storage.h"
#include "engine/resources/AssetContainer.h"
#include "foundation/formats/Encryption.h"
#include "foundation/formats/MCSVFile.h"
#include "server/GameServer.h"
#include "ui/DialogController.h"

namespace Storage = engine::Storage;
using engine::AssetContainer;
namespace Log = engine::Log;

DESCRIBE(AssetBundleManager, engine::Component)

namespace {

constexpr const char* ServerManifest = "assethashserver";
constexpr const char* LocalVersions = "assethashlocal";
constexpr size_t CheckedBytes = 1024;  // at a bundle's end
// How many queued downloads run at once, on a local network and on any other.
constexpr size_t LocalNetworkDownloads = 5, CarrierDownloads = 1;

bool IsDigest(const std::string& text) {
  return text.size() == 32 && text.find_first_not_of("0123456789abcdef") == std::string::npos;
}

// However a dialog ends, it is no longer open.
bool IsOpen(const std::shared_ptr<DialogHandler>& dialog) {
  return dialog && dialog->view();
}

// A manifest may leave the size out, which then says nothing.
bool HasSize(int64_t bytes, int64_t expected) {
  // An empty file never fits. 500 bytes fit an expected 500 or 0, but not 512.
  return bytes > 0 && (expected == 0 || bytes == expected);
}

std::string Lower(std::string name) {
  // Changes ASCII letters only, so the hash of a name doesn't depend on the device's language.
  for (char& c : name)
    if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
  return name;
}

}  // namespace

// ---- The manifest

void AssetBundleManager::Init() {
  _folder = Storage::DataFolder() + "/bundles";
  // Makes the bundles of the last run known at once. The manifest doesn't count as loaded by this,
  // so LoadAssetInfo can still check it against the server's hash.
  if (auto manifest = Storage::Read(_PathOf(ServerManifest))) _TakeManifest(*manifest);
}

void AssetBundleManager::SetServerAssetInfoHash(std::string hash) {
  // The present entries stay usable until the next LoadAssetInfo brings others.
  if (hash != _serverAssetInfoHash) _isLoadedAssetInfo = false;
  _serverAssetInfoHash = std::move(hash);
}

void AssetBundleManager::SetBundlePaths(std::vector<std::string> urls) {
  _urls = std::move(urls);
  // Callers that came before the addresses were known are still waiting, and their request can
  // start now.
  if (!_waitingForAssetInfo.empty()) _RequestAssetInfo();
}

// Runs the action at once if the manifest is loaded. Otherwise the action waits, and all who wait
// share one request.
void AssetBundleManager::LoadAssetInfo(engine::Action<> onComplete) {
  if (_isLoadedAssetInfo) return onComplete();
  _waitingForAssetInfo.push_back(std::move(onComplete));
  _RequestAssetInfo();
}

void AssetBundleManager::_RequestAssetInfo() {
  // Those waiting lose nothing here: a running request serves them when it finishes, and
  // SetBundlePaths starts one once there are addresses.
  if (_isLoadingAssetInfo || _urls.empty()) return;
  if (!_serverAssetInfoHash.empty()) {
    auto stored = Storage::Read(_PathOf(ServerManifest));
    // A stored manifest whose MD5 is the server's hash spares the request. Without a hash from the
    // server it is always fetched.
    if (stored && Encryption::MD5(*stored) == _serverAssetInfoHash && _TakeManifest(*stored))
      return _FinishAssetInfo();
  }
  _isLoadingAssetInfo = true;
  auto take = [this](const std::string& manifest) {
    // An answer that isn't a manifest counts as a failure, so the next address is tried. It is
    // written to the disk only once it has been read successfully.
    if (!_TakeManifest(manifest)) return _OnAssetInfoFail();
    Storage::Write(_PathOf(ServerManifest), manifest);
    _FinishAssetInfo();
  };
  GameServer::GetInstance()
      ->PlainHTTPRequest(_BaseUrl() + ServerManifest + ".csv", {}, {this, take},
                         {this, [this](const std::string&) { _OnAssetInfoFail(); }})
      ->Send();
}

// Tries the addresses in turn. With three of them, the failures of the first and second lead on to
// the next, and that of the third returns to the first and asks the player, whose answer starts
// the request again.
void AssetBundleManager::_OnAssetInfoFail() {
  _isLoadingAssetInfo = false;
  if (_usingBundlePathIndex + 1 < _urls.size()) {
    ++_usingBundlePathIndex;
    return _RequestAssetInfo();
  }
  _usingBundlePathIndex = 0;
  if (!IsOpen(_manifestQuestion))
    _manifestQuestion =
        DialogController::APIError::AssetBundleDialog({this, &AssetBundleManager::_RequestAssetInfo});
}

void AssetBundleManager::_FinishAssetInfo() {
  _isLoadingAssetInfo = false;
  // Set before the actions run, so that one which calls LoadAssetInfo again is served at once.
  _isLoadedAssetInfo = true;
  if (IsOpen(_manifestQuestion)) _manifestQuestion->Hide();
  // The list is emptied first, because an action may add to it while it is walked.
  for (const engine::Action<>& onComplete : std::exchange(_waitingForAssetInfo, {})) onComplete();
  // Queued downloads were held while the manifest was loading.
  _ContinueDownloads();
}

// An error page is none, and its lines name no files.
bool AssetBundleManager::_TakeManifest(const std::string& text) {
  // Everything is read into local tables first. If any row is bad, the former manifest stays in
  // force as a whole.
  std::vector<AssetInfo> bundles;
  std::unordered_map<std::string, size_t> places;
  try {
    auto table = CV::MCSVFile::LoadStream(text);
    for (int32_t row = 0; row < table.NumRow(); ++row) {
      AssetInfo info{table.GetString(row, 0), table.GetString(row, 1), table.GetString(row, 2),
                     table.GetInt(row, 3)};
      if (!IsDigest(info.name) || info.size < 0) return false;
      auto [place, isNew] = places.emplace(info.name, bundles.size());
      if (isNew) bundles.emplace_back();
      // When a name occurs twice, the later row replaces the earlier one in its place, so no
      // bundle is counted double.
      bundles[place->second] = std::move(info);
    }
  } catch (const std::invalid_argument&) {
    return false;
  }
  if (bundles.empty()) return false;
  _assetInfo = std::move(bundles);
  _places = std::move(places);
  // The new entries know no local versions yet, and without this every bundle would count as
  // missing.
  _ReadLocalAssetInfo();
  return true;
}

void AssetBundleManager::_ReadLocalAssetInfo() {
  auto text = Storage::Read(_PathOf(LocalVersions));
  // Without the list every local version stays empty, and all bundles count as missing.
  if (!text) return;
  auto table = CV::MCSVFile::LoadStream(*text);
  // Rows of bundles that the manifest no longer names are skipped, and vanish when the list is
  // next written.
  for (int32_t row = 0; row < table.NumRow(); ++row)
    if (auto place = _places.find(table.GetString(row, 0)); place != _places.end())
      _assetInfo[place->second].localVersion = table.GetString(row, 1);
}

void AssetBundleManager::_UpdateLocalAssetInfo(const AssetBundleRequest& request) {
  auto place = _places.find(request.hashedName);
  if (place == _places.end()) return;
  // This is the version listed when the download began. If the manifest has changed since, the two
  // differ and the bundle still counts as missing.
  _assetInfo[place->second].localVersion = request.version;
  std::string lines;
  for (const AssetInfo& info : _assetInfo)
    if (!info.localVersion.empty()) lines += info.name + "," + info.localVersion + "\n";
  Storage::Write(_PathOf(LocalVersions), lines);
}

// Forgets the manifest in memory only; its file stays and can be taken again by the next
// LoadAssetInfo. The entries and their places must go together, as the places are indexes into the
// entries.
void AssetBundleManager::ClearAssetInfoCache() {
  _assetInfo.clear();
  _places.clear();
  ClearEncrytpedBundleNameCache();
  _isLoadedAssetInfo = false;
}

void AssetBundleManager::RemoveAllBundles() {
  // The manifest and the list of local versions lie in the same folder and go too.
  for (const std::string& file : Storage::List(_folder)) Storage::Remove(_PathOf(file));
  ClearAssetInfoCache();
}

// ---- What the device has

const std::string& AssetBundleManager::_GetEncryptedBundleName(const std::string& name) const {
  // The hash of a name is computed once and then remembered until the cache is cleared.
  auto [entry, isNew] = _encryptedBundleNames.try_emplace(name);
  if (isNew) entry->second = Encryption::MD5(Lower(name));
  return entry->second;
}

const AssetBundleManager::AssetInfo* AssetBundleManager::_Find(const std::string& hashedName) const {
  auto place = _places.find(hashedName);
  return place == _places.end() ? nullptr : &_assetInfo[place->second];
}

// Three things must agree: a version is recorded, it is the manifest's, and the file has the
// listed size. A file that was deleted counts as 0 bytes and fails. The content isn't hashed again
// here.
bool AssetBundleManager::_IsExistAndUpdated(const AssetInfo& info) const {
  return !info.localVersion.empty() && info.localVersion == info.version &&
         HasSize(Storage::Size(_PathOf(info.name)).value_or(0), info.size);
}

bool AssetBundleManager::IsAssetBundleExist(const std::string& assetBundleName) const {
  const AssetInfo* info = _Find(_GetEncryptedBundleName(assetBundleName));
  return info && _IsExistAndUpdated(*info);
}

// Not the opposite of IsAssetBundleExist: for a name that the manifest lacks, both are false.
bool AssetBundleManager::IsDownloadNeeded(const std::string& assetBundleName) const {
  const AssetInfo* info = _Find(_GetEncryptedBundleName(assetBundleName));
  return info && !_IsExistAndUpdated(*info);
}

int32_t AssetBundleManager::GetNumberOfBundlesToDownload() const {
  return int32_t(
      std::ranges::count_if(_assetInfo, [this](const AssetInfo& info) { return !_IsExistAndUpdated(info); }));
}

int64_t AssetBundleManager::GetSizeOfBundlesToDownload() const {
  int64_t size = 0;
  for (const AssetInfo& info : _assetInfo)
    if (!_IsExistAndUpdated(info)) size += info.size;
  return size;
}

// In units of 1,048,576 bytes with two decimals, so 1,572,864 gives "1.50".
std::string AssetBundleManager::ConvertSizeForAppearance(int64_t bytes) {
  char text[32];
  std::snprintf(text, sizeof text, "%.2f", double(bytes) / (1 << 20));
  return text;
}

// ---- Downloads

AssetBundleManager::Downloads AssetBundleManager::DownloadAllBundles() {
  Downloads downloads;
  for (const AssetInfo& info : _assetInfo) {
    if (_IsExistAndUpdated(info)) continue;
    // The manifest knows bundles by hash only, so listeners hear the hash as the name of these.
    _pendingDownloads.push_back({info.name, info.name});
    ++downloads.count;
    downloads.totalSize += info.size;
  }
  // An open question would hold the queue, and this call already answers it.
  if (IsOpen(_downloadQuestion)) _downloadQuestion->Hide();
  _ContinueDownloads();
  return downloads;
}

void AssetBundleManager::DownloadAssetBundle(const std::string& assetBundleName) {
  if (!IsDownloadNeeded(assetBundleName)) return;
  _pendingDownloads.push_back({assetBundleName, _GetEncryptedBundleName(assetBundleName)});
  _ContinueDownloads();
}

// While the player is being asked or the manifest is on its way, no queued download starts. Those
// already running go on.
bool AssetBundleManager::_AreDownloadsHeld() const {
  return IsOpen(_downloadQuestion) || _isLoadingAssetInfo || IsOpen(_manifestQuestion);
}

void AssetBundleManager::_ContinueDownloads() {
  size_t most = engine::Device::NetworkKind() == engine::Device::Network::Local ? LocalNetworkDownloads
                                                                                : CarrierDownloads;
  // The hold is checked on every turn, since telling a listener or starting a download can change
  // it.
  while (!_AreDownloadsHeld() && _runningDownloads < most && !_pendingDownloads.empty()) {
    AssetBundleRequest request = std::move(_pendingDownloads.front());
    _pendingDownloads.pop_front();
    const AssetInfo* info = _Find(request.hashedName);
    if (!info) {  // the manifest was changed or removed
      _TellFailed(request);
      continue;
    }
    // Another request may have brought the bundle since this one was queued. It is reported
    // without taking a slot.
    if (_IsExistAndUpdated(*info)) {
      _TellDownloaded(request);
      continue;
    }
    // Counted before the start, because _Download can end at once and gives the slot back then.
    ++_runningDownloads;
    _Download(request);
  }
}

void AssetBundleManager::_Download(AssetBundleRequest request) {
  const AssetInfo* info = _Find(request.hashedName);
  // Without an entry or an address the request ends here, on the same path as a failed transfer.
  if (!info || _urls.empty()) return _OnDownloadEnd(request, Outcome::NotReceived, "");
  // Fixed now, as the manifest may be replaced during the transfer. For the same reason the check
  // below works with copies of the entry's values.
  request.version = info->version;
  Log::Info("Downloading :" + request.bundleName);
  CV::BestRequest::Ptr download = CV::BestRequest::Create();
  download->url = _BaseUrl() + request.hashedName;
  download->SetIsBackground(true);
  // Beside the frame: whether it is whole, and stored.
  download->prepare = [path = _PathOf(info->name), check = info->check,
                       size = info->size](const std::string& bytes) {
    // The size is compared first, as it costs nothing, and then the hash. Only bytes that pass
    // both are written, so a bad answer doesn't overwrite a stored file.
    if (!HasSize(static_cast<int64_t>(bytes.size()), size) ||
        Encryption::MD5ByteCheck(bytes, CheckedBytes) != check)
      return std::any(Outcome::NotAsListed);
    return std::any(Storage::Write(path, bytes) ? Outcome::Stored : Outcome::NotStored);
  };
  engine::Ref<CV::BestRequest> self = download.get();
  download->onSuccess = {this, [this, request, self](const std::string& bytes) {
                           _OnDownloadEnd(request, std::any_cast<Outcome>(self->respondPrepared()), bytes);
                         }};
  download->onFailed = {this, [this, request](CV::BestRequest::RequestStates) {
                          _OnDownloadEnd(request, Outcome::NotReceived, "");
                        }};
  download->Send();
}

void AssetBundleManager::_OnDownloadEnd(const AssetBundleRequest& request, Outcome outcome,
                                        const std::string& bytes) {
  // Requests with a type never took a slot.
  if (!request.type) --_runningDownloads;
  if (outcome == Outcome::NotAsListed) _DoubtManifest();
  if (outcome == Outcome::Stored) {
    // Recorded before the listeners are told, so that one which asks for the bundle finds it up to
    // date.
    _UpdateLocalAssetInfo(request);
    _TellDownloaded(request);
    // Uses the bytes just received instead of reading the file again.
    if (request.type) _LoadFrom(AssetContainer::Read(bytes), request);
  } else {
    Log::Warning("Downloading Failed :" + request.bundleName);
    // A request for an asset fails for good, while one from the queue waits for the player's
    // answer and is tried again.
    request.type ? _TellFailed(request) : _AskToGoOn(request, outcome);
  }
  // Runs after a failure as well.
  request.callback();
  _ContinueDownloads();
}

// A file that is newer than its line fits only a newer manifest.
void AssetBundleManager::_DoubtManifest() {
  // Both are needed: the flag makes the next LoadAssetInfo act, and without the stored file it
  // can't settle for the same manifest again. The entries in memory remain until then.
  _isLoadedAssetInfo = false;
  Storage::Remove(_PathOf(ServerManifest));
}

void AssetBundleManager::_AskToGoOn(const AssetBundleRequest& request, Outcome outcome) {
  // Back to the front, so it is the first to be tried again.
  _pendingDownloads.push_front(request);
  Storage::Remove(_PathOf(request.hashedName));
  // Several downloads can fail together, five on a local network, but one question serves them
  // all.
  if (IsOpen(_downloadQuestion)) return;
  using Error = DialogController::APIError;
  auto ask = outcome == Outcome::NotStored ? &Error::CannotSaveDialog : &Error::AssetBundleDialog;
  // NOLINTNEXTLINE(clang-analyzer-core.CallAndMessage): `this` is never null
  _downloadQuestion = ask({this, [this] { LoadAssetInfo({this, &AssetBundleManager::_ContinueDownloads}); }});
}

// ---- Loading

std::shared_ptr<AssetContainer> AssetBundleManager::_Open(const std::string& hashedName) const {
  // In this mode the bundles come from the game's own resources, and neither the manifest nor the
  // stored files matter.
  if (*GP::DirectToGP::isDirectToGP) {
    std::optional<std::string> builtIn = engine::Resources::ReadFile("bundles/" + hashedName);
    return builtIn ? AssetContainer::Read(std::move(*builtIn)) : nullptr;
  }
  const AssetInfo* info = _Find(hashedName);
  return info && _IsExistAndUpdated(*info) ? AssetContainer::Open(_PathOf(hashedName)) : nullptr;
}

// Returns the asset only if its bundle can be opened now. Otherwise the result is null, even when
// a download is started, and the asset reaches the listeners later through AssetBundleLoaded.
std::shared_ptr<void> AssetBundleManager::LoadAssetBundle(const std::string& assetBundleName,
                                                          const std::string& assetName, bool download,
                                                          const ResourceType* type) {
  const std::string& hashedName = _GetEncryptedBundleName(assetBundleName);
  if (auto bundle = _Open(hashedName)) return type->loadFrom(*bundle, assetName);
  if (download) _Download({assetBundleName, hashedName, assetName, type});
  return nullptr;
}

void AssetBundleManager::AsyncLoadAssetBundle(const std::string& assetBundleName,
                                              const std::string& assetName, bool download,
                                              const ResourceType* type, engine::Action<> callback) {
  // The asset goes to the listeners, not to the callback, which takes no arguments.
  AssetBundleRequest request{assetBundleName, _GetEncryptedBundleName(assetBundleName), assetName, type,
                             std::move(callback)};
  if (IsAssetBundleExist(assetBundleName))
    StartRoutine(_LoadLater(this, std::move(request)));
  else if (download)
    _Download(request);
  else
    _TellFailed(request);
}

engine::Routine AssetBundleManager::_LoadLater(engine::Ref<AssetBundleManager> self,
                                               AssetBundleRequest request) {
  // Listeners thus hear of an asset from the device only after the call that asked for it has
  // returned. The routine holds its request by value, since it outlives that call.
  co_await engine::NextFrame();
  self->_LoadFrom(self->_Open(request.hashedName), request);
}

void AssetBundleManager::_LoadFrom(const std::shared_ptr<AssetContainer>& bundle,
                                   const AssetBundleRequest& request) {
  // The file may have gone or become outdated during the frame's wait.
  if (!bundle) return _TellFailed(request);
  // A bundle that opens but lacks the asset still counts as loaded, with null as its content. The
  // request must have a type here.
  BundleAsset asset{request.type, request.type->loadFrom(*bundle, request.assetName)};
  _listeners.Tell(&AssetBundleListener::AssetBundleLoaded, request.bundleName, request.assetName, asset);
}

// Fetches a container from any address, apart from the manifest, the queue and the folder: nothing
// is compared or stored. The callback gets null if the transfer fails.
void AssetBundleManager::AsyncLoadAssetBundle(const std::string& assetBundleURL,
                                              engine::Action<std::shared_ptr<AssetContainer>> callback) {
  GameServer::GetInstance()
      ->PlainHTTPDownload(
          assetBundleURL, {}, [callback](const std::string& bytes) { callback(AssetContainer::Read(bytes)); },
          [callback](const std::string&) { callback(nullptr); })
      ->Send();
}

engine::Routine AssetBundleManager::sleep(int32_t second, engine::Action<> callback) {
  auto loading = LoadingController::GetInstance();
  // The loading task spans the wait and the callback, and is removed only after the callback has
  // returned.
  loading->AddLoadingTask(GetIdentity());
  co_await engine::Seconds(second);
  callback();
  loading->RemoveLoadingTask(GetIdentity());
}

// ---- Listeners

void AssetBundleManager::_TellDownloaded(const AssetBundleRequest& request) {
  _listeners.Tell(&AssetBundleListener::AssetBundleDownloaded, request.bundleName);
}

void AssetBundleManager::_TellFailed(const AssetBundleRequest& request) {
  // For a request from the queue the name of the asset is empty, as it concerns the whole bundle.
  _listeners.Tell(&AssetBundleListener::AssetBundleFailed, request.bundleName, request.assetName);
}
