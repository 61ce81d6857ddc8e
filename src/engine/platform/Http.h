#pragma once

#include <any>
#include <cstdint>
#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/objects/Action.h"

// Requests over HTTP and HTTPS. They never hold up the frame: another thread sends them, and the answers come
// with the frame's arrivals.
namespace engine::Http {

struct Request {
  std::string url;
  // Either of them makes it a POST. The body wins.
  std::vector<std::pair<std::string, std::string>> form;
  std::optional<std::string> body;
  double connectTimeout = 0, timeout = 0;  // in seconds; 0 for none
  size_t limit = size_t{256} << 20;        // of the reply, in bytes
  // Begins only when the earlier ones of this kind have ended, so that the last reply tells the latest state.
  bool inOrder = false;
  // Pure work on the reply's body, done before the answer on the other thread.
  std::function<std::any(const std::string& body)> prepare;
};

struct Reply {
  enum Result {
    Finished,  // with any HTTP status
    Failed,
    Aborted,  // the reply exceeded the limit
    TimedOut
  };
  Result result = Failed;
  int status = 0;
  std::string body;
  std::any prepared;  // what `prepare` gave
  std::string error;
};

using Id = uint64_t;  // never 0

// `answer` is called once, in a later frame.
Id Send(Request request, Action<Reply&> answer);
// Its answer won't come.
void Cancel(Id id);

// Waits until every awaited reply is there, so that a test's clock doesn't run on meanwhile. False if that
// takes longer.
bool Wait(double seconds);
// A slow network, by the replaceable clock: answers to further requests whose address contains `part` come no
// sooner than this after them. A request that waits for less time runs out.
void SetDelay(double seconds, std::string part = "");
// Whether any answer is still to come.
bool IsBusy();

// The file of the authority that is trusted beside the system's; empty without one.
std::string AuthorityFile();

// As a part of an address, such as a value in its query: letters, digits and the `kept` characters stay.
std::string EncodeUrl(std::string_view text, std::string_view kept = "-._~");

}  // namespace engine::Http
