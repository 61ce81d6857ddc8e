/*
 * Fetches files by web address and tells the listeners that asked how each one ended. A request
 * waits in `_loadingRequests` until `OnUpdate` makes it `_currentRequest` and sends it;
 * `_OnRequestEnd` then puts it back for another try or reports it. Results with a cache duration
 * stay in `_completedRequests`, from which later calls for the same address are answered. Bytes
 * become a texture or a sound only when a listener asks for that through `TryGetAsset`.
 */
#include "app/resource/DownloadController.h"

#include <algorithm>
#include <cstring>

#include "engine/drawing/Texture.h"
#include "engine/platform/Audio.h"
#include "engine/platform/Log.h"
#include "foundation/system/Watchdog.h"
#include "foundation/time/ServerTime.h"
#include "server/BestRequest.h"

using engine::AudioClip;
using engine::Texture;
using Result = std::shared_ptr<DownloadAssetResult>;

DESCRIBE(DownloadController, engine::Component)

namespace {

constexpr int MaxTries = 3, FirstServerError = 500;
constexpr int32_t CheckExpireInterval = 60;

CV::Timestamp Now() {
  return Common::ClientTime::UnixTimestampNow();
}

// Files of this device and the like are not for the server to name.
bool IsWebAddress(const std::string& url) {
  size_t host = url.starts_with("https://") ? 8 : url.starts_with("http://") ? 7 : url.size();
  return host < url.size() && url[host] != '/' &&
         std::ranges::all_of(url, [](unsigned char c) { return c > ' ' && c < 127; });
}

// Raw samples as a sound file: 32-bit floating-point numbers, two channels.
std::string ToWav(std::string_view samples) {
  // Samples come in the range of a 32-bit integer and leave between -1 and 1: 1073741824 becomes
  // 0.5.
  constexpr float Scale = 1.0f / (1u << 31);
  constexpr uint32_t Rate = 44100, FrameSize = 8;
  std::string file;
  auto add = [&file](const auto& value) { file.append(reinterpret_cast<const char*>(&value), sizeof value); };
  // Cuts off an incomplete last frame: 20 bytes give 16, which is two frames.
  auto size = uint32_t(samples.size() / FrameSize * FrameSize);
  file += "RIFF";
  // The RIFF size counts what follows it: 4 bytes for "WAVE", 24 for the format chunk and 8 for
  // the data chunk's header, then the samples.
  add(36 + size);
  file += "WAVEfmt ";
  add(uint32_t{16});
  // Format 3 is floating point, with 2 channels. `add` writes as many bytes as the type has, so
  // these fields must stay 16 bits wide.
  for (uint16_t value : {3, 2}) add(value);
  add(Rate);
  add(Rate * FrameSize);
  for (uint16_t value : {8, 32}) add(value);
  file += "data";
  add(size);
  for (size_t at = 0; at < size; at += sizeof(float)) {
    float sample;
    // Copied rather than cast, since the bytes needn't be aligned for a float.
    std::memcpy(&sample, samples.data() + at, sizeof sample);
    add(sample * Scale);
  }
  return file;
}

}  // namespace

// ---- A file

DownloadAssetResult::DownloadAssetResult(std::string url_, std::string data, DownloadCacheType expireDuration)
    : url(std::move(url_)), _rawData(std::move(data)), _createTime(Now()), _expireDuration(expireDuration) {}

// An hour's file expires once 3600 seconds have passed. A kept file that is switched to `NoCache`
// (-1) counts as expired at once and goes with the next sweep.
bool DownloadAssetResult::isExpired() const {
  return _expireDuration != DownloadCacheType::CacheForever &&
         Now() - _createTime >= int32_t(_expireDuration);
}

void DownloadAssetResult::ResetTime() {
  _createTime = Now();
}

// The bytes are dropped only after a conversion succeeds. After a failed one they remain, so the
// same result can still be tried as a sound.
template <>
std::shared_ptr<Texture> DownloadAssetResult::TryGetAsset() {
  if (!_texture && !_rawData.empty()) _texture = Texture::FromPng(_rawData);
  if (_texture) _rawData.clear();
  return _texture;
}

template <>
std::shared_ptr<AudioClip> DownloadAssetResult::TryGetAsset() {
  if (!_audioClip && !_rawData.empty()) _audioClip = AudioClip::ReadResource(ToWav(_rawData), url);
  if (_audioClip) _rawData.clear();
  return _audioClip;
}

// ---- The queue

void DownloadController::Download(const std::string& url, DownloadCacheType cacheType,
                                  Listener completeHandler) {
  auto fresh = std::make_shared<AssetRequest>(AssetRequest{url, cacheType});
  fresh->handlers.Add(completeHandler);
  // The handler is called before `Download` returns, and the cached file keeps its own duration
  // whatever `cacheType` says.
  if (Result cached = _FindCached(url)) return _Complete(*fresh, cached);
  auto request = std::ranges::find(_loadingRequests, url, &AssetRequest::url);
  Request known = request != _loadingRequests.end()                ? *request
                  : _currentRequest && _currentRequest->url == url ? _currentRequest
                                                                   : nullptr;
  // An address that waits or is being fetched isn't fetched twice: the handler joins it. The
  // latest cache type wins for all, so a `NoCache` call that joins a `CacheDay` request means the
  // file isn't kept.
  if (known) {
    known->cacheType = cacheType;
    known->handlers.Add(completeHandler);
  } else if (IsWebAddress(url)) {
    _loadingRequests.push_back(fresh);
  } else {
    Watchdog::LogError("[Download Controller] Download Request Not Vaild: uri = " + url);
    _Complete(*fresh, nullptr);
  }
}

void DownloadController::OnUpdate() {
  if (Now() >= _nextCheckExpireTime) {
    _nextCheckExpireTime = Now() + CheckExpireInterval;
    ClearExpiredCache();
  }
  if (_currentRequest || _loadingRequests.empty()) return;
  _currentRequest = _loadingRequests.front();
  _loadingRequests.pop_front();
  _Send(_currentRequest);
}

// Each try has its own `BestRequest`, whose handlers hold the `AssetRequest` that owns it. That
// cycle lasts until `request->request` is reset.
void DownloadController::_Send(const Request& request) {
  ++request->tries;
  request->request = CV::BestRequest::Create();
  request->request->url = request->url;
  request->request->SetIsBackground(true);
  engine::Log::Info("Download: tryCount: " + std::to_string(request->tries) + ", url: " + request->url);
  request->request->onSuccess = {this, [this, request](const std::string& data) {
                                   // A server error can arrive as a success with a body; from
                                   // status 500 on it counts as a failed try.
                                   bool isError = request->request->respondStatus() >= FirstServerError;
                                   _OnRequestEnd(request, isError ? nullptr : &data);
                                 }};
  request->request->onFailed = {
      this, [this, request](CV::BestRequest::RequestStates) { _OnRequestEnd(request, nullptr); }};
  request->request->Send();
}

// `data` is null when the try failed. A good result is stored before the handlers hear of it, so
// one that asks for the address again is served from the cache.
void DownloadController::_OnRequestEnd(const Request& request, const std::string* data) {
  _currentRequest = nullptr;
  request->request = nullptr;
  if (data) {
    auto result = std::make_shared<DownloadAssetResult>(request->url, *data, request->cacheType);
    if (result->isCache()) _completedRequests.push_back(result);
    _Complete(*request, result);
  } else if (request->tries < MaxTries) {
    // Goes to the front, so its remaining tries come before other files. `OnUpdate` sends it
    // again; after the third failure the handlers get null.
    _loadingRequests.push_front(request);
  } else {
    _Complete(*request, nullptr);
  }
}

void DownloadController::_Complete(const AssetRequest& request, const Result& result) {
  request.handlers.Tell(&IDownloadListener::OnDownloadComplete, request.url, result);
}

// ---- What is kept

Result DownloadController::_FindCached(const std::string& url) const {
  auto found = std::ranges::find(_completedRequests, url, &DownloadAssetResult::url);
  return found == _completedRequests.end() ? nullptr : *found;
}

// The new duration counts from now: a file already kept for 50 minutes and set to `CacheHour`
// stays another full hour.
void DownloadController::SetExpireDuration(const std::string& url, DownloadCacheType cacheType) {
  if (Result result = _FindCached(url)) {
    result->SetExpireDuration(cacheType);
    result->ResetTime();
  }
}

void DownloadController::ResetExpireCounter(const std::string& url) {
  if (Result result = _FindCached(url)) result->ResetTime();
}

void DownloadController::ClearCache(const std::string& url) {
  // For an unknown address this looks for null, which is never stored, so nothing is removed.
  std::erase(_completedRequests, _FindCached(url));
}

void DownloadController::ClearExpiredCache() {
  std::erase_if(_completedRequests, [](const Result& result) { return result->isExpired(); });
}

void DownloadController::ClearCacheForce() {
  _loadingRequests.clear();
  _completedRequests.clear();
  // Its handlers hold the request that holds it.
  if (_currentRequest) std::exchange(_currentRequest->request, nullptr)->Cancel();
  _currentRequest = nullptr;
}
