#pragma once

#include <any>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "engine/platform/Http.h"
#include "foundation/containers/MHashtable.h"

class ServerQuestion;

namespace CV {

// One HTTP exchange of the game: from its creation over an optional delay to its end, and on through any
// number of retries. `onSuccess` or `onFailed` hears of each attempt that ends; of a cancelled one neither.
class BestRequest : public engine::Owner, public std::enable_shared_from_this<BestRequest> {
 public:
  enum class RequestStates : int32_t {
    Init = 0,
    Start = 1,  // waits for its delayed start
    Connecting = 2,
    Finished = 3,
    Error = 4,
    Aborted = 5,  // the reply was larger than any that the game can get
    TimeOut = 6
  };
  using Ptr = std::shared_ptr<BestRequest>;
  using Parameters = MHashtable<std::string>;

  static Ptr Create() { return Ptr(new BestRequest); }
  virtual ~BestRequest() = default;

  std::string url;           // without query
  std::string api;           // the endpoint, for logs; empty for plain downloads
  std::string creationTime;  // server seconds; a reply proves itself by them

  engine::Action<const std::string&> onSuccess;  // the reply's body, whatever its HTTP status
  engine::Action<RequestStates> onFailed;
  engine::Action<BestRequest&> onSendRequestCompleted;  // after each hand-over to the network
  engine::Action<BestRequest&> onRetry;                 // before each new attempt
  // Pure work on the reply's body, done beside the frame. `onSuccess` finds its result in `respondPrepared`.
  std::function<std::any(const std::string& body)> prepare;
  // Of the game server's layer: who waits for it, and how many replies have reached the sender.
  std::shared_ptr<ServerQuestion> question;
  int32_t answers = 0;

  Ptr SetIsBackground(bool isBackground) { return _Set(&_isBackground, isBackground); }
  // The reply check then takes a refusal for an error, which it shows by itself.
  Ptr SetAutoRetry(bool autoRetry) { return _Set(&_autoRetry, autoRetry); }
  // Of the whole exchange, and of its first step; 0 for none.
  Ptr SetTimeoutDuration(int32_t seconds) { return _Set(&_timeoutDuration, seconds); }
  Ptr SetConnectionTimeoutDuration(int32_t seconds) { return _Set(&_connectionTimeoutDuration, seconds); }
  // Between `Send` and the real sending.
  Ptr SetWaitingTime(int32_t seconds) { return _Set(&_waitingTime, seconds); }

  void AddGetParam(const std::string& key, std::string value) { _getParams.Item(key, std::move(value)); }
  void AddPostParam(const std::string& key, std::string value) { _postParams.Item(key, std::move(value)); }
  void AddPostRawData(std::string bytes) { _postRawData = std::move(bytes); }  // instead of a form
  // From the query, else from the form. None without it.
  std::optional<std::string> GetParam(const std::string& key) const;
  std::optional<std::string> GetPostParam(const std::string& key) const;

  std::string requestUrl() const;   // with the query
  std::string debugUrl() const;     // with the form's fields, too
  std::string debugParams() const;  // the form's fields, one a line

  virtual Ptr Send();
  // Sends the same again, also after a success. Nothing happens while it is under way.
  void Retry();
  void Cancel();
  // Back to an empty request.
  void Reset();
  bool CanSend() const { return _state == RequestStates::Start && _elapsedTime >= _waitingTime; }
  void Update(double dt);

  RequestStates state() const { return _state; }
  double connectionTimeoutDuration() const { return _connectionTimeoutDuration; }
  double waitingTime() const { return _waitingTime; }
  int respondStatus() const { return _respondStatus; }  // that of HTTP
  const std::string& respondBytes() const { return _respondBytes; }
  const std::any& respondPrepared() const { return _respondPrepared; }
  bool autoRetry() const { return _autoRetry; }
  int32_t retryCount() const { return _retryCount; }
  bool isBackground() const { return _isBackground; }

 protected:
  BestRequest() = default;

 private:
  template <class Field, class Value>
  Ptr _Set(Field* field, Value value) {
    *field = value;
    return shared_from_this();
  }
  static std::string _Query(std::initializer_list<const Parameters*> tables);
  void _SendRequest();
  void OnDownloadValuesCompleted(engine::Http::Reply& reply);

  double _elapsedTime = 0, _waitingTime = 0;
  double _timeoutDuration = 60, _connectionTimeoutDuration = 20;
  int _respondStatus = 0;
  std::string _respondBytes;
  std::any _respondPrepared;
  bool _autoRetry = false, _isBackground = false;
  int32_t _retryCount = 0;
  engine::Http::Id _httpClient = 0;  // of the present attempt, while it is under way
  Parameters _postParams, _getParams;
  std::optional<std::string> _postRawData;
  RequestStates _state = RequestStates::Init;
};

}  // namespace CV
