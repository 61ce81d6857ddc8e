/*
 * Serves two ports: the games' one answers API posts, pages and files, the browsers' one only
 * pages. A page written by a feature goes before stored content. Each API or page reply draws its
 * fault once from _TakeFault, because drawing uses up the setting's count; for API posts that same
 * fault goes to Api::Answer and then to Spoilt, and each acts on the kinds it knows.
 */
#include "network/Front.h"

#include <sstream>

#include "core/Call.h"

namespace services {
namespace {

constexpr std::string_view apiFolder = "/api/";

std::optional<Content::File> WritePage(World& world, const WebRequest& request) {
  std::string html;
  for (const Feature& feature : Features()) {
    for (const Page& page : feature.pages) {
      if (request.path != page.path) continue;
      world.Run([&](Call& call) {
        call.parameters = request.query;
        html = page.write(call);
      });
    }
  }
  // An empty page counts as none, and the callers then look among the stored content.
  if (html.empty()) return std::nullopt;
  return Content::File{"text/html; charset=utf-8", std::move(html)};
}

// The reply as it arrives when it goes wrong like this.
WebReply Spoilt(WebReply reply, const Fault& fault) {
  if (fault.kind.empty()) return reply;
  const size_t value = std::atoi(fault.value.c_str());
  // A copy, since other replies may be sending the same shared bytes.
  std::string bytes = *reply.bytes;
  if (fault.kind == "wait") reply.delay = std::chrono::milliseconds(value);
  if (fault.kind == "cut") bytes.resize(std::min(bytes.size(), value));
  // The remainder keeps the position inside the text: value 25 in 10 bytes flips the lowest bit of
  // byte 5.
  if (fault.kind == "damage" && !bytes.empty()) bytes[value % bytes.size()] ^= 1;
  if (fault.kind == "page") {
    reply.status = 500;
    bytes = "<!DOCTYPE html><title>500</title>";
  }
  reply.isDropped = fault.kind == "drop";
  reply.bytes = std::make_shared<std::string>(std::move(bytes));
  return reply;
}

}  // namespace

Front::Front(Ports& ports, int port, const Identity& identity, Settings& settings, Guests& guests)
    : _settings(settings),
      _forGames(ports.Open("games", port)),
      _forBrowsers(ports.Open("browsers")),
      _games(_forGames, &identity, guests),
      _browsers(_forBrowsers, nullptr, guests) {}

void Front::Start(Api& api, World& world) {
  // Both handlers keep references to `api` and `world`, which therefore have to outlive the
  // servers.
  _games.Start([&](const WebRequest& request) { return _Answer(api, world, request); });
  _browsers.Start([&](const WebRequest& request) {
    if (request.isPost) return WebReply{.status = 405};
    auto page = WritePage(world, request);
    return _Hand(request.path, page ? page : world.content.FindPage(request.path));
  });
}

WebReply Front::_Answer(Api& api, World& world, const WebRequest& request) {
  if (!request.isPost) {
    auto page = WritePage(world, request);
    return _Hand(request.path, page ? page : world.content.Find(request.path));
  }
  if (!request.path.starts_with(apiFolder)) return {.status = 404};
  const std::string path = request.path.substr(apiFolder.size());
  // The folder is cut off already, so a fault's PATH is matched against "user/login", not
  // "/api/user/login".
  const Fault fault = _TakeFault(path);
  std::string reply = api.Answer(path, request, fault);
  return Spoilt({.type = "text/plain", .bytes = std::make_shared<std::string>(std::move(reply))}, fault);
}

WebReply Front::_Hand(const std::string& path, std::optional<Content::File> file) {
  WebReply reply{.status = file ? 200 : 404, .type = file ? file->type : "text/html"};
  reply.bytes = _Shared(path, file ? std::move(file->bytes) : "<!DOCTYPE html><title>404</title>");
  return Spoilt(std::move(reply), _TakeFault(path));
}

// What many fetch at the same time is in memory once.
std::shared_ptr<const std::string> Front::_Shared(const std::string& path, std::string bytes) {
  const std::lock_guard lock(_mutex);
  // The map holds only weak pointers: the bytes go with the last reply that uses them, and their
  // entry at the next call.
  std::erase_if(_beingSent, [](const auto& sent) { return sent.second.expired(); });
  std::weak_ptr<const std::string>& sent = _beingSent[path];
  auto shared = sent.lock();
  // If the content has changed, new replies share the new text while those under way keep the old
  // one.
  if (!shared || *shared != bytes) sent = shared = std::make_shared<const std::string>(std::move(bytes));
  return shared;
}

// The setting "fault" reads "KIND[:VALUE] [PATH [TIMES]]".
Fault Front::_TakeFault(const std::string& path) {
  const std::lock_guard lock(_mutex);
  std::istringstream words(_settings.Text("fault"));
  std::string kind;
  std::string part;
  int times = 0;
  words >> kind >> part >> times;
  // Without a PATH `part` is empty, which is found in every path.
  if (kind.empty() || path.find(part) == std::string::npos) return {};
  // "drop user/ 3" becomes "drop user/ 2" after a hit, and the setting is emptied after the last.
  // Without TIMES the fault stays.
  if (times > 0) {
    _settings.Set("fault", times == 1 ? "" : kind + " " + part + " " + std::to_string(times - 1));
  }
  const auto colon = kind.find(':');
  const Fault fault{kind.substr(0, colon), colon == std::string::npos ? "" : kind.substr(colon + 1)};
  return fault.kind == "moody" ? _DrawFault(fault.value) : fault;
}

// For "moody:20,7" this gets "20,7": a fault in one of 20 replies, with seed 7. The caller holds
// _mutex, which also guards _moods, so this mustn't lock it again. "drop" stands in the table
// twice to be drawn twice as often.
Fault Front::_DrawFault(const std::string& oneInAndSeed) {
  static const Fault faults[] = {{"drop", ""},         {"drop", ""},     {"page", ""},     {"wait", "5"},
                                 {"respond", "0,170"}, {"respond", "0"}, {"respond", "2"}, {"respond", "3"},
                                 {"respond", "4"},     {"respond", "5"}, {"respond", "7"}, {"respond", "8"},
                                 {"respond", "11"}};
  std::vector<int64_t> numbers = ToNumbers(oneInAndSeed);
  numbers.resize(2);
  _moods.Follow(numbers[1]);
  // A missing or zero first number counts as 1, so each draw gives a fault.
  if (_moods.Below(std::max<int64_t>(1, numbers[0])) != 0) return {};
  return faults[_moods.Below(std::size(faults))];
}

}  // namespace services
