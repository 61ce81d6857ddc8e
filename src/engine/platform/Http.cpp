/*
 * Runs HTTP requests on one thread of its own, which drives the transfers through a curl multi
 * handle. Send notes the answer on the main thread and queues the transfer as an order; the thread
 * takes the orders, lets curl work and stores the finished replies. A step in the frame's arrivals
 * then matches replies with the answers still awaited and calls them. Orders, replies and the stop
 * flag cross between the threads under one lock, while the answers belong to the main thread
 * alone.
 */
#include "engine/platform/Http.h"

#include <curl/curl.h>

#include <algorithm>
#include <chrono>
#include <condition_variable>
#include <map>
#include <memory>
#include <mutex>
#include <thread>
#include <utility>

#include "engine/objects/Global.h"
#include "engine/platform/Settings.h"
#include "engine/scene/Engine.h"
#include "engine/scene/Time.h"

namespace engine::Http {

namespace {

const Setting authority(
    "certificate-authority", "",
    "a PEM file with the only authority whose servers are trusted, in place of the system's");

// Names and values are encoded apart, so that their own separators can't split the form: a = "1 2"
// and b = "x&y" give a=1%202&b=x%26y.
std::string EncodeForm(const std::vector<std::pair<std::string, std::string>>& form) {
  std::string text;
  for (const auto& [name, value] : form)
    text += (text.empty() ? "" : "&") + EncodeUrl(name) + "=" + EncodeUrl(value);
  return text;
}

// One exchange in the hands of curl.
class Transfer {
 public:
  // Curl keeps the addresses of this object, its error buffer and the body without copying what
  // they point to. So a Transfer must stay where it was made, behind its unique_ptr.
  Transfer(Request request, const std::string& authorityFile)
      : _request(std::move(request)), _curl(curl_easy_init()) {
    _Set(CURLOPT_PRIVATE, this);
    _Set(CURLOPT_ERRORBUFFER, _error);
    _Set(CURLOPT_URL, _request.url.c_str());
    _Set(CURLOPT_PROTOCOLS_STR, "http,https");
    _Set(CURLOPT_REDIR_PROTOCOLS_STR, "http,https");
    _Set(CURLOPT_FOLLOWLOCATION, 1L);
    _Set(CURLOPT_MAXREDIRS, 10L);
    // Curl may otherwise use signals for its timeouts, and those concern the whole process rather
    // than this thread.
    _Set(CURLOPT_NOSIGNAL, 1L);
    _Set(CURLOPT_QUICK_EXIT, 1L);
    _Set(CURLOPT_CONNECTTIMEOUT_MS, static_cast<long>(_request.connectTimeout * 1000));
    _Set(CURLOPT_TIMEOUT_MS, static_cast<long>(_request.timeout * 1000));
    _Set(CURLOPT_WRITEFUNCTION, &_Receive);
    _Set(CURLOPT_WRITEDATA, this);
    if (!authorityFile.empty()) {
      _Set(CURLOPT_CAINFO, authorityFile.c_str());
      // Curl looks in a folder of authorities as well as in the file, so the folder is cleared for
      // the file to stand alone.
      _Set<const char*>(CURLOPT_CAPATH, nullptr);
    }
    // No proxy reaches this machine's own services.
    if (_request.url.find("://127.0.0.1") != std::string::npos) _Set(CURLOPT_PROXY, "");
    if (!_request.body && _request.form.empty()) return;
    const char* type = _request.body ? "Content-Type: application/octet-stream"
                                     : "Content-Type: application/x-www-form-urlencoded";
    // The encoded form moves into the request's body, which lives as long as the transfer; a local
    // string would be gone before curl sends it.
    if (!_request.body) _request.body = EncodeForm(_request.form);
    // Without a size curl would measure the body up to its first zero byte.
    _Set(CURLOPT_POSTFIELDSIZE_LARGE, static_cast<curl_off_t>(_request.body->size()));
    _Set(CURLOPT_POSTFIELDS, _request.body->data());
    _headers = curl_slist_append(_headers, type);
    _headers = curl_slist_append(_headers, "Expect:");  // don't ask before sending much
    _Set(CURLOPT_HTTPHEADER, _headers);
  }
  // The handle refers to the header list, so it goes first.
  ~Transfer() {
    curl_easy_cleanup(_curl);
    curl_slist_free_all(_headers);
  }
  Transfer(const Transfer&) = delete;
  Transfer& operator=(const Transfer&) = delete;

  CURL* Handle() const { return _curl; }
  bool IsInOrder() const { return _request.inOrder; }
  // The thread calls this on each round for transfers that may begin, but a handle may join the
  // multi handle only once.
  void BeginIn(CURLM* multi) {
    if (!std::exchange(_hasBegun, true)) curl_multi_add_handle(multi, _curl);
  }

  // Called once, on the client's thread, since it moves the reply out. An HTTP status such as 404
  // still counts as Finished; an exception from `prepare` turns a complete reply into a Failed one
  // that keeps its status and body.
  Reply Finish(CURLcode code) {
    long status = 0;
    curl_easy_getinfo(_curl, CURLINFO_RESPONSE_CODE, &status);
    _reply.status = static_cast<int>(status);
    _reply.result = code == CURLE_OK                   ? Reply::Finished
                    : code == CURLE_OPERATION_TIMEDOUT ? Reply::TimedOut
                    : code == CURLE_WRITE_ERROR        ? Reply::Aborted
                                                       : Reply::Failed;
    if (code != CURLE_OK) _reply.error = *_error ? _error : curl_easy_strerror(code);
    if (code == CURLE_OK && _request.prepare) {
      try {
        _reply.prepared = _request.prepare(_reply.body);
      } catch (const std::exception& error) {
        _reply.result = Reply::Failed;
        _reply.error = error.what();
      }
    }
    return std::move(_reply);
  }

 private:
  template <class Value>
  void _Set(CURLoption option, Value value) {
    curl_easy_setopt(_curl, option, value);
  }
  // Taking fewer bytes than offered makes curl stop with a write error, which Finish reports as
  // Aborted. With a limit of 10 and 8 bytes received, 2 more still fit, but 3 more end the
  // transfer.
  static size_t _Receive(const char* bytes, size_t, size_t count, void* self) {
    auto* transfer = static_cast<Transfer*>(self);
    if (transfer->_reply.body.size() + count > transfer->_request.limit) return 0;
    transfer->_reply.body.append(bytes, count);
    return count;
  }

  Request _request;
  Reply _reply;
  CURL* _curl;
  bool _hasBegun = false;
  curl_slist* _headers = nullptr;
  char _error[CURL_ERROR_SIZE] = "";
};

class Client {
 public:
  Client() {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    _multi = curl_multi_init();
    _thread = std::thread([this] { _Run(); });
  }
  // The thread uses the multi handle until it has ended its transfers, so it is joined before the
  // cleanup.
  ~Client() {
    _Order([this] { _stopping = true; });
    _thread.join();
    curl_multi_cleanup(_multi);
  }

  // The delay is fixed here, so a later SetDelay doesn't touch requests under way. With a delay of
  // 8 and a timeout of 5 seconds, the answer is due after 5 and becomes TimedOut; with a delay of
  // 3 it gets the real reply, no sooner than after 3. A timeout of 0 is never late.
  Id Send(Request request, Action<Reply&> answer) {
    Id id = ++_lastId;
    const double delay = request.url.find(_delayedPart) != std::string::npos ? _delay : 0;
    const bool isLate = request.timeout > 0 && delay > request.timeout;
    _answers[id] = {std::move(answer), Time::RealNow() + (isLate ? request.timeout : delay), isLate};
    auto transfer = std::make_unique<Transfer>(std::move(request), authority.Get());
    _Order([&] { _orders.emplace_back(id, std::move(transfer)); });
    return id;
  }
  // Erasing the answer already silences it, even if its reply is there; the order with a null
  // transfer only ends the work on the thread.
  void Cancel(Id id) {
    if (_answers.erase(id)) _Order([&] { _orders.emplace_back(id, nullptr); });
  }
  // Replies count once they have arrived, even if a delay still holds them back. Those in `_due`
  // count too, because an answer may call this while Deliver is handing out the rest.
  bool Wait(double seconds) {
    if (_answers.empty()) return true;
    std::unique_lock hold(_lock);
    return _arrived.wait_for(hold, std::chrono::duration<double>(seconds), [this] {
      return std::ranges::all_of(_answers, [this](const auto& answer) {
        return _replies.contains(answer.first) || _due.contains(answer.first);
      });
    });
  }
  void SetDelay(double seconds, std::string part) {
    _delay = seconds;
    _delayedPart = std::move(part);
  }
  bool IsBusy() const { return !_answers.empty(); }
  // In the order of the requests.
  void Deliver() {
    _due = _TakeDueReplies();
    for (auto& [id, reply] : _due) {
      // Taking the answer out before the call lets it send or cancel other requests, and it no
      // longer counts as awaited itself. If an earlier answer cancelled this one, nothing is found
      // and the reply is dropped.
      auto answer = _answers.extract(id);
      if (answer.empty()) continue;
      if (answer.mapped().isLate)
        reply = {.result = Reply::TimedOut, .error = "so slow a reply isn't waited for"};
      try {
        answer.mapped().action(reply);
      } catch (...) {
        ReportError(answer.mapped().action.GetOwner());
      }
    }
    _due.clear();
  }

 private:
  struct Answer {
    Action<Reply&> action;
    double due;
    bool isLate;  // by the test's clock
  };

  // Leaves replies whose delay hasn't passed for a later frame. Replies without an answer were
  // cancelled; they are taken along too, or they would stay here for good.
  std::map<Id, Reply> _TakeDueReplies() {
    std::map<Id, Reply> due;
    std::scoped_lock hold(_lock);
    for (auto reply = _replies.begin(); reply != _replies.end();) {
      auto answer = _answers.find(reply->first);
      if (answer != _answers.end() && answer->second.due > Time::RealNow())
        ++reply;
      else
        due.insert(_replies.extract(reply++));
    }
    return due;
  }

  // Curl remembers a wakeup that comes before the thread sleeps, so an order given between its
  // look at the queue and its poll isn't missed.
  template <class Change>
  void _Order(Change change) {
    {
      std::scoped_lock hold(_lock);
      change();
    }
    curl_multi_wakeup(_multi);
  }

  void _Run() {
    std::map<Id, std::unique_ptr<Transfer>> transfers;
    // The handle has to leave the multi handle before the Transfer's destructor cleans it up.
    auto end = [&](auto transfer) {
      curl_multi_remove_handle(_multi, transfer->second->Handle());
      transfers.erase(transfer);
    };
    while (true) {
      std::vector<std::pair<Id, std::unique_ptr<Transfer>>> orders;
      {
        std::scoped_lock hold(_lock);
        if (_stopping) break;
        // Swapped out, so that the lock isn't held while curl works and the main thread can go on
        // giving orders.
        orders.swap(_orders);
      }
      for (auto& [id, transfer] : orders) {
        if (transfer)
          transfers[id] = std::move(transfer);
        else if (auto cancelled = transfers.find(id); cancelled != transfers.end())
          end(cancelled);
      }
      // The map is sorted by id, so the oldest transfer in order comes first and the later ones
      // wait. With 3 and 5 in order and 4 not, 3 and 4 begin now, and 5 once 3 is erased.
      bool isFirstInOrder = true;
      for (const auto& [id, transfer] : transfers)
        if (!transfer->IsInOrder() || std::exchange(isFirstInOrder, false)) transfer->BeginIn(_multi);
      int running = 0;
      bool hasEnded = false;
      curl_multi_perform(_multi, &running);
      while (CURLMsg* message = curl_multi_info_read(_multi, &running)) {
        auto done = std::find_if(transfers.begin(), transfers.end(), [&](const auto& transfer) {
          return transfer.second->Handle() == message->easy_handle;
        });
        // The message is read before `end`, since removing the handle makes it invalid.
        Reply reply = done->second->Finish(message->data.result);
        {
          std::scoped_lock hold(_lock);
          _replies.emplace(done->first, std::move(reply));
        }
        _arrived.notify_all();
        end(done);
        hasEnded = true;
      }
      // After an ending the loop goes round at once, as the next transfer in order may now begin.
      // Otherwise it sleeps up to an hour, unless traffic, one of curl's timeouts or a wakeup
      // comes first.
      if (!hasEnded) curl_multi_poll(_multi, nullptr, 0, 3'600'000, nullptr);
    }
    while (!transfers.empty()) end(transfers.begin());
  }

  // Of the main thread.
  Id _lastId = 0;
  std::map<Id, Answer> _answers;
  std::map<Id, Reply> _due;  // while they are delivered
  double _delay = 0;
  std::string _delayedPart;

  std::mutex _lock;
  std::condition_variable _arrived;
  std::vector<std::pair<Id, std::unique_ptr<Transfer>>> _orders;  // to begin, or to end without a transfer
  std::map<Id, Reply> _replies;
  bool _stopping = false;

  CURLM* _multi = nullptr;
  std::thread _thread;
};
Global<Client> client;

FrameStep deliver(Phase::Arrivals, [] {
  if (client.Exists()) client->Deliver();
});

}  // namespace

Id Send(Request request, Action<Reply&> answer) {
  return client->Send(std::move(request), std::move(answer));
}
void Cancel(Id id) {
  if (client.Exists()) client->Cancel(id);
}
bool Wait(double seconds) {
  return !client.Exists() || client->Wait(seconds);
}
void SetDelay(double seconds, std::string part) {
  client->SetDelay(seconds, std::move(part));
}
bool IsBusy() {
  return client.Exists() && client->IsBusy();
}

std::string AuthorityFile() {
  return authority.Get();
}

// Works byte by byte, so a character of several bytes becomes several groups: a space gives %20,
// and the UTF-8 bytes C3 A9 give %C3%A9.
std::string EncodeUrl(std::string_view text, std::string_view kept) {
  constexpr char Digits[] = "0123456789ABCDEF";
  std::string encoded;
  for (char c : text) {
    // A plain char may be negative, and its shifted value would then index before the digits.
    auto byte = static_cast<unsigned char>(c);
    bool isPlain = (c >= '0' && c <= '9') || (c >= 'A' && c <= 'Z') || (c >= 'a' && c <= 'z');
    if (isPlain || kept.find(c) != std::string_view::npos)
      encoded += c;
    else
      encoded += {'%', Digits[byte >> 4], Digits[byte & 15]};
  }
  return encoded;
}

}  // namespace engine::Http
