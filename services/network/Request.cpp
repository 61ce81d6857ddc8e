/*
 * Checks a request's parameters against a list of words such as "uid:key version:text": a name, a
 * "?" if it may be left out, and a form. CheckedParameters walks the list and the given fields
 * side by side and looks up the forms in `forms`. CheckQuery builds from the given fields what the
 * address has to say and compares the whole. Both throw a Refusal at a mismatch.
 */
#include "network/Request.h"

#include <algorithm>
#include <stdexcept>

#include "core/Refusal.h"

namespace services {
namespace {

constexpr const char* accountParameters = "clientUniqueKey:key uid:key sessionId:key";
constexpr const char* requestParameters =
    "namespace:text localTimestamp:id serverTimestamp:id platform:text version:text systemInfo:text "
    "build:text pstring:nonce";
constexpr const char* queryNames[] = {"uid",      "localTimestamp", "serverTimestamp",
                                      "platform", "version",        "namespace"};

bool IsAnything(std::string_view) {
  return true;
}
bool IsId(std::string_view text) {
  return !text.empty() && text.size() <= 10 && text.find_first_not_of("0123456789") == text.npos;
}
bool IsInt(std::string_view text) {
  return IsId(text.starts_with('-') ? text.substr(1) : text);
}
bool IsFlag(std::string_view text) {
  return text == "0" || text == "1";
}
// The first 24 characters may be anything, the last 19 have to be digits.
bool IsNonce(std::string_view text) {
  return text.size() == 43 && text.find_first_not_of("0123456789", 24) == text.npos;
}
template <bool (*isPart)(std::string_view), char separator>
bool IsList(std::string_view text) {
  const std::vector<std::string> parts = Split(text, separator);
  return std::all_of(parts.begin(), parts.end(), isPart);
}
// Emptiness is checked apart because all_of accepts a list without parts.
bool IsTeam(std::string_view text) {
  return !text.empty() && IsList<IsId, ','>(text);
}
bool IsPair(std::string_view text) {
  return IsTeam(text) && std::count(text.begin(), text.end(), ',') == 1;
}
bool IsTeams(std::string_view text) {
  return !text.empty() && IsList<IsTeam, '|'>(text);
}

struct Form {
  std::string_view name;
  size_t bytes;  // at most
  bool (*fits)(std::string_view);
};
constexpr Form forms[] = {
    {"id", 10, IsId},                        // 12
    {"int", 11, IsInt},                      // -12
    {"flag", 1, IsFlag},                     // 0 or 1
    {"ids", 16'384, IsList<IsId, ','>},      // 1,2,3 or nothing
    {"pairs", 16'384, IsList<IsPair, '|'>},  // 1,2|3,4 or nothing
    {"teams", 1024, IsTeams},                // 1,2,3|4,5,6
    {"key", 128, IsAnything},                // of a device or a session
    {"text", 4096, IsAnything},
    {"report", 1 << 20, IsAnything},  // read, but never stored as it is
    {"nonce", 43, IsNonce},
};

bool HasForm(std::string_view name, std::string_view text) {
  for (const Form& form : forms) {
    // The size comes first, so that a list which is too long isn't even split.
    if (form.name == name) return text.size() <= form.bytes && form.fits(text);
  }
  // An unknown form is a mistake in an endpoint's list and not the client's, hence no Refusal.
  throw std::logic_error("no form " + std::string(name));
}

std::string ExpectedParameters(const Endpoint& endpoint) {
  // Both kinds of Last expect the same parameters here, sessionId included.
  const bool isLast = endpoint.account == Account::Last || endpoint.account == Account::LastWithoutSession;
  return Record({endpoint.account == Account::First ? accountParameters : "", endpoint.parameters,
                 isLast ? accountParameters : "", requestParameters},
                ' ');
}

std::string Describe(const Fields& query) {
  std::vector<Field> pairs;
  for (const auto& [name, value] : query) pairs.emplace_back(name + "=" + value);
  return Record(pairs, '&');
}

}  // namespace

Fields CheckedParameters(const Endpoint& endpoint, const Fields& given) {
  const auto fail = [&](const std::string& problem) {
    throw Refusal(Respond::Error, std::string(endpoint.path) + ": " + problem);
  };
  Fields checked;
  auto next = given.begin();
  for (const std::string& word : Split(ExpectedParameters(endpoint), ' ')) {
    if (word.empty()) continue;
    const auto colon = word.find(':');
    const bool isOptional = word[colon - 1] == '?';
    // In "name?:text" the colon is at 5, and the "?" before it is cut off too, which leaves the
    // first 4 characters.
    const std::string name = word.substr(0, colon - isOptional);
    // A name that occurs twice in the list counts at its first place, with the form it has there.
    if (checked.Has(name)) continue;
    // `next` moves on only at a match, so a parameter in the wrong place is reported as standing
    // where another was expected.
    if (next != given.end() && next->first == name) {
      if (!HasForm(word.substr(colon + 1), next->second)) fail("\"" + name + "\" has a wrong form");
      checked.Add(name, (next++)->second);
    } else if (isOptional) {
      checked.Add(name, "");
    } else {
      fail("\"" + name + "\" expected" + (next == given.end() ? "" : " instead of \"" + next->first + "\""));
    }
  }
  if (next != given.end()) fail("\"" + next->first + "\" not expected");
  return checked;
}

void CheckQuery(const Fields& given, const Fields& query) {
  const bool isRetry = query.Has("retry");
  Fields expected;
  for (const std::string name : queryNames) {
    // With 100 in the body and 160 in the address, a retry expects 160, any other request 100. A
    // retry that leaves the time out is still refused, as the body's is expected then.
    const bool isRenewed = isRetry && name.ends_with("Timestamp") && query.Has(name);
    if (given.Has(name)) expected.Add(name, (isRenewed ? query : given).Text(name));
  }
  if (isRetry) expected.Add("retry", query.Text("retry"));
  if (query != expected) {
    throw Refusal(Respond::Error, "the address has " + Describe(query) + " instead of " + Describe(expected));
  }
}

}  // namespace services
