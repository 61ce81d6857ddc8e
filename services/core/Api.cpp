/*
 * Answers one encrypted request with one encrypted reply. `Answer` opens the body, finds the
 * endpoint by its path, checks the parameters and the address, and then either takes the reply it
 * kept for the same text or has `_Apply` run the endpoint. Refusals and errors become replies too,
 * so each way through the `try` ends at the same last lines, which add the time and the hash.
 * `_mutex` is held from the search for a kept reply until the new one is committed.
 */
#include "core/Api.h"

#include <algorithm>
#include <ctime>
#include <iostream>
#include <set>
#include <sstream>

#include "account/Account.h"
#include "core/Calendar.h"

namespace services {
namespace {

// Each word is a name and the form of its value, as `HasForm` knows them. A "?" before the colon
// marks a parameter that may be absent.
constexpr const char* accountParameters = "clientUniqueKey:text uid:text sessionId:text";
constexpr const char* requestParameters =
    "namespace:text localTimestamp:id serverTimestamp:id platform:text version:text systemInfo:text "
    "build:text pstring:nonce";
constexpr const char* queryNames[] = {"uid",      "localTimestamp", "serverTimestamp",
                                      "platform", "version",        "namespace"};

bool IsNumber(std::string_view text) {
  // Ten digits can be more than 32 bits hold, but they fit into an `int64_t`.
  return !text.empty() && text.size() <= 10 && text.find_first_not_of("0123456789") == text.npos;
}

// Whether every part of the text between separators passes the test.
template <class Test>
bool Every(std::string_view text, char separator, Test test) {
  while (true) {
    const auto end = text.find(separator);
    // Empty parts are tested too, so "1,,2" is no list of numbers. A text without a separator is
    // one part.
    if (!test(text.substr(0, end))) return false;
    if (end == text.npos) return true;
    text.remove_prefix(end + 1);
  }
}

bool HasForm(std::string_view form, std::string_view text) {
  const auto isList = [](std::string_view part) { return Every(part, ',', IsNumber); };
  const auto isPair = [&](std::string_view part) {
    return isList(part) && std::ranges::count(part, ',') == 1;
  };
  if (form == "text") return true;
  if (form == "id") return IsNumber(text);
  if (form == "int") return IsNumber(text.starts_with('-') ? text.substr(1) : text);
  if (form == "flag") return text == "0" || text == "1";
  if (form == "ids") return text.empty() || isList(text);
  // For example "1,5|2,3". Unlike "teams", pairs and ids may be empty.
  if (form == "pairs") return text.empty() || Every(text, '|', isPair);
  if (form == "teams") return Every(text, '|', isList);
  // The first 24 characters are free, the other 19 must be digits.
  if (form == "nonce") return text.size() == 43 && text.find_first_not_of("0123456789", 24) == text.npos;
  // A mistake in an endpoint's own list: it is no `Refusal`, so the client is told of an internal
  // error.
  throw std::logic_error("no form " + std::string(form));
}

// Compares the names, their order and the forms of the values with what the endpoint expects.
void CheckParameters(const Endpoint& endpoint, const Json& given) {
  std::string expected = endpoint.parameters;
  if (endpoint.account == Account::First) expected = std::string(accountParameters) + " " + expected;
  if (endpoint.account == Account::Last || endpoint.account == Account::LastWithoutSession) {
    expected += std::string(" ") + accountParameters;
  }
  expected += std::string(" ") + requestParameters;
  const auto fail = [&](const std::string& problem) {
    throw Refusal{2, 0, std::string(endpoint.path) + ": " + problem};
  };
  auto next = given.begin();
  std::set<std::string> seen;
  std::istringstream words(expected);
  for (std::string word; words >> word;) {
    const auto colon = word.find(':');
    // In "gold?:int" the colon is at 5 and the "?" at 4, so the name is the first 4 characters.
    const bool optional = word[colon - 1] == '?';
    const std::string name = word.substr(0, colon - optional);
    // An endpoint may list a common parameter at a place of its own; the first place counts and
    // the later one is skipped.
    if (!seen.insert(name).second) continue;
    if (next == given.end() || next.key() != name) {
      // `next` stays where it is, to be compared with the following word.
      if (optional) continue;
      fail("\"" + name + "\" expected" + (next == given.end() ? "" : " instead of \"" + next.key() + "\""));
    }
    if (!next->is_string()) fail("\"" + name + "\" is no text");
    if (!HasForm(word.substr(colon + 1), next->get_ref<const std::string&>())) {
      fail("\"" + name + "\" has a wrong form");
    }
    ++next;
  }
  if (next != given.end()) fail("\"" + next.key() + "\" not expected");
}

// Some parameters are repeated in the address, in a fixed order. A retry sends the same body again, with new
// times in the address and its number behind them.
void CheckQuery(const Json& given, const Json& query) {
  Json expected = Json::object();
  for (const char* name : queryNames) {
    // What the body lacks may not be in the address either, such as the uid of a request without
    // an account.
    if (given.contains(name)) expected[name] = given[name];
  }
  if (query.contains("retry")) {
    // These are taken from the address itself, so any values pass. One that is missing becomes an
    // empty text here, and the comparison fails.
    for (const char* name : {"localTimestamp", "serverTimestamp", "retry"})
      expected[name] = query.value(name, "");
  }
  if (query != expected)
    throw Refusal{2, 0, "the address has " + query.dump() + " instead of " + expected.dump()};
}

}  // namespace

Api::Api(World world, Identity identity) : _world(world), _identity(std::move(identity)) {
  const std::lock_guard lock(_mutex);
  CreateAccountTables(_world.database);
  _world.database.Run(
      "CREATE TABLE IF NOT EXISTS replies (request TEXT PRIMARY KEY, time INTEGER, reply BLOB)");
}

std::string Api::Answer(const std::string& path, const std::string& body, const Json& query,
                        const Fault& fault) {
  const int64_t now = std::time(nullptr) + _world.settings.Number("clockShift");
  Json parameters;
  Json reply;
  try {
    const auto text = OpenRequest(body, _identity.serverKey);
    if (!text) throw Refusal{2, 0, "the request can't be decrypted"};
    parameters = Json::parse(*text, nullptr, false);
    if (!parameters.is_object()) throw Refusal{2, 0, "the request is no JSON object"};
    const auto all = Endpoints();
    const auto endpoint =
        std::ranges::find_if(all, [&](const Endpoint& known) { return known.path == path; });
    if (endpoint == all.end()) throw Refusal{2, 0, "no endpoint \"" + path + "\""};
    CheckParameters(*endpoint, parameters);
    CheckQuery(parameters, query);
    // For "5,12" the reply has respond 5 and subcode 12, as `stoi` stops at the comma; "5" alone
    // has subcode 0. This comes before the database is touched, so nothing of the game changes.
    if (fault.kind == "respond") {
      const auto comma = fault.value.find(',');
      const int subcode = comma == std::string::npos ? 0 : std::stoi(fault.value.substr(comma + 1));
      throw Refusal{std::stoi(fault.value), subcode, "on request"};
    }
    // Two copies of a request that arrive together go one after the other, and the second finds
    // the reply of the first.
    const std::lock_guard lock(_mutex);
    // The same text again can only be a retry: every request holds a random part.
    const std::string request = Hex(Sha256(path + '\n' + *text));
    // The key isn't stored: it comes from the request's text, which a retry brings again.
    const std::string replyKey = Sha256("reply\n" + *text) + std::string(16, '\0');
    const auto kept = _world.database.Run("SELECT reply FROM replies WHERE request = ?", {request});
    if (!kept.empty()) {
      // The endpoint doesn't run again, so a retry can't gain or pay anything twice.
      reply = Json::parse(Unpack(kept[0][0], replyKey).value());
    } else {
      // The endpoint's changes and the kept reply are committed together. A refusal leaves before
      // `Commit` and keeps no reply, so the same request is then tried afresh.
      Database::Transaction transaction(_world.database);
      reply = _Apply(*endpoint, parameters, now);
      reply["respond"] = 1;
      // A retry that comes more than a day later may find its reply gone, and would run as a new
      // request.
      _world.database.Run("DELETE FROM replies WHERE time < ?", {now - daySeconds});
      _world.database.Run("INSERT INTO replies VALUES (?, ?, CAST(? AS BLOB))",
                          {request, now, Pack(reply.dump(), replyKey)});
      transaction.Commit();
    }
  } catch (const Refusal& refusal) {
    std::cerr << path << " refused with " << refusal.respond << ", " << refusal.subcode << ": "
              << refusal.message << std::endl;
    // Without a text in the settings `displayMessage` stays empty, and `errorMessage` has the
    // reason from the code.
    const std::string shown = _world.settings.Text("message." + std::to_string(refusal.respond));
    reply = {{"respond", refusal.respond},
             {"errorDetail",
              {{"subcode", refusal.subcode},
               {"errorMessage", shown.empty() ? refusal.message : shown},
               {"wait", _world.settings.Number("maintenanceWait")},
               {"displayMessage", shown}}}};
  } catch (const std::exception& error) {
    // The details go only to the log.
    std::cerr << path << " failed: " << error.what() << std::endl;
    reply = {{"respond", 2}, {"errorDetail", {{"errorMessage", "internal error"}}}};
  }
  const auto parameter = [&](const char* name) {
    // If the request couldn't be opened, there are no parameters, and the hash is made with empty
    // texts in their place.
    const auto found = parameters.is_object() ? parameters.find(name) : parameters.end();
    return found != parameters.end() && found->is_string() ? found->get<std::string>() : "";
  };
  reply["serverTime"] = std::to_string(now);
  reply["m_web_addr"] = _world.settings.Text("officialSite");
  // Added after the reply was kept, so a retry gets the present time. Its hash is the same as
  // before, since its text is.
  reply["phash"] = Md5(parameter("serverTimestamp") + _identity.checkText + parameter("pstring") +
                       (fault.kind == "hash" ? "wrong" : ""));
  return SealReply(reply.dump(), _identity.clientKey);
}

Json Api::_Apply(const Endpoint& endpoint, const Json& parameters, int64_t now) {
  Call call{_world, parameters, now, {}};
  // `LastWithoutSession` has the same parameters checked, but no player is loaded for it here.
  if (endpoint.account == Account::First || endpoint.account == Account::Last) {
    call.player = PlayerOfSession(_world.database, call.Parameter("uid"), call.Parameter("sessionId"),
                                  endpoint.path == std::string("user/login"));
    // Done before the endpoint runs, so that it works with the recharged player.
    Recharge(call.player, _world.settings, now);
  }
  if (!endpoint.run) throw Refusal{8, 0, "not built yet"};
  endpoint.run(call);
  // Endpoints change `call.player` in memory, and this writes it back. With uid 0 there is no
  // player to save.
  if (call.player.uid != 0) SavePlayer(_world.database, call.player);
  return std::move(call.reply);
}

}  // namespace services
