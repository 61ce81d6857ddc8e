/*
 * Serves HTTPS on the loopback address: POSTs under "/api/" go to the `Api`, GETs are looked up in
 * the `Content`. The constructor already binds the port, so the address is known before `Start`
 * sets the handlers and runs the server in a thread of its own. Each request first takes the fault
 * that the settings ask for, and `_Send` applies it to the finished answer. Handlers run in
 * several threads at once; `_mutex` guards the setting "fault" and the flag that ends delays when
 * `Stop` is called.
 */
#include "core/Front.h"

#include <httplib.h>
#include <openssl/pem.h>

#include <iostream>
#include <sstream>

namespace services {
namespace {

constexpr size_t threads = 32;  // a connection that is kept open holds one
// 16 MiB, or 16777216 bytes, for the body of one request.
constexpr size_t payloadLimit = 16 << 20;

// `read` is one of OpenSSL's PEM functions, and its result belongs to the caller. It is null if
// the text holds no such object.
template <class Read>
auto ReadPem(const std::string& pem, Read read) {
  // The buffer only refers to the text, which therefore has to stay until BIO_free.
  BIO* memory = BIO_new_mem_buf(pem.data(), static_cast<int>(pem.size()));
  auto* object = read(memory, nullptr, nullptr, nullptr);
  BIO_free(memory);
  return object;
}

// The parameters of an address in their order.
Json ReadQuery(const httplib::Request& request) {
  // The library keeps parameters sorted by name, so their order is taken from the raw address and
  // only the decoded values from the library. "a=1&b=2&a=3" gives a = 1, then b = 2: a repeated
  // name keeps its first place and first value.
  Json query = Json::object();
  const auto mark = request.target.find('?');
  if (mark == std::string::npos) return query;
  std::istringstream pairs(request.target.substr(mark + 1));
  for (std::string pair; std::getline(pairs, pair, '&');) {
    const std::string name = pair.substr(0, pair.find('='));
    query[name] = request.get_param_value(name);
  }
  return query;
}

}  // namespace

Front::Front(const Identity& identity, Settings& settings, int port) : _settings(settings) {
  X509* certificate = ReadPem(identity.certificate, PEM_read_bio_X509);
  EVP_PKEY* key = ReadPem(identity.certificateKey, PEM_read_bio_PrivateKey);
  _server = std::make_unique<httplib::SSLServer>(certificate, key);
  // The server's TLS context holds references of its own, so these two are given back.
  X509_free(certificate);
  EVP_PKEY_free(key);
  _server->new_task_queue = [] { return new httplib::ThreadPool(threads); };
  _server->set_payload_max_length(payloadLimit);
  _server->set_tcp_nodelay(true);
  if (port == 0) {
    // Gives the port that the system chose, or -1, which the other branch uses for failure as
    // well.
    port = _server->bind_to_any_port("127.0.0.1");
  } else if (!_server->bind_to_port("127.0.0.1", port)) {
    port = -1;
  }
  if (port < 0) throw std::runtime_error("the port is taken");
  _address = "https://127.0.0.1:" + std::to_string(port);
}

// Defined here because the header only declares `httplib::SSLServer`, and destroying the pointer
// needs the whole type.
Front::~Front() = default;

// The handlers keep references to `api` and `content`, so both have to outlive the server's
// thread, that is, until `Stop` has returned.
void Front::Start(Api& api, Content& content) {
  _server->Post("/api/(.+)", [&](const httplib::Request& request, httplib::Response& response,
                                 const httplib::ContentReader& read) {
    std::string body;
    // The body arrives in pieces; true asks for the next one.
    read([&](const char* data, size_t size) {
      body.append(data, size);
      return true;
    });
    const std::string path = request.matches[1];
    // Taken once for each request, before it is answered, because the `Api` is given the fault
    // too.
    const Fault fault = _TakeFault(path);
    _Send(response, 200, "text/plain", api.Answer(path, body, ReadQuery(request), fault), fault);
  });
  // Matches every GET, so an unknown path gets its 404 here, which faults can spoil like any other
  // answer.
  _server->Get(".*", [&](const httplib::Request& request, httplib::Response& response) {
    const auto file = content.Find(request.path);
    const Fault fault = _TakeFault(request.path);
    if (file) return _Send(response, 200, file->type, file->bytes, fault);
    _Send(response, 404, "text/html", "<!DOCTYPE html><title>404</title>", fault);
  });
  _thread = std::thread([this] { _server->listen_after_bind(); });
  while (!_server->is_running()) std::this_thread::yield();  // until then it can't be stopped
}

// Needed after `Start` and before destruction, since destroying a thread that wasn't joined ends
// the process. The flag is set first so that handlers in a "wait" return at once; otherwise
// joining would last as long as their delays.
void Front::Stop() {
  {
    const std::lock_guard lock(_mutex);
    _stopped = true;
  }
  _stopping.notify_all();
  _server->stop();
  _thread.join();
}

// The setting "fault" reads "KIND[:VALUE] [PATH [TIMES]]".
Fault Front::_TakeFault(const std::string& path) {
  // Reading the setting and counting it down must be one step, or two requests at once could use
  // up the same turn.
  const std::lock_guard lock(_mutex);
  std::istringstream words(_settings.Text("fault"));
  std::string kind;
  std::string part;
  int times = 0;
  words >> kind >> part >> times;
  // An absent PATH is empty and found in every path; otherwise any part of the path will do.
  if (kind.empty() || path.find(part) == std::string::npos) return {};
  // With "wait:500 user/login 2", the first login leaves "wait:500 user/login 1" and the second an
  // empty setting. Without TIMES the count is 0 and the fault stays.
  if (times > 0) {
    _settings.Set("fault", times == 1 ? "" : kind + " " + part + " " + std::to_string(times - 1));
  }
  const auto colon = kind.find(':');
  return {kind.substr(0, colon), colon == std::string::npos ? "" : kind.substr(colon + 1)};
}

void Front::_Send(httplib::Response& response, int status, const std::string& type, std::string bytes,
                  const Fault& fault) {
  // 0 if no value was given: "cut" then leaves nothing, and "damage" hits the first byte.
  const size_t value = std::atoi(fault.value.c_str());
  if (fault.kind == "wait") {
    std::unique_lock lock(_mutex);
    // The lock is released while waiting, so other requests go on, though this one keeps its
    // thread.
    _stopping.wait_for(lock, std::chrono::milliseconds(value), [&] { return _stopped; });
  }
  if (fault.kind == "cut") bytes.resize(std::min(bytes.size(), value));
  // Flips the lowest bit of one byte. "damage:10" on 4 bytes changes the one at index 2, since 10
  // % 4 = 2.
  if (fault.kind == "damage" && !bytes.empty()) bytes[value % bytes.size()] ^= 1;
  if (fault.kind == "page") {
    status = 500;
    bytes = "<!DOCTYPE html><title>500</title>";
  }
  response.status = status;
  if (fault.kind == "drop") {
    // Announces a body and then refuses to deliver it, so the connection breaks off. At least one
    // byte is announced, or an empty answer would have nothing to withhold.
    response.set_content_provider(std::max<size_t>(1, bytes.size()), type,
                                  [](size_t, size_t, httplib::DataSink&) { return false; });
  } else {
    response.set_content(bytes, type);
  }
}

}  // namespace services
