/*
 * Carries one request through its states. `Send` puts it at Start and hands it to the network at
 * once or, with a waiting time, from a later `Update`. The network then calls
 * `OnDownloadValuesCompleted`, which fixes the final state and runs one of the two result actions.
 * `Retry` goes round again with the same parameters, while `Cancel` and `Reset` lead back to Init.
 * `MRequestController` hears of each start and each end.
 */
#include "server/BestRequest.h"

#include <algorithm>

#include "engine/objects/EnumNames.h"
#include "foundation/system/Debug.h"
#include "server/MRequestController.h"

namespace CV {

std::optional<std::string> BestRequest::GetParam(const std::string& key) const {
  return _getParams.ContainsKey(key) ? _getParams.Item(key) : GetPostParam(key);
}
std::optional<std::string> BestRequest::GetPostParam(const std::string& key) const {
  return _postParams.ContainsKey(key) ? std::optional(_postParams.Item(key)) : std::nullopt;
}

std::string BestRequest::requestUrl() const {
  return url + _Query({&_getParams});
}
std::string BestRequest::debugUrl() const {
  return url + _Query({&_getParams, &_postParams});
}
// Where a name stands in several tables, the first one wins: with uid=5 in the query and uid=6 in
// the form, `debugUrl` shows uid=5. Only values are encoded, so names must fit an address as they
// are.
std::string BestRequest::_Query(std::initializer_list<const Parameters*> tables) {
  Parameters all;
  for (const Parameters* table : tables)
    for (const auto& [key, value] : *table)
      if (!all.ContainsKey(key)) all.Item(key, value);
  std::string query;
  for (const auto& [key, value] : all)
    query += (query.empty() ? "?" : "&") + *key.Get<std::string>() + "=" + engine::Http::EncodeUrl(value);
  return query;
}
std::string BestRequest::debugParams() const {
  std::string lines;
  for (const auto& [key, value] : _postParams) lines += *key.Get<std::string>() + " = " + value + "\r\n";
  return lines;
}

BestRequest::Ptr BestRequest::Send() {
  _state = RequestStates::Start;
  MRequestController::GetInstance()->OnSend(shared_from_this());
  // With a waiting time of 0 this holds at once, as 0 >= 0. With 3 and frames of one second, the
  // third `Update` sends.
  if (CanSend()) _SendRequest();
  return shared_from_this();
}

void BestRequest::Update(double dt) {
  if (_state != RequestStates::Start) return;
  _elapsedTime += dt;
  if (CanSend()) _SendRequest();
}

void BestRequest::_SendRequest() {
  engine::Http::Request request;
  request.url = requestUrl();
  for (const auto& [key, value] : _postParams) request.form.emplace_back(*key.Get<std::string>(), value);
  request.body = _postRawData;
  request.connectTimeout = std::max(0.0, _connectionTimeoutDuration);
  request.timeout = std::max(0.0, _timeoutDuration);
  request.prepare = prepare;
  request.inOrder = question != nullptr;  // reports needn't hold up the player
  // The completion has to come after this call returns, because the id and the Connecting state
  // are set from here on.
  _httpClient = engine::Http::Send(std::move(request), {this, &BestRequest::OnDownloadValuesCompleted});
  _state = RequestStates::Connecting;
  onSendRequestCompleted(*this);
}

void BestRequest::OnDownloadValuesCompleted(engine::Http::Reply& reply) {
  using Result = engine::Http::Reply::Result;
  _state = reply.result == Result::Finished   ? RequestStates::Finished
           : reply.result == Result::TimedOut ? RequestStates::TimeOut
           : reply.result == Result::Aborted  ? RequestStates::Aborted
                                              : RequestStates::Error;
  Debug::Log("DownloadValuesCompleted (" + EnumName(_state) + ")");
  // It has ended before the actions run: they may fail, or send it again.
  Ptr keep = shared_from_this();
  _httpClient = 0;
  MRequestController::GetInstance()->OnRequestCompleted(keep);
  if (_state != RequestStates::Finished) {
    Debug::LogError("Request Error " + reply.error);
    onFailed(_state);
    return;
  }
  _respondStatus = reply.status;
  _respondBytes = std::move(reply.body);
  _respondPrepared = std::move(reply.prepared);
  // The receiver gets the member itself, which `Retry` and `Reset` empty; whoever needs the text
  // longer copies it.
  onSuccess(_respondBytes);
}

void BestRequest::Retry() {
  if (_state == RequestStates::Start || _state == RequestStates::Connecting) return;
  _elapsedTime = 0;
  _respondBytes.clear();
  _respondPrepared.reset();
  // Counted before `onRetry`, which may send the number along: the first retry carries 1.
  ++_retryCount;
  onRetry(*this);
  Send();
}

void BestRequest::Cancel() {
  MRequestController::GetInstance()->OnRequestCompleted(shared_from_this());
  engine::Http::Cancel(_httpClient);
  _httpClient = 0;
  // Init also drops a delayed start, since `Update` acts in Start alone.
  _state = RequestStates::Init;
}

void BestRequest::Reset() {
  Cancel();
  url = api = creationTime = {};
  _getParams.Clear();
  _postParams.Clear();
  _postRawData.reset();
  _respondStatus = 0;
  _respondBytes.clear();
  _respondPrepared.reset();
  _elapsedTime = _waitingTime = 0;
  _timeoutDuration = 60;
  _connectionTimeoutDuration = 20;
}

}  // namespace CV
