#include "network/Front.h"

#include <httplib.h>

#include <future>
#include <list>
#include <sstream>

#include "core/Call.h"

namespace services {
namespace {

constexpr size_t connectionLimit = 400;  // on each port
constexpr size_t payloadLimit = 16 << 20;
constexpr time_t patience = 60;  // seconds in the middle of a request, as long as the game waits

// The parameters of an address in their order.
Fields ReadQuery(const httplib::Request& request) {
  Fields query;
  const auto mark = request.target.find('?');
  if (mark == std::string::npos) return query;
  for (const std::string& pair : Split(request.target.substr(mark + 1), '&')) {
    const std::string name = pair.substr(0, pair.find('='));
    query.Add(name, request.get_param_value(name));
  }
  return query;
}

std::optional<Content::File> WritePage(World& world, const httplib::Request& request) {
  std::string html;
  for (const Feature& feature : Features()) {
    for (const Page& page : feature.pages) {
      if (request.path != page.path) continue;
      world.Run([&](Call& call) {
        call.parameters = ReadQuery(request);
        html = page.write(call);
      });
    }
  }
  if (html.empty()) return std::nullopt;
  return Content::File{"text/html; charset=utf-8", std::move(html)};
}

// A connection holds its thread also while it is idle, so each gets its own.
class ConnectionThreads : public httplib::TaskQueue {
 public:
  void enqueue(std::function<void()> serve) override {
    _running.remove_if([](const std::future<void>& connection) {
      return connection.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
    });
    if (_running.size() >= connectionLimit) _running.pop_front();  // waits for the oldest
    _running.push_back(std::async(std::launch::async, std::move(serve)));
  }
  void shutdown() override { _running.clear(); }

 private:
  std::list<std::future<void>> _running;
};

// Returns the port.
int Bind(httplib::Server& server, const std::string& host, int port) {
  server.new_task_queue = [] { return new ConnectionThreads; };
  server.set_payload_max_length(payloadLimit);
  server.set_tcp_nodelay(true);
  server.set_read_timeout(patience);
  server.set_write_timeout(patience);
  const auto listener = std::make_shared<socket_t>();
  server.set_socket_options([listener](socket_t socket) {
    const int yes = 1;
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    *listener = socket;
  });
  const int bound = port == 0 ? server.bind_to_any_port(host) : server.bind_to_port(host, port) ? port : -1;
  if (bound < 0) throw std::runtime_error("the port " + std::to_string(port) + " is taken, so name another");
  listen(*listener, SOMAXCONN);  // the library lets only five connections wait
  return bound;
}

}  // namespace

Front::Front(const std::string& host, const Identity& identity, Settings& settings, int port)
    : _host(host), _settings(settings), _pagesServer(std::make_unique<httplib::Server>()) {
  _server = std::make_unique<httplib::SSLServer>([&](SSL_CTX& tls) {
    UseIdentity(&tls, identity);
    return true;
  });
  _port = Bind(*_server, host, port);
  _pagesPort = Bind(*_pagesServer, host, 0);
}

Front::~Front() = default;

void Front::Start(Api& api, World& world) {
  _server->Post("/api/(.+)", [&](const httplib::Request& request, httplib::Response& response,
                                 const httplib::ContentReader& read) {
    std::string body;
    read([&](const char* data, size_t size) {
      body.append(data, size);
      return body.size() <= payloadLimit;
    });
    const std::string path = request.matches[1];
    const Fault fault = _TakeFault(path);
    _Send(response, 200, "text/plain", api.Answer(path, body, ReadQuery(request), fault), fault);
  });
  _server->Get(".*", [&](const httplib::Request& request, httplib::Response& response) {
    auto page = WritePage(world, request);
    _SendFile(response, request.path, page ? page : world.content.Find(request.path));
  });
  _pagesServer->Get(".*", [&](const httplib::Request& request, httplib::Response& response) {
    auto page = WritePage(world, request);
    _SendFile(response, request.path, page ? page : world.content.FindPage(request.path));
  });
  for (httplib::Server* server : {_server.get(), _pagesServer.get()}) {
    std::thread([server] { server->listen_after_bind(); }).detach();
  }
}

void Front::_SendFile(httplib::Response& response, const std::string& path,
                      std::optional<Content::File> file) {
  const Fault fault = _TakeFault(path);
  if (file) return _Send(response, 200, file->type, std::move(file->bytes), fault);
  _Send(response, 404, "text/html", "<!DOCTYPE html><title>404</title>", fault);
}

// The setting "fault" reads "KIND[:VALUE] [PATH [TIMES]]".
Fault Front::_TakeFault(const std::string& path) {
  const std::lock_guard lock(_mutex);
  std::istringstream words(_settings.Text("fault"));
  std::string kind;
  std::string part;
  int times = 0;
  words >> kind >> part >> times;
  if (kind.empty() || path.find(part) == std::string::npos) return {};
  if (times > 0) {
    _settings.Set("fault", times == 1 ? "" : kind + " " + part + " " + std::to_string(times - 1));
  }
  const auto colon = kind.find(':');
  const Fault fault{kind.substr(0, colon), colon == std::string::npos ? "" : kind.substr(colon + 1)};
  return fault.kind == "moody" ? _DrawFault(fault.value) : fault;
}

Fault Front::_DrawFault(const std::string& oneInAndSeed) {
  static const Fault faults[] = {{"drop", ""},         {"drop", ""},     {"page", ""},     {"wait", "5"},
                                 {"respond", "0,170"}, {"respond", "0"}, {"respond", "2"}, {"respond", "3"},
                                 {"respond", "4"},     {"respond", "8"}};
  std::vector<int64_t> numbers = ToNumbers(oneInAndSeed);
  numbers.resize(2);
  _moods.Follow(numbers[1]);
  if (_moods.Below(std::max<int64_t>(1, numbers[0])) != 0) return {};
  return faults[_moods.Below(std::size(faults))];
}

void Front::_Send(httplib::Response& response, int status, const std::string& type, std::string bytes,
                  const Fault& fault) {
  const size_t value = std::atoi(fault.value.c_str());
  if (fault.kind == "wait") std::this_thread::sleep_for(std::chrono::milliseconds(value));
  if (fault.kind == "cut") bytes.resize(std::min(bytes.size(), value));
  if (fault.kind == "damage" && !bytes.empty()) bytes[value % bytes.size()] ^= 1;
  if (fault.kind == "page") {
    status = 500;
    bytes = "<!DOCTYPE html><title>500</title>";
  }
  response.status = status;
  if (fault.kind == "drop") {
    response.set_content_provider(std::max<size_t>(1, bytes.size()), type,
                                  [](size_t, size_t, httplib::DataSink&) { return false; });
  } else {
    response.set_content(bytes, type);
  }
}

}  // namespace services
